using Moxaris.Engine.Maths;
using Silk.NET.OpenGL;

namespace Moxaris.Engine.Graphics;

/// <summary>Brings pictures from the graphics card back, as 8-bit pixels from the lowest row on.</summary>
public static class ReadBack
{
    /// <summary>Reads now, and waits until the card has drawn everything.</summary>
    public static unsafe byte[] Now(RenderTexture target, (int X, int Y, int Width, int Height)? area = null, int layer = 0)
    {
        var (x, y, width, height) = area ?? (0, 0, target.Width, target.Height);
        if (!Gpu.IsAvailable) return new byte[width * height * 4];
        var pixels = new byte[width * height * Size(target)];
        fixed (byte* data = pixels) Ask(target, (x, y, width, height), layer, data);
        return ToBytes(target, pixels);
    }

    /// <summary>Asks for the picture and gives it some frames later, without holding anybody up.</summary>
    public static async Task<byte[]> Later(RenderTexture target, (int X, int Y, int Width, int Height)? area = null, int layer = 0)
    {
        var (x, y, width, height) = area ?? (0, 0, target.Width, target.Height);
        if (!Gpu.IsAvailable) return await Task.Run(() => Blank(width * height * 4));
        var buffer = Begin(target, (x, y, width, height), layer);
        await Gpu.Finished();
        var pixels = End(width * height * Size(target), buffer);
        return target.IsHalfFloat ? await Task.Run(() => ToBytes(target, pixels)) : pixels;
    }

    // Written all over: memory that was only read, by whoever stores a video, comes back page by page when it is used
    // again, and tidying up waits for that.
    private static byte[] Blank(int size)
    {
        var pixels = new byte[size];
        Array.Fill(pixels, byte.MaxValue);
        return pixels;
    }

    private static unsafe uint Begin(RenderTexture target, (int, int, int Width, int Height) area, int layer)
    {
        var gl = Gpu.Gl;
        var buffer = gl.GenBuffer();
        gl.BindBuffer(BufferTargetARB.PixelPackBuffer, buffer);
        gl.BufferData(BufferTargetARB.PixelPackBuffer, (nuint)(area.Width * area.Height * Size(target)), null, BufferUsageARB.StreamRead);
        Ask(target, area, layer, null);
        gl.BindBuffer(BufferTargetARB.PixelPackBuffer, 0);
        return buffer;
    }

    private static unsafe byte[] End(int size, uint buffer)
    {
        var gl = Gpu.Gl;
        var pixels = new byte[size];
        gl.BindBuffer(BufferTargetARB.PixelPackBuffer, buffer);
        fixed (byte* data = pixels) gl.GetBufferSubData(BufferTargetARB.PixelPackBuffer, 0, (nuint)size, data);
        gl.BindBuffer(BufferTargetARB.PixelPackBuffer, 0);
        gl.DeleteBuffer(buffer);
        return pixels;
    }

    private static unsafe void Ask(RenderTexture target, (int X, int Y, int Width, int Height) area, int layer, byte* data)
    {
        GpuTargets.BindForReading(target, layer);
        Gpu.Gl.Disable(EnableCap.FramebufferSrgb);
        Gpu.Gl.ReadPixels(area.X, area.Y, (uint)area.Width, (uint)area.Height, PixelFormat.Rgba,
            target.IsHalfFloat ? PixelType.HalfFloat : PixelType.UnsignedByte, data);
        GpuTargets.Restore(GpuTargets.Save());
    }

    private static int Size(RenderTexture target) => target.IsHalfFloat ? 8 : 4;

    // Half floats hold linear light; a picture of bytes holds display colours.
    private static byte[] ToBytes(RenderTexture target, byte[] read)
    {
        if (!target.IsHalfFloat) return read;
        var pixels = new byte[read.Length / 2];
        for (var i = 0; i < pixels.Length; i += 4)
        {
            float Channel(int channel) => (float)BitConverter.ToHalf(read, (i + channel) * 2);
            var color = new Color(Channel(0), Channel(1), Channel(2), Channel(3)).ToDisplay();
            BitConverter.TryWriteBytes(pixels.AsSpan(i), color.ToRgba32());
        }
        return pixels;
    }
}
