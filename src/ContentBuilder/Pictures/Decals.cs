/*
 * Draws small pictures in code, each on a field of about 100 by 100 units with its middle near
 * (50, 50) and y growing downwards. All pairs a name with the method that draws it, and the
 * methods share nothing but the colours above it and the shapes they borrow. Each paints from back
 * to front, so the order of calls decides what covers what. Changes of matrix and clip happen only
 * within At, Mirrored and Inside, which leaves the canvas as it was for the next picture.
 */
using SkiaSharp;

namespace Moxaris.ContentBuilder.Pictures;

/// <summary>Prints for the front of a shirt.</summary>
internal static class Decals
{
    private const int White = 0xFFFFFF, Cream = 0xFFF3DC, Ink = 0x2A2340, Violet = 0x7C55FF, Lilac = 0xC9B6FF, Pink = 0xFF5E9E,
        Blush = 0xFFB7D0, Red = 0xE5484D, Orange = 0xFF8A4C, Yellow = 0xFFC53D, Green = 0x3FA873, Teal = 0x2FB7B0, Blue = 0x4D8FF0;

    public static readonly (string Name, Action<SKCanvas> Draw)[] All =
    [
        ("bloom", Bloom), ("palms", Palms), ("planet", Planet), ("mushroom", Mushroom),
        ("strawberry", Strawberry), ("rainbow", Rainbow), ("disco", Disco), ("bolt", Bolt),
    ];

    private static void Bloom(SKCanvas canvas)
    {
        // All outlines come before all fillings; in a single pass each petal's outline would lie
        // over the petal before it. Eight petals, an even number, let the two colours alternate
        // all the way round.
        for (var pass = 0; pass < 2; pass++)
            for (var i = 0; i < 8; i++)
                canvas.At(50, 50, 45, i * 45, () =>
                {
                    if (pass == 0) canvas.Line(Shapes.Petal, Ink, 0.11f);
                    else canvas.Fill(Shapes.Petal, i % 2 == 0 ? Pink : Orange);
                    if (pass == 1) canvas.Line("M0,-.5 L0,-.72", Ink, 0.035f, 0.55f);
                });
        canvas.Dot(50, 50, 20, Yellow);
        canvas.Ring(50, 50, 20, Ink, 2.4f);
        canvas.Mirrored(50, () =>
        {
            canvas.At(43.5f, 46, 1, 0, () => canvas.Fill("M-2,0 A2,3.6 0 1 1 2,0 A2,3.6 0 1 1 -2,0Z", Ink));
            canvas.Dot(37.6f, 52.6f, 2.4f, Orange);
        });
        // The mouth is symmetrical around 50 by its own numbers (42.6 and 57.4), so it stays out
        // of Mirrored, which would draw it twice.
        canvas.Line("M42.6,54.6 C45.6,59.6 54.4,59.6 57.4,54.6", Ink, 2.2f);
    }

    private static void Palms(SKCanvas canvas)
    {
        // A circle around (50, 46). The arc ends at 49.9 because SVG leaves out an arc that ends
        // where it starts; Z closes the gap.
        using var sun = Shapes.Parse("M50,8 A38,38 0 1 1 49.9,8Z");
        canvas.Inside(sun, () =>
        {
            int[] sky = [0xFFD36B, 0xFFB45E, 0xFF8F5E, 0xFF6F79, 0xF0568F, 0xB650A8];
            // Bands are 14 high but 13 apart, so the overlap hides the seams. The last one ends at
            // 87, below the sun's edge at 84.
            for (var i = 0; i < sky.Length; i++) canvas.Box(0, 8 + i * 13, 100, 14, sky[i]);
        });
        // The sun sinks into the sea in stripes.
        using var cut = new SKPaint { BlendMode = SKBlendMode.Clear, IsAntialias = true };
        // Clear wipes out whatever is there, across the whole width and not just in the sun, so
        // this must come before the palms and the ground. Stripes start 7 apart and grow from 0.9
        // to 4.1.
        for (var i = 0; i < 5; i++) canvas.DrawRect(0, 52 + i * 7, 100, 0.9f + i * 0.8f, cut);
        Palm(30, 92, 1, 0);
        Palm(68, 94, 0.72f, 1);
        canvas.Fill("M8,93 C22,86 38,87 50,90 C64,86 80,88 92,93 C78,98 24,98 8,93Z", Ink);

        void Palm(float x, float y, float size, int side) => canvas.At(x, y, size, 0, () =>
        {
            // Flips the palm so that it leans the other way; At undoes it. The crown at (4, -56)
            // of the second palm thus lands at 68 - 4 * 0.72 = 65.12 across.
            if (side == 1) canvas.Scale(-1, 1);
            using var trunk = Shapes.Sweep("M0,0 C2,-18 8,-34 4,-56", along => 4.4f - 2 * along);
            canvas.Fill(trunk, Ink);
            // Leaves are about one unit long, so the scale is their length; a turn of 0 points up
            // and negative ones go left.
            foreach (var (turn, length) in ((float, float)[])[(-105, 22), (-70, 25), (-36, 20), (28, 21), (62, 26), (98, 23)])
                canvas.At(4, -56, length, turn, () => canvas.Fill("M0,0 C-.06,-.4 -.02,-.74 .12,-1.02 C.2,-.8 .24,-.74 .3,-.78 "
                    + "C.24,-.6 .26,-.54 .32,-.54 C.24,-.4 .22,-.34 .28,-.32 C.18,-.2 .1,-.08 0,0Z", Ink));
        });
    }

    private static void Planet(SKCanvas canvas)
    {
        using var ball = Shapes.Parse("M50,26 A24,24 0 1 1 49.9,26Z");
        canvas.At(50, 50, 1, -20, () =>
        {
            Ring(isNear: false);
            // Moves back by the centre, so that the ball keeps the canvas's coordinates and still
            // turns around its own middle.
            canvas.At(-50, -50, 1, 0, () =>
            {
                canvas.Fill(ball, Violet);
                canvas.Inside(ball, () =>
                {
                    canvas.Fill("M20,38 C36,44 60,30 82,40 L82,48 C60,38 38,52 20,46Z", Lilac);
                    canvas.Fill("M20,56 C40,62 58,50 82,58 L82,63 C58,56 40,68 20,62Z", Pink);
                    canvas.Fill("M60,20 C74,34 76,58 58,78 L90,78 L90,20Z", Ink, 0.22f);
                });
                canvas.Line(ball, Ink, 2.2f);
            });
            Ring(isNear: true);
        });
        using var star = Shapes.Star(5, 0.46f);
        foreach (var (x, y, size, color) in ((float, float, float, int)[])[
            (18, 22, 6, Yellow), (82, 80, 5, Yellow), (78, 16, 4, Pink),
        ]) canvas.At(x, y, size, 12, () => canvas.Fill(star, color));
        foreach (var (x, y, size) in ((float, float, float)[])[
            (32, 10, 3.4f), (90, 34, 3), (12, 66, 3), (34, 90, 4), (62, 92, 2.4f),
        ]) canvas.At(x, y, size, 0, () => canvas.Fill(Shapes.Sparkle, Blue));

        // The half of the ring that is nearer lies over the ball.
        void Ring(bool isNear)
        {
            const string ring = "M-40,0 A40,10.5 0 0 1 40,0 A40,10.5 0 0 1 -40,0Z";
            // The first call lets the whole ring through, not just the far half: the ball then
            // hides what is behind it. Where the near half is cut off at y = 0, the same colours
            // already lie beneath, so no seam shows.
            using var half = Shapes.Parse(isNear ? "M-60,0 L60,0 L60,60 L-60,60Z" : "M-60,-60 L60,-60 L60,60 L-60,60Z");
            canvas.Inside(half, () =>
            {
                // Each stroke is 4 narrower than the one before, which leaves 2 of the lower
                // colour on either side.
                canvas.Line(ring, Ink, 9.4f);
                canvas.Line(ring, Yellow, 5.4f);
                canvas.Line(ring, Orange, 1.4f);
            });
        }
    }

    private static void Mushroom(SKCanvas canvas)
    {
        const string stem = "M40,52 C41,64 38,76 35,84 C40,91 60,91 65,84 C62,76 59,64 60,52Z";
        const string cap = "M10,50 C10,26 30,11 50,11 C70,11 90,26 90,50 C90,58 70,60 50,60 C30,60 10,58 10,50Z";
        canvas.Fill(stem, Cream);
        // The right edge repeats the numbers of the stem's outline; change both together.
        canvas.Fill("M53,60 C55,70 57,80 56,88 C60,87.6 63,86.4 65,84 C62,76 59,64 60,52Z", 0xE9D3B0);
        canvas.Line(stem, Ink, 2.4f);
        using var shape = Shapes.Parse(cap);
        canvas.Fill(shape, Red);
        canvas.Inside(shape, () =>
        {
            // Some spots reach over the edge, such as the one at (90, 56), and are cut off by the
            // clip.
            foreach (var (x, y, size) in ((float, float, float)[])[
                (34, 30, 7.4f), (62, 24, 5.4f), (74, 42, 7), (50, 45, 5.6f), (20, 47, 5.4f), (46, 14, 3.6f), (90, 56, 5),
            ]) canvas.Dot(x, y, size, White);
            canvas.Fill("M10,50 C24,55 76,55 90,50 L90,62 L10,62Z", Ink, 0.18f);
        });
        canvas.Line(shape, Ink, 2.4f);
        canvas.Mirrored(50, () =>
        {
            canvas.Dot(45, 70, 1.7f, Ink);
            canvas.Dot(41.8f, 74, 1.9f, Blush);
            canvas.Line("M12,90 C14,84 15,82 15,78 M16,91 C18,86 21,84 23,83 M9,91 C8,86 6,84 5,83", Green, 2);
        });
        canvas.Line("M47.6,73 C49,75 51,75 52.4,73", Ink, 1.4f);
    }

    private static void Strawberry(SKCanvas canvas)
    {
        using var berry = Shapes.Parse("M50,26 C62,14 90,20 87,44 C84,66 64,84 50,93 C36,84 16,66 13,44 C10,20 38,14 50,26Z");
        canvas.Fill(berry, Red);
        canvas.Inside(berry, () =>
        {
            canvas.Fill("M70,14 C78,40 70,70 44,94 L96,94 L96,14Z", 0xB92F45, 0.5f);
            foreach (var (x, y) in ((float, float)[])[
                (28, 40), (44, 44), (60, 42), (75, 42), (22, 54), (36, 57), (52, 58), (68, 56), (32, 70), (46, 72), (60, 70), (50, 84),
            ])
                canvas.At(x, y, 2.9f, 0, () => canvas.Fill(Shapes.Drop, 0xFFE08A));
        });
        canvas.Line("M22,36 C23,31 27,28 32,28", White, 2.6f, 0.75f);
        canvas.Line(berry, Ink, 2.4f);
        foreach (var (turn, length) in ((float, float)[])[(-98, 27), (-58, 23), (58, 23), (98, 27), (150, 15), (-150, 15), (180, 17)])
            canvas.At(50, 24, length, turn, () =>
            {
                canvas.Fill(Shapes.Leaf, Green);
                // Dividing by the length cancels the scale of At, so long and short leaves have
                // the same outline of 2.2.
                canvas.Line(Shapes.Leaf, Ink, 2.2f / length);
            });
        canvas.Line("M50,24 C50,16 54,11 59,8", Ink, 6);
        canvas.Line("M50,24 C50,16 54,11 59,8", Green, 2.6f);
    }

    private static void Rainbow(SKCanvas canvas)
    {
        // The ink reaches from radius 4 to 41.2 and the bands from 6.2 to 38.8, so a rim of over 2
        // is left on both sides.
        canvas.Fill("M8.8,74 L8.8,68 A41.2,41.2 0 0 1 91.2,68 L91.2,74 L54,74 L54,68 A4,4 0 0 0 46,68 L46,74Z", Ink);
        foreach (var (i, color) in ((int[])[Red, Orange, Yellow, Green, Blue, Violet]).Index())
        {
            var radius = 36f - i * 5.4f;
            // Invariant keeps the decimal point; a culture with decimal commas would write 30.6 as
            // two numbers. Bands are 5.6 wide but 5.4 apart, so that no ink shows between them.
            canvas.Line(FormattableString.Invariant($"M{50 - radius},68 A{radius},{radius} 0 0 1 {50 + radius},68"), color, 5.6f);
        }
        canvas.Mirrored(50, () =>
        {
            // The whole cloud is drawn in ink first, 2.2 larger, and then in white, so only its
            // outer contour gets an outline.
            foreach (var (grow, color) in ((float, int)[])[(2.2f, Ink), (0, White)])
            {
                canvas.Dot(14, 74, 8.6f + grow, color);
                canvas.Dot(25, 68, 11 + grow, color);
                canvas.Dot(37, 74, 8.6f + grow, color);
                // The corner is half the height in both passes, and the bottom at 82.6 is level
                // with that of the outer dots.
                canvas.Box(12 - grow, 73 - grow, 27 + 2 * grow, 9.6f + 2 * grow, color, corner: 4.8f + grow);
            }
        });
        canvas.At(50, 18, 5, 0, () => canvas.Fill(Shapes.Sparkle, Yellow));
        canvas.At(88, 34, 5, 0, () => canvas.Fill(Shapes.Sparkle, Pink));
        canvas.At(12, 34, 5, 0, () => canvas.Fill(Shapes.Sparkle, Teal));
    }

    private static void Disco(SKCanvas canvas)
    {
        canvas.Line("M50,2 L50,18", Ink, 2.4f);
        canvas.Box(44, 14, 12, 7, Ink, corner: 2);
        using var ball = Shapes.Parse("M50,19 A35,35 0 1 1 49.9,19Z");
        int[] colors = [Lilac, Violet, Blush, Pink, 0xE4F0FF, Blue, White];
        canvas.Inside(ball, () =>
        {
            canvas.Box(0, 0, 100, 100, Ink);
            const int Rows = 11, Columns = 13;
            for (var row = 0; row < Rows; row++)
            {
                // Small mirrors on a ball, seen from the front.
                var (low, high) = (Down(row), Down(row + 1));
                for (var column = 0; column < Columns; column++)
                {
                    var (a, b) = (Across(column), Across(column + 1));
                    var (top, bottom) = (Half(low), Half(high));
                    // With 6.99 instead of 7, even a hash of 1 gives 6, the last index.
                    var color = colors[(int)(Surfaces.Noise.Hash(column, row, 4) * 6.99f)];
                    // Low is the upper edge, as y grows downwards. Each side is drawn in by 0.5,
                    // so the ink behind shows as joints one unit wide.
                    canvas.Fill(FormattableString.Invariant($"M{50 + a * top + 0.5f},{low + 0.5f} L{50 + b * top - 0.5f},{low + 0.5f} ")
                        + FormattableString.Invariant($"L{50 + b * bottom - 0.5f},{high - 0.5f} L{50 + a * bottom + 0.5f},{high - 0.5f}Z"), color);
                }
            }

            // Equal steps of angle, not of height: the first row is about 1.4 high, the middle one
            // about 10.
            static float Down(int row) => 54 - 35 * MathF.Cos(MathF.PI * row / Rows);
            // Half the ball's width at this height. Max keeps a rounding error at the top or
            // bottom from giving the root of a negative number, which would put NaN into the path.
            static float Half(float y) => MathF.Sqrt(MathF.Max(0, 35 * 35 - (y - 54) * (y - 54)));
            // From -1 at the left edge to 1 at the right, as a share of that half width; columns
            // get narrower towards the edges.
            static float Across(int column) => -MathF.Cos(MathF.PI * column / Columns);
        });
        canvas.Line(ball, Ink, 2.4f);
        foreach (var (x, y, size, color) in ((float, float, float, int)[])[
            (36, 40, 11, White), (82, 26, 9, Yellow), (16, 84, 8, Pink), (88, 84, 6, Yellow), (12, 30, 5, Pink),
        ])
            canvas.At(x, y, size, 0, () => canvas.Fill(Shapes.Sparkle, color));
    }

    private static void Bolt(SKCanvas canvas)
    {
        // The rearmost copy comes first. Their centres are 53.5, 50 and 46.5, so the stack as a
        // whole stays in the middle, and each outline sets its copy off from the one behind.
        foreach (var (shift, color) in ((float, int)[])[(7, Violet), (3.5f, Pink), (0, Yellow)])
            canvas.At(50 + shift - 3.5f, 50 + shift - 3.5f, 43, 0, () =>
            {
                canvas.Line(Shapes.Bolt, Ink, 0.11f);
                canvas.Fill(Shapes.Bolt, color);
            });
        using var star = Shapes.Star(4, 0.36f);
        foreach (var (x, y, size) in ((float, float, float)[])[
            (18, 26, 8), (84, 70, 8), (80, 18, 5), (16, 76, 5),
        ]) canvas.At(x, y, size, 0, () => canvas.Fill(star, Pink));
    }
}
