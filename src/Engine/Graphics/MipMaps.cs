using System.Runtime.InteropServices;
using Moxaris.Engine.Maths;

namespace Moxaris.Engine.Graphics;

/// <summary>
/// The smaller and smaller versions of a picture. Graphics cards make them at once, but where the processor draws, those of
/// one avatar would halt the frame for a quarter of a second; so they are made beside the frames, with the pixels.
/// </summary>
public static class MipMaps
{
    // Colours are mixed as light. The tables hold it in 16 bits, which keeps dark colours apart.
    private static readonly ushort[] light = [.. Enumerable.Range(0, 256)
        .Select(value => (ushort)MathF.Round(Color.FromBytes((byte)value, 0, 0).ToLinear().R * ushort.MaxValue))];
    private static readonly byte[] display = [.. Enumerable.Range(0, ushort.MaxValue + 1)
        .Select(value => (byte)MathF.Round(new Color((float)value / ushort.MaxValue, 0, 0).ToDisplay().R * 255))];

    /// <summary>From half the size down to a single pixel.</summary>
    public static PixelMemory[] Of(ReadOnlySpan<byte> pixels, int width, int height, bool isLinear)
    {
        var levels = new List<PixelMemory>();
        while (width > 1 || height > 1)
        {
            levels.Add(Halve(pixels, width, height, isLinear));
            pixels = levels[^1].Span;
            (width, height) = (Math.Max(1, width / 2), Math.Max(1, height / 2));
        }
        return [.. levels];
    }

    private static PixelMemory Halve(ReadOnlySpan<byte> source, int width, int height, bool isLinear)
    {
        var (halfWidth, halfHeight) = (Math.Max(1, width / 2), Math.Max(1, height / 2));
        var half = new PixelMemory(halfWidth * halfHeight * 4);
        var from = MemoryMarshal.Cast<byte, uint>(source);
        var to = MemoryMarshal.Cast<byte, uint>(half.Span);
        for (var y = 0; y < halfHeight; y++)
        {
            // Where only one row or column is left, it is its own neighbour.
            var lower = from.Slice(y * 2 * width, width);
            var upper = height > 1 ? from.Slice((y * 2 + 1) * width, width) : lower;
            var row = to.Slice(y * halfWidth, halfWidth);
            if (isLinear) MixValues(lower, upper, row);
            else MixColors(lower, upper, row);
        }
        return half;
    }

    private static void MixValues(ReadOnlySpan<uint> lower, ReadOnlySpan<uint> upper, Span<uint> row)
    {
        var next = lower.Length > 1 ? 1 : 0;
        for (var x = 0; x < row.Length; x++)
        {
            var (a, b, c, d) = (lower[x * 2], lower[x * 2 + next], upper[x * 2], upper[x * 2 + next]);
            row[x] = EverySecond(a, b, c, d) | EverySecond(a >> 8, b >> 8, c >> 8, d >> 8) << 8;
        }
    }

    private static void MixColors(ReadOnlySpan<uint> lower, ReadOnlySpan<uint> upper, Span<uint> row)
    {
        var next = lower.Length > 1 ? 1 : 0;
        ReadOnlySpan<ushort> light = MipMaps.light;
        ReadOnlySpan<byte> display = MipMaps.display;
        for (var x = 0; x < row.Length; x++)
        {
            var (a, b, c, d) = (lower[x * 2], lower[x * 2 + next], upper[x * 2], upper[x * 2 + next]);
            var red = display[(light[(byte)a] + light[(byte)b] + light[(byte)c] + light[(byte)d] + 2) >> 2];
            var green = display[(light[(byte)(a >> 8)] + light[(byte)(b >> 8)] + light[(byte)(c >> 8)] + light[(byte)(d >> 8)] + 2) >> 2];
            var blue = display[(light[(byte)(a >> 16)] + light[(byte)(b >> 16)] + light[(byte)(c >> 16)] + light[(byte)(d >> 16)] + 2) >> 2];
            var alpha = ((a >> 24) + (b >> 24) + (c >> 24) + (d >> 24) + 2) >> 2;
            row[x] = red | (uint)green << 8 | (uint)blue << 16 | alpha << 24;
        }
    }

    /// <summary>Mixes the first and the third byte of four pixels at once.</summary>
    private static uint EverySecond(uint a, uint b, uint c, uint d)
    {
        const uint bytes = 0x00FF00FF;
        return ((a & bytes) + (b & bytes) + (c & bytes) + (d & bytes) + 0x00020002) >> 2 & bytes;
    }
}
