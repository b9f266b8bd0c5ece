/*
 * Builds each motif from unit shapes that At lays at a place, size and turn, on a canvas expected
 * to measure 100 units a side. Line widths given inside At are therefore parts of the motif's
 * size, not units of the picture. Later shapes cover earlier ones, so the order of the calls
 * matters. Marks may cross the edges, and Drawing.DrawTile is what brings the lost part back on
 * the other side.
 */
using SkiaSharp;

namespace Moxaris.ContentBuilder.Pictures;

/// <summary>Flowers, leaves and fruit on clear ground.</summary>
internal static class FloralPatterns
{
    private const int White = 0xFFFFFF, Cream = 0xFFF4E0, Yellow = 0xFFC23C, Pink = 0xFF8FB4,
        Rose = 0xE8557F, Red = 0xE5484D, Green = 0x4E9A6B, DeepGreen = 0x2F6B52, Violet = 0x8E74F0;

    public static void Daisies(SKCanvas canvas)
    {
        foreach (var (x, y, size, turn) in ((float, float, float, float)[])
            [(22, 20, 15, 0), (70, 14, 10, 20), (48, 44, 12, 8), (88, 48, 15, 30), (14, 64, 11, 12), (58, 78, 16, 18), (92, 86, 9, 0), (30, 92, 8, 25)])
        {
            // The leaf comes first, so the flower stays on top where they meet. Its place follows
            // the flower's size: the daisy at (22, 20) of size 15 gets a leaf at (35.5, 34.25) of
            // size 9.3.
            canvas.At(x + size * 0.9f, y + size * 0.95f, size * 0.62f, 130, () => canvas.Fill(Shapes.Leaf, Green));
            Flower(canvas, x, y, size, turn, 11, White, Yellow, 0.62f);
        }
        foreach (var (x, y) in ((float, float)[])[(45, 20), (68, 36), (34, 66), (78, 68), (8, 42), (6, 88), (50, 98)]) canvas.Dot(x, y, 1.5f, Yellow);
    }

    public static void Meadow(SKCanvas canvas)
    {
        int[] colors = [Rose, Violet, Yellow, 0xFF9A6B, White];
        foreach (var (i, (x, y, size)) in Scatter.Over(0, 0, 100, 100, 14.2857f, 3).Index())
        {
            // One number sets both reach and turn: a size of 0.5 gives a flower reaching 4.7, on a
            // stem 7.05 long turned by 180 degrees.
            var reach = 3.4f + 2.6f * size;
            canvas.At(x, y, reach * 1.5f, size * 360, () =>
            {
                canvas.Line("M0,0 C.3,.3 .2,.8 0,1", DeepGreen, 0.11f);
                canvas.At(0.14f, 0.5f, 0.5f, 70, () => canvas.Fill(Shapes.Leaf, Green));
            });
            // Yellow petals get a rose middle, since a yellow one would vanish among them.
            Flower(canvas, x, y, reach, size * 720, 5, colors[i % colors.Length], colors[i % colors.Length] == Yellow ? Rose : Yellow, 0.9f);
        }
    }

    public static void Leaves(SKCanvas canvas)
    {
        Sprig(20, 30, 20, DeepGreen, 5);
        Sprig(68, 20, 150, Green, 5);
        Sprig(48, 74, 250, 0x6FAE86, 5);
        Sprig(92, 72, 60, DeepGreen, 4);
        Sprig(10, 88, 110, Green, 4);

        // The stem points up before it is turned. With 5 pairs the leaves sit at 13, 7.6, 2.2,
        // -3.2 and -8.6, shrink from 11.5 to 6.3 and close from 58 to 38 degrees; a single leaf at
        // -18 ends the sprig, near the stem's end at -20.
        void Sprig(float x, float y, float turn, int color, int pairs) => canvas.At(x, y, 1.45f, turn, () =>
        {
            canvas.Line($"M0,{pairs * 3} C3,4 -2,-4 0,{-pairs * 4}", color, 0.9f);
            for (var i = 0; i < pairs; i++)
                foreach (var side in (int[])[-1, 1])
                    canvas.At(0, pairs * 2.6f - i * 5.4f, 11.5f - i * 1.3f, side * (58 - i * 5), () =>
                    {
                        canvas.Fill(Shapes.Leaf, color);
                        canvas.Line("M0,-.1 L0,-.8", White, 0.04f, 0.35f);
                    });
            canvas.At(0, -pairs * 3.6f, 9, 0, () => canvas.Fill(Shapes.Leaf, color));
        });
    }

    public static void Blossom(SKCanvas canvas)
    {
        canvas.Line("M-4,62 C20,54 34,72 54,58 C70,46 84,56 104,44", 0x6B4A46, 2.4f);
        canvas.Line("M34,64 C40,46 34,34 44,20 M66,50 C74,62 70,78 80,88 M14,58 C16,46 8,36 12,24", 0x6B4A46, 1.5f);
        foreach (var (x, y, size, turn) in ((float, float, float, float)[])
            [
                (44, 18, 11, 0), (32, 38, 8, 30), (56, 56, 12, 12), (80, 90, 11, 40), (72, 70, 8, 10), (12, 22, 10, 24), (20, 60, 9, 50),
                (90, 46, 10, 5), (47, 34, 6, 0),
            ])
        {
            Flower(canvas, x, y, size, turn, 5, turn > 20 ? 0xFFB4CC : 0xFFCFDF, Rose, 1);
            // Petals are 72 degrees apart, so 36 puts these threads halfway between them. They
            // start at 0.16, inside the middle's radius of 0.26, and so seem to grow out of it.
            for (var i = 0; i < 5; i++) canvas.At(x, y, size, turn + i * 72 + 36, () => canvas.Line("M0,-.16 L0,-.44", Rose, 0.05f));
        }
        foreach (var (x, y) in ((float, float)[])[
            (62, 30), (28, 84), (92, 20), (52, 86), (70, 8),
        ]) canvas.At(x, y, 3.4f, x * 7, () => canvas.Fill(Shapes.Petal, 0xFFB4CC));
    }

    public static void Cherries(SKCanvas canvas)
    {
        foreach (var (x, y, turn) in ((float, float, float)[])[(25, 24, -8), (75, 74, 12)])
            canvas.At(x, y, 1, turn, () =>
            {
                canvas.Line("M-9,10 C-8,0 -2,-10 6,-14 C5,-6 8,2 9,10", DeepGreen, 1.6f);
                canvas.At(6, -14, 15, 78, () =>
                {
                    canvas.Fill(Shapes.Leaf, Green);
                    canvas.Line("M0,-.1 L0,-.8", DeepGreen, 0.05f);
                });
                foreach (var side in (float[])[-9, 9])
                {
                    // Each cherry reaches up to 6.6, so it hides the end of its stem at 10.
                    canvas.Dot(side, 14, 7.4f, Red);
                    // The invariant format keeps the point in numbers such as -13.6; a decimal
                    // comma would break the path.
                    canvas.Line(FormattableString.Invariant($"M{side - 4.6f},13 C{side - 4.4f},10.4 {side - 2.6f},9 {side - 0.6f},9"), White, 1.3f, 0.75f);
                }
            });
        foreach (var (x, y) in ((float, float)[])[(75, 24), (25, 74)]) canvas.At(x, y, 4.4f, 0, () => canvas.Fill(Shapes.Heart, Pink));
    }

    public static void Lemons(SKCanvas canvas)
    {
        foreach (var (x, y, turn, isCut) in ((float, float, float, bool)[])[(24, 22, -30, false), (74, 30, 20, true), (30, 74, 24, true), (80, 80, -40, false)])
            canvas.At(x, y, 1, turn, () =>
            {
                canvas.At(isCut ? -11 : -16, -5, 12, isCut ? -60 : -30, () => canvas.Fill(Shapes.Leaf, Green));
                canvas.At(isCut ? -9 : -15, -8, 9, isCut ? -10 : 25, () => canvas.Fill(Shapes.Leaf, DeepGreen));
                if (isCut)
                {
                    canvas.Dot(0, 0, 14.5f, Yellow);
                    canvas.Dot(0, 0, 12.8f, Cream);
                    // The segments stay inside the pale disc of 12.8, so its rim shows around
                    // them.
                    for (var i = 0; i < 8; i++)
                        canvas.At(0, 0, 11.8f, i * 45,
                            () => canvas.Fill("M0,-.08 C-.22,-.4 -.36,-.78 -.28,-.9 C-.14,-1.02 .14,-1.02 .28,-.9 C.36,-.78 .22,-.4 0,-.08Z", 0xFFD65C));
                    // Ends only this lemon's drawing; the loop goes on to the next.
                    return;
                }
                canvas.Fill("M-19,0 C-16,-2 -15,-12 0,-12 C12,-12 15,-4 19,-1 C20,0 20,1 19,1.6 C15,4 12,12 0,12 C-14,12 -16,3 -19,0Z", Yellow);
                canvas.Line("M-10,-4 C-7,-8 -3,-9 2,-9", White, 1.6f, 0.7f);
                foreach (var (dx, dy) in ((float, float)[])[(-4, 4), (3, 1), (8, -3), (1, 7), (9, 4)]) canvas.Dot(dx, dy, 0.7f, 0xE8A21E);
            });
    }

    /// <summary>
    /// Turns the petals evenly about the middle, with width squeezing them sideways. Each petal has
    /// its own At, so the squeeze doesn't add up from one to the next. The middle goes last, to
    /// cover where they meet.
    /// </summary>
    internal static void Flower(SKCanvas canvas, float x, float y, float size, float turn, int petals, int color, int middle, float width) =>
        canvas.At(x, y, size, turn, () =>
        {
            for (var i = 0; i < petals; i++)
                canvas.At(0, 0, 1, i * 360f / petals, () =>
                {
                    canvas.Scale(width, 1);
                    canvas.Fill(Shapes.Petal, color);
                });
            canvas.Dot(0, 0, 0.26f, middle);
        });
}
