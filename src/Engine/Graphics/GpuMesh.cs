using System.Numerics;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Moxaris.Engine.Graphics;

/// <summary>
/// The card's copy of a mesh. Attributes: 0 position, 1 normal, 2 tangent, 3 to 6 texture coordinates, 7 colour,
/// 8 bones, 9 bone weights.
/// </summary>
internal sealed class GpuMesh
{
    private readonly List<uint> buffers = [];
    private readonly uint layout;
    private readonly int version, generation;
    private readonly (int Start, int Count)[] submeshes;

    private GpuMesh(Mesh mesh)
    {
        (version, generation) = (mesh.Version, Gpu.Generation);
        var gl = Gpu.Gl;
        layout = gl.GenVertexArray();
        gl.BindVertexArray(layout);
        Add<Vector3>(0, mesh.Positions, 3);
        Add<Vector3>(1, mesh.Normals, 3);
        Add<Vector4>(2, mesh.Tangents, 4);
        for (uint channel = 0; channel < 4; channel++) Add<Vector2>(3 + channel, mesh.Uvs[channel], 2);
        if (mesh.Colors.Length == 0) gl.VertexAttrib4(7, 1, 1, 1, 1);
        else
        {
            Fill<uint>(BufferTargetARB.ArrayBuffer, mesh.Colors);
            gl.EnableVertexAttribArray(7);
            gl.VertexAttribPointer(7, 4, VertexAttribPointerType.UnsignedByte, true, 0, 0);
        }
        if (mesh.Weights.Length > 0)
        {
            Fill<BoneWeight>(BufferTargetARB.ArrayBuffer, mesh.Weights);
            var stride = (uint)Marshal.SizeOf<BoneWeight>();
            gl.EnableVertexAttribArray(8);
            gl.VertexAttribIPointer(8, 4, VertexAttribIType.UnsignedShort, stride, 0);
            gl.EnableVertexAttribArray(9);
            gl.VertexAttribPointer(9, 4, VertexAttribPointerType.Float, false, stride, 8);
        }
        submeshes = new (int, int)[mesh.Submeshes.Count];
        var start = 0;
        for (var i = 0; i < submeshes.Length; i++)
        {
            submeshes[i] = (start, mesh.Submeshes[i].Length);
            start += mesh.Submeshes[i].Length;
        }
        Fill<int>(BufferTargetARB.ElementArrayBuffer, [.. mesh.Submeshes.SelectMany(triangles => triangles)]);
        gl.BindVertexArray(0);
    }

    public static GpuMesh Use(Mesh mesh)
    {
        if (mesh.Gpu is { } known && known.version == mesh.Version && known.generation == Gpu.Generation) return known;
        mesh.Gpu?.Release();
        return mesh.Gpu = new(mesh);
    }

    public unsafe void Draw(int submesh)
    {
        if (submesh >= submeshes.Length) return;
        var (start, count) = submeshes[submesh];
        Gpu.Gl.BindVertexArray(layout);
        Gpu.Gl.DrawElements(PrimitiveType.Triangles, (uint)count, DrawElementsType.UnsignedInt, (void*)(start * sizeof(int)));
    }

    public void Release()
    {
        if (generation != Gpu.Generation) return;
        Gpu.Later(() =>
        {
            Gpu.Gl.DeleteVertexArray(layout);
            foreach (var buffer in buffers) Gpu.Gl.DeleteBuffer(buffer);
        });
    }

    private void Add<T>(uint attribute, T[] values, int size) where T : unmanaged
    {
        if (values.Length == 0) return;
        Fill<T>(BufferTargetARB.ArrayBuffer, values);
        Gpu.Gl.EnableVertexAttribArray(attribute);
        Gpu.Gl.VertexAttribPointer(attribute, size, VertexAttribPointerType.Float, false, 0, 0);
    }

    private unsafe void Fill<T>(BufferTargetARB target, ReadOnlySpan<T> values) where T : unmanaged
    {
        var buffer = Gpu.Gl.GenBuffer();
        buffers.Add(buffer);
        Gpu.Gl.BindBuffer(target, buffer);
        fixed (T* data = values) Gpu.Gl.BufferData(target, (nuint)(values.Length * sizeof(T)), data, BufferUsageARB.StaticDraw);
    }
}
