using System.Numerics;
using Moxaris.ContentBuilder.Body;
using Moxaris.ContentBuilder.Surfaces;

namespace Moxaris.ContentBuilder.Wardrobe.Hair;

/// <summary>Thick locks that roll up to curls, side by side all over the head.</summary>
public static class Curls
{
    /// <summary>So far from the hairline curls are as large as they get.</summary>
    private const float Full = 0.03f;

    public static IEnumerable<Lock> Short(Comb comb)
    {
        const int Count = 162, Around = 38;
        // Over the forehead they hang side by side.
        foreach (var (i, edge) in TiedHair.Hairline(comb, Around).Where(IsForehead).Index())
            yield return Roll(comb, comb.On(edge + 0.006f * Vector3.Normalize(Scalp.Crown - edge), 0.006f), 0.85f, Count + i);
        for (var i = 0; i < Count; i++)
        {
            // Evenly over a ball around the head; what grows elsewhere is left out.
            var y = 1 - 1.9f * (i + 0.5f) / Count;
            var (sin, cos) = MathF.SinCos(i * 2.39996f);
            var outwards = new Vector3(cos * MathF.Sqrt(1 - y * y), y, sin * MathF.Sqrt(1 - y * y));
            var root = comb.On(new Vector3(0, 1.645f, 0.045f) + outwards * new Vector3(0.092f, 0.105f, 0.108f), 0.006f);
            var inside = Soft.Step(0, Full, Scalp.Edge(root));
            if (inside > (IsForehead(root) ? 0.22f : 0.12f)) yield return Roll(comb, root, float.Lerp(0.85f, 1.12f, inside), i);
        }

        static bool IsForehead(Vector3 place) => place.Z > 0.105f;
    }

    /// <summary>
    /// A thick lock that winds around an axis, which lies on the head, and hides its ends there. Each points its own way, so that no two look alike.
    /// </summary>
    private static Lock Roll(Comb comb, Vector3 root, float size, int seed)
    {
        const int Parts = 12;
        float Random(int kind) => Noise.Hash(seed, kind, 61);
        var away = Vector3.Normalize(comb.On(root, 0.02f) - root);
        var down = Vector3.Normalize(root - Scalp.Crown + new Vector3(0.01f, -0.02f, 0));
        var along = Vector3.Normalize(down - away * Vector3.Dot(down, away));
        var axis = Vector3.Normalize(along + Vector3.Cross(away, along) * (2 * Random(1) - 1) + away * (0.3f * Random(2)));
        var side = Vector3.Normalize(Vector3.Cross(axis, away));
        var (inwards, turns, radius) = (Vector3.Cross(side, axis),
            (1.2f + 0.3f * Random(4)) * (Random(5) < 0.5f ? -1 : 1), size * (0.0125f + 0.003f * Random(6)));
        if (Vector3.Dot(inwards, away) > 0) inwards = -inwards;
        var (way, outwards) = (new Vector3[Parts + 1], new Vector3[Parts + 1]);
        for (var i = 0; i <= Parts; i++)
        {
            var share = (float)i / Parts - 0.5f;
            var (sin, cos) = MathF.SinCos(MathF.Tau * turns * share);
            outwards[i] = side * sin - inwards * cos;
            way[i] = root + away * (radius * 0.9f) + outwards[i] * radius + axis * (size * 0.033f * share);
        }
        return new(way, outwards,
            [.. way.Select((_, i) => size * 0.0130f * Soft.Step(-0.2f, 0.25f, (float)i / Parts) * Soft.Step(1.2f, 0.75f, (float)i / Parts))],
            seed % HairPainter.Strips)
        { Bulge = 1, Across = 2, Span = new(0.05f, 0.85f) };
    }
}
