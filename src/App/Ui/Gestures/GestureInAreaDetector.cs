using System.Numerics;
using Moxaris.Engine.Input;

namespace Moxaris.UI.Gestures;

public enum SupportedGestures { SwipeLeft = 0, SwipeRight = 1, SwipeDown = 2, RotateGesture = 3, PanGesture = 4, ZoomGesture = 5 }

/// <summary>Tells of a gesture that begins and ends inside an area.</summary>
public sealed class GestureInAreaDetector : Component
{
    [Authored] public RectTransform _rectTransform = null!;
    [Authored] public SupportedGestures _trackedGesture;

    private Vector2? initialPosition;

    /// <summary>The next beginning counts only after the finger was lifted.</summary>
    private bool reset;

    public event Action? GesturePreformedWithinRect;

    protected override void OnCreated()
    {
        if (ServiceManager.TryGet<GestureTracker>() is { } tracker) tracker.GestureAction += OnGesture;
    }

    protected override void OnDestroyed()
    {
        if (ServiceManager.TryGet<GestureTracker>() is { } tracker) tracker.GestureAction -= OnGesture;
    }

    protected override void OnUpdate()
    {
        if (!Mouse.IsHeld()) reset = false;
        else if (initialPosition == null && !reset) initialPosition = Mouse.Position;
    }

    private void OnGesture(string name, List<float>? values)
    {
        if (!Node.IsActive || name != _trackedGesture.ToString() || !Mouse.IsHeld()) return;
        var isInside = initialPosition is { } begun && _rectTransform.Contains(begun) && _rectTransform.Contains(Mouse.Position);
        (initialPosition, reset) = (null, true);
        if (isInside) GesturePreformedWithinRect?.Invoke();
    }
}
