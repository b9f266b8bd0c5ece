using System.Numerics;
using Moxaris.ContentBuilder.Pictures;
using Moxaris.ContentBuilder.Surfaces;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Models;
using SkiaSharp;

namespace Moxaris.ContentBuilder.Scenes;

/// <summary>Scenes for the home that are a picture behind a round floor of its colour.</summary>
internal static class Backdrops
{
    /// <summary>Of the picture, in metres. The camera sees its middle, and more of it from farther away.</summary>
    private const float Size = 10, Middle = 1.1f, Away = -4;

    private const int PictureSize = 1024;

    /// <summary>Large paper dots, out of focus.</summary>
    public static Scenery Confetti()
    {
        int[] colors = [0xFF5C8A, 0xFFC93C, 0x6CC4FF, 0x8E6BFF, 0x4FD6A5, 0xFF8A5C];
        var picture = Drawing.Draw("", PictureSize, canvas =>
        {
            canvas.Clear(new SKColor(0xFF, 0xE1, 0xEA));
            for (var i = 0; i < 130; i++)
            {
                // The farther from the plane of focus, the larger and paler.
                var depth = Noise.Hash(i, 1, 9);
                using var _ = new SKAutoCanvasRestore(canvas);
                canvas.Translate(Noise.Hash(i, 2, 9) * Drawing.Side, Noise.Hash(i, 3, 9) * Drawing.Side);
                canvas.RotateDegrees(360 * Noise.Hash(i, 4, 9));
                var radius = 1.1f + 2.3f * depth;
                using var outline = new SKPathBuilder();
                outline.AddOval(SKRect.Create(-radius, -radius, 2 * radius, radius * (0.9f + 1.1f * Noise.Hash(i, 5, 9))));
                using var dot = outline.Detach();
                canvas.Mist(dot, colors[i % colors.Length], 0.15f + 0.55f * depth, 0.92f - 0.55f * depth);
            }
        });
        return Make("backgrounds-0001-confetti", picture, 0xFF9CBB, Mood.Confetti);
    }

    /// <summary>A soft glow.</summary>
    public static Scenery Peach() => Make("backgrounds-0002-peach", TexturePainter.Paint("", PictureSize / 2, PictureSize / 2, (x, y) =>
    {
        var from = (new Vector2(x, y) * 2 / PictureSize - new Vector2(0.5f, 0.53f)) * Size;
        var glow = MathF.Exp(-from.LengthSquared() / 5);
        // A little grain keeps the soft colours from falling into steps.
        var grain = (Noise.Hash(x, y, 2) - 0.5f) / 128;
        var color = Color.Lerp(Color.Lerp(Color.FromRgb(0xF2876B), Color.FromRgb(0xFFB48F), MathF.Exp(-from.LengthSquared() / 24)),
            Color.FromRgb(0xFFEBD6), glow);
        return new(color.R + grain, color.G + grain, color.B + grain);
    }), 0xFFA985, Mood.Peach);

    /// <summary>Bands of light drift over the night sky. It is the first picture of <see cref="Aurora"/>.</summary>
    public static Scenery NorthernLights() => Make("backgrounds-0003-northernLights", Aurora.Picture(0), 0x4E60B4, Mood.NorthernLights);

    private static Scenery Make(string id, Texture picture, int floor, Mood mood)
    {
        var scene = new Scenery(id) { Collection = "Home", Mood = mood };
        // Wide windows see its mirror image on both sides of it.
        scene.Painted("Picture", picture, isLit: false).Sheet(3, 1,
            (u, v) => new((0.5f - u) * 3 * Size, Middle + (v - 0.5f) * Size, Away), (u, v) => new(MathF.Round(3 * u) % 2 == 0 ? 1 : 0, v));
        scene.Solid("Floor").Turned(new(0, -0.13f, 0), floor, 96, new(0.88f, 0), new(0.88f, 0.115f), new(0.865f, 0.13f), new(0.4f, 0.13f), new(0, 0.13f));
        return scene;
    }
}
