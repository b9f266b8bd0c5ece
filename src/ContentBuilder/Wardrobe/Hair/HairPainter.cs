using System.Numerics;
using Moxaris.ContentBuilder.Body;
using Moxaris.ContentBuilder.Surfaces;
using Moxaris.Engine.Graphics;

namespace Moxaris.ContentBuilder.Wardrobe.Hair;

/// <summary>
/// Paints what all hair shares: strips of strands that get fewer towards the tips on the left, and the scalp on the lower
/// right. Red, green and blue are lighter strands, depth, and bleached ones; the shader gives them their colours.
/// </summary>
public static class HairPainter
{
    public const int Strips = 5;

    private const int Size = 1024;

    /// <summary>Where a spot of a strip lies on the texture; along runs from root to tip.</summary>
    public static Vector2 OnStrip(int strip, float across, float along) => new((strip + 0.04f + 0.92f * across) / Strips / 2, 0.004f + 0.992f * along);

    /// <summary>Where a place of the flat scalp lies on the texture, given from 0 to 1.</summary>
    public static Vector2 OnScalp(Vector2 flat) => new(0.5f + 0.004f + flat.X * 0.492f, flat.Y * 0.492f + 0.004f);

    public static (Texture Control, Texture Flow, Texture Normals) Paint(string name, Cloth cap, Pattern pattern, Func<Vector3, float, float> cover)
    {
        var scalp = new GarmentPainter(cap, pattern, Size / 2);
        var strands = new (float Light, float Depth, float Bleach, float Height, float Cover)[Size * Size];
        Parallel.For(0, Size, y =>
        {
            for (var x = 0; x < Size; x++)
                strands[y * Size + x] = x < Size / 2 ? Strip(x, y) : y < Size / 2 ? OnSkin(scalp.At(x - Size / 2, y), cover) : default;
        });
        return (
            TexturePainter.Paint(name + "_control", Size, Size, (x, y) => strands[y * Size + x] is var spot ? new(spot.Light, spot.Depth, spot.Bleach, spot.Cover) : default, isLinear: true),
            TexturePainter.Paint(name + "_flow", Size / 4, Size / 4, (x, y) => x < Size / 8 || y >= Size / 8 ? new(0.5f, 1, 0.5f) : Away(scalp.At((x - Size / 8) * 4, y * 4)), isLinear: true),
            TexturePainter.Normals(name + "_normal", Size, (x, y) => strands[y * Size + x].Height, 2.2f));
    }

    private static (float, float, float, float, float) Strip(int x, int y)
    {
        var width = Size / 2f / Strips;
        var strip = (int)(x / width);
        var (across, along) = (x / width - strip, (float)y / Size);
        // Strands lie in tufts; each strand bends a little and has a length of its own.
        var bend = across + 0.035f * MathF.Sin(along * 5 + strip * 2) * MathF.Sin(across * MathF.PI);
        var fine = Noise.Layered(new(bend * 42, along * 2.5f, strip * 7), 2);
        var tuft = Noise.At(new(bend * 7 + 3, along * 1.2f, strip * 13 + 5));
        var thread = 0.5f + 0.5f * MathF.Cos(MathF.Tau * bend * 15 + 3 * tuft);
        var end = 0.62f + 0.38f * Noise.Layered(new(bend * 16, 1, strip * 5), 2) + 0.12f * tuft;
        var edge = MathF.Min(across, 1 - across);
        var cover = Math.Clamp((end - along) * 7, 0, 1) * Math.Clamp((edge - 0.10f * fine * Soft.Step(0, 0.3f, along) - 0.01f) * 14, 0, 1);
        cover = MathF.Max(cover, Math.Clamp(edge * 30, 0, 1) * (along < 0.5f ? 1 : 0) * (edge > 0.12f ? 1 : 0));
        var light = Soft.Step(0.45f, 0.85f, fine) * (0.35f + 0.5f * tuft);
        var depth = Soft.Step(0.5f, 0.15f, fine) * 0.75f + 0.5f * Soft.Step(0.14f, 0, along);
        var bleach = Soft.Step(0.55f, 0.95f, fine) * Soft.Step(0.1f, 0.6f, along) * 0.5f * tuft;
        return (light, MathF.Min(depth, 1), bleach, 0.45f * thread + 0.9f * fine + 0.8f * tuft, cover);
    }

    private static (float, float, float, float, float) OnSkin(Spot spot, Func<Vector3, float, float> cover)
    {
        if (spot.Piece < 0) return default;
        var fine = Noise.Hash((int)(spot.Flat.X * 1600), (int)(spot.Flat.Y * 1600), 3);
        return (0.3f * fine, 0.12f + 0.35f * fine, 0, fine * 0.25f, Math.Clamp(cover(spot.Place, fine), 0, 1));
    }

    /// <summary>Away from the crown; blue above a half says that the hairs stand up.</summary>
    private static Engine.Maths.Color Away(Spot spot)
    {
        var way = spot.Place - Scalp.Crown;
        var flow = new Vector2(way.X, way.Z);
        flow = flow.LengthSquared() > 1e-8f ? Vector2.Normalize(flow) : Vector2.UnitY;
        return new(0.5f + flow.X / 2, 0.5f + flow.Y / 2, 1);
    }
}
