using Moxaris.Engine.Input;

namespace Moxaris.UI.Gestures;

/// <summary>A <see cref="Press"/> can be listened for, but never comes: what is held counts as a <see cref="DoubleTap"/>.</summary>
public enum DetectorType { Tap, DoubleTap, Press }

/// <summary>Tells taps from double taps. A press that is held through the whole window counts as a double tap.</summary>
public sealed class UIInputDetectorArea : Component, IPointerClick, IPointerDown, IPointerUp
{
    private const float interpolationPeriod = 0.1f;

    /// <summary>How long it waits for another tap, in milliseconds.</summary>
    [Authored] public float timeStampClear = 300;

    private readonly Dictionary<DetectorType, Action> inputs = [];
    private int clickCount;
    private bool tapIn;
    private int steps;
    private float time;

    /// <summary>One listener for each type; another one is refused.</summary>
    public void SubscribeEvent(DetectorType type, Action callback)
    {
        if (!inputs.TryAdd(type, callback)) CrashReporter.LogError($"Duplicated Input Type at the same detector: {type}");
    }

    public void UnsubscribeEvent(DetectorType type) => inputs.Remove(type);

    public void Clear() => (clickCount, steps, tapIn) = (0, 0, false);

    public void OnPointerClick(PointerEvent e) => clickCount++;

    public void OnPointerDown(PointerEvent e)
    {
        tapIn = true;
        // A held press that ended elsewhere brought no click.
        clickCount = Math.Max(clickCount, 0);
    }

    public void OnPointerUp(PointerEvent e) => tapIn = false;

    protected override void OnUpdate()
    {
        if (clickCount <= 0 && !tapIn) return;
        time += Clock.Delta;
        if (time < interpolationPeriod) return;
        time = 0;
        steps++;
        // Whole steps: a sum of tenths would reach some windows a step late.
        if (steps >= timeStampClear / (1000 * interpolationPeriod)) Decide();
    }

    private void Decide()
    {
        var doubleTap = inputs.GetValueOrDefault(DetectorType.DoubleTap);
        var tap = inputs.GetValueOrDefault(DetectorType.Tap);
        var (clicks, isHeld) = (clickCount, tapIn);
        Clear();
        if (isHeld && doubleTap != null)
        {
            // The click that ends this press brings the count back to nothing.
            clickCount = -1;
            doubleTap();
        }
        else if (clicks == 2)
        {
            doubleTap?.Invoke();
        }
        else if (clicks == 1)
        {
            tap?.Invoke();
        }
    }
}

/// <summary>Tells when a finger comes down on this area and when it leaves.</summary>
public sealed class PointerEventDetector : Component, IPointerDown, IPointerUp
{
    public Action? OnDragStarted;
    public Action? OnDragEnded;

    public void OnPointerDown(PointerEvent e) => OnDragStarted?.Invoke();

    public void OnPointerUp(PointerEvent e) => OnDragEnded?.Invoke();
}

/// <summary>Makes a drag begin after the same way of the finger on every screen, for as long as its scene is there.</summary>
public sealed class DragThresholdDpiScaler : Component
{
    private const float referenceDpi = 160;

    private int? plainThreshold;

    protected override void OnStart()
    {
        plainThreshold = Pointers.DragThreshold;
        Pointers.DragThreshold = Scale(Pointers.DragThreshold, VirtualScreen.Dpi);
    }

    protected override void OnDestroyed() => Pointers.DragThreshold = plainThreshold ?? Pointers.DragThreshold;

    internal static int Scale(int threshold, float dpi) => Math.Max(threshold, (int)(dpi * threshold / referenceDpi));
}
