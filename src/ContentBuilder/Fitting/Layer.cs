/*
 * Holds one mesh of an outfit and poses it for a still. The constructor applies the shapes that
 * stay the same for the outfit, and In adds those of the still, moves the vertices with the bones
 * and builds trees for casting rays. In writes only to its own copies, so one layer can be posed
 * on several threads.
 */
using System.Numerics;
using Moxaris.Characters;
using Moxaris.ContentBuilder.Body;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Physics;

namespace Moxaris.ContentBuilder.Fitting;

/// <summary>The skin or something worn over it, on one build of the body.</summary>
internal sealed class Layer
{
    private readonly MeshData mesh;
    private readonly BlendShape[] shapes;
    private readonly Vector3[] places;
    /// <summary>
    /// Three vertex numbers for each triangle in the first two; an index into Skeleton.Bones for
    /// each bone of the mesh in the last.
    /// </summary>
    private readonly int[] shown, hidden, bodyBones;

    /// <param name="height">What has more lies above what has less.</param>
    public Layer(string name, int height, MeshData mesh, IReadOnlySet<int> hidden, IReadOnlyDictionary<string, float> shapes)
    {
        (Name, Height, this.mesh) = (name, height, mesh);
        // Must be set before Shaped is called, which reads this field.
        this.shapes = [.. mesh.BlendShapes.Select(shape => shape.On(shapes)).OfType<BlendShape>()];
        places = Shaped(mesh.Vertices, shapes);
        // A bone that the body lacks takes the index of its nearest ancestor that the body has.
        bodyBones = [.. mesh.Bones.Select(bone => Array.FindIndex(Skeleton.Bones, known => known.Name == BodyBone(bone).Name))];
        // Triangles are counted on through all submeshes: after a first one with 4, hidden number
        // 5 is the second triangle of the next.
        var triangles = mesh.Submeshes
            .SelectMany(list => list)
            .Chunk(3)
            .Index()
            .ToLookup(triangle => hidden.Contains(triangle.Index), triangle => triangle.Item);
        (shown, this.hidden) = ([.. triangles[false].SelectMany(corners => corners)], [.. triangles[true].SelectMany(corners => corners)]);
    }

    public string Name { get; }

    public int Height { get; }

    /// <summary>The triangles that are drawn, and those that are not, as others cover them.</summary>
    public Posed In(Still still)
    {
        var positions = Shaped(places, still.Shapes.ToDictionary(shape => shape.Name, shape => shape.Share));
        for (var i = 0; i < positions.Length; i++)
        {
            var (weight, bones) = (mesh.Weights[i], still.Bones);
            // The weights have to add up to 1, or the vertex is scaled towards the origin.
            positions[i] = Vector3.Transform(positions[i], bones[bodyBones[weight.Bone0]] * weight.Weights.X + bones[bodyBones[weight.Bone1]] * weight.Weights.Y
                + bones[bodyBones[weight.Bone2]] * weight.Weights.Z + bones[bodyBones[weight.Bone3]] * weight.Weights.W);
        }
        return new(this, positions, Tree(positions, shown), Tree(positions, hidden));
    }

    /// <summary>
    /// Only the first of the four bones counts, whatever its weight.
    /// </summary>
    public int BoneOf(int vertex) => bodyBones[mesh.Weights[vertex].Bone0];

    /// <summary>Strands hang still on the bone of the body that they begin at.</summary>
    private MeshBone BodyBone(MeshBone bone)
    {
        while (!Skeleton.Bones.Any(known => known.Name == bone.Name)) bone = mesh.Bones.First(parent => parent.Name == bone.Parent);
        return bone;
    }

    private static TriangleTree Tree(Vector3[] positions, int[] triangles)
    {
        var mesh = new Mesh { Positions = positions };
        mesh.Submeshes.Add(triangles);
        return new(mesh);
    }

    private Vector3[] Shaped(Vector3[] from, IReadOnlyDictionary<string, float> shares)
    {
        // Copied, as each still starts again from the same places.
        var moved = (Vector3[])from.Clone();
        foreach (var shape in shapes)
            if (shares.TryGetValue(shape.Name, out var share))
                for (var i = 0; i < shape.Vertices.Length; i++) moved[shape.Vertices[i]] += shape.Positions[i] * share;
        return moved;
    }
}

/// <summary>A layer at one moment.</summary>
internal sealed record Posed(Layer Layer, Vector3[] Positions, TriangleTree Shown, TriangleTree Hidden);
