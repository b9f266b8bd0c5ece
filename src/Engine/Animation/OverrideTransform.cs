using System.Numerics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Animation;

/// <summary>Moves, turns and scales a node away from its animated pose, along the node's own axes.</summary>
public sealed class OverrideTransform : RigConstraint
{
    [Authored] public Node? Target { get; set; }

    [Authored] public Vector3 Position { get; set; }

    /// <summary>In degrees.</summary>
    [Authored] public Vector3 Rotation { get; set; }

    /// <summary>Multiplies the animated scale.</summary>
    [Authored] public Vector3 Scale { get; set; } = Vector3.One;

    /// <summary>What its parent is scaled by along its own axes, and this shouldn't be, whichever way it is turned.</summary>
    [Authored] public Vector3 ParentScale { get; set; } = Vector3.One;

    protected internal override void Apply(RigPose pose, float weight)
    {
        if (!Target.IsAlive() || (Position == Vector3.Zero && Rotation == Vector3.Zero && Scale == Vector3.One && ParentScale == Vector3.One)) return;
        var turn = Quaternion.Slerp(Quaternion.Identity, Maths.Rotation.FromEuler(Rotation), weight);
        var rotation = Quaternion.Normalize(Target.LocalRotation * turn);
        var scale = Scale / new Vector3(FromParent(Vector3.UnitX), FromParent(Vector3.UnitY), FromParent(Vector3.UnitZ));
        pose.SetPlacement(Target, Target.LocalPosition + Vector3.Transform(Position * weight, Target.LocalRotation), rotation,
            Target.LocalScale * Vector3.Lerp(Vector3.One, scale, weight));

        // That of the parent's axis which this one lies along, or of several in their shares: a leg that leans a little keeps its height.
        float FromParent(Vector3 axis)
        {
            var along = Vector3.Transform(axis, rotation);
            along *= along;
            return Vector3.Dot(along * along, ParentScale) / Vector3.Dot(along, along);
        }
    }
}
