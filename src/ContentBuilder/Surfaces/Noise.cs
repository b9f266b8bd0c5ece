/*
 * Turns points into repeatable pseudo-random values by hashing the whole-number corners around a
 * point and blending between them. At blends the eight corners of a cube, Layered adds up calls to
 * At at ever finer sizes, and Tiled blends four corners of a grid that wraps. The values come from
 * Hash alone and nothing is stored, so calls can run in any order and on several threads.
 */
using System.Numerics;

namespace Moxaris.ContentBuilder.Surfaces;

/// <summary>Smooth random values that are the same in every build.</summary>
public static class Noise
{
    /// <summary>From 0 to 1, changing over about one unit.</summary>
    public static float At(Vector3 point)
    {
        var (x, y, z) = ((int)MathF.Floor(point.X), (int)MathF.Floor(point.Y), (int)MathF.Floor(point.Z));
        var t = point - new Vector3(x, y, z);
        // Flattens the slope at both ends of a cell, so that neighbouring cells meet without a
        // crease: 0.25 becomes 0.156.
        t = t * t * (new Vector3(3) - 2 * t);
        float Row(int dy, int dz) => float.Lerp(Hash(x, y + dy, z + dz), Hash(x + 1, y + dy, z + dz), t.X);
        return float.Lerp(float.Lerp(Row(0, 0), Row(1, 0), t.Y), float.Lerp(Row(0, 1), Row(1, 1), t.Y), t.Z);
    }

    /// <summary>Several sizes at once, from 0 to 1.</summary>
    public static float Layered(Vector3 point, int layers)
    {
        var (sum, weight, total) = (0f, 1f, 0f);
        for (var i = 0; i < layers; i++)
        {
            sum += At(point) * weight;
            total += weight;
            (point, weight) = (point * 2.03f + new Vector3(17.3f), weight / 2);
        }
        // Dividing by the summed weights keeps the range; layers must be at least 1, or this is 0
        // / 0.
        return sum / total;
    }

    /// <summary>Repeats after the given number of cells, for textures without seams.</summary>
    public static float Tiled(float u, float v, int cells, int seed = 0)
    {
        var (x, y) = (u * cells, v * cells);
        var (left, low) = ((int)MathF.Floor(x), (int)MathF.Floor(y));
        var (tx, ty) = (x - left, y - low);
        (tx, ty) = (tx * tx * (3 - 2 * tx), ty * ty * (3 - 2 * ty));
        // The remainder of a negative number is negative in C#, hence the second one: with 8
        // cells, -1 becomes 7.
        float Cell(int i, int j) => Hash(((i % cells) + cells) % cells, ((j % cells) + cells) % cells, seed);
        return float.Lerp(float.Lerp(Cell(left, low), Cell(left + 1, low), tx), float.Lerp(Cell(left, low + 1), Cell(left + 1, low + 1), tx), ty);
    }

    public static float Hash(int x, int y, int z)
    {
        var h = (uint)(x * 73856093) ^ (uint)(y * 19349663) ^ (uint)(z * 83492791);
        h = (h ^ h >> 16) * 0x7feb352d;
        h = (h ^ h >> 15) * 0x846ca68b;
        return (h ^ h >> 16) / (float)uint.MaxValue;
    }
}
