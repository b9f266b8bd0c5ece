using System.Numerics;
using Moxaris.ContentBuilder.Body;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;

namespace Moxaris.ContentBuilder.Surfaces;

/// <summary>
/// Paints what all skins share: warmer and cooler zones, lips, lids. The colours multiply the skin's own tone.
/// </summary>
public static class SkinPainter
{
    private const int Size = 2048;

    private static readonly Vector3 warm = new(1.0f, 0.80f, 0.76f), lip = new(0.92f, 0.69f, 0.70f),
        fold = new(0.62f, 0.42f, 0.42f), nails = new(1.0f, 0.90f, 0.90f), shade = new(0.82f, 0.70f, 0.67f);

    /// <summary>Reddish places: middle (the left side mirrors it), reach, strength.</summary>
    private static readonly (Vector3 Place, Vector3 Reach, float Strength)[] warmPlaces =
    [
        (new(0.048f, 1.583f, 0.13f), new(0.024f, 0.018f, 0.06f), 0.6f), // cheeks
        (new(0, 1.590f, 0.18f), new(0.018f, 0.014f, 0.03f), 0.4f),        // tip of the nose
        (new(0, 1.520f, 0.15f), new(0.018f, 0.012f, 0.03f), 0.3f),        // chin
        (new(0.094f, 1.60f, 0.02f), new(0.014f, 0.035f, 0.04f), 0.8f),    // ears
        (new(0.435f, 1.385f, -0.03f), new(0.035f, 0.03f, 0.03f), 0.5f),   // elbows
        (new(0.775f, 1.40f, 0.01f), new(0.016f, 0.012f, 0.05f), 0.55f),   // knuckles
        (new(0.82f, 1.40f, 0.01f), new(0.010f, 0.012f, 0.05f), 0.45f),
        (new(0.85f, 1.385f, 0.01f), new(0.018f, 0.03f, 0.06f), 0.5f),     // finger tips
        (new(0.10f, 0.50f, 0.06f), new(0.04f, 0.045f, 0.04f), 0.45f),     // knees
        (new(0.11f, 0.01f, 0.17f), new(0.06f, 0.03f, 0.05f), 0.5f),       // toes
        (new(0.105f, 0.03f, -0.06f), new(0.04f, 0.04f, 0.04f), 0.5f),     // heels
    ];

    public static (Texture Detail, Texture Gloss, Texture Translucency) Paint(BodyMesh body)
    {
        var map = SurfaceMap.Draw(Size, body.Part("headOnly_geo").Mesh, body.Part("body_geo").Mesh);
        Vector3 Place(int x, int y) => map.Positions[y * 2 * Size + x * 2];
        Vector3 Normal(int x, int y) => map.Normals[y * 2 * Size + x * 2];
        return (
            TexturePainter.Paint("skin_detail", Size, Size,
                (x, y) => map.IsUsed[y * Size + x] ? ColorAt(map.Positions[y * Size + x], map.Normals[y * Size + x]) : Color.White),
            TexturePainter.Paint("skin_gloss", Size / 2, Size / 2, (x, y) => new(0, 0, 0, GlossAt(Place(x, y), Normal(x, y))), isLinear: true),
            TexturePainter.Paint("skin_translucency", Size / 2, Size / 2,
                (x, y) => ThinnessAt(Place(x, y)) is var thin ? new(thin, thin, thin) : default, isLinear: true));
    }

    private static Color ColorAt(Vector3 place, Vector3 normal)
    {
        var side = place with { X = MathF.Abs(place.X) };
        var tone = Vector3.One;
        foreach (var (middle, reach, strength) in warmPlaces)
        {
            var distance = (side - middle) / reach;
            tone = Vector3.Lerp(tone, tone * warm, strength * MathF.Exp(-distance.LengthSquared()));
        }
        tone = Vector3.Lerp(tone, tone * shade, 0.25f * JawShare(side));
        // Skin is never quite even.
        tone *= 0.985f + 0.03f * Noise.Layered(place * 55, 3);
        tone = Vector3.Lerp(tone, lip * (0.96f + 0.06f * Noise.At(place * new Vector3(900, 120, 120))), LipShare(side));
        tone = Vector3.Lerp(tone, tone * fold, SmileShare(side));
        var nostril = new Vector2(side.X - 0.0082f, side.Y - 1.5805f) / new Vector2(0.0040f, 0.0038f);
        var below = Soft.Step(0.146f, 0.152f, side.Z) * Soft.Step(0.176f, 0.170f, side.Z) * Soft.Step(0.4f, 0, normal.Y);
        tone *= Vector3.One - new Vector3(0.25f, 0.38f, 0.38f) * below * MathF.Exp(-MathF.Pow(nostril.LengthSquared(), 2));
        // The edges of the lids, from which the lashes grow.
        tone *= 1 - LidShare(side);
        var nail = FromNail(place, normal);
        tone = Vector3.Lerp(tone, nails, Soft.Step(1.05f, 0.9f, nail));
        tone = Vector3.Lerp(tone, tone * fold, 0.35f * MathF.Exp(-MathF.Pow((nail - 1.05f) / 0.13f, 2)));
        return new(tone.X, tone.Y, tone.Z);
    }

    private static float GlossAt(Vector3 place, Vector3 normal)
    {
        var side = place with { X = MathF.Abs(place.X) };
        if (FromNail(place, normal) < 1) return 1;
        return Math.Min(1, 0.76f + 0.08f * Near(side, 0, 1.60f, 0.17f, 0.03f) + 0.12f * Near(side, 0.058f, 1.603f, 0.12f, 0.02f)
            + 0.16f * LipShare(side) - 0.5f * SmileShare(side) - 0.7f * JawShare(side with { Y = side.Y - 0.010f }));
    }

    private static float ThinnessAt(Vector3 place)
    {
        var side = place with { X = MathF.Abs(place.X) };
        return Math.Min(1,
            0.4f + Near(side, 0.094f, 1.60f, 0.02f, 0.045f) + Near(side, 0, 1.585f, 0.18f, 0.018f) + 0.6f * Near(side, 0.84f, 1.385f, 0.01f, 0.06f));
    }

    /// <summary>0 in the middle of the nearest nail, 1 at its edge.</summary>
    private static float FromNail(Vector3 place, Vector3 normal)
    {
        var isHand = MathF.Abs(place.X) > 0.75f;
        if (!isHand && place.Y > 0.03f) return float.MaxValue;
        var (side, up) = place.X < 0 ? (place with { X = -place.X }, normal with { X = -normal.X }) : (place, normal);
        return Nail.All.Min(nail => nail.From(side, up));
    }

    private static float Near(Vector3 place, float x, float y, float z, float reach) =>
        MathF.Exp(-(place - new Vector3(x, y, z)).LengthSquared() / (reach * reach));

    /// <summary>Below chin and jaw, where little light arrives: it sets the face off from the neck.</summary>
    private static float JawShare(Vector3 side)
    {
        var edge = 1.500f + 0.6f * (0.132f - side.Z);
        return Soft.Step(edge + 0.004f, edge - 0.012f, side.Y) * Soft.Step(1.435f, 1.485f, side.Y) * Soft.Step(-0.02f, 0.04f, side.Z);
    }

    /// <summary>1 on the lips, with a soft border.</summary>
    private static float LipShare(Vector3 side)
    {
        if (side.Z < 0.13f || side.Y is < 1.52f or > 1.565f || side.X > 0.03f) return 0;
        var seen = new Vector2(side.X, side.Y);
        return Math.Clamp((Head.InsideLips(seen) + 0.0016f) / 0.0036f, 0, 1) * Soft.Step(-0.003f, 0.004f, Vector2.Distance(seen, Head.MouthCorner));
    }

    /// <summary>The line between the lips and the dimple at its end: what shows from afar that somebody smiles.</summary>
    private static float SmileShare(Vector3 side)
    {
        if (side.Z < 0.12f || side.Y is < 1.53f or > 1.57f || side.X > 0.04f) return 0;
        var seen = new Vector2(side.X, side.Y);
        // Most of it lies on the lower lip: on the upper one it would look like a gap before open teeth.
        var line = float.Lerp(0.9f, 0.3f, Soft.Step(-0.0003f, 0.0003f, seen.Y - Head.MouthHeight(seen.X)))
            * MathF.Exp(-MathF.Pow(Head.FromMouthLine(seen) / 0.0016f, 2));
        var dimple = (seen - Head.MouthCorner - new Vector2(0.0016f, 0.0010f)) / new Vector2(0.0026f, 0.0034f);
        return MathF.Min(1, line + 0.15f * MathF.Exp(-dimple.LengthSquared()));
    }

    /// <summary>A line along the opening of the eye, darker on the upper lid. It stays narrow when the lid is drawn over the ball.</summary>
    private static float LidShare(Vector3 side)
    {
        var way = (side - Eyelids.Eye) * 1000;
        if (way.Z < 0 || way.Length() > 32) return 0;
        var (upper, inside) = (Soft.Step(-2, 3, way.Y), Soft.Step(20, 14, MathF.Abs(way.X)));
        return inside * float.Lerp(0.35f, 0.85f, upper) * MathF.Exp(-MathF.Pow(Eyelids.FromOpening(new(way.X, way.Y)) / 1.5f, 4));
    }
}
