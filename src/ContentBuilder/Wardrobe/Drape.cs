using System.Numerics;
using Moxaris.ContentBuilder.Body;
using Moxaris.ContentBuilder.Surfaces;
using Moxaris.Engine.Graphics;

namespace Moxaris.ContentBuilder.Wardrobe;

/// <summary>How a garment sits on the body.</summary>
public sealed record Fit
{
    /// <summary>False for things that keep the form they were made in.</summary>
    public bool Hangs { get; init; } = true;

    /// <summary>Trousers that fall over socks and shoes.</summary>
    public bool GoesOverShoes { get; init; }

    /// <summary>Trousers whose cuffs boots close around.</summary>
    public bool GoesIntoBoots { get; init; }

    /// <summary>How far the cloth stays from the skin at least, in metres.</summary>
    public float Lift { get; init; } = 0.005f;

    /// <summary>The same around the hips, where tops hang over what is worn below.</summary>
    public float HipLift { get; init; }

    /// <summary>How much closer the cloth lies beside the neck, where one would look in behind it.</summary>
    public float Snug { get; init; }

    /// <summary>How much farther long skirts stay from legs that stride: those of people with wide hips are farther out.</summary>
    public float LegRoom { get; init; }

    /// <summary>How much farther the hems of long skirts stay from calves, which shift below them while somebody stands at ease.</summary>
    public float CalfRoom { get; init; }

    /// <summary>How much of it is left on shoulders and arms, which would look heavy otherwise.</summary>
    private const float OnArms = 0.5f;

    public float LiftAt(Vector3 place) =>
        float.Lerp(Lift, MathF.Max(Lift, HipLift), Soft.Step(1.14f, 1.09f, place.Y))
            * float.Lerp(1, OnArms, Soft.Step(0.09f, 0.16f, MathF.Abs(place.X)) * Soft.Step(1.22f, 1.30f, place.Y))
            - SnugAt(place);

    public float SnugAt(Vector3 place) => Snug * Soft.Step(0.12f, 0.09f, MathF.Abs(place.X)) * Soft.Step(1.38f, 1.41f, place.Y);

    /// <summary>How much wider (x) and longer (y) the cloth is cut than the body at a place. Below 1 it grips.</summary>
    public Func<Vector3, Vector2> Ease { get; init; } = _ => Vector2.One;

    /// <summary>How strongly the cloth stays where it was put, 0 to 1: at collars and waistbands.</summary>
    public Func<Vector3, float> Hold { get; init; } = _ => 0;

    /// <summary>The same for what was sewn on.</summary>
    public Func<Vector3, float> ExtensionHold { get; init; } = _ => 0.05f;

    /// <summary>Length to spare for fine folds, as <see cref="Ease"/>: by default where limbs and body bend.</summary>
    public Func<Vector3, Vector2> Crease { get; init; } = place => Creases.Of(place, 0.5f);

    /// <summary>How strongly <see cref="Folds"/> show at a place, 0 to 1: by default on sleeves.</summary>
    public Func<Vector3, float> Worn { get; init; } = place => Cuts.IsSleeve(place) ? 0.8f : 0;

    /// <summary>How far a filling pushes the cloth out at a place, in metres.</summary>
    public Func<Vector3, float> Filling { get; init; } = _ => 0;

    /// <summary>How far it gives in, towards the skin (x) and away from hems (y), when something open is worn over it.</summary>
    public Func<Vector3, Vector2> DrawnIn { get; init; } = _ => Vector2.Zero;

    /// <summary>Heights, from above, from one of which to the next the cloth runs nearly straight instead of following the body inwards.</summary>
    public float[] Skims { get; init; } = [];

    /// <summary>Resistance to folds, 0 to 1.</summary>
    public float Stiffness { get; init; } = 0.3f;

    /// <summary>Rounds of smoothing at the end.</summary>
    public int Smoothing { get; init; } = 2;
}

/// <summary>Lets cloth hang on the body until it rests: threads keep their lengths, the skin keeps the cloth off.</summary>
public static partial class Drape
{
    private const int Steps = 160, Rounds = 10;
    private const float Damping = 0.94f, Gravity = 0.00035f, Friction = 0.7f;

    /// <summary>
    /// How far cloth stays from other clothes around its hems. Elsewhere nobody sees those, so they may press into it and don't
    /// make it wider.
    /// </summary>
    private const float Gap = 0.006f, HiddenGap = -0.008f;

    private readonly record struct Thread(int A, int B, float Length, float Pull, float Push);

    /// <summary>Gives the place of each point. Nothing but the skin is in the way, unless more is given.</summary>
    public static Vector3[] Hang(Cloth cloth, BodyForm form, Fit fit, params DistanceField[] others)
    {
        var (points, skin) = (cloth.Points, form.In(Stance.Upright));
        var stances = points.Select(point => Stance.Upright.Of(point.Bones)).ToArray();
        var lifts = points.Select((point, i) => point.IsExtension
            ? fit.LiftAt(point.Place) + fit.CalfRoom * Soft.Step(0.72f, 0.60f, point.Place.Y)
            : MathF.Min(fit.LiftAt(point.Place),
                Room(skin, Vector3.Transform(point.Place + form.Move(point), stances[i]), Vector3.TransformNormal(point.Normal, stances[i])))).ToArray();
        var start = points.Select((point, i) => Vector3.Transform(point.IsExtension
            ? form.Off(point.Place + form.Move(point), lifts[i])
            : point.Place + form.Move(point) + point.Normal * (lifts[i] + 0.001f), stances[i])).ToArray();
        var common = points.Select((point, i) => Vector3.Transform(point.Place, stances[i])).ToArray();
        var limbs = points.Select((point, i) => Vector3.TransformNormal(Limb(point.Bones), stances[i])).ToArray();
        var holds = points.Select(point => point.IsExtension ? fit.ExtensionHold(point.Place) : fit.Hold(point.Place)).ToArray();
        var gaps = Gaps(cloth);
        var now = (Vector3[])start.Clone();
        Settle(now, start, Threads(cloth, start, limbs, fit, common), holds, Gravity, lifts, skin, others, gaps, Steps);
        Smooth(cloth, now, fit.Smoothing);
        Span(cloth, now, skin, lifts);
        foreach (var (top, bottom) in fit.Skims.Zip(fit.Skims.Skip(1))) Skim(cloth, now, top, bottom);
        Spread(cloth, now, start);
        Fill(cloth, now, fit.Filling);
        for (var i = 0; i < now.Length; i++)
        {
            var before = now[i];
            KeepOff(ref now[i], ref before, skin, lifts[i]);
            foreach (var other in others) KeepOff(ref now[i], ref before, other, gaps[i]);
            Matrix4x4.Invert(stances[i], out var back);
            now[i] = Vector3.Transform(now[i], back);
        }
        return now;
    }

    /// <summary>
    /// Folds too fine for the mesh: the cloth, already hanging, is divided once more and gets some length to spare where
    /// limbs bend. Gives how far each point of the finer cloth stands out.
    /// </summary>
    public static float[] Crease(Cloth cloth, Cloth finer, BodyForm form, Fit fit)
    {
        var start = finer.Points.Select(point => point.Position).ToArray();
        var normals = finer.Surface().Normals;
        var now = start.Select((place, i) => place + normals[i] * (0.006f * (Noise.At(place * new Vector3(14, 26, 14)) - 0.45f))).ToArray();
        var threads = Threads(finer, start, [.. finer.Points.Select(point => Limb(point.Bones))], fit with { Ease = fit.Crease, Stiffness = 0.5f });
        var holds = finer.Points.Select(point => MathF.Max(0.02f, fit.Hold(point.Place))).ToArray();
        var lifts = start.Select(place => MathF.Min(form.Distance.At(place, out _), fit.Lift) * 0.7f).ToArray();
        Settle(now, start, threads, holds, 0, lifts, form.Distance, [], [], 40);
        return [.. now.Select((place, i) => Vector3.Dot(place - start[i], normals[i]))];
    }

    /// <param name="grip">The friction of what else is in the way.</param>
    private static void Settle(Vector3[] now, Vector3[] start, Thread[] threads, float[] holds, float gravity,
        float[] lifts, DistanceField skin, DistanceField[] others, float[] gaps, int steps, float grip = Friction)
    {
        var before = (Vector3[])now.Clone();
        threads = Interleaved(threads, now.Length);
        for (var step = 0; step < steps; step++)
        {
            for (var i = 0; i < now.Length; i++) (now[i], before[i]) = (now[i] + (now[i] - before[i]) * Damping - Vector3.UnitY * gravity, now[i]);
            for (var round = 0; round < Rounds; round++)
            {
                foreach (var thread in threads)
                {
                    var way = now[thread.B] - now[thread.A];
                    var length = way.Length();
                    var pull = way * ((length - thread.Length) / MathF.Max(length, 1e-6f) * 0.5f * (length > thread.Length ? thread.Pull : thread.Push));
                    now[thread.A] += pull;
                    now[thread.B] -= pull;
                }
                for (var i = 0; i < now.Length; i++) now[i] += (start[i] - now[i]) * holds[i];
            }
            for (var i = 0; i < now.Length; i++)
            {
                KeepOff(ref now[i], ref before[i], skin, lifts[i]);
                foreach (var other in others) KeepOff(ref now[i], ref before[i], other, gaps[i], grip);
            }
        }
    }

    /// <summary>Each point meets its threads in the same order, but those that follow each other share none: the processor pulls several at once.</summary>
    private static Thread[] Interleaved(Thread[] threads, int points)
    {
        var (last, turns) = (new int[points], new int[threads.Length]);
        foreach (var (i, thread) in threads.Index()) turns[i] = last[thread.A] = last[thread.B] = Math.Max(last[thread.A], last[thread.B]) + 1;
        Thread[] sorted = [.. threads];
        Array.Sort(turns, sorted);
        return sorted;
    }

    /// <summary>Collars and hoods have their own form, whatever ends below them.</summary>
    private static bool IsAtNeck(ClothPoint point) => point is { IsExtension: true, Place.Y: > 1.3f };

    private static float[] Gaps(Cloth cloth)
    {
        Vector3[] hems = [.. cloth.Rim().Select(edge => cloth.Points[edge.From].Place)];
        return [.. cloth.Points.Select(point => IsAtNeck(point)
            ? -1
            : float.Lerp(Gap, HiddenGap, Soft.Step(0.05f, 0.18f, hems.Min(hem => Vector3.Distance(hem, point.Place)))))];
    }

    /// <summary>Half the way to the next skin in front of this one, as between the thighs.</summary>
    private static float Room(DistanceField skin, Vector3 place, Vector3 normal)
    {
        normal = Vector3.Normalize(normal);
        for (var away = 0.004f; away < 0.03f; away += 0.002f)
            if (skin.At(place + normal * away, out _) < away * 0.6f) return away * 0.4f;
        return 1;
    }

    private static void KeepOff(ref Vector3 now, ref Vector3 before, DistanceField skin, float lift, float friction = Friction)
    {
        var distance = skin.At(now, out var away);
        if (distance >= lift) return;
        now += away * (lift - distance);
        // cloth that touches skin hardly slides
        var slide = now - before;
        now -= (slide - away * Vector3.Dot(slide, away)) * friction;
        before = now;
    }

    /// <summary>The way along arms, or down along the rest of the body, while arms are straight.</summary>
    private static Vector3 Limb(BoneMix bones)
    {
        var down = Vector3.Zero;
        for (var bone = 0; bone < Skeleton.Bones.Length; bone++)
        {
            var isArm = MathF.Abs(Skeleton.Bones[bone].Position.X) > 0.15f;
            down += bones[bone] * (isArm ? Vector3.UnitX * MathF.Sign(Skeleton.Bones[bone].Position.X) : -Vector3.UnitY);
        }
        return down;
    }

    private static Thread[] Threads(Cloth cloth, Vector3[] start, Vector3[] limbs, Fit fit, Vector3[]? common = null)
    {
        var opposite = new Dictionary<(int, int), int>();
        var threads = new List<Thread>();
        for (var t = 0; t < cloth.Corners.Count; t += 3)
        {
            for (var i = 0; i < 3; i++)
            {
                var (a, b, c) = (cloth.Corners[t + i], cloth.Corners[t + (i + 1) % 3], cloth.Corners[t + (i + 2) % 3]);
                var edge = Cloth.Edge(a, b);
                if (opposite.TryGetValue(edge, out var other)) threads.Add(new(c, other, Length(c, other), fit.Stiffness, fit.Stiffness));
                else
                {
                    opposite[edge] = c;
                    threads.Add(new(a, b, Length(a, b), 1, 0.7f));
                }
            }
        }
        return [.. threads];

        // One size for all: cut for whichever is larger here, the common body or this one. Sleeves fit everyone's arms.
        float Length(int a, int b) =>
            MathF.Max(Cut(a, b, start[b] - start[a]), common == null || Cuts.IsSleeve(cloth.Points[a].Place) ? 0 : Cut(a, b, common[b] - common[a]));

        float Cut(int a, int b, Vector3 way)
        {
            var middle = (cloth.Points[a].Place + cloth.Points[b].Place) / 2;
            var ease = fit.Ease(middle);
            if (Cuts.Armhole(middle) > 0 && middle.Y > 1.2f)
                ease = Vector2.Lerp(Vector2.Min(ease, Vector2.One), ease, Soft.Step(0.22f, 0.48f, MathF.Abs(middle.X)));
            var along = Vector3.Normalize(limbs[a] + limbs[b]);
            var length = Vector3.Dot(way, along);
            return MathF.Sqrt(length * length * ease.Y * ease.Y + (way - along * length).LengthSquared() * ease.X * ease.X);
        }
    }

    /// <summary>
    /// Spreads the points over the hanging cloth as they were spread before: seams and patterns that were straight
    /// are straight again. The cloth keeps its form.
    /// </summary>
    private static void Spread(Cloth cloth, Vector3[] positions, Vector3[] start)
    {
        var near = cloth.Neighbours();
        var rim = cloth.Rim().SelectMany(edge => new[] { edge.From, edge.To }).ToHashSet();
        var mesh = new Mesh { Positions = positions };
        mesh.Submeshes.Add([.. cloth.Corners]);
        for (var round = 0; round < 30; round++)
        {
            if (round % 10 == 0) mesh.RecalculateNormals();
            var old = (Vector3[])positions.Clone();
            for (var i = 0; i < positions.Length; i++)
            {
                if (rim.Contains(i)) continue;
                var (now, before) = (Vector3.Zero, Vector3.Zero);
                foreach (var other in near[i]) (now, before) = (now + old[other], before + start[other]);
                var move = (now - before) / near[i].Length + start[i] - old[i];
                positions[i] += (move - mesh.Normals[i] * Vector3.Dot(move, mesh.Normals[i])) * 0.5f;
            }
        }
    }

    /// <summary>Pulls cloth taut over the hollows of the spine and the chest, which it would follow into otherwise.</summary>
    private static void Span(Cloth cloth, Vector3[] positions, DistanceField skin, float[] lifts)
    {
        var near = cloth.Neighbours();
        var rim = cloth.Rim().SelectMany(edge => new[] { edge.From, edge.To }).ToHashSet();
        float[] shares = [.. cloth.Points.Select((point, i) => point.IsExtension || rim.Contains(i)
            ? 0
            : Soft.Step(0.13f, 0.08f, MathF.Abs(point.Place.X)) * Soft.Step(1.0f, 1.08f, point.Place.Y))];
        for (var round = 0; round < 40; round++)
        {
            var old = (Vector3[])positions.Clone();
            for (var i = 0; i < positions.Length; i++)
            {
                if (shares[i] == 0) continue;
                positions[i] += (near[i].Aggregate(Vector3.Zero, (sum, other) => sum + old[other]) / near[i].Length - old[i]) * (0.5f * shares[i]);
                if (skin.At(positions[i], out var away) is var distance && distance < lifts[i]) positions[i] += away * (lifts[i] - distance);
            }
        }
    }

    /// <summary>Brings cloth between two heights out towards the straight line from one to the other.</summary>
    private static void Skim(Cloth cloth, Vector3[] positions, float top, float bottom)
    {
        const float Straight = 0.75f;
        var (above, below) = (Around(cloth, top, i => positions[i]), Around(cloth, bottom, i => positions[i]));
        foreach (var (i, point) in cloth.Points.Index())
        {
            if (point.Place.Y >= top || point.Place.Y <= bottom) continue;
            var (from, to) = (above(Aside(point)), below(Aside(point)));
            var line = Vector3.Lerp(from, to, Math.Clamp((from.Y - positions[i].Y) / (from.Y - to.Y), 0, 1));
            var (way, reach) = ((positions[i] - Skirts.Middle) with { Y = 0 }, ((line - Skirts.Middle) with { Y = 0 }).Length());
            positions[i] += way * (Straight * MathF.Max(0, reach / way.Length() - 1));
        }
    }

    private static void Fill(Cloth cloth, Vector3[] positions, Func<Vector3, float> filling)
    {
        var mesh = new Mesh { Positions = (Vector3[])positions.Clone() };
        mesh.Submeshes.Add([.. cloth.Corners]);
        mesh.RecalculateNormals();
        for (var i = 0; i < positions.Length; i++)
            if (!cloth.Points[i].IsExtension) positions[i] += mesh.Normals[i] * filling(cloth.Points[i].Place);
    }

    /// <summary>Takes the finest creases away without shrinking the whole.</summary>
    private static void Smooth(Cloth cloth, Vector3[] positions, int rounds)
    {
        var near = AlongHems(cloth);
        for (var round = 0; round < rounds * 2; round++)
        {
            var pull = round % 2 == 0 ? 0.5f : -0.52f;
            Level(near, positions, _ => pull);
        }
    }

    /// <summary>Moves each point by a share of the way to the middle of its neighbours.</summary>
    private static void Level(int[][] near, Vector3[] positions, Func<int, float> share)
    {
        var old = (Vector3[])positions.Clone();
        for (var i = 0; i < positions.Length; i++)
            positions[i] += (near[i].Aggregate(Vector3.Zero, (sum, other) => sum + old[other]) / near[i].Length - old[i]) * share(i);
    }

    /// <summary>The neighbours of each point; those at hems have only the ones at the same hem.</summary>
    private static int[][] AlongHems(Cloth cloth)
    {
        var near = cloth.Neighbours();
        foreach (var group in cloth.Rim().SelectMany(edge => new[] { (Point: edge.From, Next: edge.To), (Point: edge.To, Next: edge.From) })
            .GroupBy(pair => pair.Point, pair => pair.Next))
            near[group.Key] = [.. group];
        return near;
    }
}
