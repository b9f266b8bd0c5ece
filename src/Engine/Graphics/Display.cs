using System.Numerics;
using Moxaris.Engine.Maths;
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
    // Steps of colour along an edge, and how much of the picture each looks at: a part that overlaps with the next, and no
    // further in than things begin.
    private const int EdgeSteps = 7;
    private const float EdgeLength = 0.25f, EdgeDepth = 0.03f;

    private static readonly Material edges = new(Shader.Get("Engine/Edges"));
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

    /// <summary>Off while the window is minimised or lies behind others.</summary>
    public static bool IsSeen { get; set; } = true;

    /// <summary>Real pixels for each virtual one.</summary>
    public static float PixelScale => (float)size.Width / VirtualScreen.Width;

    /// <summary>Pixels along its longer side.</summary>
    public static int LongerSide => Math.Max(size.Width, size.Height);

    /// <summary>Makes the picture as large as a window of that size can show it.</summary>
    public static void Fit(int windowWidth, int windowHeight)
    {
        var area = VirtualScreen.Fit(new(windowWidth, windowHeight));
        size = ((int)Math.Max(1, MathF.Round(area.Width)), (int)Math.Max(1, MathF.Round(area.Height)));
    }

    /// <summary>Copies the picture into the middle of the window. Its edges go on softly beside it.</summary>
    public static void Show(int windowWidth, int windowHeight)
    {
        var source = Picture;
        var (left, bottom) = ((windowWidth - source.Width) / 2, (windowHeight - source.Height) / 2);
        var (right, top) = (left + source.Width, bottom + source.Height);
        if (windowWidth > source.Width) Continue(isUpright: true, new(0, 0, left, windowHeight), new(right, 0, windowWidth, windowHeight));
        if (windowHeight > source.Height) Continue(isUpright: false, new(0, 0, windowWidth, bottom), new(0, top, windowWidth, windowHeight));
        GpuTargets.Prepare(source);
        Copy(source.DrawBuffer, new(0, 0, source.Width, source.Height), new(left, bottom, right, top), BlitFramebufferFilter.Nearest);
        GpuPrograms.ForgetState();
    }

    /// <summary>Gives the whole window one colour.</summary>
    internal static void Fill(Color color)
    {
        Gpu.Gl.BindFramebuffer(FramebufferTarget.Framebuffer, 0);
        Gpu.Gl.ClearColor(color.R, color.G, color.B, 1);
        Gpu.Gl.Clear(ClearBufferMask.ColorBufferBit);
    }

    private readonly record struct Area(int Left, int Bottom, int Right, int Top);

    /// <summary>Fills what lies before and behind the picture with the colours of these edges.</summary>
    private static void Continue(bool isUpright, Area before, Area behind)
    {
        edges.SetVector("_Cells", isUpright ? new(2, EdgeSteps, EdgeDepth, EdgeLength) : new Vector4(EdgeSteps, 2, EdgeLength, EdgeDepth));
        // Two pixels for each edge: the card mixes neighbours.
        var colors = isUpright ? RenderTexture.Borrow(4, EdgeSteps) : RenderTexture.Borrow(EdgeSteps, 4);
        Blit.Draw(Picture, colors, edges);
        Copy(colors.DrawBuffer, isUpright ? new(0, 0, 1, EdgeSteps) : new(0, 0, EdgeSteps, 1), before, BlitFramebufferFilter.Linear);
        Copy(colors.DrawBuffer, isUpright ? new(3, 0, 4, EdgeSteps) : new(0, 3, EdgeSteps, 4), behind, BlitFramebufferFilter.Linear);
        RenderTexture.Return(colors);
    }

    private static void Copy(uint buffer, Area from, Area to, BlitFramebufferFilter filter)
    {
        var gl = Gpu.Gl;
        gl.Disable(EnableCap.FramebufferSrgb);
        gl.Disable(EnableCap.ScissorTest);
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, buffer);
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, 0);
        gl.BlitFramebuffer(from.Left, from.Bottom, from.Right, from.Top, to.Left, to.Bottom, to.Right, to.Top, ClearBufferMask.ColorBufferBit, filter);
    }
}
