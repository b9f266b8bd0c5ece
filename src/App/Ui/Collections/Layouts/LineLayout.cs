using System.Numerics;

namespace Moxaris.UI;

/// <summary>Views of different sizes in one line.</summary>
public abstract class LineLayout : ScrollableLayout, IDynamicChildSizeLayout
{
    private static readonly Vector2 pivot = new(0.5f);
    private readonly List<(int ViewIndex, Vector2 Size)> children = [];

    // In the order of the line, with the places of their middles on it.
    private readonly List<(int ViewIndex, Vector2 Size, float Middle)> places = [];

    [Authored] public float Spacing { get; set; }

    /// <summary>Runs to the left, or up.</summary>
    [Authored] public bool InvertOrder { get; set; }

    /// <summary>Stretches the views across the whole line; along it they keep their sizes.</summary>
    [Authored] public bool FitChildren { get; set; }

    public int ChildCount => children.Count;

    public void SetChildren(IEnumerable<(RectTransform Transform, int ViewIndex)> children)
    {
        this.children.Clear();
        this.children.AddRange(children.Select(child => (child.ViewIndex, child.Transform.Size)).OrderBy(child => child.ViewIndex));
    }

    public IndexRange GetViewIndexRange(Vector2 offset)
    {
        if (places.Count == 0) return default;
        // What is in sight reaches half a page to each side; a bend may bring more there.
        var (first, last) = (NearestTo(Passed(offset) - ScrollPageSize), NearestTo(Passed(offset) + ScrollPageSize));
        return new(places[first].ViewIndex, last - first + 1);
    }

    public override void CalculateLayout()
    {
        var view = Rect.Size;
        MainDirection = IsVerticalScrolling == InvertOrder ? 1 : -1;
        ScrollPageSize = MainPart(view);
        places.Clear();
        // Counted from the start of the first one.
        var end = -Spacing;
        foreach (var (viewIndex, measured) in children)
        {
            var size = FitChildren ? IsVerticalScrolling ? measured with { X = view.X } : measured with { Y = view.Y } : measured;
            places.Add((viewIndex, size, end + Spacing + MainPart(size) / 2));
            end += Spacing + MainPart(size);
        }
        var (start, extent) = places.Count == 0 ? (0, 0) : Arrange(places[0].Middle, places[^1].Middle, end);
        for (var i = 0; i < places.Count; i++) places[i] = places[i] with { Middle = places[i].Middle + start };
        SetScrollExtent(extent);
        EndCalculation();
    }

    public override void UpdateLayout(Vector2 offset, IEnumerable<(RectTransform Transform, int ViewIndex)> elements)
    {
        if (places.Count == 0)
        {
            if (elements.Any()) CrashReporter.LogError("The dynamic layout has not been calculated yet");
            return;
        }
        foreach (var (transform, viewIndex) in elements)
        {
            var at = IndexOf(viewIndex);
            if (at < 0)
            {
                CrashReporter.LogError($"This viewIndex has not been calculated: {viewIndex}");
                continue;
            }
            var straight = offset + OnMainAxis(MainDirection * places[at].Middle);
            var (position, rotation, scale) = Bend(straight);
            Place(transform, pivot, places[at].Size, position, rotation, scale);
        }
        SetFocus(GetFocusedViewIndexFromOffset(offset));
    }

    public override Vector2 GetOffsetToFocusViewIndex(int viewIndex) =>
        IndexOf(viewIndex) is >= 0 and var at ? OnMainAxis(-MainDirection * places[at].Middle) : Vector2.Zero;

    public override int GetFocusedViewIndexFromOffset(Vector2 offset) => places.Count == 0 ? 0 : places[NearestTo(Passed(offset))].ViewIndex;

    public override float DoSnapPosition(float position, float speed)
    {
        if (places.Count == 0) return 0;
        if (position >= MaxPosition) return MaxPosition;
        if (position <= MinPosition) return MinPosition;
        var passed = -MainDirection * position;
        var at = NearestTo(passed);
        var onwards = -MainDirection * speed;
        // A view that is in the middle stays there.
        if (onwards > 0 && places[at].Middle < passed) at = Math.Min(at + 1, places.Count - 1);
        else if (onwards < 0 && places[at].Middle > passed) at = Math.Max(at - 1, 0);
        return -MainDirection * places[at].Middle;
    }

    /// <summary>
    /// Where the line starts, seen from the middle of the view while it is not scrolled, and how far it can be scrolled.
    /// It is told of the middles of the first and last view, and its length.
    /// </summary>
    protected abstract (float Start, float Extent) Arrange(float firstMiddle, float lastMiddle, float length);

    /// <summary>What becomes of a view at that place.</summary>
    protected virtual (Vector2 Position, Quaternion Rotation, float Scale) Bend(Vector2 straight) => (straight, Quaternion.Identity, 1);

    private int IndexOf(int viewIndex)
    {
        // They follow each other without gaps.
        var at = places.Count == 0 ? -1 : viewIndex - places[0].ViewIndex;
        return at < places.Count ? at : -1;
    }

    // Of two that are equally near, the first.
    private int NearestTo(float passed)
    {
        var (low, high) = (0, places.Count - 1);
        while (low < high)
        {
            var middle = (low + high) / 2;
            if (places[middle].Middle < passed) low = middle + 1;
            else high = middle;
        }
        return low > 0 && passed - places[low - 1].Middle <= places[low].Middle - passed ? low - 1 : low;
    }
}

/// <summary>The view in focus stands in the middle.</summary>
public sealed class DynamicCarouselLayout : LineLayout
{
    [Authored] public CarouselShape Shape { get; private set; } = new();

    protected override (float Start, float Extent) Arrange(float firstMiddle, float lastMiddle, float length) =>
        (-firstMiddle, lastMiddle - firstMiddle);

    protected override void OnCreated()
    {
        Shape.Changed += EndCalculation;
        base.OnCreated();
    }

    protected override (Vector2 Position, Quaternion Rotation, float Scale) Bend(Vector2 straight)
    {
        var (position, rotation) = Shape.Bend(straight, IsVerticalScrolling);
        return (position, rotation, Shape.ScaleAt(MainPart(straight)));
    }
}

/// <summary>The first view begins at the start of the list.</summary>
public sealed class DynamicListLayout : LineLayout
{
    /// <summary>Puts a line that fits into the middle.</summary>
    [Authored] public bool CenterIfNoScroll { get; set; }

    protected override (float Start, float Extent) Arrange(float firstMiddle, float lastMiddle, float length)
    {
        var beyond = length - ScrollPageSize;
        return (-(CenterIfNoScroll && beyond < 0 ? length : ScrollPageSize) / 2, Math.Max(beyond, 0));
    }
}
