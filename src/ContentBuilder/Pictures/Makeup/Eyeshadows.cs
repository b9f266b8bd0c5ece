/*
 * Lists eye make-up whose drawings Eyes moves to the middle of the eye, stretches and mirrors to
 * the other side. Colour fields are drawn in that stretched space, while lines that must follow
 * the real lid go through AlongLid, which undoes the stretch. Within a look, broad soft fields
 * come first and the lines along the lashes last, so that these stay visible.
 */
using SkiaSharp;
using static Moxaris.ContentBuilder.Pictures.Makeup.FaceOutlines;

namespace Moxaris.ContentBuilder.Pictures.Makeup;

/// <summary>Drawn around the middle of one eye, with the temple to the right.</summary>
internal static class Eyeshadows
{
    /// <summary>How much wider and higher eyes are, with the lids above them, than those that all this is drawn around.</summary>
    private const float Wider = 1.24f, Higher = 1.6f;

    /// <summary>
    /// Shared by several looks, so a change here alters them all.
    /// </summary>
    private const string Lid = "M-17,3 C-14,-8 -7,-13 3,-13.4 C13,-13.6 20,-9 22,-2 C20,0 18,0 17.8,0 C10,-4 -8,-4 -17,3Z";

    public static readonly (string Id, string Name, Action<SKCanvas> Draw)[] All =
    [
        ("veil", "Soft veil", Eyes(canvas =>
        {
            canvas.Mist("M-16,0 C-12,-12 -4,-17 5,-17 C15,-17 23,-12 25,-4 C18,-3 -8,-4 -16,0Z", Third, 2.6f, 0.6f);
            canvas.Mist(Lid, Second, 2, 0.75f);
            LashLine(canvas, 1.6f, 0.8f, 0.7f);
        })),
        ("smoky", "Smoky eye", Eyes(canvas =>
        {
            // Goes around the eye, below it as well as above, with a smaller and stronger field of
            // the first colour inside.
            canvas.Mist("M-18,2 C-14,-11 -6,-15 5,-15 C16,-15 25,-9 25,0 C20,9 8,11 -3,10 C-10,9 -16,7 -18,2Z", Second, 2.6f, 0.7f);
            canvas.Mist("M-17,2 C-12,-9 -4,-11.6 5,-11.6 C14,-11.4 21,-7 21,-1 C17,6 8,8.4 -2,8 C-9,7.6 -15,6 -17,2Z", First, 1.7f, 0.85f);
        })),
        ("wing", "Winged liner", Eyes(canvas =>
        {
            canvas.Mist(Lid, Third, 2, 0.35f);
            Wing(canvas, 1);
        })),
        ("crease", "Cut crease", Eyes(canvas =>
        {
            canvas.Mist("M-16,0 C-12,-13 -4,-17 6,-17 C17,-17 24,-11 25,-4 C16,-12 -8,-12 -16,0Z", Second, 1.8f, 0.7f);
            canvas.Mist(Lid, Third, 0.7f, 0.9f);
            canvas.Line("M-14,-3 C-9,-11 -3,-13.4 4,-13.4 C12,-13.4 18,-10 22,-5", First, 1.1f, 0.85f);
            Wing(canvas, 0.7f);
        })),
        ("sunset", "Sunset", Eyes(canvas =>
        {
            // The three colours run from the nose to the temple and overlap a little, from -8 to
            // -5 and from 6 to 8, so they blend there.
            canvas.Mist("M-18,3 C-16,-7 -11,-11 -6,-12 L-5,-3Z", Third, 2, 0.95f);
            canvas.Mist("M-8,-4 C-6,-13 0,-15 7,-14 L8,-5Z", Second, 2.2f, 0.95f);
            canvas.Mist("M6,-5 C7,-14 16,-15 27,-10 C24,-4 21,0 17,2Z", First, 2.2f, 0.95f);
            LashLine(canvas, 1, 0.6f, 0.8f);
        })),
        ("orbit", "Orbit", Eyes(canvas =>
        {
            canvas.Mist(Lid, Third, 1.6f, 0.5f);
            canvas.Line("M-13,-9 C-7,-16 3,-17.6 11,-15.4 C18,-13.4 22,-9 27,-7", First, 1.5f);
            // The stretch applies to dots too: this one becomes an upright oval, about 1.36 by
            // 1.76 in radius.
            canvas.Dot(0, 11.6f, 1.1f, First);
            canvas.Dot(4.4f, 11.2f, 0.8f, First);
            canvas.Dot(-4.4f, 11.2f, 0.8f, First);
            Wing(canvas, 0.6f);
        })),
    ];

    private static Action<SKCanvas> Eyes(Action<SKCanvas> draw) => Both(canvas => canvas.At(Eye.X, Eye.Y, 1, 0, () =>
    {
        canvas.Scale(Wider, Higher);
        draw(canvas);
    }));

    /// <summary>Along the edge of the lid, which has its true size.</summary>
    private static void AlongLid(SKCanvas canvas, Func<float, float> width, Action<SKPath> draw)
    {
        // The path is disposed on return, so draw must use it at once.
        using var line = Shapes.Sweep(UpperLid, width);
        canvas.At(0, 0, 1, 0, () =>
        {
            canvas.Scale(1 / Wider, 1 / Higher);
            draw(line);
        });
    }

    /// <summary>
    /// Thickens towards the temple, as UpperLid runs from the inner corner outwards: a width of 1.6
    /// gives 1.56 at the start and 3.16 at the end.
    /// </summary>
    private static void LashLine(SKCanvas canvas, float width, float softness, float alpha) =>
        AlongLid(canvas, along => width * (0.6f + along) + 0.6f, line => canvas.Mist(line, First, softness, alpha));

    /// <summary>A sharp line along the lashes that leaves the eye towards the temple.</summary>
    private static void Wing(SKCanvas canvas, float size)
    {
        AlongLid(canvas, along => 1 + 2.4f * along * size, line => canvas.Fill(line, First));
        // The flick is drawn in the stretched space and shrinks with size, like the growth of the
        // line it continues.
        canvas.At(17.4f, -0.6f, size, 0, () => canvas.Fill("M-7,-5.6 C-2,-4.4 5,-5.6 11,-9.4 C8,-4.6 5,-2.2 0.4,-0.8Z", First));
    }
}
