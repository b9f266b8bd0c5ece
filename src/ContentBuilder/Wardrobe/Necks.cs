using System.Numerics;
using Moxaris.ContentBuilder.Body;

namespace Moxaris.ContentBuilder.Wardrobe;

/// <summary>What is sewn on at the neck. Each shape gives a place for a place of the neckline and a share of the way to the new hem.</summary>
public static class Necks
{
    /// <summary>All of it, rolled out around the neck.</summary>
    public static Piece Piece { get; } = new(_ => true, new(0, 1.4f, 0.015f), Vector3.UnitY, Vector3.UnitZ) { Extends = 1 };

    /// <summary>A collar that stands up at the neck and folds down outside, with tips in front.</summary>
    public static Vector3 Collar(Vector3 neck, float share, float height)
    {
        var way = Vector3.Normalize(new(neck.X, 0, neck.Z - 0.02f));
        var tip = Soft.Step(0.03f, 0.09f, neck.Z);
        var (a, b, c) = (neck + way * 0.002f + Vector3.UnitY * (height * 1.1f), neck + way * 0.022f + Vector3.UnitY * (height * 1.3f), neck + way * (0.026f + 0.012f * tip) - Vector3.UnitY * (0.008f + 0.022f * tip));
        var rest = 1 - share;
        return neck * (rest * rest * rest) + a * (3 * rest * rest * share) + b * (3 * rest * share * share) + c * (share * share * share);
    }

    /// <summary>Close around the neck, leaning with it.</summary>
    public static Vector3 Turtleneck(Vector3 neck, float share, float height) =>
        neck + Vector3.UnitY * (height * share) + new Vector3(-neck.X * 0.12f, 0, (0.03f - neck.Z) * 0.12f + 0.008f) * share;

    /// <summary>A hood that hangs down the back.</summary>
    public static Vector3 Hood(Vector3 neck, float share)
    {
        var back = Soft.Step(0.015f, -0.038f, neck.Z);
        var way = Vector3.Normalize(new(neck.X, 0, neck.Z - 0.03f));
        var (drop, rise, reach) = (-0.014f + 0.146f * back, 0.028f + 0.014f * back, 0.020f + 0.020f * back);
        // Down along the back, out, and up again to the edge that lies around the neck.
        var (a, b, c) = (neck + way * 0.014f - Vector3.UnitY * (drop * 1.3f), neck + way * (reach + 0.022f + 0.028f * back) - Vector3.UnitY * (drop * 1.1f), neck + way * reach + Vector3.UnitY * rise);
        var rest = 1 - share;
        return neck * (rest * rest * rest) + a * (3 * rest * rest * share) + b * (3 * rest * share * share) + c * (share * share * share);
    }
}
