/*
 * Keeps the round button's size, opacity and tappability in step with the wheel panel. ShowState
 * sets all three at the start and at both ends of a transition; OnTransitionUpdated takes over in
 * between and follows the background's current radius. A tap asks the panel for a smooth change to
 * the Carousel state.
 */
using Moxaris.Engine.Motion;

namespace Moxaris.UI.WheelPanelComponents;

/// <summary>The round button below the categories, which opens the last one. It fades as the panel grows.</summary>
public sealed class CustomizeCircleController : Component
{
    [Authored] public WheelPanel WheelPanel = null!;
    [Authored] public BackgroundController BackgroundController = null!;
    [Authored] public Button TapToExpandButton = null!;
    [Authored] public Curve FadeCurve = Curve.EaseInOut;

    private CanvasGroup fadeGroup = null!;

    protected override void OnCreated()
    {
        fadeGroup = Get<CanvasGroup>()!;
        WheelPanel.Panel.TransitionStarted += OnTransitionStarted;
        WheelPanel.Panel.TransitionUpdated += OnTransitionUpdated;
        WheelPanel.Panel.TransitionEnded += ShowState;
        TapToExpandButton.Clicked.Add(Expand);
    }

    /// <summary>
    /// The events tell of transitions only, so the first look is set here.
    /// </summary>
    protected override void OnStart() => ShowState(WheelPanel.Panel.State);

    protected override void OnDestroyed()
    {
        WheelPanel.Panel.TransitionStarted -= OnTransitionStarted;
        WheelPanel.Panel.TransitionUpdated -= OnTransitionUpdated;
        WheelPanel.Panel.TransitionEnded -= ShowState;
        TapToExpandButton.Clicked.Remove(Expand);
    }

    private void Expand() => WheelPanel.SetPanelState(WheelPanel.State.Carousel, smoothTransition: true);

    private void OnTransitionStarted(int start, int target) => ShowState(start);

    private void ShowState(int state)
    {
        Resize(BackgroundController.Radius);
        // Visible up to and including Categories, but tappable in that state alone.
        fadeGroup.Alpha = state <= (int)WheelPanel.State.Categories ? 1 : 0;
        SetTappable(state == (int)WheelPanel.State.Categories);
    }

    private void OnTransitionUpdated(int start, int target, float lerp)
    {
        SetTappable(false);
        Resize(BackgroundController.CurrentRadius);
        // Hidden when the panel can't go back to Categories. Otherwise a transition from another
        // state keeps the opacity that ShowState gave it at the start.
        if (WheelPanel.Panel.MinState > (int)WheelPanel.State.Categories) fadeGroup.Alpha = 0;
        else if (start == (int)WheelPanel.State.Categories) fadeGroup.Alpha = FadeCurve.At(lerp);
    }

    // Around the same point as the background's arc.
    private void Resize(float radius)
    {
        // A radius of 300 with the anchored position at -40 gives 2 * 260 = 520. An infinite
        // radius or NaN ends in size 0.
        var diameter = 2 * (radius + Node.Rect!.AnchoredPosition.Y);
        Node.Rect.SetSize(new(float.IsFinite(diameter) ? diameter : 0));
    }

    private void SetTappable(bool isTappable) => TapToExpandButton.Get<Graphic>()!.IsHitTarget = isTappable;
}
