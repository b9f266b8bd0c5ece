/*
 * Joins pointer input, a Scrolling that holds the position, and the lazy loading of views.
 * OnUpdate feeds the input to Scrolling and then refreshes the views, so that loading and placing
 * use the new position. Subclasses compute their lengths and the scrolling range in
 * CalculateLayoutVariables, which must come before any refresh that relies on them. The helpers at
 * the end hold the row arithmetic that the concrete lists share.
 */
using System.Numerics;
using Moxaris.Engine.Loop;
using Moxaris.UI.Gestures;

namespace Moxaris.UI.ViewableCollections;

public interface IScrollHandler
{
    bool LoopsBack { get; set; }

    /// <summary>0 at the start, 1 at the end.</summary>
    float Scroll { get; set; }

    void ResetScroll();
}

public interface IScrollCollectionView : ICollectionView, IScrollHandler
{
    float ScrollPerPage { get; }

    float Page { get; set; }

    float TotalPages { get; }

    void SetScrollToViewIndex(int viewIndex);

    float GetScrollFromViewIndex(int viewIndex);
}

/// <summary>Follows the finger. Needs a <see cref="DragInputHandler"/> on its node.</summary>
public abstract class ScrollCollectionView : LazyCollectionView, IScrollCollectionView
{
    private DragInputHandler? inputHandler;

    public abstract float ScrollPerPage { get; }

    public bool LoopsBack { get => Scrolling.LoopsBack; set => Scrolling.LoopsBack = value; }

    public float Scroll { get => Scrolling.Scroll; set => Scrolling.Scroll = value; }

    /// <summary>
    /// Counts from 0. With content of 900 in a view of 300 there are 600 to scroll, ScrollPerPage
    /// is 0.5 and TotalPages is 2, so Page runs from 0 to 2. Where nothing scrolls, all of these
    /// are 0.
    /// </summary>
    public float Page { get => ScrollPerPage == 0 ? 0 : Scroll / ScrollPerPage; set => Scroll = ScrollPerPage * value; }

    public float TotalPages => ScrollPerPage == 0 ? 0 : 1 / ScrollPerPage;

    public Scrolling Scrolling { get; private set; } = new();

    protected abstract bool IsVerticalScrolling { get; }

    protected Vector2 MainAxis => IsVerticalScrolling ? Vector2.UnitY : Vector2.UnitX;

    public abstract float GetScrollFromViewIndex(int viewIndex);

    /// <summary>Where the list may come to rest.</summary>
    public abstract float GetSnappedPosition(float scrollPosition, float speed);

    /// <summary>The first view of which something is in sight there.</summary>
    public abstract int GetLowestViewIndexForScroll(float scroll);

    public void SetScrollToViewIndex(int viewIndex) => Scroll = GetScrollFromViewIndex(viewIndex);

    public void SetScrollNoTransition(float scroll) => Scrolling.SetScrollNoTransition(scroll);

    public void ResetScroll() => Scrolling.ResetScroll();

    public override void UnloadItems()
    {
        ResetScroll();
        // Ends up in LoadItems(null) below, which also computes the layout for the empty list.
        base.UnloadItems();
    }

    public override void LoadItems(IViewableCollection? items)
    {
        base.LoadItems(items);
        // After the base call, because the calculation reads the new Items; the views are made a
        // frame later with these numbers.
        CalculateLayoutVariables();
    }

    protected abstract void CalculateLayoutVariables();

    /// <summary>Changes one of the layout's settings, also while the list is hidden.</summary>
    protected void Set<T>(ref T setting, T value)
    {
        setting = value;
        // Until OnCreated has found the handler a setting is only stored; OnCreated then computes
        // the layout once for them all.
        if (inputHandler != null) CalculateLayoutVariables();
    }

    protected override void OnItemsChanged()
    {
        // Before the base call, which refreshes at once and needs the new range and count.
        CalculateLayoutVariables();
        base.OnItemsChanged();
    }

    /// <summary>
    /// Only the numbers change here; the next update moves the views.
    /// </summary>
    protected override void OnRectTransformChanged() => CalculateLayoutVariables();

    protected override void OnCreated()
    {
        base.OnCreated();
        inputHandler = Get<DragInputHandler>()!;
        Scrolling.SnapPosition = GetSnappedPosition;
        // LoopsBack alters the scrolling length and the loaded range, so a change counts as a
        // layout change.
        Scrolling.LoopsBackChanged += CalculateLayoutVariables;
        CalculateLayoutVariables();
    }

    protected override void OnUpdate()
    {
        // Index into the deltas: 1 is Y, 0 is X.
        var axis = IsVerticalScrolling ? 1 : 0;
        Scrolling.Update(inputHandler!.PointerPressed, inputHandler.PointerDown, inputHandler.PointerReleased,
            inputHandler.DragDelta[axis], inputHandler.ScrollDelta[axis], Clock.Delta);
        RefreshView();
    }

    /// <summary>Rows of that length, in both concrete lists.</summary>
    protected float Snap(float position, float speed, float rowLength, float shift)
    {
        // The ends come first because they needn't lie on a row: a range up to 790 with rows of
        // 110 would otherwise pull back to 770.
        if (!LoopsBack && position >= Scrolling.MaxPosition) return Scrolling.MaxPosition;
        if (!LoopsBack && position <= Scrolling.MinPosition) return Scrolling.MinPosition;
        var rows = (position - shift) / rowLength;
        // Goes on in the direction of movement. From 250 with rows of 110 a positive speed leads
        // to 330, a negative one to 220, and at rest the nearest is taken, 220.
        return (speed < 0 ? MathF.Floor(rows) : speed > 0 ? MathF.Ceiling(rows) : MathF.Round(rows)) * rowLength + shift;
    }

    /// <summary>The row before still shows, unless only the gap after it does.</summary>
    protected static int FirstRowInSight(float passed, float rowLength, float gap)
    {
        var row = MathF.Ceiling(passed / rowLength);
        // With rows of 110 and gaps of 10, row 1 covers 110 to 210. At 200 passed, 20 are left
        // before row 2, more than the gap, so row 1 shows; at 215 only 5 are left and row 2 is
        // first.
        return (int)(rowLength * row - passed > gap ? row - 1 : row);
    }

    protected void GetLoadedRange(int offset, int wanted, out int start, out int count)
    {
        (start, count) = (GetLowestViewIndexForScroll(Scroll) + offset, wanted);
        if (LoopsBack) return;
        // A start before the list moves to 0 and the count stays; near the end the count shrinks:
        // start 8 of 10 items with 6 wanted leaves 2.
        start = Math.Clamp(start, 0, Math.Max(ItemCount - 1, 0));
        count = Math.Max(Math.Min(count, ItemCount - start), 0);
    }

    /// <summary>
    /// Without looping it needs at least one item, since Math.Clamp throws when the upper limit is
    /// below the lower; callers check ItemCount first.
    /// </summary>
    protected int Limit(int viewIndex) => LoopsBack ? viewIndex : Math.Clamp(viewIndex, 0, ItemCount - 1);
}
