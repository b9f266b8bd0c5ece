using System.Numerics;
using Moxaris.Engine.Graphics;
using SkiaSharp;

namespace Moxaris.ContentBuilder.Pictures;

/// <summary>Makes textures out of shapes. A picture is a square of 100 units, seen from its upper left corner.</summary>
internal static class Drawing
{
    public const float Side = 100;

    public static Texture Draw(string name, int size, Action<SKCanvas> draw)
    {
        var info = new SKImageInfo(size, size, SKColorType.Rgba8888, SKAlphaType.Premul);
        using var surface = SKSurface.Create(info);
        // The rows of textures start at the bottom.
        surface.Canvas.Translate(0, size);
        surface.Canvas.Scale(size / Side, -size / Side);
        draw(surface.Canvas);
        var pixels = new byte[info.BytesSize];
        unsafe
        {
            fixed (byte* target = pixels) surface.ReadPixels(info.WithAlphaType(SKAlphaType.Unpremul), (nint)target, info.RowBytes, 0, 0);
        }
        SpreadColors(pixels, size);
        return new(size, size, pixels, name) { HasMips = true, Filter = FilterMode.Trilinear };
    }

    /// <summary>A picture that goes on over its edges: what leaves it on one side comes back on the other.</summary>
    public static Texture DrawTile(string name, int size, Action<SKCanvas> draw) => Draw(name, size, canvas =>
    {
        for (var place = 0; place < 9; place++)
        {
            using var _ = new SKAutoCanvasRestore(canvas);
            canvas.Translate((place % 3 - 1) * Side, (place / 3 - 1) * Side);
            draw(canvas);
        }
    });

    /// <summary>Clear pixels get the colours of what is near, so that filtered edges keep theirs.</summary>
    private static void SpreadColors(byte[] pixels, int size)
    {
        var colors = new Vector4[size * size];
        for (var i = 0; i < colors.Length; i++)
        {
            var alpha = pixels[i * 4 + 3] / 255f;
            colors[i] = new(pixels[i * 4] * alpha, pixels[i * 4 + 1] * alpha, pixels[i * 4 + 2] * alpha, alpha);
        }
        FillGaps(colors, size);
        for (var i = 0; i < colors.Length; i++)
            if (pixels[i * 4 + 3] == 0) (pixels[i * 4], pixels[i * 4 + 1], pixels[i * 4 + 2]) = ((byte)colors[i].X, (byte)colors[i].Y, (byte)colors[i].Z);
    }

    /// <summary>Makes all colours whole: those of clear places come from the next smaller picture.</summary>
    private static void FillGaps(Vector4[] colors, int size)
    {
        var half = Math.Max(1, size / 2);
        var smaller = new Vector4[half * half];
        if (size > 1)
        {
            for (var y = 0; y < half; y++)
                for (var x = 0; x < half; x++)
                {
                    var at = 2 * y * size + 2 * x;
                    smaller[y * half + x] = (colors[at] + colors[at + 1] + colors[at + size] + colors[at + size + 1]) / 4;
                }
            FillGaps(smaller, half);
        }
        for (var i = 0; i < colors.Length; i++)
            colors[i] = colors[i].W > 0 ? colors[i] / colors[i].W : smaller[Math.Min(half - 1, i / size / 2) * half + Math.Min(half - 1, i % size / 2)];
    }
}
