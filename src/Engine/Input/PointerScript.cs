using System.Numerics;
using Moxaris.Engine.Loop;

namespace Moxaris.Engine.Input;

/// <summary>Moves and presses the pointer as a person would. Positions are virtual pixels; each step takes frames.</summary>
public static class PointerScript
{
    public static async Task Tap(Vector2 position)
    {
        Press(position);
        await Waits.NextFrame();
        InputQueue.Release();
        await Waits.Frames(2);
    }

    public static async Task Hold(Vector2 position, float seconds)
    {
        Press(position);
        await Waits.Seconds(seconds);
        InputQueue.Release();
        await Waits.Frames(2);
    }

    /// <summary>Goes in a straight line at even speed and lets go while moving, so that what was dragged may fly on.</summary>
    public static async Task Drag(Vector2 from, Vector2 to, float seconds, MouseButton button = MouseButton.Left)
    {
        Press(from, button);
        await Waits.NextFrame();
        for (var passed = 0f; passed < seconds; await Waits.NextFrame())
        {
            passed += Clock.Delta;
            InputQueue.Move(Vector2.Lerp(from, to, Math.Min(passed / seconds, 1)));
        }
        InputQueue.Release(button);
        await Waits.Frames(2);
    }

    /// <summary>Turns the wheel there, a notch a frame; positive is up.</summary>
    public static async Task Scroll(Vector2 position, int notches)
    {
        InputQueue.Move(position);
        for (var left = Math.Abs(notches); left > 0; left--)
        {
            InputQueue.Scroll(new(0, Math.Sign(notches)));
            await Waits.NextFrame();
        }
        await Waits.NextFrame();
    }

    private static void Press(Vector2 position, MouseButton button = MouseButton.Left)
    {
        InputQueue.Move(position);
        InputQueue.Press(button);
    }
}
