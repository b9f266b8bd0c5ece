using System.Numerics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;
using Silk.NET.OpenGL;

namespace Moxaris.Engine.Graphics;

/// <summary>What a quad does with the stencil, which cuts out shapes.</summary>
public enum StencilUse
{
    /// <summary>Shows only where the stencil stands at the level.</summary>
    Test,

    /// <summary>Lifts the stencil by one where it stands at the level; shows nothing.</summary>
    Raise,

    /// <summary>Lowers the stencil by one where it stands at the level; shows nothing.</summary>
    Lower,
}

/// <summary>
/// Flat quads: filled as often as wanted, then drawn in runs with a material each. Shaders that say "space Display"
/// (such as Engine/Canvas) blend display colours, as designers expect it of an interface.
/// </summary>
public sealed class QuadBuffer
{
    private static readonly int canvasMatrix = PropertyId.Of("_CanvasMatrix"), sideFade = PropertyId.Of("_Fade");
    private static readonly int roundArea = PropertyId.Of("_RoundArea"), roundCorner = PropertyId.Of("_RoundCorner");
    private uint layout, vertices, indices;
    private int generation = -1, capacity, indexed;

    /// <summary>Cuts off everything outside, whatever the clips say, from the next clip on; null lifts it.</summary>
    internal static Rect? Limit { get; set; }

    /// <summary>Four vertices a quad: bottom left, top left, top right, bottom right.</summary>
    public unsafe void Fill(ReadOnlySpan<UiVertex> quads)
    {
        Create();
        var gl = Gpu.Gl;
        gl.BindVertexArray(layout);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, vertices);
        var size = quads.Length * sizeof(UiVertex);
        // Fresh memory each time: the card may still read the last frame's.
        capacity = Math.Max(capacity, size);
        gl.BufferData(BufferTargetARB.ArrayBuffer, (nuint)capacity, null, BufferUsageARB.StreamDraw);
        fixed (UiVertex* data = quads) gl.BufferSubData(BufferTargetARB.ArrayBuffer, 0, (nuint)size, data);
        Index(quads.Length / 4);
        gl.BindVertexArray(0);
    }

    /// <summary>Says what the coordinates of quads mean from now on: an area of the target, from its lower left corner.</summary>
    public static void SetView(Vector2 size) =>
        SetView(Matrix4x4.CreateScale(2 / size.X, 2 / size.Y, 0) * Matrix4x4.CreateTranslation(-1, -1, 0));

    /// <summary>From the coordinates of quads to the target's, which go from -1 to 1.</summary>
    public static void SetView(in Matrix4x4 toTarget) => Material.Globals.SetMatrix(canvasMatrix, toTarget);

    /// <summary>Draws some of the quads, the texture as the material's main one.</summary>
    public unsafe void Draw(int firstQuad, int quadCount, Material material, Texture? texture, PropertyBlock? overrides = null,
        bool testsDepth = false)
    {
        if (quadCount == 0 || generation != Gpu.Generation) return;
        var gl = Gpu.Gl;
        for (var i = 0; i < material.Shader.Passes.Count; i++)
        {
            var pass = material.Shader.Passes[i];
            if (material.DisabledPasses.Contains(pass.Name)) continue;
            GpuPrograms.Get(material.Shader, pass, material.Defines, isSkinned: false).Use(material, overrides, texture.OrNull());
            GpuPrograms.SetState(material, pass);
            if (testsDepth)
            {
                gl.Enable(EnableCap.DepthTest);
                GpuPrograms.ForgetState();
            }
            gl.BindVertexArray(layout);
            gl.DrawElements(PrimitiveType.Triangles, (uint)quadCount * 6, DrawElementsType.UnsignedInt, (void*)(firstQuad * 6 * sizeof(uint)));
        }
        gl.BindVertexArray(0);
    }

    /// <summary>Cuts everything off outside the rectangle, in pixels of the target; null lifts the cut.</summary>
    public static void Clip(Rect? area)
    {
        if (Limit is { } limit) area = area?.Intersect(limit) ?? limit;
        if (area is not { } rect)
        {
            Gpu.Gl.Disable(EnableCap.ScissorTest);
            return;
        }
        var (left, bottom) = ((int)MathF.Round(rect.Min.X), (int)MathF.Round(rect.Min.Y));
        var (right, top) = ((int)MathF.Round(rect.Max.X), (int)MathF.Round(rect.Max.Y));
        Gpu.Gl.Enable(EnableCap.ScissorTest);
        Gpu.Gl.Scissor(left, bottom, (uint)Math.Max(0, right - left), (uint)Math.Max(0, top - bottom));
    }

    /// <summary>Fades what is drawn out at the edge of the area, in pixels of the target; one without size lifts it.</summary>
    public static void ClipRound(RoundArea area)
    {
        Material.Globals.SetValue(roundArea, new(area.Rect.Center.X, area.Rect.Center.Y, area.Rect.Width / 2, area.Rect.Height / 2));
        Material.Globals.SetValue(roundCorner, new(area.Radius));
    }

    /// <summary>Has things fade out at a left and a right edge, so far from each, in pixels of the target; nothing lifts it.</summary>
    public static void Fade(Vector4 edges) => Material.Globals.SetValue(sideFade, edges);

    /// <summary>Uses the stencil for what is drawn from now on; null switches it off.</summary>
    public static void Mask(StencilUse? use, int level = 0)
    {
        var gl = Gpu.Gl;
        GpuPrograms.HidesColor = use is StencilUse.Raise or StencilUse.Lower;
        if (use == null)
        {
            gl.Disable(EnableCap.StencilTest);
            return;
        }
        gl.Enable(EnableCap.StencilTest);
        gl.StencilMask(0xFF);
        gl.StencilFunc(StencilFunction.Equal, level, 0xFF);
        gl.StencilOp(StencilOp.Keep, StencilOp.Keep,
            use == StencilUse.Raise ? StencilOp.Incr : use == StencilUse.Lower ? StencilOp.Decr : StencilOp.Keep);
    }

    public void Release()
    {
        if (generation != Gpu.Generation) return;
        generation = -1;
        var (array, buffers) = (layout, new[] { vertices, indices });
        Gpu.Later(() =>
        {
            Gpu.Gl.DeleteVertexArray(array);
            Gpu.Gl.DeleteBuffers(buffers);
        });
    }

    private unsafe void Create()
    {
        if (generation == Gpu.Generation) return;
        var gl = Gpu.Gl;
        (generation, capacity, indexed) = (Gpu.Generation, 0, 0);
        (layout, vertices, indices) = (gl.GenVertexArray(), gl.GenBuffer(), gl.GenBuffer());
        gl.BindVertexArray(layout);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, vertices);
        // The same places as in a mesh: position, texture coordinates, colour.
        foreach (var (place, size, type, offset) in ((uint, int, VertexAttribPointerType, int)[])
            [(0, 2, VertexAttribPointerType.Float, 0), (3, 2, VertexAttribPointerType.Float, 8), (7, 4, VertexAttribPointerType.UnsignedByte, 16)])
        {
            gl.EnableVertexAttribArray(place);
            gl.VertexAttribPointer(place, size, type, type == VertexAttribPointerType.UnsignedByte, (uint)sizeof(UiVertex), (void*)offset);
        }
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, indices);
        gl.BindVertexArray(0);
    }

    private unsafe void Index(int quads)
    {
        if (quads <= indexed) return;
        indexed = Math.Max(quads, indexed * 2);
        var list = new uint[indexed * 6];
        for (uint quad = 0; quad < indexed; quad++)
        {
            var (at, corner) = (quad * 6, quad * 4);
            (list[at], list[at + 1], list[at + 2]) = (corner, corner + 1, corner + 2);
            (list[at + 3], list[at + 4], list[at + 5]) = (corner, corner + 2, corner + 3);
        }
        fixed (uint* data = list)
            Gpu.Gl.BufferData(BufferTargetARB.ElementArrayBuffer, (nuint)(list.Length * sizeof(uint)), data, BufferUsageARB.StaticDraw);
    }
}
