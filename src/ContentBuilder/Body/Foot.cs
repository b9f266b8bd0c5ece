using System.Numerics;

namespace Moxaris.ContentBuilder.Body;

/// <summary>Ankle, heel, sole and toes: the rings of the leg turn forward around the instep.</summary>
public static class Foot
{
    /// <summary>
    /// Each ring crosses the foot from the instep to the heel or the sole: sideways place of its middle, then height and depth of
    /// both ends, in mm, and how far the outer side stays behind.
    /// </summary>
    private static readonly (float X, Vector2 Instep, Vector2 Sole, float Slant)[] Rings =
    [
        (103, new(86, 16), new(82, -64), 0),
        (104, new(75, 30), new(52, -72), 0),
        (104, new(65, 45), new(20, -68), 0),
        (105, new(55, 60), new(1, -44), 0),
        (107, new(45, 77), new(0, -4), .1f),
        (109, new(38, 90), new(0, 38), .22f),
        (111, new(31, 103), new(0, 76), .36f),
    ];

    /// <summary>
    /// Toes from the big one: how many columns of the ball they take, where they end, and the half width and half height of the tip, in mm.
    /// </summary>
    private static readonly (string Name, int Columns, Vector3 Middle, Vector3 Tip, float Width, float Height)[] Toes =
    [
        ("big", 2, new(81, 14, 143), new(85, 11, 172), 12, 9.5f),
        ("second", 2, new(103, 13, 143), new(104, 9, 168), 7.6f, 7.2f),
        ("third", 2, new(118, 12, 135), new(119, 8.5f, 158), 7, 6.8f),
        ("fourth", 1, new(131, 11, 125), new(131, 8, 147), 6.6f, 6.4f),
        ("little", 1, new(143.5f, 10, 113), new(142, 7.5f, 133), 6.6f, 6.2f),
    ];

    public static int RingCount => Rings.Length;

    internal static IEnumerable<Nail> Nails =>
        Toes.Select(toe => new Nail(toe.Tip / 1000, Vector3.Normalize(toe.Tip - toe.Middle), Vector3.UnitY, toe.Width / 1000));

    public static (Vector3 Origin, Vector3 Direction) Ray(int ring, int column)
    {
        var (x, instep, sole, slant) = Rings[ring];
        var (middle, forward) = ((instep + sole) / 2, Vector2.Normalize(instep - sole));
        var (sin, cos) = MathF.SinCos(Leg.Angle(column));
        return (new Vector3(x, middle.X, middle.Y) / 1000, Vector3.Normalize(new(sin, cos * forward.X, cos * forward.Y - sin * slant)));
    }

    public static void Build(Cage cage, int[] ankle, float man)
    {
        var last = ankle;
        for (var ring = 0; ring < Rings.Length; ring++)
        {
            var next = new int[Leg.Columns];
            for (var column = 0; column < Leg.Columns; column++)
            {
                var (origin, direction) = Ray(ring, column);
                var point = origin + direction * Measures.Foot.At(ring, column, man);
                next[column] = cage.Add(point with { Y = MathF.Max(point.Y, 0) }, Weights(point));
            }
            var (from, to) = (ring, ring + 1);
            cage.Join(Chart.Leg, next, last, column => Place(to, column), column => Place(from, column), closed: true);
            last = next;
        }
        AddToes(cage, last);
    }

    /// <summary>The columns inside and outside of the ball split into a top and a bottom one, then every toe takes its own.</summary>
    private static void AddToes(Cage cage, int[] ball)
    {
        const int inner = 15, outer = 7, across = 8;
        var (top, bottom) = (new int[across + 1], new int[across + 1]);
        var mix = BoneMix.Between("RightFoot", "RightToes", 0.85f);
        for (var i = 0; i <= across; i++)
        {
            // a cleft lies between two toes, a little behind their roots
            var beside = Toes.Where((_, toe) => i >= Start(toe) && i <= Start(toe) + Toes[toe].Columns).ToArray();
            var root = Vector3.Zero;
            foreach (var toe in beside)
            {
                var side = (2f * (i - Start(Array.IndexOf(Toes, toe))) / toe.Columns - 1) * toe.Width;
                root += (toe.Middle + new Vector3(side, 0, side == 0 ? -12 : -16)) / beside.Length;
            }
            var ridge = beside is [{ Columns: 2 }];
            var height = beside.Average(toe => toe.Height);
            top[i] = cage.Add((root + new Vector3(0, height * (ridge ? 1.3f : 0.8f), 0)) / 1000, mix);
            bottom[i] = cage.Add((root with { Y = ridge ? 0.5f : 3f }) / 1000, mix);
        }

        Vector2 Flat(int point) => new(cage.Points[point].X, -cage.Points[point].Z);
        void Face(Chart chart, params int[] corners) => cage.Add(chart, corners, [.. corners.Select(Flat)]);
        // columns of the ball: the inner one, those on top, the outer one, those below
        int Above(int i) => ball[(inner + i) % 16];
        int Below(int i) => ball[inner - i];
        for (var i = 0; i < across; i++)
        {
            Face(Chart.ToesTop, top[i], top[i + 1], Above(i + 1), Above(i));
            Face(Chart.ToesBottom, bottom[i + 1], bottom[i], Below(i), Below(i + 1));
        }
        Face(Chart.ToesBottom, bottom[0], top[0], ball[inner]);
        Face(Chart.ToesBottom, top[across], bottom[across], ball[outer]);

        cage.Settle([.. ball, .. top], 1);

        for (var t = 0; t < Toes.Length; t++)
        {
            var toe = Toes[t];
            var columns = Enumerable.Range(Start(t), toe.Columns + 1).ToArray();
            int[] root = [.. columns.Select(i => top[i]), .. columns.Reverse().Select(i => bottom[i])];
            Digit.Station At(float share, float size)
            {
                var middle = Vector3.Lerp(toe.Middle, toe.Tip, share) / 1000;
                return new(middle, toe.Width * size / 1000, MathF.Min(toe.Height * size / 1000, middle.Y), BoneMix.Of("RightToes"), -middle.Z);
            }
            new Digit(cage, Vector3.UnitX, Vector3.UnitY, Chart.ToesTop, Chart.ToesBottom)
                .Grow(root, [At(0, 1), At(0.62f, 1.05f), At(1.04f, 0.84f)], toe.Middle.X / 1000, i => Flat(root[i]));
        }
    }

    /// <summary>The first column of a toe.</summary>
    private static int Start(int toe) => Toes.Take(toe).Sum(before => before.Columns);

    private static Vector2 Place(int ring, int column) => new(column * 0.027f, .119f - ring * 0.022f);

    private static BoneMix Weights(Vector3 point)
    {
        var mix = BoneMix.Lerp(BoneMix.Of("RightFoot"), BoneMix.Of("RightLowerLeg"), Soft.Step(.06f, .135f, point.Y) * Soft.Step(.05f, .0f, point.Z));
        return BoneMix.Lerp(mix, BoneMix.Of("RightToes"), Soft.Step(.095f, .15f, point.Z));
    }
}
