using System.Numerics;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using SkiaSharp;

namespace Moxaris.Engine.Text;

/// <summary>A glyph's picture: where it lies on its page, and where it stands from the pen, in real pixels.</summary>
internal readonly record struct GlyphPicture(Texture? Page, Vector2 UvMin, Vector2 UvMax, Vector2 Offset, Vector2 Size, bool IsColored);

/// <summary>
/// Pictures of the glyphs that texts show, drawn at the size of the real pixels and at four places between them, so
/// that they are sharp and evenly spaced.
/// </summary>
internal static class GlyphAtlas
{
    public const int Places = 4;
    private const int PageSize = 1024;

    private static readonly Dictionary<(nint Typeface, ushort Glyph, int Size, int Place), GlyphPicture> pictures = [];
    private static Texture? page;
    private static int penX, penY, rowHeight;

    /// <summary>The size in real pixels, in steps of a quarter; the place in quarters of a pixel to the right.</summary>
    public static GlyphPicture Get(SKTypeface typeface, ushort glyph, float size, int place)
    {
        var quarters = (int)MathF.Round(size * 4);
        var key = (typeface.Handle, glyph, quarters, place);
        return pictures.TryGetValue(key, out var known) ? known : pictures[key] = Draw(typeface, glyph, quarters / 4f, place);
    }

    private static GlyphPicture Draw(SKTypeface typeface, ushort glyph, float size, int place)
    {
        using var font = new SKFont(typeface, size) { Subpixel = true, Edging = SKFontEdging.Antialias, Hinting = SKFontHinting.None };
        font.GetGlyphWidths([glyph], out var bounds);
        if (bounds[0].IsEmpty) return default;
        var box = SKRectI.Ceiling(SKRect.Create(bounds[0].Left - 1, bounds[0].Top - 1, bounds[0].Width + 3, bounds[0].Height + 2));
        var left = (int)MathF.Floor(bounds[0].Left) - 1;
        var top = (int)MathF.Floor(bounds[0].Top) - 1;
        var (width, height) = (Math.Min(box.Right - left, PageSize - 2), Math.Min(box.Bottom - top, PageSize - 2));

        using var surface = SKSurface.Create(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var paint = new SKPaint { Color = SKColors.White, IsAntialias = true };
        using var text = SKTextBlob.CreatePositioned([.. BitConverter.GetBytes(glyph)], SKTextEncoding.GlyphId, font, [new((float)place / Places - left, -top)])!;
        surface.Canvas.DrawText(text, 0, 0, paint);
        using var image = surface.Snapshot();
        var pixels = new byte[width * height * 4];
        unsafe
        {
            fixed (byte* target = pixels)
                image.ReadPixels(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul), (nint)target);
        }
        var isColored = IsColored(pixels);
        // Clear pixels keep the ink's colour: the edges are filtered towards it.
        if (!isColored)
            for (var i = 0; i < pixels.Length; i += 4) (pixels[i], pixels[i + 1], pixels[i + 2]) = (255, 255, 255);
        ImageCodec.FlipRows(pixels, width, height);

        var (x, y) = Reserve(width, height);
        page!.CopyBlock(new(width, height, pixels), 0, 0, width, height, x, y);
        page.Apply();
        return new(page, new Vector2(x, y) / PageSize, new Vector2(x + width, y + height) / PageSize,
            new(left, -top - height), new(width, height), isColored);
    }

    private static (int X, int Y) Reserve(int width, int height)
    {
        if (penX + width + 1 > PageSize) (penX, penY, rowHeight) = (0, penY + rowHeight + 1, 0);
        if (page == null || penY + height + 1 > PageSize)
        {
            page = new(PageSize, PageSize, "glyphs") { Wrap = WrapMode.Clamp };
            (penX, penY, rowHeight) = (0, 0, 0);
        }
        var place = (penX, penY);
        penX += width + 1;
        rowHeight = Math.Max(rowHeight, height);
        return place;
    }

    private static bool IsColored(byte[] pixels)
    {
        for (var i = 0; i < pixels.Length; i += 4)
            if (pixels[i + 3] > 128 && (pixels[i] < 250 || pixels[i + 1] < 250 || pixels[i + 2] < 250)) return true;
        return false;
    }
}
