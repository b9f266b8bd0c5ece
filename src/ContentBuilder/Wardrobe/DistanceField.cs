using System.Numerics;

namespace Moxaris.ContentBuilder.Wardrobe;

/// <summary>
/// How far places near a surface are from it, negative inside. Where it is open, as at the end of a sleeve, nothing beyond the hem
/// is inside. Read from a grid, so that cloth can ask millions of times.
/// </summary>
public sealed class DistanceField
{
    private const float Cell = 0.008f;

    private readonly Vector3 origin;
    private readonly int width, height, depth;
    private readonly float[] values;
    private readonly float reach;

    /// <summary>Places that are farther away than the reach all have its distance.</summary>
    public DistanceField(Vector3[] points, Vector3[] normals, int[] triangles, float reach = 0.032f)
    {
        this.reach = reach;
        var (min, max) = (points.Aggregate(Vector3.Min) - new Vector3(reach + Cell), points.Aggregate(Vector3.Max) + new Vector3(reach + Cell));
        origin = min;
        (width, height, depth) = ((int)((max.X - min.X) / Cell) + 2, (int)((max.Y - min.Y) / Cell) + 2, (int)((max.Z - min.Z) / Cell) + 2);
        values = new float[width * height * depth];
        Array.Fill(values, reach);
        var (edges, ends) = Open(triangles);
        const int Slab = 8;
        Parallel.For(0, (height + Slab - 1) / Slab, slab =>
        {
            var (low, high) = (slab * Slab, Math.Min(height, slab * Slab + Slab) - 1);
            for (var t = 0; t < triangles.Length; t += 3)
            {
                var (a, b, c) = (triangles[t], triangles[t + 1], triangles[t + 2]);
                var (least, most) = (Vector3.Min(points[a], Vector3.Min(points[b], points[c])), Vector3.Max(points[a], Vector3.Max(points[b], points[c])));
                var (from, to) = ((least - new Vector3(reach) - origin) / Cell, (most + new Vector3(reach) - origin) / Cell);
                for (var y = Math.Max(low, (int)from.Y + 1); y <= Math.Min(high, (int)to.Y); y++)
                    for (var z = (int)from.Z + 1; z <= (int)to.Z; z++)
                        for (var x = (int)from.X + 1; x <= (int)to.X; x++)
                        {
                            var place = origin + new Vector3(x, y, z) * Cell;
                            ref var value = ref values[(y * depth + z) * width + x];
                            // Mostly another triangle is nearer than even the box around this one.
                            if (Vector3.DistanceSquared(place, Vector3.ClampNative(place, least, most)) > value * value + 1e-7f) continue;
                            var weights = Closest(place, points[a], points[b], points[c]);
                            var away = place - (points[a] * weights.X + points[b] * weights.Y + points[c] * weights.Z);
                            var distance = away.Length();
                            if (distance >= MathF.Abs(value)) continue;
                            value = !IsOpen(t, weights) && Vector3.Dot(away, normals[a] * weights.X + normals[b] * weights.Y + normals[c] * weights.Z) < 0
                                ? -distance
                                : distance;
                        }
            }
        });

        Parallel.For(0, height * depth, row => FillInside(values.AsSpan(row * width, width)));

        bool IsOpen(int t, Vector3 weights) => (weights.X == 0, weights.Y == 0, weights.Z == 0) switch
        {
            (false, false, true) => edges[t],
            (true, false, false) => edges[t + 1],
            (false, true, false) => edges[t + 2],
            (false, true, true) => ends.Contains(triangles[t]),
            (true, false, true) => ends.Contains(triangles[t + 1]),
            (true, true, false) => ends.Contains(triangles[t + 2]),
            _ => false,
        };
    }

    /// <summary>The same room with more or less in it: the change gives the new distance for a place and its old one.</summary>
    public DistanceField With(Func<Vector3, float, float> change) => new(this, change);

    private DistanceField(DistanceField other, Func<Vector3, float, float> change)
    {
        origin = other.origin;
        width = other.width;
        height = other.height;
        depth = other.depth;
        reach = other.reach;
        values = new float[other.values.Length];
        Parallel.For(0, height, y =>
        {
            for (var (z, i) = (0, y * depth * width); z < depth; z++)
                for (var x = 0; x < width; x++, i++) values[i] = MathF.Min(reach, change(origin + new Vector3(x, y, z) * Cell, other.values[i]));
        });
    }

    /// <summary>What lies between two inner sides is inside too, however far from them.</summary>
    private void FillInside(Span<float> row)
    {
        var last = 0;
        for (var x = 1; x < row.Length; x++)
        {
            if (row[x] == reach) continue;
            if (row[x] < 0 && row[last] < 0) row[(last + 1)..x].Fill(-reach);
            last = x;
        }
    }

    /// <summary>Which edges, each by its first corner, have a triangle on one side only; and all points of such edges.</summary>
    private static (bool[] Edges, HashSet<int> Ends) Open(int[] triangles)
    {
        (int Low, int High) Edge(int i) => Cloth.Edge(triangles[i], triangles[i % 3 == 2 ? i - 2 : i + 1]);
        var counts = Enumerable.Range(0, triangles.Length).CountBy(Edge).ToDictionary();
        bool[] edges = [.. triangles.Select((_, i) => counts[Edge(i)] == 1)];
        return (edges, [.. Enumerable.Range(0, triangles.Length).Where(i => edges[i]).SelectMany(i => new[] { Edge(i).Low, Edge(i).High })]);
    }

    /// <summary>The distance, and the direction in which it grows fastest.</summary>
    public float At(Vector3 place, out Vector3 away)
    {
        var at = (place - origin) / Cell;
        var (x, y, z) = ((int)at.X, (int)at.Y, (int)at.Z);
        away = Vector3.UnitY;
        if (at.X < 0 || at.Y < 0 || at.Z < 0 || x >= width - 1 || y >= height - 1 || z >= depth - 1) return reach;
        var t = at - new Vector3(x, y, z);
        var first = (y * depth + z) * width + x;
        var (back, up) = (width, depth * width);
        var (v000, v100, v001, v101) = (values[first], values[first + 1], values[first + back], values[first + back + 1]);
        var (v010, v110, v011, v111) = (values[first + up], values[first + up + 1], values[first + up + back], values[first + up + back + 1]);
        float Mix(float a, float b, float share) => a + (b - a) * share;
        var (low0, low1, high0, high1) = (Mix(v000, v100, t.X), Mix(v001, v101, t.X), Mix(v010, v110, t.X), Mix(v011, v111, t.X));
        var (low, high) = (Mix(low0, low1, t.Z), Mix(high0, high1, t.Z));
        away = new(
            Mix(Mix(v100 - v000, v101 - v001, t.Z), Mix(v110 - v010, v111 - v011, t.Z), t.Y),
            high - low,
            Mix(low1 - low0, high1 - high0, t.Y));
        away = away.LengthSquared() > 1e-12f ? Vector3.Normalize(away) : Vector3.UnitY;
        return Mix(low, high, t.Y);
    }

    /// <summary>The shares of the corners in the point of the triangle that is closest to the place.</summary>
    private static Vector3 Closest(Vector3 p, Vector3 a, Vector3 b, Vector3 c)
    {
        var (ab, ac, ap) = (b - a, c - a, p - a);
        var (d1, d2) = (Vector3.Dot(ab, ap), Vector3.Dot(ac, ap));
        if (d1 <= 0 && d2 <= 0) return Vector3.UnitX;
        var bp = p - b;
        var (d3, d4) = (Vector3.Dot(ab, bp), Vector3.Dot(ac, bp));
        if (d3 >= 0 && d4 <= d3) return Vector3.UnitY;
        var vc = d1 * d4 - d3 * d2;
        if (vc <= 0 && d1 >= 0 && d3 <= 0) return new(1 - d1 / (d1 - d3), d1 / (d1 - d3), 0);
        var cp = p - c;
        var (d5, d6) = (Vector3.Dot(ab, cp), Vector3.Dot(ac, cp));
        if (d6 >= 0 && d5 <= d6) return Vector3.UnitZ;
        var vb = d5 * d2 - d1 * d6;
        if (vb <= 0 && d2 >= 0 && d6 <= 0) return new(1 - d2 / (d2 - d6), 0, d2 / (d2 - d6));
        var va = d3 * d6 - d5 * d4;
        if (va <= 0 && d4 - d3 >= 0 && d5 - d6 >= 0)
        {
            var share = (d4 - d3) / (d4 - d3 + (d5 - d6));
            return new(0, 1 - share, share);
        }
        var sum = 1 / (va + vb + vc);
        return new(1 - (vb + vc) * sum, vb * sum, vc * sum);
    }
}
