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

    protected internal override void Apply(RigPose pose, float weight)
    {
        if (!Target.IsAlive() || (Position == Vector3.Zero && Rotation == Vector3.Zero && Scale == Vector3.One)) return;
        var turn = Quaternion.Slerp(Quaternion.Identity, Maths.Rotation.FromEuler(Rotation), weight);
        pose.SetPlacement(Target, Target.LocalPosition + Vector3.Transform(Position * weight, Target.LocalRotation),
            Quaternion.Normalize(Target.LocalRotation * turn), Target.LocalScale * Vector3.Lerp(Vector3.One, Scale, weight));
    }
}
