using System.Numerics;
using Moxaris.ContentBuilder.Body;

namespace Moxaris.ContentBuilder.Wardrobe.Hair;

/// <summary>Hair that falls from a parting to all sides: one full mass, and locks that lie on it.</summary>
public sealed record LooseHair
{
    private const int Columns = 40;

    private const float Ears = 1.61f, Neck = 1.53f, Shoulders = 1.43f;

    /// <summary>The share of the hair on each side that falls before the shoulders.</summary>
    private const float Before = 0.2f;

    /// <summary>So far above the shoulders long hair begins to lie on them.</summary>
    private const float Near = 0.07f;

    /// <summary>How far from the skin long hair lies on what people wear.</summary>
    private const float OverClothes = 0.022f;

    /// <summary>The same where hairs draw each other nearer.</summary>
    private const float Least = 0.016f;

    /// <summary>From here down long hair makes room for what people wear. That share of its rows lies above.</summary>
    private const float Chin = 1.555f, AboveChin = 0.45f;

    /// <summary>How far before its front the parting begins, as a share of its length.</summary>
    private const float Ahead = 0.12f;

    /// <summary>The parting runs from the forehead to the crown.</summary>
    public Vector3 Front { get; init; } = new(0.03f, 1.709f, 0.144f);

    public Vector3 Back { get; init; } = new(0.012f, 1.752f, 0.015f);

    /// <summary>How far the hair stands off the head.</summary>
    public float Volume { get; init; } = 0.014f;

    /// <summary>How far it rises over the forehead before it falls to the sides.</summary>
    public float Rise { get; init; } = 0.010f;

    /// <summary>How much fuller it is on top of the head, the parting too.</summary>
    public float Top { get; init; } = 0.012f;

    /// <summary>The height at which locks end, by a place above it.</summary>
    public Func<Vector3, float> End { get; init; } = _ => 1.49f;

    /// <summary>How strongly tips turn to the neck; negative ones turn out.</summary>
    public float Tuck { get; init; } = 1;

    /// <summary>How far the front locks stay out of the face, in metres from the middle.</summary>
    public float Curtain { get; init; } = 0.076f;

    /// <summary>Whether it lies ever closer to the head towards its tips. Only what frames the face falls freely.</summary>
    public bool IsTapered { get; init; }

    /// <summary>What lies on the mass.</summary>
    public Locks Locks { get; init; } = new(22) { Tip = 0.9f, Parts = 32, Fringe = 0.06f };

    public void Grow(Comb comb, HairMesh mesh)
    {
        const float First = 0.5f / Columns, Over = 0.02f;
        if (End(new(0, Neck, -1)) > Shoulders)
        {
            // Short cuts follow the head down to the nape.
            if (End(new(0, Neck, -1)) > Neck) comb = comb with { Loose = 1.54f };
            Add(First, 1 - First, null);
            return;
        }
        // Long hair parts into what falls before the shoulders and what falls behind them. Above the ears they lie over each other.
        Add(Before, 1 - Before, turn => Lane(turn, isBefore: false));
        Add(First, Before + Over, turn => Lane(turn, isBefore: true));
        Add(1 - Before - Over, 1 - First, turn => Lane(turn, isBefore: true));

        void Add(float from, float to, Func<float, Lane>? lane)
        {
            var count = (int)MathF.Round((to - from) * Columns) + 1;
            var ways = Enumerable.Range(0, count).Select(i => float.Lerp(from, to, i / (count - 1f))).Select(turn => Way(comb, turn, lane?.Invoke(turn)));
            mesh.Add(new Mass([.. ways], place => place.Y < Chin ? comb.Off(place, Least * Soft.Step(Chin, Chin - 0.06f, place.Y)) : place),
                Locks with { Count = (int)MathF.Round((to - from) * Locks.Count) });
        }
    }

    /// <summary>From the parting to the ends. Ways lie side by side around the head.</summary>
    private Vector3[] Way(Comb comb, float turn, Lane? lane)
    {
        const int Fine = 48;
        var (place, leave) = Root(turn);
        var way = comb.Draw(place, 0.9f,
            (at, travelled) => Vector3.Lerp(leave, Wish(at, lane), Soft.Step(0.01f, 0.03f, travelled)), Lift, at => at.Y < End(at));
        // No corners where hair leaves the head, in the outline least of all.
        Comb.Soften(way, End(new(0, Neck, -1)) > Neck ? 12 : 60);
        for (var i = 1; i < way.Length; i++) way[i] = comb.Off(way[i], 0.7f * Lift(way[i], i * Comb.Step));
        if (lane == null) return Comb.Even(way, Fine);
        var (chin, upper) = (Math.Max(Array.FindIndex(way, at => at.Y < Chin), 1), (int)(Fine * AboveChin));
        return [.. Comb.Even(way[..(chin + 1)], upper), .. Comb.Even(way[chin..], Fine - upper, 0, 1 - 0.2f * lane.Rim * lane.Rim)[1..]];

        float Lift(Vector3 at, float travelled)
        {
            // Flat at the root and beside the face; short hair is close at the sides, too.
            var full =
                Soft.Step(0, 0.035f, travelled) * (at.Y > Neck ? Soft.Step(0.125f, 0.085f, at.Z) : 1) * (End(at) > Neck ? Soft.Step(1.61f, 1.70f, at.Y) : 1);
            // Ears don't show through.
            var overEars = End(at) > Ears
                ? 0
                : 0.016f * Soft.Step(1.72f, 1.63f, at.Y) * Soft.Step(0.04f, 0.08f, MathF.Abs(at.X)) * Soft.Step(0.09f, 0.05f, at.Z);
            var onHead = float.Lerp(0.002f + (Rise - 0.002f) * Soft.Step(0, 0.03f, travelled) * Soft.Step(0.16f, 0.05f, travelled), Volume, full)
                + overEars + Top * Soft.Step(1.70f, 1.75f, at.Y) * Soft.Step(0.12f, 0.06f, at.Z);
            if (IsTapered)
                onHead = float.Lerp(
                    float.Lerp(0.0065f, MathF.Max(onHead, 0.009f), Soft.Step(0, 0.06f, at.Y - End(at))),
                    MathF.Max(onHead, 0.015f * Soft.Step(0, 0.03f, travelled)),
                    Soft.Step(0.07f, 0.11f, at.Z));
            return float.Lerp(onHead, OverClothes * (1 - 0.15f * (lane?.Rim * lane?.Rim ?? 0)), Soft.Step(1.56f, 1.48f, at.Y));
        }
    }

    /// <summary>How short hair lies below it.</summary>
    public Vector3 Lie(Vector3 place) => Vector3.Normalize(Wish(place, null));

    private Vector3 Wish(Vector3 at, Lane? lane)
    {
        var way = Vector3.Normalize((at - Nearest(at)) with { Y = 0 } + new Vector3(1e-4f, 0, 0));
        way.Z = MathF.Min(way.Z, -0.22f * MathF.Abs(way.X));
        way = Vector3.Lerp(way, -Vector3.UnitY, Soft.Step(1.745f, 1.67f, at.Y));
        if (at.Z > 0.06f && at.Y < 1.705f)
            way += new Vector3(Math.Clamp((Curtain - MathF.Abs(at.X)) * 40, -0.7f, 1.4f) * (at.X < Front.X ? -1 : 1), 0, at.Z > 0.1f ? -0.5f : 0);
        var end = End(at);
        if (lane is { Place: var goal }) way = Vector3.Lerp(way, Hang(at, goal), Soft.Step(1.63f, 1.54f, at.Y));
        return way + new Vector3(-at.X * 9, 0, (0.03f - at.Z) * 4) * Tuck * Soft.Step(end + 0.07f, end + 0.01f, at.Y);
    }

    /// <summary>Long hair falls onto the shoulders, and from there over them to the front or to the back.</summary>
    private static Vector3 Hang(Vector3 at, Vector2 lane)
    {
        // Heads are larger than all below them, so it gets narrower on its way.
        const float Narrow = 0.8f, Least = 0.03f;
        var above = at.Y - Shoulders;
        if (above > Near) return new Vector3(Narrow * lane.X - at.X, 0, lane.Y - at.Z) / MathF.Max(above - Near, Least) - Vector3.UnitY;
        return new((lane.X - at.X) / Near, -1, 0.6f * MathF.Sign(lane.Y) * Soft.Step(0.08f, 0.03f, MathF.Abs(lane.Y)) * Soft.Step(-0.02f, 0.02f, above));
    }

    /// <summary>What grows nearest to the face passes the shoulders in front.</summary>
    private static Lane Lane(float turn, bool isBefore)
    {
        const float Widest = 0.112f;
        var (side, share) = (turn < 0.5f ? 1 : -1, MathF.Min(turn, 1 - turn));
        var outwards = MathF.Min(1, isBefore ? share / Before : (0.5f - share) / (0.5f - Before));
        return isBefore
            ? new(new(side * float.Lerp(0.058f, Widest, outwards), float.Lerp(0.085f, 0.015f, outwards * outwards)), MathF.Abs(2 * outwards - 1))
            : new(new(side * Widest * outwards, float.Lerp(-0.100f, -0.015f, outwards * outwards)), outwards);
    }

    /// <summary>Roots lie along one side of the parting, around its end at the crown, and back along the other side. Hair leaves them to that side.</summary>
    private (Vector3 Place, Vector3 Leave) Root(float turn)
    {
        const float Side = 0.27f, Open = 0.0011f, Over = 0.0003f, Slant = 0.5f;
        var (sin, cos) = MathF.SinCos(Math.Clamp((turn - Side) / (1 - 2 * Side), 0, 1) * MathF.PI);
        var leave = Vector3.Normalize(new(cos, 0, -sin - Slant * cos * cos * Soft.Step(0.02f, 0.1f, MathF.Min(turn, 1 - turn))));
        var along = Math.Clamp(MathF.Min(turn, 1 - turn) / Side, 0, 1) * (1 + Ahead) - Ahead;
        return (Vector3.Lerp(Front, Back, along) + leave * float.Lerp(Open, -Over, Closed(along)), leave);
    }

    /// <summary>The share of short hair that is left at a place: in the parting one sees the skin.</summary>
    public float Parting(Vector3 place)
    {
        var aside = MathF.Abs(Vector3.Dot(place - Front, Vector3.Normalize(Vector3.Cross(Back - Front, Front - Scalp.Middle))));
        var along = Vector3.Dot(place - Front, Back - Front) / (Back - Front).LengthSquared();
        return float.Lerp(0.4f, 1, MathF.Max(Soft.Step(0.001f, 0.003f, aside), Closed(along)));
    }

    /// <summary>Towards the crown hair closes over the parting.</summary>
    private static float Closed(float along) => Soft.Step(0.2f, 0.6f, along);

    private Vector3 Nearest(Vector3 place) =>
        Vector3.Lerp(Front, Back, Math.Clamp(Vector3.Dot(place - Front, Back - Front) / (Back - Front).LengthSquared(), -Ahead, 1));
}

/// <summary>
/// Where long hair meets the shoulders, seen from above. The rim is 1 at the outer edges of what hangs together there, and 0 in
/// its middle.
/// </summary>
public sealed record Lane(Vector2 Place, float Rim);
