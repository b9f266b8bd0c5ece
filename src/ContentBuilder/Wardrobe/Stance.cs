using System.Numerics;
using Moxaris.ContentBuilder.Body;
using Moxaris.ContentBuilder.Movement;

namespace Moxaris.ContentBuilder.Wardrobe;

/// <summary>
/// How people stand while clothes are hung on them: with lowered arms, as they are seen most. Bodies and clothes are made with
/// straight ones, and bent by their bones.
/// </summary>
public static class Stance
{
    private static readonly Pose pose = new() { Turns = new() { ["Shoulder"] = new(Raise: -4), ["UpperArm"] = new(Bend: 4, Raise: -62), ["LowerArm"] = new(Bend: 12) } };

    private static readonly Matrix4x4[] bones = Lower();

    /// <summary>Leads from the place where something is made to the one where it hangs.</summary>
    public static Matrix4x4 Of(BoneMix mix)
    {
        var sum = new Matrix4x4();
        for (var bone = 0; bone < bones.Length; bone++)
            if (mix[bone] != 0) sum += bones[bone] * mix[bone];
        return sum;
    }

    private static Matrix4x4[] Lower()
    {
        var turned = new Matrix4x4[Skeleton.Bones.Length];
        for (var i = 0; i < turned.Length; i++)
        {
            var bone = Skeleton.Bones[i];
            turned[i] = Matrix4x4.CreateTranslation(-bone.Position) * Matrix4x4.CreateFromQuaternion(pose.RotationOf(bone)) * Matrix4x4.CreateTranslation(bone.Position)
                * (bone.Parent == null ? Matrix4x4.Identity : turned[Skeleton.Index(bone.Parent)]);
        }
        return turned;
    }
}
