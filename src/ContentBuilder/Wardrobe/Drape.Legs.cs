using System.Numerics;
using Moxaris.ContentBuilder.Body;
using Moxaris.Engine.Graphics;

namespace Moxaris.ContentBuilder.Wardrobe;

/// <summary>How cloth hangs when legs lead it far from where it hung.</summary>
public static partial class Drape
{
    /// <summary>The height above which legs move nothing.</summary>
    internal const float Waist = 1.12f;

    /// <summary>How far from the skin cloth may be where tops lie over it.</summary>
    private const float Slack = 0.0005f;

    /// <summary>How much less cloth resists folds when legs make them.</summary>
    private const float Softness = 0.05f;

    /// <summary>How strongly cloth that lies on the skin follows it.</summary>
    private const float Cling = 0.05f;

    /// <summary>
    /// Lets cloth that hangs already follow the legs into another stance: it falls anew from where the bones bring it. Gives the
    /// places from which the bones lead there.
    /// </summary>
    public static Vector3[] Follow(Cloth cloth, BodySurface body, Stance stance, Fit fit)
    {
        var (points, skin) = (cloth.Points, body.Common.In(stance));
        Matrix4x4[] carries = [.. points.Select(point => stance.Of(BoneMix.Of(point.Bones.Strongest())))];
        Matrix4x4[] before = [.. points.Select(point => Stance.Upright.Of(point.Bones))];
        Vector3[] hung = [.. points.Select((point, i) => Vector3.Transform(point.Position, before[i]))];
        Vector3[] start = [.. points.Select((point, i) => Vector3.Transform(point.Position, carries[i]))];
        float[] lifts = [.. points.Select((point, i) => point.IsExtension ? fit.LiftAt(point.Place) : MathF.Min(fit.LiftAt(point.Place), Room(body.Common.In(Stance.Upright), Vector3.Transform(point.Place, before[i]), Vector3.TransformNormal(point.Normal, before[i]))))];
        var seat = body.SeatIn(stance);
        if (seat != null)
        {
            var normals = cloth.Surface().Normals;
            for (var i = 0; i < start.Length; i++)
            {
                start[i] = seat.Above(start[i]);
                var room = skin.At(start[i], out var away) - lifts[i];
                start[i] -= away * room * seat.Press(start[i], Vector3.Normalize(Vector3.TransformNormal(normals[i], carries[i])));
            }
        }
        // It hangs from its band; what reaches higher hangs from the waist. Trousers go with the shins.
        var top = MathF.Min(points.Max(point => point.Place.Y), Waist);
        float[] free = [.. points.Select(point => Soft.Step(top - 0.01f, top - 0.05f, point.Place.Y) * (point.IsExtension ? 1 : Soft.Step(0.54f, 0.64f, point.Place.Y)))];
        float[] holds = [.. points.Select((point, i) => MathF.Max(1 - free[i], point.IsExtension ? 0.2f * fit.ExtensionHold(point.Place) : Cling))];
        var threads = Threads(cloth, hung, hung, fit with { Ease = place => Vector2.Min(fit.Ease(place), Vector2.One), Stiffness = fit.Stiffness * Softness });
        var now = (Vector3[])start.Clone();
        if (seat == null) Settle(now, start, threads, holds, Gravity, lifts, skin, [], [], Steps);
        else SitDown(cloth, now, start, threads, holds, lifts, skin, seat);
        SmoothInPlace(cloth, now, fit.Smoothing);
        foreach (var form in (BodyForm[])[body.Man, body.Woman, body.Common, body.Man, body.Woman])
            KeepOff(now, [.. points.Select((point, i) => Vector3.TransformNormal(form.Hung(point) - point.Position, carries[i]))], threads, form.In(stance), lifts);
        // Tops lie over what hangs from a band, so that stays close to the hips.
        for (var i = 0; i < now.Length && top < Waist; i++)
        {
            // They span the thighs, and so does this, a little lower.
            var between = points[i].Place.Z > 0.02f ? MathF.Max(0, Cloth.InsideThigh - MathF.Abs(now[i].X)) : 0;
            var distance = skin.At(now[i] with { X = now[i].X + (now[i].X < 0 ? -between : between) }, out var away) + 0.15f * between;
            if (distance - lifts[i] - Slack is > 0 and var more) now[i] -= (between > 0 ? away with { X = 0 } : away) * more * Soft.Step(0.84f, 0.89f, points[i].Place.Y);
        }
        return [.. now.Select((place, i) => Matrix4x4.Invert(carries[i], out var back) ? Vector3.Lerp(points[i].Position, Vector3.Transform(place, back), free[i]) : place)];
    }

    /// <summary>Lifts cloth off the skin of a build on which its points are moved so far, also between the points.</summary>
    private static void KeepOff(Vector3[] now, Vector3[] moves, Thread[] threads, DistanceField skin, float[] lifts)
    {
        for (var i = 0; i < now.Length; i++)
            if (lifts[i] - skin.At(now[i] + moves[i], out var away) is > 0 and var less) now[i] += away * less;
        foreach (var (a, b, _, _, _) in threads)
        {
            var less = MathF.Min(lifts[a], lifts[b]) * 0.7f - skin.At((now[a] + moves[a] + now[b] + moves[b]) / 2, out var away);
            if (less > 0) (now[a], now[b]) = (now[a] + away * less, now[b] + away * less);
        }
    }

    /// <summary>The same, but seams and patterns stay where they are on the cloth.</summary>
    private static void SmoothInPlace(Cloth cloth, Vector3[] positions, int rounds)
    {
        var mesh = new Mesh { Positions = (Vector3[])positions.Clone() };
        mesh.Submeshes.Add([.. cloth.Corners]);
        mesh.RecalculateNormals();
        var hems = cloth.Rim().Select(edge => edge.From).ToHashSet();
        Smooth(cloth, positions, rounds);
        for (var i = 0; i < positions.Length; i++)
            if (!hems.Contains(i)) positions[i] = mesh.Positions[i] + mesh.Normals[i] * Vector3.Dot(positions[i] - mesh.Positions[i], mesh.Normals[i]);
    }
}
