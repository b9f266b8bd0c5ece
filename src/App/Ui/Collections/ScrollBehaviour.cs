namespace Moxaris.UI;

/// <summary>
/// How a list moves along its axis: it follows the finger, gives way beyond its ends, glides on when it is let go, and may
/// come to rest only at certain places. It is told of the input once a frame.
/// </summary>
[AuthoredRecord]
public class ScrollBehaviour
{
    /// <summary>Nearer than this to its goal, or slower than this in a second, it has arrived.</summary>
    private const float arrived = 1;

    /// <summary>After the end comes the start again, so there is nothing beyond.</summary>
    [Authored] public bool LoopsBack;

    /// <summary>The share of its speed that a gliding list loses in a second.</summary>
    [Authored] public float ScrollDrag = 2;

    /// <summary>Whether it glides to a position that it is given, or that the wheel leads to.</summary>
    [Authored] public bool SmoothTransitioning = true;
    [Authored] public float TransitionSmoothTime = 0.15f;

    /// <summary>How far a notch of the wheel goes.</summary>
    [Authored] public float ScrollPerDelta = 300;
    [Authored] public bool InvertScrollDelta = true;

    /// <summary>Whether it comes to rest only where <see cref="SnapPosition"/> allows it.</summary>
    [Authored] public bool SnappingEnabled;
    [Authored] public float SpeedToStartSnapping = 100;
    [Authored] public float SnapSmoothTime = 0.08f;

    /// <summary>Whether it goes on in its direction to the next place, rather than to the nearest one.</summary>
    [Authored] public bool SpeedBasedSnapping = true;

    /// <summary>Whether it can be pulled beyond its ends.</summary>
    [Authored] public bool ElasticClampEnabled = true;
    [Authored] public float ElasticClampSmoothTime = 0.08f;

    /// <summary>So far beyond an end it follows no longer.</summary>
    [Authored] public float Elasticity = 200;

    private float targetPosition, smoothTime;
    private bool isThrown;

    // The part of a notch that has led nowhere yet.
    private float turned;

    /// <summary>Where the list may come to rest when it is there and moves that fast.</summary>
    public delegate float PositionSnapper(float position, float speed);

    public PositionSnapper? SnapPosition { get; set; }

    public float StartPosition { get; set; }

    /// <summary>Below the start in lists that move to the left or down as one goes on.</summary>
    public float EndPosition { get; set; }

    public float MinPosition { get; private set; }

    public float MaxPosition { get; private set; }

    public float ContentSize => MaxPosition - MinPosition;

    public bool IsDragging { get; set; }

    public float Position { get; set; }

    /// <summary>In a second.</summary>
    public float Speed { get; set; }

    /// <summary>It glides to a certain position.</summary>
    public bool IsTransitioning { get; set; }

    /// <summary>A finger has let it go, and it still moves. A press only stops it then.</summary>
    public bool IsGliding => isThrown && !IsDragging && MathF.Abs(Speed) > ScrollView.SeenSpeed;

    /// <summary>Where it is going, as far as that is certain.</summary>
    public float Goal => IsTransitioning ? targetPosition : Position;

    private float Direction => EndPosition < StartPosition ? -1 : 1;

    /// <summary>0 at the start, 1 at the end.</summary>
    public float Scroll
    {
        get => ContentSize == 0 ? 0 : (Position - StartPosition) * Direction / ContentSize;
        set
        {
            var target = StartPosition + ContentSize * value * Direction;
            if (target != Position) SetPosition(target);
        }
    }

    /// <summary>One frame. Both deltas are steps along the axis.</summary>
    public virtual void Update(bool pointerPressed, bool pointerDown, bool pointerReleased, float dragDelta, float scrollDelta, float deltaTime)
    {
        if (!(deltaTime > 0)) return;
        IsDragging = pointerDown;
        isThrown |= pointerReleased;
        if (pointerPressed) IsTransitioning = false;
        else if (pointerReleased && !LoopsBack && ElasticClampEnabled) TryElasticClamp();

        if (scrollDelta != 0) TurnWheel(scrollDelta);
        if (pointerDown) Drag(dragDelta, deltaTime);
        else if (!IsTransitioning) Glide(deltaTime);
        UpdateTransitioning(deltaTime);
    }

    public void UpdateWithoutInput(float deltaTime) => Update(false, false, false, 0, 0, deltaTime);

    public void SetScrollingRange(float startPosition, float endPosition)
    {
        StartPosition = float.IsNaN(startPosition) ? 0 : startPosition;
        EndPosition = float.IsNaN(endPosition) ? 0 : endPosition;
        (MinPosition, MaxPosition) = (Math.Min(StartPosition, EndPosition), Math.Max(StartPosition, EndPosition));
        if (!LoopsBack) targetPosition = Math.Clamp(targetPosition, MinPosition, MaxPosition);
        ClampPosition();
    }

    public void SetPosition(float position, bool? smoothTransition = null)
    {
        if (SnappingEnabled && SnapPosition != null) position = SnapPosition(position, 0);
        // Nothing could bring the list back from there.
        if (!float.IsFinite(position)) return;
        isThrown = false;
        if (smoothTransition ?? SmoothTransitioning)
        {
            TransitionTo(position, TransitionSmoothTime);
            return;
        }
        (IsTransitioning, Position, Speed) = (false, position, 0);
        ClampPosition();
    }

    public void SetScrollNoTransition(float scroll)
    {
        var smooth = SmoothTransitioning;
        SmoothTransitioning = false;
        Scroll = scroll;
        SmoothTransitioning = smooth;
    }

    public void ResetScroll() => (IsTransitioning, Position, Speed) = (false, StartPosition, 0);

    public float TrySnappingPosition(float position, float speed) => SnapPosition?.Invoke(position, SpeedBasedSnapping ? speed : 0) ?? position;

    protected virtual bool TryAutoSnapping()
    {
        if (SnapPosition == null || MathF.Abs(Speed) > SpeedToStartSnapping) return false;
        TransitionTo(TrySnappingPosition(Position, Speed), SnapSmoothTime);
        return true;
    }

    protected virtual void TryElasticClamp()
    {
        if (Position < MinPosition) TransitionTo(MinPosition, ElasticClampSmoothTime);
        else if (Position > MaxPosition) TransitionTo(MaxPosition, ElasticClampSmoothTime);
    }

    protected virtual void ClampPosition()
    {
        if (LoopsBack || (Position >= MinPosition && Position <= MaxPosition)) return;
        (Position, Speed) = (Math.Clamp(Position, MinPosition, MaxPosition), 0);
    }

    /// <summary>Sets out with the speed that the list has, so that a fling flows into its rest.</summary>
    protected virtual void TransitionTo(float position, float smoothTime)
    {
        if (position == Position) return;
        targetPosition = LoopsBack ? position : Math.Clamp(position, MinPosition, MaxPosition);
        (this.smoothTime, IsTransitioning) = (smoothTime, true);
    }

    protected virtual void UpdateTransitioning(float deltaTime)
    {
        if (!IsTransitioning) return;
        var speed = Speed;
        Position = VectorMath.SmoothDamp(Position, targetPosition, ref speed, smoothTime, deltaTime);
        Speed = speed;
        if (MathF.Abs(targetPosition - Position) < arrived) (Position, Speed, IsTransitioning) = (targetPosition, 0, false);
    }

    // Further notches count from where the list is going already.
    private void TurnWheel(float notches)
    {
        var from = Goal;
        if (InvertScrollDelta) notches = -notches;
        if (!IsTransitioning) Speed = 0;
        SetPosition(SnappingEnabled && SnapPosition != null ? PlaceAfter(from, notches) : from + ScrollPerDelta * notches);
    }

    /// <summary>However far apart the places are where the list may come to rest, a notch leads to the next one.</summary>
    private float PlaceAfter(float position, float notches)
    {
        // Touchpads give parts of notches.
        turned = MathF.Sign(turned) == -MathF.Sign(notches) ? notches : turned + notches;
        for (var way = MathF.Sign(turned); turned * way >= 1; turned -= way)
        {
            var next = SnapPosition!(position + way, way);
            if (next == position) turned = way;
            position = next;
        }
        return position;
    }

    private void Drag(float step, float deltaTime)
    {
        var isElastic = !LoopsBack && ElasticClampEnabled && Elasticity != 0;
        if (isElastic)
        {
            var beyond = Math.Max(MinPosition - Position, Position - MaxPosition);
            if (beyond > 0) step *= 1 - Math.Clamp(beyond / Elasticity, 0, 1);
        }
        Speed = step / deltaTime;
        Position += step;
        if (!isElastic) ClampPosition();
    }

    private void Glide(float deltaTime)
    {
        Speed -= Speed * ScrollDrag * deltaTime;
        Position += Speed * deltaTime;
        ClampPosition();
        if (SnappingEnabled && TryAutoSnapping()) return;
        if (MathF.Abs(Speed) < arrived) Speed = 0;
    }
}
