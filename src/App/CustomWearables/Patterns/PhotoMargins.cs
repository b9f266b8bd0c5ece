using System.Runtime.InteropServices;

namespace Moxaris.Components.Avatars.Context;

/// <summary>
/// A photo that isn't square is stored in the middle of a clear square. On cloth its tiles join, so the margins go. These have the colours of
/// the edge beside them, unlike what is clear in a picture itself.
/// </summary>
internal static class PhotoMargins
{
    /// <summary>Takes the reference over, and gives it back where there are none.</summary>
    public static Ref<Texture> WithoutMargins(this Ref<Texture> stored)
    {
        if (stored.Item is not { } square || square.Width != square.Height) return stored;
        var pixels = MemoryMarshal.Cast<byte, uint>(square.Pixels);
        var (side, last) = (square.Width, square.Width - 1);
        var (left, right) = (Count(pixels, side, 0, 1, side), Count(pixels, side, last, -1, side));
        var (bottom, top) = (Count(pixels, side, 0, side, 1), Count(pixels, side, last * side, -side, 1));
        if (left + right + bottom + top == 0) return stored;
        var (width, height) = (side - left - right, side - bottom - top);
        var photo = new Texture(width, height, new byte[width * height * 4], square.Name) { HasMips = true, Filter = FilterMode.Trilinear };
        photo.CopyBlock(square, left, bottom, width, height, 0, 0);
        stored.Dispose();
        return CreateRef.FromEngineObject(photo);
    }

    /// <summary>The lines of a margin.</summary>
    /// <param name="inwards">From a pixel to the one beside it in the next line.</param>
    /// <param name="along">From a pixel to the next one in the line.</param>
    private static int Count(ReadOnlySpan<uint> pixels, int side, int start, int inwards, int along)
    {
        const uint Color = 0x00FFFFFF;
        for (var count = 0; count < side / 2; count++, start += inwards)
        {
            var (isClear, isMargin) = (true, true);
            for (var (i, at) = (0, start); i < side; i++, at += along)
            {
                isClear &= pixels[at] <= Color;
                isMargin &= pixels[at] == (pixels[at + inwards] & Color);
            }
            if (!isMargin) return isClear ? 0 : count;
        }
        return 0;
    }
}
