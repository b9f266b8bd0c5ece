/*
 * Lists face jewellery put together from three kinds of stone, which Round, Drop and Star draw at
 * a given place and size. Most looks describe one side and let Both mirror it; the crown has
 * stones on the midline and mirrors only the rest. Each stone is layered from its dark or plain
 * base up to its bright facets, so the order of the fills matters.
 */
using SkiaSharp;
using static Moxaris.ContentBuilder.Pictures.Makeup.FaceOutlines;

namespace Moxaris.ContentBuilder.Pictures.Makeup;

internal static class FaceGems
{
    public static readonly (string Id, string Name, Action<SKCanvas> Draw)[] All =
    [
        ("tears", "Glitter tears", Both(canvas =>
        {
            foreach (var (x, y, size) in ((float, float, float)[])[
                (20, 16, 1.2f), (27, 18.5f, 1.6f), (35, 19.5f, 2), (43, 18.5f, 1.6f), (50, 16, 1.2f),
            ]) Round(canvas, x, y, size);
            Drop(canvas, 35, 28, 2.6f);
        })),
        ("arch", "Brow arch", Both(canvas =>
        {
            // Dividing by 7 makes the last of eight places end at the sine of a half turn, so the
            // row goes from 1.1 up to about 1.78 and back. Change both numbers together.
            foreach (var (i, (place, _)) in Shapes.Along("M14,-27 C28,-33 44,-34 60,-22", 8).Index()) Round(canvas,
                place.X, place.Y, 1.1f + 0.7f * MathF.Sin(i / 7f * MathF.PI));
        })),
        ("corner", "Cat eye", Both(canvas =>
        {
            Round(canvas, 60, -3, 2.2f);
            Round(canvas, 65, -8.6f, 1.6f);
            Round(canvas, 66, 0.6f, 1.5f);
            Round(canvas, 69, -14, 1.1f);
            Round(canvas, 12, 6, 1.2f);
        })),
        ("crown", "Crown", canvas =>
        {
            // These stones lie on the midline and stay outside Mirrored, which would draw them
            // twice.
            Drop(canvas, 0, -40, 3.2f);
            Round(canvas, 0, -31.5f, 1.5f);
            Round(canvas, 0, -49.5f, 1.5f);
            canvas.Mirrored(0, () =>
            {
                Round(canvas, 7, -45, 1.7f);
                Round(canvas, 13.5f, -48, 1.4f);
                Round(canvas, 19.5f, -49.6f, 1.1f);
            });
        }),
        ("festival", "Festival", Both(canvas =>
        {
            foreach (var (x, y, size) in ((float, float, float)[])
                [
                    (40, 24, 2.3f), (47, 21, 1.7f), (53, 16, 1.9f), (58, 10, 1.3f), (46, 28.4f, 1.3f), (53, 24.6f, 1.5f),
                    (59, 18.4f, 1.2f), (34, 28, 1.3f), (41, 31.4f, 1.1f),
                ]) Round(canvas, x, y, size);
        })),
        ("stars", "Stars", Both(canvas =>
        {
            Star(canvas, 44, 26, 3.4f, -8);
            Star(canvas, 56, 17, 2.6f, 14);
            Star(canvas, 34, 33, 2.2f, 10);
            Round(canvas, 50.4f, 30, 1);
            Round(canvas, 62, 9, 1.2f);
        })),
    ];

    /// <summary>Cut like a diamond seen from above: a table in the middle, and facets that catch the light or don't.</summary>
    private static void Round(SKCanvas canvas, float x, float y, float size) => canvas.At(x, y, size, 0, () =>
    {
        canvas.Dot(0, 0, 1.12f, Second);
        // Each facet spans about 47 degrees, a little more than the step of 45, so no gaps show.
        // Counting by threes over eight facets still gives neighbours different colours, even
        // where the last meets the first.
        for (var i = 0; i < 8; i++)
            canvas.At(0, 0, 1, i * 45 + 22.5f, () => canvas.Fill("M0,0 L-.4,-.92 L.4,-.92Z", i % 3 == 0 ? Third : i % 3 == 1 ? First : Second));
        canvas.Dot(0, 0, 0.5f, First);
        canvas.Dot(-0.3f, -0.34f, 0.3f, Third);
    });

    /// <summary>
    /// The smaller drop leaves a rim of the second colour, and the last two fills add a bright
    /// table and a shaded facet at the lower left.
    /// </summary>
    private static void Drop(SKCanvas canvas, float x, float y, float size) => canvas.At(x, y, size, 0, () =>
    {
        canvas.Fill(Shapes.Drop, Second);
        canvas.At(0, 0.06f, 0.86f, 0, () => canvas.Fill(Shapes.Drop, First));
        canvas.Fill("M0,-.7 L.3,.1 L0,.36 L-.3,.1Z", Third);
        canvas.Fill("M-.3,.1 L0,.36 L0,.9 L-.44,.62Z", Second);
    });

    private static void Star(SKCanvas canvas, float x, float y, float size, float turn) => canvas.At(x, y, size, turn, () =>
    {
        using var star = Shapes.Star(5, 0.48f);
        canvas.Fill(star, First);
        for (var i = 0; i < 5; i++)
            canvas.At(0, 0, 1, i * 72, () =>
            {
                // The point (0.28, -0.39) lies 0.48 from the middle, about 36 degrees from the
                // tip: the notch between two arms. It has to change along with the 0.48 given to
                // Shapes.Star.
                canvas.Fill("M0,0 L0,-1 L.28,-.39Z", Third);
                canvas.Fill("M0,0 L0,-1 L-.28,-.39Z", i % 2 == 0 ? Second : First);
            });
    });
}
