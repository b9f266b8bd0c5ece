/*
 * Queues several mouse events before the first frame and checks how they are spread over the next
 * four. Moves in a row fold into one frame, while a second change of the button waits for another.
 */
using System.Numerics;
using Moxaris.Engine.Input;

namespace Moxaris.Engine.Tests.Input;

public class InputQueueTests : EngineTest
{
    [Fact]
    public void Nothing_that_arrives_within_one_frame_is_lost()
    {
        // The position is seen as 10, and the stop at 30 shows only as part of the 40 from 10 to
        // 50.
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
}
