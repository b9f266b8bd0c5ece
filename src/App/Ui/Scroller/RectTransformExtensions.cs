using System.Numerics;

namespace Moxaris.UI.Scroller;

/// <summary>Where rectangles lie in the world, and as each other sees them.</summary>
public static class RectTransformExtensions
{
    public static Rect GetWorldRect(this RectTransform rectTransform)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        rectTransform.GetWorldCorners(corners);
        return new(corners[0].Xy(), (corners[2] - corners[0]).Xy());
    }

    /// <summary>Whether all of the other lies in the container, grown on each side by the padding in the units of the other.</summary>
    public static bool FullyContains(this RectTransform container, RectTransform other, Vector2 padding) =>
        container.GetWorldRect().Grow(padding * other.Node.LossyScale.Xy()).Covers(other.GetWorldRect());

    /// <summary>The smallest upright rectangle around the source, in the coordinates of the target.</summary>
    public static Rect TransformBoundsTo(this RectTransform? source, RectTransform target)
    {
        if (source == null) return default;
        Span<Vector3> corners = stackalloc Vector3[4];
        source.GetWorldCorners(corners);
        var toLocal = target.Node.InverseWorldMatrix;
        var (min, max) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        foreach (var corner in corners)
        {
            var local = Vector3.Transform(corner, toLocal).Xy();
            (min, max) = (Vector2.Min(min, local), Vector2.Max(max, local));
        }
        return new(min, max - min);
    }

    internal static Rect Grow(this Rect rect, Vector2 padding) => new(rect.Min - padding, rect.Size + 2 * padding);

    /// <summary>Whether some of the other lies in it.</summary>
    internal static bool Touches(this Rect rect, Rect other)
    {
        var (max, otherMax) = (rect.Max, other.Max);
        return rect.Min.X < otherMax.X && rect.Min.Y < otherMax.Y && max.X > other.Min.X && max.Y > other.Min.Y;
    }

    internal static bool Covers(this Rect rect, Rect other)
    {
        var (max, otherMax) = (rect.Max, other.Max);
        return rect.Min.X <= other.Min.X && rect.Min.Y <= other.Min.Y && max.X >= otherMax.X && max.Y >= otherMax.Y;
    }
}
