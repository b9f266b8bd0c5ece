using System.Numerics;
using Moxaris.ContentBuilder.Body;
using Moxaris.Engine.Graphics;

namespace Moxaris.ContentBuilder.Wardrobe;

/// <summary>
/// How clothes lie on somebody who smoothed them down while sitting: bands around both legs lead from the waist over lap and seat to
/// the knees, and fall from there. Each thread runs from band to band as far as it is long.
/// </summary>
public sealed class Lap
{
    /// <summary>The spots of each half of a band.</summary>
    private const int Spots = 49;

    /// <summary>How far bands are apart, in metres or, where they turn, in degrees.</summary>
    private const float Step = 0.012f, Turn = 4;

    /// <summary>Where bands turn from the waist to the thighs: above the lap and in front of the belly.</summary>
    private const float AboveLap = 0.022f, BeforeBelly = 0.03f;

    /// <summary>Where thighs end on the seat, and where bands turn down to the shins.</summary>
    private const float BeforeKnees = 0.07f, BelowKnees = 0.03f;

    /// <summary>How far below there calves are widest at most.</summary>
    private const float Calves = 0.12f;

    /// <summary>How wide cloth lies on the seat, and how far behind the body.</summary>
    private const float SeatWidth = 0.32f, BehindBody = -0.03f;

    /// <summary>How far cloth lies off the skin.</summary>
    internal const float Ease = 0.011f;

    /// <summary>How far it sinks in between the thighs, and how wide that is on each side.</summary>
    private const float Sinking = 0.03f, BetweenThighs = 0.095f;

    private static readonly Vector2[] aside = [.. Enumerable.Range(0, 24)
        .Select(i => MathF.SinCos(i * MathF.Tau / 24) is var (sin, cos) ? new Vector2(sin, cos) * Ease : default)];

    /// <summary>From the middle of the front over one side to the middle of the back: the left side, then the right one.</summary>
    private readonly List<Vector3[][]> bands = [];

    private readonly float[][] lengths;

    /// <summary>The last band around the thighs.</summary>
    private readonly int knees;

    /// <param name="skin">The edges of the triangles of body and legs as they sit.</param>
    public Lap((Vector3 From, Vector3 To)[] skin, Vector3 hip, Vector3 knee)
    {
        var points = skin.Select(edge => edge.From).ToArray();
        Waist = points.Where(point => MathF.Abs(point.Z - float.Lerp(hip.Z, knee.Z, 0.5f)) < 0.02f && point.Y < hip.Y + 0.14f).Max(point => point.Y) + AboveLap;
        var above = new Vector3(0, Waist,
            points.Where(point => MathF.Abs(point.Y - Waist) < 0.03f && point.Z < hip.Z + 0.2f).Max(point => point.Z) + BeforeBelly);
        (Front, Knees) = (above.Z, knee.Z);
        // Behind the calves: they would come through cloth that turns down any nearer to the knees.
        var under = Lowest(knee.Z - BeforeKnees) - BelowKnees;
        var below = new Vector3(0, under, points.Where(point => point.Y < under && point.Y > under - Calves).Min(point => point.Z) - Ease);
        // On the seat the cloth lies flat, also beside what is round.
        var back = points.Where(point => point.Y < hip.Y).Min(point => point.Z) - BehindBody;
        Vector3[] seat = [.. Enumerable.Range(0, 40)
            .Select(i => float.Lerp(back, knee.Z - BeforeKnees, i / 39f))
            .Select(z => new Vector3(SeatWidth / 2, Lowest(MathF.Max(z, back + 0.04f)), z))];
        Vector3[] other = [.. seat.Select(place => place with { X = -place.X })];
        skin = [.. skin, .. seat.Zip(seat.Skip(1)), .. other.Zip(other.Skip(1)), (seat[0], other[0])];

        for (var turn = 0f; turn < 90; turn += Turn) Add(skin, above, turn, -1);
        for (var z = above.Z; z < below.Z; z += Step) Add(skin, new(0, below.Y, z), 90, 1);
        knees = bands.Count - 1;
        Vector3[] falling = [.. points.Where(point => point.Z > below.Z && point.Y > below.Y)];
        for (var turn = 90 - Turn; turn > 0; turn -= Turn) Add(skin, below, turn, 1, falling);
        for (var down = 0f; down < 0.2f; down += Step) Add(skin, below - Vector3.UnitY * down, 0, 0, falling);
        for (var round = 0; round < 6; round++) Smooth();
        lengths = [.. bands.Select(band => band.Select(side => Length(side)).ToArray())];
        Distance = Field();

        float Lowest(float z) => points.Where(point => MathF.Abs(point.Z - z) < 0.015f && point.Y > knee.Y - 0.13f).Min(point => point.Y);
    }

    /// <summary>
    /// Where a skirt ends: below a line from its end in front to the one below the thighs, and before that one. It hangs from the first band by a
    /// length, and is so much wider than that band.
    /// </summary>
    public readonly record struct Hem(float Length, float Width, Vector3 Front, Vector3 Back)
    {
        private const float Round = 0.05f;

        /// <summary>How far a place is beyond it.</summary>
        public float Beyond(Vector3 place)
        {
            var (line, ahead) = (Front - Back, place.Z - Back.Z);
            var below = (ahead * line.Y - (place.Y - Back.Y) * line.Z) / new Vector2(line.Y, line.Z).Length();
            var blend = MathF.Max(Round - MathF.Abs(below - ahead), 0);
            return MathF.Min(below, ahead) - blend * blend / Round / 4;
        }
    }

    /// <summary>The height of the first band. What is above it goes with the hips.</summary>
    public float Waist { get; }

    /// <summary>How far ahead the belly ends and the thighs begin to lie, and where the knees are.</summary>
    public float Front { get; }

    public float Knees { get; }

    /// <summary>How far places are outside of it.</summary>
    public DistanceField Distance { get; }

    public Hem HemOf(float length, float width)
    {
        var back = Along(Thread(0, 1, length, width)[..(knees + 1)], length);
        // However long it is, what falls behind the calves ends there, too.
        var calves = bands.Skip(knees + 1).SelectMany(band => band.SelectMany(side => side)).Min(place => place.Z);
        return new(length, width, Along(Thread(0, 0, length, width), length), back with { Z = MathF.Min(back.Z, calves) });
    }

    /// <summary>The place of a spot of the skirt.</summary>
    /// <param name="way">Seen from the middle of the first band.</param>
    /// <param name="length">How far it hangs below that.</param>
    public Vector3 At(Vector3 way, float length, Hem hem)
    {
        var side = way.X < 0 ? 0 : 1;
        var thread = Thread(side, Around(bands[0][side], way), hem.Length, hem.Width);
        var end = Math.Max(1, Array.FindIndex(thread, place => hem.Beyond(place) >= 0));
        var (before, beyond) = (hem.Beyond(thread[end - 1]), hem.Beyond(thread[end]));
        thread[end] = Vector3.Lerp(thread[end - 1], thread[end], Math.Clamp(before / (before - beyond), 0, 1));
        return Along(thread, Length(thread.AsSpan(0, end + 1)) * length / hem.Length);
    }

    /// <summary>The place of a spot of a top, whose threads end as they are cut. What is above the first band is straight above it.</summary>
    public Vector3 Below(Vector3 way, float length)
    {
        var side = way.X < 0 ? 0 : 1;
        var thread = Thread(side, Around(bands[0][side], way), 1, 1);
        return length > 0 ? Along(thread, length) : thread[0] - Vector3.UnitY * length;
    }

    /// <summary>The way of a thread over all bands. What is too wide goes below the thighs, where nobody sees it.</summary>
    private Vector3[] Thread(int side, float around, float length, float width)
    {
        var thread = new Vector3[bands.Count];
        var walked = 0f;
        for (var band = 0; band < thread.Length; band++)
        {
            var spare = MathF.Max(1, float.Lerp(1, width, MathF.Min(1, walked / length)) * lengths[0][side] / lengths[band][side]);
            var at = (1 - MathF.Pow(1 - around, spare)) * (Spots - 1);
            var i = Math.Min((int)at, Spots - 2);
            thread[band] = Vector3.Lerp(bands[band][side][i], bands[band][side][i + 1], at - i);
            if (band > 0) walked += Vector3.Distance(thread[band - 1], thread[band]);
        }
        return thread;
    }

    private static Vector3 Along(ReadOnlySpan<Vector3> line, float length)
    {
        for (var i = 1; i < line.Length; i++)
        {
            var step = Vector3.Distance(line[i - 1], line[i]);
            if (step >= length) return Vector3.Lerp(line[i - 1], line[i], length / step);
            length -= step;
        }
        return line[^1];
    }

    private static float Length(ReadOnlySpan<Vector3> line)
    {
        var length = 0f;
        for (var i = 1; i < line.Length; i++) length += Vector3.Distance(line[i - 1], line[i]);
        return length;
    }

    /// <summary>The share of half a band that lies before a direction.</summary>
    private static float Around(Vector3[] line, Vector3 way)
    {
        var (middle, angle) = ((line[0] + line[^1]) / 2, Angle(way));
        for (var i = 1; i < Spots; i++)
            if (Angle(line[i] - middle) is var next && next >= angle)
                return (i - 1 + Math.Clamp((angle - Angle(line[i - 1] - middle)) / (next - Angle(line[i - 1] - middle)), 0, 1)) / (Spots - 1);
        return 1;

        static float Angle(Vector3 way) => MathF.Atan2(MathF.Abs(way.X), way.Z);
    }

    /// <summary>Lays a straight band around the skin that a plane cuts.</summary>
    /// <param name="turn">How far the plane is turned from level, in degrees.</param>
    /// <param name="half">Which half of the plane counts: behind the place, before it, or both.</param>
    /// <param name="falling">From these places, cloth falls straight down to the plane.</param>
    private void Add((Vector3 From, Vector3 To)[] skin, Vector3 place, float turn, int half, params Vector3[] falling)
    {
        var (sin, cos) = MathF.SinCos(turn * MathF.PI / 180);
        var (up, ahead) = (new Vector3(0, sin, cos), new Vector3(0, -cos, sin));
        var cut = new List<Vector2>();
        foreach (var (from, to) in skin)
        {
            var (a, b) = (Vector3.Dot(from - place, ahead), Vector3.Dot(to - place, ahead));
            if (a < 0 == b < 0) continue;
            var point = Vector3.Lerp(from, to, a / (a - b));
            if (Vector3.Dot(point - place, up) is var height && height * half >= 0) cut.Add(new(point.X, height));
        }
        cut.AddRange(falling.Select(point => (point, Height: (point.Z - place.Z) / cos))
            .Where(fall => fall.point.Y > place.Y + sin * fall.Height)
            .Select(fall => new Vector2(fall.point.X, fall.Height)));
        var hull = Hull(Hull(cut).SelectMany(point => aside.Select(way => point + way)));
        var middle = (hull.Min(point => point.Y) + hull.Max(point => point.Y)) / 2;
        var sinking = Sinking * Soft.Step(0, 45, turn) * Soft.Step(Front + 0.2f, Front + 0.1f, place.Z);
        bands.Add([.. ((int[])[-1, 1]).Select(side => Side(hull, side)
            .Select(point => new Vector3(point.X, 0, 0) + place + up * (point.Y - Sunk(point)))
            .ToArray())]);

        float Sunk(Vector2 point) => point.Y > middle ? sinking * Soft.Step(BetweenThighs, 0, MathF.Abs(point.X)) : 0;
    }

    private DistanceField Field()
    {
        // Each band is a ring: down one side and up the other.
        const int Around = 2 * (Spots - 1);
        var mesh = new Mesh { Positions = [.. bands.SelectMany(band => band[0].Concat(band[1].Reverse().Skip(1).SkipLast(1)))] };
        mesh.Submeshes.Add([.. from band in Enumerable.Range(0, bands.Count - 1)
                               from i in Enumerable.Range(0, Around)
                               let next = (i + 1) % Around
                               from corner in (int[])[
                                   band * Around + i, band * Around + next, (band + 1) * Around + i, band * Around + next,
                                   (band + 1) * Around + next, (band + 1) * Around + i,
                               ]
                               select corner]);
        mesh.RecalculateNormals();
        return new(mesh.Positions, mesh.Normals, mesh.Submeshes[0], 0.048f);
    }

    /// <summary>The corners of the smallest round form that has all points in it.</summary>
    private static Vector2[] Hull(IEnumerable<Vector2> points)
    {
        Vector2[] sorted = [.. points.OrderBy(point => point.Y).ThenBy(point => point.X)];
        return [.. Chain(sorted), .. Chain(sorted.Reverse())];

        static List<Vector2> Chain(IEnumerable<Vector2> points)
        {
            var chain = new List<Vector2>();
            foreach (var point in points)
            {
                while (chain.Count > 1 && Cross(chain[^1] - chain[^2], point - chain[^1]) <= 0) chain.RemoveAt(chain.Count - 1);
                chain.Add(point);
            }
            chain.RemoveAt(chain.Count - 1);
            return chain;
        }

        static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;
    }

    /// <summary>A half of it from its top to its bottom, as spots at even distances.</summary>
    private static Vector2[] Side(Vector2[] hull, int side)
    {
        var crossings = Enumerable.Range(0, hull.Length).Select(i => (A: hull[i], B: hull[(i + 1) % hull.Length])).Where(edge => edge.A.X < 0 != edge.B.X < 0)
            .Select(edge => float.Lerp(edge.A.Y, edge.B.Y, edge.A.X / (edge.A.X - edge.B.X))).ToArray();
        var (top, bottom) = (crossings.Max(), crossings.Min());
        Vector2[] line =
        [
            new(0, top),
            .. hull.Where(point => point.X * side > 0).OrderBy(point => MathF.Atan2(point.X * side, point.Y - (top + bottom) / 2)),
            new(0, bottom),
        ];
        var ways = new float[line.Length];
        for (var i = 1; i < line.Length; i++) ways[i] = ways[i - 1] + Vector2.Distance(line[i - 1], line[i]);
        var spots = new Vector2[Spots];
        for (var (i, next) = (0, 1); i < Spots; i++)
        {
            var at = ways[^1] * i / (Spots - 1);
            while (next < line.Length - 1 && ways[next] < at) next++;
            spots[i] = Vector2.Lerp(line[next - 1], line[next], Math.Clamp((at - ways[next - 1]) / MathF.Max(1e-6f, ways[next] - ways[next - 1]), 0, 1));
        }
        return spots;
    }

    private void Smooth()
    {
        var before = bands.Select(band => band.Select(side => (Vector3[])side.Clone()).ToArray()).ToArray();
        for (var band = 1; band < bands.Count - 1; band++)
            for (var side = 0; side < 2; side++)
                for (var i = 0; i < Spots; i++)
                    bands[band][side][i] =
                        (At(band - 1, side, i) + At(band + 1, side, i) + At(band, side, i - 1) + At(band, side, i + 1) + 2 * At(band, side, i)) / 6;

        // Beyond its ends each side goes on as the other one.
        Vector3 At(int band, int side, int i) =>
            i < 0 ? before[band][1 - side][-i] : i >= Spots ? before[band][1 - side][2 * Spots - 2 - i] : before[band][side][i];
    }
}
