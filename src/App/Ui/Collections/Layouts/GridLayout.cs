using System.Numerics;

namespace Moxaris.UI;

public enum StartCorner { UpperLeft, UpperRight, LowerLeft, LowerRight }

/// <summary>
/// Rows of as many views as fit beside each other. It is calculated as if rows followed each other down from the upper left
/// corner; a <see cref="GridFrame"/> leads from there to the real directions.
/// </summary>
public sealed class GridLayout : CellLayout
{
    private Vector2 cell, origin, mainForward, crossForward, pivot;
    private float focusOffset;

    public GridLayout() => ScrollAxis = ScrollAxis.Vertical;

    [Authored] public Padding Padding { get; set; }

    [Authored] public Vector2 Spacing { get; set; }

    /// <summary>Where the first item is.</summary>
    [Authored] public StartCorner StartCorner { get; set; }

    /// <summary>Where the block of views stands when it is smaller than the grid.</summary>
    [Authored] public ChildAlignment ChildAlignment { get; set; } = ChildAlignment.UpperCenter;

    /// <summary>Where the row in focus is held: 0 at the start of the view, 1 at its end.</summary>
    [Authored] public float FocusPosition { get; set; } = 0.5f;

    /// <summary>Moves the places at which the grid comes to rest.</summary>
    [Authored] public float SnapOffset { get; set; }

    protected override float SnapShift => SnapOffset;

    public override void CalculateLayout()
    {
        if (ChildCount < 1 || ChildSize.X == 0 || ChildSize.Y == 0)
        {
            // The rest stays, so that a list that is filled anew is still where it was.
            EndCalculation();
            return;
        }
        var frame = GridFrame.Of(Rect.Size, ChildSize, Spacing, Padding, StartCorner, ChildAlignment, IsVerticalScrolling);
        var (view, child, padding) = (frame.ViewSize, frame.ChildSize, frame.Padding);
        var (width, length) = (view.X - padding.Left - padding.Right, view.Y - padding.Top - padding.Bottom);
        var cellSize = child + frame.Spacing;
        (MainDirection, RowLength, RowSpacing) = (frame.MainDirection, cellSize.Y, frame.Spacing.Y);
        (mainForward, crossForward) = (frame.MainAxis * frame.MainDirection, frame.CrossAxis * frame.CrossDirection);
        pivot = Vector2.Clamp(-mainForward - crossForward, Vector2.Zero, Vector2.One);

        // The last of a row needs no gap after it.
        var fitting = (int)MathF.Floor(width / cellSize.X);
        Columns = Math.Max(fitting * cellSize.X + child.X <= width ? fitting + 1 : fitting, 1);
        SetLoadedRows((int)MathF.Ceiling(view.Y / cellSize.Y) + 1);

        var blockWidth = (LoopsBack ? Columns : Math.Min(Columns, ChildCount)) * cellSize.X - frame.Spacing.X;
        var blockLength = (ChildCount + Columns - 1) / Columns * cellSize.Y - frame.Spacing.Y;
        var firstColumn = padding.Left + (width - blockWidth) * frame.SpareAcross;
        FirstRow = padding.Top + (LoopsBack ? 0 : Math.Max(length - blockLength, 0) * frame.SpareAlong);

        ScrollPageSize = length;
        var extent = blockLength - length;
        SetScrollExtent(extent > 0 ? extent : LoopsBack ? length : 0);
        focusOffset = extent > 0 || LoopsBack ? (length - child.Y) * MainDirection * FocusPosition : 0;

        origin = new(frame.CrossDirection * firstColumn, MainDirection * FirstRow);
        cell = cellSize;
        if (!IsVerticalScrolling) (cell, origin) = (new(cell.Y, cell.X), new(origin.Y, origin.X));
        EndCalculation();
    }

    public override void UpdateLayout(Vector2 offset, IEnumerable<(RectTransform Transform, int ViewIndex)> elements)
    {
        foreach (var (transform, viewIndex) in elements)
        {
            var row = RowOf(viewIndex);
            var column = viewIndex - row * Columns;
            Place(transform, pivot, ChildSize, offset + origin + (mainForward * row + crossForward * column) * cell, Quaternion.Identity);
        }
        SetFocus(GetFocusedViewIndexFromOffset(offset));
    }

    public override Vector2 GetOffsetToFocusViewIndex(int viewIndex) =>
        OnMainAxis(Limit(focusOffset - MainDirection * RowOf(viewIndex) * RowLength));

    public override int GetFocusedViewIndexFromOffset(Vector2 offset) =>
        (int)MathF.Round((MainDirection * focusOffset + Passed(offset)) / RowLength) * Columns;

    private int RowOf(int viewIndex) => (int)Math.Floor((double)viewIndex / Columns);
}
