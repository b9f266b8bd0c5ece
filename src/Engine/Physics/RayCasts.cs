using System.Numerics;

namespace Moxaris.Engine.Physics;

/// <summary>Where a ray first meets the front of something.</summary>
public readonly record struct RayHit
{
    /// <summary>0 when the ray hit nothing.</summary>
    public int ColliderId { get; init; }

    public Vector3 Point { get; init; }

    public Vector3 Normal { get; init; }

    public float Distance { get; init; }

    /// <summary>Its number in the triangle lists of the mesh, one list after the other.</summary>
    public int Triangle { get; init; }

    /// <summary>How much each corner of the triangle counts at the point.</summary>
    public Vector3 Corners { get; init; }

    /// <summary>The mesh's first texture coordinates at the point.</summary>
    public Vector2 Uv { get; init; }
}

/// <summary>
/// All colliders of some layers as they stand now. Take one on the main thread; then cast from any thread, while the
/// scene goes on.
/// </summary>
public sealed class RayTargets
{
    private readonly List<ColliderShape> shapes = [];

    private RayTargets() { }

    /// <summary>The mask has a bit for each layer.</summary>
    public static RayTargets Take(int layerMask = -1)
    {
        var targets = new RayTargets();
        foreach (var collider in MeshCollider.Active)
            if ((layerMask & 1 << collider.Node.Layer) != 0 && collider.Shape is { } shape) targets.shapes.Add(shape);
        return targets;
    }

    public bool Cast(Vector3 origin, Vector3 direction, out RayHit hit, float maxDistance = float.PositiveInfinity)
    {
        hit = default;
        if (direction == Vector3.Zero) return false;
        direction = Vector3.Normalize(direction);
        foreach (var shape in shapes) shape.Cast(origin, direction, maxDistance, ref hit);
        return hit.ColliderId != 0;
    }
}

public static class RayCasts
{
    /// <summary>Casts one ray at what stands there now.</summary>
    public static bool Cast(Vector3 origin, Vector3 direction, out RayHit hit, float maxDistance = float.PositiveInfinity, int layerMask = -1) =>
        RayTargets.Take(layerMask).Cast(origin, direction, out hit, maxDistance);
}
