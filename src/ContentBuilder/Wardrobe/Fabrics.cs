using System.Numerics;
using Moxaris.ContentBuilder.Surfaces;

namespace Moxaris.ContentBuilder.Wardrobe;

/// <summary>What cloth is made of, and what a needle does to it. Threads are drawn coarser than real ones, to be seen from afar.</summary>
public static class Fabrics
{
    /// <summary>Soft cotton of fine loops.</summary>
    public static Ink Jersey(Spot spot, Vector3 color)
    {
        var column = Wave(spot.Flat.X, 0.0032f);
        var loops = Wave(spot.Flat.Y + 0.0008f * column, 0.0036f);
        var fibre = Noise.Layered(new(spot.Flat * 700, 3), 2);
        return new Ink(color * (0.95f + 0.03f * column + 0.05f * fibre), 0.10f * column + 0.05f * loops + 0.12f * fibre, 0.22f).Shade(Unevenness(spot));
    }

    /// <summary>Ribs that stretch, for cuffs and waistbands.</summary>
    public static Ink Rib(Spot spot, Vector3 color, float width = 0.006f)
    {
        var rib = Wave(spot.Flat.X, width);
        return new Ink(color * (0.86f + 0.14f * Soft(rib)), 0.9f * Soft(rib), 0.2f).Shade(Unevenness(spot));
    }

    /// <summary>Blue threads across white ones in slanting lines, worn pale where it rubs.</summary>
    public static Ink Denim(Spot spot, Vector3 color, float wear)
    {
        var line = Wave(spot.Flat.X + spot.Flat.Y * 0.6f, 0.0032f);
        var thread = Noise.Layered(new(spot.Flat.X * 900, spot.Flat.Y * 160, 1), 2);
        var white = 0.16f + 0.16f * thread * (1 - line) + wear;
        return new Ink(Vector3.Lerp(color, new(0.80f, 0.84f, 0.88f), Math.Clamp(white, 0, 1)) * (0.86f + 0.10f * line + 0.08f * thread),
            0.16f * line + 0.12f * thread, 0.24f);
    }

    /// <summary>Large loops in columns of V's.</summary>
    public static Ink Knit(Spot spot, Vector3 color, float size = 0.009f)
    {
        var column = spot.Flat.X / size;
        var across = MathF.Abs(column - MathF.Floor(column) - 0.5f) * 2;
        var loop = 0.5f + 0.5f * MathF.Cos(MathF.Tau * (spot.Flat.Y / (size * 0.8f) + across * 0.6f));
        var yarn = MathF.Sqrt(Math.Clamp(1 - MathF.Pow(2 * across - 1, 2), 0, 1)) * (0.45f + 0.55f * loop);
        var fuzz = Noise.Layered(new(spot.Flat * 800, 5), 2);
        return new Ink(color * (0.66f + 0.34f * yarn + 0.06f * fuzz), 1.7f * yarn + 0.15f * fuzz, 0.16f).Shade(Unevenness(spot));
    }

    /// <summary>A hide with fine wrinkles around small plates.</summary>
    public static Ink Leather(Spot spot, Vector3 color, float grain = 0.004f)
    {
        var (near, next) = Cells(spot.Flat / grain);
        var gap = Math.Clamp((next - near) * 3.2f, 0, 1);
        var crease = Noise.Layered(new(spot.Flat * 45, 9), 3);
        return new Ink(color * (0.95f + 0.05f * gap) * (0.94f + 0.12f * crease), 0.12f * gap + 0.5f * crease, 0.52f + 0.08f * gap);
    }

    /// <summary>Threads over and under each other.</summary>
    public static Ink Canvas(Spot spot, Vector3 color)
    {
        var (across, up) = (Wave(spot.Flat.X, 0.0034f), Wave(spot.Flat.Y, 0.0034f));
        var fibre = Noise.Layered(new(spot.Flat * 600, 2), 2);
        return new Ink(color * (0.90f + 0.07f * across * up + 0.07f * fibre), 0.3f * (across + up) / 2 + 0.1f * fibre, 0.2f);
    }

    public static Ink Satin(Spot spot, Vector3 color) =>
        new(color * (0.97f + 0.05f * Noise.Layered(new(spot.Flat.X * 900, spot.Flat.Y * 60, 4), 2)), 0.04f * Wave(spot.Flat.X, 0.0026f), 0.6f);

    public static Ink Rubber(Spot spot, Vector3 color) => new(color * (0.97f + 0.04f * Noise.At(new(spot.Flat * 300, 6))), 0, 0.38f);

    /// <summary>A row of stitches at a distance from the nearest edge.</summary>
    public static Ink Stitch(this Ink ink, float edge, float distance, float along, Vector3 thread)
    {
        const float Length = 0.0052f, Half = 0.0009f;
        var off = MathF.Abs(edge - distance);
        if (off > Half * 3) return ink;
        var row = Math.Clamp(1.5f - off / Half, 0, 1);
        var phase = along / Length - MathF.Floor(along / Length);
        var stitch = row * Math.Clamp((0.72f - MathF.Abs(phase - 0.5f) * 2) * 5, 0, 1);
        return ink.Mix(thread, stitch * 0.95f) with { Height = ink.Height - 0.35f * Math.Clamp(2 - off / Half / 1.5f, 0, 1) + 0.55f * stitch };
    }

    /// <summary>The cloth is sewn together here: a groove, and a soft ridge of double cloth beside it.</summary>
    public static Ink Seamed(this Ink ink, float seam, float width = 0.009f)
    {
        if (seam > width * 1.4f) return ink;
        var groove = MathF.Exp(-MathF.Pow(seam / 0.0012f, 2));
        var ridge = Math.Clamp((width - seam) / 0.0025f + 0.5f, 0, 1);
        return ink.Shade(1 - 0.35f * groove) with { Height = ink.Height + 0.45f * ridge - 0.8f * groove };
    }

    /// <summary>The cloth is folded back: thicker up to the width.</summary>
    public static Ink Hemmed(this Ink ink, float hem, float width = 0.02f) =>
        hem > width * 1.2f
            ? ink
            : ink.Shade(1 - 0.12f * MathF.Exp(-MathF.Pow((hem - width) / 0.0015f, 2))) with
            {
                Height = ink.Height + 0.5f * Math.Clamp((width - hem) / 0.002f + 0.5f, 0, 1),
            };

    private static float Wave(float at, float length) => 0.5f + 0.5f * MathF.Cos(MathF.Tau * at / length);

    private static float Soft(float wave) => MathF.Sqrt(wave);

    private static float Unevenness(Spot spot) => 0.965f + 0.07f * Noise.Layered(spot.Place * 22, 2);

    /// <summary>Distances to the nearest and the next of points that are spread at random, one a cell.</summary>
    private static (float Near, float Next) Cells(Vector2 at)
    {
        var (x, y) = ((int)MathF.Floor(at.X), (int)MathF.Floor(at.Y));
        var (near, next) = (9f, 9f);
        for (var j = y - 1; j <= y + 1; j++)
            for (var i = x - 1; i <= x + 1; i++)
            {
                var distance = Vector2.Distance(at, new(i + Noise.Hash(i, j, 1), j + Noise.Hash(i, j, 2)));
                if (distance < near) (near, next) = (distance, near);
                else if (distance < next) next = distance;
            }
        return (near, next);
    }
}
