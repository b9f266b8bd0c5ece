using System.Numerics;
using Moxaris.ContentBuilder.Body;

namespace Moxaris.ContentBuilder.Wardrobe;

/// <summary>What is sewn on at the neck. Each shape gives a place for a place of the neckline and a share of the way to the new hem.</summary>
public static class Necks
{
    /// <summary>All of it, rolled out around the neck.</summary>
    public static Piece Piece { get; } = new(_ => true, new(0, 1.4f, 0.015f), Vector3.UnitY, Vector3.UnitZ) { Extends = 1 };

    /// <summary>Where one looks down into a top, between the neck and its collar.</summary>
    public static bool IsSeenInside(Vector3 place) => MathF.Abs(place.X) < 0.125f && place.Y > 1.385f;

    /// <summary>A collar that stands up at the neck and folds down outside, with tips in front.</summary>
    /// <param name="fold">How wide it is folded.</param>
    /// <param name="isPointed">Whether it closes in front, where its edges spread to two points.</param>
    public static Vector3 Collar(Vector3 neck, float share, float height, float fold = 0.022f, bool isPointed = false)
    {
        var way = Vector3.Normalize(new(neck.X, 0, neck.Z - 0.02f));
        var tip = Soft.Step(0.03f, 0.09f, neck.Z);
        var (a, b, c) = (neck + way * 0.002f + Vector3.UnitY * (height * 1.1f), neck + way * fold + Vector3.UnitY * (height * 1.3f),
            neck + way * (fold + 0.004f + 0.012f * tip) - Vector3.UnitY * (0.008f + 0.022f * tip));
        if (isPointed && neck.Z > 0.03f) c += new Vector3(0.024f, -0.018f, 0) * Soft.Step(0.03f, 0.004f, neck.X);
        var rest = 1 - share;
        return neck * (rest * rest * rest) + a * (3 * rest * rest * share) + b * (3 * rest * share * share) + c * (share * share * share);
    }

    /// <summary>Close around the neck, leaning with it.</summary>
    public static Vector3 Turtleneck(Vector3 neck, float share, float height) =>
        neck + Vector3.UnitY * (height * share) + new Vector3(-neck.X * 0.12f, 0, (0.03f - neck.Z) * 0.12f + 0.008f) * share;

    /// <summary>One filled tube that rolls over towards the neck. It stays below the jaw, which would dent it.</summary>
    public static Vector3 Padded(Vector3 neck, float share)
    {
        var (sin, cos) = MathF.SinCos(share * MathF.PI * 1.1f);
        return Turtleneck(neck, MathF.Sqrt((1 - cos) / 2), 0.05f) + Vector3.Normalize(new(neck.X, 0, neck.Z - 0.02f)) * (0.010f + 0.014f * sin);
    }

    /// <summary>
    /// A hood that hangs down the back. Its cloth runs down below, turns, and comes up again to an edge that rolls around the neck.
    /// </summary>
    public static Vector3 Hood(Vector3 neck, float share)
    {
        var way = Vector3.Normalize(new(neck.X, 0, neck.Z - 0.02f));
        var (side, back) = (Soft.Step(0.062f, 0.02f, neck.Z), Soft.Step(0.01f, -0.034f, neck.Z) * MathF.Sqrt(MathF.Max(0, 1 - MathF.Pow(neck.X / 0.075f, 2))));
        var at = share * (hoodAtBack.Length - 1);
        var (i, rest) = ((int)MathF.Min(at, hoodAtBack.Length - 2), at - MathF.Min(MathF.Floor(at), hoodAtBack.Length - 2));
        var place = Curve(i, rest);
        return neck + way * place.X + Vector3.UnitY * place.Y;

        Vector2 Point(int index)
        {
            index = Math.Clamp(index, 0, hoodAtBack.Length - 1);
            return Vector2.Lerp(Vector2.Lerp(hoodInFront[index], hoodAtSide[index], side), hoodAtBack[index], back) / 1000;
        }

        Vector2 Curve(int index, float t)
        {
            var (a, b, c, d) = (Point(index - 1), Point(index), Point(index + 1), Point(index + 2));
            return 0.5f * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t * t + (3 * b - a - 3 * c + d) * t * t * t);
        }
    }

    /// <summary>
    /// How far the hood stays from the skin: it lies close in front. Behind the neck it rolls out above the cloth that it is sewn to, and both
    /// have room for their linings.
    /// </summary>
    public static float HoodLift(Vector3 neck, float share, float inFront) =>
        float.Lerp(inFront, 0.023f, MathF.Min(1, 7 * share) * Soft.Step(0.062f, 0.02f, neck.Z));

    /// <summary>Sections through the hood, out from the neck and up, in mm.</summary>
    private static readonly Vector2[]
        hoodInFront = [new(0, 0), new(2, 3), new(3, 7), new(4, 10), new(4, 13), new(4, 16), new(3, 18), new(2, 20)],
        hoodAtSide = [new(0, 0), new(13, 12), new(26, 8), new(40, 4), new(47, 12), new(41, 28), new(26, 39), new(12, 36)],
        hoodAtBack = [new(0, 0), new(14, 0), new(40, -55), new(66, -110), new(106, -118), new(118, -70), new(84, 2), new(40, 24)];
}
