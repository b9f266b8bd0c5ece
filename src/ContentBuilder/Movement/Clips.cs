using System.Numerics;
using Moxaris.Characters.EyeAim;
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

    private static readonly Vector2 aside = new(0.55f, -0.15f);

    /// <summary>Where the feet are while standing at ease.</summary>
    internal static readonly Foothold LeftAtEase = new(Aside: 0.005f, Ahead: 0.075f, Outwards: 24), RightAtEase = new(Aside: -0.022f, Outwards: 9);

    internal const float SmileAtEase = 0.7f;

    private static Pose Walking { get; } = Pose.Relaxed.With(new()
    {
        ["Hips"] = new(Twist: 5, Raise: 1), ["Spine"] = new(Bend: 3, Twist: -5), ["Chest"] = new(Twist: -4), ["Head"] = new(Twist: 4),
        ["Shoulder"] = new(Raise: -12), ["LeftUpperArm"] = new(Bend: -20, Raise: -66, Twist: 10), ["LeftLowerArm"] = new(Bend: 16),
        ["RightUpperArm"] = new(Bend: 24, Raise: -67, Twist: 10), ["RightLowerArm"] = new(Bend: 30),
        ["RightToes"] = new(Bend: 30),
    }, new(0, -0.022f, 0)).OnFeet(left: new(Aside: -0.03f, Up: 0.012f, Ahead: 0.26f, Outwards: 4, Down: -14),
        right: new(Aside: -0.03f, Up: 0.075f, Ahead: -0.25f, Outwards: 4, Down: 34)) with
    { Drape = "drape.walking" };

    private static Pose Seated { get; } = Pose.Relaxed.With(new()
    {
        ["Spine"] = new(Bend: 4), ["Head"] = new(Bend: 1, Twist: 6, Raise: 3),
        // the hands lie on the thighs
        ["UpperArm"] = new(Bend: 27.5f, Raise: -71.5f, Twist: 10),
        ["LowerArm"] = new(Bend: 84, Twist: 39.5f), ["Hand"] = new(Bend: -19, Raise: 28, Twist: 25),
    }, new(0, -0.42f, 0)).OnFeet(left: new(Aside: 0.03f, Ahead: 0.42f, Outwards: 10), right: new(Aside: 0.03f, Ahead: 0.35f, Outwards: 10)) with
    { Drape = "drape.seated" };

    /// <summary>Poses in which clothes hang anew.</summary>
    public static Pose[] OfLegs { get; } = [Walking, Seated];

    public static IEnumerable<AnimationClip> All()
    {
        yield return Still("pose_standing", Pose.Relaxed.With(new()
        {
            ["Hips"] = new(Raise: 5, Twist: -6), ["Spine"] = new(Raise: -5, Twist: 3), ["Chest"] = new(Raise: -3, Twist: 3), ["Head"] = new(Bend: 3, Raise: 5),
            ["LeftUpperArm"] = new(Bend: 2, Raise: -72, Twist: 14),
            // waves
            ["RightUpperArm"] = new(Bend: -29, Raise: -54, Twist: -44),
            ["RightLowerArm"] = new(Bend: 120, Twist: 17), ["RightHand"] = new(Bend: -13, Raise: 27, Twist: 10),
        }, new(0.035f, -0.012f, 0)).OnFeet(left: new(Aside: 0.03f, Ahead: 0.06f, Outwards: 18), right: new(Outwards: 6)), smile: 0.8f, grin: 0.9f);
        // Turned a little aside, and looks into the camera.
        yield return Still("pose_portrait", Pose.Relaxed.With(new()
        {
            ["Hips"] = new(Twist: 10), ["Spine"] = new(Twist: 4), ["Chest"] = new(Twist: 4),
            ["Neck"] = new(Twist: -8), ["Head"] = new(Bend: 2, Raise: -4, Twist: -10),
        }).OnFeet(LeftAtEase, RightAtEase), smile: 1);
        foreach (var manner in Manners()) yield return manner;
        yield return Still("pose_walking", Walking);
        yield return Still("pose_seated", Seated);
        yield return Still("pose_arms_up", Pose.Relaxed.With(new()
        {
            ["Shoulder"] = new(Raise: 14), ["UpperArm"] = new(Bend: 8, Raise: 48),
            ["LowerArm"] = new(Bend: 8), ["Spine"] = new(Bend: -4), ["Head"] = new(Bend: -6),
        }).OnFeet(left: new(Aside: 0.08f, Outwards: 8), right: new(Aside: 0.08f, Outwards: 8)));
    }

    /// <summary>
    /// Ways to stand that tell people apart: which leg carries (1 is the right one), where the hands are, how the head leans, and how
    /// open the smile is.
    /// </summary>
    private static IEnumerable<AnimationClip> Manners()
    {
        var behind = new Reach(new(0.075f, 0.985f, -0.205f), new(1, 0, -0.35f), new(0.4f, 0.5f, 0.55f, 0.6f, 0.6f));
        var hip = new Reach(new(0.272f, 1.035f, 0.03f), new(1, -0.1f, -0.55f), new(0.3f, 0.12f, 0.14f, 0.17f, 0.2f), Wrist: new(Raise: -28, Bend: 24));
        var front = new Reach(new(0.045f, 0.945f, 0.200f), new(1, 0, -0.25f), new(0.4f, 0.5f, 0.55f, 0.6f, 0.6f), Wrist: new(Bend: 8));
        var down = Reach.Down with { Hand = new(0.245f, 0.905f, 0.06f) };
        yield return Manner("manner_calm", -1, down with { Hand = new(0.245f, 0.92f, 0.095f) }, down, nod: -2, smile: 0.8f, grin: 0);
        yield return Manner("manner_hip", -1, down, hip, nod: 0, smile: 0.9f, grin: 0);
        yield return Manner("manner_behind", 1, behind, behind with { Hand = new(0.045f, 0.965f, -0.225f) }, nod: -1, smile: 0.8f, grin: 0);
        yield return Manner("manner_shy", 1, front, front with { Hand = new(0.025f, 0.965f, 0.225f) }, nod: 4, smile: 0.7f, grin: 0.75f);
        yield return Manner("manner_open", 1, hip, down with { Hand = new(0.25f, 0.93f, 0.11f) }, nod: -3, smile: 0.8f, grin: 1);
    }

    private static AnimationClip Manner(string name, int leg, Reach left, Reach right, float nod, float smile, float grin)
    {
        var (free, carries) = (LeftAtEase, RightAtEase);
        return Still(name, Pose.Relaxed.With(new()
        {
            ["Hips"] = new(Raise: 6 * leg, Twist: -4 * leg), ["Spine"] = new(Bend: 1, Raise: -5.4f * leg, Twist: 2 * leg),
            ["Chest"] = new(Raise: -3.4f * leg, Twist: 1.5f * leg), ["Neck"] = new(Bend: 0.3f * nod, Raise: 2 * leg),
            ["Head"] = new(Bend: 1 + 0.7f * nod, Raise: 4.5f * leg, Twist: 3 * leg), ["Shoulder"] = new(Raise: -10),
        }, new(0.040f * leg, -0.012f, 0)).OnFeet(leg > 0 ? free : carries, leg > 0 ? carries : free).Reaching(left, right), smile, grin);
    }

    /// <summary>Stands at ease: breathes, shifts its weight from foot to foot, looks about a little, blinks.</summary>
    public static AnimationClip Idle()
    {
        var clip = new AnimationClip { Name = "idle", Length = IdleLength };
        var times = Enumerable.Range(0, (int)(IdleLength * KeysASecond) + 1).Select(i => (float)i / KeysASecond).ToArray();
        var poses = times.Select(time => IdleAt(time)).ToArray();
        AddBody(clip, times, poses);
        AddFace(clip, times, [.. times.Select(time => (aside * Glance(time), SmileAtEase))]);
        AddOwnGaze(clip, times, [.. times.Select(Glance)]);
        AddBlinks(clip, blinks);
        return clip;
    }

    /// <summary>Nobody stares at others all the time: with the second blink the eyes wander off for a moment.</summary>
    private static float Glance(float time) => time is > 4.4f and < 5.6f ? 1 : 0;

    internal static Pose IdleAt(float time)
    {
        float Wave(float length, float shift = 0) => MathF.Sin(MathF.Tau * (time / length + shift));
        var (sway, breath) = (Wave(IdleLength), Wave(BreathLength));
        var look = Wave(IdleLength, 0.32f) + 0.4f * Wave(IdleLength / 2, 0.1f);
        var aside = 0.038f + 0.010f * sway;
        // The right leg carries more than the left one, whose hip hangs lower.
        var tilt = 5.6f + 1.4f * sway;
        return Pose.Relaxed.With(new()
        {
            ["Hips"] = new(Raise: tilt, Twist: -4 + 1.2f * Wave(IdleLength, 0.15f)),
            ["Spine"] = new(Bend: 1 - 0.5f * breath, Raise: -0.9f * tilt, Twist: 2),
            ["Chest"] = new(Bend: -1.4f * breath, Raise: -0.6f * tilt, Twist: 1.5f),
            ["Neck"] = new(Bend: 0.8f * breath, Raise: 0.3f * tilt, Twist: 2.2f * look),
            ["Head"] = new(Bend: 0.9f + 0.7f * breath + 1.1f * Wave(IdleLength, 0.55f), Twist: 3 + 3.2f * look, Raise: 3.5f + 1.2f * Wave(IdleLength, 0.2f)),
            ["Shoulder"] = new(Raise: -12 + 1.3f * breath),
            ["LeftUpperArm"] = new(Bend: 7 + 1.2f * Wave(BreathLength, 0.2f), Raise: -72.5f - 0.9f * breath + tilt, Twist: 14),
            ["RightUpperArm"] = new(Bend: 4 + 1.2f * Wave(BreathLength, 0.25f), Raise: -65 - 0.9f * breath, Twist: 14),
            ["LeftLowerArm"] = new(Bend: 20 + 1.6f * Wave(BreathLength, 0.3f)), ["RightLowerArm"] = new(Bend: 24 + 1.6f * Wave(BreathLength, 0.3f)),
        }, new(aside, -0.012f, 0)).OnFeet(LeftAtEase, RightAtEase);
    }

    private static AnimationClip Still(string name, Pose pose, float smile = SmileAtEase, float grin = 0)
    {
        var clip = new AnimationClip { Name = name, Length = 1 };
        AddBody(clip, [0], [pose]);
        AddFace(clip, [0], [(Vector2.Zero, smile)]);
        if (grin > 0) clip.Tracks.Add(ClipTrack.Float("Body", TrackKind.BlendShape, "headOnly_geo_blendShape.mouthGrin", [(0, 100 * grin)]));
        return clip;
    }

    internal static void AddBody(AnimationClip clip, float[] times, Pose[] poses)
    {
        clip.Tracks.Add(ClipTrack.Vector("Hips", TrackKind.Offset, times.Zip(poses, (time, pose) => (time, pose.Hips))));
        foreach (var bone in Skeleton.Bones)
        {
            var turns = poses.Select(pose => pose.RotationOf(bone)).ToArray();
            if (Array.TrueForAll(turns, turn => turn == Quaternion.Identity)) continue;
            var isStill = Array.TrueForAll(turns, turn => turn == turns[0]);
            clip.Tracks.Add(ClipTrack.Rotation(bone.Name, isStill ? [(0, turns[0])] : times.Zip(turns)));
        }
        var drapes = poses.Select(Drapes).ToArray();
        foreach (var (i, pose) in OfLegs.Index())
            if (drapes.Any(shares => shares[i] > 0))
                clip.Tracks.Add(ClipTrack.Float("Body", TrackKind.BlendShape, pose.Drape, times.Zip(drapes, (time, shares) => (time, shares[i] * 100))));
    }

    /// <summary>
    /// How much of <see cref="OfLegs"/> is in a pose, 0 to 1: mixed in these shares, their thighs would be raised as far. Small ones count
    /// as none: bones alone carry clothes well then.
    /// </summary>
    private static float[] Drapes(Pose pose)
    {
        const float Least = 0.75f;
        var (thighs, first, second) = (Thighs(pose), Thighs(OfLegs[0]), Thighs(OfLegs[1]));
        var whole = Cross(first, second);
        return [.. ((float[])[Cross(thighs, second) / whole, Cross(first, thighs) / whole]).Select(share => Math.Clamp((share - Least) / (1 - Least), 0, 1))];

        static Vector2 Thighs(Pose pose) => new(pose.Turns["LeftUpperLeg"].Bend, pose.Turns["RightUpperLeg"].Bend);
        static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;
    }

    /// <summary>Turns the eyes, and lifts the corners of the mouth.</summary>
    internal static void AddFace(AnimationClip clip, float[] times, (Vector2 Gaze, float Smile)[] faces)
    {
        Add("headOnly_geo", "mouthSmile", face => face.Smile);
        foreach (var (eye, side, outwards) in new[] { (Eyes.Left, "Left", -1), (Eyes.Right, "Right", 1) })
            foreach (var part in (string[])[eye, "headOnly_geo", Lashes.Name])
            {
                Add(part, "eyeLookOut" + side, face => face.Gaze.X * outwards);
                Add(part, "eyeLookIn" + side, face => -face.Gaze.X * outwards);
                Add(part, "eyeLookUp" + side, face => face.Gaze.Y);
                Add(part, "eyeLookDown" + side, face => -face.Gaze.Y);
            }

        void Add(string part, string shape, Func<(Vector2 Gaze, float Smile), float> share)
        {
            float[] weights = [.. faces.Select(face => Math.Clamp(share(face), 0, 1) * 100)];
            if (weights.Max() > 0) clip.Tracks.Add(ClipTrack.Float("Body", TrackKind.BlendShape, $"{part}_blendShape.{shape}", times.Zip(weights)));
        }
    }

    /// <summary>Says when the eyes have something of their own to look at; else they look at whoever looks at them.</summary>
    internal static void AddOwnGaze(AnimationClip clip, float[] times, float[] shares)
    {
        if (shares.Max() > 0) clip.Tracks.Add(ClipTrack.Float("", TrackKind.Parameter, EyeAimConstraint.OwnGaze, times.Zip(shares)));
    }

    /// <summary>Closes the eyes at the given times, in seconds.</summary>
    internal static void AddBlinks(AnimationClip clip, float[] times)
    {
        foreach (var (part, side) in from part in (string[])["headOnly_geo", Lashes.Name] from side in (string[])["Left", "Right"] select (part, side))
            clip.Tracks.Add(ClipTrack.Float("Body", TrackKind.BlendShape, $"{part}_blendShape.eyeBlink{side}", Keys()));

        IEnumerable<(float, float)> Keys()
        {
            yield return (0, 0);
            foreach (var blink in times)
            {
                yield return (blink, 0);
                yield return (blink + 0.07f, 100);
                yield return (blink + 0.10f, 100);
                yield return (blink + 0.22f, 0);
            }
            yield return (clip.Length, 0);
        }
    }
}
