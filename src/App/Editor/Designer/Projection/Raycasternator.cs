using System.Numerics;

namespace Moxaris.Customization.Designer;

/// <summary>
/// Carries each pixel of a picture along its rays to the cloth, and colours the texture where they meet it. One serves for one projection.
/// </summary>
/// <param name="decalPixels">Four bytes each, as textures have them.</param>
public sealed class Raycasternator(TargetCloth cloth, ProjectorStrip strip, byte[] decalPixels,
    (int Width, int Height) projectorTextureDims, (int Width, int Height) outputTextureDims)
{
    /// <summary>So many rays a texel, each way, leave no gaps where the cloth turns away.</summary>
    private const float Density = 2.5f;

    private const int MostRaysPerPixel = 8;

    /// <summary>Rays that each frame brings to the texture, however little time it has.</summary>
    private const int FewestAtOnce = 4096;

    /// <summary>Rings around the picture that close what is left open, such as seams. The last one is soft.</summary>
    private const int Rings = 3;

    // Of all rays, in order: where each met the texture, or -1, and what it brings there.
    private int[] texels = [];
    private uint[] colors = [];

    private struct Sum
    {
        public int R, G, B, A, Count;
    }

    /// <returns>The texture, its colours multiplied by their alpha; clear where the picture isn't.</returns>
    public Task<byte[]> LaunchJobChain() => Task.Run(() =>
    {
        Cast();
        return Average();
    });

    /// <summary>The same with less care: the last ray that meets a texel colours it, on the main thread.</summary>
    /// <param name="maxFrameTime">What it takes of each frame, in milliseconds.</param>
    public async Task<byte[]> ScheduleProcessResultsOnMainAsync(float maxFrameTime)
    {
        await Task.Run(Cast);
        var output = new byte[outputTextureDims.Width * outputTextureDims.Height * 4];
        for (var i = 0; i < texels.Length; await Waits.NextFrame())
        {
            var begun = Clock.Elapsed;
            do
                for (var end = Math.Min(i + FewestAtOnce, texels.Length); i < end; i++)
                    if (texels[i] >= 0) BitConverter.TryWriteBytes(output.AsSpan(texels[i] * 4), colors[i]);
            while (i < texels.Length && (Clock.Elapsed - begun).TotalMilliseconds < maxFrameTime);
        }
        return output;
    }

    /// <summary>Rounds halves to even numbers.</summary>
    public static byte Premultiply(byte colorChannel, byte alphaChannel) =>
        alphaChannel == 255 ? colorChannel : (byte)MathF.Round((float)colorChannel * alphaChannel / 255);

    private void Cast()
    {
        var (width, height) = projectorTextureDims;
        var texelsAcross = strip.Size.X * cloth.TexturesPerMetre * outputTextureDims.Width;
        var perPixel = Math.Clamp((int)MathF.Ceiling(texelsAcross * Density / width), 1, MostRaysPerPixel);
        var (columns, rows) = (width * perPixel, height * perPixel);
        (texels, colors) = (new int[columns * rows], new uint[columns * rows]);
        Parallel.For(0, rows, row =>
        {
            for (var column = 0; column < columns; column++)
            {
                // Through the middle of its part of the pixel.
                var place = new Vector2((column + 0.5f) / columns, (row + 0.5f) / rows);
                var at = row * columns + column;
                texels[at] = cloth.Cast(strip.At(place), out var hit) ? TexelAt(hit.Uv) : -1;
                if (texels[at] >= 0) colors[at] = perPixel == 1 ? ColorOf(column, row) : ColorAt(place * new Vector2(width, height) - new Vector2(0.5f));
            }
        });
    }

    /// <summary>-1 for places beyond the edge.</summary>
    private int TexelAt(Vector2 uv)
    {
        var (x, y) = ((int)MathF.Round(uv.X * outputTextureDims.Width), (int)MathF.Round(uv.Y * outputTextureDims.Height));
        return x >= 0 && y >= 0 && x < outputTextureDims.Width && y < outputTextureDims.Height ? y * outputTextureDims.Width + x : -1;
    }

    private uint ColorOf(int x, int y)
    {
        var at = (y * projectorTextureDims.Width + x) * 4;
        var alpha = decalPixels[at + 3];
        return Premultiply(decalPixels[at], alpha) | (uint)Premultiply(decalPixels[at + 1], alpha) << 8
            | (uint)Premultiply(decalPixels[at + 2], alpha) << 16 | (uint)alpha << 24;
    }

    /// <summary>Between pixels, whose middles have whole numbers.</summary>
    private uint ColorAt(Vector2 place)
    {
        var (x, y) = (Math.Clamp(place.X, 0, projectorTextureDims.Width - 1), Math.Clamp(place.Y, 0, projectorTextureDims.Height - 1));
        var (left, low) = ((int)x, (int)y);
        var (right, high) = (Math.Min(left + 1, projectorTextureDims.Width - 1), Math.Min(low + 1, projectorTextureDims.Height - 1));
        return Mix(Mix(ColorOf(left, low), ColorOf(right, low), x - left), Mix(ColorOf(left, high), ColorOf(right, high), x - left), y - low);

        static uint Mix(uint a, uint b, float share)
        {
            var mixed = 0u;
            for (var shift = 0; shift < 32; shift += 8) mixed |= (uint)MathF.Round(float.Lerp(a >> shift & 255, b >> shift & 255, share)) << shift;
            return mixed;
        }
    }

    /// <summary>A texel that several rays met has what they brought on the average.</summary>
    private byte[] Average()
    {
        var width = outputTextureDims.Width;
        var output = new byte[width * outputTextureDims.Height * 4];
        var (left, low, right, high) = (width, outputTextureDims.Height, -1, -1);
        foreach (var texel in texels)
        {
            if (texel < 0) continue;
            var (x, y) = (texel % width, texel / width);
            (left, low, right, high) = (Math.Min(left, x), Math.Min(low, y), Math.Max(right, x), Math.Max(high, y));
        }
        if (right < 0) return output;
        (left, low) = (Math.Max(0, left - Rings), Math.Max(0, low - Rings));
        (right, high) = (Math.Min(width - 1, right + Rings), Math.Min(outputTextureDims.Height - 1, high + Rings));

        var (columns, rows) = (right - left + 1, high - low + 1);
        var sums = new Sum[columns * rows];
        for (var i = 0; i < texels.Length; i++)
        {
            if (texels[i] < 0) continue;
            ref var sum = ref sums[(texels[i] / width - low) * columns + texels[i] % width - left];
            var color = colors[i];
            sum.R += (int)(color & 255);
            sum.G += (int)(color >> 8 & 255);
            sum.B += (int)(color >> 16 & 255);
            sum.A += (int)(color >> 24);
            sum.Count++;
        }
        for (var ring = 1; ring <= Rings; ring++) AddRing(sums, columns, rows, isSoft: ring == Rings);
        for (var i = 0; i < sums.Length; i++)
        {
            var sum = sums[i];
            if (sum.Count == 0) continue;
            var at = ((low + i / columns) * width + left + i % columns) * 4;
            (output[at], output[at + 1], output[at + 2], output[at + 3]) = (Share(sum.R), Share(sum.G), Share(sum.B), Share(sum.A));

            byte Share(int value) => (byte)((value + sum.Count / 2) / sum.Count);
        }
        return output;
    }

    /// <summary>Texels without a colour take that of their neighbours.</summary>
    private static void AddRing(Sum[] sums, int columns, int rows, bool isSoft)
    {
        var added = new List<(int At, Sum Sum)>();
        for (var row = 0; row < rows; row++)
            for (var column = 0; column < columns; column++)
            {
                if (sums[row * columns + column].Count > 0) continue;
                var ring = new Sum();
                for (var y = Math.Max(0, row - 1); y <= Math.Min(rows - 1, row + 1); y++)
                    for (var x = Math.Max(0, column - 1); x <= Math.Min(columns - 1, column + 1); x++)
                    {
                        var near = sums[y * columns + x];
                        if (near.Count == 0) continue;
                        ring.R += near.R / near.Count;
                        ring.G += near.G / near.Count;
                        ring.B += near.B / near.Count;
                        ring.A += near.A / near.Count;
                        ring.Count++;
                    }
                if (ring.Count == 0) continue;
                if (isSoft) ring.Count = 8;
                added.Add((row * columns + column, ring));
            }
        foreach (var (at, sum) in added) sums[at] = sum;
    }
}
