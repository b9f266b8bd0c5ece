using System.Numerics;
using Moxaris.Engine.Input;
using Moxaris.Engine.Motion;

namespace Moxaris.UI.Gestures;

/// <summary>Turns something while a finger moves over this. Let go, it spins out: the longer, the faster it was.</summary>
public class InteractionController : Component, IPointerDown, IDrag, IPointerUp, IPointerClick, ISometimesPressed
{
    private const float ResetDuration = 0.5f;

    private float angularVelocity, dragReleaseTime, dragReleaseAngularVelocity;
    private bool isDragging;

    public event Action? PointerClick;

    bool ISometimesPressed.CanBePressed => IsEnabled && PointerClick != null;

    public Node? Controllable { get; set; }

    /// <summary>Seconds after a slow and after a fast release.</summary>
    [Authored] public Vector2 InertiaSettleTimeRange { get; set; } = new(0.3f, 1.4f);

    /// <summary>What is slow and what is fast, in degrees a second.</summary>
    [Authored] public Vector2 DragReleaseAngularVelocityInterpolationRange { get; set; } = new(20, 360);

    /// <summary>What is left of the speed, over the time of the spin.</summary>
    [Authored] public Curve DragVelocityCurve { get; set; } = new(new CurveKey(0, 1, -2, -2), new CurveKey(1, 0));

    [Authored] public float DegreesPerPixel { get; set; } = 0.5f;

    [Authored] public float MaxAngularVelocity { get; set; } = 540;

    public bool IsEnabled { get; private set; } = true;

    protected virtual bool FollowsDrags => true;

    /// <summary>Switched off, it turns back what it turned.</summary>
    public void SetEnabled(bool enable)
    {
        IsEnabled = enable;
        if (!enable) Reset();
    }

    public void SetEnabledWithoutResetting(bool enable) => IsEnabled = enable;

    public void Reset()
    {
        Stop();
        if (!Controllable.IsAlive()) return;
        Controllable.KillTweens();
        Controllable.Rotation = Quaternion.Identity;
    }

    public void SmoothReset()
    {
        Stop();
        if (Controllable.IsAlive()) Controllable.TweenRotation(Quaternion.Identity, ResetDuration);
    }

    /// <summary>Covers this part of the parent.</summary>
    public void SetInteractionZone(Vector2 anchorMin, Vector2 anchorMax)
    {
        if (Node.Rect is { } rect) (rect.AnchorMin, rect.AnchorMax, rect.SizeDelta, rect.AnchoredPosition) = (anchorMin, anchorMax, Vector2.Zero, Vector2.Zero);
    }

    public void OnPointerDown(PointerEvent e)
    {
        if (!IsEnabled) return;
        Stop();
        isDragging = true;
        if (Controllable.IsAlive()) Controllable.KillTweens();
    }

    public void OnDrag(PointerEvent e)
    {
        if (IsEnabled && FollowsDrags) Turn(e.Delta.X * DegreesPerPixel);
    }

    public void OnPointerUp(PointerEvent e)
    {
        if (!IsEnabled) return;
        isDragging = false;
        // A drag that a second finger ended throws nothing.
        angularVelocity = e.IsDragging && FollowsDrags ? Math.Clamp(e.Velocity.X * DegreesPerPixel, -MaxAngularVelocity, MaxAngularVelocity) : 0;
        (dragReleaseTime, dragReleaseAngularVelocity) = (Clock.Now, angularVelocity);
    }

    public void OnPointerClick(PointerEvent e)
    {
        if (IsEnabled && !e.IsDragging) PointerClick?.Invoke();
    }

    protected override void OnUpdate()
    {
        if (!IsEnabled || isDragging || angularVelocity == 0 || !Controllable.IsAlive()) return;
        var (slow, fast) = (DragReleaseAngularVelocityInterpolationRange.X, DragReleaseAngularVelocityInterpolationRange.Y);
        var speed = fast > slow ? Math.Clamp((Math.Abs(dragReleaseAngularVelocity) - slow) / (fast - slow), 0, 1) : 0;
        var settle = float.Lerp(InertiaSettleTimeRange.X, InertiaSettleTimeRange.Y, speed);
        angularVelocity = settle > 0 && Clock.Now < dragReleaseTime + settle
            ? dragReleaseAngularVelocity * DragVelocityCurve.At((Clock.Now - dragReleaseTime) / settle) : 0;
        Turn(angularVelocity * Clock.Delta);
    }

    // What is near follows the finger.
    private void Turn(float degrees)
    {
        if (Controllable.IsAlive()) Controllable.LocalEuler -= new Vector3(0, degrees, 0);
    }

    private void Stop() => (isDragging, angularVelocity, dragReleaseTime, dragReleaseAngularVelocity) = (false, 0, 0, 0);
}

/// <summary>The one that turns the avatar on the stage. Screens ask the services for it.</summary>
public sealed class MoxariInteractionController : InteractionController, IScroll, IPinch
{
    /// <summary>So much nearer a notch of the mouse wheel leads.</summary>
    private const float Notch = 1.25f;

    /// <summary>Somebody wants to be so many times as near to what is at that place of the screen.</summary>
    public event Action<float, Vector2>? Approached;

    /// <summary>Two fingers, and the mouse wheel, turn, move or size something else, and the avatar stays as it is.</summary>
    public bool LeavesTwoFingers { get; set; }

    protected override bool FollowsDrags => !LeavesTwoFingers || Touches.All.Count < 2;

    public void OnScroll(PointerEvent e) => Approach(MathF.Pow(Notch, e.ScrollDelta.Y), e.Position);

    public void OnPinch(Vector2 middle, float spread) => Approach(spread, middle);

    protected override void OnEnabled()
    {
        base.OnEnabled();
        ServiceManager.RegisterSelf(this);
    }

    private void Approach(float times, Vector2 place)
    {
        if (IsEnabled && !LeavesTwoFingers && Controllable.IsAlive()) Approached?.Invoke(times, place);
    }
}
