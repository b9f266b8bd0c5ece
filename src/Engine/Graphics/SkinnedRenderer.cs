using System.Numerics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Graphics;

/// <summary>Draws a mesh that bones bend and blend shapes change. Weights go from 0 to 100.</summary>
public sealed class SkinnedRenderer : Renderer
{
    [Authored] private Mesh? mesh;
    [Authored] private Node[] bones = [];
    [Authored] private float[] weights = [];
    private ShapedVertices? shaped;
    private GpuSkin? skin;
    private BoneBoxes? boxes;
    private int shapedVersion;
    private Matrix4x4[] matrices = [];
    private Vector3[] drawnBones = [];
    [Authored] private Bounds? localBounds;

    public override Mesh? Mesh => mesh.OrNull();

    /// <summary>A new mesh starts with all weights at 0.</summary>
    public Mesh? SharedMesh
    {
        get => mesh.OrNull();
        set
        {
            mesh = value;
            weights = new float[value?.BlendShapes.Count ?? 0];
            shaped = null;
        }
    }

    /// <summary>In the order of the mesh's bind poses.</summary>
    public Node[] Bones { get => bones; set => bones = value; }

    internal override bool IsSkinned => true;

    /// <summary>Has <see cref="Bounds"/> follow the pose, exact at every reading. Else it comes from the local box.</summary>
    [Authored] public bool HasExactBounds { get; set; }

    /// <summary>The box around the thing at rest, seen from its node.</summary>
    public Bounds LocalBounds
    {
        get => localBounds ?? Mesh?.Bounds ?? default;
        set => localBounds = value;
    }

    /// <inheritdoc/>
    public override Bounds Bounds => Mesh == null ? default
        : HasExactBounds ? Graphics.Bounds.Of(Pose().Positions) : LocalBounds.Transform(Node.WorldMatrix);

    /// <summary>What is drawn of it.</summary>
    internal MeshPart Part { get; set; }

    /// <summary>Where its face was when it got ready to be drawn.</summary>
    internal (Vector3 Middle, float Radius)? Face => Mesh?.Face is var (bone, middle, radius) && bone < matrices.Length
        ? (Vector3.Transform(middle, matrices[bone]), radius * Vector3.TransformNormal(Vector3.UnitY, matrices[bone]).Length()) : null;

    internal override Bounds RoughBounds
    {
        get
        {
            if (Mesh == null) return default;
            boxes = BoneBoxes.Of(Mesh, boxes);
            return boxes.Around(BoneMatrices());
        }
    }

    /// <summary>Whether a bone is further from where it was drawn than those of people who only breathe get in a moment.</summary>
    internal bool HasMoved
    {
        get
        {
            const float Far = 0.005f;
            for (var i = 0; i < drawnBones.Length && i < bones.Length; i++)
                if (bones[i].IsAlive() && Vector3.DistanceSquared(bones[i].Position, drawnBones[i]) > Far * Far) return true;
            return false;
        }
    }

    public float GetWeight(int shape) => shape >= 0 && shape < weights.Length ? weights[shape] : 0;

    public void SetWeight(int shape, float weight)
    {
        if (shape < 0 || shape >= weights.Length || weights[shape] == weight) return;
        weights[shape] = weight;
        shapedVersion++;
    }

    /// <summary>The current pose as a mesh that no longer moves, seen from this node.</summary>
    public Mesh Bake()
    {
        var (positions, normals) = Pose();
        var toNode = Node.InverseWorldMatrix;
        for (var i = 0; i < positions.Length; i++) positions[i] = Vector3.Transform(positions[i], toNode);
        for (var i = 0; i < normals.Length; i++) normals[i] = Vector3.TransformNormal(normals[i], toNode).Normalized();
        var baked = Mesh!.Copy();
        (baked.Positions, baked.Normals, baked.Weights, baked.BindPoses) = (positions, normals, [], []);
        baked.BlendShapes.Clear();
        if (baked.Tangents.Length > 0) baked.RecalculateTangents();
        baked.Apply();
        return baked;
    }

    /// <summary>The box around one of its submeshes in the current pose.</summary>
    /// <param name="toView">From the world to where the box is upright.</param>
    public Bounds GetBounds(int submesh, in Matrix4x4 toView)
    {
        var (positions, corners) = (Shape().Positions, mesh!.Submeshes[submesh]);
        BoneMatrices();
        var (min, max) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        // One of each triangle, as its neighbours have the others.
        for (var i = 0; i < corners.Length; i += 3)
        {
            var point = Vector3.Transform(Vector3.Transform(positions[corners[i]], MatrixOf(corners[i])), toView);
            (min, max) = (Vector3.Min(min, point), Vector3.Max(max, point));
        }
        return corners.Length == 0 ? default : new(min, max);
    }

    internal override void Prepare()
    {
        if (Mesh == null) return;
        var vertices = Shape();
        skin ??= new();
        skin.Update(mesh!, vertices, BoneMatrices());
        if (drawnBones.Length != bones.Length) drawnBones = new Vector3[bones.Length];
        for (var i = 0; i < bones.Length; i++)
            if (bones[i].IsAlive()) drawnBones[i] = bones[i].Position;
    }

    internal override void Draw(int submesh) => skin!.Draw(submesh, Part);

    protected override void OnReleased()
    {
        base.OnReleased();
        skin?.Release();
    }

    /// <summary>From the mesh's rest pose to the world, for each bone.</summary>
    private Matrix4x4[] BoneMatrices()
    {
        var poses = mesh!.BindPoses;
        if (matrices.Length != Math.Max(poses.Length, 1)) matrices = new Matrix4x4[Math.Max(poses.Length, 1)];
        if (poses.Length == 0) matrices[0] = Node.WorldMatrix;
        for (var i = 0; i < poses.Length; i++)
            matrices[i] = i < bones.Length && bones[i].IsAlive() ? poses[i] * bones[i].WorldMatrix : Node.WorldMatrix;
        return matrices;
    }

    private ShapedVertices Shape()
    {
        shaped ??= new(mesh!);
        if (weights.Length != mesh!.BlendShapes.Count) Array.Resize(ref weights, mesh.BlendShapes.Count);
        shaped.Update(weights, shapedVersion);
        return shaped;
    }

    /// <summary>What its bones do to a vertex, once their matrices are known.</summary>
    private Matrix4x4 MatrixOf(int vertex)
    {
        if (mesh!.Weights.Length == 0) return matrices[0];
        var weight = mesh.Weights[vertex];
        return matrices[weight.Bone0] * weight.Weights.X + matrices[weight.Bone1] * weight.Weights.Y
            + matrices[weight.Bone2] * weight.Weights.Z + matrices[weight.Bone3] * weight.Weights.W;
    }

    private (Vector3[] Positions, Vector3[] Normals) Pose()
    {
        var vertices = Shape();
        BoneMatrices();
        var (positions, normals) = (new Vector3[vertices.Positions.Length], new Vector3[vertices.Normals.Length]);
        void Turn(int from, int to)
        {
            for (var i = from; i < to; i++)
            {
                var matrix = MatrixOf(i);
                positions[i] = Vector3.Transform(vertices.Positions[i], matrix);
                if (i < normals.Length) normals[i] = Vector3.Normalize(Vector3.TransformNormal(vertices.Normals[i], matrix));
            }
        }
        const int Part = 2048;
        if (positions.Length <= Part) Turn(0, positions.Length);
        else Parallel.For(0, (positions.Length + Part - 1) / Part, part => Turn(part * Part, Math.Min((part + 1) * Part, positions.Length)));
        return (positions, normals);
    }
}
