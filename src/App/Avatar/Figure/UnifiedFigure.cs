using System.Numerics;
using Moxaris.Characters.BonusComponents;
using static Moxaris.Components.Avatars.ControlledAttrType;

namespace Moxaris.Components.Avatars;

/// <summary>The figure of the unified body: how far each part of it can change.</summary>
internal static class UnifiedFigure
{
    /// <summary>How far the hips are above the ground, less the length of the legs.</summary>
    private const float AboveLegs = 0.1f;

    private static readonly TransformAxis[] around = [TransformAxis.x, TransformAxis.z];

    public static MxSkelModifierData MakeModifiers(string name) => new()
    {
        Name = name,
        MxSkelMods =
        [
            Modifier("Height", Joint("Position", Scale, (0.93f, 1.07f), TransformAxis.uniform)),
            Modifier("HeadSize", Joint("Head", Scale, (0.90f, 1.12f), TransformAxis.uniform)),
            // Limbs grow in all directions: along their own alone, they would bend out of shape. Hands and feet keep their size.
            Modifier("ArmLength", [.. Sides("UpperArm", Scale, (0.92f, 1.08f)), .. Sides("Hand", InverseScale, (0.92f, 1.08f))]),
            // Longer legs lift the hips, so that the feet stay on the ground: the more, the higher the hips are, as bent legs reach less far.
            Modifier("LegLength", [.. Sides("UpperLeg", Scale, (0.92f, 1.08f)), .. Sides("Foot", InverseScale, (0.92f, 1.08f)),
                Joint("Position", Scale, (0.92f, 1.08f), TransformAxis.y), Joint("Hips", InverseScale, (0.92f, 1.08f), TransformAxis.y),
                Joint("Hips", Translate, (0.08f * AboveLegs, -0.08f * AboveLegs), TransformAxis.y)]),
            Modifier("Shoulders", Joint("LeftShoulder", Translate, (0.020f, -0.026f), TransformAxis.x),
                Joint("RightShoulder", Translate, (-0.020f, 0.026f), TransformAxis.x)),
            // Where chest, belly, hips and thighs meet they grow nearly alike: clothes above each other share those bones differently, and would come
            // through. Hoods become flatter, and stay below long hair.
            Modifier("Chest", [.. Wider("Chest", (0.88f, 1.16f), "Neck", "LeftShoulder", "RightShoulder"),
                Fuller("ChestFlesh", new(1.05f, 1, 1.05f), 0.004f), Fuller("SpineFlesh", new(1.05f, 1, 1.05f), 0.004f),
                Fuller("Hood", new(1, 1, 0.95f)), Fuller("NeckFlesh", new(1.20f, 1, 1.22f), 0.005f),
                .. FullerSides("UpperArmFlesh", new(1, 1.45f, 1.45f)), .. FullerSides("LowerArmFlesh", new(1, 1.25f, 1.25f))]),
            Modifier("Waist", [.. Wider("Spine", (0.86f, 1.18f), "Chest"),
                Fuller("SpineFlesh", new(1.17f, 1, 1.16f), 0.035f), Fuller("ChestFlesh", new(1.17f, 1, 1.16f), 0.017f), Fuller("Hood", new(1, 1, 0.95f)),
                Fuller("HipsFlesh", new(1.10f, 1.07f, 1.08f), 0.019f), Fuller("NeckFlesh", new(1.05f, 1, 1.06f), 0.002f), Fuller("Cheeks", new(1.12f, 1, 1))]),
            // Thighs grow backwards, so that hands and clothes still lie on those of people who sit.
            Modifier("Hips", [.. Wider("Hips", (0.87f, 1.18f), "Spine", "LeftUpperLeg", "RightUpperLeg"),
                Fuller("HipsFlesh", new(1, 1.10f, 0.96f), -0.011f), .. FullerSides("UpperLegFlesh", new(1.34f, 1, 1.13f), -0.012f),
                .. FullerSides("LowerLegFlesh", new(1.16f, 1, 1.08f)), Fuller("Cheeks", new(1.08f, 1, 1))]),
        ],
        Body =
        [
            new("HipsFlesh", Vector3.Zero, new(0.20f, 0.25f, 0.19f)),
            new("SpineFlesh", new(0, 0.065f, 0), new(0.20f, 0.22f, 0.18f)),
            new("ChestFlesh", new(0, 0.130f, 0), new(0.19f, 0.17f, 0.16f)),
        ],
    };

    private static MxSkelModifier Modifier(string name, params ControlledJoint[] joints) => new() { Name = name, Joints = joints };

    private static ControlledJoint Joint(string joint, ControlledAttrType type, (float Least, float Most) limits, params TransformAxis[] axes) =>
        new(joint, [.. axes.Select(axis => new ControlledAttr(type, axis, new Vector2(limits.Least, limits.Most)))]);

    private static ControlledJoint[] Sides(string joint, ControlledAttrType type, (float, float) limits) =>
        [Joint("Left" + joint, type, limits, TransformAxis.uniform), Joint("Right" + joint, type, limits, TransformAxis.uniform)];

    /// <summary>A part of the trunk grows around its middle; what hangs on it only moves.</summary>
    private static ControlledJoint[] Wider(string joint, (float, float) limits, params string[] hanging) =>
        [Joint(joint, Scale, limits, around), .. hanging.Select(below => Joint(below, InverseScale, limits, around))];

    /// <summary>Flesh that only the heavier half of a measure brings, and how far that moves ahead. The bones below keep their places.</summary>
    private static ControlledJoint Fuller(string flesh, Vector3 size, float ahead = 0)
    {
        ControlledAttr[] changes =
        [
            new(Scale, TransformAxis.x, new(1, size.X)), new(Scale, TransformAxis.y, new(1, size.Y)), new(Scale, TransformAxis.z, new(1, size.Z)),
            new(Translate, TransformAxis.z, new(0, ahead)),
        ];
        return new(flesh, [.. changes.Where(change => change.DisplacementMinMax.X != change.DisplacementMinMax.Y)]);
    }

    private static ControlledJoint[] FullerSides(string flesh, Vector3 size, float ahead = 0) =>
        [Fuller("Left" + flesh, size, ahead), Fuller("Right" + flesh, size, ahead)];
}
