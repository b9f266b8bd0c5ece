using System.Numerics;

namespace Moxaris.UI.Scroller;

/// <summary>Knows the items of an <see cref="OptimizedScroller"/> and makes the cells that show them.</summary>
public interface IOptimizedScrollerCellSource
{
    /// <summary>A cell for the item, used or new. Its content is set by <see cref="InitializeCell"/>.</summary>
    Node GetCellInstance(int index);

    /// <summary>Takes back a cell that is no longer shown.</summary>
    void ReturnCellInstance(int index, Node cellView);

    Vector2 GetCellSize(int index);

    void InitializeCell(int index, Node cellView);

    /// <summary>All that the cell shows is there, such as its picture.</summary>
    bool IsFilled(Node cellView) => true;
}

/// <summary>Changes with the place of its cell in the view.</summary>
public interface IScrollableAnimator
{
    /// <summary>From 0 at the left or lower edge of the view to 1 at the other one.</summary>
    void Animate(float normalizedValue);
}
