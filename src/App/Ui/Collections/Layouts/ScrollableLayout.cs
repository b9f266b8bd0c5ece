using System.Numerics;

namespace Moxaris.UI;

public enum ScrollAxis { Horizontal, Vertical }

/// <summary>
/// What all layouts have in common. Lists move against the direction in which their items follow each other, so the scroll
/// positions go from zero down in lists that run to the right or up, and from zero up in the others.
/// </summary>
public abstract class ScrollableLayout : Component, IScrollableLayout
{
    public event Action? LayoutCalculated;

    public event Action<int>? FocusedViewIndexChanged;

    [Authored] public ScrollAxis ScrollAxis { get; set; }

    public bool IsVerticalScrolling => ScrollAxis == ScrollAxis.Vertical;

    public float StartScrollPosition => 0;

    public float EndScrollPosition { get; private set; }

    public float ScrollPageSize { get; protected set; }

    public int FocusedViewIndex { get; private set; }

    public ScrollBehaviour.PositionSnapper SnapPosition => DoSnapPosition;

    protected RectTransform Rect => Node.Rect!;

    /// <summary>1 or -1, for the axis on which the items follow each other.</summary>
    protected float MainDirection { get; set; } = 1;

    protected float MinPosition => Math.Min(0, EndScrollPosition);

    protected float MaxPosition => Math.Max(0, EndScrollPosition);

    public abstract void CalculateLayout();

    public void UpdateLayout(IEnumerable<(RectTransform Transform, int ViewIndex)> elements) => UpdateLayout(Vector2.Zero, elements);

    public abstract void UpdateLayout(Vector2 offset, IEnumerable<(RectTransform Transform, int ViewIndex)> elements);

    public abstract Vector2 GetOffsetToFocusViewIndex(int viewIndex);

    public abstract int GetFocusedViewIndexFromOffset(Vector2 offset);

    public abstract float DoSnapPosition(float position, float speed);

    protected override void OnCreated()
    {
        Rect.SizeChanged += () =>
        {
            if (IsActiveAndEnabled) CalculateLayout();
        };
        CalculateLayout();
    }

    protected void EndCalculation() => LayoutCalculated?.Invoke();

    /// <summary>How far the list can be scrolled.</summary>
    protected void SetScrollExtent(float extent) => EndScrollPosition = -MainDirection * extent;

    protected void SetFocus(int viewIndex)
    {
        if (viewIndex == FocusedViewIndex) return;
        FocusedViewIndex = viewIndex;
        FocusedViewIndexChanged?.Invoke(viewIndex);
    }

    protected Vector2 OnMainAxis(float position) => IsVerticalScrolling ? new(0, position) : new(position, 0);

    protected float MainPart(Vector2 vector) => IsVerticalScrolling ? vector.Y : vector.X;

    /// <summary>How far the list was scrolled on from its start.</summary>
    protected float Passed(Vector2 offset) => -MainDirection * MainPart(offset);

    protected static void Place(RectTransform rect, Vector2 anchor, Vector2 size, Vector2 position, Quaternion rotation, float scale = 1)
    {
        rect.AnchorMin = anchor;
        rect.AnchorMax = anchor;
        rect.Pivot = anchor;
        rect.SizeDelta = size;
        rect.AnchoredPosition = position;
        (rect.Node.LocalRotation, rect.Node.LocalScale) = (rotation, new(scale));
    }
}
