/*
 * Writes changes straight to nodes and renderers, and remembers for each the value before its
 * first change and after its last. RigBuilder hands the same pose to its constraints in turn, so a
 * later one finds what an earlier one wrote. Restore undoes it all and forgets it, which lets the
 * next change record a fresh starting value.
 */
using System.Numerics;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Animation;

/// <summary>The pose that the clips made, as constraints read and change it.</summary>
[AuthoredRecord]
public sealed class RigPose
{
    private readonly record struct Placement(Vector3 Position, Quaternion Rotation, Vector3 Scale)
    {
        public static Placement Of(Node node) => new(node.LocalPosition, node.LocalRotation, node.LocalScale);
    }

    private readonly Dictionary<Node, (Placement Before, Placement After)> nodes = [];
    private readonly Dictionary<SkinnedRenderer, Dictionary<int, (float Before, float After)>> weights = [];

    /// <summary>Sets the local placement for this frame.</summary>
    public void SetPlacement(Node node, Vector3 position, Quaternion rotation, Vector3 scale)
    {
        // A second change in the same frame keeps the first Before: a position going from 1 to 2
        // to 3 is stored as 1 and 3, and goes back to 1.
        var before = nodes.TryGetValue(node, out var known) ? known.Before : Placement.Of(node);
        (node.LocalPosition, node.LocalRotation, node.LocalScale) = (position, rotation, scale);
        // Read back from the node, because Restore compares with what the node holds.
        nodes[node] = (before, Placement.Of(node));
    }

    /// <summary>The index of a property such as "blendShape.smile", or -1.</summary>
    public static int FindWeight(SkinnedRenderer renderer, string property) =>
        property.StartsWith("blendShape.", StringComparison.Ordinal) ? renderer.SharedMesh?.FindBlendShape(property["blendShape.".Length..]) ?? -1 : -1;

    public float GetWeight(SkinnedRenderer renderer, int shape) => renderer.GetWeight(shape);

    /// <summary>Sets the blend shape's weight for this frame.</summary>
    public void SetWeight(SkinnedRenderer renderer, int shape, float weight)
    {
        if (!weights.TryGetValue(renderer, out var shapes)) weights[renderer] = shapes = [];
        var before = shapes.TryGetValue(shape, out var known) ? known.Before : renderer.GetWeight(shape);
        renderer.SetWeight(shape, weight);
        shapes[shape] = (before, weight);
    }

    /// <summary>Takes all changes back, except where others have set something since.</summary>
    internal void Restore()
    {
        foreach (var (node, (before, after)) in nodes)
        {
            if (!node.IsAlive()) continue;
            // Each part is compared on its own, so a node whose rotation was set by others still
            // gets its position and scale back.
            if (node.LocalPosition == after.Position) node.LocalPosition = before.Position;
            if (node.LocalRotation == after.Rotation) node.LocalRotation = before.Rotation;
            if (node.LocalScale == after.Scale) node.LocalScale = before.Scale;
        }
        foreach (var (renderer, shapes) in weights)
        {
            foreach (var (shape, (before, after)) in shapes)
                if (renderer.IsAlive() && renderer.GetWeight(shape) == after) renderer.SetWeight(shape, before);
            // Only the inner table is emptied; it stays under its renderer for the next SetWeight.
            shapes.Clear();
        }
        nodes.Clear();
    }
}
