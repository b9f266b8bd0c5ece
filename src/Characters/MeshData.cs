using System.Numerics;
using Moxaris.Engine.Graphics;

namespace Moxaris.Characters;

/// <summary>A bone as an asset knows it: the rest pose below its parent, and the way from the mesh to the bone.</summary>
public sealed record MeshBone(string Name, string? Parent, Vector3 Position, Quaternion Rotation, Vector3 Scale, Matrix4x4 BindPose);

/// <summary>
/// The mesh of one slot, in metres and in the rest pose. Shared by everybody who wears it, on any thread: while the app
/// runs, only its list of blend shapes may be replaced by a longer one.
/// </summary>
public sealed class MeshData
{
    public required Vector3[] Vertices { get; init; }

    public required Vector3[] Normals { get; init; }

    public required Vector4[] Tangents { get; init; }

    public required Vector2[] Uv0 { get; init; }

    /// <summary>How much open space each vertex sees, in all three channels; empty is everywhere white.</summary>
    public uint[] Colors { get; init; } = [];

    /// <summary>Triangle lists.</summary>
    public required int[][] Submeshes { get; init; }

    public required MeshBone[] Bones { get; init; }

    /// <summary>Four for each vertex, into <see cref="Bones"/>.</summary>
    public required BoneWeight[] Weights { get; init; }

    /// <summary>The same mesh in other vertex colours.</summary>
    public MeshData With(uint[] colors) => new()
    {
        Vertices = Vertices, Normals = Normals, Tangents = Tangents, Uv0 = Uv0, Colors = colors,
        Submeshes = Submeshes, Bones = Bones, Weights = Weights, BlendShapes = BlendShapes,
    };

    /// <summary>All lists fit each other. What doesn't would end the build of everybody who wears it.</summary>
    internal bool IsWhole
    {
        get
        {
            var (count, bones) = (Vertices.Length, Math.Max(Bones.Length, 1));
            return Normals.Length == count && Tangents.Length == count && Uv0.Length == count
                && Weights.Length == count && (Colors.Length == count || Colors.Length == 0)
                && Array.TrueForAll(Submeshes, triangles => triangles.Length % 3 == 0 && AreCorners(triangles))
                && Array.TrueForAll(Weights, weight => weight.Bone0 < bones && weight.Bone1 < bones && weight.Bone2 < bones && weight.Bone3 < bones)
                && BlendShapes.TrueForAll(shape => AreCorners(shape.Vertices) && shape.Positions.Length == shape.Vertices.Length
                    && (shape.Normals == null || shape.Normals.Length == shape.Vertices.Length));

            bool AreCorners(int[] numbers) => Array.TrueForAll(numbers, number => (uint)number < count);
        }
    }

    /// <summary>Under their full names, such as "eye_L_geo_blendShape.eyeLookInLeft".</summary>
    public List<BlendShape> BlendShapes { get; set; } = [];
}

/// <summary>
/// Some shapes differ by what else is worked into a mesh, as clothes fall differently on each build. There is one for each of those,
/// named "refitting.male/drape.seated": it is the part behind the stroke where the part before it is applied.
/// </summary>
public static class ShapeVariants
{
    private const char Stroke = '/';

    public static string Name(string build, string shape) => build + Stroke + shape;

    /// <summary>The shape as a mesh with these amounts has it; null if that has none.</summary>
    public static BlendShape? On(this BlendShape shape, IReadOnlyDictionary<string, float> amounts)
    {
        if (shape.Name.IndexOf(Stroke) is var end && end < 0) return shape;
        return amounts.GetValueOrDefault(shape.Name[..end]) > 0.5f ? shape with { Name = shape.Name[(end + 1)..] } : null;
    }
}
