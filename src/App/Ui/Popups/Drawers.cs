using System.Numerics;
using Moxaris.Engine.Input;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Motion;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;

namespace Moxaris.UI.Widgets;

/// <summary>Lies behind a popup and tells when it is pressed.</summary>
public sealed class PopupBlocker : Component, IPointerDown
{
    private bool _active = true;

    public Action? OnBlockerClicked { get; set; }

    public void SetBlockerActive(bool isActive) => _active = isActive;

    public void OnPointerDown(PointerEvent e)
    {
        if (_active) OnBlockerClicked?.Invoke();
    }
}

/// <summary>A blocker that fades in and, when it is pressed, out.</summary>
public sealed class AnimatedPopupBlocker : Component, IPointerDown
{
    private Graphic _blockerImage = null!;
    private Color _blockerColor;
    private float _animationDuration = 0.3f;

    public event Action? BlockerClicked;

    public event Action? AnimationCompleted;

    public float AnimationDuration { set => _animationDuration = Math.Max(value, 0); }

    public void Animate(bool showPopup)
    {
        _blockerImage.KillTweens();
        _blockerImage.IsHitTarget = showPopup;
        if (showPopup) _blockerImage.Color = _blockerColor.WithAlpha(0);
        var fade = _blockerImage.TweenAlpha(showPopup ? _blockerColor.A : 0, _animationDuration);
        if (!showPopup) fade.OnCompleted(() => AnimationCompleted?.Invoke());
    }

    public void Reset() => (_blockerImage.Color, _blockerImage.IsHitTarget) = (_blockerColor, true);

    public void OnPointerDown(PointerEvent e)
    {
        BlockerClicked?.Invoke();
        Animate(false);
    }

    protected override void OnCreated()
    {
        _blockerImage = Get<Graphic>()!;
        _blockerColor = _blockerImage.Color;
    }
}

/// <summary>A drawer that comes up from below. Letting go after pulling it puts it away.</summary>
public sealed class DrawerPopup : Component, IPotentialDrag, IBeginDrag, IDrag, IEndDrag
{
    private RectTransform _rect = null!;
    private float _activeY, _restY, _initialOffset, _animationDuration = 0.3f;
    private Tween? _tween;
    private bool _isShowing;

    public event Action? DismissAnimationStart;

    public event Action? DismissAnimationCompleted;

    public float AnimationDuration { set => _animationDuration = Math.Max(value, 0); }

    public void Animate(bool showPopup)
    {
        // On its way it can still be sent back: who presses beside it early wants it gone.
        if (_tween is { IsRunning: true } && _isShowing == showPopup) return;
        _tween?.Kill();
        _isShowing = showPopup;
        if (showPopup)
        {
            _rect.AnchoredPosition = _rect.AnchoredPosition with { Y = _restY };
            _tween = _rect.TweenAnchoredY(_activeY, _animationDuration);
            return;
        }
        DismissAnimationStart?.Invoke();
        _tween = _rect.TweenAnchoredY(_restY, _animationDuration).OnCompleted(() => DismissAnimationCompleted?.Invoke());
    }

    public void OnPotentialDrag(PointerEvent e) { }

    public void OnBeginDrag(PointerEvent e) => _initialOffset = _rect.AnchoredPosition.Y - Finger(e);

    public void OnDrag(PointerEvent e) =>
        _rect.AnchoredPosition = _rect.AnchoredPosition with { Y = Math.Clamp(Finger(e) + _initialOffset, _restY, _activeY) };

    public void OnEndDrag(PointerEvent e) => Animate(false);

    protected override void OnCreated()
    {
        _rect = Node.Rect!;
        _activeY = _rect.AnchoredPosition.Y;
        _restY = _activeY - _rect.SizeDelta.Y;
    }

    private float Finger(PointerEvent e) => _rect.Parent!.ToLocal(e.Position)?.Y ?? 0;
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
            SetVisibility(false);
            popupBlocker.Reset();
        };
        SetVisibility(false);
    }
}
