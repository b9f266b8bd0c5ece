using System.Numerics;

namespace Moxaris.ContentBuilder.Body;

/// <summary>From the crotch to the ankle: rings of the cage around the leg.</summary>
public static class Leg
{
    public const int Columns = 16;

    /// <summary>Height of the rings, and depth of their middle, in mm. They are closer at the knee, which bends.</summary>
    private static readonly (float Height, float Depth)[] Rings =
    [
        (804, 20), (747, 19), (688, 16), (631, 13), (582, 10), (540, 7), (503, 4), (466, -1), (424, -8),
        (366, -15), (300, -18), (234, -18), (172, -20), (119, -19),
    ];

    private const float Middle = 0.100f;

    public static int RingCount => Rings.Length;

    /// <summary>The first column lies inside at the front; from there the ring runs over the front and the outer side.</summary>
    public static float Angle(int column) => float.DegreesToRadians(292.5f + 22.5f * column);

    public static (Vector3 Origin, Vector3 Direction) Ray(int ring, int column)
    {
        var (sin, cos) = MathF.SinCos(Angle(column));
        return (new(Middle, Rings[ring].Height / 1000, Rings[ring].Depth / 1000), new(sin, 0, cos));
    }

    public static int[] Build(Cage cage, int[] hip, float man)
    {
        var last = hip;
        for (var ring = 0; ring < Rings.Length; ring++)
        {
            var next = new int[Columns];
            for (var column = 0; column < Columns; column++)
            {
                var (origin, direction) = Ray(ring, column);
                var point = origin + direction * (Measures.Leg.At(ring, column, man) + Fuller(ring, column, man));
                next[column] = cage.Add(point, Weights(point));
            }
            var (from, to) = (ring, ring + 1);
            cage.Join(Chart.Leg, next, last, column => Place(to, column), column => Place(from, column), closed: true);
            last = next;
        }
        return last;
    }

    /// <summary>Thighs nearly meet, in metres: the most below the crotch, on the inner side.</summary>
    private static float Fuller(int ring, int column, float man)
    {
        ReadOnlySpan<float> woman = [.022f, .016f, .008f, .003f], other = [.013f, .002f, 0, 0];
        if (ring >= woman.Length) return 0;
        var inner = MathF.Max(0, -MathF.Sin(Angle(column)));
        return float.Lerp(woman[ring], other[ring], man) * inner * inner;
    }

    /// <summary>Unrolled from the seam inside the leg.</summary>
    internal static Vector2 Place(int ring, int column) => new(column * 0.027f, ring == 0 ? .85f : Rings[ring - 1].Height / 1000);

    /// <summary>How much the thigh moves a point: fully below the crotch, not at all above the hips, and less towards the middle.</summary>
    internal static float Pull(Vector3 point)
    {
        var inner = MathF.Max(Soft.Step(-.03f, .08f, point.X), Soft.Step(.84f, .78f, point.Y));
        return Soft.Step(.995f, .795f, point.Y) * inner;
    }

    private static BoneMix Weights(Vector3 point)
    {
        var mix = BoneMix.Between("Hips", "RightUpperLeg", Pull(point));
        mix = BoneMix.Lerp(mix, BoneMix.Of("RightLowerLeg"), Soft.Step(.560f, .450f, point.Y));
        return BoneMix.Lerp(mix, BoneMix.Of("RightFoot"), Soft.Step(.135f, .06f, point.Y));
    }
}
