/*
 * Slides a popup in from hidePosition and out again, with an optional blocker switched along with
 * it. Enabling hooks the cancel button and the blocker to OnCancel, records the resting position,
 * then shows the popup or puts it away at once. Show and Hide each stop the tween in progress
 * before they start their own, and Hide deactivates the popup only when its slide out has ended.
 */
using System.Numerics;
using Moxaris.Engine.Motion;
using Moxaris.UI.Widgets;

namespace Moxaris.UI;

/// <summary>A panel that slides between a hidden place and its own, over a blocker.</summary>
public class SlidingPopupWidget : Component
{
    [Authored] public PopupBlocker? blocker;
    [Authored] public Node popup = null!;
    [Authored] public Button? cancelButton;
    [Authored] public AnimationStyle animationStyle = AnimationStyle.SlideUp;
    [Authored] public float showAnimTime = 0.2f, hideAnimTime = 0.2f;
    [Authored] public Curve showCurve = Curve.EaseInOut, hideCurve = Curve.EaseInOut;
    [Authored] public bool showOnEnable;
    [Authored] public Vector2 hidePosition;
    [Authored] public bool useShowVector;
    [Authored] public Vector2 showPosition;

    /// <summary>Taken once: later the panel may be on its way.</summary>
    private Vector2? displayPosition;

    public event Action? CloseClicked;

    public enum AnimationStyle { Alpha = 0, SlideUp = 1, SlideDown = 2 }

    public RectTransform PopupRectTransform => popup.Rect!;

    public virtual void Show()
    {
        // A hide still under way would otherwise end by deactivating the popup that is being
        // shown.
        PopupRectTransform.KillTweens();
        blocker?.SetBlockerActive(true);
        SetVisibility(true);
        PopupRectTransform.AnchoredPosition = hidePosition;
        PopupRectTransform.TweenAnchoredPosition(displayPosition ?? showPosition, showAnimTime).With(showCurve);
    }

    public virtual void Hide()
    {
        PopupRectTransform.KillTweens();
        blocker?.SetBlockerActive(false);
        PopupRectTransform.TweenAnchoredPosition(hidePosition, hideAnimTime).With(hideCurve).OnCompleted(() => SetVisibility(false));
    }

    protected override void OnEnabled()
    {
        cancelButton?.Clicked.Add(OnCancel);
        // Has to come before Show and HideInmediately, which both move the panel to hidePosition:
        // read after them, the resting place would be the hidden one. Later enables keep the first
        // value.
        displayPosition ??= useShowVector ? showPosition : PopupRectTransform.AnchoredPosition;
        if (blocker != null) blocker.OnBlockerClicked += OnCancel;
        if (showOnEnable) Show();
        else HideInmediately();
    }

    protected override void OnDisabled()
    {
        cancelButton?.Clicked.Remove(OnCancel);
        if (blocker != null) blocker.OnBlockerClicked -= OnCancel;
    }

    private void HideInmediately()
    {
        blocker?.SetBlockerActive(false);
        PopupRectTransform.AnchoredPosition = hidePosition;
        SetVisibility(false);
    }

    private void SetVisibility(bool isVisible)
    {
        popup.IsActive = isVisible;
        if (blocker != null) blocker.Node.IsActive = isVisible;
    }

    private void OnCancel()
    {
        // Starts the slide and returns, so listeners of CloseClicked don't wait for the popup to
        // be gone.
        Hide();
        CloseClicked?.Invoke();
    }
}
