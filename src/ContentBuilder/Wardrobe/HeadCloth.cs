using System.Numerics;
using Moxaris.ContentBuilder.Body;

namespace Moxaris.ContentBuilder.Wardrobe;

/// <summary>
/// Cloth that goes over the whole head. Rows run from the crown down the neck, columns from the face to the back, and rays from the axis of
/// head and neck out to each place.
/// </summary>
internal static class HeadCloth
{
    public const int Columns = 40, Rows = Dome + Sides;

    /// <summary>Where the neck ends.</summary>
    public const float Neck = 1.478f;

    private const int Dome = 14, Sides = 26;

    /// <summary>Where the dome above begins.</summary>
    private const float Temples = 1.665f;

    private const float EyeRadius = 0.016f;

    /// <summary>The axis of head and neck.</summary>
    public static float Middle(float height) => float.Lerp(0.008f, 0.032f, Soft.Step(Neck, 1.56f, height));

    /// <summary>The columns are closer where the nose is.</summary>
    public static (Vector3 From, Vector3 Way) Ray(int row, int column)
    {
        var (sin, cos) = MathF.SinCos(MathF.PI * MathF.Pow((float)column / Columns, 1.3f));
        var (up, aside) = row < Dome ? MathF.SinCos(MathF.PI / 2 * (1 - (float)row / Dome)) : (0, 1);
        var height = row < Dome ? Temples : float.Lerp(Temples, Neck, (float)(row - Dome) / (Sides - 1));
        return (new(0, height, Middle(height)), new(sin * aside, up, cos * aside));
    }

    /// <summary>How far out on its ray each place of the cloth is, when it lies so far off the skin.</summary>
    public static float[,] Reach(BodySurface body, int rows, Func<int, int, (Vector3 From, Vector3 Way)> ray, Func<int, int, float> liftAt)
    {
        var reach = new float[rows, Columns + 1];
        for (var row = 0; row < rows; row++)
            for (var column = 0; column <= Columns; column++)
            {
                var ((from, way), lift) = (ray(row, column), liftAt(row, column));
                ref var far = ref reach[row, column];
                far = 0.17f;
                for (var step = 0; step < 60 && Distance(body, from + way * far) is var distance && distance > lift + 0.0002f; step++)
                    far -= (distance - lift) * 0.8f;
            }
        return OverEars(WithoutTips(reach));
    }

    /// <summary>Its right half. The first row is one point, the crown.</summary>
    public static Cloth Weave(int rows, Func<int, int, ClothPoint> pointAt)
    {
        var (points, corners) = (new List<ClothPoint> { pointAt(0, 0) }, new List<int>());
        for (var row = 1; row < rows; row++)
            for (var column = 0; column <= Columns; column++)
            {
                points.Add(pointAt(row, column));
                if (column == Columns) continue;
                var (a, b) = (points.Count - 1, points.Count);
                if (row == 1) corners.AddRange([0, a, b]);
                else corners.AddRange([a - Columns - 1, a, b, a - Columns - 1, b, b - Columns - 1]);
            }
        return new(points, corners);
    }

    /// <summary>From the skin, or from the eyes in their holes.</summary>
    private static float Distance(BodySurface body, Vector3 place) =>
        MathF.Min(body.Distance.At(place, out _), Vector3.Distance(place, Skeleton.Joint("RightEye")) - EyeRadius);

    /// <summary>Takes away what stands out at one place of the face only, as lids do at their corners.</summary>
    private static float[,] WithoutTips(float[,] reach)
    {
        var calm = (float[,])reach.Clone();
        for (var row = 1; row < Rows - 1; row++)
            for (var column = 1; column < Columns / 2; column++)
                calm[row, column] = (from up in (int[])[-1, 0, 1] from aside in (int[])[-1, 0, 1] select reach[row + up, column + aside]).Order().ElementAt(5);
        return calm;
    }

    /// <summary>Ears are pressed flat, and leave a soft bump: spanned by cloth, their tips would stand out to points.</summary>
    private static float[,] OverEars(float[,] reach)
    {
        const int Ear = 5;
        const float Bump = 0.009f;
        var flat = (float[,])reach.Clone();
        for (var row = Dome; row < Rows; row++)
            for (var column = Columns / 2 - 2; column < Columns - Ear; column++)
                flat[row, column] = MathF.Min(reach[row, column], (reach[row, column - Ear] + reach[row, column + Ear]) / 2 + Bump);
        return flat;
    }
}
