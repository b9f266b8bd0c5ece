/*
 * Keeps the values in an array and sends them to the card only when a bind finds them changed or
 * the card's generation new. Both ways of binding go through Upload first and read the same
 * buffer, as the texture is only a view of it.
 */
using System.Numerics;
using Moxaris.Engine.Objects;
using Silk.NET.OpenGL;

namespace Moxaris.Engine.Graphics;

/// <summary>
/// More values than a property holds. A shader reads some of them at once as a uniform block, or any of them by its place as a
/// samplerBuffer.
/// </summary>
public sealed class GraphicsBuffer(int count) : EngineObject
{
    /// <summary>Bytes of each value.</summary>
    public const int Stride = 16;

    private readonly Vector4[] values = new Vector4[count];
    private uint buffer, texture;
    private int generation = -1;
    private bool isChanged = true;

    public int Count => values.Length;

    public void SetData(ReadOnlySpan<Vector4> data, int start = 0)
    {
        // Throws before anything is marked when the data doesn't fit: with a count of 8 and a
        // start of 6, two values do.
        data.CopyTo(values.AsSpan(start));
        isChanged = true;
        PictureChanges.Mark();
    }

    internal void BindBlock(uint binding, int offset, int size)
    {
        Upload();
        // Offset and size are in bytes, so the value at 4 begins at 64. OpenGL wants the offset to
        // be a multiple of the card's uniform buffer alignment.
        Gpu.Gl.BindBufferRange(BufferTargetARB.UniformBuffer, binding, buffer, offset, (nuint)size);
    }

    internal void BindTexture()
    {
        Upload();
        Gpu.Gl.BindTexture(TextureTarget.TextureBuffer, texture);
    }

    protected override void OnDestroying()
    {
        // Handles of another generation may by now name something else, so they aren't deleted.
        if (generation != Gpu.Generation) return;
        var (oldBuffer, oldTexture) = (buffer, texture);
        Gpu.Later(() =>
        {
            Gpu.Gl.DeleteTexture(oldTexture);
            Gpu.Gl.DeleteBuffer(oldBuffer);
        });
    }

    private void Upload()
    {
        var gl = Gpu.Gl;
        var isNew = generation != Gpu.Generation;
        if (!isNew && !isChanged) return;
        // New handles hold nothing, so the whole array is sent again even if no value changed.
        if (isNew) (generation, buffer, texture) = (Gpu.Generation, gl.GenBuffer(), gl.GenTexture());
        isChanged = false;
        gl.BindBuffer(BufferTargetARB.UniformBuffer, buffer);
        gl.BufferData<Vector4>(BufferTargetARB.UniformBuffer, values, BufferUsageARB.DynamicDraw);
        gl.BindTexture(TextureTarget.TextureBuffer, texture);
        gl.TexBuffer(TextureTarget.TextureBuffer, SizedInternalFormat.Rgba32f, buffer);
    }
}
