/*
 * Finds a straight pull of the held pointer; no time is measured, so a slow pull counts too. Each
 * frame IsGestureDetected clears the state on release or lets Track record the way, and the
 * subclass's Measure then splits that way into along and across. A swipe is reported while the
 * pointer is still down, and tracking rests until its release.
 */
using System.Numerics;
using Moxaris.Engine.Input;

namespace Moxaris.UI.Gestures;

/// <summary>A quick way in one direction. Each touch swipes once at most.</summary>
public abstract class Swipe : IGesture
{
    public const float GestureLength = 250;
    public const float GestureHeight = 75;
    private const float Step = 10;

    private Vector2? first;
    private Vector2 last;
    private bool hasLast, isGesturePerformed;

    public abstract string Name { get; }

    /// <summary>How far the way went in the gesture's direction, and beside it.</summary>
    protected abstract (float Along, float Across) Measure(Vector2 way);

    public bool IsGestureDetected(out List<float>? values)
    {
        values = null;
        if (Mouse.IsUp()) (first, hasLast, isGesturePerformed) = (null, false, false);
        else if (Mouse.IsHeld() && !isGesturePerformed) Track(Mouse.Position);
        if (!hasLast || isGesturePerformed) return false;
        var (along, across) = Measure(last - first!.Value);
        // A way of (-260, 30) is 260 along and 30 across for SwipeLeft, so it counts. Exactly 250
        // along is too short; exactly 75 across still passes.
        if (along <= GestureLength || MathF.Abs(across) > GestureHeight) return false;
        (first, hasLast, isGesturePerformed) = (null, false, true);
        return true;
    }

    private void Track(Vector2 position)
    {
        // The first held frame only sets the start. hasLast is set only after that, so first is
        // never null where the way is measured.
        if (first == null) first = position;
        else if (Vector2.Distance(hasLast ? last : first.Value, position) > Step) (last, hasLast) = (position, true);
    }
}

public sealed class SwipeLeft : Swipe
{
    public override string Name => nameof(SwipeLeft);

    protected override (float Along, float Across) Measure(Vector2 way) => (-way.X, way.Y);
}

public sealed class SwipeRight : Swipe
{
    public override string Name => nameof(SwipeRight);

    protected override (float Along, float Across) Measure(Vector2 way) => (way.X, way.Y);
}

public sealed class SwipeDown : Swipe
{
    public override string Name => nameof(SwipeDown);

    protected override (float Along, float Across) Measure(Vector2 way) => (-way.Y, way.X);
}
