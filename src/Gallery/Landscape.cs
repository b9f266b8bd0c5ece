using System.Numerics;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;

namespace Moxaris.Gallery;

/// <summary>Pictures for scenes that need some at once: a sun over hills, in any colours.</summary>
internal static class Landscape
{
    public static Texture Paint(int width, int height, Color sky, Color horizon, Color hills, float seed = 0)
    {
        var (middle, dark) = (Color.Lerp(hills, Color.FromRgb(0x2A2050), 0.55f), Color.FromRgb(0x2A2050));
        // Hills are as wide as the shorter side, whatever the shape.
        float size = Math.Min(width, height);
        return Make(width, height, pixel =>
        {
            var (x, y) = (pixel.X / size + seed, pixel.Y / size);
            var color = Color.Lerp(horizon, sky, pixel.Y / height);
            color = Over(color, Color.FromRgb(0xFFF3D6), 0.22f - Vector2.Distance(pixel / size, new(0.57f * width / size, 0.6f * height / size)));
            color = Over(color, hills, 0.4f + 0.09f * MathF.Sin(x * 4.4f) - y);
            color = Over(color, middle, 0.25f + 0.08f * MathF.Sin(x * 5.6f + 2) - y);
            return Over(color, dark, 0.1f + 0.05f * MathF.Sin(x * 7 + 4) - y);
        });

        Color Over(Color below, Color above, float inside) => Color.Lerp(below, above, Math.Clamp(inside * size + 0.5f, 0, 1));
    }

    /// <summary>Asks for the colour at the middle of each pixel.</summary>
    public static Texture Make(int width, int height, Func<Vector2, Color> paint)
    {
        var texture = new Texture(width, height) { Wrap = WrapMode.Clamp };
        for (var y = 0; y < height; y++)
            for (var x = 0; x < width; x++) texture.SetPixel(x, y, paint(new(x + 0.5f, y + 0.5f)));
        texture.Apply();
        return texture;
    }
}
