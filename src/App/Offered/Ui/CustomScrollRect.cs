using Moxaris.Engine.Input;

namespace Moxaris.UI.Scroller;

/// <summary>A scroll view that glides at its own pace and can be moved by code while it is dragged.</summary>
public sealed class CustomScrollRect : ScrollView
{
    /// <summary>The part of its speed that it loses in a second.</summary>
    private const float decelerationRate = 2;

    private bool isInertiaActive = true;
    private float scrollVelocity, lastPosition;

    public override void OnPotentialDrag(PointerEvent e)
    {
        base.OnPotentialDrag(e);
        StopInertia();
    }

    public override void OnDrag(PointerEvent e)
    {
        base.OnDrag(e);
        lastPosition = e.Position.Y;
    }

    public override void OnEndDrag(PointerEvent e)
    {
        base.OnEndDrag(e);
        CalculateInertia(lastPosition - e.Position.Y);
    }

    /// <summary>A drag goes on from the new place.</summary>
    public void SetCustomVerticalNormalizedPosition(float value)
    {
        if (Content == null) return;
        var before = Content.AnchoredPosition;
        VerticalPosition = value;
        if (IsDragging) ContentStart += Content.AnchoredPosition - before;
    }

    public void StopInertia() => (scrollVelocity, isInertiaActive) = (0, false);

    /// <summary>In parts of the whole way a second.</summary>
    public void StartInertia(float velocity) => (scrollVelocity, isInertiaActive) = (velocity, true);

    public void CalculateInertia(float delta) => StartInertia(Sensitivity * delta);

    protected override void MoveOn(float dt)
    {
        base.MoveOn(dt);
        if (!isInertiaActive || scrollVelocity == 0) return;
        var position = VerticalPosition + scrollVelocity * dt;
        if (position is <= 0 or >= 1)
        {
            StopInertia();
            return;
        }
        SetCustomVerticalNormalizedPosition(position);
        scrollVelocity -= scrollVelocity * decelerationRate * dt;
        if (scrollVelocity == 0) StopInertia();
    }
}
