using System.Numerics;
using Moxaris.Engine.Motion;
using Moxaris.UI.Scroller;
using Moxaris.UI.Widgets;

namespace Moxaris.UI.Bars;

/// <summary>A selector slides below the selected button; with many buttons the row scrolls, and keeps that one in the middle.</summary>
public sealed class ScrollableToggleBar : ToggleBar
{
    [Authored] public RectTransform _barTransform = null!;

    /// <summary>Stands beside the buttons, so that it scrolls with them.</summary>
    [Authored] public RectTransform _selector = null!;
    [Authored] public ScrollView _scrollRect = null!;
    [Authored] public SizeFitter _contentSizeFitter = null!;
    [Authored] public float SelectorAnimationDuration = 0.17f;
    [Authored] public int MaxButtonsToEnableScrolling = 6;

    /// <summary>The one on the same node when it is left out.</summary>
    [Authored] public IShowHideAnimation? ShowHideAnimation;

    /// <summary>0 shows the left buttons, 1 the right ones.</summary>
    public float ScrollPosition
    {
        get => _scrollRect.HorizontalPosition;
        set
        {
            _scrollRect.KillTweens();
            // New buttons may not have their places yet.
            Layout.Rebuild(_buttonsRoot);
            _scrollRect.HorizontalPosition = value;
        }
    }

    private bool IsSelectorShown
    {
        get => _selector.Node.IsActive;
        set => _selector.Node.IsActive = value;
    }

    public override void Deselect()
    {
        _selector.KillTweens();
        IsSelectorShown = false;
        base.Deselect();
    }

    public override void Dispose()
    {
        _selector.KillTweens();
        // It may still be on its way to a button that goes now.
        _scrollRect.KillTweens();
        IsSelectorShown = false;
        base.Dispose();
    }

    protected override void OnCreated()
    {
        ShowHideAnimation ??= Get<IShowHideAnimation>();
        base.OnCreated();
    }

    protected override void OnInitialized()
    {
        var scrolls = _buttons.Count >= MaxButtonsToEnableScrolling;
        (_scrollRect.Enabled, _contentSizeFitter.Enabled) = (scrolls, scrolls);
        if (scrolls)
        {
            _scrollRect.HorizontalPosition = 0;
            return;
        }
        _buttonsRoot.SetSize(0, _barTransform.Size.X);
        _buttonsRoot.AnchoredPosition = Vector2.Zero;
    }

    protected override void OnShow()
    {
        ShowHideAnimation?.Show();
        IsSelectorShown = false;
    }

    protected override void OnHide() => ShowHideAnimation?.Hide();

    protected override void Select(int index)
    {
        base.Select(index);
        MoveSelector(SelectedButton!);
        ScrollTo(SelectedButton!);
    }

    // The first selection finds it hidden and puts it straight into its place.
    private void MoveSelector(MoxarisButton button)
    {
        _selector.KillTweens();
        // A selection may come before the buttons have their places.
        Layout.Rebuild(_buttonsRoot);
        var x = _contentSizeFitter.Node.ToLocalPoint(button.Node.Position).X;
        if (IsSelectorShown)
        {
            _selector.Node.TweenLocalX(x, SelectorAnimationDuration);
            return;
        }
        IsSelectorShown = true;
        _selector.Node.LocalPosition = _selector.Node.LocalPosition with { X = x };
    }

    private void ScrollTo(MoxarisButton button)
    {
        if (!_scrollRect.IsActiveAndEnabled) return;
        var axis = _scrollRect.IsVertical ? 1 : 0;
        var goal = _scrollRect.NormalizedPosition.WithAlong(axis, _scrollRect.GetScrollToCenterNormalizedPosition(button.Node.Rect!, axis));
        _scrollRect.KillTweens();
        _scrollRect.TweenScroll(goal, SelectorAnimationDuration).With(Ease.InOutSine);
    }
}
