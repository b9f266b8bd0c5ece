/*
 * Lays views out on a straight line, then lets the shape bend and scale them. CalculateLayout has
 * to run first, as UpdateLayout and the focus methods use the size, direction and row length it
 * sets.
 */
using System.Numerics;

namespace Moxaris.UI;

/// <summary>One line of views through the middle, where the one in focus stands.</summary>
public sealed class CarouselLayout : CellLayout
{
    private static readonly Vector2 pivot = new(0.5f);
    private Vector2 size;

    [Authored] public CarouselShape Shape { get; private set; } = new();

    [Authored] public float Spacing { get; set; }

    /// <summary>Runs to the left, or up.</summary>
    [Authored] public bool InvertOrder { get; set; }

    /// <summary>Stretches the views, in their proportions, across the whole line.</summary>
    [Authored] public bool FitChildren { get; set; }

    public override void CalculateLayout()
    {
        var view = Rect.Size;
        size = Vector2.Max(ChildSize, Vector2.One);
        // Fills the cross axis: 100 by 50 in a vertical list 300 wide becomes 300 by 150.
        if (FitChildren) size *= IsVerticalScrolling ? Math.Max(view.X, 1) / size.X : Math.Max(view.Y, 1) / size.Y;
        MainDirection = IsVerticalScrolling == InvertOrder ? 1 : -1;
        ScrollPageSize = MainPart(view);
        (RowLength, RowSpacing) = (MainPart(size) + Spacing, Spacing);
        FirstRow = (ScrollPageSize - MainPart(size)) / 2;
        // At 300 with rows of 110 that is 3 + 1, as a scrolled line can show a cut view at both
        // ends.
        SetLoadedRows((int)MathF.Ceiling(ScrollPageSize / RowLength) + 1);
        var extent = RowLength * (ChildCount - 1);
        // Five rows of 110 scroll 440, which brings the last to the middle. A single item has no
        // extent, so a loop gets one page.
        SetScrollExtent(extent > 0 ? extent : LoopsBack ? ScrollPageSize : 0);
        EndCalculation();
    }

    public override void UpdateLayout(Vector2 offset, IEnumerable<(RectTransform Transform, int ViewIndex)> elements)
    {
        foreach (var (transform, viewIndex) in elements)
        {
            var straight = offset + OnMainAxis(MainDirection * RowLength * viewIndex);
            var (position, rotation) = Shape.Bend(straight, IsVerticalScrolling);
            // Scale goes by the distance before bending.
            Place(transform, pivot, size, position, rotation, Shape.ScaleAt(MainPart(straight)));
        }
        SetFocus(GetFocusedViewIndexFromOffset(offset));
    }

    public override Vector2 GetOffsetToFocusViewIndex(int viewIndex) => OnMainAxis(Limit(-MainDirection * viewIndex * RowLength));

    /// <summary>
    /// An exact half goes to the even index: 2.5 gives 2.
    /// </summary>
    public override int GetFocusedViewIndexFromOffset(Vector2 offset) => (int)MathF.Round(Passed(offset) / RowLength);

    protected override void OnCreated()
    {
        // No size or extent depends on the bend, so CalculateLayout needn't run again.
        Shape.Changed += EndCalculation;
        base.OnCreated();
    }
}
