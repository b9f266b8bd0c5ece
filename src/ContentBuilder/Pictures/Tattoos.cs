/*
 * Paints tattoo motifs as vector shapes on an SKCanvas, in coordinates that run from about 0 to
 * 100, with 50 in the middle and y pointing down. A caller picks a name and its drawing method
 * from All; the methods keep no state between calls and share just the colour constants. Later
 * calls cover earlier ones, so their order is part of the picture: mostly colour first, then
 * details, then the Ink outline over the edges. Small motifs are drawn around a zero point and
 * placed by canvas.At, which scales pen widths along with the shape.
 */
using SkiaSharp;

namespace Moxaris.ContentBuilder.Pictures;

/// <summary>Designs that people wear on their skin: dark lines, soft dots for shade, few and quiet colours.</summary>
internal static class Tattoos
{
    /// <summary>
    /// Written as 0xRRGGBB with no alpha part; where a drawing call should let the skin show
    /// through, it takes the opacity as a last argument of its own.
    /// </summary>
    private const int Ink = 0x1C2636, Red = 0xB5353F, DeepRed = 0x7E1F2E, Rose = 0xD9707A, Green = 0x3F6B57, Gold = 0xD9A441, Blue = 0x3D6C93, Pale = 0xF1E4D6;

    /// <summary>Those that suit the most places come first.</summary>
    public static readonly (string Name, Action<SKCanvas> Draw)[] All =
    [
        ("rose", Rosebud), ("moth", Moth), ("snake", Snake), ("moon", Moon), ("lotus", Lotus), ("swallow", Swallow),
        ("heart", BurningHeart), ("branch", Branch), ("peaks", Peaks), ("sun", Sun), ("wave", Wave), ("flourish", Flourish),
    ];

    private static void Rosebud(SKCanvas canvas)
    {
        // The leaves come before the petals, so the outermost ring hides where they meet in the
        // middle.
        foreach (var (turn, size) in ((float, float)[])[(112, 45), (-118, 45), (164, 47), (-48, 42)])
            canvas.At(50, 46, size, turn, () =>
            {
                canvas.Fill(Shapes.Leaf, Green);
                canvas.Line(Shapes.Leaf, Ink, 0.045f);
                canvas.Line("M0,-.45 L0,-.93 M0,-.6 L-.13,-.7 M0,-.6 L.13,-.7 M0,-.74 L-.1,-.83 M0,-.74 L.1,-.83", Ink, 0.03f);
            });
        // Rings go from large to small, since each one covers the inner ends of the petals before
        // it. Five petals stand 72 degrees apart, so the 36 degrees of the second ring put its
        // petals over the gaps of the first. The colours get lighter towards the middle.
        Ring(5, 0, 29, 0xA42E3A);
        Ring(5, 36, 23.5f, 0xB5353F);
        Ring(4, 10, 18, 0xC4464E);
        Ring(3, 40, 12.5f, 0xD0585E);
        canvas.Dot(50, 46, 6, Rose);
        canvas.Ring(50, 46, 6, Ink, 1.5f);
        canvas.Line("M46.6,47.6 C46.4,43.4 52.4,42.6 53.2,46 C53.8,49 49.4,49.8 49.4,46.8", Ink, 1.4f);

        void Ring(int count, float turn, float size, int color)
        {
            for (var i = 0; i < count; i++)
                canvas.At(50, 46, size, turn + i * 360f / count, () =>
                {
                    const string petal = "M-.02,0 C-.5,-.1 -.86,-.52 -.6,-.86 C-.4,-1.08 -.16,-.96 0,-1.02 C.2,-.96 .46,-1.1 .64,-.84 C.86,-.5 .5,-.1 .02,0Z";
                    canvas.Fill(petal, color);
                    canvas.Line("M-.5,-.74 C-.3,-.9 .3,-.9 .52,-.72", DeepRed, 0.05f, 0.7f);
                    // Dividing by the size undoes the scaling of At: 1.5 / 29 is about 0.052, and
                    // 29 times that is 1.5 again, so the outline is equally thick in all rings.
                    // The crease above has a fixed 0.05 instead and gets finer with the petal,
                    // from 1.45 down to about 0.63.
                    canvas.Line(petal, Ink, 1.5f / size);
                });
        }
    }

    /// <summary>
    /// Just the left half is written down; Mirrored repeats it on the other side of x = 50. Shapes
    /// that belong to both halves must therefore end on that line.
    /// </summary>
    private static void Moth(SKCanvas canvas) => canvas.Mirrored(50, () =>
    {
        const string upper = "M49,36 C44,24 26,10 6,13 C3,14 5,19 9,25 C14,34 18,46 32,49 C40,50 47,46 49,42Z";
        const string lower = "M48,44 C40,48 28,50 25,57 C22,65 30,71 31,78 C32,85 26,90 27,95 C33,93 38,86 39,78 C40,70 47,62 49,54Z";
        canvas.Fill(lower, 0xC9D8C4, 0.9f);
        // The upper wing goes over the lower one, and both get their veins before their outlines,
        // so that the outlines cover the ends of the veins.
        canvas.Fill(upper, 0xD9E3CF, 0.9f);
        canvas.Line("M10,17 C24,16 38,28 47,38 M14,24 C22,38 34,45 46,43 M30,56 C36,54 43,51 47,48 M34,76 C34,68 42,60 47,53", Ink, 0.8f, 0.75f);
        canvas.Line(lower, Ink, 1.7f);
        canvas.Line(upper, Ink, 1.9f);
        canvas.Line("M6,13 C24,12 40,24 49,36", DeepRed, 2.6f);
        canvas.Dot(28, 31, 4.2f, Gold);
        canvas.Dot(28.8f, 31, 2, Ink);
        canvas.Ring(28, 31, 4.2f, Ink, 1.2f);
        canvas.Dot(35, 60, 2.8f, Gold);
        canvas.Ring(35, 60, 2.8f, Ink, 1);
        foreach (var (place, _) in Shapes.Along("M11,20 C17,33 22,44 33,46", 9)) canvas.Dot(place.X + 2.5f, place.Y - 1, 0.75f, Ink);
        canvas.Line("M49,29 C46,22 42,19 37,18", Ink, 1.3f);
        // The barbs follow the feeler drawn just above, so both path strings must stay the same.
        // They start a quarter of the way along, which leaves the part near the head bare.
        foreach (var (place, turn) in Shapes.Along("M49,29 C46,22 42,19 37,18", 8, 0.25f))
            canvas.At(place.X, place.Y, 1, turn, () => canvas.Line("M0,0 L-2,-1.8 M0,0 L2,-1.8", Ink, 0.7f));
        // Half a body: the path starts and ends at x = 50 and closes along that line, so it joins
        // its mirror image without a gap.
        canvas.Fill("M50,28 C46,29 46,34 47,37 C45,44 46,54 50,62Z", Ink);
    });

    private static void Snake(SKCanvas canvas)
    {
        const string way = "M71,12 C46,4 22,16 28,33 C34,49 74,42 75,60 C76,76 44,74 38,66 C32,58 42,52 50,57 C62,66 58,88 22,92";
        // Thickness from the neck, along = 0, to the tip of the tail, along = 1. It starts at 9.2
        // * 0.62 + 0.4 = 6.1, swells until the first factor reaches 1 at about 0.13, where it is
        // near 8.9, and then thins out to 0.4. Above 1 the power would have a negative base and
        // give NaN.
        static float Width(float along) => 9.2f * MathF.Min(1, 0.62f + along * 3) * MathF.Pow(1 - along, 0.55f) + 0.4f;
        using var body = Shapes.Sweep(way, Width, 160);
        // It uses the same way and 42 percent of the same width, so the lighter strip stays inside
        // the body wherever that swells or thins.
        using var belly = Shapes.Sweep(way, along => Width(along) * 0.42f, 160);
        canvas.Fill(body, Green);
        canvas.Fill(belly, 0x8FB08E);
        // The scales stop at 93 percent of the way, before the tail gets too thin to hold them.
        foreach (var (place, turn) in Shapes.Along(way, 44, 0.05f, 0.93f))
            canvas.At(place.X, place.Y, 1, turn, () => canvas.Fill("M0,-1.7 L1.3,0 L0,1.7 L-1.3,0Z", Ink));
        canvas.Line(body, Ink, 1.5f);
        // The head is drawn pointing up around its own zero point, then turned to lie over the
        // start of the way near (71, 12). Move both together.
        canvas.At(73, 13, 1, 104, () =>
        {
            canvas.Line("M0,-13 L0,-19 M0,-19 L-2.4,-22 M0,-19 L2.4,-22", Red, 1.2f);
            canvas.Fill("M-3.6,2 C-7,-2 -6,-8 -3.4,-11 C-1.6,-13.4 1.6,-13.4 3.4,-11 C6,-8 7,-2 3.6,2Z", Green);
            // The same curve as the fill but without the closing Z, so no line cuts the head off
            // from the neck.
            canvas.Line("M-3.6,2 C-7,-2 -6,-8 -3.4,-11 C-1.6,-13.4 1.6,-13.4 3.4,-11 C6,-8 7,-2 3.6,2", Ink, 1.5f);
            canvas.Dot(-3, -6.4f, 1.1f, Gold);
            canvas.Dot(3, -6.4f, 1.1f, Gold);
            canvas.Line("M0,-2 L0,-5 M-1.6,-1 L-1.6,-3 M1.6,-1 L1.6,-3", Ink, 0.8f);
        });
    }

    private static void Moon(SKCanvas canvas)
    {
        canvas.At(47, 42, 33, 0, () =>
        {
            // The dots fill whole circles, and the clip keeps those within the crescent. The
            // outline follows outside of the clip, which would otherwise cut away the outer half
            // of its width.
            canvas.Inside(Shapes.Moon, () =>
            {
                // Dots grow denser towards the outer edge.
                for (var ring = 0; ring < 7; ring++)
                    for (var i = 0; i < 70 - ring * 5; i++)
                    {
                        // Ring 0 has 70 dots at radius 0.96, ring 6 has 40 smaller ones at 0.588.
                        // Odd rings are turned by half a step, so that their dots do not line up
                        // with those of the rings beside them.
                        var (sin, cos) = MathF.SinCos((i + ring % 2 * 0.5f) * MathF.Tau / (70 - ring * 5));
                        canvas.Dot(sin * (0.96f - ring * 0.062f), cos * (0.96f - ring * 0.062f), 0.021f - ring * 0.0021f, Ink);
                    }
            });
            canvas.Line(Shapes.Moon, Ink, 0.05f);
        });
        // The threads start on the lower edge of the moon's circle, which has its middle at (47,
        // 42) and radius 33: straight below that is 42 + 33 = 75, and 14 to either side it is 42 +
        // 29.9, or about 72.
        foreach (var (x, length, size) in ((float, float, float)[])[(33, 87, 3.6f), (47, 92, 5), (61, 85, 3.6f)])
        {
            canvas.Line($"M{x},{(x == 47 ? 75 : 72)} L{x},{length - size}", Ink, 0.9f);
            canvas.At(x, length, size, 0, () => canvas.Fill(Shapes.Sparkle, Gold));
            canvas.At(x, length, size, 0, () => canvas.Line(Shapes.Sparkle, Ink, 0.9f / size));
        }
        foreach (var (x, y, size) in ((float, float, float)[])[(63, 28, 6), (76, 17, 3.2f), (50, 37, 2.6f), (84, 32, 2.2f)])
            canvas.At(x, y, size, 0, () => canvas.Fill(Shapes.Sparkle, Ink));
    }

    private static void Lotus(SKCanvas canvas)
    {
        // From the back to the front: the outermost pair first and the single upright petal last,
        // each paler than the one before and lying over it.
        Petal(46, 0.34f, 84, 0xC98A9A);
        Petal(44, 0.34f, 62, 0xCF93A2);
        Petal(44, 0.36f, 40, 0xD8A1AD);
        Petal(45, 0.38f, 20, 0xE2B4BC);
        Petal(46, 0.42f, 0, 0xECC9CD);
        canvas.Mirrored(50, () =>
        {
            canvas.Line("M50,64 C42,70 26,70 12,62 C8,60 8,55 12,55 C15,55 16,59 13,60", Ink, 1.3f);
            canvas.Line("M50,72 C44,78 34,78 27,74", Ink, 1.1f);
            foreach (var (place, _) in Shapes.Along("M17,69 C26,75 30,79 36,82", 5)) canvas.Dot(place.X, place.Y, 0.9f, Ink);
        });
        canvas.At(50, 80, 5, 0, () => canvas.Fill("M0,-1.1 L.7,0 L0,1.1 L-.7,0Z", Ink));
        canvas.Dot(50, 89, 1.5f, Ink);
        canvas.Dot(50, 94, 1, Ink);
        canvas.Dot(50, 10, 1.3f, Ink);
        canvas.Dot(50, 5.5f, 0.9f, Ink);

        void Petal(float length, float width, float turn, int color)
        {
            // An upright petal is its own mirror image, so it is drawn once; the others get one
            // copy on each side.
            foreach (var side in turn == 0 ? (int[])[1] : [-1, 1])
                canvas.At(50, 62, length, turn * side, () =>
                {
                    // The format must be invariant: in a culture with decimal commas, 0.34 would
                    // become 0,34 and be read as two numbers of the path.
                    var shape = FormattableString.Invariant($"M0,0 C{-width},-.2 {-width},-.66 0,-1 C{width},-.66 {width},-.2 0,0Z");
                    canvas.Fill(shape, color);
                    canvas.Line("M0,-.2 L0,-.74 M-.07,-.3 C-.1,-.45 -.08,-.55 -.05,-.62 M.07,-.3 C.1,-.45 .08,-.55 .05,-.62", DeepRed, 0.018f, 0.75f);
                    canvas.Line(shape, Ink, 0.036f);
                });
        }
    }

    private static void Swallow(SKCanvas canvas)
    {
        // The far wing, the tail, the body, then the near wing.
        canvas.Fill("M42,40 C50,24 68,10 93,7 C88,14 84,19 80,24 C83,24 84,25 82,28 C76,37 66,46 54,52Z", Blue);
        canvas.Line("M54,38 C62,27 72,19 84,14 M59,43 C67,35 75,29 81,25", Ink, 1);
        // Left open where the wing joins the back. The body painted next covers that edge of the
        // fill.
        canvas.Line("M42,40 C50,24 68,10 93,7 C88,14 84,19 80,24 C83,24 84,25 82,28 C76,37 66,46 54,52", Ink, 1.7f);
        canvas.Fill("M62,58 C74,64 84,74 93,90 C82,84 74,79 68,73 C72,82 73,88 72,95 C66,84 59,74 52,66Z", Ink);
        canvas.Fill("M8,40 L17,36 C21,29 31,28 37,33 C48,40 60,50 66,62 C56,70 40,66 30,56 C24,50 20,45 17,41Z", Blue);
        canvas.Fill("M18,41 C22,44 30,44 34,48 C42,56 50,62 62,63 C50,69 38,65 30,56 C24,50 20,45 18,41Z", Pale);
        canvas.Fill("M17,40 C18,36 23,35 27,38 C30,41 29,45 26,46 C22,46 19,43 17,40Z", Red);
        // The outline waits until the pale belly and the red throat are in, as it hides their
        // edges. The near wing then covers part of it.
        canvas.Line("M8,40 L17,36 C21,29 31,28 37,33 C48,40 60,50 66,62 C56,70 40,66 30,56 C24,50 20,45 17,41Z", Ink, 1.8f);
        canvas.Dot(25, 34.5f, 1.4f, Ink);
        canvas.Fill("M36,38 C28,48 22,66 27,92 C32,86 36,80 39,75 C41,78 43,78 44,74 C50,66 54,56 53,46 C48,40 42,37 36,38Z", Blue);
        canvas.Line("M32,82 C32,68 36,56 41,47 M39,74 C39,64 42,56 46,48 M45,71 C46,62 48,56 50,50", Ink, 1);
        canvas.Line("M36,38 C28,48 22,66 27,92 C32,86 36,80 39,75 C41,78 43,78 44,74 C50,66 54,56 53,46 C48,40 42,37 36,38Z", Ink, 1.8f);
    }

    private static void BurningHeart(SKCanvas canvas)
    {
        for (var i = 0; i < 28; i++)
        {
            // These five rays would stand within 26 degrees of the top, where the flame is. At 360
            // / 28 = 12.9 degrees a step, the first ones drawn on either side are 3 and 25, at
            // 38.6 degrees.
            if (i is 0 or 1 or 27 or 26 or 2) continue;
            var isLong = i % 2 == 0;
            canvas.At(50, 60, 1, i * 360f / 28, () => canvas.Line(isLong ? "M0,-34 L0,-41" : "M0,-34 L0,-37.5", isLong ? Gold : Ink, isLong ? 1.7f : 1.1f));
        }
        const string flame = "M36,40 C30,28 40,24 38,14 C45,18 46,23 46,27 C48,20 47,12 52,4 C54,12 60,16 58,26 C61,23 61,20 61,17 C68,25 68,32 63,41Z";
        // The flame comes before the heart, which then covers its foot.
        canvas.Fill(flame, Gold);
        canvas.Fill("M42,40 C39,33 45,30 45,24 C50,28 49,20 52,15 C54,22 57,26 55,32 C58,31 58,29 59,28 C62,33 60,37 58,41Z", Red);
        canvas.Line(flame, Ink, 1.6f);
        canvas.At(50, 60, 27, 0, () =>
        {
            canvas.Fill(Shapes.Heart, Red);
            // The shade reaches out to 1.2, past the edge of the heart, and the clip trims it to
            // the outline.
            canvas.Inside(Shapes.Heart, () =>
            {
                canvas.Fill("M-.2,1 C.5,.6 .95,.1 .9,-.7 L1.2,-.6 L1.2,1.2Z", DeepRed, 0.75f);
                canvas.Fill("M-.76,-.3 C-.76,-.56 -.56,-.68 -.4,-.66 C-.6,-.56 -.66,-.4 -.64,-.2 C-.66,-.12 -.76,-.14 -.76,-.3Z", Rose);
            });
            canvas.Line(Shapes.Heart, Ink, 0.075f);
        });
        canvas.Line("M27,62 C38,70 62,70 73,60 M29,66.5 C40,74 60,74 71,64.5", Ink, 1.2f);
        // The crossed strokes sit on a curve between the two lines of the band above; if the band
        // moves, this path must move with it.
        foreach (var (place, turn) in Shapes.Along("M28,64 C39,72 61,72 72,62", 6, 0.08f, 0.92f))
            canvas.At(place.X, place.Y, 1, turn - 90, () => canvas.Line("M-1,-3.8 L1,3.8 M1.4,-3.6 L-1.2,3.6", Green, 1.3f));
    }

    private static void Branch(SKCanvas canvas)
    {
        const string stem = "M40,97 C46,76 42,56 52,36 C56,27 60,20 62,14";
        canvas.Line(stem, Ink, 1.5f);
        foreach (var (i, (place, turn)) in Shapes.Along(stem, 17, 0.14f, 0.94f).Index())
        {
            // The leaves shrink towards the tip, from 20 to 20 - 16 * 0.72 = 8.48 for the last of
            // the 17. The pen widths below are divided by this size, so it must stay above zero,
            // which holds up to i = 27.
            var size = 20 - i * 0.72f;
            // Even leaves lean 52 degrees to one side of the stem and odd ones to the other.
            canvas.At(place.X, place.Y, size, turn + (i % 2 == 0 ? -52 : 52), () =>
            {
                canvas.Fill(Shapes.Leaf, i % 3 == 0 ? 0x5E8C74 : Green, 0.92f);
                canvas.Line("M0,0 L0,-.82", Ink, 0.7f / size);
                canvas.Line(Shapes.Leaf, Ink, 1.1f / size);
            });
        }
        // A last dark leaf closes the stem; its place is the end point of the stem path.
        canvas.At(62, 14, 10, 14, () => canvas.Fill(Shapes.Leaf, Ink));
        foreach (var (x, y) in ((float, float)[])[(26, 44), (74, 58), (30, 22), (70, 84)])
        {
            canvas.Dot(x, y, 1.5f, Red);
            canvas.Dot(x + 3, y - 3.4f, 1, Red);
        }
    }

    private static void Peaks(SKCanvas canvas)
    {
        // An arc that ends exactly where it starts is not drawn at all, so this one stops 0.1
        // short and Z closes the circle. Its middle is (50, 50) and its radius 44.
        using var frame = Shapes.Parse("M50,6 A44,44 0 1 1 49.9,6Z");
        canvas.Inside(frame, () =>
        {
            canvas.Dot(64, 32, 11, Gold);
            canvas.Line("M8,31 L44,31 M14,25 L36,25 M78,44 L92,44 M74,22 L88,22", Ink, 0.9f, 0.7f);
            canvas.Fill("M-2,78 L24,42 L33,54 L52,22 L72,54 L79,46 L104,78 L104,100 L-2,100Z", Pale, 0.9f);
            canvas.Fill("M52,22 L72,54 L79,46 L104,78 L60,78 L66,64 L58,56 L62,44 L52,36Z", 0x52657E);
            canvas.Fill("M24,42 L33,54 L42,72 L30,72 L32,62 L25,56Z", 0x52657E);
            canvas.Line("M-2,78 L24,42 L33,54 L52,22 L72,54 L79,46 L104,78", Ink, 1.7f);
            canvas.Fill("M0,76 C20,70 40,78 60,74 C76,71 90,74 100,72 L100,100 L0,100Z", Ink);
            for (var i = 0; i < 13; i++)
            {
                // Gives uneven heights without chance: for i = 0, 1, 2 the remainder is 3, 1, 6
                // and the height 11.5, 9.2, 15. It stays within 8 to 15 and repeats after seven
                // trees.
                var height = 8 + 7 * ((i * 5 + 3) % 7) / 6f;
                canvas.At(7 + i * 7.2f, 78, height, 0,
                    () => canvas.Fill("M0,-1.3 L.24,-.82 L.13,-.84 L.36,-.36 L.2,-.4 L.46,.1 L-.46,.1 L-.2,-.4 L-.36,-.36 L-.13,-.84 L-.24,-.82Z", Ink));
            }
            canvas.Line("M22,86 L54,86 M36,90 L74,90 M60,84 L82,84", Pale, 0.9f, 0.8f);
        });
        canvas.Line(frame, Ink, 1.9f);
        // At radius 47.4 this ring lies outside of the frame, so it must be drawn after the clip
        // has ended.
        canvas.Ring(50, 50, 47.4f, Ink, 0.8f);
    }

    private static void Sun(SKCanvas canvas)
    {
        // Flames and spikes take turns. They begin 24 from the middle, just clear of the disc,
        // whose outline reaches 22.5 + 0.95.
        for (var i = 0; i < 16; i++)
            canvas.At(50, 50, 1, i * 22.5f, () =>
            {
                if (i % 2 == 0)
                {
                    canvas.Fill("M-5,-24 C-4,-32 4,-36 0,-46 C8,-38 3,-32 5,-24Z", Gold);
                    canvas.Line("M-5,-24 C-4,-32 4,-36 0,-46 C8,-38 3,-32 5,-24", Ink, 1.4f);
                }
                else
                {
                    canvas.Fill("M-3.4,-24 L0,-39 L3.4,-24Z", Ink);
                    canvas.Dot(0, -43.5f, 1, Ink);
                }
            });
        canvas.Dot(50, 50, 22.5f, 0xF0CB7E);
        canvas.Ring(50, 50, 22.5f, Ink, 1.9f);
        canvas.Ring(50, 50, 19.4f, Ink, 0.7f);
        canvas.Mirrored(50, () =>
        {
            canvas.Line("M36,45.5 C39,42.4 43.4,42.6 46,46 C43,48.6 39,48.6 36,45.5", Ink, 1.2f);
            canvas.Dot(41.4f, 45.6f, 1.6f, Ink);
            canvas.Line("M35.4,41.2 C39,37.6 43.6,38 47.2,41 L47.6,52", Ink, 1.2f);
            canvas.Dot(37.6f, 54, 2.6f, Red, 0.45f);
            // The side of the nose goes on from the end of the brow line at (47.6, 52) and ends at
            // x = 50, where it meets its mirror image. The mouth spans both halves and so comes
            // after Mirrored.
            canvas.Line("M47.6,52 C47,54 48.4,55 50,55", Ink, 1.2f);
        });
        canvas.Fill("M44,59.6 C46.4,57.8 48.6,58 50,59 C51.4,58 53.6,57.8 56,59.6 C53.6,63.4 46.4,63.4 44,59.6Z", Red);
        canvas.Line("M43.2,59.5 C47,60.6 53,60.6 56.8,59.5", Ink, 1);
    }

    private static void Wave(SKCanvas canvas)
    {
        using var frame = Shapes.Parse("M50,6 A44,44 0 1 1 49.9,6Z");
        canvas.Inside(frame, () =>
        {
            canvas.Dot(66, 30, 12, Red);
            const string swell = "M-2,70 C8,46 26,22 52,24 C66,25 76,34 74,46 C70,38 62,36 56,40 C48,45 52,56 62,60 C74,65 90,62 104,54 L104,104 L-2,104Z";
            canvas.Fill(swell, Blue);
            canvas.Line("M6,74 C16,50 30,32 50,31 M14,80 C22,60 30,46 44,39 M24,84 C28,70 34,60 44,54 M38,88 C42,78 48,72 56,68", Pale, 1.7f);
            canvas.Line(swell, Ink, 1.9f);
            // The crest goes over the outline of the swell, and the foam balls below hide its
            // front edge in turn.
            canvas.Fill("M28,33 C50,16 80,28 74,48 C66,36 50,30 28,33Z", Pale);
            canvas.Line("M28,33 C48,30 64,34 73,45", Ink, 1.2f);
            // Foam hangs from the crest.
            foreach (var (place, _) in Shapes.Along("M58,25.5 C70,28 77,36 74,48", 7))
            {
                canvas.Dot(place.X, place.Y, 3.6f, Pale);
                canvas.Ring(place.X, place.Y, 3.6f, Ink, 1.1f);
            }
            foreach (var (x, y, size) in ((float, float, float)[])[(80, 38, 1.6f), (84, 46, 1.1f), (79, 51, 1.3f), (70, 52, 1.1f)]) canvas.Dot(x, y, size, Ink);
            // Rows of overlapping scales, 16 apart with radius 9. Each row lies 8 lower and, if
            // odd, 8 to the side; its pale discs cover the lower part of the row above, so just
            // arches remain. Starting at i = -1 fills the left edge, and the clip cuts off what
            // sticks out.
            for (var row = 0; row < 3; row++)
                for (var i = -1; i < 8; i++)
                {
                    var (x, y) = (i * 16f + row % 2 * 8, 82f + row * 8);
                    canvas.Dot(x, y, 9, Pale);
                    foreach (var radius in (float[])[9, 6, 3]) canvas.Ring(x, y, radius, Ink, 1.2f);
                }
        });
        canvas.Line(frame, Ink, 2);
    }

    private static void Flourish(SKCanvas canvas) => canvas.Mirrored(50, () =>
    {
        Stroke("M49,58 C38,72 16,66 3,38", 8);
        Stroke("M27,63 C16,50 20,34 33,27", 6);
        Stroke("M49,50 C44,34 30,34 27,46 C26,52 32,55 36,51", 6);
        Stroke("M50,48 C50,36 46,26 38,16", 5.4f);
        Stroke("M49,64 C42,78 28,80 16,72", 5.4f);
        Stroke("M50,70 C48,78 43,84 36,88", 4.4f);
        canvas.Fill("M50,22 C49,34 47,40 46.6,52 C46.6,66 49,78 50,95Z", Ink);
        canvas.Dot(11, 36, 1.4f, Ink);
        canvas.Dot(9, 30, 1, Ink);

        void Stroke(string way, float width)
        {
            // Thin at both ends and thickest about 43 percent along, where the sine reaches 1: a
            // width of 8 gives 8.2 there and 0.2 at the start. The added 0.2 keeps the ends from
            // vanishing.
            using var shape = Shapes.Sweep(way, along => width * MathF.Sin(MathF.PI * MathF.Pow(along, 0.8f) * 0.99f) + 0.2f);
            canvas.Fill(shape, Ink);
        }
    });
}
