using System.Numerics;

namespace Moxaris.Engine.Ui;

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

    private Rect PixelsOf(RectMask mask)
    {
        var (rect, padding) = (mask.Node.Rect!.Rect, mask.Padding);
        var toPixels = mask.Node.WorldMatrix * layer.WorldToPixels;
        var (low, high) = (rect.Min + new Vector2(padding.Left, padding.Bottom), rect.Max - new Vector2(padding.Right, padding.Top));
        if (low.X >= high.X || low.Y >= high.Y) return default;
        Vector2 a = Vector2.Transform(low, toPixels), b = Vector2.Transform(high, toPixels);
        Vector2 c = Vector2.Transform(new(low.X, high.Y), toPixels), d = Vector2.Transform(new(high.X, low.Y), toPixels);
        var min = Vector2.Min(Vector2.Min(a, b), Vector2.Min(c, d));
        return new(min, Vector2.Max(Vector2.Max(a, b), Vector2.Max(c, d)) - min);
    }
}
