using System.Numerics;
using Moxaris.ContentBuilder.Body;

namespace Moxaris.ContentBuilder.Wardrobe;

/// <summary>How tops lie on people who sit: in front on the thighs, behind down to the seat.</summary>
public static partial class Drape
{
    /// <summary>Above this height a top goes with the bones alone.</summary>
    private const float Folding = 1.04f;

    /// <summary>Farther away it isn't known where the skin is.</summary>
    private const float Near = 0.04f;

    /// <summary>Gives the places of a top that hangs already on a build which sits.</summary>
    public static Vector3[] LieOnLap(Cloth cloth, BodySurface body, BodyForm build, Stance stance, Fit fit)
    {
        const int Steps = 60;
        var (points, skin) = (cloth.Points, build.In(stance));
        Vector3[] carried = [.. points.Select(point => Vector3.Transform(build.Hung(point), stance.Of(BoneMix.Of(point.Bones.Strongest()))))];
        Vector3[] hung = [.. points.Select(point => Vector3.Transform(build.Hung(point), Stance.Upright.Of(point.Bones)))];
        if (!stance.IsSeated) return carried;
        float[] free = [.. points.Select(point => Soft.Step(Waist, Folding, point.Place.Y))];
        float[] lifts = [.. points.Select(point => fit.LiftAt(point.Place))];
        var lap = HeightOfLap(body, stance);
        var start = (Vector3[])carried.Clone();
        for (var i = 0; i < start.Length; i++)
        {
            if (free[i] == 0) continue;
            start[i] = FoldOverLap(hung[i], lap + lifts[i]);
            for (var round = 0; round < 4 && skin.At(start[i], out var away) is var distance && distance < lifts[i]; round++) start[i] += away * (lifts[i] - distance);
        }
        var threads = Threads(cloth, hung, hung, fit with { Ease = _ => Vector2.One, Stiffness = fit.Stiffness * Softness })
            // It sinks in between the thighs a little, and what lies above it as much.
            .Select(thread => thread with { Length = thread.Length * (1 + 0.03f * BetweenThighs((points[thread.A].Place + points[thread.B].Place) / 2)) }).ToArray();
        var now = (Vector3[])start.Clone();
        Settle(now, start, threads, [.. points.Select((point, i) => MathF.Max(1 - free[i], 0.01f + 0.15f * BetweenThighs(point.Place)))], Gravity, lifts, skin, [body.SeatIn(stance)!.Distance], new float[now.Length], Steps, grip: 0);
        DrawIn(cloth, now, skin, lifts);
        for (var round = 0; round < 3; round++) KeepOff(now, threads, skin, lifts);
        return [.. now.Select((place, i) => Vector3.Lerp(carried[i], place, free[i]))];
    }

    /// <summary>Behind, hems come close to the seat instead of standing off.</summary>
    private static void DrawIn(Cloth cloth, Vector3[] now, DistanceField skin, float[] lifts)
    {
        var near = AlongHems(cloth);
        float[] shares = [.. cloth.Points.Select(point => 0.3f * Soft.Step(1.0f, 0.93f, point.Place.Y) * Soft.Step(0.02f, -0.03f, point.Place.Z))];
        for (var round = 0; round < 12; round++)
        {
            for (var i = 0; i < now.Length; i++)
                if (shares[i] > 0 && skin.At(now[i], out var away) is var distance && distance > lifts[i] && distance < Near) now[i] -= away * ((distance - lifts[i]) * shares[i]);
            Level(near, now, i => shares[i]);
        }
    }

    /// <summary>Draws trousers taut where thighs and hips meet, instead of following the skin into the crease, and close below tops.</summary>
    private static void SpanCrease(Cloth cloth, Vector3[] now, DistanceField skin, float[] lifts)
    {
        var near = AlongHems(cloth);
        float[] shares = [.. cloth.Points.Select(point => 0.5f * Soft.Step(1.02f, 0.97f, point.Place.Y) * Soft.Step(0.72f, 0.78f, point.Place.Y))];
        for (var round = 0; round < 16; round++)
        {
            Level(near, now, i => shares[i]);
            for (var i = 0; i < now.Length; i++)
                if (shares[i] > 0 && skin.At(now[i], out var away) is var distance && distance < Near) now[i] += away * ((lifts[i] - distance) * (distance < lifts[i] ? 1 : shares[i]));
        }
    }

    /// <summary>The height of the thighs where they meet the belly.</summary>
    private static float HeightOfLap(BodySurface body, Stance stance) => body.Points.Zip(body.Bones)
        .Where(point => point.First is { X: > 0.03f and < 0.2f, Y: > 0.6f and < 0.95f }).Select(point => Vector3.Transform(point.First, stance.Of(point.Second)))
        .Where(place => place.Z is > 0.1f and < 0.2f).Max(place => place.Y);

    /// <summary>What hangs lower than the lap in front turns forwards onto the thighs; between them and beside the hips it turns less.</summary>
    private static Vector3 FoldOverLap(Vector3 place, float lap)
    {
        var (sin, cos) = MathF.SinCos(MathF.PI / 2 * Soft.Step(0.0f, 0.06f, place.Z) * (1 - 0.03f * BetweenThighs(place)));
        return place.Y > lap ? place : place with { Y = lap - (lap - place.Y) * cos, Z = place.Z + (lap - place.Y) * sin };
    }

    private static float BetweenThighs(Vector3 place) => Soft.Step(0.085f, 0.02f, MathF.Abs(place.X)) * Soft.Step(0.02f, 0.05f, place.Z) * Soft.Step(1.05f, 0.98f, place.Y);
}
