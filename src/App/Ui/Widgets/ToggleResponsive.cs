/*
 * Builds a chip for each config, keeps one of them selected and puts a highlight at its place. A
 * press and SetToggleActive both go through OnButtonClicked, where Choose is registered beside the
 * listeners from outside. Choose then either scrolls the row to the chip or slides the highlight.
 * OnLateUpdate keeps the highlight on the chip whenever no slide is running. Initialize has to run
 * before chips can be found by name, and again after configs were added.
 */
using System.Collections;
using Moxaris.Engine.Motion;

namespace Moxaris.UI.Widgets;

/// <summary>A row of chips that scrolls sideways. One is selected, and a highlight slides below it.</summary>
public sealed class ToggleResponsive : Component
{
    [Authored] public List<ToggleConfig> _toggleConfigs = [];
    [Authored] public Chip _chipTemplate = null!;
    [Authored] public RectTransform _content = null!;
    [Authored] public ScrollView _scrollRect = null!;
    [Authored] public RectTransform _selector = null!;
    [Authored] public float SlideAnimationDuaration = 0.17f;
    [Authored] public float AutoScrollAnimationDuaration = 0.5f;
    [Authored] public bool ItemsHasIcons = true;
    [Authored] public bool ItemsHasCount = true;
    [Authored] public bool InitializeOnLaunch = true;
    [Authored] public bool AutoScrollOnSelection = true;

    public Chip? _selectedChip;

    private readonly List<Chip> listOfChips = [];
    private Tween? slide;

    public Listeners<Chip> OnButtonClicked { get; } = new();

    public List<ToggleConfig> GetToggleConfigs() => _toggleConfigs;

    /// <summary>Makes the chips anew and selects the first.</summary>
    public void Initialize()
    {
        foreach (var old in listOfChips) old.OrNull()?.Node.DestroyImmediate();
        listOfChips.Clear();
        // Forgotten here, so that Choose takes the next chip for the first one and does not touch
        // a destroyed one.
        _selectedChip = null;
        foreach (var config in _toggleConfigs) listOfChips.Add(MakeChip(config));
        // Removed before it is added, so that a second Initialize does not leave Choose registered
        // twice.
        OnButtonClicked.Remove(Choose);
        OnButtonClicked.Add(Choose);
        // Called directly, so listeners of OnButtonClicked are not told about this first
        // selection.
        Choose(listOfChips.FirstOrDefault());
        RebuildLayout();
    }

    public void RebuildLayout() => StartRoutine(RebuildWhenDrawn());

    /// <summary>Its chip comes with the next <see cref="Initialize"/>.</summary>
    public void AddNewToggle(string toggleName, string label, Engine.Graphics.Sprite? icon = null) =>
        _toggleConfigs.Add(new() { ToggleName = toggleName, Label = label, Icon = icon });

    public void FocusToSelected()
    {
        if (_selectedChip is not { } chip || _scrollRect.Viewport is not { } viewport) return;
        var (rect, view) = (chip.Node.Rect!, viewport.Rect);
        // The content position that brings the chip's middle to the viewport's origin: a chip at
        // 500, 100 wide, in a viewport at 0 gives -550.
        var wanted = -(viewport.Node.LocalPosition.X + rect.Node.LocalPosition.X + rect.Size.X / 2);
        // Not beyond the ends, from where the scroll view would pull it back.
        var first = view.Min.X + _content.Pivot.X * _content.Size.X;
        // A view from -200 to 200 over content 1000 wide with its pivot at the left gives -200 for
        // first and -800 for last. Content narrower than the view would put last above first,
        // which Math.Clamp refuses with an exception; Min makes them equal, and the row stays at
        // its start.
        var last = Math.Min(first, first + view.Width - _content.Size.X);
        _content.KillTweens();
        _content.Node.TweenLocalX(Math.Clamp(wanted, last, first), AutoScrollAnimationDuaration);
        Layout.UpdateAll();
    }

    /// <summary>By its name in lower case.</summary>
    public void SetToggleActive(string name)
    {
        var wanted = name.ToLowerInvariant();
        // Invoked like a press, so other listeners hear of it too. An unknown name or the selected
        // chip does nothing.
        if (listOfChips.Find(chip => chip.ToggleName == wanted && chip != _selectedChip) is { } found) OnButtonClicked.Invoke(found);
    }

    public void SetToggleCount(string toggleName, int count) => Find(toggleName)?.SetCount(count);

    public void SetWaitingFilterCount(string toggleName) => Find(toggleName)?.SetWaitingCount();

    protected override void OnCreated()
    {
        if (InitializeOnLaunch) Initialize();
    }

    // Counts and labels may make the chip wider at any time.
    protected override void OnLateUpdate()
    {
        // Waits for a running slide, which would otherwise be overwritten in each frame. With
        // AutoScrollOnSelection no slide is started, so the highlight jumps to the chip from here.
        if (_selectedChip?.Node.Rect is not { } chip || slide is { IsRunning: true }) return;
        _selector.SizeDelta = chip.Size;
        _selector.Node.LocalPosition = new(chip.Node.LocalPosition.X, 0, 0);
    }

    private Chip? Find(string toggleName) => listOfChips.Find(chip => chip.ToggleName == toggleName);

    private Chip MakeChip(ToggleConfig config)
    {
        var chip = _chipTemplate.Node.Copy(_content.Node, name: config.Label).Get<Chip>()!;
        chip.ToggleName = config.ToggleName;
        chip.SetLabel(config.Label);
        chip.SetSprite(config.Icon, config.SelectedIcon);
        (chip.IsCountEnabled, chip.IsIconEnabled) = (ItemsHasCount, ItemsHasIcons && config.Icon != null);
        chip.Node.IsActive = true;
        chip.Get<Button>()!.Clicked.Add(() => OnButtonClicked.Invoke(chip));
        return chip;
    }

    private void Choose(Chip? chip)
    {
        if (chip == null)
        {
            _selector.Node.IsActive = false;
            return;
        }
        // ChangeSelectionStatus is not told which state is wanted, so a second press on the
        // selected chip must not reach it.
        if (chip == _selectedChip) return;
        var isFirst = _selectedChip == null;
        _selectedChip?.ChangeSelectionStatus();
        _selectedChip = chip;
        chip.ChangeSelectionStatus();
        _selector.Node.IsActive = true;
        // The first one is chosen before anything has its place.
        if (isFirst) return;
        if (AutoScrollOnSelection) FocusToSelected();
        else SlideSelector(chip.Node.Rect!);
    }

    private void SlideSelector(RectTransform chip)
    {
        _selector.KillTweens();
        _selector.TweenSize(chip.Size, SlideAnimationDuaration);
        _selector.Node.LocalPosition = new(_selector.Node.LocalPosition.X, 0, 0);
        slide = _selector.Node.TweenLocalX(chip.Node.LocalPosition.X, SlideAnimationDuaration);
    }

    // Texts and groups have their final sizes one frame after they were made.
    private IEnumerator RebuildWhenDrawn()
    {
        yield return EndOfFrame.Instance;
        yield return EndOfFrame.Instance;
        Layout.Rebuild(_content);
        // Only after the rebuild, because the scroll is reckoned from the chip's position and the
        // content's size.
        if (AutoScrollOnSelection) FocusToSelected();
    }
}
