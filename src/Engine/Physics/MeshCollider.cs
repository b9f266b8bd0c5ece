using System.Numerics;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Physics;

/// <summary>The triangles of a mesh, such as the baked pose of a skinned one, for rays to hit. They are always where the node is, and on its layer.</summary>
public sealed class MeshCollider : Component
{
    private static readonly List<MeshCollider> active = [];
    private static int lastId;

    [Authored] private Mesh? mesh;
    private Lazy<TriangleTree>? tree;

    internal static IReadOnlyList<MeshCollider> Active => active;

    /// <summary>Stable for the collider's life and never given twice; 0 belongs to none.</summary>
    public int Id { get; } = Interlocked.Increment(ref lastId);

    /// <summary>Read when rays are cast the first time after it was set, by the thread that casts them.</summary>
    public Mesh? Mesh
    {
        get => mesh.OrNull();
        set => (mesh, tree) = (value, null);
    }

    internal ColliderShape? Shape => Mesh is { } current ? new(Id, Node.WorldMatrix, tree ??= new(() => new(current))) : null;

    protected internal override void OnEnabled() => active.Add(this);

    protected internal override void OnDisabled() => active.Remove(this);
}

/// <summary>A collider as it stood at one moment; any thread may cast rays at it.</summary>
internal sealed class ColliderShape
{
    private readonly int id;
    private readonly Lazy<TriangleTree> lazyTree;
    private readonly Matrix4x4 toWorld, toLocal;
    private readonly bool isFlat, isMirrored;

    public ColliderShape(int id, Matrix4x4 toWorld, Lazy<TriangleTree> tree)
    {
        (this.id, this.toWorld, lazyTree) = (id, toWorld, tree);
        isFlat = !Matrix4x4.Invert(toWorld, out toLocal);
        isMirrored = toWorld.GetDeterminant() < 0;
    }

    /// <summary>Replaces the hit when this one is nearer.</summary>
    public void Cast(Vector3 origin, Vector3 direction, float maxDistance, ref RayHit hit)
    {
        if (isFlat) return;
        var tree = lazyTree.Value;
        // The direction keeps its length in the world, so that distances along it are the world's.
        var (localOrigin, localDirection) = (Vector3.Transform(origin, toLocal), Vector3.TransformNormal(direction, toLocal));
        var distance = hit.ColliderId == 0 ? maxDistance : hit.Distance;
        var triangle = tree.Cast(localOrigin, localDirection, ref distance, out var weights);
        if (triangle < 0) return;
        var (a, b, c) = (tree.Corners[triangle * 3], tree.Corners[triangle * 3 + 1], tree.Corners[triangle * 3 + 2]);
        var corners = new Vector3(1 - weights.X - weights.Y, weights.X, weights.Y);
        var (first, second, third) = (Vector3.Transform(tree.Positions[a], toWorld),
            Vector3.Transform(tree.Positions[b], toWorld), Vector3.Transform(tree.Positions[c], toWorld));
        var normal = Vector3.Normalize(Vector3.Cross(second - first, third - first));
        hit = new()
        {
            ColliderId = id,
            Point = origin + direction * distance,
            Normal = isMirrored ? -normal : normal,
            Distance = distance,
            Triangle = triangle,
            Corners = corners,
            Uv = tree.Uvs.Length == 0 ? default : tree.Uvs[a] * corners.X + tree.Uvs[b] * corners.Y + tree.Uvs[c] * corners.Z,
        };
    }
}
