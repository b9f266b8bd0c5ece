using System.Numerics;
using Moxaris.ContentBuilder.Surfaces;

namespace Moxaris.ContentBuilder.Wardrobe;

/// <summary>
/// The folds that trousers and sleeves get from being worn, wherever they hang: they run around a limb from one place to another and end
/// softly.
/// </summary>
public static class Folds
{
    /// <summary>
    /// Where it starts and ends along the limb in metres, and around it in degrees: from its front to the outer side, which is the upper one
    /// of a stretched arm. Its width and height are in metres.
    /// </summary>
    private readonly record struct Fold(float From, float FromTurn, float To, float ToTurn, float Width, float Height);

    private readonly record struct Limb(Fold[] Folds, float Radius);

    private static readonly Limb leg = new(
    [
        // from the crotch over the thigh
        new(0.850f, -75, 0.915f, 30, 0.015f, 0.0060f), new(0.820f, -80, 0.860f, 15, 0.014f, 0.0052f), new(0.790f, -85, 0.770f, 0, 0.015f, 0.0040f),
        new(0.900f, 95, 0.855f, 35, 0.014f, 0.0036f),
        // below the seat
        new(0.830f, 235, 0.855f, 145, 0.016f, 0.0056f), new(0.795f, 230, 0.785f, 160, 0.015f, 0.0040f),
        // behind the knee, and around it
        new(0.560f, 255, 0.515f, 125, 0.014f, 0.0050f), new(0.495f, 260, 0.500f, 100, 0.014f, 0.0062f), new(0.440f, 250, 0.475f, 120, 0.014f, 0.0050f),
        new(0.600f, -100, 0.535f, 20, 0.016f, 0.0048f), new(0.420f, 90, 0.480f, -30, 0.015f, 0.0054f), new(0.390f, -95, 0.425f, 5, 0.016f, 0.0042f),
        // above the shoe
        new(0.285f, -80, 0.245f, 50, 0.016f, 0.0046f), new(0.220f, 100, 0.190f, -45, 0.014f, 0.0060f), new(0.175f, -105, 0.145f, 40, 0.013f, 0.0056f),
        new(0.245f, 220, 0.205f, 115, 0.016f, 0.0052f), new(0.175f, 240, 0.160f, 135, 0.014f, 0.0050f),
    ], 0.07f);

    private static readonly Limb arm = new(
    [
        // below the shoulder
        new(0.210f, -85, 0.260f, 30, 0.013f, 0.0044f), new(0.250f, -90, 0.320f, 5, 0.013f, 0.0036f),
        // inside the elbow, and around it
        new(0.370f, -65, 0.405f, 80, 0.012f, 0.0050f), new(0.425f, 80, 0.430f, -75, 0.012f, 0.0062f), new(0.485f, -65, 0.455f, 70, 0.012f, 0.0052f),
        new(0.390f, 110, 0.425f, 220, 0.013f, 0.0036f), new(0.480f, 220, 0.450f, 105, 0.013f, 0.0036f),
        // above the cuff
        new(0.515f, 85, 0.540f, -40, 0.012f, 0.0046f), new(0.565f, -75, 0.580f, 65, 0.011f, 0.0052f), new(0.545f, 100, 0.570f, 225, 0.012f, 0.0044f),
    ], 0.048f);

    /// <summary>How far they stand out, in metres; negative in the valleys beside them.</summary>
    public static float At(Vector3 place, float strength)
    {
        if (strength == 0) return 0;
        // No fold is straight.
        place += 0.012f * new Vector3(Noise.At(place * 17), Noise.At(place * 17 + new Vector3(40)), Noise.At(place * 17 + new Vector3(80)))
            - new Vector3(0.006f);
        var x = MathF.Abs(place.X);
        if (Cuts.IsSleeve(place)) return strength * arm.Sum(x, MathF.Atan2(place.Y - 1.385f, place.Z - 0.008f));
        return place.Y < 0.95f ? strength * leg.Sum(place.Y, MathF.Atan2(x - 0.1f, place.Z)) : 0;
    }

    private static float Sum(this Limb limb, float along, float turn)
    {
        var sum = 0f;
        foreach (var fold in limb.Folds)
        {
            if (along < MathF.Min(fold.From, fold.To) - 3 * fold.Width || along > MathF.Max(fold.From, fold.To) + 3 * fold.Width) continue;
            var middle = float.DegreesToRadians((fold.FromTurn + fold.ToTurn) / 2);
            var half = new Vector2(fold.To - fold.From, float.DegreesToRadians(fold.ToTurn - fold.FromTurn) * limb.Radius) / 2;
            var at = new Vector2(along - (fold.From + fold.To) / 2, MathF.IEEERemainder(turn - middle, MathF.Tau) * limb.Radius);
            var share = Vector2.Dot(at, half) / half.LengthSquared();
            var away = (at - half * share).LengthSquared() / (fold.Width * fold.Width);
            sum += fold.Height * (1 - away) * MathF.Exp(-away) * MathF.Max(0, 1 - share * share);
        }
        return sum;
    }
}
