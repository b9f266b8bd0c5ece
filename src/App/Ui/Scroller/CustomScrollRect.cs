using Moxaris.Engine.Input;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Ui;

namespace Moxaris.UI.Components;

/// <summary>A scroll view that glides at its own pace and can be moved by code while it is dragged.</summary>
public sealed class CustomScrollRect : ScrollView
{
    /// <summary>The part of its speed that it loses in a second.</summary>
    private const float _decelerationRate = 2;

    private bool _isInertiaActive = true;
    private float _scrollVelocity, _lastPosition;

    public override void OnPotentialDrag(PointerEvent e) => StopInertia();

    public override void OnDrag(PointerEvent e)
    {
        base.OnDrag(e);
        _lastPosition = e.Position.Y;
    }

    public override void OnEndDrag(PointerEvent e)
    {
        base.OnEndDrag(e);
        CalculateInertia(_lastPosition - e.Position.Y);
    }

    /// <summary>A drag goes on from the new place.</summary>
    public void SetCustomVerticalNormalizedPosition(float value)
    {
        if (Content == null) return;
        var before = Content.AnchoredPosition;
        VerticalPosition = value;
        if (IsDragging) ContentStart += Content.AnchoredPosition - before;
    }

    public void StopInertia() => (_scrollVelocity, _isInertiaActive) = (0, false);

    /// <summary>In parts of the whole way a second.</summary>
    public void StartInertia(float velocity) => (_scrollVelocity, _isInertiaActive) = (velocity, true);

    public void CalculateInertia(float delta) => StartInertia(Sensitivity * delta);

    protected override void MoveOn(float dt)
    {
        base.MoveOn(dt);
        if (!_isInertiaActive || _scrollVelocity == 0) return;
        var position = VerticalPosition + _scrollVelocity * dt;
        if (position is <= 0 or >= 1)
        {
            StopInertia();
            return;
        }
        SetCustomVerticalNormalizedPosition(position);
        _scrollVelocity -= _scrollVelocity * _decelerationRate * dt;
        if (_scrollVelocity == 0) StopInertia();
    }
}
