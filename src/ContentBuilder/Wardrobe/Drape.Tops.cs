using System.Numerics;
using Moxaris.ContentBuilder.Body;
using Moxaris.Engine.Graphics;

namespace Moxaris.ContentBuilder.Wardrobe;

/// <summary>How tops lie on people who sit: in front on the thighs, behind down to the seat.</summary>
public static partial class Drape
{
    /// <summary>Above the waist a top goes with its bones, and below this height it falls onto the lap.</summary>
    private const float Folding = 1.04f;

    /// <summary>Farther away it isn't known where the skin is.</summary>
    private const float Near = 0.04f;

    /// <summary>How far below the waist cloth still stands off as it does there.</summary>
    private const float Falling = 0.07f;

    /// <summary>So far below the waist of the lap edges of tops are evened out, and from here on they lie as they fell.</summary>
    private const float EvenTo = 0.05f, FallenFrom = 0.1f;

    /// <summary>Between the middle two of these heights trousers span the crease of thighs and hips; beyond the others they follow the skin.</summary>
    private const float AboveCrease = 1.02f, CreaseTop = 0.97f, CreaseEnd = 0.78f, BelowCrease = 0.72f;

    /// <summary>How much farther off tops lie above their hems beside the hips, where bellies that grow push out what is worn below.</summary>
    private const float BesideHips = 0.007f;

    /// <summary>So close they lie at their hems, that nobody looks in.</summary>
    private const float AtHems = 0.003f;

    /// <summary>How far tops lie above others.</summary>
    private const float Over = 0.003f;

    /// <summary>Gives the places of a top that hangs already on a build which sits.</summary>
    public static Vector3[] LieOnLap(Cloth cloth, BodySurface body, BodyForm build, Stance stance, Fit fit, DistanceField[] others)
    {
        var points = cloth.Points;
        Vector3[] carried = [.. points.Select(point => Vector3.Transform(build.Hung(point), stance.Of(BoneMix.Of(point.Bones.Strongest()))))];
        if (!stance.IsSeated) return carried;
        var (lap, hips) = (body.LapOf(build, stance), stance.Of(BoneMix.Of("Hips")));
        var surface = cloth.Surface(point => lap.Below(Aside(point), lap.Waist - point.Place.Y));
        float[] lifts = [.. points.Select(point => float.Lerp(MathF.Min(fit.LiftAt(point.Place) - Lap.Ease, AtHems),
            fit.LiftAt(point.Place) - Lap.Ease + BesideHips * Soft.Step(0.115f, 0.08f, point.Place.Z), Soft.Step(0.925f, 0.95f, point.Place.Y)))];
        var now = FallOnto(cloth, lap, [.. points.Select(point => Vector3.Transform(build.Hung(point), hips))],
            [.. surface.Positions.Select((place, i) => place + surface.Normals[i] * lifts[i])]);
        var before = (Vector3[])now.Clone();
        EvenOut(cloth, now, lap,
            i => Soft.Step(Waist, Folding, points[i].Place.Y) * Soft.Step(-FallenFrom, -EvenTo, points[i].Place.Y - lap.Waist), i => lifts[i]);
        StayInPlace(cloth, now, before);
        for (var i = 0; i < now.Length; i++)
            foreach (var other in others)
                if (Over - other.At(now[i], out var away) is > 0 and < Near and var less) now[i] += away * less;
        return [.. now.Select((place, i) => Vector3.Lerp(carried[i], place, Soft.Step(Waist, Folding, points[i].Place.Y)))];
    }

    /// <summary>Takes edges away that cloth has where shares are more than 0, as long as it stays above the lap.</summary>
    private static void EvenOut(Cloth cloth, Vector3[] now, Lap lap, Func<int, float> share, Func<int, float> lift)
    {
        var near = AlongHems(cloth);
        float[] shares = [.. now.Select((_, i) => share(i) / 2)];
        for (var round = 0; round < 12; round++)
        {
            Level(near, now, i => shares[i]);
            for (var i = 0; i < now.Length; i++)
                if (shares[i] > 0 && cloth.Points[i].Place.Y < lap.Waist && lift(i) - lap.Distance.At(now[i], out var away) is > 0 and var less)
                    now[i] += away * less;
        }
    }

    /// <summary>Lets cloth fall from the waist, as far off as it hangs there, and lie on the lap farther down.</summary>
    private static Vector3[] FallOnto(Cloth cloth, Lap lap, Vector3[] falling, Vector3[] lying)
    {
        var off = Around(cloth, lap.Waist, i => falling[i] - lying[i]);
        return [.. cloth.Points.Select((point, i) => point.Place.Y > lap.Waist
            ? falling[i]
            : lying[i] + off(Aside(point)) * Soft.Step(Falling, 0, lap.Waist - point.Place.Y))];
    }

    /// <summary>What something is around the cloth at a height, by the direction from the middle.</summary>
    private static Func<Vector3, Vector3> Around(Cloth cloth, float height, Func<int, Vector3> what)
    {
        var ring = new List<(float Angle, Vector3 Value)>();
        for (var i = 0; i < cloth.Corners.Count; i++)
        {
            var (a, b) = (cloth.Corners[i], cloth.Corners[i % 3 == 2 ? i - 2 : i + 1]);
            var (from, to) = (cloth.Points[a], cloth.Points[b]);
            if (from.Place.Y < height || to.Place.Y >= height) continue;
            var share = (from.Place.Y - height) / (from.Place.Y - to.Place.Y);
            ring.Add((Angle(Vector3.Lerp(Aside(from), Aside(to), share)), Vector3.Lerp(what(a), what(b), share)));
        }
        ring.Sort((one, other) => one.Angle.CompareTo(other.Angle));
        return way =>
        {
            var next = ring.FindIndex(spot => spot.Angle >= Angle(way));
            if (next <= 0) return next == 0 ? ring[0].Value : ring[^1].Value;
            var (before, after) = (ring[next - 1], ring[next]);
            return Vector3.Lerp(before.Value, after.Value, (Angle(way) - before.Angle) / (after.Angle - before.Angle));
        };

        static float Angle(Vector3 way) => MathF.Atan2(way.X, way.Z);
    }

    /// <summary>Draws trousers taut where thighs and hips meet, instead of following the skin into the crease, and close below tops.</summary>
    private static void SpanCrease(Cloth cloth, Vector3[] now, DistanceField skin, float[] lifts)
    {
        var near = AlongHems(cloth);
        float[] shares = [.. cloth.Points.Select(
            point => 0.5f * Soft.Step(AboveCrease, CreaseTop, point.Place.Y) * Soft.Step(BelowCrease, CreaseEnd, point.Place.Y))];
        for (var round = 0; round < 16; round++)
        {
            Level(near, now, i => shares[i]);
            for (var i = 0; i < now.Length; i++)
                if (shares[i] > 0 && skin.At(now[i], out var away) is var distance && distance < Near)
                    now[i] += away * ((lifts[i] - distance) * (distance < lifts[i] ? 1 : shares[i]));
        }
    }
}
