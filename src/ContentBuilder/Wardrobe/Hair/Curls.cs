using System.Numerics;
using Moxaris.ContentBuilder.Body;
using Moxaris.ContentBuilder.Surfaces;

namespace Moxaris.ContentBuilder.Wardrobe.Hair;

/// <summary>Coils that wind around ways over the head.</summary>
public static class Curls
{
    private const int PerTurn = 7;

    /// <summary>So far from the hairline curls are as long as they get.</summary>
    private const float Full = 0.035f;

    /// <summary>Over the whole head, evenly, each with a size and direction of its own.</summary>
    public static IEnumerable<Lock> Short(Comb comb)
    {
        const int Count = 250;
        for (var i = 0; i < Count; i++)
        {
            float Random(int kind) => Noise.Hash(i, kind, 61);
            // Evenly over a ball around the head; what grows elsewhere is left out.
            var y = 1 - 1.9f * (i + 0.5f) / Count;
            var (sin, cos) = MathF.SinCos(i * 2.39996f);
            var outwards = new Vector3(cos * MathF.Sqrt(1 - y * y), y, sin * MathF.Sqrt(1 - y * y));
            var root = comb.On(new Vector3(0, 1.645f, 0.045f) + outwards * new Vector3(0.092f, 0.105f, 0.108f), 0.004f);
            // At the hairline they are short and close, and turn back instead of hanging out.
            var inside = Soft.Step(0, Full, Scalp.Edge(root));
            if (inside <= 0) continue;
            var wish = Vector3.Normalize(Vector3.Normalize(root - Scalp.Crown) * float.Lerp(-2, 1, inside) + new Vector3(Random(1) - 0.5f, Random(2) - 0.6f, Random(3) - 0.5f) * 2.2f);
            // Some lie below, others spring up.
            var (lift, length) = (float.Lerp(0.009f, 0.021f + 0.010f * Random(4), inside), (0.028f + 0.014f * Random(5)) * float.Lerp(0.6f, 1, inside));
            var way = comb.Draw(root, length, (_, _) => wish, (_, travelled) => lift * Soft.Step(-0.01f, 0.015f, travelled));
            yield return Wind(comb, way, (0.0095f + 0.0035f * Random(6)) * float.Lerp(0.6f, 1, inside), 0.020f + 0.004f * Random(7), MathF.Tau * Random(8), i);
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
        return new(way, away, [.. way.Select((_, i) => 0.5f * pitch * Soft.Step(1.2f, 0.6f, (float)i / parts))], seed % HairPainter.Strips) { Across = 1, Span = new(0.05f, 0.93f) };
    }
}
