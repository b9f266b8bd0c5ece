using System.Numerics;
using Moxaris.ContentBuilder.Body;
using Moxaris.ContentBuilder.Surfaces;

namespace Moxaris.ContentBuilder.Wardrobe.Hair;

/// <summary>Hair that is combed back to one place, and what becomes of it there.</summary>
public static class TiedHair
{
    /// <summary>Locks from the hairline all around the head to the tie, the lower ones first.</summary>
    public static IEnumerable<Lock> PullBack(Comb comb, Vector3 tie, Func<Vector3, float> volume, int count = 54, float width = 0.017f)
    {
        for (var i = 0; i < count; i++)
        {
            // Around the hairline, from the middle of the forehead over one ear to the nape and back over the other.
            var turn = (i + 0.3f * Noise.Hash(i, 8, 8)) / count;
            var root = Hairline(turn);
            if (Vector3.Distance(root, tie) < 0.03f) continue;
            Vector3 Wish(Vector3 at, float travelled)
            {
                var to = Vector3.Normalize(tie - at);
                // Over the top of the head first, then down to the tie.
                var over = new Vector3(0, 0.15f, -1);
                return Vector3.Lerp(over, to, Soft.Step(0, 0.10f, travelled) * 0.6f + 0.4f * Soft.Step(1.74f, 1.66f, at.Y));
            }
            var way = comb.Draw(root, 0.5f, Wish, (at, travelled) => 0.004f + (volume(at) + 0.002f * (i % 3)) * Soft.Step(0, 0.05f, travelled) * Soft.Step(0.01f, 0.06f, Vector3.Distance(at, tie)), at => Vector3.Distance(at, tie) < 0.012f);
            var even = Comb.Even(way, 10);
            even[^1] = tie;
            yield return comb.Lay(even, width, i, 0.9f, 0.45f) with { Span = new(0.02f, 0.5f) };
        }
    }

    /// <summary>Three cords that cross each other in turn along a way.</summary>
    public static IEnumerable<Lock> Braid(Comb comb, Vector3[] way, float thickness, int rings = 40)
    {
        var (even, turns) = (Comb.Even(way, rings), 5.5f);
        var outwards = comb.Outwards(even);
        for (var cord = 0; cord < 3; cord++)
        {
            var (line, width) = (new Vector3[rings + 1], new float[rings + 1]);
            for (var i = 0; i <= rings; i++)
            {
                var share = (float)i / rings;
                var along = Vector3.Normalize(even[Math.Min(i + 1, rings)] - even[Math.Max(i - 1, 0)]);
                var side = Vector3.Normalize(Vector3.Cross(outwards[i], along));
                var size = thickness * float.Lerp(1, 0.62f, share) * Soft.Step(-0.06f, 0.05f, share);
                var angle = MathF.Tau * (turns * share + cord / 3f);
                line[i] = even[i] + side * (MathF.Sin(angle) * size * 0.85f) + outwards[i] * (MathF.Sin(2 * angle) * size * 0.45f);
                width[i] = size * 0.72f;
            }
            yield return new(line, comb.Outwards(line), width, cord) { IsCord = true, Across = 6, Span = new(0.03f, 0.56f) };
        }
    }

    /// <summary>Loose ends, as below a braid's tie or of a ponytail.</summary>
    public static IEnumerable<Lock> Tail(Comb comb, Vector3 from, float length, Func<Vector3, float, Vector3> wish, float thickness, int count, float width, Func<Vector3, float, float> lift)
    {
        for (var i = 0; i < count; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.4f);
            var spread = new Vector3(sin, 0, cos) * thickness * MathF.Sqrt((i + 0.5f) / count);
            var way = comb.Draw(from + spread * 0.3f, length * (0.85f + 0.2f * Noise.Hash(i, 9, 9)), (at, travelled) => wish(at, travelled) + spread * (3.5f * Soft.Step(0.10f, 0, travelled)), (at, travelled) => lift(at, travelled) + spread.Length() * 0.5f);
            yield return comb.Lay(Comb.Even(way, 9), width, i + 300, 0.5f, 0.6f);
        }
    }

    /// <summary>The edge of the hair on the skin, for a turn from 0 to 1 around the head.</summary>
    private static Vector3 Hairline(float turn)
    {
        (float Turn, Vector3 Place)[] corners =
        [
            (0, new(0, 1.708f, 0.146f)), (0.09f, new(0.045f, 1.702f, 0.130f)), (0.17f, new(0.075f, 1.680f, 0.100f)), (0.24f, new(0.090f, 1.640f, 0.070f)),
            (0.30f, new(0.096f, 1.650f, 0.03f)), (0.37f, new(0.092f, 1.62f, -0.012f)), (0.44f, new(0.055f, 1.55f, -0.035f)), (0.5f, new(0, 1.54f, -0.04f)),
        ];
        var half = turn > 0.5f ? 1 - turn : turn;
        var next = Math.Max(1, Array.FindIndex(corners, corner => corner.Turn >= half));
        var place = Vector3.Lerp(corners[next - 1].Place, corners[next].Place, (half - corners[next - 1].Turn) / (corners[next].Turn - corners[next - 1].Turn));
        return turn > 0.5f ? place with { X = -place.X } : place;
    }
}
