using System.Numerics;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Ui;

/// <summary>Draws the canvases: those of a camera within its picture, the others over everything.</summary>
internal static class CanvasRenderer
{
    private static readonly Rect wholeScreen = new(Vector2.Zero, VirtualScreen.Size);

    private static int layerCount;
    private static Rect outOfDate;
    private static RenderTexture? drawn;

    /// <summary>Draws the overlays: only what changed, where nothing else can have, as below a caret that blinks.</summary>
    public static void DrawOverlays()
    {
        if (!Gpu.IsAvailable) return;
        HasChanged();
        var hasBackground = HasBackground();
        if (hasBackground || PictureChanges.HasMarks || drawn != Display.Picture) outOfDate = wholeScreen;
        GpuTargets.Begin(null);
        QuadBuffer.Limit = outOfDate == wholeScreen ? null : InPixels(outOfDate);
        QuadBuffer.Clip(null);
        if (!hasBackground) GpuTargets.Clear(Color.Black, isClipped: true);
        // Things stand on whole pixels only when the scale is the same both ways.
        QuadBuffer.SetView(Display.Picture.Size / Display.PixelScale);
        Draw(null);
        QuadBuffer.Limit = null;
        QuadBuffer.Clip(null);
        (outOfDate, drawn) = (default, hasBackground ? null : Display.Picture);
    }

    public static void DrawFor(Camera camera)
    {
        Canvas.FitTo(camera);
        foreach (var layer in DrawingOrder.Layers)
            if (layer.Camera == camera) layer.Picture.Update(layer);
        Draw(camera);
    }

    public static bool HasCanvases(Camera camera) => DrawingOrder.Layers.Any(layer => layer.Camera == camera);

    /// <summary>Whether any canvas looks different from what was drawn last.</summary>
    public static bool HasChanged()
    {
        var (layers, hasChanged) = (DrawingOrder.Layers, false);
        if (layers.Count != layerCount) (layerCount, outOfDate) = (layers.Count, wholeScreen);
        for (var i = 0; i < layers.Count; i++)
        {
            var area = layers[i].Picture.Update(layers[i]);
            if (layers[i].Camera == null) outOfDate = outOfDate.Union(area);
            else hasChanged |= area.Size != Vector2.Zero;
        }
        return hasChanged || outOfDate.Size != Vector2.Zero;
    }

    // With the pixels around it, which smooth edges may touch.
    private static Rect InPixels(Rect area) => area.Size == Vector2.Zero ? default
        : new(area.Min * Display.PixelScale - Vector2.One, area.Size * Display.PixelScale + new Vector2(2));

    private static void Draw(ICanvasCamera? camera)
    {
        var layers = DrawingOrder.Layers;
        for (var i = 0; i < layers.Count; i++)
        {
            if (layers[i].Camera != camera) continue;
            if (camera is Camera viewer && Matrix4x4.Invert(layers[i].WorldToPixels, out var toWorld))
                QuadBuffer.SetView(toWorld * viewer.View * viewer.Projection);
            layers[i].Picture.Draw(layers[i]);
        }
        QuadBuffer.Clip(null);
        QuadBuffer.ClipRound(default);
        QuadBuffer.Fade(default);
        QuadBuffer.Mask(null);
    }

    private static bool HasBackground()
    {
        for (var i = 0; i < Camera.Active.Count; i++)
            if (!Camera.Active[i].Target.IsAlive()) return true;
        return false;
    }
}
