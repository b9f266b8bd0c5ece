/*
 * Lets buttons shrink to their icons, either by a timed animation or step by step with a movement.
 * CollapsibleMoxarisButton measures its expanded state when it is created and goes between that
 * and the authored collapsed state. StickyElement passes calls on to all such buttons below it.
 * NoneOrNewCTAController picks one of three arrangements of "None" and "Create new", collapses
 * only those of its buttons that allow it, and reports clicks through two events.
 */
using System.Numerics;
using Moxaris.Engine.Motion;
using Moxaris.Engine.Text;

namespace Moxaris.UI.Widgets;

/// <summary>A button with icon and title that shrinks to its icon when there is little room.</summary>
public sealed class CollapsibleMoxarisButton : MoxarisButton
{
    [Authored] public Graphic _icon = null!;
    [Authored] public Text _title = null!;
    [Authored] public float _collapsingDuration = 0.17f;
    [Authored] public float _collapsedSize = 40;
    /// <summary>
    /// Where the icon rests when collapsed, in the same anchored coordinates as its position at
    /// creation.
    /// </summary>
    [Authored] public Vector2 _collapsedIconPosition;
    [Authored] public float _expandingDuration = 0.17f;
    [Authored] public bool _isVerticalExpand;

    /// <summary>
    /// Taken once in OnCreated, so the button must have its expanded layout by then. Later changes
    /// to the layout don't reach it.
    /// </summary>
    private Vector2 initialSize;
    private Vector2 iconInitialPosition;
    private CanvasGroup titleCanvasGroup = null!;

    /// <summary>
    /// Changes when the animation starts, not when it ends. Resize leaves it alone.
    /// </summary>
    public bool isCollapsed { get; private set; }

    public float ButtonWidth => Node.Rect!.Size.X;

    /// <summary>
    /// Only one side shrinks. A button of 200 by 48 becomes 40 by 48, or 200 by 40 with
    /// _isVerticalExpand.
    /// </summary>
    private Vector2 CollapsedSize => _isVerticalExpand ? new(initialSize.X, _collapsedSize) : new(_collapsedSize, initialSize.Y);

    public void Collapse()
    {
        // A repeated call must not start the animations again.
        if (isCollapsed) return;
        isCollapsed = true;
        Change(CollapsedSize, titleAlpha: 0, _collapsedIconPosition, _collapsingDuration);
    }

    public void Expand()
    {
        if (!isCollapsed) return;
        isCollapsed = false;
        Change(initialSize, titleAlpha: 1, iconInitialPosition, _expandingDuration);
    }

    /// <summary>Follows a movement from 0, collapsed, to 1, expanded. The title shows in the upper half.</summary>
    public void Resize(float value)
    {
        // At 0.75 the size and icon are a quarter of the way to collapsed and the title is half
        // visible; at 0.5 and below the title is gone. Values outside 0 to 1 stop at the ends.
        var collapsed = Math.Clamp(1 - value, 0, 1);
        Node.Rect!.SizeDelta = Vector2.Lerp(initialSize, CollapsedSize, collapsed);
        titleCanvasGroup.Alpha = Math.Clamp((value - 0.5f) * 2, 0, 1);
        _icon.Rect.AnchoredPosition = Vector2.Lerp(iconInitialPosition, _collapsedIconPosition, collapsed);
    }

    public float GetExpandedSize(bool isVertical) => isVertical ? initialSize.Y : initialSize.X;

    public float GetCollapsedSize() => _collapsedSize;

    protected override void OnCreated()
    {
        titleCanvasGroup = _title.Node.GetOrAdd<CanvasGroup>();
        (initialSize, iconInitialPosition) = (Node.Rect!.Size, _icon.Rect.AnchoredPosition);
    }

    private void Change(Vector2 size, float titleAlpha, Vector2 iconPosition, float duration)
    {
        Node.Rect!.TweenSize(size, duration);
        // The title takes half the time, so when collapsing it is gone before the button has
        // become narrow.
        titleCanvasGroup.TweenAlpha(titleAlpha, duration / 2);
        _icon.Rect.TweenAnchoredPosition(iconPosition, duration);
    }
}

/// <summary>Collapses and expands all buttons below it together.</summary>
public sealed class StickyElement : Component
{
    private readonly List<CollapsibleMoxarisButton> buttons = [];

    public void CollapseButtons() => buttons.ForEach(button => button.Collapse());

    public void ExpandButtons() => buttons.ForEach(button => button.Expand());

    public void ResizeButtons(float value) => buttons.ForEach(button => button.Resize(value));

    /// <summary>
    /// Collected once, inactive ones included; buttons added below later are not reached.
    /// </summary>
    protected override void OnCreated() => buttons.AddRange(Node.GetAllBelow<CollapsibleMoxarisButton>(includeInactive: true));
}

/// <summary>A call to action and what it can do.</summary>
[AuthoredRecord]
public sealed class CTAButtonConfig
{
    public required Node ButtonObject { get; init; }

    public required CollapsibleMoxarisButton CTAButton { get; init; }

    public bool IsCollapsible { get; init; }

    /// <summary>Shown while it is selected; without one it can't be.</summary>
    public Node? SelectedView { get; init; }

    public void SetSelected(bool isSelected)
    {
        if (SelectedView != null) SelectedView.IsActive = isSelected;
    }
}

/// <summary>"None" and "Create new" side by side or stacked.</summary>
[AuthoredRecord]
public sealed class NoneOrNewCTAButtonConfig
{
    public required CTAButtonConfig NoneButton { get; init; }

    public required CTAButtonConfig CreateNewButton { get; init; }

    public required LinearLayout LayoutGroup { get; init; }

    public bool IsVerticallyStacked { get; init; } = true;
}

public enum CTAButtonType { NoneAndNewCTA = 0, SingleNoneCTA = 1, SingleCreateNewCTA = 2 }

/// <summary>Offers "None", "Create new" or both above a picker, and tells which was chosen.</summary>
public sealed class NoneOrNewCTAController : Component
{
    [Authored] public NoneOrNewCTAButtonConfig _NoneOrNewCTAConfig = null!;
    [Authored] public CTAButtonConfig _singleNoneCTAConfig = null!;
    [Authored] public CTAButtonConfig _singleCreateNewCTAConfig = null!;
    [Authored] public CTAButtonType _activeCTAButton;

    public event Action? NoneSelected;

    public event Action? CreateNewSelected;

    /// <summary>
    /// True only if every active button can collapse. An unknown type throws here, since All on an
    /// empty list would be true.
    /// </summary>
    public bool IsCollapsable => ActiveOrThrow.All(config => config.IsCollapsible);

    private CTAButtonConfig[] NoneButtons => [_NoneOrNewCTAConfig.NoneButton, _singleNoneCTAConfig];

    private CTAButtonConfig[] CreateNewButtons => [_NoneOrNewCTAConfig.CreateNewButton, _singleCreateNewCTAConfig];

    /// <summary>
    /// An unknown type gives an empty list, so showing, collapsing and selecting then do nothing;
    /// only callers of ActiveOrThrow fail.
    /// </summary>
    private CTAButtonConfig[] Active => _activeCTAButton switch
    {
        CTAButtonType.NoneAndNewCTA => [_NoneOrNewCTAConfig.NoneButton, _NoneOrNewCTAConfig.CreateNewButton],
        CTAButtonType.SingleNoneCTA => [_singleNoneCTAConfig],
        CTAButtonType.SingleCreateNewCTA => [_singleCreateNewCTAConfig],
        _ => [],
    };

    private CTAButtonConfig[] ActiveOrThrow =>
        Active is { Length: > 0 } active ? active : throw new ArgumentOutOfRangeException(nameof(_activeCTAButton), _activeCTAButton, null);

    private IEnumerable<CollapsibleMoxarisButton> Collapsible => Active.Where(config => config.IsCollapsible).Select(config => config.CTAButton);

    public void SetAndEnableActiveCTAButton(CTAButtonType type)
    {
        _activeCTAButton = type;
        // All off first, then the active ones on, so nothing of the former arrangement stays
        // visible.
        foreach (var config in NoneButtons.Concat(CreateNewButtons)) config.ButtonObject.IsActive = false;
        foreach (var config in Active) config.ButtonObject.IsActive = true;
    }

    public void ExpandAll()
    {
        foreach (var button in Collapsible) button.Expand();
    }

    public void CollapseAll()
    {
        foreach (var button in Collapsible) button.Collapse();
    }

    public void ResizeButtons(float normalizedFill)
    {
        foreach (var button in Collapsible) button.Resize(normalizedFill);
    }

    public void SetNoneSelected(bool isSelected)
    {
        // Finds the "None" button of the current arrangement. With only "Create new" active there
        // is none, and nothing happens.
        if (Active.FirstOrDefault(NoneButtons.Contains) is { } none) none.SetSelected(isSelected);
    }

    public float GetMaxExpandedSize(bool isVertical) => Extent(isVertical, button => button.GetExpandedSize(isVertical));

    public float GetMaxCollapsedSize(bool isVertical) => Extent(isVertical, button => button.GetCollapsedSize());

    protected override void OnCreated()
    {
        SetAndEnableActiveCTAButton(_activeCTAButton);
        // Every button is wired, active or not, so the arrangement can change later without
        // touching the handlers.
        foreach (var config in NoneButtons) config.CTAButton.onClick.Add(ChooseNone);
        foreach (var config in CreateNewButtons) config.CTAButton.onClick.Add(ChooseCreateNew);
    }

    protected override void OnDestroyed()
    {
        // Named methods rather than lambdas, so that the same handlers can be found and removed.
        foreach (var config in NoneButtons) config.CTAButton.onClick.Remove(ChooseNone);
        foreach (var config in CreateNewButtons) config.CTAButton.onClick.Remove(ChooseCreateNew);
    }

    private void ChooseNone() => NoneSelected?.Invoke();

    private void ChooseCreateNew() => CreateNewSelected?.Invoke();

    /// <summary>
    /// The room the active buttons need in one direction: added up along the stack, the largest one
    /// across it.
    /// </summary>
    private float Extent(bool isVertical, Func<CollapsibleMoxarisButton, float> sizeOf)
    {
        var (buttons, sum, longest) = (ActiveOrThrow, 0f, 0f);
        foreach (var button in buttons)
        {
            var size = sizeOf(button.CTAButton);
            (sum, longest) = (sum + size, Math.Max(longest, size));
        }
        // Stacked vertically, heights of 100 and 80 with a spacing of 10 give 180 + 20 = 200,
        // while the width is that of the wider button. Side by side it is the other way round, and
        // a single button counts as itself.
        var isStacked = buttons.Length > 1 && isVertical == _NoneOrNewCTAConfig.IsVerticallyStacked;
        return isStacked ? sum + 2 * _NoneOrNewCTAConfig.LayoutGroup.Spacing : longest;
    }
}
