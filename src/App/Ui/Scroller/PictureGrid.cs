using System.Numerics;
using Moxaris.UI.Bars;

namespace Moxaris.UI.Scroller;

/// <summary>
/// Pictures side by side, below room for a header that scrolls with them. Only cells near the view exist; more items are
/// asked for as the end comes near.
/// </summary>
/// <typeparam name="TCell">Shows one item.</typeparam>
public abstract class PictureGrid<TItem, TCell> : Component, IOptimizedScrollerCellSource where TCell : PictureCell<TItem>, new()
{
    protected const int Gap = 9;
    private const int ItemsBeforeEnd = 8;

    /// <summary>So many seconds after a failure, the next scroll asks again.</summary>
    private const float Pause = 2;

    [Authored] public OptimizedScroller scroller = null!;
    [Authored] public Engine.Ui.GridLayout layout = null!;

    private readonly Stack<Node> idle = [];
    private readonly List<TItem> items = [];
    private Func<Task<IReadOnlyList<TItem>?>>? more;
    private Task<bool>? loading;
    private float? nextTry;

    public event Action<TItem, TCell>? ItemClicked;

    public IReadOnlyList<TItem> Items => items;

    public RectTransform Content => scroller.Content;

    protected virtual int Columns => 2;

    protected abstract float CellHeight { get; }

    protected float CellWidth => MathF.Floor((VirtualScreen.ReferenceResolution.X - 2 * StyleSheet.Margin - (Columns - 1) * Gap) / Columns);

    public static T Make<T>(Area page, string name) where T : PictureGrid<TItem, TCell>, new()
    {
        var view = page.Free(name);
        view.Rect.Fill();
        view.Node.Add<Image>(set => set.Color = Color.Clear);
        view.Node.Add<RectMask>();
        var cells = view.Free("Cells");
        cells.Rect.HangFromTop(0, 0);
        var grid = cells.Node.Add<Engine.Ui.GridLayout>(set => (set.Constraint, set.Spacing) = (GridConstraint.Columns, new(Gap)));
        cells.Node.Add<SizeFitter>(set => set.FitsHeight = true);
        view.Node.Add<ScrollView>(set => (set.Content, set.Viewport) = (cells.Rect, view.Rect));
        var list = view.Node.Add<OptimizedScroller>(set => set._scrollRect = set.Get<ScrollView>()!);
        return view.Node.Add<T>(set =>
        {
            (set.scroller, set.layout) = (list, grid);
            (grid.ConstraintCount, grid.CellSize) = (set.Columns, new(set.CellWidth, set.CellHeight));
        });
    }

    /// <summary>Shows these from the top on.</summary>
    /// <param name="more">Gives what comes after them: none when that was all, null when it can't be had now.</param>
    public void Show(IReadOnlyList<TItem> newItems, Func<Task<IReadOnlyList<TItem>?>>? more = null)
    {
        this.more = more;
        (loading, nextTry) = (null, null);
        // A grid on a tab that nobody has opened yet is filled, too.
        scroller.SetSource(this);
        // Cells go back by the items that they were made for.
        scroller.FillCells(0);
        items.Clear();
        Add(newItems);
    }

    /// <summary>Shows these in place of what is there. Whatever is among both, or follows on them, is seen all the while.</summary>
    /// <inheritdoc cref="Show"/>
    public void Renew(IReadOnlyList<TItem> newest, Func<Task<IReadOnlyList<TItem>?>>? more = null)
    {
        if (items.Count == 0 || newest.Count == 0)
        {
            Show(newest, more);
            return;
        }
        var known = more == null ? -1 : items.FindIndex(item => IdOf(item) == IdOf(newest[^1]));
        IReadOnlyList<TItem> all = [.. newest, .. known < 0 ? [] : items.Skip(known + 1)];
        if (known < 0) (this.more, loading, nextTry) = (more, null, null);
        Replace(all);
    }

    /// <summary>It is gone, and what follows moves up.</summary>
    public void Remove(string? id) => Replace([.. items.Where(item => IdOf(item) != id)]);

    /// <summary>The room that the header takes.</summary>
    public void SetLayoutTopPadding(int height)
    {
        if (layout.Padding.Top == height) return;
        layout.Padding = new(StyleSheet.Margin, StyleSheet.Margin, height, BarTemplates.NavBarSpace);
        scroller.Rearrange();
    }

    /// <summary>So far down, also among items that have just come.</summary>
    public void ScrollTo(float down) => scroller.MoveTo(down);

    /// <summary>Asks for what comes next, unless that is under way. False when nothing came.</summary>
    public Task<bool> LoadMore()
    {
        if (loading is { IsCompleted: false }) return loading;
        return more == null ? Task.FromResult(false) : loading = Load(more);
    }

    Node IOptimizedScrollerCellSource.GetCellInstance(int index)
    {
        if (idle.TryPop(out var cell)) return cell;
        cell = new("Cell");
        cell.Add<RectTransform>();
        MakeCell(new(cell, StyleSheet.Light));
        var shown = cell.Get<TCell>()!;
        shown.button.Clicked.Add(() => ItemClicked?.Invoke(shown.Item!, shown));
        return cell;
    }

    void IOptimizedScrollerCellSource.ReturnCellInstance(int index, Node cellView)
    {
        cellView.Get<TCell>()!.Dispose();
        cellView.SetParent(null, keepWorldPlacement: false);
        idle.Push(cellView);
    }

    Vector2 IOptimizedScrollerCellSource.GetCellSize(int index) => new(CellWidth, CellHeight);

    void IOptimizedScrollerCellSource.InitializeCell(int index, Node cellView)
    {
        var cell = cellView.Get<TCell>()!;
        cell.Populate(items[index]);
        OnShown(items[index], cell);
        if (index >= items.Count - ItemsBeforeEnd) LoadMore().Forget();
    }

    bool IOptimizedScrollerCellSource.IsFilled(Node cellView) => cellView.Get<TCell>()!.IsFilled;

    protected abstract void MakeCell(Area cell);

    protected abstract string? IdOf(TItem item);

    protected virtual void OnShown(TItem item, TCell cell) { }

    protected override void OnCreated() => scroller.ScrollValueChanged += () =>
    {
        if (nextTry <= Clock.Now) LoadMore().Forget();
    };

    protected override void OnDestroyed()
    {
        foreach (var cell in idle) cell.Destroy();
    }

    private async Task<bool> Load(Func<Task<IReadOnlyList<TItem>?>> asked)
    {
        nextTry = null;
        var next = await asked();
        if (more != asked || !this.IsAlive()) return false;
        if (next == null)
        {
            nextTry = Clock.Now + Pause;
            return false;
        }
        if (next.Count == 0) more = null;
        Add(next);
        return next.Count > 0;
    }

    private void Replace(IReadOnlyList<TItem> all)
    {
        // Held by somebody, they needn't be loaded again for the cells where they are now.
        var cells = Node.GetAllBelow<TCell>(includeInactive: true).ToArray();
        var pictures = cells.Select(cell => cell.HoldPicture()).ToArray();
        for (var i = 0; i < Math.Min(items.Count, all.Count); i++)
            if (IdOf(items[i]) != IdOf(all[i])) cells.FirstOrDefault(cell => ReferenceEquals(cell.Item, items[i]))?.Dispose();
        items.Clear();
        items.AddRange(all);
        scroller.Renew(items.Count);
        foreach (var picture in pictures) picture.Dispose();
    }

    private void Add(IReadOnlyList<TItem> next)
    {
        items.AddRange(next);
        scroller.AddCells(next.Count);
    }
}

/// <summary>One item, with a picture that comes when it comes.</summary>
public abstract class PictureCell<TItem> : Component
{
    [Authored] public Button button = null!;
    [Authored] public Image picture = null!;

    private Ref<Sprite> shown;

    public TItem? Item { get; private set; }

    /// <summary>The picture is there, unless it can't be had.</summary>
    public bool IsFilled { get; private set; }

    public void Populate(TItem item)
    {
        // Without a picture there would be a white square.
        (Item, IsFilled, picture.Enabled) = (item, false, picture.Sprite != null);
        OnPopulated(item);
        Load(item).Forget();
    }

    public void Dispose()
    {
        Item = default;
        (picture.Sprite, picture.Enabled) = (null, false);
        shown.Dispose();
        shown = default;
    }

    /// <summary>The caller's own reference to what is seen.</summary>
    public Ref<Sprite> HoldPicture() => shown.New();

    protected abstract Task<Ref<Sprite>> LoadPicture(TItem item);

    protected virtual void OnPopulated(TItem item) { }

    protected virtual void OnPictureShown(Sprite sprite) { }

    protected override void OnDestroyed() => shown.Dispose();

    private Task Load(TItem item)
    {
        return AskAgain.UntilDone(async () =>
        {
            var loaded = IsOver() ? default : await LoadPicture(item);
            if (IsOver())
            {
                loaded.Dispose();
                return true;
            }
            shown.Dispose();
            shown = loaded;
            (picture.Sprite, picture.Enabled, IsFilled) = (loaded.Item, loaded.Item != null, true);
            if (loaded.Item is { } sprite) OnPictureShown(sprite);
            return loaded.IsAlive;
        }, Lifetime);

        // The cell may show another item by now.
        bool IsOver() => !this.IsAlive() || !ReferenceEquals(Item, item);
    }
}
