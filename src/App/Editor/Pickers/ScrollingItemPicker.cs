using System.Runtime.CompilerServices;
using Moxaris.UI.Scroller;
using Moxaris.UI.Widgets;

namespace Moxaris.Customization.Framework.ItemPicker;

/// <summary>
/// Offers the items of a source in a row, a column or a grid, behind buttons for none of them and for a new one. Only
/// items near the view have cells.
/// </summary>
public partial class ScrollingItemPicker : Component, IOptimizedScrollerCellSource
{
    [Authored] public OptimizedScroller _scrollRect = null!;

    /// <summary>On the content of the scroller.</summary>
    [Authored] public LayoutGroup _layoutGroup = null!;

    /// <summary>What is said in place of items.</summary>
    [Authored] public ItemPickerNotice? _notice;

    /// <summary>The frame in which a picker got its first cells last.</summary>
    private static int lastTurn;

    // Each source is asked by one filling at a time.
    private readonly ConditionalWeakTable<IItemPickerDataSource, Task<int>> counts = [];
    private CancellationTokenSource? filling;
    private bool hasToldOfSource;

    // Whose items these are, this picker's own or those of another one; and all that show the own ones.
    private readonly List<ScrollingItemPicker> views;
    private ScrollingItemPicker list;

    public ScrollingItemPicker() => (list, views) = (this, [this]);

    /// <summary>Also comes when another source takes the place of the one before.</summary>
    public event Action? Hidden;

    /// <summary>The items of the source are there, or there is no source any more.</summary>
    public event Action<IItemPickerDataSource?>? SourceChanged;

    public event Action? OnScroll
    {
        add => _scrollRect.ScrollValueChanged += value;
        remove => _scrollRect.ScrollValueChanged -= value;
    }

    public bool IsShowing { get; private set; }

    public IItemPickerDataSource? Source { get; private set; }

    /// <summary>-1 while a new source is asked for it.</summary>
    public int _TotalItemsCount { get; private set; }

    /// <summary>Nothing can be chosen meanwhile.</summary>
    public bool IsInitializingCount { get; private set; }

    public RectTransform Content => _scrollRect.Content;

    public Padding Padding => _layoutGroup.Padding;

    /// <summary>Nothing hides the picker.</summary>
    public void Show(IItemPickerDataSource? source)
    {
        if (Source != null || source == null) Hide();
        if (source == null) return;
        hasToldOfSource = false;
        Open(source);
        FillAsync().Forget();
    }

    /// <summary>Shows what the other picker shows, in a layout of its own. The two are one list until one of them is hidden.</summary>
    public void ShowListOf(ScrollingItemPicker other)
    {
        if (Source != null) Hide();
        list = other;
        other.views.Add(this);
        Open(other.Source!);
        JoinAsync().Forget();
    }

    public void Hide()
    {
        filling?.Cancel();
        if (list == this) StopChoosing();
        foreach (var other in views.Where(view => view != this).ToArray()) other.Hide();
        if (list != this) list.views.Remove(this);
        list = this;
        (IsShowing, IsInitializingCount, selected) = (false, false, ItemIndex.None);
        _scrollRect.ClearCells();
        Source = null;
        Node.IsActive = false;
        Hidden?.Invoke();
        SourceChanged?.Invoke(null);
    }

    /// <summary>The source has other items now.</summary>
    public async Task RefreshData()
    {
        if (Source == null) return;
        StopChoosing();
        foreach (var cell in views.SelectMany(view => view.cells.Values)) cell.Filling?.Cancel();
        ClearCurrentSelected();
        await FillAsync();
    }

    /// <summary>The source has more items, behind those that it had. What is seen stays where it is.</summary>
    public async Task ShowMore()
    {
        var source = Source;
        while (IsInitializingCount) await Waits.NextFrame();
        if (source == null || source != Source) return;
        var count = await source.InitializeAndGetCountAsync();
        if (source != Source || IsInitializingCount) return;
        foreach (var view in views)
        {
            view._scrollRect.AddCells(count - view._TotalItemsCount);
            view._TotalItemsCount = count;
        }
    }

    protected override void OnCreated() => contentRow = Content.Node.Get<RowLayout>();

    protected override void OnLateUpdate() => UpdateCtaSize();

    protected override void OnDestroyed()
    {
        filling?.Cancel();
        StopChoosing();
        foreach (var cell in cells.Values) cell.Filling?.Cancel();
    }

    /// <summary>Takes spacing, padding and sizes from the source. Without any the layout stays as it is.</summary>
    protected virtual void ConfigureLayout()
    {
        var config = Source?.GetLayoutConfig();
        if (_layoutGroup is Engine.Ui.GridLayout grid)
        {
            if (config?.gridLayoutConfig is not { } cells) return;
            // Items come where their placeholders were.
            foreach (var each in (Engine.Ui.GridLayout?[])[grid, _notice?._placeholders.Get<Engine.Ui.GridLayout>()])
            {
                if (each == null) continue;
                (each.Spacing, each.Constraint, each.ConstraintCount) = (cells.spacing, GridConstraint.Columns, cells.columnCount);
                (each.CellSize, each.Padding) = (cells.cellSize, cells.padding);
            }
        }
        else if (_layoutGroup is LinearLayout line)
        {
            if (config?.horizontalOrVerticalLayoutConfig is { } cells) (line.Spacing, line.Padding) = (cells.spacing, cells.padding);
            if (defaultOffset == 0) defaultOffset = line.Padding.Left;
            // The notice keeps the margin.
            if (_notice?._placeholders.Get<RowLayout>() is { } row)
                (row.Spacing, row.Padding) = (line.Spacing, line.Padding with { Left = (int)defaultOffset - StyleSheet.Margin, Right = 0 });
        }
        foreach (var placeholder in _notice?._placeholders.Children ?? []) ShapeAsCell(placeholder);
    }

    private void ShapeAsCell(Node placeholder)
    {
        var (cell, size) = (Source!.GetCellTemplate(0), Source.GetCellSize(0));
        placeholder.Get<Panel>()!.CornerRadius = cell._placeHolder.Get<Panel>()!.CornerRadius;
        // A grid has one size for all.
        if (placeholder.Get<LayoutElement>() is { } room) (room.PreferredWidth, room.PreferredHeight) = (size.X, size.Y);
    }

    private void Open(IItemPickerDataSource source)
    {
        (IsShowing, Source, _TotalItemsCount) = (true, source, -1);
        Node.IsActive = true;
        ConfigureLayout();
        ConfigureCta();
        _scrollRect.SetSource(this);
    }

    // While the list is being asked for, this one is filled with it.
    private async Task JoinAsync()
    {
        var newer = Renew(ref filling);
        _notice?.ShowLoading();
        await TakeTurnAsync();
        if (newer.IsCancellationRequested || _TotalItemsCount >= 0 || list.IsInitializingCount) return;
        if (list._TotalItemsCount > 0) FillCells(list._TotalItemsCount);
        else await list.RefreshData();
    }

    // A newer filling ends this one, wherever it stands.
    private async Task FillAsync()
    {
        var (source, newer) = (Source!, Renew(ref filling));
        IsInitializingCount = true;
        if (_TotalItemsCount <= 0)
            foreach (var view in views) view._notice?.ShowLoading();
        int count;
        try
        {
            while (counts.TryGetValue(source, out var asked) && !asked.IsCompleted) await asked.Settled();
            if (newer.IsCancellationRequested) return;
            var asking = source.InitializeAndGetCountAsync();
            counts.AddOrUpdate(source, asking);
            count = await asking;
            if (!hasToldOfSource) await TakeTurnAsync();
            if (newer.IsCancellationRequested) return;
        }
        catch when (!newer.IsCancellationRequested)
        {
            IsInitializingCount = false;
            ShowFailure();
            throw;
        }
        (IsInitializingCount, selected) = (false, GetCurrentSelectedIndex());
        foreach (var view in views) view.FillCells(count);
        if (hasToldOfSource) return;
        hasToldOfSource = true;
        SourceChanged?.Invoke(source);
    }

    private void FillCells(int count)
    {
        _TotalItemsCount = count;
        if (count > 0) _notice?.Hide();
        else _notice?.ShowNothing();
        buttons?.SetNoneSelected(GetCurrentSelectedIndex() == ItemIndex.None);
        UpdateCtaSize();
        _scrollRect.FillCells(count, list.selected);
    }

    private void ShowFailure()
    {
        foreach (var view in views)
        {
            view._TotalItemsCount = 0;
            view._scrollRect.ClearCells();
            view._notice?.ShowFailure(() => RefreshData().Forget());
        }
    }

    /// <summary>
    /// A page opens with its placeholders. Its first cells in the same frame would hold that up, and where it has two pickers, so
    /// would those of both in one.
    /// </summary>
    private static async Task TakeTurnAsync()
    {
        do await Waits.NextFrame();
        while (lastTurn == Clock.Frame);
        lastTurn = Clock.Frame;
    }

    private static CancellationToken Renew(ref CancellationTokenSource? running)
    {
        running?.Cancel();
        running = new();
        return running.Token;
    }
}
