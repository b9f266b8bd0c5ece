using System.Numerics;

namespace Moxaris.ContentBuilder.Body;

/// <summary>From the shoulder to the wrist: rings of the cage around the straight arm.</summary>
public static class Arm
{
    public const int Columns = 16;

    /// <summary>Distance of the rings from the middle of the body, in mm. They are closer at the elbow, which bends.</summary>
    private static readonly float[] Rings = [198, 232, 272, 317, 362, 402, 435, 468, 508, 555, 605, 655];

    private static readonly Vector3 Axis = Skeleton.Joint("RightLowerArm");

    public static int RingCount => Rings.Length;

    /// <summary>The first column is below at the front; from there the ring runs under the arm to the back.</summary>
    public static (Vector3 Origin, Vector3 Direction) Ray(int ring, int column)
    {
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(315 - 22.5f * column));
        return (Axis with { X = Rings[ring] / 1000 }, new(0, sin, cos));
    }

    public static int[] Build(Cage cage, int[] shoulder, float man)
    {
        var last = shoulder;
        for (var ring = 0; ring < Rings.Length; ring++)
        {
            var next = new int[Columns];
            for (var column = 0; column < Columns; column++)
            {
                var (origin, direction) = Ray(ring, column);
                next[column] = cage.Add(origin + direction * Measures.Arm.At(ring, column, man), Weights(Rings[ring] / 1000));
            }
            var (from, to) = (ring, ring + 1);
            cage.Join(Chart.Arm, last, next, column => Place(from, column), column => Place(to, column), closed: true);
            last = next;
        }
        return last;
    }

    /// <summary>Unrolled from the seam under the arm.</summary>
    private static Vector2 Place(int ring, int column) => new(column * 0.0165f, ring == 0 ? .165f : Rings[ring - 1] / 1000);

    private static BoneMix Weights(float along)
    {
        var mix = BoneMix.Lerp(BoneMix.Of("RightShoulder"), BoneMix.Of("RightUpperArm"), 0.5f + 0.5f * Soft.Step(.16f, .255f, along));
        mix = BoneMix.Lerp(mix, BoneMix.Of("RightLowerArm"), Soft.Step(.395f, .475f, along));
        return BoneMix.Lerp(mix, BoneMix.Of("RightHand"), Soft.Step(.645f, .715f, along));
    }
}
