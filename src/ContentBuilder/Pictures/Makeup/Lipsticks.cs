/*
 * Draws lipstick looks as named actions in All. Most lay colour over Lips first and then add
 * detail through Inside, which keeps it within the outline. Shine adds gloss on the lower lip for
 * two of them. Later layers lie on the base, so the order of calls counts.
 */
using SkiaSharp;
using static Moxaris.ContentBuilder.Pictures.Makeup.FaceOutlines;

namespace Moxaris.ContentBuilder.Pictures.Makeup;

internal static class Lipsticks
{
    /// <summary>The middle of the lower lip.</summary>
    private const float Lower = 82;

    public static readonly (string Id, string Name, Action<SKCanvas> Draw)[] All =
    [
        ("classic", "Classic shine", canvas =>
        {
            canvas.Mist(Lips, First, 0.35f, 0.9f);
            Shine(canvas, 0.5f);
        }),
        ("velvet", "Velvet", canvas =>
        {
            canvas.Mist(Lips, Second, 0.35f, 0.92f);
            canvas.Inside(Lips, () => canvas.At(0, 77, 1, 0, () => canvas.Mist("M-17,0 C-10,-8 10,-8 17,0 C10,9 -10,9 -17,0Z", First, 3.2f)));
        }),
        ("lined", "Lined lips", canvas =>
        {
            canvas.Mist(Lips, Third, 0.35f, 0.72f);
            // The line is centred on the outline, so just its inner half stays, 1.7 of 3.4 mm.
            canvas.Inside(Lips, () => canvas.Line(Lips, Second, 3.4f, 0.9f));
            Shine(canvas, 0.8f);
        }),
        ("stain", "Soft stain", canvas => canvas.Inside(Lips, () => canvas.Mist("M-16,76 C-8,70 8,70 16,76 C8,84 -8,84 -16,76Z", First, 3.4f, 0.88f))),
        ("glitter", "Glitter", canvas =>
        {
            canvas.Mist(Lips, First, 0.35f, 0.9f);
            canvas.Inside(Lips, () =>
            {
                foreach (var (x, y, size) in Scatter.Over(-26, 62, 52, 30, 1.9f, 5)) canvas.Dot(x, y, 0.28f + 0.3f * size, size > 0.6f ? Third : Second);
            });
        }),
        ("duo", "Two-tone", canvas =>
        {
            canvas.Mist(Lips, First, 0.35f, 0.9f);
            // The box ends at x 0, so Third covers the half with negative x and First stays on the
            // other.
            canvas.Inside(Lips, () => canvas.Mist("M-30,60 L0,60 L0,95 L-30,95Z", Third, 0.5f));
        }),
    ];

    private static void Shine(SKCanvas canvas, float strength) => canvas.Inside(Lips, () =>
        canvas.At(0, Lower, 1, 0, () => canvas.Mist("M-9,0 C-5,-2.6 5,-2.6 9,0 C5,1.6 -5,1.6 -9,0Z", Third, 1.4f, strength)));
}
