/*
 * Lays the items out in one line whose current item stands in the middle of the view and scales
 * each view by its distance from there. CalculateLayoutVariables turns the settings into lengths
 * and the scrolling range; the placing, loading and snapping methods only read those numbers, so
 * it has to run after each change to a setting, the items or the size. On each update the base
 * moves Scrolling and refreshes the views, and then OnUpdate works out which item is in the
 * middle.
 */
using System.Numerics;
using Moxaris.Engine.Motion;
using Moxaris.UI.ViewableCollections;

namespace Moxaris.UI;

/// <summary>One line through the middle. The further a view is from there, the smaller it may be.</summary>
public sealed class CarouselCollectionView : ScrollCollectionView
{
    private static readonly Vector2 pivot = new(0.5f);

    private Vector2 itemSize, mainForward;
    private float scrollSize, scrollPerPage, cellSize, itemLength, viewLength, direction = 1;
    private int loadedCount, currentCenteredItemIndex;

    /// <summary>Another item stands in the middle.</summary>
    public event Action<int>? CurrentItemChanged;

    public ScrollAxis ScrollAxis { get; set => Set(ref field, value); }

    /// <summary>From the farthest to the middle.</summary>
    public Curve ScaleCurve { get; set => Set(ref field, value); } = Curve.Line(0, 1, 1, 1);

    public float ScaleDistance { get; set => Set(ref field, value); } = 1000;

    public float Spacing { get; set => Set(ref field, value); }

    public bool InvertOrder { get; set => Set(ref field, value); }

    /// <summary>Views are stretched, in their proportions, across the line.</summary>
    public bool ControlChildSize { get; set => Set(ref field, value); }

    public int LoadedBufferOffset { get; set => Set(ref field, value); }

    public Vector2 ItemSize => Items?.Template.RectTransform.Rect.Size ?? Vector2.One;

    public override float ScrollPerPage => scrollPerPage;

    protected override bool IsVerticalScrolling => ScrollAxis == ScrollAxis.Vertical;

    public override void UpdatedItemViewLayout(ItemView itemView)
    {
        // With cells of 110 and direction 1, view 2 reaches the middle when Scrolling.Position is
        // -220: -220 + 2 * 110 = 0.
        var position = MainAxis * Scrolling.Position + mainForward * (cellSize * itemView.ViewIndex);
        // At 250 from the middle with a ScaleDistance of 1000 this is 0.25, so the curve is read
        // at 0.75; from 1000 on it is read at 0.
        var distance = MathF.Abs(Vector2.Dot(position, MainAxis)) / ScaleDistance;
        var rect = itemView.RectTransform;
        rect.AnchorMin = pivot;
        rect.AnchorMax = pivot;
        rect.Pivot = pivot;
        rect.SizeDelta = itemSize;
        rect.AnchoredPosition = position;
        itemView.Node.LocalScale = new(ScaleCurve.At(1 - Math.Min(distance, 1)));
    }

    public override float GetScrollFromViewIndex(int viewIndex) => scrollSize == 0 ? 0 : cellSize * viewIndex / scrollSize;

    public override float GetSnappedPosition(float scrollPosition, float speed) => Snap(scrollPosition, speed, cellSize, 0);

    /// <summary>
    /// At scroll 0 the first view begins (viewLength - itemLength) / 2 inside the view, so that
    /// much is taken off the way scrolled.
    /// </summary>
    public override int GetLowestViewIndexForScroll(float scroll) =>
        ItemCount == 0 ? 0 : Limit(FirstRowInSight(scrollSize * scroll - (viewLength - itemLength) / 2, cellSize, Spacing));

    protected override void GetLoadedRange(out int start, out int count) => GetLoadedRange(-(LoadedBufferOffset / 2), loadedCount, out start, out count);

    protected override void CalculateLayoutVariables()
    {
        var view = RectTransform.Rect.Size;
        itemSize = ItemSize;
        // A 200 by 100 template in a vertical list 400 wide becomes 400 by 200.
        if (ControlChildSize) itemSize *= IsVerticalScrolling ? view.X / itemSize.X : view.Y / itemSize.Y;
        direction = IsVerticalScrolling == InvertOrder ? 1 : -1;
        (itemLength, viewLength) = (Vector2.Dot(itemSize, MainAxis), Vector2.Dot(view, MainAxis));
        (mainForward, cellSize) = (MainAxis * direction, itemLength + Spacing);
        // This equals cellSize * (ItemCount - 1), the way from the first middle to the last: five
        // items of 100 with gaps of 10 give 550 - 10 - 100 = 440.
        scrollSize = cellSize * ItemCount - Spacing - itemLength;
        // One item or none leaves no way to go; a looping list then takes the view's length, so
        // that its range isn't empty.
        if (scrollSize <= 0) scrollSize = LoopsBack ? viewLength : 0;
        scrollPerPage = scrollSize == 0 ? 0 : viewLength / scrollSize;
        // The extra one is there because views can be cut off at both ends at once.
        loadedCount = LoadedBufferOffset + (int)MathF.Ceiling(viewLength / cellSize) + 1;
        Scrolling.SetScrollingRange(0, -scrollSize * direction);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        // Others may use the view next.
        UnloadingItemView += view => (view.RectTransform.SizeDelta, view.Node.LocalScale) = (ItemSize, Vector3.One);
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (ItemCount == 0) return;
        // A list that doesn't loop may be pulled past its ends, where no item has an index.
        var position = LoopsBack ? Scrolling.Position : Math.Clamp(Scrolling.Position, Scrolling.MinPosition, Scrolling.MaxPosition);
        var centered = Items!.GetIndexFromViewIndex((int)MathF.Round(-position * direction / cellSize));
        // The index starts at 0, so the event stays silent until an item other than the first is
        // in the middle.
        if (centered == currentCenteredItemIndex) return;
        currentCenteredItemIndex = centered;
        CurrentItemChanged?.Invoke(centered);
    }
}
