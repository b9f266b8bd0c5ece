using System.Numerics;
using Moxaris.ContentBuilder.Body;
using Moxaris.ContentBuilder.Surfaces;

namespace Moxaris.ContentBuilder.Wardrobe.Hair;

/// <summary>Hair that is combed back to one place, and what becomes of it there.</summary>
public static class TiedHair
{
    private static readonly Vector3 back = new(0, 1.70f, -0.065f);

    /// <summary>How short hair lies below it.</summary>
    public static Vector3 Back(Vector3 place) => Vector3.Normalize(back - place);

    /// <summary>From the hairline all around the head to the tie.</summary>
    public static void PullBack(Comb comb, HairMesh mesh, Vector3 tie, float volume)
    {
        const int Columns = 48, Fine = 40;
        var ways = Hairline(comb, Columns, offEars: 0.008f).Select(root =>
        {
            var way = comb.Draw(root, 0.5f, Wish, Lift, at => Vector3.Distance(at, tie) < 0.012f);
            return Comb.Even([.. way, tie], Fine);
        }).ToArray();
        mesh.Add(new Mass([.. ways, ways[0]], Off), new(38, 0.0022f) { Root = 0, Fringe = 0, Parts = 18 });

        // Ways that bend around the head cut corners, and short hair would come through.
        Vector3 Off(Vector3 place) => comb.Off(place, float.Lerp(0.002f, 0.0045f, Soft.Step(0.003f, 0.012f, Scalp.Edge(place))));

        // Over the head to its back first, then to the tie.
        Vector3 Wish(Vector3 at, float travelled) => Vector3.Normalize(Vector3.Lerp(back, tie, Soft.Step(0.03f, -0.04f, at.Z)) - at);

        // It is fullest on top of the head, and lies close where it passes over the ears.
        float Lift(Vector3 at, float travelled) => 0.0048f + Soft.Step(-0.004f, 0.024f, Scalp.Edge(at) - 0.012f * AtEars(at)) * Fullness(at, travelled);

        float Fullness(Vector3 at, float travelled) => 0.0055f * Soft.Step(0, 0.03f, travelled)
            + (volume + 0.010f * Soft.Step(1.69f, 1.75f, at.Y)) * Soft.Step(0, 0.07f, travelled) * Soft.Step(0.01f, 0.06f, Vector3.Distance(at, tie));

        static float AtEars(Vector3 at) => Soft.Step(1.69f, 1.66f, at.Y) * Soft.Step(0, 0.025f, at.Z);
    }

    /// <summary>Three cords that cross each other in turn along a way.</summary>
    public static IEnumerable<Lock> Braid(Comb comb, Vector3[] way, float thickness)
    {
        const int Rings = 63;
        const float Turns = 4.5f;
        var even = Comb.Even(way, Rings);
        // Whatever is below it, its cords lie in the same order, else it would lose its form between two kinds of clothes.
        var outwards = comb.Outwards(even);
        Comb.Soften(outwards, 60);
        for (var cord = 0; cord < 3; cord++)
        {
            var (line, width) = (new Vector3[Rings + 1], new float[Rings + 1]);
            for (var i = 0; i <= Rings; i++)
            {
                var share = (float)i / Rings;
                var along = Along(even, i);
                var side = Vector3.Normalize(Vector3.Cross(outwards[i], along));
                outwards[i] = Vector3.Cross(along, side);
                var size = thickness * float.Lerp(1, 0.62f, share) * MathF.Sqrt(Soft.Step(0, 0.08f, share));
                var angle = MathF.Tau * (Turns * share + cord / 3f);
                line[i] = even[i] + side * (MathF.Sin(angle) * size * 0.85f) + outwards[i] * (MathF.Sin(2 * angle) * size * 0.36f);
                width[i] = size * 0.72f;
            }
            Vector3[] away = [.. outwards.Select((outside, i) => Vector3.Normalize(outside - Along(line, i) * Vector3.Dot(outside, Along(line, i))))];
            yield return new(line, away, width, cord) { IsCord = true, Across = 5, Span = new(0.08f, 0.6f) };
        }

        static Vector3 Along(Vector3[] way, int i) => Vector3.Normalize(way[Math.Min(i + 1, Rings)] - way[Math.Max(i - 1, 0)]);
    }

    /// <summary>A loose bundle, as below a braid's band or of a ponytail: it gets full and ends in tips.</summary>
    /// <param name="wave">How far its locks swing to the sides.</param>
    public static IEnumerable<Lock> Tail(Comb comb, Vector3[] through, float radius, int count, float width, int parts = 14, float wave = 0)
    {
        var middle = Comb.Even(through, parts);
        var outwards = comb.Outwards(middle);
        for (var i = 0; i < count; i++)
        {
            var ((sin, cos), ring, swing) = (MathF.SinCos(i * 2.39996f), MathF.Sqrt((i + 0.5f) / count), Noise.Hash(i, 9, 9));
            var (way, away) = (new Vector3[parts + 1], new Vector3[parts + 1]);
            for (var part = 0; part <= parts; part++)
            {
                var share = (float)part / parts;
                var side = Vector3.Normalize(Vector3.Cross(outwards[part], middle[Math.Min(part + 1, parts)] - middle[Math.Max(part - 1, 0)]));
                away[part] = Vector3.Normalize(side * sin + outwards[part] * cos);
                way[part] = middle[part]
                    + away[part] * (radius * ring * float.Lerp(0.35f, 1, Soft.Step(0, 0.25f, share)) * (1 - 0.45f * Soft.Step(0.5f, 1, share)))
                    + side * (wave * Soft.Step(0.1f, 0.5f, share) * MathF.Sin(MathF.Tau * 1.6f * share + 1.5f * swing));
            }
            var longest = 0.85f + 0.15f * swing;
            yield return new(Comb.Even(way, parts, 0, longest), Comb.Even(away, parts, 0, longest),
                [.. way.Select((_, part) => width * Lock.Taper((float)part / parts, 0.6f, 0.5f))], i % HairPainter.Strips)
            { Span = new(0.05f, 1), Across = 2 };
        }
    }

    /// <summary>A ring of hair around a tail.</summary>
    public static Lock Band(Vector3 centre, Vector3 axis, float radius)
    {
        var way = Ring(centre, Vector3.Normalize(axis), 16, _ => radius, _ => 0, 1);
        return new(way, [.. way.Select(place => Vector3.Normalize(place - centre))], [.. way.Select(_ => 0.006f)], 1)
        {
            IsCord = true,
            Across = 5,
            Span = new(0.05f, 0.3f),
        };
    }

    /// <summary>A bun: cords that wind around an axis, the inner ones higher.</summary>
    public static IEnumerable<Lock> Coil(Comb comb, Vector3 centre, Vector3 axis, float radius)
    {
        const int Parts = 36;
        for (var cord = 0; cord < 3; cord++)
        {
            var (size, height) = (radius * (1 - 0.32f * cord), 0.012f * cord);
            var way = Ring(centre, axis, Parts, share => size * (1 + 0.07f * MathF.Sin(share * 9 + cord)),
                share => height + 0.005f * MathF.Sin(share * 14 + cord * 2), 1.15f);
            yield return new(way, [.. way.Select(place => Vector3.Normalize(place - centre + axis * 0.01f))],
                [.. way.Select((_, i) => 0.0175f * Soft.Step(-0.1f, 0.12f, i / (float)Parts) * Soft.Step(1.1f, 0.88f, i / (float)Parts))],
                cord)
            { IsCord = true, Across = 8, Span = new(0.08f, 0.6f) };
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

    /// <summary>Places at even distances along the edge of the hair: from the nape over one ear to the forehead, and back over the other.</summary>
    /// <param name="offEars">How much room there is between them and the ears, in which short hair shows.</param>
    public static IEnumerable<Vector3> Hairline(Comb comb, int count, float offEars)
    {
        const int Fine = 160;
        Vector3[] edge = [.. Enumerable.Range(0, Fine + 1).AsParallel().AsOrdered().Select(i =>
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * i / Fine);
            return comb.Draw(Scalp.Crown, 0.4f, (_, travelled) => Vector3.Lerp(new(sin, 0, -cos), -Vector3.UnitY, Soft.Step(0, 0.12f, travelled)),
                (_, _) => 0.002f, at => Scalp.Edge(at) < 0.003f || Scalp.AroundEar(at) < offEars || IsSideburn(at))[^1];
        })];
        var (at, travelled) = (0, 0f);
        var whole = edge.Zip(edge.Skip(1), Vector3.Distance).Sum();
        for (var i = 0; i < count; i++)
        {
            float part;
            while (travelled + (part = Vector3.Distance(edge[at], edge[at + 1])) < whole * i / count) (at, travelled) = (at + 1, travelled + part);
            yield return comb.On(Vector3.Lerp(edge[at], edge[at + 1], (whole * i / count - travelled) / part), 0.002f);
        }
    }

    /// <summary>What grows before the ears is too short for a tie or a curl.</summary>
    public static bool IsSideburn(Vector3 place) => place is { Y: < 1.625f, Z: > 0.047f };
}
