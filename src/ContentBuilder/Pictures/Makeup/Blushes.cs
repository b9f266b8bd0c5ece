/*
 * Lists the blushes as an id, a name and a drawing that runs only when called. Coordinates are
 * those of the flat face with its midline at x = 0, and Both adds the mirrored cheek to drawings
 * of one side. The colours are the three that make-up is mixed of.
 */
using SkiaSharp;
using static Moxaris.ContentBuilder.Pictures.Makeup.FaceOutlines;

namespace Moxaris.ContentBuilder.Pictures.Makeup;

internal static class Blushes
{
    public static readonly (string Id, string Name, Action<SKCanvas> Draw)[] All =
    [
        ("apples", "Apple cheeks", Both(canvas => canvas.Mist("M30,36 C32,26 46,24 54,30 C58,38 50,47 42,47 C35,47 30,43 30,36Z", First, 6, 0.46f))),
        ("lifted", "Lifted", Both(canvas => canvas.Mist("M34,42 C40,32 54,22 68,4 C72,12 66,28 56,38 C48,46 38,48 34,42Z", First, 5.4f, 0.44f))),
        ("sunkissed", "Sun-kissed", canvas =>
        {
            // Spans both cheeks and the nose by itself; Both would lay the half-clear colour down
            // twice.
            canvas.Mist("M-54,34 C-40,22 -18,26 0,20 C18,26 40,22 54,34 C44,44 20,36 0,33 C-20,36 -44,44 -54,34Z", First, 4.6f, 0.42f);
            canvas.Mist("M-4,30 C-2,26 2,26 4,30 C3,36 -3,36 -4,30Z", First, 2, 0.2f);
        }),
        ("doll", "Doll cheeks", Both(canvas => canvas.At(43, 40, 9.5f, 0, () => canvas.Mist("M-1,0 A1,1 0 1 1 1,0 A1,1 0 1 1 -1,0Z", First, 0.2f, 0.5f)))),
        ("hearts", "Heart cheeks", Both(canvas => canvas.At(43, 39, 9.6f, 0, () => canvas.Mist(Shapes.Heart, First, 0.09f, 0.55f)))),
        ("sculpted", "Sculpted", Both(canvas =>
        {
            canvas.Mist("M36,52 C48,48 62,38 72,26 C72,36 62,50 48,58Z", First, 4.6f, 0.34f);
            canvas.Mist("M34,27 C46,24 56,16 64,6 C64,16 54,28 40,32Z", Third, 3.2f, 0.36f);
        })),
    ];
}
