using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;
using Silk.NET.OpenGL;

namespace Moxaris.Engine.Graphics;

/// <summary>
/// The picture of the virtual phone. Cameras and canvases without a target of their own draw into it; it is as large
/// as the window shows it.
/// </summary>
public static class Display
{
    private static RenderTexture? picture;
    private static (int Width, int Height) size = (VirtualScreen.Width, VirtualScreen.Height);

    public static RenderTexture Picture
    {
        get
        {
            if (picture.IsAlive() && (picture.Width, picture.Height) == size) return picture;
            picture?.DestroyImmediate();
            return picture = new(size.Width, size.Height, name: "screen");
        }
    }

    /// <summary>Real pixels for each virtual one.</summary>
    public static float PixelScale => (float)size.Width / VirtualScreen.Width;

    /// <summary>Makes the picture as large as a window of that size can show it.</summary>
    public static void Fit(int windowWidth, int windowHeight)
    {
        var area = VirtualScreen.Fit(new(windowWidth, windowHeight));
        size = ((int)Math.Max(1, MathF.Round(area.Width)), (int)Math.Max(1, MathF.Round(area.Height)));
    }

    /// <summary>Copies the picture into the middle of the window, between black bars.</summary>
    public static void Show(int windowWidth, int windowHeight)
    {
        var (gl, source) = (Gpu.Gl, Picture);
        GpuTargets.Prepare(source);
        gl.Disable(EnableCap.FramebufferSrgb);
        gl.Disable(EnableCap.ScissorTest);
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, 0);
        gl.Viewport(0, 0, (uint)windowWidth, (uint)windowHeight);
        gl.ColorMask(true, true, true, true);
        gl.ClearColor(0, 0, 0, 1);
        gl.Clear(ClearBufferMask.ColorBufferBit);
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, source.DrawBuffer);
        var (left, bottom) = ((windowWidth - source.Width) / 2, (windowHeight - source.Height) / 2);
        gl.BlitFramebuffer(0, 0, source.Width, source.Height, left, bottom, left + source.Width, bottom + source.Height,
            ClearBufferMask.ColorBufferBit, BlitFramebufferFilter.Nearest);
        GpuPrograms.ForgetState();
    }
}
