using System.Numerics;
using Moxaris.ContentBuilder.Body;
using Moxaris.ContentBuilder.Surfaces;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;

namespace Moxaris.ContentBuilder.Wardrobe.Hair;

/// <summary>What hair is like at a spot of its texture: lighter strands, depth between them, bleached ones, their height, and how much they cover.</summary>
public readonly record struct Strands(float Light, float Depth, float Bleach, float Height, float Cover);

/// <summary>One half of the texture of hair.</summary>
public interface IHairPicture
{
    Strands At(int x, int y);

    /// <summary>The direction along the tangents of the surface; blue above a half says that the hairs stand up.</summary>
    Color Flow(int x, int y);
}

/// <summary>Paints what all hair shares: its locks on the left, and the scalp on the right.</summary>
public static class HairPainter
{
    public const int Strips = 5;

    public const int Size = 1024;

    /// <summary>From here on strands of a strip end.</summary>
    public const float Ends = 0.88f;

    /// <summary>The depth between strands.</summary>
    public const float Deepest = 0.86f;

    /// <summary>The share of the texture that strips take. It repeats, so without a gap small tips would show the roots.</summary>
    private const float Length = 0.94f;

    /// <summary>Where a spot of a strip lies on the texture; along runs from root to tip.</summary>
    public static Vector2 OnStrip(int strip, float across, float along) =>
        new((strip + 0.04f + 0.92f * across) / Strips / 2, 0.004f + (Length - 0.004f) * along);

    /// <summary>Where a place of the flat scalp lies on the texture, given in metres.</summary>
    public static Vector2 OnScalp(Vector2 flat) => new(0.5f + flat.X / ShortHairs.Width / 2, flat.Y / ShortHairs.Width / 2);

    /// <summary>Strips of strands that get fewer towards the tips.</summary>
    /// <param name="rootShade">How deep strands are at their roots, as beside a parting.</param>
    /// <param name="apart">In what share of their length they come out of the skin, one after the other.</param>
    public static IHairPicture Straight(float rootShade, float apart = 0.065f) => new StraightLocks(rootShade, apart);

    public static (Texture Control, Texture Flow, Texture Normals) Paint(string name, IHairPicture locks, IHairPicture scalp)
    {
        var strands = new Strands[Size * Size];
        Parallel.For(0, Size, y =>
        {
            for (var x = 0; x < Size; x++) strands[y * Size + x] = x < Size / 2 ? locks.At(x, y) : scalp.At(x - Size / 2, y);
        });
        const int Coarse = 4;
        return (
            TexturePainter.Paint(name + "_control", Size, Size,
                (x, y) => strands[y * Size + x] is var spot ? new(spot.Light, spot.Depth, spot.Bleach, spot.Cover) : default, isLinear: true),
            TexturePainter.Paint(name + "_flow", Size / Coarse, Size / Coarse,
                (x, y) => x < Size / Coarse / 2 ? locks.Flow(x * Coarse, y * Coarse) : scalp.Flow(x * Coarse - Size / 2, y * Coarse), isLinear: true),
            TexturePainter.Normals(name + "_normal", Size, (x, y) => strands[y * Size + x].Height, 2.2f));
    }

    private static Strands Strip(int x, int y, float rootShade, float apart)
    {
        var width = Size / 2f / Strips;
        var strip = (int)(x / width);
        var (across, along) = (x / width - strip, y / Length / Size);
        var edge = MathF.Min(across, 1 - across);
        // Strands lie in tufts that bend a little, and each ends where it wants.
        var bend = across + 0.04f * MathF.Sin(along * 5 + strip * 2) * MathF.Sin(across * MathF.PI);
        var tuft = Noise.At(new(bend * 6 + 3, along * 1.5f, strip * 13 + 5));
        var fine = Noise.Layered(new(bend * 24, along * 2.5f, strip * 7), 2);
        var end = MathF.Min(1, 0.90f + 0.15f * Noise.Layered(new(bend * 24, 1, strip * 5), 2) - 0.06f * MathF.Abs(across * 2 - 1));
        var cover = Soft.Step(0, 0.06f, end - along) * Soft.Step(0, 0.46f, along / apart - 0.54f * fine) * Soft.Step(0, 0.10f, edge - 0.05f * fine);
        var light = 0.42f * Soft.Step(0.4f, 0.9f, 0.5f * tuft + 0.5f * fine) + 0.12f * Soft.Step(0.5f, 1, along);
        var depth = 0.38f * Soft.Step(0.5f, 0.15f, fine) + 0.45f * Soft.Step(0.17f, 0.02f, edge) + rootShade * Soft.Step(0.13f, 0.03f, along);
        return new(light, MathF.Min(depth, Deepest), 0, 0.5f * fine + 1.2f * tuft, cover);
    }

    private sealed class StraightLocks(float rootShade, float apart) : IHairPicture
    {
        public Strands At(int x, int y) => Strip(x, y, rootShade, apart);

        public Color Flow(int x, int y) => new(0.5f, 1, 0.5f);
    }
}
