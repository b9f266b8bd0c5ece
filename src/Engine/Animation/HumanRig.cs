using System.Numerics;
using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Animation;

/// <summary>The parts of a human body that a skeleton can have.</summary>
public enum HumanBone
{
    Hips, Spine, Chest, UpperChest, Neck, Head, Jaw, LeftEye, RightEye,
    LeftShoulder, LeftUpperArm, LeftLowerArm, LeftHand, RightShoulder, RightUpperArm, RightLowerArm, RightHand,
    LeftUpperLeg, LeftLowerLeg, LeftFoot, LeftToes, RightUpperLeg, RightLowerLeg, RightFoot, RightToes,
    LeftThumb1, LeftThumb2, LeftThumb3, LeftIndex1, LeftIndex2, LeftIndex3, LeftMiddle1, LeftMiddle2, LeftMiddle3,
    LeftRing1, LeftRing2, LeftRing3, LeftLittle1, LeftLittle2, LeftLittle3,
    RightThumb1, RightThumb2, RightThumb3, RightIndex1, RightIndex2, RightIndex3, RightMiddle1, RightMiddle2, RightMiddle3,
    RightRing1, RightRing2, RightRing3, RightLittle1, RightLittle2, RightLittle3,
}

/// <summary>How far a bone turns around its three axes, in degrees.</summary>
public readonly record struct BoneLimit(Vector3 Min, Vector3 Max)
{
    private static readonly BoneLimit rigid = new(Vector3.Zero, Vector3.Zero);

    /// <summary>What people's joints allow. An axis around which the bone doesn't turn has 0 twice.</summary>
    public static BoneLimit Default(HumanBone bone)
    {
        var name = bone.ToString().Replace("Left", "").Replace("Right", "");
        return name switch
        {
            "Hips" => rigid,
            "Spine" or "Chest" or "UpperChest" => Even(25, 30, 30),
            "Neck" or "Head" => Even(40, 40, 40),
            "Jaw" => new(new(0, -10, -10), new(0, 10, 10)),
            "Eye" => new(new(0, -20, -15), new(0, 20, 15)),
            "Shoulder" => new(new(0, -15, -15), new(0, 15, 30)),
            "UpperArm" => new(new(-90, -100, -60), new(90, 100, 100)),
            "LowerArm" => new(new(-90, 0, -80), new(90, 0, 80)),
            "Hand" => new(new(0, -40, -80), new(0, 40, 80)),
            "UpperLeg" => new(new(-60, -60, -90), new(60, 60, 50)),
            "LowerLeg" => new(new(-90, 0, -80), new(90, 0, 80)),
            "Foot" => new(new(0, -30, -50), new(0, 30, 50)),
            "Toes" => new(new(0, 0, -50), new(0, 0, 50)),
            _ when name.EndsWith('1') => new(new(0, -20, -50), new(0, 20, 50)),
            _ => new(new(0, 0, -45), new(0, 0, 45)),
        };

        static BoneLimit Even(float x, float y, float z) => new(new(-x, -y, -z), new(x, y, z));
    }

    /// <summary>Whether the bone turns around the axis at all.</summary>
    public bool Has(int axis) => Min[axis] != 0 || Max[axis] != 0;
}

/// <summary>Tells which bone of a skeleton is which part of the body. Without a limit of its own it has the usual one.</summary>
public sealed record HumanBoneEntry(HumanBone Part, string BoneName, BoneLimit? Limit = null);

/// <summary>What a body's skeleton is like. The limits describe it and hold nothing back.</summary>
public sealed record HumanDescription(IReadOnlyList<HumanBoneEntry> Bones)
{
    public float FeetSpacing { get; init; }

    public float LegStretch { get; init; } = 0.05f;

    /// <summary>Whether bones may also move away from their joints.</summary>
    public bool HasTranslation { get; init; }

    public string? BoneOf(HumanBone part) => Bones.FirstOrDefault(bone => bone.Part == part)?.BoneName;
}

/// <summary>An animator's knowledge of its body, replaced as a whole.</summary>
public sealed class HumanRig(HumanDescription description) : EngineObject
{
    public HumanDescription Description => description;

    public HumanRig Copy() => new(description) { Name = Name };
}
