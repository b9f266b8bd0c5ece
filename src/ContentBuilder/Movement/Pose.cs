using System.Numerics;
using Moxaris.ContentBuilder.Body;
using Moxaris.Engine.Maths;

namespace Moxaris.ContentBuilder.Movement;

/// <summary>
/// How a body stands, as turns of its joints in degrees from the T-pose. Bend goes the way the joint bends: arms and
/// legs forward, elbows and knees closed, the back down. Raise lifts to the side, and fingers towards the thumb; Twist turns
/// around the limb.
/// </summary>
public sealed record Pose
{
    public readonly record struct Turn(float Bend = 0, float Raise = 0, float Twist = 0);

    /// <summary>By bone, without "Left" and "Right"; both sides get a turn that names none.</summary>
    public Dictionary<string, Turn> Turns { get; init; } = [];

    /// <summary>Where the hips are, seen from standing upright.</summary>
    public Vector3 Hips { get; init; }

    /// <summary>The blend shape of clothes that hang anew in this pose, because legs lead them far from where they hung.</summary>
    public string Drape { get; init; } = "";

    /// <summary>Arms at the side, hands at ease.</summary>
    public static Pose Relaxed { get; } = new()
    {
        Turns = new()
        {
            ["Shoulder"] = new(Raise: -4), ["UpperArm"] = new(Bend: 4, Raise: -68, Twist: 8), ["LowerArm"] = new(Bend: 14), ["Hand"] = new(Raise: 4),
            ["UpperLeg"] = new(Raise: 0.3f), ["Foot"] = new(Raise: -0.3f),
            ["Thumb1"] = new(Bend: -16, Raise: -6), ["Thumb2"] = new(Bend: -8), ["Thumb3"] = new(Bend: -6),
            ["Index1"] = new(Bend: 14, Raise: -4), ["Index2"] = new(Bend: 20), ["Index3"] = new(Bend: 10),
            ["Middle1"] = new(Bend: 18), ["Middle2"] = new(Bend: 24), ["Middle3"] = new(Bend: 12),
            ["Ring1"] = new(Bend: 22, Raise: 3), ["Ring2"] = new(Bend: 26), ["Ring3"] = new(Bend: 14),
            ["Little1"] = new(Bend: 26, Raise: 6), ["Little2"] = new(Bend: 28), ["Little3"] = new(Bend: 16),
        },
    };

    /// <summary>This pose with some turns changed.</summary>
    public Pose With(Dictionary<string, Turn> changes, Vector3? hips = null)
    {
        var turns = new Dictionary<string, Turn>(Turns);
        foreach (var (bone, turn) in changes) turns[bone] = turn;
        return this with { Turns = turns, Hips = hips ?? Hips };
    }

    /// <summary>Left and right change places.</summary>
    public Pose Mirrored() => this with
    {
        Hips = Hips * new Vector3(-1, 1, 1),
        Turns = Turns.ToDictionary(
            entry => entry.Key.StartsWith("Left") ? "Right" + entry.Key[4..] : entry.Key.StartsWith("Right") ? "Left" + entry.Key[5..] : entry.Key,
            entry => entry.Key is "Hips" or "Spine" or "Chest" or "Neck" or "Head"
                ? new(entry.Value.Bend, -entry.Value.Raise, -entry.Value.Twist) : entry.Value),
    };

    public Quaternion RotationOf(Bone bone)
    {
        var side = bone.Name.StartsWith("Left") ? -1 : bone.Name.StartsWith("Right") ? 1 : 0;
        var plain = side == 0 ? bone.Name : bone.Name[(side < 0 ? 4 : 5)..];
        if (!Turns.TryGetValue(bone.Name, out var turn) && !Turns.TryGetValue(plain, out turn)) return Quaternion.Identity;
        // Arms lie along x, legs along y downwards, the back along y upwards.
        if (plain.Contains("Leg") || plain is "Foot" or "Toes")
            return Rotation.FromEuler(plain == "LowerLeg" ? turn.Bend : -turn.Bend, turn.Twist * side, turn.Raise * side);
        if (side == 0 || plain == "Eye") return Rotation.FromEuler(turn.Bend, turn.Twist, turn.Raise);
        var isFinger = char.IsDigit(plain[^1]) && !plain.StartsWith("Thumb");
        return isFinger ? Rotation.FromEuler(0, -turn.Raise * side, -turn.Bend * side)
            : Rotation.FromEuler(turn.Twist, -turn.Bend * side, turn.Raise * side);
    }

    /// <summary>For each bone, the way from the measured body to this pose, in which people have their own shoulders, heads and hands.</summary>
    public Matrix4x4[] ToBones()
    {
        var turned = new Matrix4x4[Skeleton.Bones.Length];
        for (var i = 0; i < turned.Length; i++)
        {
            var bone = Skeleton.Bones[i];
            turned[i] = Matrix4x4.CreateTranslation(-bone.Position) * Matrix4x4.CreateScale(Skeleton.SizeOf(bone.Name))
                * Matrix4x4.CreateFromQuaternion(RotationOf(bone))
                * Matrix4x4.CreateTranslation(bone.Position + Skeleton.ShiftOf(bone.Name) + (bone.Name == "Hips" ? Hips : Vector3.Zero))
                * (bone.Parent == null ? Matrix4x4.Identity : turned[Skeleton.Index(bone.Parent)]);
        }
        return turned;
    }
}
