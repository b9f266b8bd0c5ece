/*
 * Makes the colour and relief textures of sewn badges. Sew draws ground, motif and rim of one
 * entry of All flat, then shades each pixel by Thread. Relief takes the finished texture and turns
 * the same threads and the badge's alpha into normals. Outlines are about 1 from middle to edge
 * and are scaled by Reach around (50, 50).
 */
using Moxaris.ContentBuilder.Surfaces;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using SkiaSharp;

namespace Moxaris.ContentBuilder.Pictures;

/// <summary>Embroidered badges with a thick rim.</summary>
internal static class Patches
{
    private const int Cream = 0xFFF3DC, Ink = 0x2E2A4F, Pink = 0xF2578F, Red = 0xD8434E,
        Yellow = 0xF5B93A, Green = 0x3F9A6E, Blue = 0x4A86D8, Violet = 0x7250E0;

    /// <summary>The badge's outline, the colours of its rim and its ground, and what is sewn onto it.</summary>
    public static readonly (string Name, SKPath Outline, float Reach, int Rim, int Ground, Action<SKCanvas> Draw)[] All =
    [
        ("heart", Shapes.Heart, 43, Cream, Red, canvas => canvas.At(50, 47, 21, 0, () => canvas.Line(Shapes.Heart, Cream, 0.22f))),
        ("daisy", Circle(), 44, Yellow, Green, canvas =>
        {
            FloralPatterns.Flower(canvas, 50, 50, 34, 0, 8, Cream, Yellow, 0.8f);
            canvas.Dot(50, 50, 9.4f, Yellow);
        }),
        ("night", Circle(), 44, Violet, Ink, canvas =>
        {
            canvas.At(47, 51, 25, 0, () => canvas.Fill(Shapes.Moon, Yellow));
            foreach (var (x, y, size) in ((float, float, float)[])[
                (62, 38, 9), (72, 56, 5), (50, 22, 4), (28, 28, 4),
            ]) canvas.At(x, y, size, 0, () => canvas.Fill(Shapes.Sparkle, Cream));
        }),
        ("star", Rounded(), 46, Blue, Cream, canvas =>
        {
            using var star = Shapes.Star(5, 0.5f);
            foreach (var (size, color) in ((float, int)[])[(25, Pink), (16, Yellow), (8, Blue)]) canvas.At(50, 52, size, 0, () => canvas.Fill(star, color));
        }),
    ];

    public static Texture Sew(string name, int size, (string Name, SKPath Outline, float Reach, int Rim, int Ground, Action<SKCanvas> Draw) patch)
    {
        var flat = Drawing.Draw(name, size, canvas =>
        {
            canvas.At(50, 50, patch.Reach, 0, () => canvas.Fill(patch.Outline, patch.Ground));
            patch.Draw(canvas);
            // The rim comes last to cover the ground's edge and what the motif may lay there. Its
            // width grows with the reach: 0.13 * 44 = 5.7.
            canvas.At(50, 50, patch.Reach, 0, () => canvas.Line(patch.Outline, patch.Rim, 0.13f));
        });
        return TexturePainter.Paint(name, size, size, (x, y) =>
        {
            var color = flat.GetPixel(x, y);
            // Thread gives 0 to 1, so the light runs from 0.84 to 1.04 and bright channels need
            // the cap at 1.
            var light = 0.84f + 0.2f * Thread(x, y, size, color);
            return new(MathF.Min(1, color.R * light), MathF.Min(1, color.G * light), MathF.Min(1, color.B * light), color.A);
        });
    }

    /// <summary>The threads stand out from the cloth, and so does the badge's edge.</summary>
    public static Texture Relief(string name, Texture patch) => TexturePainter.Normals(name, patch.Width, (x, y) =>
    {
        // Sew multiplied the channels by one factor, which keeps the order of R and B, so Thread
        // slants here as it did there. Outside the badge alpha and height are 0; inside, the
        // height starts at 2.5, which raises the edge.
        var color = patch.GetPixel(x, y);
        return color.A * (2.5f + Thread(x, y, patch.Width, color));
    }, 0.6f);

    /// <summary>Stitches of each colour lie in a direction of their own.</summary>
    private static float Thread(int x, int y, int size, Color color)
    {
        var slant = color.R > color.B ? 1 : -1;
        // Dividing by size gives 110 threads across the width at any resolution.
        var along = (x + slant * y * 0.45f) / size * 110;
        // Whole-number division splits the height into 24 bands, and a thread's strength varies
        // from band to band between 0.75 and 1.
        return (0.5f + 0.5f * MathF.Cos(MathF.Tau * along)) * (0.75f + 0.25f * Noise.Hash((int)MathF.Floor(along), y * 24 / size, 5));
    }

    private static SKPath Circle()
    {
        using var circle = new SKPathBuilder();
        circle.AddCircle(0, 0, 1);
        return circle.Detach();
    }

    private static SKPath Rounded()
    {
        using var box = new SKPathBuilder();
        box.AddRoundRect(new(-0.86f, -0.86f, 0.86f, 0.86f), 0.3f, 0.3f);
        return box.Detach();
    }
}
