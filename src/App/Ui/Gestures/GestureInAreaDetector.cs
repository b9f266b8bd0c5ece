using System.Numerics;
using Moxaris.Engine.Input;

namespace Moxaris.UI.Gestures;

public enum SupportedGestures { SwipeLeft = 0, SwipeRight = 1, SwipeDown = 2, RotateGesture = 3, PanGesture = 4, ZoomGesture = 5 }

/// <summary>
/// Tells of a gesture that begins and ends inside an area. What lies over the area keeps its gestures, and so does what
/// follows the finger in that direction itself, such as a list.
/// </summary>
public sealed class GestureInAreaDetector : Component
{
    [Authored] public RectTransform _rectTransform = null!;
    [Authored] public SupportedGestures _trackedGesture;

    /// <summary>Where the finger came down, as long as that can become the gesture.</summary>
    private Vector2? initialPosition;

    public event Action? GesturePreformedWithinRect;

    private int Axis => _trackedGesture == SupportedGestures.SwipeDown ? 1 : 0;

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
        if (Mouse.IsDown()) initialPosition = IsFree(Pointers.HitTest(Mouse.Position)?.Node) ? Mouse.Position : null;
        else if (!Mouse.IsHeld()) initialPosition = null;
    }

    private bool IsFree(Node? pressed) => Pointers.IsAtOrAbove(_rectTransform.Node, pressed)
        && (Pointers.FindHandler<IDrag>(pressed) is not { } follower || follower.Get<ScrollView>()?.Moves(Axis) == false);

    private void OnGesture(string name, List<float>? values)
    {
        if (!Node.IsActive || name != _trackedGesture.ToString() || !Mouse.IsHeld() || initialPosition == null) return;
        initialPosition = null;
        if (_rectTransform.Contains(Mouse.Position)) GesturePreformedWithinRect?.Invoke();
    }
}
