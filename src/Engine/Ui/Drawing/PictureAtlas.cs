using System.Numerics;
using Moxaris.Engine.Graphics;
using SkiaSharp;

namespace Moxaris.Engine.Ui;

/// <summary>A small picture on a page that many share. Without a page it shows nothing.</summary>
public readonly record struct AtlasPicture(Texture? Page, Vector2 UvMin, Vector2 UvMax, bool IsColored);

/// <summary>
/// Pictures drawn by code at the size of the real pixels: glyphs, icons, rounded corners, shadows. They share pages, so
/// that most of a screen is drawn at once. A white picture takes the colour of its quad.
/// </summary>
public static class PictureAtlas
{
    private const int PageSize = 1024;

    // More than any screen shows at once.
    private const int MostPages = 16;

    private static readonly List<Texture> pages = [];
    private static readonly List<Action> forgetting = [];
    private static int penX, penY, rowHeight;
    private static float scale;

    /// <summary>Counts how often all pictures were forgotten. Who painted with earlier ones paints anew.</summary>
    internal static int Generation { get; private set; }

    public static int PageCount => pages.Count;

    /// <summary>Keeps what was made out of pictures for as long as they are there.</summary>
    internal static Dictionary<TKey, T> KeepBy<TKey, T>() where TKey : notnull
    {
        var kept = new Dictionary<TKey, T>();
        forgetting.Add(kept.Clear);
        return kept;
    }

    /// <summary>Begins anew when the screen has other pixels, or after a long time with many kinds of them.</summary>
    internal static void BeginFrame()
    {
        if (scale == Display.PixelScale && pages.Count <= MostPages) return;
        scale = Display.PixelScale;
        if (pages.Count == 0) return;
        foreach (var forget in forgetting) forget();
        foreach (var page in pages) page.DestroyImmediate();
        pages.Clear();
        Generation++;
    }

    /// <summary>Draws the picture into a free place. Whoever asks keeps the answer, see <see cref="KeepBy"/>.</summary>
    public static AtlasPicture Add(int width, int height, Action<SKCanvas> draw)
    {
        (width, height) = (Math.Clamp(width, 1, PageSize - 2), Math.Clamp(height, 1, PageSize - 2));
        var pixels = new byte[width * height * 4];
        var isColored = Draw(width, height, draw, pixels);
        var (x, y) = Reserve(width, height);
        var page = pages[^1];
        page.CopyBlock(new(width, height, pixels), 0, 0, width, height, x, y);
        page.Apply(y, height);
        return new(page, new Vector2(x, y) / PageSize, new Vector2(x + width, y + height) / PageSize, isColored);
    }

    /// <summary>Draws the picture on a texture of its own, which stays for as long as somebody keeps it, once its pixels are needed.</summary>
    public static Texture Make(int width, int height, Action<SKCanvas> draw) =>
        new(width, height, room => Draw(width, height, draw, room), "", isLinear: false);

    /// <summary>Whether the picture has colours of its own.</summary>
    private static bool Draw(int width, int height, Action<SKCanvas> draw, Span<byte> pixels)
    {
        using var surface = SKSurface.Create(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        draw(surface.Canvas);
        using var image = surface.Snapshot();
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
        return isColored;
    }

    private static (int X, int Y) Reserve(int width, int height)
    {
        if (penX + width + 1 > PageSize) (penX, penY, rowHeight) = (0, penY + rowHeight + 1, 0);
        if (pages.Count == 0 || penY + height + 1 > PageSize)
        {
            pages.Add(new(PageSize, PageSize, "pictures") { Wrap = WrapMode.Clamp });
            (penX, penY, rowHeight) = (0, 0, 0);
        }
        var place = (penX, penY);
        penX += width + 1;
        rowHeight = Math.Max(rowHeight, height);
        return place;
    }

    private static bool IsColored(ReadOnlySpan<byte> pixels)
    {
        for (var i = 0; i < pixels.Length; i += 4)
            if (pixels[i + 3] > 128 && (pixels[i] < 250 || pixels[i + 1] < 250 || pixels[i + 2] < 250)) return true;
        return false;
    }
}
