/*
 * Describes a bear in soft lumps and in functions that give the colour at a place. Parts is made
 * once, when the class is first used: a head, a torso, and arms and legs that are modelled on the
 * +x side and handed to Limb.Pair. The head passes one form both to its DollFace and to its part,
 * so that eyes and nose sit on the very surface that is meshed.
 */
using System.Numerics;
using Moxaris.ContentBuilder.Body;
using Moxaris.ContentBuilder.Wardrobe;

namespace Moxaris.ContentBuilder.Species.Dolls;

/// <summary>The bear that every doll begins as.</summary>
internal static class Bear
{
    private const float Gloss = 0.42f;

    private static readonly Vector3 fur = Palette.Of(0xC98A55), light = Palette.Of(0xF6DDB8), rose = Palette.Of(0xF2A7A0);

    public static DollPart[] Parts { get; } = [Head(), Torso(), .. Limb.Pair("arm", Arm()), .. Limb.Pair("leg", Leg())];

    private static DollPart Head()
    {
        // The right-hand ear, at +x; the other is made by turning the sign of x. Paint measures
        // the ear's inside from the same point, so moving it moves both.
        var ear = new Vector3(0.103f, 0.532f, -0.004f);
        Lump[] ears = [new(ear, new(0.043f, 0.043f, 0.024f)), new(ear * new Vector3(-1, 1, 1), new(0.043f, 0.043f, 0.024f))];
        var form = new SoftForm(0.009f,
            [new(new(0, 0.432f, 0), new(0.146f, 0.122f, 0.126f)), new(new(0, 0.404f, 0.008f), new(0.152f, 0.095f, 0.12f)),
                new(new(0, 0.395f, 0.112f), new(0.05f, 0.036f, 0.034f)), .. ears]);
        var face = new DollFace(form, new(0.064f, 0.436f), 0.0205f, new(0, 0.386f), 0x4A2B26);
        return new("head", form, Paint, Limb.Only("Head")) { Beads = face.Beads(), Moves = face.Moves() };

        Ink Paint(Vector3 place)
        {
            // Later layers cover earlier ones: fur, muzzle, inner ears, then the face's cheeks and
            // mouth. Height counts 1.35 times in the muzzle, which makes it wider than tall: 0.054
            // to the side, but 0.04 up. The limits on z keep the back of the head and of the ears
            // in fur.
            var ink = new Ink(fur, Gloss: Gloss);
            if (place.Z > 0.02f) ink = ink.Mix(light, Soft.Step(0.062f, 0.054f, (new Vector2(place.X, (place.Y - 0.395f) * 1.35f)).Length()));
            var inner = new Vector2(MathF.Abs(place.X) - ear.X, place.Y - ear.Y).Length();
            if (place.Z > 0.004f && place.Y > 0.5f) ink = ink.Mix(rose, Soft.Step(0.028f, 0.024f, inner));
            return face.Paint(place, ink, 0xF0837C);
        }
    }

    private static DollPart Torso()
    {
        // The last lump is a small ball at the back, centred at z = -0.1.
        var form = new SoftForm(0.012f,
            new(new(0, 0.212f, 0.002f), new(0.103f, 0.103f, 0.094f)), new(new(0, 0.285f, 0), new(0.078f, 0.075f, 0.07f)),
            new(new(0, 0.168f, -0.1f), new(0.026f)));
        return new("torso", form, Paint, Limb.Back);

        static Ink Paint(Vector3 place) => new Ink(fur, Gloss: Gloss)
            .Mix(light, place.Z > 0 ? Soft.Step(0.068f, 0.061f, new Vector2(place.X, (place.Y - 0.215f) * 0.86f).Length()) : 0);
    }

    private static (SoftForm, Func<Vector3, Ink>) Arm() => (
        new(0.008f, new Lump(new(0.07f, 0.285f, 0), new(0.2f, 0.285f, 0), new(0.033f), 1.2f)),
        static place => new Ink(fur, Gloss: Gloss).Mix(light, Soft.Step(0.213f, 0.218f, place.X)));

    /// <summary>
    /// The foot reaches forward to z = 0.02 + 0.058 = 0.078, so the change of colour at 0.062 to
    /// 0.067 leaves a light tip at the toes.
    /// </summary>
    private static (SoftForm, Func<Vector3, Ink>) Leg() => (
        new(0.008f, new Lump(new(0.055f, 0.15f, 0), new(0.058f, 0.045f, 0), new(0.045f)),
            new Lump(new(0.06f, 0.03f, 0.02f), new(0.045f, 0.032f, 0.058f))) { Stands = true },
        static place => new Ink(fur, Gloss: Gloss).Mix(light, Soft.Step(0.062f, 0.067f, place.Z)));
}
