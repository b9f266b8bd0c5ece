using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.UI.Widgets;

namespace Moxaris.Customization.Designer;

/// <summary>A gallery over the whole screen, with chips for what it can be narrowed to, and a button that takes what is picked.</summary>
public sealed class FilteredGallery : Component
{
    [Authored] public FilterBar _filterBar = null!;
    [Authored] public ExpandableGalleryItemPicker _galleryItemPicker = null!;
    [Authored] public MoxarisButton _closeButton = null!;
    [Authored] public OutlineButton _acceptButton = null!;

    /// <summary>The place of a chip, and the id of its filter.</summary>
    public event Action<int, string>? FilterSelected;

    /// <summary>By its button, by pulling it down, or since its editor closes.</summary>
    public event Action? CloseGalleryRequested;
    public event Action? AcceptButtonSelected;

    /// <summary>An item was pressed, and is yet to be applied.</summary>
    public event Action? OnItemSelected;

    public OutlineButton AcceptButton => _acceptButton;

    public void SetFilterOptions(IReadOnlyList<FilterBarOption> filterList, int selectedIndex) => _filterBar.SetOptions(
        [.. filterList.Select((option, i) => new FilterBarOption
        {
            displayName = option.displayName,
            icon = option.icon,
            filterId = option.filterId,
            countDisplay = option.countDisplay,
            onClicked = () => FilterSelected?.Invoke(i, option.filterId),
        })], selectedIndex);

    public void SetFilterCount(int index, int count) => _filterBar.SetCount(index, count);

    public void SetFilterBarActive(bool isActive) => _filterBar.Node.IsActive = isActive;

    public void Show(IItemPickerDataSource dataSource)
    {
        _galleryItemPicker.Show(dataSource);
        _galleryItemPicker._panel.SetState((int)GalleryItemPickerPanelState.FullSize);
        _acceptButton.Node.Parent!.IsActive = true;
    }

    public void Hide() => _galleryItemPicker.Hide();

    public Task RefreshData() => _galleryItemPicker.RefreshData();

    protected override void OnCreated()
    {
        var (panel, foot) = (_galleryItemPicker._panel, _acceptButton.Node.Parent!.Rect!);
        var (height, bottom) = (panel.GetStateSize((int)GalleryItemPickerPanelState.QuarterSize), foot.AnchoredPosition.Y);
        // The button comes and goes with the panel, instead of lying over its title.
        panel.TransitionUpdated += (from, _, part) =>
            foot.AnchoredPosition = foot.AnchoredPosition with { Y = from == (int)GalleryItemPickerPanelState.Hidden ? bottom - (1 - part) * height : bottom };
        _closeButton.onClick.Add(Close);
        _acceptButton.onClick.Add(() => AcceptButtonSelected?.Invoke());
        _galleryItemPicker.Hidden += () =>
        {
            _acceptButton.Node.Parent!.IsActive = false;
            Close();
        };
        _galleryItemPicker.OnItemSelected += () => OnItemSelected?.Invoke();
    }

    protected override void OnDestroyed() => Close();

    private void Close() => CloseGalleryRequested?.Invoke();
}
