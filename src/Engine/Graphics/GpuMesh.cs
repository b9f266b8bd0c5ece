/*
 * Copies the vertices and triangles of a mesh into buffers on the card and draws submeshes from
 * them. Use hands out the copy kept in the mesh, and builds another once the mesh's version or the
 * device has changed. While building, the triangles near the face are sorted to the end of their
 * submesh, so that Draw can leave them out by drawing a shorter range. GpuSkin borrows the same
 * buffers through CreateLayout, with positions and normals of its own.
 */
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
    /// <summary>
    /// A stride of 0 means tightly packed values; the offset is in bytes.
    /// </summary>
    private sealed record Attribute(uint Place, uint Buffer, int Size, VertexAttribPointerType Type, uint Stride, int Offset);

    private readonly List<Attribute> attributes = [];
    private readonly uint layout, indices;
    private readonly int version, generation;
    /// <summary>
    /// Places in the one index buffer of all submeshes. Start to RestEnd is the rest, RestEnd to
    /// End the face; both ends are exclusive.
    /// </summary>
    private readonly (int Start, int RestEnd, int End)[] submeshes;

    private GpuMesh(Mesh mesh)
    {
        (version, generation) = (mesh.Version, Gpu.Generation);
        Gpu.NoteNews();
        var gl = Gpu.Gl;
        // A bound vertex array records the index buffer, so without this Fill would put the new
        // indices into somebody else's layout.
        gl.BindVertexArray(0);
        Add<Vector3>(0, mesh.Positions, 3);
        Add<Vector3>(1, mesh.Normals, 3);
        Add<Vector4>(2, mesh.Tangents, 4);
        for (uint channel = 0; channel < 4; channel++) Add<Vector2>(3 + channel, mesh.Uvs[channel], 2);
        Add<uint>(7, mesh.Colors, 4, VertexAttribPointerType.UnsignedByte);
        if (mesh.Weights.Length > 0)
        {
            // Bones and weights lie in one buffer, vertex by vertex: four 16-bit numbers fill
            // bytes 0 to 7, and four floats follow from byte 8.
            var buffer = Fill<BoneWeight>(BufferTargetARB.ArrayBuffer, mesh.Weights);
            var stride = (uint)Marshal.SizeOf<BoneWeight>();
            attributes.Add(new(8, buffer, 4, VertexAttribPointerType.UnsignedShort, stride, 0));
            attributes.Add(new(9, buffer, 4, VertexAttribPointerType.Float, stride, 8));
        }
        submeshes = new (int, int, int)[mesh.Submeshes.Count];
        var corners = new List<int>();
        for (var i = 0; i < submeshes.Length; i++) submeshes[i] = Add(mesh, mesh.Submeshes[i], corners);
        indices = Fill<int>(BufferTargetARB.ElementArrayBuffer, CollectionsMarshal.AsSpan(corners));
        layout = CreateLayout();
    }

    public static GpuMesh Use(Mesh mesh)
    {
        if (mesh.Gpu is { } known && known.version == mesh.Version && known.generation == Gpu.Generation) return known;
        mesh.Gpu?.Release();
        return mesh.Gpu = new(mesh);
    }

    /// <summary>A vertex layout over the mesh's buffers, positions and normals replaced where given.</summary>
    public unsafe uint CreateLayout(uint positions = 0, uint normals = 0)
    {
        var gl = Gpu.Gl;
        var result = gl.GenVertexArray();
        gl.BindVertexArray(result);
        foreach (var attribute in attributes)
        {
            // Zero stands for the mesh's own buffer.
            var buffer = attribute.Place == 0 && positions != 0 ? positions : attribute.Place == 1 && normals != 0 ? normals : attribute.Buffer;
            gl.BindBuffer(BufferTargetARB.ArrayBuffer, buffer);
            gl.EnableVertexAttribArray(attribute.Place);
            // Bones are indices and must reach the shader as integers, which takes the other
            // function. Colour bytes are scaled instead, so that 255 reads as 1.
            if (attribute.Place == 8)
                gl.VertexAttribIPointer(8, 4, VertexAttribIType.UnsignedShort, attribute.Stride, (void*)attribute.Offset);
            else
                gl.VertexAttribPointer(attribute.Place, attribute.Size, attribute.Type, attribute.Type == VertexAttribPointerType.UnsignedByte,
                    attribute.Stride, (void*)attribute.Offset);
        }
        // The vertex array records this binding, so it has to come before the array is unbound.
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, indices);
        gl.BindVertexArray(0);
        return result;
    }

    public void Draw(int submesh) => Draw(submesh, layout, MeshPart.Whole);

    public unsafe void Draw(int submesh, uint withLayout, MeshPart part)
    {
        if (submesh >= submeshes.Length) return;
        var (start, restEnd, end) = submeshes[submesh];
        // With start 0, restEnd 300 and end 360, the rest takes 300 indices and the whole 360.
        var count = (part == MeshPart.Rest ? restEnd : end) - start;
        if (count == 0) return;
        var gl = Gpu.Gl;
        gl.BindVertexArray(withLayout);
        // What a mesh lacks reads as white and as facing up.
        gl.VertexAttrib4(7, 1f, 1f, 1f, 1f);
        // These constants count where the layout has no array for the place; an enabled array goes
        // before them.
        gl.VertexAttrib4(2, 1f, 0f, 0f, 1f);
        gl.DrawElements(PrimitiveType.Triangles, (uint)count, DrawElementsType.UnsignedInt, (void*)(start * sizeof(int)));
    }

    public void Release()
    {
        // The buffers went with their device, and the same names may now belong to others.
        if (generation != Gpu.Generation) return;
        Gpu.Later(() =>
        {
            Gpu.Gl.DeleteVertexArray(layout);
            Gpu.Gl.DeleteBuffer(indices);
            // Places 8 and 9 share a buffer, which must be deleted once.
            foreach (var buffer in attributes.Select(attribute => attribute.Buffer).Distinct()) Gpu.Gl.DeleteBuffer(buffer);
        });
    }

    /// <summary>Adds the rest before the face.</summary>
    private static (int Start, int RestEnd, int End) Add(Mesh mesh, int[] triangles, List<int> corners)
    {
        var start = corners.Count;
        var near = new List<int>();
        for (var i = 0; i + 2 < triangles.Length; i += 3)
        {
            // The first corner decides for the whole triangle. With a radius of 0.1, it is near
            // below 0.085 from the middle. Without a face all goes to the rest, and restEnd equals
            // the end.
            var isNear = mesh.Face is { } face && Vector3.Distance(mesh.Positions[triangles[i]], face.Middle) < Face.Alone * face.Radius;
            (isNear ? near : corners).AddRange(triangles.AsSpan(i, 3));
        }
        var restEnd = corners.Count;
        corners.AddRange(near);
        return (start, restEnd, corners.Count);
    }

    private void Add<T>(uint place, T[] values, int size, VertexAttribPointerType type = VertexAttribPointerType.Float) where T : unmanaged
    {
        // An empty array gets no attribute, so the shader reads a constant there.
        if (values.Length > 0) attributes.Add(new(place, Fill<T>(BufferTargetARB.ArrayBuffer, values), size, type, 0, 0));
    }

    private static unsafe uint Fill<T>(BufferTargetARB target, ReadOnlySpan<T> values) where T : unmanaged
    {
        var buffer = Gpu.Gl.GenBuffer();
        Gpu.Gl.BindBuffer(target, buffer);
        fixed (T* data = values) Gpu.Gl.BufferData(target, (nuint)(values.Length * sizeof(T)), data, BufferUsageARB.StaticDraw);
        return buffer;
    }
}
