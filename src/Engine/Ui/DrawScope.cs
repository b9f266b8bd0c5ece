using System.Numerics;
using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Ui;

/// <summary>A rectangle with round corners.</summary>
public readonly record struct RoundArea(Rect Rect, float Radius);

/// <summary>What the canvases, groups and masks above say about the graphics of one part of the tree.</summary>
public sealed class DrawScope
{
    private CanvasLayer layer = null!;
    private DrawScope? parent, clipParent;
    private bool blocksHits;

    /// <summary>The product of all groups above.</summary>
    public float Alpha { get; private set; }

    public bool IsClipped { get; private set; }

    /// <summary>In pixels of the screen or of the camera's target.</summary>
    public Rect Clip { get; private set; }

    /// <summary>The nearest image mask, where it is a rectangle with round corners; in the same pixels.</summary>
    public RoundArea? RoundClip { get; private set; }

    /// <summary>The left and the right edge at which things fade out, and how far from each; in the same pixels.</summary>
    public Vector4 Fade { get; private set; }

    /// <summary>How many image masks enclose the graphics.</summary>
    public int StencilDepth { get; private set; }

    /// <summary>Whether pointers can reach the graphics: the canvas has a raycaster and no group lets them through.</summary>
    public bool TakesHits => HasRaycaster && blocksHits;

    internal bool HasRaycaster { get; set; }

    internal CanvasGroup? Group { get; set; }

    internal RectMask? Mask { get; set; }

    /// <summary>The graphic whose shape cuts these graphics.</summary>
    internal Graphic? Shape { get; set; }

    internal void Reset(CanvasLayer newLayer, DrawScope? newParent, DrawScope? newClipParent)
    {
        (layer, parent, clipParent) = (newLayer, newParent, newClipParent);
        (Group, Mask, Shape) = (null, null, null);
        HasRaycaster = parent?.HasRaycaster ?? false;
    }

    /// <summary>Takes over the present values; the scope above has done so before.</summary>
    internal void Refresh()
    {
        Alpha = (parent?.Alpha ?? 1) * (Group?.Alpha ?? 1);
        blocksHits = (parent?.blocksHits ?? true) && (Group?.BlocksHits ?? true);
        StencilDepth = (clipParent?.StencilDepth ?? 0) + (Shape == null ? 0 : 1);
        RoundClip = Shape == null ? clipParent?.RoundClip : RoundAreaOf(Shape);
        Fade = Mask is { Fade: var fade } && fade != Vector2.Zero ? FadeOf(Mask) : clipParent?.Fade ?? default;
        IsClipped = Mask != null || clipParent is { IsClipped: true };
        if (!IsClipped) return;
        if (Mask == null) Clip = clipParent!.Clip;
        else Clip = clipParent is { IsClipped: true } ? PixelsOf(Mask).Intersect(clipParent.Clip) : PixelsOf(Mask);
    }

    /// <summary>Whether no mask hides that point, given in pixels.</summary>
    internal bool Shows(Vector2 point)
    {
        if (IsClipped && !Clip.Contains(point)) return false;
        if (StencilDepth == 0) return true;
        for (var scope = this; scope != null; scope = scope.clipParent)
            if (scope.Shape != null && !scope.Shape.Rect.Contains(point, layer.Camera)) return false;
        return true;
    }

    // A turned one cuts by its stencil alone.
    private RoundArea? RoundAreaOf(Graphic shape)
    {
        if (shape.MaskCorner is not { } corner) return null;
        var toPixels = shape.Node.WorldMatrix * layer.WorldToPixels;
        if (MathF.Abs(toPixels.M12) > 0.001f || MathF.Abs(toPixels.M21) > 0.001f || MathF.Abs(toPixels.M11 - toPixels.M22) > 0.001f) return null;
        var rect = shape.Rect.Rect;
        return new(PixelsOf(shape.Node, rect.Min, rect.Max), Math.Min(corner, Math.Min(rect.Width, rect.Height) / 2) * toPixels.M11);
    }

    private Vector4 FadeOf(RectMask mask)
    {
        var (area, reach) = (PixelsOf(mask), mask.Fade * (mask.Node.WorldMatrix * layer.WorldToPixels).M11);
        return new(area.Min.X, area.Max.X, reach.X, reach.Y);
    }

    private Rect PixelsOf(RectMask mask)
    {
        var (rect, padding) = (mask.Node.Rect!.Rect, mask.Padding);
        return PixelsOf(mask.Node, rect.Min + new Vector2(padding.Left, padding.Bottom), rect.Max - new Vector2(padding.Right, padding.Top));
    }

    private Rect PixelsOf(Node node, Vector2 low, Vector2 high)
    {
        if (low.X >= high.X || low.Y >= high.Y) return default;
        var toPixels = node.WorldMatrix * layer.WorldToPixels;
        Vector2 a = Vector2.Transform(low, toPixels), b = Vector2.Transform(high, toPixels);
        Vector2 c = Vector2.Transform(new(low.X, high.Y), toPixels), d = Vector2.Transform(new(high.X, low.Y), toPixels);
        var min = Vector2.Min(Vector2.Min(a, b), Vector2.Min(c, d));
        return new(min, Vector2.Max(Vector2.Max(a, b), Vector2.Max(c, d)) - min);
    }
}
