/*
 * Lays two gradient strips over a look, along its lower and its upper edge. Their textures are
 * made once, when the class is initialised, and shared between looks; Shade stretches them across
 * the full width.
 */
using Moxaris.Engine.Graphics;

namespace Moxaris.UI;

/// <summary>Darken a look towards its upper and lower edge, so that white words and icons read on any scene.</summary>
public static class EdgeShades
{
    private const float LowerHeight = 480, UpperHeight = 140;

    private static readonly Texture lower = Make(0.8f, isBelow: true), upper = Make(0.28f, isBelow: false);

    public static void ShadeEdges(this Area look)
    {
        look.Shade("Shade", lower, 0, LowerHeight);
        look.Shade("TopShade", upper, 1, UpperHeight);
    }

    private static void Shade(this Area look, string name, Texture texture, float edge, float height)
    {
        var shade = look.Free(name).Node.Add<RawImage>(set => (set.Texture, set.IsHitTarget) = (texture, false));
        (shade.Rect.AnchorMin, shade.Rect.AnchorMax, shade.Rect.Pivot) = (new(0, edge), new(1, edge), new(0.5f, edge));
        shade.Rect.SizeDelta = new(0, height);
    }

    private static Texture Make(float strength, bool isBelow)
    {
        const int Steps = 64;
        var texture = new Texture(1, Steps, "shade") { Wrap = WrapMode.Clamp };
        for (var y = 0; y < Steps; y++)
        {
            // Goes from 0 to 1 while the alpha falls from full strength to zero: in the lower
            // strip row 0 gets 0.8, row 21 about 0.73, row 63 nothing. The upper strip is filled
            // in reverse, darkest at row 63.
            var height = MathF.Pow((float)y / (Steps - 1), 1.5f);
            texture.SetPixel(0, isBelow ? y : Steps - 1 - y, StyleSheet.Dark.Background.WithAlpha(strength / 2 * (1 + MathF.Cos(MathF.PI * height))));
        }
        return texture;
    }
}
