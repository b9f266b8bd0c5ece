/*
 * Moves a drawer up from below and fades a blocker behind it, with DrawerPopupController tying the
 * two together by events. A press on the blocker or the end of a drag starts the drawer's way
 * down, the start of that fades the blocker, and its end switches both off. Animate doesn't switch
 * anything on, so SetVisibility(true) has to come before Animate(true). PopupBlocker stands apart
 * and merely reports presses.
 */
using Moxaris.Engine.Input;
using Moxaris.Engine.Motion;

namespace Moxaris.UI.Widgets;

/// <summary>Lies behind a popup and tells when it is pressed.</summary>
public sealed class PopupBlocker : Component, IPointerDown
{
    private bool active = true;

    public Action? OnBlockerClicked { get; set; }

    /// <summary>
    /// Switched off, the blocker still receives presses but tells nobody.
    /// </summary>
    public void SetBlockerActive(bool isActive) => active = isActive;

    public void OnPointerDown(PointerEvent e)
    {
        if (active) OnBlockerClicked?.Invoke();
    }
}

/// <summary>A blocker that fades in and, when it is pressed, out.</summary>
public sealed class AnimatedPopupBlocker : Component, IPointerDown
{
    private Graphic blockerImage = null!;
    private Color blockerColor;
    private float animationDuration = 0.3f;

    public event Action? BlockerClicked;

    public event Action? AnimationCompleted;

    public float AnimationDuration { set => animationDuration = Math.Max(value, 0); }

    public void Animate(bool showPopup)
    {
        blockerImage.KillTweens();
        // Set at once and not after the fade, so a blocker on its way out no longer takes presses.
        blockerImage.IsHitTarget = showPopup;
        if (showPopup) blockerImage.Color = blockerColor.WithAlpha(0);
        var fade = blockerImage.TweenAlpha(showPopup ? blockerColor.A : 0, animationDuration);
        if (!showPopup) fade.OnCompleted(() => AnimationCompleted?.Invoke());
    }

    /// <summary>
    /// A fade out leaves the image at alpha 0 and deaf to presses. This brings back the look
    /// remembered in OnCreated.
    /// </summary>
    public void Reset() => (blockerImage.Color, blockerImage.IsHitTarget) = (blockerColor, true);

    public void OnPointerDown(PointerEvent e)
    {
        BlockerClicked?.Invoke();
        Animate(false);
    }

    protected override void OnCreated()
    {
        blockerImage = Get<Graphic>()!;
        blockerColor = blockerImage.Color;
    }
}

/// <summary>A drawer that comes up from below. Letting go after pulling it puts it away.</summary>
public sealed class DrawerPopup : Component, IBeginDrag, IDrag, IEndDrag
{
    private RectTransform rect = null!;
    private float activeY, restY, initialOffset, animationDuration = 0.3f;
    private Tween? tween;
    private bool isShowing;

    public event Action? DismissAnimationStart;

    public event Action? DismissAnimationCompleted;

    public float AnimationDuration { set => animationDuration = Math.Max(value, 0); }

    public void Animate(bool showPopup)
    {
        // On its way it can still be sent back: who presses beside it early wants it gone.
        if (tween is { IsRunning: true } && isShowing == showPopup) return;
        tween?.Kill();
        isShowing = showPopup;
        if (showPopup)
        {
            rect.AnchoredPosition = rect.AnchoredPosition with { Y = restY };
            tween = rect.TweenAnchoredY(activeY, animationDuration);
            return;
        }
        // Raised before the drawer moves, so that the blocker fades alongside it. The way down
        // starts wherever a drag has left the drawer, the way up always at restY.
        DismissAnimationStart?.Invoke();
        tween = rect.TweenAnchoredY(restY, animationDuration).OnCompleted(() => DismissAnimationCompleted?.Invoke());
    }

    public void OnBeginDrag(PointerEvent e) => initialOffset = rect.AnchoredPosition.Y - Finger(e);

    /// <summary>
    /// With activeY 0, restY -400 and a drag begun at 120, the offset is -120. A finger at 70 puts
    /// the drawer at -50, and one at 150 would give 30, which is held at 0.
    /// </summary>
    public void OnDrag(PointerEvent e) =>
        rect.AnchoredPosition = rect.AnchoredPosition with { Y = Math.Clamp(Finger(e) + initialOffset, restY, activeY) };

    public void OnEndDrag(PointerEvent e) => Animate(false);

    protected override void OnCreated()
    {
        rect = Node.Rect!;
        activeY = rect.AnchoredPosition.Y;
        // The authored place is the open one, and the drawer rests its own height below it. That
        // height can't be negative, or Math.Clamp in OnDrag throws.
        restY = activeY - rect.SizeDelta.Y;
    }

    /// <summary>
    /// Measured in the parent, whose space doesn't move with the drawer. Gives 0 if the point can't
    /// be converted.
    /// </summary>
    private float Finger(PointerEvent e) => rect.Parent!.ToLocal(e.Position)?.Y ?? 0;
}

/// <summary>A drawer with the blocker behind it.</summary>
public sealed class DrawerPopupController : Component
{
    [Authored] public DrawerPopup drawerPopup = null!;
    [Authored] public AnimatedPopupBlocker popupBlocker = null!;
    [Authored] public float animationDuration = 0.3f;

    public void SetVisibility(bool isVisible) => drawerPopup.Node.IsActive = popupBlocker.Node.IsActive = isVisible;

    public void Animate(bool showPopup)
    {
        popupBlocker.Animate(showPopup);
        drawerPopup.Animate(showPopup);
    }

    protected override void OnCreated()
    {
        popupBlocker.AnimationDuration = drawerPopup.AnimationDuration = animationDuration;
        popupBlocker.BlockerClicked += () => drawerPopup.Animate(false);
        drawerPopup.DismissAnimationStart += () => popupBlocker.Animate(false);
        drawerPopup.DismissAnimationCompleted += () =>
        {
            // Switched off first, since Reset brings back the blocker's full colour, which would
            // else be seen for a moment.
            SetVisibility(false);
            popupBlocker.Reset();
        };
        SetVisibility(false);
    }
}
