using System.Numerics;
using Moxaris.ContentBuilder.Body;
using Moxaris.ContentBuilder.Surfaces;

namespace Moxaris.ContentBuilder.Wardrobe.Hair;

/// <summary>Coils that wind around ways over the head.</summary>
public static class Curls
{
    private const int PerTurn = 8;

    /// <summary>Over the whole head, evenly, each with a size and direction of its own.</summary>
    public static IEnumerable<Lock> Short(Comb comb)
    {
        const int Count = 178;
        for (var i = 0; i < Count; i++)
        {
            float Random(int kind) => Noise.Hash(i, kind, 61);
            // Evenly over the upper part of a ball around the head; what grows elsewhere is left out.
            var y = 1 - 1.55f * (i + 0.5f) / Count;
            var (sin, cos) = MathF.SinCos(i * 2.39996f);
            var outwards = new Vector3(cos * MathF.Sqrt(1 - y * y), y, sin * MathF.Sqrt(1 - y * y));
            var root = comb.On(new Vector3(0, 1.645f, 0.045f) + outwards * new Vector3(0.092f, 0.105f, 0.108f), 0.004f);
            if (Scalp.Edge(root) < 0.004f) continue;
            var wish = Vector3.Normalize(Vector3.Normalize(root - Scalp.Crown) + new Vector3(Random(1) - 0.5f, Random(2) - 0.6f, Random(3) - 0.5f) * 2.2f);
            // Some lie below, others spring up.
            var (lift, length) = (0.014f + 0.016f * Random(4), (0.032f + 0.018f * Random(5)) * Soft.Step(-0.05f, 0.03f, Scalp.Edge(root)));
            var way = comb.Draw(root, length, (_, _) => wish, (_, travelled) => lift * Soft.Step(-0.01f, 0.015f, travelled));
            yield return Wind(comb, way, 0.0095f + 0.0045f * Random(6), 0.020f + 0.004f * Random(7), MathF.Tau * Random(8), i);
        }
    }

    /// <summary>A coil of that radius around a way, which gets narrower towards its end. The pitch is how far a turn leads on.</summary>
    private static Lock Wind(Comb comb, Vector3[] around, float radius, float pitch, float phase, int seed)
    {
        var length = around.Zip(around.Skip(1), Vector3.Distance).Sum();
        var parts = (int)(length / pitch * PerTurn);
        var middle = Comb.Even(around, parts);
        var outwards = comb.Outwards(middle);
        var (way, away) = (new Vector3[parts + 1], new Vector3[parts + 1]);
        for (var i = 0; i <= parts; i++)
        {
            var share = (float)i / parts;
            var along = Vector3.Normalize(middle[Math.Min(i + 1, parts)] - middle[Math.Max(i - 1, 0)]);
            var (sin, cos) = MathF.SinCos(phase + MathF.Tau * i / PerTurn);
            away[i] = outwards[i] * cos + Vector3.Cross(outwards[i], along) * sin;
            way[i] = middle[i] + away[i] * (radius * Soft.Step(-0.2f, 0.25f, share) * Soft.Step(1.5f, 0.5f, share));
        }
        return new(way, away, [.. way.Select((_, i) => 0.42f * pitch * Soft.Step(1.2f, 0.6f, (float)i / parts))], seed % HairPainter.Strips) { Across = 1, Span = new(0.05f, 0.93f) };
    }
}
