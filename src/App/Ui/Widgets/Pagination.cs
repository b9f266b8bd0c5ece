using Moxaris.Engine.Motion;

namespace Moxaris.UI.Widgets;

/// <summary>Dots that say how far one has come in a long row: at the start, at the end, or somewhere between them.</summary>
public sealed class Pagination : Component
{
    [Authored] public RectTransform dots = null!;
    [Authored] public RectTransform marker = null!;

    /// <summary>From one dot to the next.</summary>
    [Authored] public float step = 16;

    private int previousNumber;

    private float End => step * (dots.Node.Children.Count - 1) / 2;

    /// <param name="selectionNumber">From 1 on.</param>
    public void Animate(int selectionNumber, int totalCount)
    {
        // Of one thing there is no way to go.
        dots.Node.IsActive = marker.Node.IsActive = totalCount > 1;
        if (selectionNumber == previousNumber) return;
        if (selectionNumber == 1) AnimateFirst();
        else if (selectionNumber == totalCount) AnimateLast();
        else AnimateSlide(isForward: previousNumber < selectionNumber);
        previousNumber = selectionNumber;
    }

    public void AnimateFirst() => MoveMarker(-End);

    public void AnimateLast() => MoveMarker(End);

    /// <summary>The marker stays in the middle, and the dots pass below it.</summary>
    public void AnimateSlide(bool isForward)
    {
        MoveMarker(0);
        dots.KillTweens();
        dots.AnchoredPosition = new(isForward ? step : -step, 0);
        dots.TweenAnchoredX(0, StyleSheet.Quick);
    }

    private void MoveMarker(float x)
    {
        marker.KillTweens();
        marker.TweenAnchoredX(x, StyleSheet.Quick);
    }
}

public static class PaginationTemplates
{
    public static Pagination Pagination(this Area area, string name)
    {
        const int Count = 5;
        const float Dot = 8, Step = 16;
        var pagination = area.Free(name).Sized(-1, StyleSheet.IconSize);
        var dots = pagination.Free("Dots");
        for (var i = 0; i < Count; i++)
        {
            var dot = dots.Box("Dot", area.Colors.Line, Dot / 2).Rect;
            (dot.SizeDelta, dot.AnchoredPosition) = (new(Dot), new((i - (Count - 1) / 2f) * Step, 0));
        }
        var marker = pagination.Box("Marker", area.Colors.Accent, Dot / 2).Rect;
        marker.SizeDelta = new(Dot);
        return pagination.Node.Add<Pagination>(set => (set.dots, set.marker, set.step) = (dots.Rect, marker, Step));
    }
}
