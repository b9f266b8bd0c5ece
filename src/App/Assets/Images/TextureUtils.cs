using System.Numerics;

namespace Moxaris.Utils;

/// <summary>Copies, sizes and crops of textures. Whoever gets a texture from here owns it.</summary>
public static partial class TextureUtils
{
    /// <summary>The whole picture at another size.</summary>
    public static Ref<Texture> DuplicateTexture(Texture source, int targetWidth, int targetHeight)
    {
        var copy = source.Resample(targetWidth, targetHeight);
        copy.HasMips = true;
        return CreateRef.FromEngineObject(copy);
    }

    /// <summary>A part of the source; all of it by default, and the largest square on request.</summary>
    public static Texture DuplicateTexture(
        Texture source, bool isSquare = false, float x = 0, float y = 0, int width = -1, int height = -1)
    {
        if (width == -1) width = source.Width;
        if (height == -1) height = source.Height;
        if (isSquare) width = height = Math.Min(width, height);
        Log.Info($"rect: ({x}, {y}, {width}, {height}) width: {source.Width} h:{source.Height}");
        var copy = NewTexture(width, height);
        var (left, bottom) = (Math.Clamp((int)x, 0, source.Width), Math.Clamp((int)y, 0, source.Height));
        copy.CopyBlock(source, left, bottom, Math.Min(width, source.Width - left), Math.Min(height, source.Height - bottom), 0, 0);
        return copy;
    }

    /// <summary>
    /// The part of the source within the rectangle, given in shares of its size, at a new size inside a clear border.
    /// </summary>
    public static Texture TextureResizeAndZoomRect(Texture source, Rect wantedRect, int newWidth, int newHeight, int alphaBorder)
    {
        var result = NewTexture(newWidth, newHeight);
        for (var j = alphaBorder; j < newHeight - alphaBorder; j++)
        {
            var y = (int)((wantedRect.Min.Y + (float)j / newHeight * wantedRect.Height) * source.Height);
            for (var i = alphaBorder; i < newWidth - alphaBorder; i++)
            {
                var x = (int)((wantedRect.Min.X + (float)i / newWidth * wantedRect.Width) * source.Width);
                result.SetPixel(i, j, source.GetPixel(Math.Clamp(x, 0, source.Width - 1), Math.Clamp(y, 0, source.Height - 1)));
            }
        }
        return result;
    }

    /// <summary>The visible window in shares of the source's size. Pan is its upper right corner in pixels.</summary>
    public static Rect GetPanAndZoomNormalizedRect(ref Vector2 pan, float zoom, Texture source)
    {
        var (start, size) = GetPanAndZoom(ref pan, zoom, source);
        return new(start / source.Size, size / source.Size);
    }

    /// <summary>The largest square of the visible window.</summary>
    public static Texture ApplyPanAndZoomToTexture(ref Vector2 pan, float zoom, Texture source)
    {
        var (start, size) = GetPanAndZoom(ref pan, zoom, source);
        var room = Vector2.Max(Vector2.One, Vector2.Min(size, source.Size - start));
        return DuplicateTexture(source, isSquare: true, start.X, start.Y, (int)room.X, (int)room.Y);
    }

    private static (Vector2 Start, Vector2 Size) GetPanAndZoom(ref Vector2 pan, float zoom, Texture source)
    {
        Vector2 size = new(MathF.Ceiling(source.Width * zoom), MathF.Ceiling(source.Height * zoom));
        Vector2 start = new(Corrected(ref pan.X, size.X, source.Width), Corrected(ref pan.Y, size.Y, source.Height));
        return (start, size);

        static float Corrected(ref float end, float length, int whole)
        {
            var start = MathF.Truncate(end - length);
            if (start < 0)
            {
                end -= start;
                return 0;
            }
            end -= Math.Max(0, start + length - whole);
            return start;
        }
    }

    private static Texture NewTexture(int width, int height) => new(width, height, new byte[width * height * 4]) { HasMips = true };
}
