using System.Numerics;
using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Ui;

public enum DrawKind
{
    Graphic,

    /// <summary>The graphic's opaque shape enters the stencil; what follows shows only there. Its scope is the one inside.</summary>
    MaskBegin,

    /// <summary>The shape leaves the stencil again.</summary>
    MaskEnd,
}

/// <summary>A component that decides what is drawn, where in the order, or how.</summary>
internal interface IDrawingPart;

/// <summary>One step of drawing a canvas.</summary>
public readonly record struct DrawItem(DrawKind Kind, Graphic Graphic, DrawScope Scope);

/// <summary>A canvas, with those nested in it that keep their place in its order.</summary>
public sealed class CanvasLayer
{
    internal readonly List<DrawItem> items = [];
    private LayerPicture? picture;

    public Canvas Canvas { get; internal set; } = null!;

    /// <summary>Draws the layer; null means over everything, in virtual pixels.</summary>
    public ICanvasCamera? Camera { get; private set; }

    public IReadOnlyList<DrawItem> Items => items;

    internal LayerPicture Picture => picture ??= new();

    /// <summary>Brings world points to pixels of the screen or of the camera's target.</summary>
    public Matrix4x4 WorldToPixels { get; private set; }

    internal void Refresh()
    {
        Camera = Canvas.Camera;
        WorldToPixels = Canvas.WorldToPixels;
    }
}

/// <summary>
/// Everything that canvases show, first drawn first. Drawing goes through it forwards, a hit test backwards. The tree
/// is walked only after it changed; alpha and clips are current at every read of <see cref="Layers"/>.
/// </summary>
public static class DrawingOrder
{
    private static readonly List<CanvasLayer> layers = [], spare = [];
    private static readonly List<DrawScope> scopes = [];
    private static int scopeCount;
    private static bool isStale = true;

    static DrawingOrder()
    {
        Node.TreeChanged += MarkChanged;
        ComponentHooks.Switched += component =>
        {
            if (component is IDrawingPart) MarkChanged();
        };
    }

    /// <summary>Counts the walks of the tree; while it stays, the same items stand in the same order.</summary>
    public static int Version { get; private set; }

    /// <summary>Lowest first: canvases of cameras, then overlays, each by sorting order, equal ones as in the tree.</summary>
    public static IReadOnlyList<CanvasLayer> Layers
    {
        get
        {
            if (isStale) Walk();
            foreach (var layer in layers) layer.Refresh();
            for (var i = 0; i < scopeCount; i++) scopes[i].Refresh();
            return layers;
        }
    }

    /// <summary>Nodes or components came, went, moved in the tree or were switched.</summary>
    internal static void MarkChanged() => isStale = true;

    private static void Walk()
    {
        isStale = false;
        Version++;
        scopeCount = 0;
        spare.AddRange(layers);
        layers.Clear();
        foreach (var roots in Scenes.RootLists)
            foreach (var root in roots) Visit(root, null, null);
        SortLayers();
    }

    // Equal ones keep the order of the tree, and there are few: each moves down to its place.
    private static void SortLayers()
    {
        for (var i = 1; i < layers.Count; i++)
            for (var at = i; at > 0 && Rank(layers[at]).CompareTo(Rank(layers[at - 1])) < 0; at--)
                (layers[at - 1], layers[at]) = (layers[at], layers[at - 1]);

        static (bool IsOverlay, int Order) Rank(CanvasLayer layer) => (layer.Canvas.Camera == null, layer.Canvas.SortingOrder);
    }

    private static CanvasLayer AddLayer(Canvas canvas)
    {
        // Its own one from the last time has most of the picture already.
        var at = spare.Count - 1;
        for (var i = 0; i < spare.Count; i++)
            if (spare[i].Canvas == canvas) at = i;
        var layer = at < 0 ? new() : spare[at];
        if (at >= 0) spare.RemoveAt(at);
        layer.Canvas = canvas;
        layer.items.Clear();
        layers.Add(layer);
        return layer;
    }

    private static void Visit(Node node, CanvasLayer? layer, DrawScope? scope)
    {
        if (!node.IsActiveInHierarchy) return;
        Canvas? canvas = null;
        CanvasRaycaster? raycaster = null;
        CanvasGroup? group = null;
        RectMask? rectMask = null;
        ImageMask? imageMask = null;
        Graphic? graphic = null;
        for (var i = 0; i < node.Components.Count; i++)
        {
            var component = node.Components[i];
            if (!component.IsRunning) continue;
            switch (component)
            {
                case Graphic found: graphic ??= found; break;
                case Canvas found: canvas = found; break;
                case CanvasRaycaster found: raycaster = found; break;
                case CanvasGroup found: group = found; break;
                case RectMask found: rectMask = found; break;
                case ImageMask found: imageMask = found; break;
            }
        }

        if (canvas != null)
        {
            // One that is sorted on its own also leaves the masks above it.
            var isOwnLayer = layer == null || canvas.OverridesSorting;
            if (isOwnLayer) layer = AddLayer(canvas);
            scope = AddScope(layer!, scope, isOwnLayer ? null : scope);
            scope.HasRaycaster = raycaster != null;
        }
        if (layer != null && scope != null)
        {
            if (group != null)
            {
                scope = AddScope(layer, scope, scope);
                scope.Group = group;
            }
            if (imageMask == null || graphic == null) imageMask = null;
            if (graphic != null && imageMask is not { ShowsGraphic: false }) layer.items.Add(new(DrawKind.Graphic, graphic, scope));
            if (rectMask != null || imageMask != null)
            {
                scope = AddScope(layer, scope, scope);
                scope.Mask = rectMask;
                scope.Shape = imageMask == null ? null : graphic;
            }
            if (imageMask != null) layer.items.Add(new(DrawKind.MaskBegin, graphic!, scope));
        }
        for (var i = 0; i < node.Children.Count; i++) Visit(node.Children[i], layer, scope);
        if (imageMask != null && layer != null) layer.items.Add(new(DrawKind.MaskEnd, graphic!, scope!));
    }

    private static DrawScope AddScope(CanvasLayer layer, DrawScope? parent, DrawScope? clipParent)
    {
        if (scopeCount == scopes.Count) scopes.Add(new());
        var scope = scopes[scopeCount++];
        scope.Reset(layer, parent, clipParent);
        return scope;
    }
}
