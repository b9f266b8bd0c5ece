using System.Numerics;
using Moxaris.ContentBuilder.Body;
using Moxaris.Engine.Graphics;

namespace Moxaris.ContentBuilder.Wardrobe;

/// <summary>How cloth hangs when legs lead it far from where it hung.</summary>
public static partial class Drape
{
    /// <summary>The height above which legs move nothing.</summary>
    internal const float Waist = 1.12f;

    /// <summary>Where nothing is below tops any more.</summary>
    private const float BelowHips = 0.82f;

    /// <summary>How close to the skin cloth may lie there.</summary>
    private const float UnderTops = 0.005f;

    /// <summary>The same for those who sit, where tops lie closer.</summary>
    private const float OnSeat = 0.001f;

    /// <summary>How much less cloth resists folds when legs make them.</summary>
    private const float Softness = 0.05f;

    /// <summary>How strongly cloth that lies on the skin follows it.</summary>
    private const float Cling = 0.05f;

    /// <summary>
    /// Lets cloth that hangs on a build already follow the legs into another stance: it falls anew from where the bones bring it.
    /// </summary>
    public static Vector3[] Follow(Cloth cloth, BodySurface body, BodyForm build, Stance stance, Fit fit)
    {
        var (points, skin) = (cloth.Points, build.In(stance));
        Vector3[] places = [.. points.Select(build.Hung)];
        Matrix4x4[] carries = [.. points.Select(point => stance.Of(BoneMix.Of(point.Bones.Strongest())))];
        Matrix4x4[] before = [.. points.Select(point => Stance.Upright.Of(point.Bones))];
        Vector3[] hung = [.. places.Zip(before, Vector3.Transform)];
        Vector3[] start = [.. places.Zip(carries, Vector3.Transform)];
        var legRoom = stance.IsSeated ? 0 : fit.LegRoom;
        float[] lifts = [.. points.Select((point, i) => point.IsExtension
            ? fit.LiftAt(point.Place) + legRoom * Soft.Step(1, 0.85f, point.Place.Y)
            : MathF.Min(fit.LiftAt(point.Place), Room(build.In(Stance.Upright),
                Vector3.Transform(point.Place + build.Move(point), before[i]), Vector3.TransformNormal(point.Normal, before[i]))))];
        var seat = body.SeatIn(stance);
        if (seat != null)
        {
            var normals = cloth.Surface(build.Hung).Normals;
            for (var i = 0; i < start.Length; i++)
            {
                start[i] = seat.Above(start[i]);
                var room = skin.At(start[i], out var away) - lifts[i];
                start[i] -= away * room * seat.Press(start[i], Vector3.Normalize(Vector3.TransformNormal(normals[i], carries[i])));
            }
        }
        // It hangs from its band; what reaches higher hangs from the waist. Trousers go with the shins.
        var top = MathF.Min(points.Max(point => point.Place.Y), Waist);
        float[] free = [.. points.Select(point => Soft.Step(top - 0.01f, top - 0.05f, point.Place.Y)
            * (point.IsExtension ? 1 : Soft.Step(0.54f, 0.64f, point.Place.Y)))];
        float[] holds = [.. points.Select((point, i) => MathF.Max(1 - free[i], point.IsExtension ? 0.2f * fit.ExtensionHold(point.Place) : Cling))];
        var threads = Threads(cloth, hung, hung, fit with { Ease = place => Vector2.Min(fit.Ease(place), Vector2.One), Stiffness = fit.Stiffness * Softness });
        var now = (Vector3[])start.Clone();
        var isSkirt = points.Any(IsSkirt);
        if (seat != null && isSkirt)
            Lay(cloth, now, [.. places.Select(place => Vector3.Transform(place, stance.Of(BoneMix.Of("Hips"))))], body.LapOf(build, stance));
        else Settle(now, start, threads, holds, Gravity, lifts, skin, seat == null ? [] : [seat.Distance], new float[now.Length], Steps, grip: 0);
        SmoothInPlace(cloth, now, fit.Smoothing);
        for (var round = 0; round < 3; round++) KeepOff(now, threads, skin, lifts);
        if (seat != null && !isSkirt) SpanCrease(cloth, now, skin, lifts);
        if (seat != null) PressDown(now, points, body.HandsOf(build, stance), skin);
        if (seat != null) KeepBelowTops(now, points, body.LapOf(build, stance));
        else if (top < Waist && isSkirt)
        {
            var tops = new TopsAbove(body, build, stance);
            for (var i = 0; i < now.Length; i++)
                if (points[i].Place.Y > BelowHips) now[i] = tops.Below(now[i]);
        }
        if (isSkirt) KeepOff(now, threads, skin, [.. lifts.Select(lift => MathF.Min(lift, seat == null ? UnderTops : OnSeat))]);
        return [.. now.Select((place, i) => Vector3.Lerp(Vector3.Transform(places[i], carries[i]), place, free[i]))];
    }

    /// <summary>Lifts cloth off the skin, also between its points.</summary>
    private static void KeepOff(Vector3[] now, Thread[] threads, DistanceField skin, float[] lifts)
    {
        for (var i = 0; i < now.Length; i++)
            if (lifts[i] - skin.At(now[i], out var away) is > 0 and var less) now[i] += away * less;
        foreach (var (a, b, _, _, _) in threads)
        {
            var less = MathF.Min(lifts[a], lifts[b]) * 0.7f - skin.At((now[a] + now[b]) / 2, out var away);
            if (less > 0) (now[a], now[b]) = (now[a] + away * less, now[b] + away * less);
        }
    }

    /// <summary>The same, but seams and patterns stay where they are on the cloth.</summary>
    private static void SmoothInPlace(Cloth cloth, Vector3[] positions, int rounds)
    {
        var before = (Vector3[])positions.Clone();
        Smooth(cloth, positions, rounds);
        StayInPlace(cloth, positions, before);
    }

    /// <summary>Leaves only that of a change which gives the cloth another form.</summary>
    private static void StayInPlace(Cloth cloth, Vector3[] positions, Vector3[] before)
    {
        var mesh = new Mesh { Positions = before };
        mesh.Submeshes.Add([.. cloth.Corners]);
        mesh.RecalculateNormals();
        var hems = cloth.Rim().Select(edge => edge.From).ToHashSet();
        for (var i = 0; i < positions.Length; i++)
            if (!hems.Contains(i)) positions[i] = before[i] + mesh.Normals[i] * Vector3.Dot(positions[i] - before[i], mesh.Normals[i]);
    }
}
