using System.Numerics;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;

namespace Moxaris.Characters.BonusComponents;

/// <summary>A round part of a body, in the measure of the bone that carries it.</summary>
public readonly record struct RoundPart(string Bone, Vector3 Middle, Vector3 Radii);

/// <summary>Moves each arm, from shoulder to hand, by the parts of the body around it.</summary>
public abstract class ArmConstraint : RigConstraint
{
    private static readonly string[] joints = ["UpperArm", "LowerArm", "Hand"];

    private Node[][]? arms;
    private (Node Bone, RoundPart Part)[] body = [];

    [Authored] public RoundPart[] Parts { get; set; } = [];

    protected IReadOnlyList<(Node Bone, RoundPart Part)> Body => body;

    protected override void Apply(RigPose pose, float weight)
    {
        if (arms == null || !Array.TrueForAll(body, part => part.Bone.IsAlive())
            || !Array.TrueForAll(arms, arm => Array.TrueForAll(arm, bone => bone.IsAlive()))) Find();
        foreach (var arm in arms!) Move(arm, pose, weight);
    }

    protected abstract void Move(Node[] arm, RigPose pose, float weight);

    /// <summary>Turns a bone so that something on it that was at one place points to another one.</summary>
    protected static void Turn(RigPose pose, Node bone, Vector3 from, Vector3 to) =>
        Turn(pose, bone, Rotation.FromTo(from - bone.Position, to - bone.Position) * bone.Rotation);

    protected static void Turn(RigPose pose, Node bone, Quaternion rotation) => pose.SetPlacement(bone, bone.LocalPosition,
        Quaternion.Normalize(Quaternion.Inverse(bone.Parent!.Rotation) * rotation), bone.LocalScale);

    private void Find()
    {
        var root = Node.GetAbove<RigBuilder>()!.Node;
        body = [.. Parts.Select(part => (root.Find(part.Bone)!, part))];
        arms = [.. ((string[])["Left", "Right"]).Select(side => joints.Select(joint => root.Find(side + joint)!).ToArray())];
    }
}
