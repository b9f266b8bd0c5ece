/*
 * Lets people narrow something down by chips in a popup that a button opens.
 * FilterController.Initialize hands the filters to FilterPopup, which makes a chip for each and
 * keeps the chosen IDs. A press on a chip changes that selection and raises an event, upon which
 * the controller refills CurrentSelectedFilters and tells its own listeners. The button and the
 * overlay both call Toggle, which opens or closes the popup and updates the button's look.
 */
using Moxaris.Engine.Text;

namespace Moxaris.UI.Widgets;

/// <summary>
/// The ID tells filters apart and is what a selection consists of. The name is only shown, and
/// decides the width of the chip.
/// </summary>
public readonly record struct FilterParam(string Name, string ID);

/// <summary>A chip that stands for one filter.</summary>
public sealed class Filter : MoxarisButton
{
    private static readonly Color selectedColor = new(0.44f, 0.34f, 1), plainColor = Color.FromRgb(0x2F2D2E);

    [Authored] public Text _filterText = null!;
    [Authored] public Graphic _chip = null!;

    public string FilterId { get; private set; } = "";

    public bool IsSelected { get; private set; }

    /// <summary>
    /// Estimates the width from the number of letters, 13 for each and at least 40. From 101 on, 2
    /// are taken off for each letter: 3 letters give 40, 7 give 91, 8 give 104 - 16 = 88 and 10
    /// give 130 - 20 = 110.
    /// </summary>
    public static float WidthFor(string name)
    {
        var width = Math.Max(40, 13 * name.Length);
        return width - (width >= 101 ? 2 * name.Length : 0);
    }

    public void SetFilterParams(FilterParam param)
    {
        (_filterText.Content, FilterId) = (param.Name, param.ID);
        Node.GetOrAdd<LayoutElement>().PreferredWidth = WidthFor(param.Name);
    }

    public void SetIsSelected(bool selected)
    {
        IsSelected = selected;
        _chip.Color = selected ? selectedColor : plainColor;
    }
}

/// <summary>Filters to choose from, one or several of them. "All" stands for none.</summary>
public sealed class FilterPopup : Component
{
    /// <summary>
    /// Compared exactly, so a filter counts as "All" only if its ID is written just like this.
    /// </summary>
    private const string allFilterId = "All";

    [Authored] public Node _filterPrefab = null!;
    [Authored] public Node _filterPopupBody = null!;

    private readonly List<Filter> filters = [];
    private readonly HashSet<string> selectedIds = [];
    private HashSet<string> allIds = [];
    private string? defaultId;

    public event Action? SelectionChanged;

    public bool IsMultipleSelectable { get; private set; }

    public bool AreAllSelected => selectedIds.Contains(allFilterId);

    /// <summary>The same filters in whatever order keep the selection.</summary>
    public void GenerateAndDrawFilterOptions(IReadOnlyList<FilterParam> filterParams, bool isMultipleSelectable)
    {
        // An empty list leaves the present chips standing. Filters are compared by ID alone, and
        // the set ignores their order.
        if (filterParams.Count == 0 || allIds.SetEquals(filterParams.Select(param => param.ID))) return;
        foreach (var filter in filters) filter.Node.Destroy();
        filters.Clear();
        selectedIds.Clear();
        (IsMultipleSelectable, defaultId, allIds) = (isMultipleSelectable, filterParams[0].ID, [.. filterParams.Select(param => param.ID)]);
        // The prefab serves only as a pattern and stays hidden, so each copy is switched on by
        // itself.
        _filterPrefab.IsActive = false;
        foreach (var param in filterParams)
        {
            var node = _filterPrefab.Copy(_filterPopupBody);
            node.IsActive = true;
            var filter = node.Get<Filter>()!;
            filter.SetFilterParams(param);
            filter.onClick.Add(() => OnFilterClicked(param.ID));
            filters.Add(filter);
        }
        ResetToDefaultSelection();
    }

    public void GetSelectedFilters(ICollection<string> collection)
    {
        foreach (var id in selectedIds) collection.Add(id);
    }

    /// <summary>
    /// Several: every filter is on. One: the first of the list, so "All" belongs in front if
    /// nothing is to be filtered at the start. SelectionChanged isn't raised, so whoever calls this
    /// has to read the selection, as Initialize does.
    /// </summary>
    public void ResetToDefaultSelection()
    {
        if (filters.Count == 0) return;
        selectedIds.Clear();
        if (IsMultipleSelectable) selectedIds.UnionWith(allIds);
        else selectedIds.Add(defaultId!);
        Refresh();
    }

    private void OnFilterClicked(string id)
    {
        // With a single choice the set is emptied first, so the Add below succeeds and a press on
        // the chosen chip keeps it. With several, pressing B in {A, B} leaves {A}, and pressing A
        // then changes nothing, as the count is 1. The event is raised in either case.
        if (!IsMultipleSelectable) selectedIds.Clear();
        // The last one can't be taken away.
        if (!selectedIds.Add(id) && selectedIds.Count > 1) selectedIds.Remove(id);
        Refresh();
        SelectionChanged?.Invoke();
    }

    private void Refresh()
    {
        foreach (var filter in filters) filter.SetIsSelected(selectedIds.Contains(filter.FilterId));
    }
}

/// <summary>Opens the filters, and shows whether some are on.</summary>
public sealed class OpenFilterButton : MoxarisButton
{
    [Authored] public Graphic? outline, background;
    [Authored] public Color outlineColor, outlineSelectedColor, backgroundColor, backgroundSelectedColor;

    private bool isFilterOpened, isFilterSelected;

    public void SetFilterOpened(bool opened)
    {
        isFilterOpened = opened;
        UpdateStyle();
    }

    public void SetFilterSelected(bool selected)
    {
        isFilterSelected = selected;
        UpdateStyle();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        UpdateStyle();
    }

    private void UpdateStyle()
    {
        // Both graphics are needed. With one of them missing the button keeps its look.
        if (outline == null || background == null) return;
        // Opened or filtered, the graphics are shown, but the colours depend on the filters alone:
        // an open popup without filters gets the plain ones.
        outline.Enabled = background.Enabled = isFilterSelected || isFilterOpened;
        (outline.Color, background.Color) = isFilterSelected ? (outlineSelectedColor, backgroundSelectedColor) : (outlineColor, backgroundColor);
    }
}

/// <summary>A button with its filters, and which of them are on.</summary>
public sealed class FilterController : Component
{
    [Authored] public OpenFilterButton _openFilterButton = null!;
    [Authored] public FilterPopup _filterPopup = null!;
    [Authored] public PopupWidget Popup = null!;
    [Authored] public MoxarisButton _filterPopupOverlay = null!;
    [Authored] public bool _debugFilters;

    private bool isShown;

    public event Action<IReadOnlySet<string>>? SelectionChanged;

    /// <summary>
    /// One set for the controller's whole life, emptied and refilled at each change. A listener
    /// that wants to keep a selection has to copy it.
    /// </summary>
    public HashSet<string> CurrentSelectedFilters { get; } = [];

    public void Initialize(bool isMultipleSelectable, IReadOnlyList<FilterParam> filterParams)
    {
        _filterPopup.GenerateAndDrawFilterOptions(filterParams, isMultipleSelectable);
        ReadSelection();
        ShowState();
    }

    protected override void OnCreated()
    {
        _filterPopup.SelectionChanged += () =>
        {
            ReadSelection();
            SelectionChanged?.Invoke(CurrentSelectedFilters);
        };
        _openFilterButton.onClick.Add(Toggle);
        _filterPopupOverlay.onClick.Add(Toggle);
    }

    /// <summary>Taken away while it is open, it begins closed when it comes back.</summary>
    protected override void OnDisabled()
    {
        // Toggle and not just Popup.Hide, so that isShown, the overlay and the button go back as
        // well.
        if (isShown) Toggle();
    }

    private void Toggle()
    {
        // Flipped first, because ShowState and the lines below read the new value.
        isShown = !isShown;
        ShowState();
        if (!isShown && _debugFilters) Log.Info("FilterWidget: Selected Filters: " + string.Join(", ", CurrentSelectedFilters));
        if (isShown) Popup.Show();
        else Popup.Hide();
    }

    private void ReadSelection()
    {
        // GetSelectedFilters only adds, so what was chosen before has to go first.
        CurrentSelectedFilters.Clear();
        _filterPopup.GetSelectedFilters(CurrentSelectedFilters);
    }

    /// <summary>
    /// Runs on Initialize and Toggle, so a choice made in the open popup shows on the button once
    /// it closes. The button counts as filtered whenever "All" isn't among the chosen IDs, and so
    /// also if the list has no such filter.
    /// </summary>
    private void ShowState()
    {
        _filterPopupOverlay.Node.IsActive = isShown;
        _openFilterButton.SetFilterOpened(isShown);
        _openFilterButton.SetFilterSelected(!_filterPopup.AreAllSelected);
    }
}
