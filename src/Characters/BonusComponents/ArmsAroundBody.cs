using System.Numerics;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Objects;

namespace Moxaris.Characters.BonusComponents;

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

public sealed class ArmsAroundBody : ArmConstraint
{
    private const int Tries = 3;

    protected override void Move(Node[] arm, RigPose pose, float weight)
    {
        for (var joint = 0; joint < arm.Length - 1; joint++)
        {
            for (var i = 0; i < Tries * Body.Count; i++)
            {
                // The end of a limb that is turned out of one part may have come into another.
                var end = arm[joint + 1].Position;
                var (bone, part) = Body[i % Body.Count];
                var free = Outside(bone, part, end);
                if (free != end) Turn(pose, arm[joint], end, Vector3.Lerp(end, free, weight));
            }
        }
    }

    private static Vector3 Outside(Node bone, RoundPart part, Vector3 place)
    {
        var local = (bone.ToLocalPoint(place) - part.Middle) / part.Radii;
        var distance = local.Length();
        return distance is >= 1 or < 1e-4f ? place : bone.ToWorldPoint(local / distance * part.Radii + part.Middle);
    }
}
