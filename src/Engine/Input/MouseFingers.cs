/*
 * Makes touches out of what Mouse and Keyboard hold for the frame, so both must be up to date
 * before ReadFrame, which is meant to run once a frame. It chooses a gesture if none is going on,
 * asks whether it is over, places its fingers and lists them. Phase and movement come from
 * comparing with the list of the frame before, so the static fields carry a gesture until it ends
 * or Reset drops it.
 */
using System.Numerics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Ui;

namespace Moxaris.Engine.Input;

/// <summary>
/// The fingers that the mouse stands for where nobody touches the screen. The left button is one; with Shift it is two that move together.
/// Dragging with the right button turns two around the point where it went down, and the wheel spreads or closes two.
/// </summary>
internal static class MouseFingers
{
    private enum Hand { None, One, Pan, Turn, Pinch }

    private const float DegreesPerPixel = 0.35f;
    private const float PixelsPerNotch = 14;
    private const float PinchTime = 0.3f;

    // Gestures begin after some way, which the wheel and the turning hand go in one step.
    private const float TurnBefore = 10.5f;
    private static readonly float pinchBefore = 0.021f * VirtualScreen.Height;

    private static readonly List<Touch> all = [];
    private static readonly Vector2[] fingers = new Vector2[2];
    private static Hand hand;
    private static Vector2 center;
    private static float gap, spread, idle;
    private static int frames;

    public static IReadOnlyList<Touch> All => all;

    public static void ReadFrame()
    {
        if (Touches.OnScreen.Count > 0)
        {
            // Real fingers win: the list is emptied at once, without an Ended phase.
            Reset();
            return;
        }
        var isNew = hand == Hand.None;
        if (isNew) (hand, frames) = (Choose(), 0);
        if (hand == Hand.None)
        {
            all.Clear();
            return;
        }
        var isOver = !isNew && IsOver();
        var count = PlaceFingers();
        if (isNew) all.Clear();
        for (var i = 0; i < count; i++)
        {
            // A gesture keeps its number of fingers, so each index means the same finger as in the
            // last frame.
            var moved = isNew ? Vector2.Zero : fingers[i] - all[i].Position;
            var phase = isNew ? TouchPhase.Began
                : isOver ? TouchPhase.Ended
                : moved == Vector2.Zero ? TouchPhase.Stationary : TouchPhase.Moved;
            if (isNew) all.Add(default);
            all[i] = new(i, phase, fingers[i], moved);
        }
        frames++;
        // The ended fingers stay listed until the next call clears them.
        if (isOver) hand = Hand.None;
    }

    public static void Reset()
    {
        all.Clear();
        hand = Hand.None;
    }

    private static Hand Choose()
    {
        center = Mouse.Position;
        // Asking for held, not just pressed, lets a button that cut a pinch short begin its own
        // gesture a frame later. Shift counts only at this moment.
        if (Mouse.IsHeld(MouseButton.Left)) return Keyboard.IsHeld(Key.Shift) ? Hand.Pan : Hand.One;
        if (Mouse.IsHeld(MouseButton.Right)) return Hand.Turn;
        if (Mouse.Wheel.Y == 0) return Hand.None;
        (gap, spread, idle) = (300, 0, 0);
        return Hand.Pinch;
    }

    private static bool IsOver() => hand switch
    {
        Hand.Turn => Mouse.IsUp(MouseButton.Right),
        Hand.Pinch => idle > PinchTime || Mouse.IsHeld(MouseButton.Left) || Mouse.IsHeld(MouseButton.Right) || gap is < 60 or > 1500,
        _ => Mouse.IsUp(MouseButton.Left),
    };

    private static int PlaceFingers()
    {
        switch (hand)
        {
            case Hand.One:
                fingers[0] = Mouse.Position;
                return 1;
            case Hand.Pan:
                Stretch(Mouse.Position, 200, 0);
                return 2;
            case Hand.Turn:
                var way = Mouse.Position.X - center.X;
                // With 10 pixels to the right this is -(3.5 + 10.5) = -14 degrees, clockwise as y
                // points up.
                Stretch(center, 400, way == 0 ? 0 : -(way * DegreesPerPixel + MathF.CopySign(TurnBefore, way)));
                return 2;
            default:
                Pinch();
                Stretch(center, gap, 0);
                return 2;
        }
    }

    private static void Stretch(Vector2 middle, float distance, float degrees)
    {
        var (sin, cos) = MathF.SinCos(degrees * Maths.VectorMath.DegreesToRadians);
        var half = new Vector2(cos, sin) * distance / 2;
        (fingers[0], fingers[1]) = (middle - half, middle + half);
    }

    private static void Pinch()
    {
        var notches = Mouse.Wheel.Y;
        idle = notches == 0 ? idle + Clock.UnscaledDelta : 0;
        spread += notches * PixelsPerNotch;
        // The first two frames only gather notches, so both fingers are seen at rest before they
        // move.
        if (frames < 2 || spread == 0) return;
        if (frames == 2) gap += MathF.CopySign(pinchBefore, spread);
        // One notch leaves 14 pixels to go: 4.2 now, 2.94 of the other 9.8 next, and what is below
        // 0.5 in one step.
        var step = MathF.Abs(spread) < 0.5f ? spread : spread * 0.3f;
        gap += step;
        spread -= step;
    }
}
