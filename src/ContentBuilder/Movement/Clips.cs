using System.Numerics;
using Moxaris.Characters.EyeAim;
using Moxaris.ContentBuilder.Body;
using Moxaris.Engine.Animation;

namespace Moxaris.ContentBuilder.Movement;

/// <summary>How far the smile goes and shows the teeth, 0 to 1, and where the eyes look: to the right and up, 1 being as far as they go.</summary>
internal readonly record struct Face(Vector2 Gaze, float Smile, float Grin = 0);

/// <summary>The poses, and how poses become clips.</summary>
public static class Clips
{
    private static readonly Face atEase = new(default, Smile: 0.7f);

    private static Pose Walking { get; } = Pose.Relaxed.With(new()
    {
        ["Hips"] = new(Twist: 5, Raise: 1), ["Spine"] = new(Bend: 3, Twist: -5), ["Chest"] = new(Twist: -4), ["Head"] = new(Twist: 4),
        ["Shoulder"] = new(Raise: -12), ["LeftUpperArm"] = new(Bend: -20, Raise: -62, Twist: 10), ["LeftLowerArm"] = new(Bend: 16),
        ["RightUpperArm"] = new(Bend: 24, Raise: -65, Twist: 10), ["RightLowerArm"] = new(Bend: 30),
        ["RightToes"] = new(Bend: 30),
    }, new(0, -0.022f, 0)).OnFeet(left: new(Aside: -0.03f, Up: 0.012f, Ahead: 0.26f, Outwards: 4, Down: -14),
        right: new(Aside: -0.03f, Up: 0.075f, Ahead: -0.25f, Outwards: 4, Down: 34)) with
    { Drape = "drape.walking" };

    private static Pose Seated { get; } = Pose.Relaxed.With(new()
    {
        ["Spine"] = new(Bend: 4), ["Head"] = new(Bend: 1, Twist: 6, Raise: 3),
        // the hands lie on the thighs
        ["UpperArm"] = new(Bend: 27.5f, Raise: -71.5f, Twist: 10),
        ["LowerArm"] = new(Bend: 84, Twist: 39.5f), ["Hand"] = new(Bend: -15, Raise: 28, Twist: 25),
    }, new(0, -0.42f, 0)).OnFeet(left: new(Aside: 0.03f, Ahead: 0.42f, Outwards: 10), right: new(Aside: 0.03f, Ahead: 0.35f, Outwards: 10)) with
    { Drape = "drape.seated" };

    /// <summary>Poses in which clothes hang anew.</summary>
    public static Pose[] OfLegs { get; } = [Walking, Seated];

    /// <summary>
    /// Poses in which skirts hang anew besides: they would stand out to the side of the foot that is set aside. The right leg carries, or the left one.
    /// </summary>
    public static Pose[] AtEase { get; } =
        [Manner.All[0].At(0) with { Drape = "drape.atEase" }, Manner.All[0].At(0).Mirrored() with { Drape = "drape.atEaseMirrored" }];

    public static IEnumerable<AnimationClip> All()
    {
        yield return Still("pose_standing", Pose.Relaxed.With(new()
        {
            ["Hips"] = new(Raise: 5, Twist: -6), ["Spine"] = new(Raise: -5, Twist: 3), ["Chest"] = new(Raise: -3, Twist: 3), ["Head"] = new(Bend: 3, Raise: 5),
            ["LeftUpperArm"] = new(Bend: 2, Raise: -72, Twist: 14),
            // waves
            ["RightUpperArm"] = new(Bend: -29, Raise: -54, Twist: -44),
            ["RightLowerArm"] = new(Bend: 120, Twist: 17), ["RightHand"] = new(Bend: -13, Raise: 27, Twist: 10),
        }, new(0.035f, -0.012f, 0)).OnFeet(left: new(Aside: 0.03f, Ahead: 0.06f, Outwards: 18), right: new(Outwards: 6)),
            new(default, Smile: 0.8f, Grin: 0.9f));
        // Turned a little aside, and looks into the camera.
        yield return Still("pose_portrait", Pose.Relaxed.With(new()
        {
            ["Hips"] = new(Twist: 10), ["Spine"] = new(Twist: 4), ["Chest"] = new(Twist: 4),
            ["Neck"] = new(Twist: -8), ["Head"] = new(Bend: 2, Raise: -4, Twist: -10),
        }).OnFeet(Manner.FreeFoot, Manner.CarryingFoot), new(default, Smile: 1));
        yield return Still("pose_walking", Walking, atEase);
        yield return Still("pose_seated", Seated, atEase);
        yield return Still("pose_arms_up", Pose.Relaxed.With(new()
        {
            ["Shoulder"] = new(Raise: 14), ["UpperArm"] = new(Bend: 8, Raise: 48),
            ["LowerArm"] = new(Bend: 8), ["Spine"] = new(Bend: -4), ["Head"] = new(Bend: -6),
        }).OnFeet(left: new(Aside: 0.08f, Outwards: 8), right: new(Aside: 0.08f, Outwards: 8)), atEase);
    }

    internal static AnimationClip Still(string name, Pose pose, Face face)
    {
        var clip = new AnimationClip { Name = name, Length = 1 };
        AddBody(clip, [0], [pose]);
        AddFace(clip, [0], [face]);
        return clip;
    }

    /// <param name="isAtEase">Whoever stands with one knee bent raises a thigh as if they strode. Skirts would swing while they breathe.</param>
    internal static void AddBody(AnimationClip clip, float[] times, Pose[] poses, bool isAtEase = false)
    {
        clip.Tracks.Add(ClipTrack.Vector("Hips", TrackKind.Offset, times.Zip(poses, (time, pose) => (time, pose.Hips))));
        foreach (var bone in Skeleton.Bones)
        {
            var turns = poses.Select(pose => pose.RotationOf(bone)).ToArray();
            if (Array.TrueForAll(turns, turn => turn == Quaternion.Identity)) continue;
            var isStill = Array.TrueForAll(turns, turn => turn == turns[0]);
            clip.Tracks.Add(ClipTrack.Rotation(bone.Name, isStill ? [(0, turns[0])] : times.Zip(turns)));
        }
        var drapes = poses.Select(pose => Drapes(pose, isAtEase)).ToArray();
        foreach (var (i, pose) in OfLegs.Concat(AtEase).Index())
            if (drapes.Any(shares => shares[i] > 0))
                clip.Tracks.Add(ClipTrack.Float("Body", TrackKind.BlendShape, pose.Drape, times.Zip(drapes, (time, shares) => (time, shares[i] * 100))));
    }

    /// <summary>
    /// How much of <see cref="OfLegs"/> is in a pose, 0 to 1: mixed in these shares, their thighs would be raised as far. Small ones count
    /// as none: bones alone carry clothes well then. After them comes how much of <see cref="AtEase"/> is in it: all of it up to
    /// so many degrees between their thighs, and nothing where legs would come through.
    /// </summary>
    private static float[] Drapes(Pose pose, bool isAtEase)
    {
        const float Least = 0.75f, Near = 8, Far = 14;
        var (thighs, first, second) = (Thighs(pose), Thighs(OfLegs[0]), Thighs(OfLegs[1]));
        var whole = Cross(first, second);
        var (walking, seated) = (isAtEase ? 0 : Share(Cross(thighs, second) / whole), Share(Cross(first, thighs) / whole));
        return [walking, seated, .. AtEase.Select(ease => (1 - walking) * Soft.Step(Far, Near, Vector4.Distance(Turns(pose), Turns(ease))))];

        static Vector2 Thighs(Pose pose) => new(pose.Turns["LeftUpperLeg"].Bend, pose.Turns["RightUpperLeg"].Bend);
        static Vector4 Turns(Pose pose) => new(Thighs(pose), pose.Turns["LeftUpperLeg"].Raise, pose.Turns["RightUpperLeg"].Raise);
        static float Share(float share) => Math.Clamp((share - Least) / (1 - Least), 0, 1);
        static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;
    }

    /// <summary>Turns the eyes, lifts the corners of the mouth and opens it.</summary>
    internal static void AddFace(AnimationClip clip, float[] times, Face[] faces)
    {
        Add("headOnly_geo", "mouthSmile", face => face.Smile);
        // Teeth go with a full smile: without one, an open mouth gapes.
        Add("headOnly_geo", "mouthGrin", face => face.Grin * Soft.Step(0.4f, 0.8f, face.Smile));
        foreach (var (eye, side, outwards) in new[] { (Eyes.Left, "Left", -1), (Eyes.Right, "Right", 1) })
            foreach (var part in (string[])[eye, "headOnly_geo", Lashes.Name])
            {
                Add(part, "eyeLookOut" + side, face => face.Gaze.X * outwards);
                Add(part, "eyeLookIn" + side, face => -face.Gaze.X * outwards);
                Add(part, "eyeLookUp" + side, face => face.Gaze.Y);
                Add(part, "eyeLookDown" + side, face => -face.Gaze.Y);
            }

        void Add(string part, string shape, Func<Face, float> share)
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
