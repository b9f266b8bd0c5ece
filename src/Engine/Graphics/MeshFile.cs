/*
 * Stores a mesh as a mark, five vertex arrays, the number of submeshes and then their triangles.
 * Nothing in the stream names the arrays, so Read has to take them in exactly the order in which
 * Write puts them. Read checks that the lists fit together before it hands out the mesh, whose
 * name comes from the caller. Both leave the stream open for its owner.
 */
using System.Numerics;
using Moxaris.Engine.Files;

namespace Moxaris.Engine.Graphics;

/// <summary>Reads and writes meshes that have no bones and shapes as ".mesh" files.</summary>
public static class MeshFile
{
    private const uint Mark = 0x3148534D; // "MSH1"

    public static void Write(Mesh mesh, Stream stream)
    {
        using var writer = new BinaryWriter(stream, System.Text.Encoding.UTF8, leaveOpen: true);
        writer.Write(Mark);
        writer.WriteArray(mesh.Positions);
        writer.WriteArray(mesh.Normals);
        writer.WriteArray(mesh.Tangents);
        writer.WriteArray(mesh.Uv);
        writer.WriteArray(mesh.Colors);
        writer.Write(mesh.Submeshes.Count);
        foreach (var triangles in mesh.Submeshes) writer.WriteArray(triangles);
    }

    /// <exception cref="InvalidDataException">The stream holds no mesh, or a part of one.</exception>
    public static Mesh Read(Stream stream, string name)
    {
        using var reader = new BinaryReader(stream, System.Text.Encoding.UTF8, leaveOpen: true);
        try
        {
            // This exception passes the catch below, which turns only a stream that ends too early
            // into "damaged".
            if (reader.ReadUInt32() != Mark) throw new InvalidDataException($"{name} is no mesh.");
            var mesh = new Mesh
            {
                Name = name,
                Positions = reader.ReadArray<Vector3>(),
                Normals = reader.ReadArray<Vector3>(),
                Tangents = reader.ReadArray<Vector4>(),
                Uv = reader.ReadArray<Vector2>(),
                Colors = reader.ReadArray<uint>(),
            };
            for (var left = reader.ReadCount(); left > 0; left--) mesh.Submeshes.Add(reader.ReadArray<int>());
            return IsWhole(mesh) ? mesh : throw new InvalidDataException($"The mesh {name} lacks corners, or what it says of them.");
        }
        catch (EndOfStreamException exception)
        {
            throw new InvalidDataException($"The mesh {name} is damaged.", exception);
        }
    }
    /// <summary>The graphics card would read on behind lists that are too short.</summary>
    private static bool IsWhole(Mesh mesh)
    {
        var count = mesh.Positions.Length;
        // Triangles need whole groups of three and corners that exist. The cast lets one
        // comparison reject negative corners too: -1 becomes 4294967295.
        return Fits(mesh.Normals.Length) && Fits(mesh.Tangents.Length) && Fits(mesh.Uv.Length) && Fits(mesh.Colors.Length)
            && mesh.Submeshes.TrueForAll(triangles => triangles.Length % 3 == 0 && Array.TrueForAll(triangles, corner => (uint)corner < count));

        // An array may be absent altogether, but otherwise needs one entry for each position.
        bool Fits(int length) => length == 0 || length == count;
    }
}
