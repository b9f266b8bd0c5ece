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
        const int Count = 250;
        for (var i = 0; i < Count; i++)
        {
            // Evenly over a ball around the head; what grows elsewhere is left out.
            var y = 1 - 1.9f * (i + 0.5f) / Count;
            var (sin, cos) = MathF.SinCos(i * 2.39996f);
            var outwards = new Vector3(cos * MathF.Sqrt(1 - y * y), y, sin * MathF.Sqrt(1 - y * y));
            var root = comb.On(new Vector3(0, 1.645f, 0.045f) + outwards * new Vector3(0.092f, 0.105f, 0.108f), 0.006f);
            var inside = Soft.Step(0, Full, Scalp.Edge(root));
            if (inside > 0) yield return Roll(comb, root, float.Lerp(0.7f, 1, inside), i);
        }
    }

    /// <summary>From the skin in a narrowing spiral outwards. The axis leans to a side of its own, so that no two look alike.</summary>
    private static Lock Roll(Comb comb, Vector3 root, float size, int seed)
    {
        const int Parts = 11;
        float Random(int kind) => Noise.Hash(seed, kind, 61);
        var away = Vector3.Normalize(comb.On(root, 0.02f) - root);
        var axis = Vector3.Normalize(away + 0.9f * new Vector3(Random(1) - 0.5f, Random(2) - 0.7f, Random(3) - 0.5f));
        var side = Vector3.Normalize(Vector3.Cross(axis, new(0.3f, 0.2f, 1)));
        var (other, turns, radius) = (Vector3.Cross(axis, side), (1.2f + 0.5f * Random(4)) * (Random(5) < 0.5f ? -1 : 1), size * (0.0125f + 0.004f * Random(6)));
        var (way, outwards) = (new Vector3[Parts + 1], new Vector3[Parts + 1]);
        for (var i = 0; i <= Parts; i++)
        {
            var share = (float)i / Parts;
            var (sin, cos) = MathF.SinCos(MathF.Tau * (turns * share + Random(7)));
            var around = side * cos + other * sin;
            way[i] = root + around * (radius * float.Lerp(1, 0.3f, share)) + axis * (size * (0.003f + (0.010f + 0.010f * Random(8)) * share));
            outwards[i] = Vector3.Normalize(axis + around * 0.7f);
        }
        return new(way, outwards, [.. way.Select((_, i) => size * 0.0088f * Soft.Step(-0.3f, 0.2f, (float)i / Parts) * Soft.Step(1.25f, 0.6f, (float)i / Parts))], seed % HairPainter.Strips) { Bulge = 0.8f, Across = 2, Span = new(0.05f, 0.9f) };
    }
}
