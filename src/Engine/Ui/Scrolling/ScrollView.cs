using System.Numerics;
using Moxaris.Engine.Input;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Ui;

/// <summary>
/// Moves its content by drag, fling and wheel. Pulled past an edge, the content follows with growing resistance and
/// returns when it is let go. All distances are canvas units.
/// </summary>
public class ScrollView : Component, IPotentialDrag, IBeginDrag, IDrag, IEndDrag, IScroll, IReveals
{
    /// <summary>A list that glides more slowly, in units a second, seems to rest.</summary>
    public const float SeenSpeed = 20;

    private const float ReturnTime = 0.1f;
    private const float SpeedKeptPerSecond = 0.135f;
    private const float WheelTime = 0.06f;

    /// <summary>Longer than this, no list holds up a jump.</summary>
    private const float MostTimeToJump = 0.3f;

    private Vector2 velocity, dragStart, wheelRest;
    private float untilJump;
    private (Vector2 Position, Vector2 View, Vector2 Content) reported;

    /// <summary>A child of the viewport, or of this node when there is none.</summary>
    [Authored] public RectTransform? Content { get; set; }

    [Authored] public RectTransform? Viewport { get; set; }

    [Authored] public bool IsHorizontal { get; set; }

    [Authored] public bool IsVertical { get; set; } = true;

    /// <summary>Off, the content stops at its edges.</summary>
    [Authored] public bool IsElastic { get; set; } = true;

    /// <summary>Off, the content stops where it is let go.</summary>
    [Authored] public bool HasInertia { get; set; } = true;

    /// <summary>How far a notch of the wheel goes.</summary>
    [Authored] public float Sensitivity { get; set; } = 60;

    /// <summary>Fires once in a frame in which the position or a size changed, with the normalised position.</summary>
    [Authored] public Listeners<Vector2> ValueChanged { get; private set; } = new();

    /// <summary>Of the content, in units a second.</summary>
    public Vector2 Velocity { get => velocity; set => velocity = value; }

    /// <summary>By how much the content is about to jump: a key can lead further than a screen.</summary>
    public Vector2 Jump { get; private set; }

    /// <summary>Whether there is something to see where the content is about to jump. Asked in each frame until then.</summary>
    public Func<bool>? CanJump { get; set; }

    public bool IsDragging { get; private set; }

    /// <summary>0 shows the left or lower end, 1 the right or upper one.</summary>
    public Vector2 NormalizedPosition
    {
        get => new(HorizontalPosition, VerticalPosition);
        set => (HorizontalPosition, VerticalPosition) = (value.X, value.Y);
    }

    public float HorizontalPosition { get => GetNormalized(0); set => SetNormalized(0, value); }

    /// <summary>1 is the top.</summary>
    public float VerticalPosition { get => GetNormalized(1); set => SetNormalized(1, value); }

    protected RectTransform View => Viewport ?? Node.Rect!;

    /// <summary>Where the content was when the drag began. Who moves the content meanwhile moves this along.</summary>
    protected Vector2 ContentStart { get; set; }

    /// <param name="axis">0 is sideways.</param>
    public bool Moves(int axis) => axis == 0 ? IsHorizontal : IsVertical;

    public void StopMovement() => (velocity, wheelRest, Jump) = (Vector2.Zero, Vector2.Zero, Vector2.Zero);

    /// <summary>Whoever stops a list that a finger has set going doesn't mean what is there just then. The wheel has no such speed.</summary>
    public virtual void OnPotentialDrag(PointerEvent e)
    {
        if (velocity.Length() > SeenSpeed) e.DropClick();
        StopMovement();
    }

    public virtual void OnBeginDrag(PointerEvent e)
    {
        // Counted from where it became a drag, so that the content doesn't jump by the threshold. A hand can be far beyond by now.
        var way = e.Position - e.PressPosition;
        var beyond = Math.Max(1 - Pointers.DragThreshold / way.Length(), 0);
        if (Content == null || ToView(e, e.Position - beyond * way) is not { } point) return;
        (dragStart, ContentStart) = (point, Content.AnchoredPosition);
        StopMovement();
        IsDragging = true;
    }

    public virtual void OnDrag(PointerEvent e)
    {
        if (!IsDragging || Content == null || ToView(e, e.Position) is not { } point) return;
        var position = Content.AnchoredPosition;
        for (var axis = 0; axis < 2; axis++)
        {
            if (!Moves(axis)) continue;
            var wanted = ContentStart[axis] + point[axis] - dragStart[axis];
            var excess = -WayBack(axis, wanted - position[axis]);
            position[axis] = wanted - excess + (IsElastic ? Resist(excess, View.Size[axis]) : 0);
        }
        Content.AnchoredPosition = position;
    }

    public virtual void OnEndDrag(PointerEvent e)
    {
        IsDragging = false;
        if (!HasInertia || ToView(e, e.Position) is not { } point || ToView(e, e.Position + e.Velocity) is not { } next) return;
        for (var axis = 0; axis < 2; axis++)
            if (Moves(axis)) velocity[axis] = next[axis] - point[axis];
    }

    public virtual void OnScroll(PointerEvent e)
    {
        var notches = e.ScrollDelta;
        if (!IsVertical) notches = new(notches.X == 0 ? -notches.Y : notches.X, 0);
        velocity = Vector2.Zero;
        var (axis, way) = (IsVertical ? 1 : 0, -notches * Sensitivity);
        if (Content != null && MathF.Abs(way[axis]) > View.Size[axis]) way[axis] += WayBack(axis, way[axis]);
        if (MathF.Abs(way[axis]) <= View.Size[axis]) wheelRest += way;
        else (Jump, untilJump, wheelRest) = (way, Jump == Vector2.Zero ? MostTimeToJump : untilJump, Vector2.Zero);
    }

    /// <summary>Scrolls as far as needed, and a little further.</summary>
    public virtual void Reveal(Node part)
    {
        StopMovement();
        var way = View.WayInside(part);
        for (var axis = 0; axis < 2; axis++)
            if (Moves(axis)) wheelRest[axis] = way[axis];
    }

    protected internal override void OnLateUpdate()
    {
        if (Content == null) return;
        if (!IsDragging) MoveOn(Clock.Delta);
        Report();
    }

    protected internal override void OnDisabled()
    {
        IsDragging = false;
        StopMovement();
    }

    private static float Resist(float excess, float viewSize) =>
        viewSize <= 0 ? 0 : MathF.CopySign((1 - 1 / (MathF.Abs(excess) * 0.55f / viewSize + 1)) * viewSize, excess);

    private Vector2? ToView(PointerEvent e, Vector2 place) => View.ToLocal(place, e.PressCamera);

    /// <summary>Moves the content in a frame in which nobody drags it.</summary>
    protected virtual void MoveOn(float dt)
    {
        if (dt <= 0) return;
        if (Jump != Vector2.Zero)
        {
            if ((untilJump -= dt) > 0 && CanJump?.Invoke() == false) return;
            Content!.AnchoredPosition += Jump;
            Jump = Vector2.Zero;
        }
        var step = Vector2.Zero;
        for (var axis = 0; axis < 2; axis++)
            if (Moves(axis)) step[axis] = wheelRest[axis] != 0 ? TurnWheel(axis, dt) : Glide(axis, dt);
        Content!.AnchoredPosition += step;
    }

    private float TurnWheel(int axis, float dt)
    {
        var step = MathF.Abs(wheelRest[axis]) < 0.5f ? wheelRest[axis] : wheelRest[axis] * (1 - MathF.Exp(-dt / WheelTime));
        var beyond = WayBack(axis, step);
        wheelRest[axis] = beyond == 0 ? wheelRest[axis] - step : 0;
        return step + beyond;
    }

    private float Glide(int axis, float dt)
    {
        var speed = velocity[axis];
        var step = WayBack(axis, 0);
        if (MathF.Abs(step) < 0.01f)
        {
            speed = MathF.Abs(speed) < 1 ? 0 : speed * MathF.Pow(SpeedKeptPerSecond, dt);
            step = speed * dt;
            if (!IsElastic && WayBack(axis, step) is not 0 and var beyond) (step, speed) = (step + beyond, 0);
        }
        else if (IsElastic && MathF.Abs(step) > 0.1f)
        {
            step = VectorMath.SmoothDamp(0, step, ref speed, ReturnTime, dt);
        }
        else
        {
            speed = 0;
        }
        velocity[axis] = speed;
        return step;
    }

    private void Report()
    {
        var now = (Content!.AnchoredPosition, View.Size, Content.Size);
        if (now == reported) return;
        reported = now;
        ValueChanged.Invoke(NormalizedPosition);
    }

    // Where the content begins and how long it is, in the coordinates of the viewport.
    private (float Min, float Size) ContentSpan(int axis)
    {
        var (rect, scale) = (Content!.Rect, Content.Node.LocalScale);
        var factor = axis == 0 ? scale.X : scale.Y;
        var origin = Content.Node.LocalPosition;
        return ((axis == 0 ? origin.X : origin.Y) + rect.Min[axis] * factor, rect.Size[axis] * factor);
    }

    // What brings the content, moved by that much, back to where it may rest. Content that fits rests at its pivot.
    private float WayBack(int axis, float moved)
    {
        var view = View.Rect;
        var (min, size) = ContentSpan(axis);
        min += moved;
        var spare = view.Size[axis] - size;
        if (spare >= 0) return view.Min[axis] + spare * Content!.Pivot[axis] - min;
        if (min > view.Min[axis]) return view.Min[axis] - min;
        return Math.Max(view.Min[axis] + spare - min, 0);
    }

    private float GetNormalized(int axis)
    {
        if (Content == null) return 0;
        var (min, size) = ContentSpan(axis);
        var (hidden, passed) = (size - View.Size[axis], View.Rect.Min[axis] - min);
        return hidden > 0.001f ? passed / hidden : passed > 0 ? 1 : 0;
    }

    private void SetNormalized(int axis, float value)
    {
        if (Content == null || !float.IsFinite(value)) return;
        var (min, size) = ContentSpan(axis);
        var hidden = size - View.Size[axis];
        var position = Content.AnchoredPosition;
        position[axis] += hidden > 0.001f ? View.Rect.Min[axis] - value * hidden - min : WayBack(axis, 0);
        Content.AnchoredPosition = position;
        velocity[axis] = wheelRest[axis] = 0;
    }
}
