/*
 * Copies placements from one rectangle to another, pads them, measures them in the world and tests
 * them against the virtual screen. Both visibility tests need an active node and rest on the same
 * count of corners: all four for full visibility, at least one for partial.
 */
using System.Numerics;

namespace Moxaris.Utils;

public static class RectTransformExtensions
{
    public static void CopyFrom(this RectTransform instance, RectTransform other) => RectPlacement.Of(other).ApplyTo(instance);

    public static void ApplyPadding(this RectTransform instance, Padding? padding)
    {
        // Right and top are negated so that positive padding moves those edges inward too. Null
        // leaves the offsets as they are.
        if (padding is { } room) (instance.OffsetMin, instance.OffsetMax) = (new(room.Left, room.Bottom), new(-room.Right, -room.Top));
    }

    /// <summary>In the world, around the node's own place.</summary>
    public static Rect RectTransformToScreenSpace(this RectTransform transform)
    {
        // A size of 100 by 40 at scale 2 becomes 200 by 80 and begins 100 left of and 40 below the
        // node's position.
        var size = transform.Rect.Size * transform.Node.LossyScale.Xy();
        return new(transform.Node.Position.Xy() - size / 2, size);
    }
}

/// <summary>How much of a rectangle is on the screen.</summary>
public static class RectTransformVisibilityUtility
{
    public static int CountCornersVisibleFrom(this RectTransform rectTransform, Engine.Graphics.Camera? camera = null)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        rectTransform.GetWorldCorners(corners);
        var screen = new Rect(Vector2.Zero, VirtualScreen.Size);
        var count = 0;
        // Without a camera the world corners are taken as screen coordinates directly.
        foreach (var corner in corners)
            if (screen.Contains((camera?.WorldToScreen(corner) ?? corner).Xy())) count++;
        return count;
    }

    public static bool IsFullyVisible(this RectTransform rectTransform, Engine.Graphics.Camera? camera = null) =>
        rectTransform.Node.IsActiveInHierarchy && rectTransform.CountCornersVisibleFrom(camera) == 4;

    public static bool IsVisible(this RectTransform rectTransform, Engine.Graphics.Camera? camera = null) =>
        rectTransform.Node.IsActiveInHierarchy && rectTransform.CountCornersVisibleFrom(camera) > 0;
}
