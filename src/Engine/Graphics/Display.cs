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

    // What covers the scene is followed closely.
    private const int CoverSteps = 48;
    private const float CoverLength = 0.03f;

    // A button that scrolls out of sight at an edge leaves no colour beside the phone.
    private const float Rareness = 400;

    // Narrower sides aren't worth a larger picture of the scene.
    private const float LeastSides = 0.02f;

    private static readonly Material edges = new(Shader.Get("Engine/Edges")), sides = new(Shader.Get("Engine/Sides"));
    private static RenderTexture? picture, scene;
    private static int side;
    private static bool hasScene;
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

    /// <summary>How many times as wide as the phone the main camera's picture is: in a wide window, it goes on beside the phone.</summary>
    public static float SceneWidth => 1 + 2f * side / size.Width;

    /// <summary>What the main camera draws into. <see cref="TakeScene"/> follows.</summary>
    internal static RenderTexture Scene
    {
        get
        {
            if (side == 0) return Picture;
            var width = size.Width + 2 * side;
            if (scene.IsAlive() && (scene.Width, scene.Height) == (width, size.Height)) return scene;
            scene?.DestroyImmediate();
            return scene = new(width, size.Height, name: "scene");
        }
    }

    /// <summary>Stands for a window that nobody sees.</summary>
    public static RenderTexture? Window { get; set; }

    /// <summary>Off while the window is minimised or lies behind others.</summary>
    public static bool IsSeen { get; set; } = true;

    /// <summary>Real pixels for each virtual one. As the picture has whole pixels, up to one more may lie beyond it.</summary>
    public static float PixelScale => Math.Max((float)size.Width / VirtualScreen.Width, (float)size.Height / VirtualScreen.Height);

    /// <summary>Pixels along its longer side.</summary>
    public static int LongerSide => Math.Max(size.Width, size.Height);

    /// <summary>Makes the picture as large as a window of that size can show it.</summary>
    /// <param name="hasSides">Whether somebody sees what lies beside it.</param>
    public static void Fit(int windowWidth, int windowHeight, bool hasSides = false)
    {
        var area = VirtualScreen.Fit(new(windowWidth, windowHeight));
        size = ((int)Math.Max(1, MathF.Round(area.Width)), (int)Math.Max(1, MathF.Round(area.Height)));
        side = hasSides && windowWidth - size.Width > LeastSides * size.Width ? (windowWidth - size.Width + 1) / 2 : 0;
    }

    /// <summary>The phone shows the middle of the scene. From now on, alpha tells how much canvases cover of it.</summary>
    internal static void TakeScene()
    {
        hasScene = side > 0;
        if (!hasScene) return;
        var (source, target, gl) = (Scene, Picture, Gpu.Gl);
        var (width, height) = size;
        GpuTargets.Prepare(source);
        GpuTargets.Prepare(target);
        Copy(source.DrawBuffer, new(side, 0, side + width, height), new(0, 0, width, height), BlitFramebufferFilter.Nearest, target.DrawBuffer);
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, target.DrawBuffer);
        gl.ColorMask(false, false, false, true);
        gl.ClearColor(0, 0, 0, 0);
        gl.Clear(ClearBufferMask.ColorBufferBit);
        GpuPrograms.ForgetState();
    }

    /// <summary>
    /// Copies the picture into the middle of the window. Beside it the scene goes on, or softly what covers the picture's edges.
    /// </summary>
    public static void Show(int windowWidth, int windowHeight)
    {
        if (Window.IsAlive())
        {
            (windowWidth, windowHeight) = (Window.Width, Window.Height);
            GpuTargets.Prepare(Window);
        }
        var source = Picture;
        var (left, bottom) = ((windowWidth - source.Width) / 2, (windowHeight - source.Height) / 2);
        var (right, top) = (left + source.Width, bottom + source.Height);
        if (hasScene && windowWidth > source.Width)
        {
            var all = Scene;
            CoverSides(all);
            Copy(all.DrawBuffer, new(0, 0, side, size.Height), new(left - side, bottom, left, top), BlitFramebufferFilter.Nearest);
            Copy(all.DrawBuffer, new(side + size.Width, 0, all.Width, size.Height), new(right, bottom, right + side, top), BlitFramebufferFilter.Nearest);
        }
        else if (windowWidth > source.Width) Continue(isUpright: true, new(0, 0, left, windowHeight), new(right, 0, windowWidth, windowHeight));
        if (windowHeight > source.Height) Continue(isUpright: false, new(0, 0, windowWidth, bottom), new(0, top, windowWidth, windowHeight));
        GpuTargets.Prepare(source);
        Copy(source.DrawBuffer, new(0, 0, source.Width, source.Height), new(left, bottom, right, top), BlitFramebufferFilter.Nearest);
        GpuPrograms.ForgetState();
        hasScene = false;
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
        edges.SetFloat("_Hidden", isUpright ? Math.Min(StandingPanel.Top, 1 - EdgeLength) : 0);
        edges.SetFloat("_Rareness", Rareness);
        // Two pixels for each edge: the card mixes neighbours.
        var colors = isUpright ? RenderTexture.Borrow(4, EdgeSteps) : RenderTexture.Borrow(EdgeSteps, 4);
        Blit.Draw(Picture, colors, edges);
        Copy(colors.DrawBuffer, isUpright ? new(0, 0, 1, EdgeSteps) : new(0, 0, EdgeSteps, 1), before, BlitFramebufferFilter.Linear);
        Copy(colors.DrawBuffer, isUpright ? new(3, 0, 4, EdgeSteps) : new(0, 3, EdgeSteps, 4), behind, BlitFramebufferFilter.Linear);
        RenderTexture.Return(colors);
    }

    /// <summary>Where a screen hides the scene all along an edge of the phone, it is hidden beside it as well.</summary>
    private static void CoverSides(RenderTexture scene)
    {
        var share = (float)side / scene.Width;
        var (found, covers) = (RenderTexture.Borrow(4, CoverSteps), RenderTexture.Borrow(4, CoverSteps));
        sides.SetTexture("_Scene", scene);
        sides.SetVector("_Places", new(CoverSteps, EdgeDepth, CoverLength, share));
        // Its shadow lies above it.
        sides.SetFloat("_PanelTop", StandingPanel.Top is > 0 and < 1 - EdgeLength and var top ? top + 2f / CoverSteps : 0);
        Blit.Draw(Picture, found, sides);
        Blit.Draw(found, covers, sides, pass: 1);
        Blit.Draw(covers, scene, sides, pass: 2, part: new(Vector2.Zero, new(share, 1)));
        Blit.Draw(covers, scene, sides, pass: 2, part: new(new(1 - share, 0), new(share, 1)));
        RenderTexture.Return(found);
        RenderTexture.Return(covers);
    }

    /// <param name="target">The window, unless it is named.</param>
    private static void Copy(uint buffer, Area from, Area to, BlitFramebufferFilter filter, uint? target = null)
    {
        var gl = Gpu.Gl;
        gl.Disable(EnableCap.FramebufferSrgb);
        gl.Disable(EnableCap.ScissorTest);
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, buffer);
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, target ?? Window?.DrawBuffer ?? 0);
        gl.BlitFramebuffer(from.Left, from.Bottom, from.Right, from.Top, to.Left, to.Bottom, to.Right, to.Top, ClearBufferMask.ColorBufferBit, filter);
    }
}
