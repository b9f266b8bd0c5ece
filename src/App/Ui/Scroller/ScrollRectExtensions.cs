namespace Moxaris.UI.Scroller;

/// <summary>Where a scroll view must go to show something.</summary>
public static class ScrollRectExtensions
{
    /// <summary>A distance in the units of the viewport as a part of the whole way that the content can go. Axis 0 is x, 1 is y.</summary>
    public static float NormalizeScrollDistance(this ScrollView scrollView, int axis, float distance)
    {
        var view = View(scrollView);
        var content = scrollView.Content is { } rect ? rect.TransformBoundsTo(view).Size.Along(axis) : 0;
        var hidden = content - view.Rect.Size.Along(axis);
        return hidden == 0 ? 0 : distance / hidden;
    }

    /// <summary>The normalised position on that axis at which the target stands in the middle, or as near as it can.</summary>
    public static float GetScrollToCenterNormalizedPosition(this ScrollView scrollView, RectTransform target, int axis) =>
        scrollView.GetScrollToCenterNormalizedPosition(target.TransformBoundsTo(View(scrollView)).Center.Along(axis), axis);

    /// <inheritdoc cref="GetScrollToCenterNormalizedPosition(ScrollView, RectTransform, int)"/>
    /// <param name="center">That of the target, in the units of the viewport.</param>
    public static float GetScrollToCenterNormalizedPosition(this ScrollView scrollView, float center, int axis)
    {
        var distance = View(scrollView).Rect.Center.Along(axis) - center;
        return Math.Clamp(scrollView.NormalizedPosition.Along(axis) - scrollView.NormalizeScrollDistance(axis, distance), 0, 1);
    }

    private static RectTransform View(ScrollView scrollView) => scrollView.Viewport ?? scrollView.Node.Rect!;
}
