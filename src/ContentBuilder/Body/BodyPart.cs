using System.Numerics;
using Moxaris.Characters;
using Moxaris.Engine.Graphics;

namespace Moxaris.ContentBuilder.Body;

/// <summary>A part of the body that is a slot of its own.</summary>
public sealed record BodyPart(string Name, MeshData Mesh)
{
    public static BodyPart Create(string name, Vector3[] points, Vector3[] normals, Vector2[] uvs, int[] triangles, BoneWeight[] weights)
    {
        var mesh = new Mesh { Positions = points, Normals = normals, Uv = uvs };
        mesh.Submeshes.Add(triangles);
        mesh.RecalculateTangents();
        return new(name, new()
        {
            Vertices = points,
            Normals = normals,
            Tangents = mesh.Tangents,
            Uv0 = uvs,
            Submeshes = [triangles],
            Bones = Skeleton.MeshBones,
            Weights = weights,
        });
    }

    /// <summary>Less than anybody sees.</summary>
    private const float Least = 1e-5f;

    /// <summary>The same part in another shape; the difference becomes a blend shape.</summary>
    /// <param name="still">Vertices that stay, as a part beside this one doesn't have the shape: light would come through.</param>
    public void AddShape(string name, BodyPart other, IReadOnlySet<int>? still = null) => Mesh.BlendShapes.Add(BlendShape.FromAll(name,
        [.. Mesh.Vertices.Select((from, i) =>
            other.Mesh.Vertices[i] - from is var way && (still?.Contains(i) == true || way.Length() < Least) ? default : way)],
        [.. Mesh.Normals.Select((from, i) => still?.Contains(i) == true ? default : other.Mesh.Normals[i] - from)]));
}
