/*
 * Gives a skinned renderer its own positions, normals and bone matrices on the card, while
 * everything else comes from the shared GpuMesh. Update has to run before Draw: it follows changes
 * of the mesh or device and uploads what is new. Draw then binds the bones and draws through a
 * layout that mixes both sets of buffers.
 */
using System.Numerics;
using Silk.NET.OpenGL;

namespace Moxaris.Engine.Graphics;

/// <summary>A skinned renderer's own part of the card's memory: shaped vertices and bone matrices.</summary>
internal sealed class GpuSkin
{
    /// <summary>
    /// GpuProgram ties the "Bones" block to the same place.
    /// </summary>
    public const uint BonesBinding = 0;

    /// <summary>As many as every card takes.</summary>
    public const int MaxBones = 256;

    private GpuMesh? mesh;
    private uint layout, positions, normals, bones;
    private int version = -1, generation = -1;

    public unsafe void Update(Mesh source, ShapedVertices vertices, Matrix4x4[] matrices)
    {
        var gl = Gpu.Gl;
        var shared = GpuMesh.Use(source);
        // The layout points into the buffers of the shared copy, so another copy needs another
        // layout.
        if (shared != mesh || generation != Gpu.Generation)
        {
            Release();
            (mesh, version, generation) = (shared, -1, Gpu.Generation);
            (positions, normals, bones) = (gl.GenBuffer(), gl.GenBuffer(), gl.GenBuffer());
            layout = shared.CreateLayout(positions, normals);
        }
        // Shapes are uploaded when their version changes, the matrices at every call.
        if (version != vertices.Version)
        {
            version = vertices.Version;
            Fill<Vector3>(BufferTargetARB.ArrayBuffer, positions, vertices.Positions);
            Fill<Vector3>(BufferTargetARB.ArrayBuffer, normals, vertices.Normals);
        }
        if (matrices.Length > MaxBones) throw new InvalidOperationException($"{source.Name} has {matrices.Length} bones; {MaxBones} is the most.");
        gl.BindBuffer(BufferTargetARB.UniformBuffer, bones);
        // Fresh room for all 256 matrices, 16384 bytes, spares waiting for draws that still read
        // the old ones. With 20 bones the next line fills the first 1280 bytes.
        gl.BufferData(BufferTargetARB.UniformBuffer, (nuint)(MaxBones * sizeof(Matrix4x4)), null, BufferUsageARB.StreamDraw);
        fixed (Matrix4x4* data = matrices) gl.BufferSubData(BufferTargetARB.UniformBuffer, 0, (nuint)(matrices.Length * sizeof(Matrix4x4)), data);
    }

    public void Draw(int submesh, MeshPart part)
    {
        // All skins share this place, so it is bound anew before drawing.
        Gpu.Gl.BindBufferBase(BufferTargetARB.UniformBuffer, BonesBinding, bones);
        mesh!.Draw(submesh, layout, part);
    }

    public void Release()
    {
        if (mesh == null || generation != Gpu.Generation) return;
        // Copied, because Update may put new names into the fields before the release runs.
        uint[] buffers = [positions, normals, bones];
        var vertexArray = layout;
        mesh = null;
        Gpu.Later(() =>
        {
            Gpu.Gl.DeleteVertexArray(vertexArray);
            Gpu.Gl.DeleteBuffers(buffers);
        });
    }

    private static unsafe void Fill<T>(BufferTargetARB target, uint buffer, ReadOnlySpan<T> values) where T : unmanaged
    {
        Gpu.Gl.BindBuffer(target, buffer);
        fixed (T* data = values) Gpu.Gl.BufferData(target, (nuint)(values.Length * sizeof(T)), data, BufferUsageARB.DynamicDraw);
    }
}
