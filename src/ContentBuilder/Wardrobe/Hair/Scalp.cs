using System.Numerics;
using Moxaris.ContentBuilder.Body;

namespace Moxaris.ContentBuilder.Wardrobe.Hair;

/// <summary>Where hair grows.</summary>
public static class Scalp
{
    /// <summary>The lowest hairs by their depth on the head: forehead, temple, sideburn, over and behind the ear, nape.</summary>
    private static readonly (float Depth, float Height)[] line =
        [
            (0.155f, 1.702f), (0.14f, 1.696f), (0.12f, 1.681f), (0.106f, 1.664f), (0.092f, 1.643f), (0.083f, 1.620f), (0.076f, 1.598f),
            (0.05f, 1.588f), (0.028f, 1.584f), (0.010f, 1.572f), (-0.006f, 1.556f), (-0.03f, 1.540f), (-0.07f, 1.532f),
        ];

    public static readonly Vector3 Crown = new(0, 1.755f, 0.03f);

    /// <summary>The middle of the upper head.</summary>
    public static readonly Vector3 Middle = Crown - new Vector3(0, 0.11f, 0);

    /// <summary>Positive where hair grows, in metres from the hairline.</summary>
    public static float Line(Vector3 place)
    {
        var next = Array.FindIndex(line, point => point.Depth < place.Z);
        if (next < 0) return place.Y - line[^1].Height;
        if (next == 0) return place.Y - line[0].Height;
        var (front, back) = (line[next - 1], line[next]);
        return place.Y - float.Lerp(back.Height, front.Height, Soft.Step(back.Depth, front.Depth, place.Z));
    }

    /// <summary>Metres from the hairline, also that around the ears; negative where no hair grows.</summary>
    public static float Edge(Vector3 place) => MathF.Min(Line(place), AroundEar(place));

    /// <summary>An ear stands off the head to the back. Seen along it, it has the outline of a short bar, which hair follows closely.</summary>
    public static float AroundEar(Vector3 place)
    {
        const float Slant = 0.9f, Root = 0.083f, Radius = 0.0135f;
        var (lobe, top) = (new Vector3(0, 1.576f, 0.041f), new Vector3(0, 1.616f, 0.052f));
        var seen = new Vector3(0, place.Y, place.Z + Slant * (MathF.Abs(place.X) - Root));
        return Vector3.Distance(seen, Characters.Dynamics.Math.ClosestPointOnSegment(seen, lobe, top)) - Radius;
    }

    /// <summary>The skin under the hair, and a little more: its triangles are too large to follow the hairline, which is painted.</summary>
    public static Cloth Cap(BodySurface body) =>
        new Cloth(body, place => place.Y > 1.5f).Keep(place => MathF.Min(Line(place) + 0.005f, AroundEar(place) + 0.0015f)).Thin(0.009f).Mirror();

    /// <summary>Seen from the crown: the farther down the head, the farther out.</summary>
    public static Piece[] Piece { get; } =
    [
        new(_ => true, Crown, Vector3.UnitY, Vector3.UnitZ)
        {
            Spread = place =>
            {
                var way = place - Middle;
                var flat = new Vector2(way.X, way.Z);
                return Vector2.Normalize(flat + new Vector2(1e-5f)) * MathF.Atan2(flat.Length(), way.Y) * 0.11f;
            },
        },
    ];
}
