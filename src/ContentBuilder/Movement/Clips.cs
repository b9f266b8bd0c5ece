using System.Numerics;
using Moxaris.ContentBuilder.Body;
using Moxaris.Engine.Animation;

namespace Moxaris.ContentBuilder.Movement;

/// <summary>The movements of the body.</summary>
public static class Clips
{
    private const float IdleLength = 8, BreathLength = 4;
    private const int KeysASecond = 4;

    /// <summary>When the eyes close while standing, in seconds; never quite regular.</summary>
    private static readonly float[] blinks = [1.3f, 4.1f, 4.5f, 7.2f];

    public static IEnumerable<AnimationClip> All()
    {
        yield return Idle();
        yield return Still("pose_standing", Pose.Relaxed.With(new()
        {
            ["LeftUpperLeg"] = new(Bend: 4, Raise: 7), ["LeftLowerLeg"] = new(Bend: 8), ["LeftFoot"] = new(Bend: 4, Raise: -7), ["Hips"] = new(Raise: 3),
            ["Spine"] = new(Raise: -3), ["RightUpperLeg"] = new(Raise: -1), ["Head"] = new(Bend: 2, Twist: -6, Raise: 3),
            ["RightUpperArm"] = new(Bend: -16, Raise: -56), ["RightLowerArm"] = new(Bend: 74), ["RightHand"] = new(Bend: 20),
        }));
        yield return Still("pose_walking", Pose.Relaxed.With(new()
        {
            ["LeftUpperLeg"] = new(Bend: 26, Raise: 1), ["LeftLowerLeg"] = new(Bend: 6), ["LeftFoot"] = new(Bend: 14),
            ["RightUpperLeg"] = new(Bend: -20, Raise: 1), ["RightLowerLeg"] = new(Bend: 24), ["RightFoot"] = new(Bend: -18), ["RightToes"] = new(Bend: 24),
            ["LeftUpperArm"] = new(Bend: -24, Raise: -70), ["RightUpperArm"] = new(Bend: 28, Raise: -70), ["LowerArm"] = new(Bend: 28),
            ["Spine"] = new(Bend: 3, Twist: 6), ["Hips"] = new(Twist: -5), ["Head"] = new(Twist: -2),
        }, new(0, -0.045f, 0)));
        yield return Still("pose_seated", Pose.Relaxed.With(new()
        {
            ["UpperLeg"] = new(Bend: 84, Raise: 6), ["LowerLeg"] = new(Bend: 80), ["Foot"] = new(Bend: -2), ["Spine"] = new(Bend: 4), ["Head"] = new(Bend: 2, Twist: 8),
            ["UpperArm"] = new(Bend: 24, Raise: -64), ["LowerArm"] = new(Bend: 52), ["Hand"] = new(Raise: 8),
        }, new(0, -0.42f, 0)));
        yield return Still("pose_arms_up", Pose.Relaxed.With(new()
        {
            ["Shoulder"] = new(Raise: 14), ["UpperArm"] = new(Bend: 8, Raise: 48), ["LowerArm"] = new(Bend: 8),
            ["LeftUpperLeg"] = new(Bend: 2, Raise: 8), ["Spine"] = new(Bend: -4), ["Head"] = new(Bend: -6),
        }));
    }

    /// <summary>Stands at ease: breathes, shifts its weight from foot to foot, looks about a little, blinks.</summary>
    private static AnimationClip Idle()
    {
        var clip = new AnimationClip { Name = "idle", Length = IdleLength };
        var times = Enumerable.Range(0, (int)(IdleLength * KeysASecond) + 1).Select(i => (float)i / KeysASecond).ToArray();
        var poses = times.Select(time => IdleAt(time)).ToArray();
        AddBody(clip, times, poses);
        foreach (var (part, side) in from part in (string[])["headOnly_geo", Lashes.Name] from side in (string[])["Left", "Right"] select (part, side))
            clip.Tracks.Add(ClipTrack.Float("Body", TrackKind.BlendShape, $"{part}_blendShape.eyeBlink{side}", BlinkKeys()));
        return clip;
    }

    private static Pose IdleAt(float time)
    {
        float Wave(float length, float shift = 0) => MathF.Sin(MathF.Tau * (time / length + shift));
        var (sway, breath) = (Wave(IdleLength), Wave(BreathLength));
        var look = Wave(IdleLength, 0.32f) + 0.4f * Wave(IdleLength / 2, 0.1f);
        var aside = 0.016f * sway;
        // The legs lean against the hips, so that the feet stay where they are.
        var lean = MathF.Atan(aside / 0.87f) * 180 / MathF.PI;
        var (tilt, turn) = (1.6f * sway, 1.2f * Wave(IdleLength, 0.15f));
        return Pose.Relaxed.With(new()
        {
            ["Hips"] = new(Raise: tilt, Twist: turn),
            ["LeftUpperLeg"] = new(Bend: 1 + MathF.Max(0, sway) * 3, Raise: -0.7f + lean + tilt, Twist: turn),
            ["LeftLowerLeg"] = new(Bend: 2 + MathF.Max(0, sway) * 6), ["LeftFoot"] = new(Bend: 1 + MathF.Max(0, sway) * 3, Raise: 0.7f - lean),
            ["RightUpperLeg"] = new(Bend: 1 + MathF.Max(0, -sway) * 3, Raise: -0.7f - lean - tilt, Twist: -turn),
            ["RightLowerLeg"] = new(Bend: 2 + MathF.Max(0, -sway) * 6), ["RightFoot"] = new(Bend: 1 + MathF.Max(0, -sway) * 3, Raise: 0.7f + lean),
            ["Spine"] = new(Bend: 1 - 0.5f * breath, Raise: -1.1f * sway, Twist: -0.8f * turn),
            ["Chest"] = new(Bend: -1.4f * breath, Raise: -0.7f * sway),
            ["Neck"] = new(Bend: 0.8f * breath, Twist: 2.2f * look),
            ["Head"] = new(Bend: 0.9f + 0.7f * breath + 1.1f * Wave(IdleLength, 0.55f), Twist: 3.2f * look, Raise: 1.2f * Wave(IdleLength, 0.2f)),
            ["Shoulder"] = new(Raise: -4 + 1.3f * breath),
            ["UpperArm"] = new(Bend: 4 + 1.2f * Wave(BreathLength, 0.2f), Raise: -71 - 0.9f * breath, Twist: 8),
            ["LowerArm"] = new(Bend: 15 + 1.6f * Wave(BreathLength, 0.3f)),
        }, new(aside, -0.003f - 0.002f * MathF.Abs(sway), 0));
    }

    private static AnimationClip Still(string name, Pose pose)
    {
        var clip = new AnimationClip { Name = name, Length = 1 };
        AddBody(clip, [0], [pose]);
        return clip;
    }

    private static void AddBody(AnimationClip clip, float[] times, Pose[] poses)
    {
        clip.Tracks.Add(ClipTrack.Vector("Hips", TrackKind.Offset, times.Zip(poses, (time, pose) => (time, pose.Hips))));
        foreach (var bone in Skeleton.Bones)
        {
            var turns = poses.Select(pose => pose.RotationOf(bone)).ToArray();
            if (Array.TrueForAll(turns, turn => turn == Quaternion.Identity)) continue;
            var isStill = Array.TrueForAll(turns, turn => turn == turns[0]);
            clip.Tracks.Add(ClipTrack.Rotation(bone.Name, isStill ? [(0, turns[0])] : times.Zip(turns)));
        }
    }

    private static IEnumerable<(float, float)> BlinkKeys()
    {
        yield return (0, 0);
        foreach (var blink in blinks)
        {
            yield return (blink, 0);
            yield return (blink + 0.07f, 100);
            yield return (blink + 0.10f, 100);
            yield return (blink + 0.22f, 0);
        }
        yield return (IdleLength, 0);
    }
}
