/*
 * Answers which triangle of a mesh a ray meets first without trying them all. The constructor
 * brings each triangle into a form ready for the test, and Split divides them from the root down,
 * with FindSplit choosing where. Split moves triangles about so that each leaf owns one unbroken
 * stretch of the array. Cast walks the finished boxes, the nearer one first, and each hit shortens
 * the ray for what follows.
 */
using System.Numerics;
using Moxaris.Engine.Graphics;

namespace Moxaris.Engine.Physics;

/// <summary>
/// The triangles of a mesh, sorted into boxes within boxes, so that a ray looks at few of them. It never changes, and
/// any number of threads may cast rays at once.
/// </summary>
public sealed class TriangleTree
{
    private const int LeafSize = 4, Bins = 12;

    /// <summary>A leaf has a count, and First is its first triangle; else First is the first of two nodes inside.</summary>
    private struct Box
    {
        public Vector3 Min;
        public int First;
        public Vector3 Max;
        public int Count;
    }

    /// <summary>
    /// Split reorders the triangles, so Index keeps the number from the mesh: Corners[3 * Index] is
    /// the vertex of Corner.
    /// </summary>
    private readonly record struct Triangle(Vector3 Corner, Vector3 Edge1, Vector3 Edge2, int Index);

    private readonly Triangle[] triangles;
    private Box[] boxes;
    private int boxCount = 1;

    public TriangleTree(Mesh mesh)
    {
        (Positions, Uvs) = (mesh.Positions, mesh.Uv);
        Corners = [.. mesh.Submeshes.SelectMany(submesh => submesh)];
        var count = Corners.Length / 3;
        triangles = new Triangle[count];
        var centers = new Vector3[count];
        for (var i = 0; i < count; i++)
        {
            var (a, b, c) = (Positions[Corners[i * 3]], Positions[Corners[i * 3 + 1]], Positions[Corners[i * 3 + 2]]);
            triangles[i] = new(a, b - a, c - a, i);
            centers[i] = (a + b + c) / 3;
        }
        // Each division leaves something on both sides, so n triangles need at most n leaves and n
        // - 1 boxes around them, 19 for 10 triangles. Split therefore never has to enlarge the
        // array.
        boxes = new Box[Math.Max(1, 2 * count)];
        boxes[0].Count = count;
        if (count > 0) Split(0, centers);
        Array.Resize(ref boxes, boxCount);
    }

    public Vector3[] Positions { get; }

    public Vector2[] Uvs { get; }

    /// <summary>Three vertices a triangle.</summary>
    public int[] Corners { get; }

    /// <summary>
    /// The nearest triangle whose front the ray meets, within the distance, which shrinks to it; -1 for none. The
    /// weights are those of the triangle's second and third corner.
    /// </summary>
    public int Cast(Vector3 origin, Vector3 direction, ref float distance, out Vector2 weights)
    {
        weights = default;
        var hit = -1;
        // A direction of 0 along an axis gives infinity. Enter then finds no limit on that axis if
        // the origin lies between the two planes, and no way in if it lies outside.
        var inverse = Vector3.One / direction;
        Span<int> waiting = stackalloc int[64];
        var depth = 0;
        if (Enter(boxes[0], origin, inverse, distance) == float.PositiveInfinity) return -1;
        var at = 0;
        while (true)
        {
            ref var box = ref boxes[at];
            if (box.Count > 0)
            {
                for (var i = box.First; i < box.First + box.Count; i++)
                {
                    ref var triangle = ref triangles[i];
                    var across = Vector3.Cross(direction, triangle.Edge2);
                    // Positive where the ray meets the front.
                    var facing = Vector3.Dot(triangle.Edge1, across);
                    // This also passes over triangles seen edge-on or without area, whose facing
                    // near 0 would spoil the division below.
                    if (facing <= 1e-12f) continue;
                    var from = origin - triangle.Corner;
                    // u and v are still multiplied by facing, so they are held against facing
                    // instead of 1. With Corner (0, 0, 0), Edge1 (1, 0, 0) and Edge2 (0, 1, 0), a
                    // ray from (0.25, 0.5, 2) along (0, 0, -1) gets facing 1, u 0.25, v 0.5 and
                    // away 2.
                    var u = Vector3.Dot(from, across);
                    if (u < 0 || u > facing) continue;
                    var around = Vector3.Cross(from, triangle.Edge1);
                    var v = Vector3.Dot(direction, around);
                    if (v < 0 || u + v > facing) continue;
                    var away = Vector3.Dot(triangle.Edge2, around) / facing;
                    if (away < 0 || away >= distance) continue;
                    (distance, hit, weights) = (away, triangle.Index, new Vector2(u, v) / facing);
                }
            }
            else
            {
                var (near, far) = (box.First, box.First + 1);
                var nearAt = Enter(boxes[near], origin, inverse, distance);
                var farAt = Enter(boxes[far], origin, inverse, distance);
                // A hit in the nearer box shortens distance and may rule out much of the other.
                // After the exchange, an infinite nearAt means that the ray misses both.
                if (farAt < nearAt) (near, far, nearAt, farAt) = (far, near, farAt, nearAt);
                if (nearAt < float.PositiveInfinity)
                {
                    if (farAt < float.PositiveInfinity) waiting[depth++] = far;
                    at = near;
                    continue;
                }
            }
            if (depth == 0) return hit;
            at = waiting[--depth];
        }
    }

    /// <summary>Where the ray enters the box, or infinity.</summary>
    private static float Enter(in Box box, Vector3 origin, Vector3 inverse, float distance)
    {
        var (a, b) = ((box.Min - origin) * inverse, (box.Max - origin) * inverse);
        var (low, high) = (Vector3.Min(a, b), Vector3.Max(a, b));
        // A ray that begins inside enters at 0, and a box behind the origin is left below 0 and so
        // is missed.
        var enter = Math.Max(Math.Max(low.X, low.Y), Math.Max(low.Z, 0));
        var leave = Math.Min(Math.Min(high.X, high.Y), Math.Min(high.Z, distance));
        // Equal counts as a hit, because the box of a flat wall has no depth and is entered and
        // left at the same distance.
        return enter <= leave ? enter : float.PositiveInfinity;
    }

    /// <summary>Divides the triangles of a box where that saves rays the most work.</summary>
    private void Split(int at, Vector3[] centers)
    {
        var (first, count) = (boxes[at].First, boxes[at].Count);
        var (min, max) = (new Vector3(float.PositiveInfinity), new Vector3(float.NegativeInfinity));
        var (low, high) = (min, max);
        for (var i = first; i < first + count; i++)
        {
            Grow(triangles[i], ref min, ref max);
            (low, high) = (Vector3.Min(low, centers[i]), Vector3.Max(high, centers[i]));
        }
        (boxes[at].Min, boxes[at].Max) = (min, max);
        if (count <= LeafSize || !FindSplit(first, count, low, high, centers, out var axis, out var border)) return;

        var (left, right) = (first, first + count - 1);
        // What an exchange brings from the right hasn't been looked at yet, so left stays. The
        // centers move along, as both arrays share their positions.
        while (left <= right)
        {
            if (centers[left][axis] < border) left++;
            else
            {
                (triangles[left], triangles[right]) = (triangles[right], triangles[left]);
                (centers[left], centers[right]) = (centers[right], centers[left]);
                right--;
            }
        }
        // With all on one side, dividing again would get nowhere, so the box stays a leaf.
        if (left == first || left == first + count) return;
        var inner = boxCount;
        boxCount += 2;
        boxes[inner] = new() { First = first, Count = left - first };
        boxes[inner + 1] = new() { First = left, Count = first + count - left };
        (boxes[at].First, boxes[at].Count) = (inner, 0);
        Split(inner, centers);
        Split(inner + 1, centers);
    }

    /// <summary>
    /// Tries the borders between the slices of each axis and takes the one with the lowest cost on
    /// both sides together. With low 0 and high 24 a slice is 2 wide, a center at 7 falls into
    /// slice 3, and the border at i = 3 is 6. False when the centers nearly coincide, which leaves
    /// a leaf of more than LeafSize triangles.
    /// </summary>
    private bool FindSplit(int first, int count, Vector3 low, Vector3 high, Vector3[] centers, out int axis, out float border)
    {
        (axis, border) = (-1, 0);
        var best = float.PositiveInfinity;
        Span<(Vector3 Min, Vector3 Max, int Count)> bins = stackalloc (Vector3, Vector3, int)[Bins];
        Span<float> leftCosts = stackalloc float[Bins];
        for (var way = 0; way < 3; way++)
        {
            var width = (high[way] - low[way]) / Bins;
            if (width <= 1e-9f) continue;
            bins.Fill((new(float.PositiveInfinity), new(float.NegativeInfinity), 0));
            for (var i = first; i < first + count; i++)
            {
                // The center at high comes out as 12, one past the end, and belongs to the last
                // slice.
                ref var bin = ref bins[Math.Min(Bins - 1, (int)((centers[i][way] - low[way]) / width))];
                Grow(triangles[i], ref bin.Min, ref bin.Max);
                bin.Count++;
            }
            var (min, max, sum) = (new Vector3(float.PositiveInfinity), new Vector3(float.NegativeInfinity), 0);
            for (var i = 0; i < Bins; i++)
            {
                (min, max, sum) = (Vector3.Min(min, bins[i].Min), Vector3.Max(max, bins[i].Max), sum + bins[i].Count);
                leftCosts[i] = Cost(min, max, sum);
            }
            (min, max, sum) = (new(float.PositiveInfinity), new(float.NegativeInfinity), 0);
            for (var i = Bins - 1; i > 0; i--)
            {
                (min, max, sum) = (Vector3.Min(min, bins[i].Min), Vector3.Max(max, bins[i].Max), sum + bins[i].Count);
                var cost = leftCosts[i - 1] + Cost(min, max, sum);
                if (cost < best) (best, axis, border) = (cost, way, low[way] + width * i);
            }
        }
        return axis >= 0;

        // Rays meet a box about as often as its surface is large, so half the surface times the
        // count weighs the work: 26 * 5 = 130 for 2 by 3 by 4 with 5 triangles. Empty bounds are
        // infinite and would give NaN, hence the 0.
        static float Cost(Vector3 min, Vector3 max, int count)
        {
            if (count == 0) return 0;
            var size = max - min;
            return (size.X * size.Y + size.Y * size.Z + size.Z * size.X) * count;
        }
    }

    private static void Grow(in Triangle triangle, ref Vector3 min, ref Vector3 max)
    {
        var (a, b, c) = (triangle.Corner, triangle.Corner + triangle.Edge1, triangle.Corner + triangle.Edge2);
        min = Vector3.Min(min, Vector3.Min(a, Vector3.Min(b, c)));
        max = Vector3.Max(max, Vector3.Max(a, Vector3.Max(b, c)));
    }
}
