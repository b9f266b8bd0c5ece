/*
 * Draws repeating patterns on a canvas of 100 units a side, mostly by loops whose steps divide 100
 * so that opposite edges fit together. Tartan, scallops, waves and tiles cover the whole square,
 * while the other drawings leave clear ground between their marks. Later marks lie over earlier
 * ones, so rings, borders and overlaps come from the order of the calls. Zebra alone draws
 * nothing: it returns a number for one point, and its caller has to turn that into a picture.
 */
using Moxaris.ContentBuilder.Surfaces;
using SkiaSharp;

namespace Moxaris.ContentBuilder.Pictures;

/// <summary>Stripes, checks and simple shapes.</summary>
internal static class GraphicPatterns
{
    private const int White = 0xFFFFFF, Ink = 0x2A2340, Violet = 0x7C55FF, Pink = 0xFF5E9E,
        Blush = 0xFFC6DC, Yellow = 0xFFC53D, Green = 0x2FBF8A, Orange = 0xFF8A4C;

    public static void Dots(SKCanvas canvas)
    {
        // Even rows have dots at 25 and 75, odd ones at 0 and 50. A dot at 0 is cut by the left
        // edge; Drawing.DrawTile supplies its other half at 100.
        for (var row = 0; row < 4; row++)
            for (var column = 0; column < 2; column++) canvas.Dot(25 + column * 50 - row % 2 * 25, 12.5f + row * 25, 7, White);
    }

    public static void Breton(SKCanvas canvas)
    {
        // The stripes go one unit past both sides, so their ends lie outside the picture.
        for (var i = 0; i < 4; i++) canvas.Box(-1, i * 25 + 8, 102, 9, 0x24365E);
    }

    public static void Gingham(SKCanvas canvas)
    {
        // Where both stripes meet, the cloth is darker.
        for (var i = 0; i < 4; i++)
        {
            // Half clear over half clear covers 75 percent. The boxes end exactly at 0 and 100,
            // because overlapping repeats would darken the seams in the same way.
            canvas.Box(i * 25, 0, 12.5f, 100, Pink, 0.5f);
            canvas.Box(0, i * 25, 100, 12.5f, Pink, 0.5f);
        }
    }

    public static void Tartan(SKCanvas canvas)
    {
        canvas.Box(0, 0, 100, 100, 0x7E2536);
        foreach (var isUpright in (bool[])[true, false])
            foreach (var (at, width, color, alpha) in ((float, float, int, float)[])
                [
                    (6, 30, 0x1F3A34, 0.62f), (14, 14, 0x16233E, 0.6f), (60, 2, 0xF2D9A0, 0.8f), (72, 8, 0x16233E, 0.55f),
                    (86, 2, 0xF2D9A0, 0.8f), (20, 2, 0xD9604C, 0.85f),
                ])
                if (isUpright) canvas.Box(at, 0, width, 100, color, alpha);
                else canvas.Box(0, at, 100, width, color, alpha * 0.8f);
        // At height y a thread crosses at 2i - 100 + y. Half of them therefore start left of the
        // square, or its lower left corner would stay bare.
        for (var i = 0; i < 100; i++) canvas.Line($"M{i * 2 - 100},0 L{i * 2},100", 0x000000, 0.5f, 0.10f);
    }

    public static void Checker(SKCanvas canvas)
    {
        // Only the 8 dark squares of 16 are drawn, two to a row. Odd rows move right by 25: i = 2
        // lands at (25, 25) and i = 7 at (75, 75).
        for (var i = 0; i < 8; i++) canvas.Box(i % 2 * 50 + i / 2 % 2 * 25, i / 2 * 25, 25, 25, Ink);
    }

    public static void Hearts(SKCanvas canvas)
    {
        foreach (var (x, y, size, turn, color) in ((float, float, float, float, int)[])
            [
                (25, 25, 13, -10, Pink), (75, 25, 8.5f, 12, White), (25, 75, 8.5f, 14, White), (75, 75, 13, 8, Pink),
                (50, 50, 5, 0, Blush), (0, 50, 5, 0, Blush), (50, 0, 5, 0, Blush), (0, 0, 5, 0, Blush),
            ])
            canvas.At(x, y, size, turn, () => canvas.Fill(Shapes.Heart, color));
    }

    public static void Stars(SKCanvas canvas)
    {
        // One path serves all the big stars and is disposed when the method ends, so no drawing
        // may keep it for later.
        using var star = Shapes.Star(5, 0.46f);
        foreach (var (x, y, size, turn, color) in ((float, float, float, float, int)[])
            [
                (22, 24, 12, -12, Yellow), (70, 14, 7, 18, White), (84, 54, 11, 8, Yellow), (46, 60, 7.5f, -6, White),
                (14, 78, 8, 22, White), (62, 88, 10, -16, Yellow),
            ])
            canvas.At(x, y, size, turn, () => canvas.Fill(star, color));
        foreach (var (x, y) in ((float, float)[])[
            (48, 32), (6, 50), (34, 90), (90, 80), (94, 28), (64, 40), (26, 52),
        ]) canvas.At(x, y, 3.4f, 0, () => canvas.Fill(Shapes.Sparkle, White));
    }

    public static void Confetti(SKCanvas canvas)
    {
        foreach (var (i, (x, y, size)) in Scatter.Over(0, 0, 100, 100, 20, 9).Index())
            canvas.At(x, y, 4.6f + 1.6f * size, size * 360, () =>
            {
                int[] colors = [Violet, Pink, Yellow, Green, Orange];
                // After every five pieces the colours move on by two: piece 4 is orange and piece
                // 5 yellow, where a plain remainder would start again at violet.
                var color = colors[(i + i / 5 * 2) % 5];
                switch ((i * 7 + i / 5) % 6)
                {
                    case 0: canvas.Line("M-1.1,.2 C-.7,-.8 -.3,-.8 0,0 C.3,.8 .7,.8 1.1,-.2", color, 0.34f); break;
                    case 1: canvas.Fill("M0,-.9 L.85,.6 L-.85,.6Z", color); break;
                    case 2: canvas.Ring(0, 0, 0.66f, color, 0.34f); break;
                    case 3: canvas.Line("M-.7,0 L.7,0 M0,-.7 L0,.7", color, 0.36f); break;
                    case 4: canvas.Fill("M-.9,.3 A.9,.9 0 0 1 .9,.3Z", color); break;
                    default: canvas.Line("M-1,.5 L-.5,-.3 L0,.5 L.5,-.3 L1,.5", color, 0.3f); break;
                }
            });
    }

    public static void Scallops(SKCanvas canvas)
    {
        canvas.Box(0, 0, 100, 100, 0x2E5E8C);
        // Each row lies over the one above it.
        for (var row = -1; row < 10; row++)
            for (var column = -1; column < 5; column++)
            {
                // The bit test gives 1 for row -1 as well; a remainder would give -1 and move that
                // row to the left. Rows and columns begin outside the square so that its edges are
                // covered too.
                var (x, y) = (column * 25f + (row & 1) * 12.5f, row * 12.5f);
                // Five discs, each smaller than the last, leave rings. The largest is wider than
                // half the step of 25, so neighbours overlap without gaps.
                canvas.Dot(x, y, 13.4f, 0xF3EBDD);
                canvas.Dot(x, y, 11.6f, 0x2E5E8C);
                canvas.Dot(x, y, 8.6f, 0xF3EBDD);
                canvas.Dot(x, y, 7, 0x5C93BE);
                canvas.Dot(x, y, 3.6f, 0xF3EBDD);
            }
    }

    public static void Waves(SKCanvas canvas)
    {
        int[] colors = [0xF7E3C4, 0xF2B84B, 0xE87A3E, 0xC8503F, 0x7A3B52];
        // A wave swings 12.75 to either side of y. The first, at -20, thus stays above the top
        // edge and leaves no gap there, and the last, at 110, still rises to 97.25.
        for (var i = -2; i < 12; i++)
        {
            var y = i * 10f;
            // Each wave is filled down to 130 and the next one paints over it, leaving a band.
            // Adding 10 keeps the index from going below zero: -2 gives 3. Colours return after 50
            // units, so top and bottom match.
            canvas.Fill(FormattableString.Invariant($"M0,{y} C17,{y - 17} 33,{y - 17} 50,{y} C67,{y + 17} 83,{y + 17} 100,{y} L100,130 L0,130Z"),
                colors[(i + 10) % 5]);
        }
    }

    public static void Tiles(SKCanvas canvas)
    {
        canvas.Box(0, 0, 100, 100, 0xF6F0E4);
        foreach (var (x, y) in ((float, float)[])[(50, 50), (0, 0), (100, 0), (0, 100), (100, 100)])
        {
            var isMiddle = x == 50;
            // Corner rosettes are turned by half a step, so the middle one's diagonal leaves point
            // between two of theirs.
            for (var i = 0; i < 8; i++)
                canvas.At(x, y, isMiddle ? 42 : 33, i * 45 + (isMiddle ? 0 : 22.5f), () =>
                {
                    canvas.Fill(Shapes.Leaf, isMiddle ? 0x1F6F8B : 0xD9643F);
                    canvas.At(0, -0.22f, 0.62f, 0, () => canvas.Fill(Shapes.Leaf, isMiddle ? 0x7CC0C4 : 0xF2B84B));
                });
            canvas.Dot(x, y, isMiddle ? 9 : 7.5f, 0xF6F0E4);
            canvas.Dot(x, y, isMiddle ? 6.4f : 5, isMiddle ? 0xD9643F : 0x1F6F8B);
        }
        foreach (var (x, y) in ((float, float)[])[(50, 0), (0, 50), (100, 50), (50, 100)])
        {
            canvas.At(x, y, 10, 0, () => canvas.Fill("M0,-1 L1,0 L0,1 L-1,0Z", 0x1F6F8B));
            canvas.At(x, y, 5.6f, 0, () => canvas.Fill("M0,-1 L1,0 L0,1 L-1,0Z", 0xF2B84B));
        }
    }

    public static void Lace(SKCanvas canvas)
    {
        // A net of fine threads, with flowers of thicker ones.
        for (var i = -10; i < 20; i++) canvas.Line($"M{i * 10},0 L{i * 10 + 100},100 M{i * 10},100 L{i * 10 + 100},0", White, 0.7f, 0.8f);
        foreach (var (x, y) in ((float, float)[])[(25, 25), (75, 75)])
        {
            for (var i = 0; i < 8; i++)
                canvas.At(x, y, 21, i * 45, () =>
                {
                    // The faint filling lets the net show through; the outline and the vein make
                    // the petal stand out from it.
                    canvas.Fill(Shapes.Petal, White, 0.4f);
                    canvas.Line(Shapes.Petal, White, 0.075f);
                    canvas.Line("M0,-.3 L0,-.8", White, 0.05f);
                });
            canvas.Dot(x, y, 4, White);
        }
        foreach (var (x, y) in ((float, float)[])[(75, 25), (25, 75)])
        {
            for (var i = 0; i < 6; i++) canvas.At(x, y, 11, i * 60, () => canvas.Fill(Shapes.Leaf, White, 0.92f));
            // Turning the canvas by 30 degrees each time carries the dot around a circle of radius
            // 15.
            for (var i = 0; i < 12; i++) canvas.At(x, y, 1, i * 30, () => canvas.Dot(0, -15, 1.7f, White));
        }
    }

    public static void Leopard(SKCanvas canvas)
    {
        foreach (var (i, (x, y, size)) in Scatter.Over(0, 0, 100, 100, 14.2857f, 31).Index())
            canvas.At(x, y, 5.2f + 1.4f * size, size * 360, () =>
            {
                // A brown heart in two or three dark strokes that don't meet.
                canvas.Fill("M-.7,-.3 C-.5,-.8 .4,-.8 .7,-.3 C.9,.3 .3,.8 -.2,.7 C-.7,.6 -.9,.2 -.7,-.3Z", 0xB9733A, 0.85f);
                // The stroke is 0.5 wide halfway along and about 0.18 at both ends, so it tapers
                // without coming to a point.
                using var first = Shapes.Sweep("M-.62,.5 C-1.05,-.1 -.7,-.95 .1,-.9", along => 0.5f * MathF.Sin(MathF.PI * (0.12f + 0.76f * along)));
                // Every third spot gets a long second stroke. The others get a shorter one, and
                // the dot below fills part of the space it leaves.
                using var second = Shapes.Sweep(i % 3 == 0 ? "M.52,-.72 C1.05,-.3 .95,.45 .42,.74" : "M.5,-.7 C.95,-.4 1,0 .86,.3",
                    along => 0.5f * MathF.Sin(MathF.PI * (0.12f + 0.76f * along)));
                canvas.Fill(first, 0x2B1B14);
                canvas.Fill(second, 0x2B1B14);
                if (i % 3 != 0) canvas.Dot(0.2f, 0.82f, 0.27f, 0x2B1B14);
            });
    }

    /// <summary>Stripes that wander, fork and end.</summary>
    public static float Zebra(float u, float v)
    {
        var drift = 0.9f * Noise.Tiled(u, v, 3, 5) + 0.35f * Noise.Tiled(u, v, 7, 6);
        // Five whole waves fit between v = 0 and 1, so the plain stripes meet at the edges.
        // Without noise, taking off 0.3 leaves the result above zero for about 40 percent of each
        // wave.
        return MathF.Sin(MathF.Tau * (5 * v + drift * 1.5f)) + 0.5f * Noise.Tiled(u, v, 9, 8) - 0.3f;
    }
}
