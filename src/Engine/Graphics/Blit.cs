using System.Numerics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;
using Silk.NET.OpenGL;

namespace Moxaris.Engine.Graphics;

/// <summary>Draws textures into render textures, and materials without any scene. Without a graphics card it does nothing.</summary>
public static class Blit
{
    private const int AllChannels = 15;

    /// <summary>Seconds that the card may draw for somebody who has time, and the pixels to begin with.</summary>
    private const float StripTime = 0.003f;
    private const int FirstStrip = 1 << 18;

    private static Material? copier;
    private static uint emptyLayout;
    private static int generation = -1;

    /// <summary>
    /// Fills the target with the texture as the material sees it; without a texture the material alone fills it. Null as
    /// target is the screen. Pass -1 draws all passes. Channels are red 8, green 4, blue 2 and alpha 1; the others keep
    /// what they hold.
    /// </summary>
    /// <param name="part">In parts of the target's size; what lies outside stays as it is.</param>
    public static void Draw(Texture? source, RenderTexture? target, Material? material = null,
        int pass = 0, int layer = 0, int channels = AllChannels, Rect? part = null)
    {
        if (!Gpu.IsAvailable) return;
        material = material.OrNull() ?? (copier ??= new(Shader.Get("Engine/Blit")));
        Into(target, layer, () =>
        {
            var gl = Gpu.Gl;
            var size = GpuTargets.Current.Size;
            if (part is { } area) QuadBuffer.Clip(new(area.Min * size, area.Size * size));
            for (var i = 0; i < material.Shader.Passes.Count; i++)
            {
                if (pass >= 0 && i != pass) continue;
                var current = material.Shader.Passes[i];
                GpuPrograms.Get(material.Shader, current, material.Defines, isSkinned: false).Use(material, null, source.OrNull());
                GpuPrograms.SetState(material, current);
                if (channels != AllChannels) gl.ColorMask((channels & 8) != 0, (channels & 4) != 0, (channels & 2) != 0, (channels & 1) != 0);
                if (generation != Gpu.Generation) (generation, emptyLayout) = (Gpu.Generation, gl.GenVertexArray());
                gl.BindVertexArray(emptyLayout);
                gl.DrawArrays(PrimitiveType.Triangles, 0, 3);
            }
            if (part != null) gl.Disable(EnableCap.ScissorTest);
        });
    }

    /// <summary>
    /// Fills the target with what one pass of the material draws, in strips over several frames: however long the card takes for
    /// all of it, no frame waits for more than a strip.
    /// </summary>
    public static async Task DrawInStripsAsync(RenderTexture target, Material material, int pass)
    {
        if (!Gpu.IsAvailable) return;
        await target.MakeRoomAsync();
        var rows = Math.Max(1, FirstStrip / target.Width);
        for (int from = 0, end; from < target.Height; from = end)
        {
            end = Math.Min(target.Height, from + rows);
            var part = new Rect(new(0, (float)from / target.Height), new(1, (float)(end - from) / target.Height));
            var took = await Gpu.Measure(() => Draw(null, target, material, pass, part: part));
            // The next strip may be another matter than this one.
            rows = Math.Max(1, (int)(rows * Math.Clamp(StripTime / took, 0.25f, 8)));
        }
    }

    /// <summary>Draws one mesh with all passes of the material, or one, over what the target holds.</summary>
    public static void DrawMesh(Mesh mesh, Material material, RenderTexture? target, Matrix4x4? matrix = null, int submesh = 0, int pass = -1)
    {
        if (!Gpu.IsAvailable) return;
        Into(target, 0, () =>
        {
            for (var i = 0; i < material.Shader.Passes.Count; i++)
                if (pass < 0 || i == pass) SceneRenderer.DrawMesh(mesh, submesh, matrix ?? Matrix4x4.Identity, material, material.Shader.Passes[i]);
        });
    }

    /// <summary>Copies the picture as it is; sizes may differ.</summary>
    public static void Copy(RenderTexture source, RenderTexture target)
    {
        if (!Gpu.IsAvailable) return;
        if (source.Size != target.Size || source.IsLinear != target.IsLinear || source.IsHalfFloat != target.IsHalfFloat || target.Samples > 1)
        {
            Draw(source, target);
            return;
        }
        GpuTargets.Copy(source, target);
    }

    // Whatever was drawn into before is drawn into again afterwards.
    internal static void Into(RenderTexture? target, int layer, Action draw)
    {
        var before = GpuTargets.Save();
        GpuTargets.Begin(target, layer);
        Gpu.Gl.Disable(EnableCap.ScissorTest);
        draw();
        Gpu.Gl.BindVertexArray(0);
        GpuTargets.Restore(before);
    }
}
