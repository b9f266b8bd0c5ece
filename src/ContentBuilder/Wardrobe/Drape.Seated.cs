using System.Numerics;
using Moxaris.ContentBuilder.Body;

namespace Moxaris.ContentBuilder.Wardrobe;

/// <summary>How cloth lies on a lap. Who sits down smooths a skirt around the thighs, instead of leaving it to hang beside them.</summary>
public static partial class Drape
{
    /// <summary>How narrow a skirt wants to be beside the thighs, and how strongly it is drawn in.</summary>
    private const float Gathered = 0.1f, Drawing = 0.3f;

    /// <summary>How much wider it is between them, so that it sinks in there.</summary>
    private const float Sinking = 1.26f;

    /// <summary>Rounds of smoothing what was gathered.</summary>
    private const int Gatherings = 40;

    private static void SitDown(Cloth cloth, Vector3[] now, Vector3[] start, Thread[] threads, float[] holds, float[] lifts, DistanceField skin, Seat seat)
    {
        var points = cloth.Points;
        if (!points.Any(IsSkirt))
        {
            Settle(threads);
            return;
        }
        // Only its band holds it.
        holds = [.. holds.Select((hold, i) => IsSkirt(points[i]) ? hold * Soft.Step(0.85f, 0.92f, points[i].Place.Y) : hold)];
        Settle([.. threads.Select(Gather)]);
        Settle([.. threads.Select(Rest)]);
        var near = AlongHems(cloth);
        for (var round = 0; round < Gatherings; round++) Level(near, now, i => 0.5f * Beside(points[i], points[i]));

        // Cloth slides on the seat.
        void Settle(Thread[] threads) => Drape.Settle(now, start, threads, holds, Gravity, lifts, skin, [seat.Distance], new float[now.Length], Steps, grip: 0);

        Thread Gather(Thread thread)
        {
            var share = Beside(points[thread.A], points[thread.B]);
            return share == 0 ? thread : thread with { Length = Widen(thread, float.Lerp(1, Gathered, share)), Pull = float.Lerp(thread.Pull, Drawing, share), Push = Drawing / 3 };
        }

        // What was gathered stays so, without pulling at the rest.
        Thread Rest(Thread thread)
        {
            var (a, b) = (points[thread.A], points[thread.B]);
            if (!IsSkirt(a) || !IsSkirt(b)) return thread;
            var between = a.Place.Z > 0.02f ? Widen(thread, Sinking) : thread.Length;
            return thread with { Length = float.Lerp(between, MathF.Min(thread.Length, Vector3.Distance(now[thread.A], now[thread.B])), Beside(a, b)) };
        }

        // Changes only what runs around the body.
        float Widen(Thread thread, float by)
        {
            var down = MathF.Min(thread.Length, MathF.Abs(points[thread.A].SewnOn - points[thread.B].SewnOn));
            return MathF.Sqrt(float.Lerp(down * down, thread.Length * thread.Length, by * by));
        }
    }

    private static bool IsSkirt(ClothPoint point) => point is { IsExtension: true, Place.Y: < Waist };

    /// <summary>How much of a skirt's thread hangs beside the thighs, and not in front of or behind them.</summary>
    private static float Beside(ClothPoint a, ClothPoint b) =>
        IsSkirt(a) && IsSkirt(b) ? Soft.Step(0.05f, 0.2f, a.SewnOn) * Soft.Step(0.12f, 0.19f, MathF.Abs(a.Place.X + b.Place.X) / 2) : 0;
}
