using System.Numerics;
using Moxaris.Engine.Ui;
using SkiaSharp;

namespace Moxaris.Engine.Text;

/// <summary>A glyph's picture, and where it stands from the pen, in real pixels.</summary>
internal readonly record struct Glyph(AtlasPicture Picture, Vector2 Offset, Vector2 Size);

/// <summary>
/// Glyphs as texts show them: drawn at the size of the real pixels and at four places between them, so that they are
/// sharp and evenly spaced.
/// </summary>
internal static class GlyphAtlas
{
    public const int Places = 4;

    private static readonly Dictionary<(nint Typeface, ushort Glyph, int Size, int Place), Glyph> glyphs =
        PictureAtlas.KeepBy<(nint, ushort, int, int), Glyph>();

    /// <summary>The size in real pixels, in steps of a quarter; the place in quarters of a pixel to the right.</summary>
    public static Glyph Get(SKTypeface typeface, ushort glyph, float size, int place)
    {
        var quarters = (int)MathF.Round(size * 4);
        var key = (typeface.Handle, glyph, quarters, place);
        return glyphs.TryGetValue(key, out var known) ? known : glyphs[key] = Draw(typeface, glyph, quarters / 4f, place);
    }

    private static Glyph Draw(SKTypeface typeface, ushort glyph, float size, int place)
    {
        using var font = new SKFont(typeface, size) { Subpixel = true, Edging = SKFontEdging.Antialias, Hinting = SKFontHinting.None };
        font.GetGlyphWidths([glyph], out var bounds);
        if (bounds[0].IsEmpty) return default;
        var (left, top) = ((int)MathF.Floor(bounds[0].Left) - 1, (int)MathF.Floor(bounds[0].Top) - 1);
        var (width, height) = ((int)MathF.Ceiling(bounds[0].Right) + 2 - left, (int)MathF.Ceiling(bounds[0].Bottom) + 1 - top);
        using var paint = new SKPaint { Color = SKColors.White, IsAntialias = true };
        using var text = SKTextBlob.CreatePositioned([.. BitConverter.GetBytes(glyph)],
            SKTextEncoding.GlyphId, font, [new((float)place / Places - left, -top)])!;
        var picture = PictureAtlas.Add(width, height, canvas => canvas.DrawText(text, 0, 0, paint));
        return new(picture, new(left, -top - height), new(width, height));
    }
}
