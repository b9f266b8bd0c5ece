/*
 * Describes the rabbit as a head, a torso, and a pair each of arms and legs. Each part joins a
 * SoftForm of melting lumps to a function that gives the ink for a place on it, and Parts puts
 * them together once for the class. The limits in the painters are places in the same measure as
 * the lumps, so whoever moves a lump has to check its painter too.
 */
using System.Numerics;
using Moxaris.ContentBuilder.Body;
using Moxaris.ContentBuilder.Wardrobe;

namespace Moxaris.ContentBuilder.Species.Dolls;

/// <summary>A rabbit in a striped jumper.</summary>
internal static class Rabbit
{
    private const float Gloss = 0.38f;

    private static readonly Vector3 fur = Palette.Of(0xF3EDE6), rose = Palette.Of(0xF4B4B6), wool = Palette.Of(0x3F6FD8), white = Palette.Of(0xFBFAF6);

    public static DollPart[] Parts { get; } = [Head(), Torso(), .. Limb.Pair("arm", Arm()), .. Limb.Pair("leg", Leg())];

    private static DollPart Head()
    {
        var (root, tip) = (new Vector3(0.043f, 0.53f, -0.012f), new Vector3(0.078f, 0.675f, -0.03f));
        var ear = new Lump(root, tip, new(0.023f, 0.023f, 0.015f), 1.25f);
        var form = new SoftForm(0.009f, new Lump(new(0, 0.428f, 0), new(0.136f, 0.12f, 0.122f)), new Lump(new(0, 0.402f, 0.01f), new(0.144f, 0.09f, 0.116f)),
            new Lump(new(0.018f, 0.392f, 0.108f), new(0.028f, 0.024f, 0.024f)),
            new Lump(new(-0.018f, 0.392f, 0.108f), new(0.028f, 0.024f, 0.024f)), ear, ear.Mirrored);
        var face = new DollFace(form, new(0.062f, 0.432f), 0.02f, new(0, 0.384f), 0xE8828C);
        return new("head", form, Paint, Limb.Only("Head"))
        {
            Beads = face.Beads(),
            Moves = face.Moves(),
            Ears = new("jumperRabbit", [.. Enumerable.Range(0, 4).Select(i => Vector3.Lerp(root + new Vector3(0, 0.012f, 0), tip, i / 3f))]),
        };

        Ink Paint(Vector3 place)
        {
            var ink = new Ink(fur, Gloss: Gloss);
            // Keeps the rose to the front of the ears: the limit in Z is halfway between root and
            // tip, less 0.004, which is -0.025.
            if (place.Y > 0.545f && place.Z > (root.Z + tip.Z) / 2 - 0.004f)
            {
                // With a radius of 1 in Z, depth counts for next to nothing, so this is an outline
                // seen from the front. Taking X as positive lets one lump serve both ears.
                var inner = new Lump(root + new Vector3(0, 0.03f, 0), tip, new(0.0125f, 0.0125f, 1), 1.3f);
                ink = ink.Mix(rose, Soft.Step(0.002f, -0.002f, inner.DistanceTo(place with { X = MathF.Abs(place.X) })));
            }
            return face.Paint(place, ink, 0xF59A9E);
        }
    }

    private static DollPart Torso()
    {
        var form = new SoftForm(0.01f, new(new(0, 0.205f, 0), new(0.098f, 0.096f, 0.09f)), new(new(0, 0.283f, 0), new(0.078f, 0.075f, 0.07f)),
            // The hem, and a tail below it.
            new(new(0, 0.17f, 0), new(0.1f, 0.03f, 0.094f)), new(new(0, 0.142f, -0.098f), new(0.03f)));
        // The second test finds the tail, whose middle is at -0.098 in Z, while the hem's own lump
        // ends at -0.094.
        return new("torso", form, place => place.Y < 0.146f || place is { Z: < -0.096f, Y: < 0.175f } ? new(fur, Gloss: Gloss) : Knitted(place.Y), Limb.Back);
    }

    private static (SoftForm, Func<Vector3, Ink>) Arm() => (
        new(0.006f, new Lump(new(0.07f, 0.285f, 0), new(0.165f, 0.285f, 0), new(0.034f), 1.12f), new Lump(new(0.195f, 0.285f, 0), new(0.037f, 0.034f, 0.034f))),
        static place => place.X > 0.188f ? new(fur, Gloss: Gloss) : Knitted(place.X + 0.012f));

    /// <summary>
    /// The foot's lump reaches down to 0.028 - 0.03 = -0.002, and Stands flattens it at the ground.
    /// </summary>
    private static (SoftForm, Func<Vector3, Ink>) Leg() => (
        new(0.008f, new Lump(new(0.055f, 0.15f, 0), new(0.057f, 0.045f, 0), new(0.042f)),
            new Lump(new(0.059f, 0.028f, 0.026f), new(0.041f, 0.03f, 0.066f))) { Stands = true },
        static _ => new(fur, Gloss: Gloss));

    /// <summary>
    /// A pair of stripes takes 0.034: at 0.0085 the sine is 1 and gives wool, at 0.0255 it is -1
    /// and gives white.
    /// </summary>
    private static Ink Knitted(float along) => new Ink(white, Gloss: 0.2f).Mix(wool, Soft.Step(-0.12f, 0.12f, MathF.Sin(along * MathF.Tau / 0.034f)));
}
