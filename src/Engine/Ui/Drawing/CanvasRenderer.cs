using System.Numerics;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Ui;

/// <summary>Draws the canvases: those of a camera within its picture, the others over everything.</summary>
internal static class CanvasRenderer
{
    private static int layerCount;

    public static void DrawOverlays()
    {
        if (!Gpu.IsAvailable) return;
        GpuTargets.Begin(null);
        if (!HasBackground()) GpuTargets.Clear(Color.Black);
        QuadBuffer.SetView(VirtualScreen.Size);
        Draw(null);
    }

    public static void DrawFor(Camera camera)
    {
        Canvas.FitTo(camera);
        Draw(camera);
    }

    /// <summary>Whether any canvas looks different from what was asked for or drawn last.</summary>
    public static bool HasChanged()
    {
        var layers = DrawingOrder.Layers;
        var hasChanged = layers.Count != layerCount;
        layerCount = layers.Count;
        for (var i = 0; i < layers.Count; i++) hasChanged |= layers[i].Picture.Update(layers[i]);
        return hasChanged;
    }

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
        QuadBuffer.Mask(null);
    }

    private static bool HasBackground()
    {
        for (var i = 0; i < Camera.Active.Count; i++)
            if (!Camera.Active[i].Target.IsAlive()) return true;
        return false;
    }
}
