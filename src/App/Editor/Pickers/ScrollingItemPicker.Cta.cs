using Moxaris.UI.Widgets;

namespace Moxaris.Customization.Framework.ItemPicker;

/// <summary>
/// The buttons in front of the items. They shrink while the first item goes out of view; in a row the items pass
/// behind them.
/// </summary>
public partial class ScrollingItemPicker
{
    [Authored] public RectTransform? _ctaContainer;

    /// <summary>The picker's own buttons, for sources that bring none.</summary>
    [Authored] public NoneOrNewCTAController? _ctaControls;
    [Authored] public LayoutElement? _ctaLayoutElement;

    /// <summary>Cuts the items off where the buttons end.</summary>
    [Authored] public RectMask? _rectMask2D;

    // Before the first item when there are no buttons.
    private float defaultOffset;
    private RowLayout? contentRow;
    private NoneOrNewCTAController? buttons;
    private ItemPickerCtaConfig? ctaConfig;

    private void ConfigureCta()
    {
        ctaConfig = Source?.GetCtaConfig();
        RemoveCta();
        buttons = ctaConfig == null || _ctaContainer == null ? null : MakeCta(ctaConfig, _ctaContainer.Node);
        if (_ctaContainer != null) _ctaContainer.Node.IsActive = buttons != null;
        if (_ctaControls != null) _ctaControls.Node.IsActive = buttons == _ctaControls;
        if (buttons == null)
        {
            SetContentPadding((int)defaultOffset);
            // The items go out at the edge of the screen.
            SetMask(0);
            return;
        }
        buttons.SetAndEnableActiveCTAButton(ctaConfig!.CtaType);
        buttons.NoneSelected += ChooseNone;
        buttons.CreateNewSelected += CreateNew;
        buttons.Node.IsActive = true;
    }

    private NoneOrNewCTAController? MakeCta(ItemPickerCtaConfig config, Node container)
    {
        var template = _layoutGroup is Engine.Ui.GridLayout ? config.GridLayoutCtaOverride : config.HorizontalLayoutCtaOverride;
        return template == null ? _ctaControls : template.Node.Copy(container).Get<NoneOrNewCTAController>();
    }

    private void RemoveCta()
    {
        if (buttons is not { } old) return;
        old.NoneSelected -= ChooseNone;
        old.CreateNewSelected -= CreateNew;
        old.Node.IsActive = false;
        if (old != _ctaControls) old.Node.Destroy();
    }

    private void ChooseNone() => list.OnNoneCtaClicked().Forget();

    private void CreateNew() => ctaConfig?.CreateNewAction?.Invoke();

    private void UpdateCtaSize()
    {
        if (buttons is not { Node.IsActive: true }) return;
        var isVertical = _scrollRect.IsVertical;
        var (collapsedSize, expandedSize) = (buttons.GetMaxCollapsedSize(isVertical), buttons.GetMaxExpandedSize(isVertical));
        var isCollapsing = _TotalItemsCount > 0 && buttons.IsCollapsable && _scrollRect.HasScrollingSpace();
        var position = _scrollRect.GetNormalizedPosition();
        // All of it happens on the way of one item.
        var fill = isCollapsing ? Math.Clamp((isVertical ? 1 - position : position) * _TotalItemsCount, 0, 1) : 0;
        // Items come with the chosen one in the middle.
        if (_TotalItemsCount < 0 && buttons.IsCollapsable && GetCurrentSelectedIndex() is not (ItemIndex.None or 0)) fill = 1;
        buttons.ResizeButtons(1 - fill);
        var size = float.Lerp(expandedSize, collapsedSize, fill);
        if (isVertical) _ctaLayoutElement!.PreferredHeight = size;
        else _ctaLayoutElement!.PreferredWidth = size;
        // Items that fit beside the buttons need no edge.
        SetMask((int)(isCollapsing ? size : collapsedSize) + defaultOffset);
        SetContentPadding((int)expandedSize + (int)defaultOffset);
    }

    private void SetMask(float left)
    {
        if (_rectMask2D != null) _rectMask2D.Padding = _rectMask2D.Padding with { Left = left };
    }

    private void SetContentPadding(int left)
    {
        if (contentRow == null || contentRow.Padding.Left == left) return;
        contentRow.Padding = contentRow.Padding with { Left = left };
        _scrollRect.Rearrange();
    }
}
