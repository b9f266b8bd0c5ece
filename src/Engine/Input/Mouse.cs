using System.Numerics;

namespace Moxaris.Engine.Input;

public enum MouseButton { Left, Right, Middle }

/// <summary>
/// The mouse as this frame sees it, or the finger that came down last in its place. Positions are whole virtual pixels from the lower
/// left corner.
/// </summary>
public static class Mouse
{
    internal const int PointerId = 0;

    private const int Buttons = 3;
    private static readonly bool[] held = new bool[Buttons], switched = new bool[Buttons];

    public static Vector2 Position { get; private set; }

    /// <summary>The whole movement since the last frame.</summary>
    public static Vector2 Delta { get; private set; }

    /// <summary>Notches of the wheel in this frame; positive is up and right.</summary>
    public static Vector2 Wheel { get; private set; }

    public static bool IsHeld(MouseButton button = MouseButton.Left) => held[(int)button];

    /// <summary>Pressed in this frame.</summary>
    public static bool IsDown(MouseButton button = MouseButton.Left) => switched[(int)button] && held[(int)button];

    /// <summary>Released in this frame.</summary>
    public static bool IsUp(MouseButton button = MouseButton.Left) => switched[(int)button] && !held[(int)button];

    /// <summary>What was released in this frame was not let go by the hand.</summary>
    internal static bool IsGivenUp { get; private set; }

    private static Vector2 lastPosition;
    private static int followed;

    internal static void BeginFrame()
    {
        Array.Clear(switched);
        (Wheel, lastPosition, IsGivenUp) = (Vector2.Zero, Position, false);
    }

    internal static void EndFrame() => Delta = Position - lastPosition;

    // A press or release belongs to the place where it happened, so later movement waits for the next frame.
    internal static bool TryMove(Vector2 position)
    {
        position = new(MathF.Round(position.X), MathF.Round(position.Y));
        if (switched.Contains(true) && position != Position) return false;
        Position = position;
        return true;
    }

    internal static bool TrySwitch(MouseButton button, bool isHeld)
    {
        var index = (int)button;
        if (held[index] == isHeld) return true;
        if (switched[index]) return false;
        (held[index], switched[index]) = (isHeld, true);
        return true;
    }

    /// <summary>Lets go of all buttons without meaning it.</summary>
    internal static bool TryGiveUp()
    {
        if (switched.Contains(true)) return false;
        held.CopyTo(switched, 0);
        IsGivenUp = held.Contains(true);
        Array.Clear(held);
        return true;
    }

    /// <summary>Between two fingers that overlap, the button is let go for a frame: each of them is a press.</summary>
    internal static void Follow(Touch finger)
    {
        var isNext = held[0] && followed != finger.Id;
        if (!isNext) (Position, Delta, followed) = (finger.Position, finger.Delta, finger.Id);
        var isHeld = !isNext && !finger.IsOver;
        (held[0], switched[0]) = (isHeld, isHeld != held[0]);
    }

    internal static void Turn(Vector2 notches) => Wheel += notches;

    internal static void Reset()
    {
        Array.Clear(held);
        Array.Clear(switched);
        (Position, lastPosition, Delta, Wheel) = (default, default, default, default);
    }
}
