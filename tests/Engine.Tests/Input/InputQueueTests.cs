using System.Numerics;
using Moxaris.Engine.Input;
using Moxaris.Engine.Loop;

namespace Moxaris.Engine.Tests.Input;

public class InputQueueTests : EngineTest
{
    [Fact]
    public void Nothing_that_arrives_within_one_frame_is_lost()
    {
        InputQueue.Move(new(10.4f, 20));
        InputQueue.Press();
        InputQueue.Move(new(30, 20));
        InputQueue.Move(new(50, 20));
        InputQueue.Release();
        InputQueue.Press();
        var frames = new List<(Vector2 Position, float Moved, bool Down, bool Held, bool Up)>();
        for (var i = 0; i < 4; i++)
        {
            Step();
            frames.Add((Mouse.Position, Mouse.Delta.X, Mouse.IsDown(), Mouse.IsHeld(), Mouse.IsUp()));
        }
        Assert.Equal(
        [
            (new(10, 20), 10, true, true, false),
            (new(50, 20), 40, false, false, true),
            (new(50, 20), 0, true, true, false),
            (new(50, 20), 0, false, true, false),
        ], frames);
    }

    /// <summary>A hand that moves 10 pixels in 10 ms, seen by devices and frames of different speed.</summary>
    [Theory]
    [InlineData(0.010, 0.020)]
    [InlineData(0.007, 0.008)]
    [InlineData(0.005, 0.016)]
    public void Each_frame_sees_the_speed_of_the_hand(double frame, double report)
    {
        var (now, next) = (0.0, 0.0);
        var speeds = new List<double>();
        for (var i = 0; i < 120; i++)
        {
            now += frame;
            for (; next <= now; next += report) InputQueue.Move(new((float)(next * 1000), 0), now - next);
            FrameLoop.Step((float)frame);
            speeds.Add(Mouse.Delta.X / frame);
        }
        Assert.All(speeds[60..], speed => Assert.InRange(speed, 1000 - 1.01 / frame, 1000 + 1.01 / frame));
        FrameLoop.Step(0.1f);
        Assert.Equal(MathF.Round((float)((next - report) * 1000)), Mouse.Position.X);
    }
}
