using System.Numerics;
using System.Runtime.InteropServices;

namespace Moxaris.Engine.Graphics;

/// <summary>Reads and writes meshes that have no bones and shapes as ".mesh" files.</summary>
public static class MeshFile
{
    private const uint Mark = 0x3148534D; // "MSH1"

    public static void Write(Mesh mesh, Stream stream)
    {
        using var writer = new BinaryWriter(stream, System.Text.Encoding.UTF8, leaveOpen: true);
        writer.Write(Mark);
        WriteArray(writer, mesh.Positions);
        WriteArray(writer, mesh.Normals);
        WriteArray(writer, mesh.Tangents);
        WriteArray(writer, mesh.Uv);
        WriteArray(writer, mesh.Colors);
        writer.Write(mesh.Submeshes.Count);
        foreach (var triangles in mesh.Submeshes) WriteArray(writer, triangles);
    }

    /// <exception cref="InvalidDataException">The stream holds no mesh, or a part of one.</exception>
    public static Mesh Read(Stream stream, string name)
    {
        using var reader = new BinaryReader(stream, System.Text.Encoding.UTF8, leaveOpen: true);
        try
        {
            if (reader.ReadUInt32() != Mark) throw new InvalidDataException($"{name} is no mesh.");
            var mesh = new Mesh
            {
                Name = name,
                Positions = ReadArray<Vector3>(reader),
                Normals = ReadArray<Vector3>(reader),
                Tangents = ReadArray<Vector4>(reader),
                Uv = ReadArray<Vector2>(reader),
                Colors = ReadArray<uint>(reader),
            };
            for (var left = reader.ReadInt32(); left > 0; left--) mesh.Submeshes.Add(ReadArray<int>(reader));
            var count = mesh.Positions.Length;
            if (mesh.Submeshes.Exists(triangles => Array.Exists(triangles, corner => (uint)corner >= count))) throw new InvalidDataException($"{name} has triangles without corners.");
            return mesh;
        }
        catch (EndOfStreamException exception)
        {
            throw new InvalidDataException($"The mesh {name} is damaged.", exception);
        }
    }

    private static void WriteArray<T>(BinaryWriter writer, T[] values) where T : unmanaged
    {
        writer.Write(values.Length);
        writer.Write(MemoryMarshal.AsBytes(values.AsSpan()));
    }

    private static T[] ReadArray<T>(BinaryReader reader) where T : unmanaged
    {
        var count = reader.ReadInt32();
        // A damaged length must not ask for all memory.
        if (count < 0 || (long)count * Marshal.SizeOf<T>() > reader.BaseStream.Length - reader.BaseStream.Position) throw new EndOfStreamException();
        var values = new T[count];
        reader.BaseStream.ReadExactly(MemoryMarshal.AsBytes(values.AsSpan()));
        return values;
    }
}
