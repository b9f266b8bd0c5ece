using System.Diagnostics;
using System.Numerics;
using Moxaris.Engine.Input;
using Moxaris.Engine.Motion;

namespace Moxaris.UI.Scroller;

/// <summary>
/// A list of any length in a scroll view. Only items near the view have a cell, in a light holder that keeps its place. The
/// content needs a layout group, which says how the items stand, and rests: thousands of children would hold it up.
/// </summary>
public sealed class OptimizedScroller : Component, IKeyList
{
    /// <summary>Pictures come some frames after their cells, so a list that moves has cells for all that it reaches until then.</summary>
    private const int FramesAhead = 8;

    /// <summary>So far beyond the view there are cells at least, since it may open from nothing.</summary>
    private const float LeastMargin = 250;

    [Authored] public ScrollView _scrollRect = null!;

    private readonly List<OptimizedScrollerCellHolder?> cellHolders = [];

    // The items with a cell, in the order in which they came near.
    private readonly List<int> shown = [];
    private IOptimizedScrollerCellSource? source;
    private LayoutGroup layout = null!;

    // Where the view was a frame ago, as the content sees it; of no size in a list that was filled anew.
    private Rect lastView;

    // Where the items stand, side by side in memory: thousands of them are gone through in every frame that scrolls.
    private Rect[] places = [];
    private (Rect View, Rect Content, Vector2 Jump) lastSeen;
    private (Vector2 View, Vector2 Content, Vector2 Cell) arrangedFor;

    // The item to begin with, kept for as long as there are no sizes to go by.
    private int? beginning;

    // What was last brought into view, and where the content stands as long as nobody has scrolled since.
    private (int Index, Vector2 Position)? focus;
    private Tween? movement;

    // All cells in sight were there once. From then on, none may be missing.
    private bool hasOpened;

    // Milliseconds that new cells took in this frame.
    private double spent;

    public event Action? ScrollValueChanged;

    /// <summary>
    /// Milliseconds of a frame that new cells may take while a list opens, or beside the view. What doesn't fit follows in the next frames.
    /// </summary>
    internal static double TimeForCells { get; set; } = 2;

    public int TotalCount { get; private set; }

    /// <summary>All items near the view have their cells.</summary>
    public bool IsWhole { get; private set; } = true;

    /// <summary>The items in sight, whether or not they have cells yet.</summary>
    public IEnumerable<int> InSight =>
        arrangedFor == default ? [] : Enumerable.Range(0, TotalCount).Where(index => ViewPort.TransformBoundsTo(Content).Touches(places[index]));

    public RectTransform ScrollRectTransform { get; private set; } = null!;

    public RectTransform Content => _scrollRect.Content!;

    public RectTransform ViewPort => _scrollRect.Viewport ?? ScrollRectTransform;

    public bool IsVertical => _scrollRect.IsVertical;

    private int Axis => IsVertical ? 1 : 0;

    /// <summary>The upper left one of the content.</summary>
    private Vector2 Corner => new(Content.Rect.Min.X, Content.Rect.Max.Y);

    /// <summary>What the content will show once it has jumped, if it does.</summary>
    private Rect Landing
    {
        get
        {
            var view = ViewPort.TransformBoundsTo(Content);
            return view with { Min = view.Min - _scrollRect.Jump };
        }
    }

    private (Vector2 View, Vector2 Content, Vector2 Cell) Sizes => (ViewPort.Size, Content.Size, (layout as Engine.Ui.GridLayout)?.CellSize ?? default);

    // Layouts rest in what isn't shown, and can't be asked for while one runs, as in what hears of new sizes.
    private bool CanArrange => Node.IsActiveInHierarchy && !Layout.IsRebuilding;

    public void SetSource(IOptimizedScrollerCellSource source) => this.source = source;

    /// <summary>Shows so many items from that one on.</summary>
    public void FillCells(int count, int startIndex = 0)
    {
        if (source == null)
        {
            CrashReporter.LogError("Can't use the scroller without specifying a source first");
            return;
        }
        // A screen that is being built has no sizes yet, and the first item would not stand where it should. Whoever hears
        // of the new ones may fill the list, too.
        if (CanArrange) Layout.UpdateAll();
        ClearCells();
        Content.AnchoredPosition = Content.AnchoredPosition.WithAlong(Axis, 0);
        foreach (var component in Content.Node.Components)
            if (component is LayoutGroup or SizeFitter) component.Enabled = false;
        AddCells(count);
        ScrollTo(Math.Max(startIndex, 0));
    }

    /// <summary>So many items more at the end. What is seen stays where it is.</summary>
    public void AddCells(int count)
    {
        TotalCount += Math.Max(count, 0);
        while (cellHolders.Count < TotalCount) cellHolders.Add(null);
        lastSeen = default;
        Rearrange();
    }

    /// <summary>The items are others now, and so many. What is seen stays where it is.</summary>
    public void Renew(int count)
    {
        for (var i = shown.Count - 1; i >= 0; i--)
            if (shown[i] >= count) Release(i);
        if (count < TotalCount) cellHolders.RemoveRange(count, TotalCount - count);
        TotalCount = Math.Min(count, TotalCount);
        foreach (var index in shown.ToArray()) source!.InitializeCell(index, cellHolders[index]!.HeldCellView!);
        AddCells(count - TotalCount);
    }

    public void ClearCells()
    {
        TotalCount = 0;
        (beginning, focus, lastView, hasOpened) = (null, null, default, false);
        movement?.Kill();
        for (var i = cellHolders.Count - 1; i >= 0; i--)
        {
            if (cellHolders[i] is not { } holder) continue;
            if (holder.HeldCellView is { } view)
            {
                holder.SetCellView(null);
                source!.ReturnCellInstance(i, view);
            }
            OptimizedScrollerFactory.ReturnToPool(holder);
        }
        cellHolders.Clear();
        shown.Clear();
        IsWhole = true;
        Rearrange();
    }

    /// <summary>Has the items placed anew in this frame, after changes of the layout group.</summary>
    public void Rearrange() => arrangedFor = default;

    /// <summary>So far from the beginning. Items that have just come get their places first, or the content would spring back to where it ended.</summary>
    public void MoveTo(float distance)
    {
        Arrange();
        Content.AnchoredPosition = Content.AnchoredPosition.WithAlong(Axis, distance);
    }

    /// <summary>The cell of the item; null while it is far from the view.</summary>
    public Node? GetCellAt(int index)
    {
        if (index >= 0 && index < TotalCount) return cellHolders[index]?.HeldCellView;
        CrashReporter.LogWarning("Tried to get an element that is out of bounds");
        return null;
    }

    /// <summary>Brings the item to the middle of the view, or as near as it can come, and gives its cell.</summary>
    public async Task<Node?> ScrollToAndGetElementAt(int index, float duration)
    {
        if (TotalCount == 0) return null;
        if (duration <= 0 || beginning != null || !CanArrange) return ScrollTo(index);
        index = Math.Clamp(index, 0, TotalCount - 1);
        Arrange();
        movement?.Kill();
        await (movement = _scrollRect.TweenScroll(CenterOn(index), duration).With(Ease.InOutSine));
        if (!this.IsAlive() || index >= TotalCount) return null;
        return ShowAt(index);
    }

    public float GetNormalizedPosition() => _scrollRect.NormalizedPosition.Along(Axis);

    public ScrollView GetScrollRect() => _scrollRect;

    public bool HasScrollingSpace() => ViewPort.Size.Along(Axis) < Content.Size.Along(Axis);

    protected override void OnCreated()
    {
        ScrollRectTransform = _scrollRect.Node.Rect!;
        layout = Content.Node.Get<LayoutGroup>()!;
    }

    protected override void OnEnabled()
    {
        _scrollRect.ValueChanged.Add(OnScrolled);
        _scrollRect.CanJump = CanJump;
    }

    protected override void OnDisabled()
    {
        _scrollRect.ValueChanged.Remove(OnScrolled);
        _scrollRect.CanJump = null;
    }

    protected override void OnLateUpdate()
    {
        if (_scrollRect.IsDragging) movement?.Kill();
        if (beginning is { } index) ScrollTo(index);
        else if (CanArrange && arrangedFor != default && arrangedFor.View != ViewPort.Size && focus is { } kept && kept.Position == Content.AnchoredPosition)
            ScrollTo(kept.Index);
        Arrange();
        var seen = (ViewPort.GetWorldRect(), Content.GetWorldRect(), _scrollRect.Jump);
        if (seen != lastSeen || !IsWhole) UpdateVisibleCells();
        (lastSeen, lastView, spent) = (seen, ViewPort.TransformBoundsTo(Content), 0);
    }

    private void OnScrolled(Vector2 position)
    {
        UpdateVisibleCells();
        ScrollValueChanged?.Invoke();
    }

    /// <summary>Whether the cells that will be in sight then are there, and filled.</summary>
    private bool CanJump()
    {
        UpdateVisibleCells();
        // More items may just have come, which have no places yet.
        if (arrangedFor == default) return false;
        var landing = Landing;
        return !Enumerable.Range(0, TotalCount)
            .Any(index => landing.Touches(places[index]) && (cellHolders[index]?.HeldCellView is not { } cell || !source!.IsFilled(cell)));
    }

    private Node? ScrollTo(int index)
    {
        if (TotalCount == 0) return null;
        if (!CanArrange)
        {
            beginning = index;
            return null;
        }
        if (beginning != null) Layout.UpdateAll();
        beginning = null;
        index = Math.Clamp(index, 0, TotalCount - 1);
        Arrange();
        _scrollRect.NormalizedPosition = CenterOn(index);
        return ShowAt(index);
    }

    private Node? ShowAt(int index)
    {
        focus = (index, Content.AnchoredPosition);
        if (cellHolders[index]?.HeldCellView == null) Bind(index);
        UpdateVisibleCells();
        return cellHolders[index]?.HeldCellView;
    }

    // The first item stands at the edge, whatever room the list leaves before it.
    private Vector2 CenterOn(int index)
    {
        var place = index == 0 ? Axis
            : _scrollRect.GetScrollToCenterNormalizedPosition(
                ViewPort.Node.ToLocalPoint(Content.Node.ToWorldPoint(places[index].Center.WithZ())).Xy().Along(Axis), Axis);
        return _scrollRect.NormalizedPosition.WithAlong(Axis, place);
    }

    private OptimizedScrollerCellHolder GetHolder(int index)
    {
        var holder = OptimizedScrollerFactory.GetCellHolderFromPool(source!.GetCellSize(index), Content.Node);
        holder.Node.LocalScale = Vector3.One;
        return holder;
    }

    private void Arrange()
    {
        if (!CanArrange || arrangedFor == Sizes) return;
        if (places.Length < TotalCount) places = new Rect[TotalCount];
        if (layout is Engine.Ui.GridLayout grid) ArrangeGrid(grid);
        else ArrangeLine((LinearLayout)layout);
        foreach (var index in shown) Place(cellHolders[index]!, index);
        arrangedFor = Sizes;
    }

    private void ArrangeGrid(Engine.Ui.GridLayout grid)
    {
        Content.SetSize(Axis, grid.SizeFor(Axis, TotalCount));
        var (corner, size) = (Corner, grid.CellSize);
        for (var i = 0; i < TotalCount; i++)
            places[i] = new(corner + new Vector2(grid.PlaceOf(0, i, TotalCount), -grid.PlaceOf(1, i, TotalCount) - size.Y), size);
    }

    private void ArrangeLine(LinearLayout line)
    {
        var (before, after) = IsVertical ? (line.Padding.Top, line.Padding.Bottom) : (line.Padding.Left, line.Padding.Right);
        var length = Math.Max(TotalCount - 1, 0) * line.Spacing;
        for (var i = 0; i < TotalCount; i++) length += source!.GetCellSize(i).Along(Axis);
        Content.SetSize(Axis, before + length + after);
        var (corner, at) = (Corner, (float)before);
        for (var i = 0; i < TotalCount; i++)
        {
            var wanted = source!.GetCellSize(i);
            var (start, across) = line.PlaceAcross(wanted.Along(1 - Axis));
            var size = wanted.WithAlong(1 - Axis, across);
            places[i] = new(corner + (IsVertical ? new(start, -at - size.Y) : new Vector2(at, -start - size.Y)), size);
            at += size.Along(Axis) + line.Spacing;
        }
    }

    private void Place(OptimizedScrollerCellHolder holder, int index)
    {
        var (rect, place) = (holder.RectTransform, places[index]);
        (rect.AnchorMin, rect.AnchorMax, rect.Pivot) = (Vector2.UnitY, Vector2.UnitY, new(0.5f));
        (rect.SizeDelta, rect.AnchoredPosition) = (place.Size, place.Center - Corner);
    }

    private void UpdateVisibleCells()
    {
        if (TotalCount == 0 || beginning != null || arrangedFor == default) return;
        var view = ViewPort.TransformBoundsTo(Content);
        var way = view.Min - lastView.Min;
        // So far in one frame, it jumped.
        if (lastView.Size != view.Size || MathF.Abs(way.Along(Axis)) > 2 * view.Size.Along(Axis)) way = default;
        // A hand may set out at any time, and needs a few frames for a screen.
        var around = view.Grow(Vector2.Max(view.Size, new(LeastMargin)));
        around = around.Union(around with { Min = around.Min + way * FramesAhead });
        var landing = Landing;
        for (var i = shown.Count - 1; i >= 0; i--)
            if (!around.Touches(places[shown[i]]) && !landing.Touches(places[shown[i]])) Release(i);
        hasOpened |= BindIn(view, isUrgent: hasOpened);
        IsWhole = hasOpened && BindIn(landing) && BindIn(around, fromEnd: IsVertical ? way.Y > 0 : way.X < 0);
        foreach (var index in shown)
        {
            var place = (places[index].Center - view.Min) / view.Size;
            cellHolders[index]!.NormalizedPositionChanged(Math.Clamp(place.Along(Axis), 0, 1));
        }
    }

    /// <summary>False when the frame has no time left for all of them, or a filled one has brought more, which have no places yet.</summary>
    private bool BindIn(Rect area, bool isUrgent = false, bool fromEnd = false)
    {
        for (var i = 0; i < TotalCount; i++)
        {
            if (arrangedFor == default) return false;
            var index = fromEnd ? TotalCount - 1 - i : i;
            if (!area.Touches(places[index]) || cellHolders[index]?.HeldCellView != null) continue;
            if (!isUrgent && spent > TimeForCells) return false;
            Bind(index);
        }
        return true;
    }

    private void Bind(int index)
    {
        var begun = Stopwatch.GetTimestamp();
        if (cellHolders[index] is not { } holder) Place(cellHolders[index] = holder = GetHolder(index), index);
        var view = source!.GetCellInstance(index);
        view.SetParent(holder.Node, keepWorldPlacement: false);
        view.LocalScale = Vector3.One;
        holder.SetCellView(view);
        shown.Add(index);
        if (view.Rect is { } rect)
        {
            rect.Pivot = new(0.5f);
            rect.Fill();
        }
        source.InitializeCell(index, view);
        spent += Stopwatch.GetElapsedTime(begun).TotalMilliseconds;
    }

    private void Release(int shown)
    {
        var index = this.shown[shown];
        this.shown.RemoveAt(shown);
        var holder = cellHolders[index]!;
        source!.ReturnCellInstance(index, holder.HeldCellView!);
        holder.SetCellView(null);
        OptimizedScrollerFactory.ReturnToPool(holder);
        cellHolders[index] = null;
    }
}
