using System.Numerics;
using Moxaris.Engine.Ui;
using Silk.NET.OpenGL;

namespace Moxaris.Engine.Graphics;

/// <summary>
/// A scene in two pictures: as if nothing threw shadows, and as if all lay in them. Together with the depths they give the
/// picture in between. So each pixel looks for shadows once, however many small triangles it was drawn with.
/// </summary>
internal sealed class LightAndShade(int width, int height)
{
    private static Material? joiner;

    private uint depth;
    private int generation = -1;

    /// <summary>The depths of those that are joined now, for the shader that does it.</summary>
    public static uint Depth { get; private set; }

    public RenderTexture Light { get; } = new(width, height, hasDepth: false, name: "light") { Filter = FilterMode.Point };

    public RenderTexture Shade { get; } = new(width, height, hasDepth: false, name: "shade") { Filter = FilterMode.Point };

    public Vector2 Size => Light.Size;

    /// <summary>Draws into both from now on.</summary>
    public void Begin()
    {
        if (generation != Gpu.Generation) Create();
        GpuTargets.Begin(Light);
    }

    /// <summary>Draws into the second alone, before the same depths.</summary>
    public void BeginShade() => GpuTargets.Begin(Shade);

    /// <summary>Takes over a part of the pictures and depths of others of the same size.</summary>
    public void CopyFrom(LightAndShade other, Rect part)
    {
        Begin();
        var gl = Gpu.Gl;
        gl.Disable(EnableCap.FramebufferSrgb);
        Copy(other.Light, Light, ClearBufferMask.ColorBufferBit | ClearBufferMask.DepthBufferBit);
        Copy(other.Shade, Shade, ClearBufferMask.ColorBufferBit);

        void Copy(RenderTexture source, RenderTexture target, ClearBufferMask what)
        {
            var (min, max) = (part.Min * Size, part.Max * Size);
            var (left, bottom, right, top) = ((int)MathF.Max(min.X, 0), (int)MathF.Max(min.Y, 0),
                (int)MathF.Min(max.X + 1, width), (int)MathF.Min(max.Y + 1, height));
            gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, source.DrawBuffer);
            gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, target.DrawBuffer);
            gl.BlitFramebuffer(left, bottom, right, top, left, bottom, right, top, what, BlitFramebufferFilter.Nearest);
        }
    }

    /// <summary>Takes over the depths of a part of others, in its own size.</summary>
    public void TakeDepths(LightAndShade other, Rect part)
    {
        var (min, max, gl) = (part.Min * other.Size, part.Max * other.Size, Gpu.Gl);
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, other.Light.DrawBuffer);
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, Light.DrawBuffer);
        gl.BlitFramebuffer((int)min.X, (int)min.Y, (int)max.X, (int)max.Y, 0, 0, width, height, ClearBufferMask.DepthBufferBit, BlitFramebufferFilter.Nearest);
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, Light.DrawBuffer);
    }

    /// <summary>Makes one picture of both, with the shadows that the light's map tells. The scene's values are those of the camera.</summary>
    /// <param name="view">From the world to these pictures.</param>
    /// <param name="cover">How solid the background is.</param>
    /// <param name="part">Of the target; see <see cref="Blit"/>.</param>
    public void Join(in Matrix4x4 view, float cover, Light? thrower, RenderTexture target, Rect part)
    {
        joiner ??= new(Shader.Get("Engine/Join"));
        Depth = depth;
        Matrix4x4.Invert(view, out var toWorld);
        joiner.SetMatrix("_ToWorld", toWorld);
        joiner.SetTexture("_Shade", Shade);
        joiner.SetVector("_Thrower",
            thrower == null ? new(0, 1, 0, -1) : thrower.Kind == LightKind.Directional ? new(-thrower.Node.Forward, 0) : new Vector4(thrower.Node.Position, 1));
        joiner.SetFloat("_Cover", cover);
        Blit.Draw(Light, target, joiner, part: part);
    }

    public void Release()
    {
        Light.DestroyImmediate();
        Shade.DestroyImmediate();
        if (generation != Gpu.Generation) return;
        var texture = depth;
        Gpu.Later(() => Gpu.Gl.DeleteTexture(texture));
    }

    private unsafe void Create()
    {
        var gl = Gpu.Gl;
        generation = Gpu.Generation;
        depth = gl.GenTexture();
        gl.BindTexture(TextureTarget.Texture2D, depth);
        gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.DepthComponent24, (uint)width,
            (uint)height, 0, PixelFormat.DepthComponent, PixelType.UnsignedInt, null);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, (int)TextureMinFilter.Nearest);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMagFilter, (int)TextureMagFilter.Nearest);
        GpuTargets.Begin(Shade);
        Attach(FramebufferAttachment.DepthAttachment, depth);
        GpuTargets.Begin(Light);
        Attach(FramebufferAttachment.DepthAttachment, depth);
        Attach(FramebufferAttachment.ColorAttachment1, Shade.Handle);
        gl.DrawBuffers([DrawBufferMode.ColorAttachment0, DrawBufferMode.ColorAttachment1]);

        void Attach(FramebufferAttachment place, uint texture) =>
            gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, place, TextureTarget.Texture2D, texture, 0);
    }
}
