using System.Numerics;

namespace Moxaris.Engine.Graphics;

/// <summary>The vertices of a mesh with its blend shapes added by their weights.</summary>
internal sealed class ShapedVertices
{
    private readonly Mesh mesh;
    private float[] applied = [];
    private int version = -1;
    private int meshVersion, steps;

    public ShapedVertices(Mesh mesh)
    {
        this.mesh = mesh;
        Restart();
    }

    public Vector3[] Positions { get; private set; } = [];

    public Vector3[] Normals { get; private set; } = [];

    /// <summary>Counts the changes, so that the card's copy can follow.</summary>
    public int Version { get; private set; }

    /// <summary>Adds only what changed since the last time, and only where a shape moves anything.</summary>
    public void Update(float[] weights, int newVersion)
    {
        if (version == newVersion && meshVersion == mesh.Version && applied.Length == weights.Length) return;
        version = newVersion;
        // Sums of many small steps drift, so now and then they begin anew from the mesh itself.
        if (meshVersion != mesh.Version || applied.Length != weights.Length || ++steps > 5000) Restart();
        var changed = false;
        for (var shape = 0; shape < weights.Length; shape++)
        {
            var difference = (weights[shape] - applied[shape]) / 100;
            if (difference == 0) continue;
            applied[shape] = weights[shape];
            changed = true;
            var deltas = mesh.BlendShapes[shape];
            for (var i = 0; i < deltas.Vertices.Length; i++) Positions[deltas.Vertices[i]] += deltas.Positions[i] * difference;
            if (deltas.Normals is { } normals)
                for (var i = 0; i < deltas.Vertices.Length; i++) Normals[deltas.Vertices[i]] += normals[i] * difference;
        }
        if (changed && Array.TrueForAll(weights, static weight => weight == 0)) Restart();
        if (changed) Version++;
    }

    private void Restart()
    {
        (meshVersion, steps) = (mesh.Version, 0);
        (Positions, Normals) = ([.. mesh.Positions], [.. mesh.Normals]);
        applied = new float[mesh.BlendShapes.Count];
        Version++;
    }
}
