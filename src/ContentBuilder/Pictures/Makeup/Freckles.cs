/*
 * Draws freckle looks as named actions in All. The scattered ones go through Strew, which takes
 * jittered grid places from Scatter and keeps each by the chance that a function of x and y gives
 * there. Place sets a fixed row of shapes instead, and the beauty marks are listed one by one.
 * Coordinates are mm from the middle between the eyes, with y growing downwards.
 */
using Moxaris.ContentBuilder.Surfaces;
using SkiaSharp;
using static Moxaris.ContentBuilder.Pictures.Makeup.FaceOutlines;

namespace Moxaris.ContentBuilder.Pictures.Makeup;

internal static class Freckles
{
    public static readonly (string Id, string Name, Action<SKCanvas> Draw)[] All =
    [
        ("sprinkle", "Light sprinkle", canvas => Strew(canvas, 4.6f, 11, (x, y) => Cheeks(x, y, 1))),
        ("sunny", "Summer freckles",
            canvas => Strew(canvas, 3.5f, 23, (x, y) => MathF.Max(Cheeks(x, y, 1.45f), 0.5f * MathF.Exp(-(x * x / 1800 + (y + 46) * (y + 46) / 240))))),
        ("nose", "Across the nose", canvas => Strew(canvas, 2.9f, 37, (x, y) => MathF.Exp(-(x * x / 200 + (y - 24) * (y - 24) / 130)))),
        ("beauty", "Beauty marks", canvas =>
        {
            foreach (var (x, y, size) in ((float, float, float)[])[(19, 60, 1.1f), (-41, 45, 0.9f), (52, 20, 0.75f), (-14, 98, 0.7f)])
                using (var mark =
                    Shapes.Parse(FormattableString.Invariant($"M{x - size},{y} A{size},{size} 0 1 1 {x + size},{y} A{size},{size} 0 1 1 {x - size},{y}Z")))
                    canvas.Mist(mark, First, 0.16f, 0.95f);
        }),
        ("hearts", "Heart freckles", canvas => Place(canvas, Shapes.Heart, 1.9f)),
        ("stars", "Star freckles", canvas => Place(canvas, Shapes.Star(5, 0.45f), 2.1f)),
    ];

    /// <summary>How likely a freckle is: most of all over the nose and the apples of the cheeks.</summary>
    private static float Cheeks(float x, float y, float reach)
    {
        // The band sags outwards: its middle is at y 28 on the nose and at 28 + 0.004 * 2500 = 38
        // where x is 50. For a reach of 1 the chance fades sideways from 36 and is gone at 58.
        var away = (y - 28 - 0.004f * x * x) / (10 * reach);
        return MathF.Exp(-away * away) * Math.Clamp((58 * reach - MathF.Abs(x)) / 22, 0, 1);
    }

    private static void Strew(SKCanvas canvas, float cell, int seed, Func<float, float, float> chanceAt)
    {
        foreach (var (i, (x, y, size)) in Scatter.Over(-84, -80, 168, 190, cell, seed).Index())
        {
            // Even a chance of 1 is cut to 0.95, so cells can stay bare in the densest places.
            if (Noise.Hash(i, seed, 3) > chanceAt(x, y) * 0.95f) continue;
            // Squaring keeps middling freckles small: size 0.5 gives a half width of 0.42 + 0.62 *
            // 0.25 = 0.575, size 1 gives 1.04.
            var (wide, high) = (0.42f + 0.62f * size * size, 0.38f + 0.5f * size * size);
            using var outline = new SKPathBuilder();
            outline.AddOval(new(x - wide, y - high, x + wide, y + high));
            using var spot = outline.Detach();
            canvas.Mist(spot, First, 0.2f, 0.36f + 0.36f * size);
        }
    }

    /// <summary>A few small shapes in a loose row over nose and cheeks.</summary>
    private static void Place(SKCanvas canvas, SKPath shape, float size)
    {
        foreach (var (x, y, scale, turn) in ((float, float, float, float)[])
            [
                (-50, 30, 0.9f, -14), (-43, 38, 1.1f, 8), (-36, 29, 1, -6), (-28, 37, 0.8f, 16), (-9, 26, 0.85f, -10), (1, 20, 1, 6),
                (9, 28, 0.8f, 14), (27, 35, 0.85f, -12), (35, 28, 1, 10), (43, 37, 1.15f, -6), (51, 29, 0.85f, 16),
            ])
            canvas.At(x, y, size * scale, turn, () => canvas.Fill(shape, First, 0.85f));
    }
}
