/*
 * Puts a face on a doll's head in three ways that have to agree on where things are. Beads gives
 * solid eyes and a nose, Paint colours cheeks and mouth into the surface, and Moves tells how
 * places shift for a smile, a blink or a look. Heights and widths come from Eye and Mouth, and
 * Head.InFront supplies the depth for what sits on the surface. The painted mouth has no shape of
 * its own: it smiles because the surface under it moves.
 */
using System.Numerics;
using Moxaris.ContentBuilder.Body;
using Moxaris.ContentBuilder.Movement;
using Moxaris.ContentBuilder.Wardrobe;

namespace Moxaris.ContentBuilder.Species.Dolls;

/// <summary>Two shining eyes, a nose and a mouth, which do what people's faces do.</summary>
/// <param name="Eye">Where the right eye sits, seen from the front.</param>
/// <param name="Mouth">The middle of the mouth.</param>
internal sealed record DollFace(SoftForm Head, Vector2 Eye, float EyeSize, Vector2 Mouth, int NoseRgb)
{
    private const int EyeRgb = 0x241A24;

    private const float MouthWidth = 0.019f, MouthLine = 0.0021f;

    public Bead[] Beads()
    {
        var nose = Head.InFront(0, Mouth.Y + 0.026f);
        return
        [
            .. Eyeball(-1), .. Eyeball(1),
            new(nose, new(0.0165f, 0.0115f, 0.011f), NoseRgb, 0.7f),
            new(nose + new Vector3(0.004f, 0.0055f, 0.0075f), new(0.0045f, 0.0024f, 0.003f), 0xFFFFFF, 0.5f),
        ];
    }

    /// <summary>Draws the mouth and rosy cheeks.</summary>
    public Ink Paint(Vector3 place, Ink fur, int cheeks)
    {
        // What follows measures in x and y alone, so without this the face would show on the back
        // of the head too.
        if (place.Z < 0.02f) return fur;
        var cheek = new Vector2(MathF.Abs(place.X) - Eye.X - 0.036f, place.Y - Eye.Y + 0.034f);
        var ink = fur.Mix(Palette.Of(cheeks), 0.75f * Soft.Step(0.027f, 0.012f, (cheek / new Vector2(1.15f, 0.85f)).Length()));
        return ink.Mix(Palette.Of(0x5A3330), Soft.Step(MouthLine, MouthLine * 0.55f, MouthDistance(new(place.X, place.Y))));
    }

    public FaceMove[] Moves()
    {
        var moves = new List<FaceMove>
        {
            new("headOnly_geo_blendShape.mouthSmile", Smile, IsOfBeads: false),
        };
        foreach (var (name, side) in new[] { ("Left", -1), ("Right", 1) })
        {
            // Declared inside the loop, so that the functions made below each keep the eye of
            // their own side. Left is at -x.
            var eye = Head.InFront(Eye.X * side, Eye.Y);
            moves.Add(new("headOnly_geo_blendShape.eyeBlink" + name, place => IsOfEye(place, eye) ? Closed(place, eye) : place, IsOfBeads: true));
            foreach (var (look, way) in new[] { ("In", new Vector3(-side, 0, 0)), ("Out", new(side, 0, 0)), ("Up", Vector3.UnitY), ("Down", -Vector3.UnitY) })
                moves.Add(new($"headOnly_geo_blendShape.eyeLook{look}{name}", place => IsOfEye(place, eye) ? place + way * 0.005f : place, IsOfBeads: true));
        }
        return [.. moves];
    }

    private Bead[] Eyeball(int side)
    {
        var middle = Head.InFront(Eye.X * side, Eye.Y);
        // Sinks the ball into the head. Of its depth of 0.45 eye sizes, 0.33 stay in front of the
        // point on the surface.
        middle.Z -= EyeSize * 0.12f;
        var size = new Vector3(EyeSize, EyeSize * 1.18f, EyeSize * 0.45f);
        // The glints are not mirrored, so both eyes seem lit from the same side. They must poke
        // out of the dark ball: at (0.3, 0.4) its surface lies at 0.87 of the depth, and the
        // larger glint reaches 0.74 + 0.24 = 0.98.
        return
        [
            new(middle, size, EyeRgb, 0.92f),
            new(middle + size * new Vector3(0.3f, 0.4f, 0.74f), size * new Vector3(0.3f, 0.27f, 0.24f), 0xFFFFFF, 0.5f),
            new(middle + size * new Vector3(-0.34f, -0.38f, 0.74f), size * new Vector3(0.15f, 0.13f, 0.16f), 0xFFFFFF, 0.5f),
        ];
    }

    /// <summary>
    /// Takes in the ball, which is 1.18 eye sizes high, together with its glints, but must stay too
    /// small to reach the nose, which is made of beads as well.
    /// </summary>
    private bool IsOfEye(Vector3 place, Vector3 eye) => Vector2.Distance(new(place.X, place.Y), new(eye.X, eye.Y)) < EyeSize * 1.3f;

    /// <summary>A thin arc, as of somebody who is content. The glints go into the dark.</summary>
    private Vector3 Closed(Vector3 place, Vector3 eye)
    {
        // In eye sizes from the middle. Height shrinks to 0.11 of itself around a curve that is
        // lowest in the middle: at x = 0 the lids end up between -0.48 and -0.22, while the sides
        // at x = 1 rise to 0.07.
        var (x, y) = ((place.X - eye.X) / EyeSize, (place.Y - eye.Y) / EyeSize);
        return new(place.X, eye.Y + EyeSize * (0.42f * x * x - 0.35f + 0.11f * y), eye.Z + (place.Z - eye.Z) * 0.7f);
    }

    /// <summary>Two small arcs below the nose.</summary>
    private float MouthDistance(Vector2 place)
    {
        // Folding x lets one arc serve for both. It hangs from y = 0 at the middle and at the
        // corner, and is lowest halfway, at -0.0068. Beyond the corner, the distance to that point
        // rounds off the end. Just above the mouth, the distance to x = 0 adds the line up to the
        // nose.
        var (x, y) = (MathF.Abs(place.X), place.Y - Mouth.Y);
        if (x > MouthWidth) return Vector2.Distance(new(x, y), new(MouthWidth, 0));
        var arc = (x / MouthWidth - 0.5f) * 2;
        var line = MathF.Abs(y - (arc * arc - 1) * 0.0068f) * 0.8f;
        return y > 0 && y < 0.018f ? MathF.Min(line, x) : line;
    }

    private Vector3 Smile(Vector3 place)
    {
        // The pull is full at the corners of the mouth and fades to 0.37 at a distance of 0.012.
        // The middle gets about 0.06 of it, so the corners rise and the mouth bends.
        if (place.Z < 0.02f) return place;
        var corner = new Vector2(MathF.Abs(place.X) - MouthWidth * 1.05f, place.Y - Mouth.Y);
        var share = MathF.Exp(-corner.LengthSquared() / (0.012f * 0.012f));
        return place + new Vector3(MathF.Sign(place.X) * 0.0035f, 0.0065f, -0.001f) * share;
    }
}
