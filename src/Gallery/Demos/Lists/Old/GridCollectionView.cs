/*
 * Places equally large views in rows across the scrolling direction, as many to a row as the width
 * allows. CalculateLayoutVariables does the sums as if the list scrolled along Y and swaps the
 * axes at the end for a horizontal one. UpdatedItemViewLayout then needs only a view's index and
 * the scrolling position, and the loading methods always ask for whole rows. The base class runs
 * the calculation again when settings, items or size change.
 */
using System.Numerics;
using Moxaris.Engine.Ui;
using Moxaris.UI.ViewableCollections;

namespace Moxaris.UI;

/// <summary>Rows of as many views as fit beside each other.</summary>
public sealed class GridCollectionView : ScrollCollectionView
{
    private Vector2 itemSize = Vector2.One, itemsOrigin, cell, mainForward, crossForward, pivot;
    private Vector3 itemScale = Vector3.One;
    private float scrollSize, scrollPerPage, rowLength = 1, rowSpacing, before, direction = -1;
    private int crossCount = 1, loadedOffset, loadedCount;

    public Padding Padding { get; set => Set(ref field, value); }

    public Vector2 Spacing { get; set => Set(ref field, value); }

    public StartCorner StartCorner { get; set => Set(ref field, value); }

    public ScrollAxis ScrollAxis { get; set => Set(ref field, value); } = ScrollAxis.Vertical;

    public ChildAlignment ChildAlignment { get; set => Set(ref field, value); } = ChildAlignment.UpperCenter;

    public int LoadedBufferOffset { get; set => Set(ref field, value); }

    /// <summary>
    /// Read only when the list snaps, so a change needs no new layout.
    /// </summary>
    public float SnapOffset { get; set; }

    public override float ScrollPerPage => scrollPerPage;

    protected override bool IsVerticalScrolling => ScrollAxis == ScrollAxis.Vertical;

    public override void UpdatedItemViewLayout(ItemView itemView)
    {
        var row = RowOf(itemView.ViewIndex);
        // Row and column are multiplied by the cell per axis. With three to a row, view 7 is in
        // row 2, column 1; view -1 of a looping list is in row -1, column 2.
        var place = (mainForward * row + crossForward * (itemView.ViewIndex - crossCount * row)) * cell;
        var rect = itemView.RectTransform;
        (rect.AnchorMin, rect.AnchorMax, rect.Pivot, rect.SizeDelta) = (pivot, pivot, pivot, itemSize);
        rect.AnchoredPosition = itemsOrigin + MainAxis * Scrolling.Position + place;
        (itemView.Node.LocalRotation, itemView.Node.LocalScale) = (Quaternion.Identity, itemScale);
    }

    /// <summary>
    /// Rows of the last screenful can give more than 1: ten rows of 110 with gaps of 10 in a length
    /// of 300 scroll by 790, and row 9 gives 990 / 790.
    /// </summary>
    public override float GetScrollFromViewIndex(int viewIndex) => scrollSize == 0 ? 0 : rowLength * RowOf(viewIndex) / scrollSize;

    public override float GetSnappedPosition(float scrollPosition, float speed) => Snap(scrollPosition, speed, rowLength, SnapOffset);

    /// <summary>
    /// The row is multiplied by crossCount to get its first view; the padding before the first row
    /// doesn't count as rows passed.
    /// </summary>
    public override int GetLowestViewIndexForScroll(float scroll) =>
        ItemCount == 0 ? 0 : Limit(crossCount * FirstRowInSight(scrollSize * scroll - before, rowLength, rowSpacing));

    protected override void GetLoadedRange(out int start, out int count) => GetLoadedRange(loadedOffset, loadedCount, out start, out count);

    protected override void CalculateLayoutVariables()
    {
        (itemSize, itemScale) = Items?.Template is { } template ? (template.RectTransform.Rect.Size, template.Node.LocalScale) : (Vector2.One, Vector3.One);
        var frame = GridFrame.Of(RectTransform.Rect.Size, itemSize, Spacing, Padding, StartCorner, ChildAlignment, IsVerticalScrolling);
        var (view, child, padding) = (frame.ViewSize, frame.ChildSize, frame.Padding);
        var (width, length) = (view.X - padding.Left - padding.Right, view.Y - padding.Top - padding.Bottom);
        (cell, rowSpacing, before, direction) = (child + frame.Spacing, frame.Spacing.Y, padding.Top, frame.MainDirection);
        rowLength = cell.Y;
        (mainForward, crossForward) = (frame.MainAxis * direction, frame.CrossAxis * frame.CrossDirection);
        // The corner from which the grid grows: forward axes of (0, -1) and (1, 0) give (-1, 1),
        // clamped to (0, 1).
        pivot = Vector2.Clamp(-mainForward - crossForward, Vector2.Zero, Vector2.One);

        // The last of a row needs no gap after it.
        var fitting = (int)MathF.Floor(width / cell.X);
        // Width 320 with views of 100 and gaps of 10: two whole cells take 220, and 220 + 100
        // still fits, so there are three. A width too small for one view still gets one.
        crossCount = Math.Max(fitting * cell.X + child.X <= width ? fitting + 1 : fitting, 1);
        // Half of the buffer rows, rounded down, lie before the first row in sight; the rest
        // follow from loadedCount.
        loadedOffset = -crossCount * (LoadedBufferOffset / 2);
        loadedCount = crossCount * (LoadedBufferOffset + (int)MathF.Ceiling(view.Y / rowLength) + 1);

        // Fewer items than columns make a narrower block, which is then aligned as a whole. A
        // looping list has full rows throughout.
        var blockWidth = (LoopsBack ? crossCount : Math.Min(crossCount, ItemCount)) * cell.X - frame.Spacing.X;
        // Rounds up to whole rows: 7 items, three to a row, give (7 + 2) / 3 = 3.
        var blockLength = (ItemCount + crossCount - 1) / crossCount * rowLength - rowSpacing;
        var across = padding.Left + (width - blockWidth) * frame.SpareAcross;
        var along = padding.Top + (LoopsBack ? 0 : Math.Max(length - blockLength, 0) * frame.SpareAlong);
        itemsOrigin = new(frame.CrossDirection * across, direction * along);
        // From here on cell and itemsOrigin are in real X and Y, as UpdatedItemViewLayout expects
        // them.
        if (!IsVerticalScrolling) (cell, itemsOrigin) = (new(cell.Y, cell.X), new(itemsOrigin.Y, itemsOrigin.X));

        scrollSize = Math.Max(blockLength - length, 0);
        if (scrollSize == 0 && LoopsBack) scrollSize = length;
        scrollPerPage = scrollSize == 0 ? 0 : length / scrollSize;
        Scrolling.SetScrollingRange(0, -direction * scrollSize);
    }

    /// <summary>
    /// Rounds down rather than towards zero. Plain integer division would put view -1 into row 0,
    /// on top of other views.
    /// </summary>
    private int RowOf(int viewIndex) => (int)Math.Floor((double)viewIndex / crossCount);
}
