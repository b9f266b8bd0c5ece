using System.Numerics;
using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Ui;

public enum GridConstraint
{
    /// <summary>As many columns as fit into the width.</summary>
    None,

    /// <summary>The count is that of columns; rows are filled one after the other.</summary>
    Columns,

    /// <summary>The count is that of rows; columns are filled one after the other.</summary>
    Rows,
}

/// <summary>Children in cells of one size.</summary>
public sealed class GridLayout : LayoutGroup
{
    [Authored] private Vector2 cellSize = new(100), spacing;
    [Authored] private GridConstraint constraint;
    [Authored] private int constraintCount = 2;

    public Vector2 CellSize { get => cellSize; set => Set(ref cellSize, value); }

    public Vector2 Spacing { get => spacing; set => Set(ref spacing, value); }

    public GridConstraint Constraint { get => constraint; set => Set(ref constraint, value); }

    public int ConstraintCount { get => constraintCount; set => Set(ref constraintCount, Math.Max(value, 1)); }

    /// <summary>How far the one of so many cells begins from the left edge, or from the upper one.</summary>
    public float PlaceOf(int axis, int index, int count)
    {
        var columns = ColumnsFor(count);
        var rows = RowsFor(columns, count);
        var needed = Extent(axis, axis == 0 ? Math.Min(columns, count) : rows);
        var start = Padding.Before(axis) + (Rect.Size[axis] - Padding.Total(axis) - needed) * SpareBefore(axis);
        var (column, row) = constraint == GridConstraint.Rows ? (index / rows, index % rows) : (index % columns, index / columns);
        return start + (axis == 0 ? column : row) * (cellSize[axis] + spacing[axis]);
    }

    /// <summary>What so many cells need, padding included.</summary>
    public float SizeFor(int axis, int count)
    {
        // Free columns ask for a square block and then take the width they are given.
        var columns = constraint == GridConstraint.None && axis == 0 ? (int)MathF.Ceiling(MathF.Sqrt(count)) : ColumnsFor(count);
        return Padding.Total(axis) + Extent(axis, axis == 0 ? Math.Min(columns, count) : RowsFor(columns, count));
    }

    protected override float Measure(int axis) => SizeFor(axis, Items.Count);

    protected override void Place(int axis)
    {
        for (var i = 0; i < Items.Count; i++) Items[i].Place(axis, PlaceOf(axis, i, Items.Count), cellSize[axis]);
    }

    private int ColumnsFor(int count) => constraint switch
    {
        GridConstraint.Columns => constraintCount,
        GridConstraint.Rows => Math.Max((count + constraintCount - 1) / constraintCount, 1),
        _ => Math.Max((int)((Rect.Size.X - Padding.Total(0) + spacing.X + 0.001f) / Math.Max(cellSize.X + spacing.X, 0.001f)), 1),
    };

    private int RowsFor(int columns, int count) =>
        constraint == GridConstraint.Rows ? Math.Clamp(count, 1, constraintCount) : (count + columns - 1) / Math.Max(columns, 1);

    private float Extent(int axis, int count) => count * cellSize[axis] + Math.Max(count - 1, 0) * spacing[axis];
}
