using System.Numerics;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;

namespace Moxaris.Characters.BonusComponents;

/// <summary>A round part of a body, in the measure of the bone that carries it.</summary>
public readonly record struct RoundPart(string Bone, Vector3 Middle, Vector3 Radii);

/// <summary>Lets short arms go around a thick body, whatever people's movements ask of them.</summary>
public sealed class ArmsAroundBodyComponent : BonusComponentWithBehavior<ArmsAroundBody>
{
    /// <summary>Where the middle of an arm doesn't go.</summary>
    public RoundPart[] parts = [];

    protected override void OnBehaviorAttached(ArmsAroundBody behaviour, Node avatarTransform)
    {
        behaviour.Parts = parts;
        var builder = avatarTransform.GetOrAdd<RigBuilder>();
        builder.Layers.Add(new(behaviour.Node.Add<Rig>()));
        builder.Build();
    }
}

public sealed class ArmsAroundBody : RigConstraint
{
    private const int Tries = 3;

    private static readonly string[] joints = ["UpperArm", "LowerArm", "Hand"];

    private Node[][]? arms;
    private Node[]? carriers;

    [Authored] public RoundPart[] Parts { get; set; } = [];

    protected override void Apply(RigPose pose, float weight)
    {
        if (carriers == null || !Array.TrueForAll(carriers, bone => bone.IsAlive())
            || !Array.TrueForAll(arms!, arm => Array.TrueForAll(arm, bone => bone.IsAlive()))) Find();
        foreach (var arm in arms!)
        {
            for (var joint = 0; joint < arm.Length - 1; joint++)
            {
                for (var i = 0; i < Tries * Parts.Length; i++)
                {
                    // The end of a limb that is turned out of one part may have come into another.
                    var end = arm[joint + 1].Position;
                    var free = Outside(carriers![i % Parts.Length], Parts[i % Parts.Length], end);
                    if (free == end) continue;
                    var from = arm[joint].Position;
                    var turn = Rotation.FromTo(end - from, Vector3.Lerp(end, free, weight) - from);
                    var above = arm[joint].Parent!.Rotation;
                    pose.SetPlacement(arm[joint], arm[joint].LocalPosition,
                        Quaternion.Normalize(Quaternion.Inverse(above) * turn * above * arm[joint].LocalRotation), arm[joint].LocalScale);
                }
            }
        }
    }

    private static Vector3 Outside(Node bone, RoundPart part, Vector3 place)
    {
        var local = (bone.ToLocalPoint(place) - part.Middle) / part.Radii;
        var distance = local.Length();
        return distance is >= 1 or < 1e-4f ? place : bone.ToWorldPoint(local / distance * part.Radii + part.Middle);
    }

    private void Find()
    {
        var root = Node.GetAbove<RigBuilder>()!.Node;
        carriers = [.. Parts.Select(part => root.Find(part.Bone)!)];
        arms = [.. ((string[])["Left", "Right"]).Select(side => joints.Select(joint => root.Find(side + joint)!).ToArray())];
    }
}
