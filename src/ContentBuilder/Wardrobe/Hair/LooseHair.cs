using System.Numerics;
using Moxaris.ContentBuilder.Body;
using Moxaris.ContentBuilder.Surfaces;

namespace Moxaris.ContentBuilder.Wardrobe.Hair;

/// <summary>Hair that falls from a parting to all sides, in layers that cover each other.</summary>
public sealed record LooseHair
{
    /// <summary>The parting runs from the forehead to the crown.</summary>
    public Vector3 Front { get; init; } = new(0.03f, 1.715f, 0.142f);

    public Vector3 Back { get; init; } = new(0.012f, 1.752f, 0.015f);

    /// <summary>
    /// From the lowest one to the top. Each begins at a share of the way down, lies so far off the head, and has so many locks of half
    /// this width.
    /// </summary>
    public (float Start, float Lift, int Count, float Width)[] Layers { get; init; } = [(0.42f, 0.008f, 22, 0.022f), (0.2f, 0.013f, 24, 0.022f), (0, 0.019f, 28, 0.021f)];

    /// <summary>The height at which locks end, by a place above it.</summary>
    public Func<Vector3, float> End { get; init; } = _ => 1.49f;

    /// <summary>How much ends differ from lock to lock.</summary>
    public float Ragged { get; init; } = 0.015f;

    /// <summary>How strongly tips turn to the neck; negative ones turn out.</summary>
    public float Tuck { get; init; } = 1;

    /// <summary>How far locks swing to the sides, and how long a wave is.</summary>
    public (float Size, float Length) Wave { get; init; } = (0, 0.1f);

    /// <summary>How far the front locks stay out of the face, in metres from the middle.</summary>
    public float Curtain { get; init; } = 0.085f;

    public int Parts { get; init; } = 12;

    /// <summary>Metres to the parting, where skin shows.</summary>
    public float Parting(Vector3 place) => Vector3.Distance(place, Nearest(place)) - 0.0005f;

    public IEnumerable<Lock> Grow(Comb comb)
    {
        for (var layer = 0; layer < Layers.Length; layer++)
        {
            var (start, lift, count, width) = Layers[layer];
            for (var i = 0; i < count; i++)
            {
                var seed = layer * 100 + i;
                var ragged = Ragged * (Noise.Hash(seed, 4, 4) - 0.5f) + 0.006f * layer;
                var way = comb.Draw(Root((i + 0.25f + 0.5f * Noise.Hash(seed, 1, 1)) / count), 0.9f, (at, _) => Wish(at), Lift, at => at.Y < End(at) + ragged);
                if (way.Length < 6) continue;
                var even = Comb.Even(way, Parts, start);
                var lockOfHair = comb.Lay(even, width * (0.9f + 0.25f * Noise.Hash(seed, 2, 2)), seed, start > 0 ? 0.1f : 0.85f, 0.7f);
                yield return Waved(lockOfHair, seed);
            }

            // Flat at the root and full over the ears, so that they don't show through.
            float Lift(Vector3 at, float travelled) => float.Lerp(0.003f, lift, Soft.Step(0, 0.045f, travelled)) + 0.012f * Soft.Step(1.70f, 1.64f, at.Y) * Soft.Step(0.04f, 0.08f, MathF.Abs(at.X)) * Soft.Step(0.09f, 0.05f, at.Z)
                + 0.010f * Soft.Step(1.52f, 1.45f, at.Y) * Soft.Step(0.04f, -0.02f, at.Z); // over collars and hoods, yet within reach of the skin
        }
    }

    private Vector3 Wish(Vector3 at)
    {
        var way = Vector3.Normalize((at - Nearest(at)) with { Y = 0 } + new Vector3(1e-4f, 0, 0));
        way.Z = MathF.Min(way.Z, -0.22f * MathF.Abs(way.X));
        way = Vector3.Lerp(way, -Vector3.UnitY, Soft.Step(1.745f, 1.67f, at.Y));
        if (at.Z > 0.06f && at.Y < 1.705f) way += new Vector3(Math.Clamp((Curtain - MathF.Abs(at.X)) * 40, 0, 1.4f) * (at.X < Front.X ? -1 : 1), 0, at.Z > 0.1f ? -0.5f : 0);
        var end = End(at);
        return way + new Vector3(-at.X * 9, 0, (0.03f - at.Z) * 4) * Tuck * Soft.Step(end + 0.07f, end + 0.01f, at.Y);
    }

    /// <summary>Roots lie along one side of the parting, around its end at the crown, and back along the other side.</summary>
    private Vector3 Root(float turn)
    {
        const float Side = 0.27f, Gap = 0.003f;
        if (turn < Side) return Vector3.Lerp(Front, Back, turn / Side) + new Vector3(Gap, 0, 0);
        if (turn > 1 - Side) return Vector3.Lerp(Front, Back, (1 - turn) / Side) - new Vector3(Gap, 0, 0);
        var (sin, cos) = MathF.SinCos((turn - Side) / (1 - 2 * Side) * MathF.PI);
        return Back + new Vector3(cos, 0, -sin) * Gap;
    }

    private Vector3 Nearest(Vector3 place) => Vector3.Lerp(Front, Back, Math.Clamp(Vector3.Dot(place - Front, Back - Front) / (Back - Front).LengthSquared(), 0, 1));

    private Lock Waved(Lock straight, int seed)
    {
        if (Wave.Size == 0) return straight;
        var (way, travelled) = ((Vector3[])straight.Way.Clone(), 0f);
        var phase = 1.5f * Noise.Hash(seed, 6, 6);
        for (var i = 1; i < way.Length; i++)
        {
            var along = straight.Way[i] - straight.Way[i - 1];
            travelled += along.Length();
            var side = Vector3.Normalize(Vector3.Cross(straight.Out[i], along));
            var (sin, cos) = MathF.SinCos(MathF.Tau * travelled / Wave.Length + phase);
            way[i] += (side * sin + straight.Out[i] * (0.5f + 0.5f * cos)) * (Wave.Size * Soft.Step(0.05f, 0.16f, travelled));
        }
        return straight with { Way = way };
    }
}
