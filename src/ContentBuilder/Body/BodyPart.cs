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

    /// <summary>Less than anybody sees. Between parts of which only one has the shape, it would let light through.</summary>
    private const float Least = 1e-5f;

    /// <summary>The same part in another shape; the difference becomes a blend shape.</summary>
    public void AddShape(string name, BodyPart other) => Mesh.BlendShapes.Add(BlendShape.FromAll(name,
        [.. other.Mesh.Vertices.Zip(Mesh.Vertices, (to, from) => Vector3.Distance(to, from) < Least ? default : to - from)],
        [.. other.Mesh.Normals.Zip(Mesh.Normals, (to, from) => to - from)]));
}
