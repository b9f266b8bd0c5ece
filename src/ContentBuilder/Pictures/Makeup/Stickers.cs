/*
 * Draws sets of stickers as named actions in All, in fixed colours of their own. Cut, Daisy,
 * Butterfly and Cloud draw single motifs around a place, while plaster, rainbow and cherries are
 * put together on the spot. Painting goes from back to front, rims before colours, so a changed
 * order hides parts. Inside canvas.At, lengths count in units of the scale given there.
 */
using SkiaSharp;
using static Moxaris.ContentBuilder.Pictures.Makeup.FaceOutlines;

namespace Moxaris.ContentBuilder.Pictures.Makeup;

/// <summary>Small pictures with the white rim that they were cut out with.</summary>
internal static class Stickers
{
    private const int White = 0xFFFFFF, Pink = 0xFF5E9E, Violet = 0x7C55FF,
        Yellow = 0xFFC53D, Green = 0x2FBF8A, Blue = 0x4DA8F0, Red = 0xF0525C, Dark = 0x2A2340;

    public static readonly (string Id, string Name, Action<SKCanvas> Draw)[] All =
    [
        ("hearts", "Hearts", Both(canvas =>
        {
            Cut(canvas, Shapes.Heart, 42, 32, 6, -12, Pink);
            Cut(canvas, Shapes.Heart, 53, 23, 4, 14, Violet);
            Cut(canvas, Shapes.Heart, 32, 40, 3.2f, 10, Red);
        })),
        ("daisies", "Daisies", canvas =>
        {
            Daisy(canvas, 44, 33, 8.4f, White, Yellow);
            Daisy(canvas, 57, 22, 5.6f, 0xFFB3D1, Yellow);
            Daisy(canvas, -50, 29, 6.6f, White, Yellow);
        }),
        ("butterfly", "Butterfly", canvas =>
        {
            Butterfly(canvas, 46, 30, 11, 18, Violet, 0xC9B6FF);
            Butterfly(canvas, -54, 18, 6.5f, -24, Pink, 0xFFC6DC);
        }),
        ("plaster", "Plaster", canvas => canvas.At(0, 23, 1, -7, () =>
        {
            // The pink box is 1.4 smaller on each side, (48 - 45.2) / 2 and (12.8 - 10) / 2, which
            // leaves an even rim. Corners of half the height make the ends round.
            canvas.Box(-24, -6.4f, 48, 12.8f, White, corner: 6.4f);
            canvas.Box(-22.6f, -5, 45.2f, 10, Pink, corner: 5);
            canvas.Box(-7.5f, -5, 15, 10, 0xFFB3D1);
            foreach (var x in (int[])[-18, -12, 12, 18])
                foreach (var y in (float[])[-1.9f, 1.9f]) canvas.Dot(x, y, 0.75f, White, 0.8f);
            canvas.At(0, 0.2f, 3, 0, () => canvas.Fill(Shapes.Heart, White));
        })),
        ("stars", "Stars", Both(canvas =>
        {
            using var star = Shapes.Star(5, 0.52f);
            Cut(canvas, star, 43, 31, 6.4f, -10, Yellow);
            Cut(canvas, star, 55, 21, 4.4f, 16, Blue);
            Cut(canvas, star, 33, 38, 3.4f, 8, Pink);
        })),
        ("rainbow", "Rainbow", canvas =>
        {
            canvas.At(46, 34, 1, 8, () =>
            {
                // This white arc reaches from radius 3.8 to 13.4 and the coloured bands from 4.8
                // to 12.2, so a rim of at least 1 stays on both sides.
                canvas.Line("M-8.6,2 A8.6,8.6 0 0 1 8.6,2", White, 9.6f);
                foreach (var (i, color) in ((int[])[Red, Yellow, Green, Blue, Violet]).Index())
                {
                    // Bands are 1.45 apart but 1.6 wide: the overlap of 0.15 keeps white from
                    // showing between them.
                    var radius = 11.4f - i * 1.45f;
                    canvas.Line(FormattableString.Invariant($"M{-radius},2 A{radius},{radius} 0 0 1 {radius},2"), color, 1.6f);
                }
                foreach (var x in (float[])[-8.6f, 8.6f])
                {
                    Cloud(canvas, x, 3.4f, 1.2f, 0xD9D2EC);
                    Cloud(canvas, x, 3.4f, 1, White);
                }
            });
            using var star = Shapes.Star(5, 0.52f);
            Cut(canvas, star, -48, 30, 5, -12, Yellow);
        }),
        ("cherries", "Cherries", canvas =>
        {
            canvas.At(47, 32, 1, 6, () =>
            {
                // Stems, fruits and leaf get their white rims before any colour is laid, or the
                // rim of one would cover the colour of another.
                canvas.Line("M-4.4,4 C-3,-3 0,-7 5,-9 C5,-5 5,0 5,5", White, 4);
                foreach (var x in (float[])[-4.8f, 5]) canvas.Dot(x, 5.6f, 5.6f, White);
                canvas.At(5, -9, 9, 74, () => canvas.Line(Shapes.Leaf, White, 0.36f));
                canvas.Line("M-4.4,4 C-3,-3 0,-7 5,-9 C5,-5 5,0 5,5", 0x3F7F55, 1.1f);
                canvas.At(5, -9, 8.6f, 74, () => canvas.Fill(Shapes.Leaf, Green));
                foreach (var x in (float[])[-4.8f, 5])
                {
                    canvas.Dot(x, 5.6f, 4.3f, Red);
                    canvas.Dot(x - 1.5f, 4, 1.1f, 0xFFC2C6);
                }
            });
        }),
    ];

    private static void Cut(SKCanvas canvas, SKPath shape, float x, float y, float size, float turn, int color) => canvas.At(x, y, size, turn, () =>
    {
        canvas.Line(shape, White, 2.6f / size);
        canvas.Fill(shape, color);
        canvas.Inside(shape, () => canvas.Dot(-0.34f, -0.36f, 0.2f, White, 0.6f));
    });

    private static void Daisy(SKCanvas canvas, float x, float y, float size, int petals, int middle) => canvas.At(x, y, size, 10, () =>
    {
        // Edges of the eight petals come before the fills, so that none crosses a neighbouring
        // petal. White petals get a thin lilac edge, as a white one would not stand out from them.
        for (var i = 0; i < 8; i++)
            canvas.At(0, 0, 1, i * 45, () => canvas.Line(Shapes.Petal, petals == White ? 0xB9A8E8 : White, petals == White ? 0.14f : 0.3f));
        for (var i = 0; i < 8; i++) canvas.At(0, 0, 1, i * 45, () => canvas.Fill(Shapes.Petal, petals));
        canvas.Dot(0, 0, 0.32f, middle);
        canvas.Dot(-0.08f, -0.08f, 0.12f, 0xFFE08A);
    });

    private static void Butterfly(SKCanvas canvas, float x, float y, float size, float turn, int wings, int light) => canvas.At(x, y, size, turn, () =>
    {
        const string upper = "M0,-.1 C-.1,-.7 -.7,-1 -.95,-.8 C-1.15,-.5 -.8,.02 0,.1Z", lower = "M0,0 C-.5,0 -.85,.2 -.75,.55 C-.6,.95 -.1,.75 0,.15Z";
        // Both wings get their rims in the first pass, so that no rim covers colours of the
        // second. The paths lie on the side of negative x and Mirrored supplies the other.
        foreach (var isRim in (bool[])[true, false])
            canvas.Mirrored(0, () =>
            {
                if (isRim)
                {
                    canvas.Line(upper, White, 0.26f);
                    canvas.Line(lower, White, 0.26f);
                    return;
                }
                canvas.Fill(lower, light);
                canvas.Fill(upper, wings);
                canvas.Fill("M-.16,-.16 C-.3,-.5 -.6,-.72 -.8,-.66 C-.9,-.44 -.6,-.1 -.16,-.02Z", light);
                canvas.Dot(-0.46f, 0.42f, 0.13f, wings);
                canvas.Line("M0,-.3 C-.06,-.5 -.14,-.6 -.22,-.64", Dark, 0.05f);
            });
        canvas.Line("M0,-.3 L0,.4", Dark, 0.13f);
    });

    private static void Cloud(SKCanvas canvas, float x, float y, float size, int color)
    {
        // Size changes the radii but not the distances, so the tinted cloud at 1.2 shows around
        // the white one by 0.4 to 0.52.
        canvas.Dot(x - 2.2f, y + 0.4f, 2 * size, color);
        canvas.Dot(x + 2.2f, y + 0.4f, 2 * size, color);
        canvas.Dot(x, y - 0.6f, 2.6f * size, color);
    }
}
