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
            var way = comb.Draw(root, 0.5f, Wish, (at, travelled) => 0.004f + (volume(at) + 0.002f * (i % 2)) * Soft.Step(0, 0.05f, travelled) * Soft.Step(0.01f, 0.06f, Vector3.Distance(at, tie)), at => Vector3.Distance(at, tie) < 0.012f);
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

    /// <summary>Loose ends, as below a braid's band or of a ponytail: they leave in one direction and spread.</summary>
    public static IEnumerable<Lock> Tail(Comb comb, Vector3 from, Vector3 direction, float length, float spread, int count, float width, float lift)
    {
        var side = Vector3.Normalize(Vector3.Cross(direction, Vector3.UnitX));
        for (var i = 0; i < count; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.39996f);
            var outwards = (Vector3.UnitX * sin + side * cos) * MathF.Sqrt((i + 0.5f) / count);
            var way = comb.Fall(from + outwards * (spread * 0.12f), Vector3.Normalize(direction) + outwards * spread * 9, length * (0.84f + 0.2f * Noise.Hash(i, 9, 9)), lift + 0.008f * (1 - outwards.Length()));
            yield return comb.Lay(Comb.Even(way, 10), width, i + 300, 0.5f, 0.6f);
        }
    }

    /// <summary>A ring of hair around a tail.</summary>
    public static Lock Band(Vector3 centre, Vector3 axis, float radius)
    {
        var way = Ring(centre, Vector3.Normalize(axis), 16, _ => radius, _ => 0, 1);
        return new(way, [.. way.Select(place => Vector3.Normalize(place - centre))], [.. way.Select(_ => 0.006f)], 1) { IsCord = true, Across = 5, Span = new(0.05f, 0.3f) };
    }

    /// <summary>A bun: cords that wind around an axis, the inner ones higher.</summary>
    public static IEnumerable<Lock> Coil(Comb comb, Vector3 centre, Vector3 axis, float radius)
    {
        for (var cord = 0; cord < 3; cord++)
        {
            var (size, height) = (radius * (1 - 0.32f * cord), 0.012f * cord);
            var way = Ring(centre, axis, 26, share => size * (1 + 0.07f * MathF.Sin(share * 9 + cord)), share => height + 0.005f * MathF.Sin(share * 14 + cord * 2), 1.15f);
            yield return new(way, [.. way.Select(place => Vector3.Normalize(place - centre + axis * 0.01f))], [.. way.Select((_, i) => 0.0175f * Soft.Step(-0.1f, 0.12f, i / 26f) * Soft.Step(1.1f, 0.88f, i / 26f))], cord) { IsCord = true, Across = 8, Span = new(0.03f, 0.56f) };
        }
    }

    private static Vector3[] Ring(Vector3 centre, Vector3 axis, int parts, Func<float, float> radius, Func<float, float> height, float turns)
    {
        var side = Vector3.Normalize(Vector3.Cross(axis, Vector3.UnitX));
        var other = Vector3.Cross(axis, side);
        return [.. Enumerable.Range(0, parts + 1).Select(i => i / (float)parts).Select(share =>
        {
            var (sin, cos) = MathF.SinCos(share * turns * MathF.Tau);
            return centre + (side * cos + other * sin) * radius(share) + axis * height(share);
        })];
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
