/*
 * Finds flat places for the corners of a curved mesh by alternating two steps: with the places
 * held, each triangle gets the turn that fits it best; with the turns held, each corner moves to
 * where its triangles want it. Relax first takes flat shapes and edge weights from the places in
 * space, then runs the rounds and writes the result over the first guess. Nothing pins the piece,
 * so where it ends up depends on that guess.
 */
using System.Numerics;

namespace Moxaris.ContentBuilder.Wardrobe;

/// <summary>
/// Lays a curved piece flat with as little stretching as possible: every triangle keeps its shape as well as it can,
/// turned to fit its neighbours.
/// </summary>
public static class Flattening
{
    private const int Rounds = 60, Sweeps = 12;

    /// <summary>Improves the places from a first guess. Each group of folded corners stays on one upright line.</summary>
    public static void Relax(Vector3[] places, IReadOnlyList<int> triangles, Vector2[] flat, IReadOnlyList<int[]> folds)
    {
        var count = triangles.Count / 3;
        var shapes = new Vector2[count * 3];
        var links = flat.Select(_ => new List<(int To, float Weight, int Triangle, Vector2 Way)>()).ToArray();
        for (var t = 0; t < count; t++)
        {
            // Each triangle is laid out by itself, with a at zero and b on the X axis. If ab is 3,
            // ac is 4 and the angle at a is right, c lands at (0, -4).
            var (a, b, c) = (places[triangles[t * 3]], places[triangles[t * 3 + 1]], places[triangles[t * 3 + 2]]);
            var length = MathF.Max(Vector3.Distance(a, b), 1e-6f);
            var along = Vector3.Dot(c - a, b - a) / length;
            // clockwise, as seen from outside
            (shapes[t * 3 + 1], shapes[t * 3 + 2]) = (new(length, 0), new(along, -MathF.Sqrt(MathF.Max((c - a).LengthSquared() - along * along, 1e-12f))));
            for (var i = 0; i < 3; i++)
            {
                var (from, to, third) = (t * 3 + i, t * 3 + (i + 1) % 3, t * 3 + (i + 2) % 3);
                var (p, q) = (shapes[from] - shapes[third], shapes[to] - shapes[third]);
                // The cotangent of the angle opposite this edge: 60 degrees give about 0.58, and
                // 90 degrees give 0, which is raised to 0.05. Positive weights keep the total
                // below from being zero, and the upper limit keeps slivers from outweighing the
                // rest.
                var weight = Math.Clamp(Vector2.Dot(p, q) / MathF.Max(MathF.Abs(p.X * q.Y - p.Y * q.X), 1e-12f), 0.05f, 5);
                links[triangles[from]].Add((triangles[to], weight, t, shapes[from] - shapes[to]));
                links[triangles[to]].Add((triangles[from], weight, t, shapes[to] - shapes[from]));
            }
        }
        var turns = new Vector2[count];
        for (var round = 0; round < Rounds; round++)
        {
            for (var t = 0; t < count; t++)
            {
                var sum = Vector2.Zero;
                for (var i = 0; i < 3; i++)
                {
                    var (from, to) = (t * 3 + i, t * 3 + (i + 1) % 3);
                    var (shape, now) = (shapes[to] - shapes[from], flat[triangles[to]] - flat[triangles[from]]);
                    // Dot and cross products add up to the cosine and sine of the turn, scaled by
                    // length, so longer edges count more.
                    sum += new Vector2(Vector2.Dot(shape, now), shape.X * now.Y - shape.Y * now.X);
                }
                turns[t] = sum.LengthSquared() > 1e-16f ? Vector2.Normalize(sum) : Vector2.UnitX;
            }
            for (var sweep = 0; sweep < Sweeps; sweep++)
            {
                for (var i = 0; i < flat.Length; i++)
                {
                    if (links[i].Count == 0) continue;
                    var (sum, total) = (Vector2.Zero, 0f);
                    foreach (var (to, weight, triangle, way) in links[i])
                    {
                        var turn = turns[triangle];
                        sum += weight * (flat[to] + new Vector2(way.X * turn.X - way.Y * turn.Y, way.X * turn.Y + way.Y * turn.X));
                        total += weight;
                    }
                    // Written in place, so corners later in the same sweep already use it.
                    flat[i] = sum / total;
                }
                // Repeated after each sweep, because moving corners one by one pulls a group off
                // its line. Only X is evened out; Y stays free.
                foreach (var folded in folds)
                {
                    var line = folded.Average(i => flat[i].X);
                    foreach (var i in folded) flat[i].X = line;
                }
            }
        }
    }
}
