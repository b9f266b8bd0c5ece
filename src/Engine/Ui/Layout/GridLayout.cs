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

    protected override float Measure(int axis)
    {
        // Free columns ask for a square block and then take the width they are given.
        var columns = constraint == GridConstraint.None && axis == 0 ? (int)MathF.Ceiling(MathF.Sqrt(Items.Count)) : Columns;
        return Padding.Total(axis) + Extent(axis, axis == 0 ? Math.Min(columns, Items.Count) : RowsFor(columns));
    }

    protected override void Place(int axis)
    {
        var columns = Columns;
        var rows = RowsFor(columns);
        var needed = Extent(axis, axis == 0 ? Math.Min(columns, Items.Count) : rows);
        var start = Padding.Before(axis) + (Rect.Size[axis] - Padding.Total(axis) - needed) * SpareBefore(axis);
        for (var i = 0; i < Items.Count; i++)
        {
            var (column, row) = constraint == GridConstraint.Rows ? (i / rows, i % rows) : (i % columns, i / columns);
            Items[i].Place(axis, start + (axis == 0 ? column : row) * (cellSize[axis] + spacing[axis]), cellSize[axis]);
        }
    }

    private int Columns => constraint switch
    {
        GridConstraint.Columns => constraintCount,
        GridConstraint.Rows => Math.Max((Items.Count + constraintCount - 1) / constraintCount, 1),
        _ => Math.Max((int)((Rect.Size.X - Padding.Total(0) + spacing.X + 0.001f) / Math.Max(cellSize.X + spacing.X, 0.001f)), 1),
    };

    private int RowsFor(int columns) =>
        constraint == GridConstraint.Rows ? Math.Clamp(Items.Count, 1, constraintCount) : (Items.Count + columns - 1) / Math.Max(columns, 1);

    private float Extent(int axis, int count) => count * cellSize[axis] + Math.Max(count - 1, 0) * spacing[axis];
}
