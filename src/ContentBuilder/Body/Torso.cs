using System.Numerics;

namespace Moxaris.ContentBuilder.Body;

/// <summary>From the crotch to the throat: rings of the cage around the spine, with a hole for each arm.</summary>
public static partial class Torso
{
    public const int Columns = 14;

    /// <summary>The arm leaves between these rings and columns.</summary>
    private const int ArmRing = 10, ArmColumn = 5, ArmSize = 4;

    /// <summary>
    /// From the bottom up. The skin is measured from a point on the middle line, at this height and depth in mm,
    /// along rays that rise by these degrees at the front, the side and the back. The higher the fold, the narrower is what
    /// differs from the side.
    /// </summary>
    private static readonly (float Height, float Depth, float Front, float Side, float Back, int Fold)[] Rings =
    [
        (915, 15, -66, -18, -66, 5),
        (925, 15, -44, -7, -44, 4),
        (945, 18, -16, -1, -16, 2),
        (981, 23, 0, 0, 0, 2),
        (1021, 29, 0, 0, 0, 2),
        (1062, 35, 0, 0, 0, 2),
        (1106, 38, 0, 0, 0, 2),
        (1150, 37, 0, 0, 0, 2),
        (1194, 35, 0, 0, 0, 2),
        (1236, 31, 0, 0, 0, 2),
        (1278, 26, 0, 0, 0, 2),
        (1285, 20, 14, 12, 14, 2),
        (1285, 16, 28, 24, 27, 2),
        (1285, 12, 41, 36, 40, 2),
        (1285, 10, 52, 47, 51, 2),
        (1285, 10, 60, 59, 60, 2),
        (1455, 12, -24, 4, 0, 2),
        (1480, 18, -14, 2, 10, 2),
    ];

    /// <summary>Where the columns are around the body, in degrees from the front; they gather at the arms.</summary>
    private static readonly float[] Around = [0, 13, 26, 39, 52, 65, 77, 90, 103, 115, 128, 141, 154, 167, 180];
    private static readonly float[] AroundArms = [0, 14, 28, 42, 56, 69, 79, 90, 101, 111, 124, 138, 152, 166, 180];

    public static int RingCount => Rings.Length;

    /// <summary>The ray along which a point of the cage is measured.</summary>
    public static (Vector3 Origin, Vector3 Direction) Ray(int ring, int column)
    {
        var (height, depth, front, side, back, fold) = Rings[ring];
        var arms = Math.Clamp((ring - ArmRing + 4) / 4f, 0, 1);
        var angle = float.DegreesToRadians(float.Lerp(Around[column], AroundArms[column], arms));
        var (sin, cos) = MathF.SinCos(angle);
        var rise = float.DegreesToRadians(side + ((cos > 0 ? front : back) - side) * MathF.Pow(MathF.Abs(cos), fold));
        return (new(0, height / 1000, depth / 1000), new(sin * MathF.Cos(rise), MathF.Sin(rise), cos * MathF.Cos(rise)));
    }

    /// <summary>
    /// Adds the torso. The leg continues at the lowest ring, the arm at the hole, the head at the highest ring. The sides of the hips
    /// need to settle when the leg is there.
    /// </summary>
    public static (int[] Leg, int[] Arm, int[] Neck, int[] Hips) Build(Cage cage, float man)
    {
        var grid = new int[Rings.Length, Columns + 1];
        for (var ring = 0; ring < Rings.Length; ring++)
        {
            for (var column = 0; column <= Columns; column++)
            {
                if (InArm(ring, column, 1)) continue;
                var (origin, direction) = Ray(ring, column);
                var point = origin + direction * Measures.Torso.At(ring, column, man);
                if (column is 0 or Columns) point.X = 0;
                grid[ring, column] = cage.Add(point, Weights(point));
            }
        }
        for (var ring = 0; ring < Rings.Length - 1; ring++)
        {
            for (var column = 0; column < Columns; column++)
            {
                if (InArm(ring, column, 0)) continue;
                cage.Add(column < Columns / 2 ? Chart.Front : Chart.Back,
                    [grid[ring, column], grid[ring, column + 1], grid[ring + 1, column + 1], grid[ring + 1, column]],
                    Place(ring, column), Place(ring, column + 1), Place(ring + 1, column + 1), Place(ring + 1, column));
            }
        }

        // under the body: one point between the legs
        var leg = new int[Columns + 2];
        for (var column = 0; column <= Columns; column++) leg[column] = grid[0, column];
        var between = (cage.Points[leg[0]] + cage.Points[leg[Columns]]) / 2;
        leg[^1] = cage.Add(between with { Y = between.Y - 0.006f }, BoneMix.Of("Hips"));

        var (low, high, first, last) = (ArmRing, ArmRing + ArmSize, ArmColumn, ArmColumn + ArmSize);
        int[] arm =
        [
            .. Enumerable.Range(0, ArmSize).Select(i => grid[low, first + i]),
            .. Enumerable.Range(0, ArmSize).Select(i => grid[low + i, last]),
            .. Enumerable.Range(0, ArmSize).Select(i => grid[high, last - i]),
            .. Enumerable.Range(0, ArmSize).Select(i => grid[high - i, first]),
        ];
        return (leg, arm, [.. Enumerable.Range(0, Columns + 1).Select(column => grid[Rings.Length - 1, column])],
            [.. Enumerable.Range(4, 7).SelectMany(column => new[] { grid[1, column], grid[2, column] })]);
    }

    /// <summary>Inside the hole for the arm; with a margin of 1 its rim counts as outside.</summary>
    private static bool InArm(int ring, int column, int margin) =>
        ring >= ArmRing + margin && ring < ArmRing + ArmSize && column >= ArmColumn + margin && column < ArmColumn + ArmSize;

    /// <summary>Unrolled around the body at one width, so that all rings meet; upwards by the way over the skin, in metres.</summary>
    private static Vector2 Place(int ring, int column)
    {
        // A degree is a shorter way over belly and back than over the sides. Pictures on them would be thin otherwise.
        const float side = 0.23f, belly = 0.66f, back = 0.46f;
        var around = Around[column] / 90;
        var x = around <= 1 ? side * Eased(around, belly) : side * (2 - Eased(2 - around, back));
        return new(x, ring * 0.038f);

        static float Eased(float share, float start) => start * share + (1 - start) * share * share * share;
    }

    /// <summary>How much of what the hips carry at a height goes with the spine.</summary>
    internal static float OnSpine(float height) => Soft.Step(.955f, 1.075f, height);

    private static BoneMix Weights(Vector3 point)
    {
        var spine = OnSpine(point.Y);
        var chest = Soft.Step(1.085f, 1.235f, point.Y);
        var neck = Soft.Step(1.405f, 1.475f, point.Y + point.Z * 0.25f);
        var mix = BoneMix.Lerp(BoneMix.Between("Hips", "Spine", spine), BoneMix.Of("Chest"), chest);
        // the legs pull the seat and the groin along, the shoulders the upper chest
        mix = BoneMix.Lerp(mix, BoneMix.Of("RightUpperLeg"), Leg.Pull(point));
        var girdle = Soft.Step(1.26f, 1.40f, point.Y) * Soft.Step(.03f, .15f, point.X);
        mix = BoneMix.Lerp(mix, BoneMix.Of("RightShoulder"), girdle * 0.75f);
        var arm = Soft.Step(.105f, .20f, point.X) * Soft.Step(1.24f, 1.33f, point.Y);
        mix = BoneMix.Lerp(mix, BoneMix.Of("RightUpperArm"), arm * 0.6f);
        return BoneMix.Lerp(mix, Head.Weights(point), neck);
    }
}
