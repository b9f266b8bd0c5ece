using System.Numerics;

namespace Moxaris.UI;

/// <summary>Views of one size, of which only those in sight have to be there.</summary>
public abstract class CellLayout : ScrollableLayout, ILoopableLayout, IFixedChildSizeLayout, IFixedChildCountLayout
{
    private int loadedBefore, loadedCount;

    [Authored] public bool LoopsBack { get; set; }

    [Authored] public Vector2 ChildSize { get; set; }

    [Authored] public int ChildCount { get; set; }

    /// <summary>So many more rows than fit are kept ready, half of them before the first one in sight.</summary>
    [Authored] public int LoadedBufferOffset { get; set; }

    /// <summary>From one row to the next. Never zero, so that a place can be asked for before there are items.</summary>
    protected float RowLength { get; set; } = 1;

    /// <summary>The gap in it.</summary>
    protected float RowSpacing { get; set; }

    /// <summary>Views in a row.</summary>
    protected int Columns { get; set; } = 1;

    /// <summary>From the start of the view to the first row, while the list is not scrolled.</summary>
    protected float FirstRow { get; set; }

    public IndexRange GetViewIndexRange(Vector2 offset)
    {
        if (ChildCount <= 0) return default;
        var start = GetLowestViewIndexForOffset(offset) - loadedBefore;
        if (LoopsBack) return new(start, loadedCount);
        start = Math.Clamp(start, 0, ChildCount - 1);
        return new(start, Math.Min(loadedCount, ChildCount - start));
    }

    public int GetLowestViewIndexForOffset(Vector2 offset)
    {
        if (ChildCount <= 0) return 0;
        var passed = Passed(offset) - FirstRow;
        var row = MathF.Ceiling(passed / RowLength);
        // The end of the row before still shows, unless only its gap does.
        if (RowLength * row - passed > RowSpacing) row--;
        var viewIndex = (int)row * Columns;
        return LoopsBack ? viewIndex : Math.Clamp(viewIndex, 0, ChildCount - 1);
    }

    public override float DoSnapPosition(float position, float speed)
    {
        if (!LoopsBack && position >= MaxPosition) return MaxPosition;
        if (!LoopsBack && position <= MinPosition) return MinPosition;
        var rows = (position - SnapShift) / RowLength;
        return (speed < 0 ? MathF.Floor(rows) : speed > 0 ? MathF.Ceiling(rows) : MathF.Round(rows)) * RowLength + SnapShift;
    }

    protected virtual float SnapShift => 0;

    protected void SetLoadedRows(int rowsInSight)
    {
        loadedBefore = Columns * (LoadedBufferOffset / 2);
        loadedCount = Columns * (LoadedBufferOffset + rowsInSight);
    }

    protected float Limit(float position) => LoopsBack ? position : Math.Clamp(position, MinPosition, MaxPosition);
}
