using System.Numerics;

namespace Moxaris.UI;

/// <summary>
/// Decides where the views of a <see cref="CollectionView"/> stand. The offset is where the list is scrolled to: a
/// position on the axis on which it scrolls, and zero on the other.
/// </summary>
public interface ILayout
{
    event Action? LayoutCalculated;

    void CalculateLayout();

    void UpdateLayout(IEnumerable<(RectTransform Transform, int ViewIndex)> elements);

    void UpdateLayout(Vector2 offset, IEnumerable<(RectTransform Transform, int ViewIndex)> elements);
}

/// <summary>Says how far its list can be scrolled, where it comes to rest, and what is in focus there.</summary>
public interface IScrollableLayout : ILayout
{
    bool IsVerticalScrolling { get; }

    float StartScrollPosition { get; }

    float EndScrollPosition { get; }

    /// <summary>The length of what is in sight at once.</summary>
    float ScrollPageSize { get; }

    int FocusedViewIndex { get; }

    ScrollBehaviour.PositionSnapper SnapPosition { get; }

    event Action<int>? FocusedViewIndexChanged;

    Vector2 GetOffsetToFocusViewIndex(int viewIndex);

    int GetFocusedViewIndexFromOffset(Vector2 offset);
}

/// <summary>Knows which views are in sight, so that only these have to be there. After the last item the first may follow.</summary>
public interface ILoopableLayout : ILayout
{
    bool LoopsBack { get; set; }

    IndexRange GetViewIndexRange(Vector2 offset);
}

/// <summary>Gives all views one size.</summary>
public interface IFixedChildSizeLayout : ILayout
{
    Vector2 ChildSize { get; set; }
}

/// <summary>Is told how many items there are.</summary>
public interface IFixedChildCountLayout : ILayout
{
    int ChildCount { get; set; }
}

/// <summary>Leaves each view its own size, and therefore has to see them all once.</summary>
public interface IDynamicChildSizeLayout : ILayout
{
    int ChildCount { get; }

    /// <summary>The views are there, with their items, only while the sequence is at them.</summary>
    void SetChildren(IEnumerable<(RectTransform Transform, int ViewIndex)> children);

    /// <inheritdoc cref="ILoopableLayout.GetViewIndexRange"/>
    IndexRange GetViewIndexRange(Vector2 offset);
}
