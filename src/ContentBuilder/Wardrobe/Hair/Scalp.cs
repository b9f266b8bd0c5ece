using System.Numerics;
using Moxaris.ContentBuilder.Body;

namespace Moxaris.ContentBuilder.Wardrobe.Hair;

/// <summary>Where hair grows.</summary>
public static class Scalp
{
    /// <summary>The lowest hairs by their depth on the head: forehead, temple, sideburn, over and behind the ear, nape.</summary>
    private static readonly (float Depth, float Height)[] line =
        [
            (0.155f, 1.702f), (0.14f, 1.696f), (0.12f, 1.681f), (0.106f, 1.664f), (0.092f, 1.643f), (0.081f, 1.620f), (0.072f, 1.598f),
            (0.05f, 1.588f), (0.0f, 1.600f), (-0.012f, 1.565f), (-0.03f, 1.540f), (-0.07f, 1.532f),
        ];

    private static readonly Func<Vector3, float> around = Cuts.Egg(new(0.108f, 1.604f, 0.027f), new(0.05f, 0.042f, 0.029f));

    public static readonly Vector3 Crown = new(0, 1.755f, 0.03f);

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
    public static float Edge(Vector3 place) => MathF.Min(Line(place), around(place with { X = MathF.Abs(place.X) }));

    /// <summary>The skin under the hair. It is finer where nothing grows that hides its outline.</summary>
    public static Cloth Cap(BodySurface body, bool isOutline) =>
        new Cloth(body, place => place.Y > 1.5f).Keep(Edge).Thin(isOutline ? 0.009f : 0.024f).Mirror();

    /// <summary>Seen from the crown: the farther down the head, the farther out.</summary>
    public static Piece[] Piece { get; } =
    [
        new(_ => true, Crown, Vector3.UnitY, Vector3.UnitZ)
        {
            Spread = place =>
            {
                var way = place - (Crown - new Vector3(0, 0.11f, 0));
                var flat = new Vector2(way.X, way.Z);
                return Vector2.Normalize(flat + new Vector2(1e-5f)) * MathF.Atan2(flat.Length(), way.Y) * 0.11f;
            },
        },
    ];
}
