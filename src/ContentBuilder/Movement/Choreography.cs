using System.Numerics;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Maths;
using Moxaris.Models;

namespace Moxaris.ContentBuilder.Movement;

/// <summary>One moment of a movement. What it doesn't name is at ease.</summary>
internal sealed record Moment(float Time)
{
    public Pose.Turn Hips { get; init; }

    public Pose.Turn Spine { get; init; }

    public Pose.Turn Chest { get; init; }

    public Pose.Turn Head { get; init; }

    /// <summary>Both sides at once.</summary>
    public float Shoulders { get; init; } = -4;

    /// <summary>Of the hips, seen from standing upright.</summary>
    public Vector3 Place { get; init; }

    public Foothold LeftFoot { get; init; } = new(Outwards: 9);

    public Foothold RightFoot { get; init; } = new(Outwards: 9);

    /// <summary>Where the eyes look, seen from the head: to the right and up, 1 being as far as they go.</summary>
    public Vector2 Gaze { get; init; }

    /// <summary>0 to 1.</summary>
    public float Smile { get; init; }

    /// <summary>How far the smile shows the teeth, 0 to 1.</summary>
    public float Grin { get; init; }

    public Reach LeftHand { get; init; } = Reach.Down;

    public Reach RightHand { get; init; } = Reach.Down;
}

/// <summary>Where the stage's camera is, what it is about, and the lens in millimetres that shows it if people have the whole picture.</summary>
internal readonly record struct Shot(Vector3 Eye, Vector3 Target, float FocalLength)
{
    /// <summary>Of the sensor, which is square and fits the picture's width.</summary>
    private const float Millimetres = 25;

    /// <summary>What people take of a picture's height that they have for themselves.</summary>
    private const float UsualShare = 0.925f;

    /// <summary>The whole body, from the front.</summary>
    public static readonly Shot Full = new(new(0, 0.95f, 4.2f), new(0, 0.95f, 0), 85);

    /// <summary>The lens that leaves room below people.</summary>
    public float Lens => FocalLength * LookFraming.Share / UsualShare;

    /// <summary>How the camera looks: past the target, which stands above the picture's middle.</summary>
    public Quaternion Aim
    {
        get
        {
            var middle = 2 * LookFraming.From + LookFraming.Share - 1;
            var down = middle * Millimetres / 2 / Lens * LookFraming.VideoShape;
            return Rotation.Look(Target - Eye) * Rotation.FromEuler(float.RadiansToDegrees(MathF.Atan(down)), 0, 0);
        }
    }
}

/// <summary>
/// Makes a clip out of a few moments. Between them everything swings softly, and what hangs on something else comes a little later: the
/// chest after the hips, the hands after the elbows. The last moment leads back to the first.
/// </summary>
internal sealed class Choreography(string name, float length, params Moment[] moments)
{
    private const int KeysASecond = 20;
    private const float BreathLength = 3.4f;

    public string Name => name;

    public float Length => length;

    public Moment First => moments[0];

    /// <summary>When the eyes close, in seconds.</summary>
    public float[] Blinks { get; init; } = [1.1f];

    /// <summary>How late things come, as a part of the usual.</summary>
    public float Lag { get; init; } = 1;

    public Func<float, Shot> Camera { get; init; } = _ => Shot.Full;

    /// <summary>How far the whole body turned on the spot, in degrees.</summary>
    public Func<float, float> Turn { get; init; } = _ => 0;

    /// <summary>Of those who do it while they stand at ease.</summary>
    public Manner? Manner { get; init; }

    /// <summary>Left and right change places.</summary>
    private bool IsMirrored => Manner is { IsMirrored: true };

    /// <summary>The body at a time of the movement.</summary>
    public Pose At(float time) => IsMirrored ? UnmirroredAt(time).Mirrored() : UnmirroredAt(time);

    private Pose UnmirroredAt(float time)
    {
        // Breath runs in whole rounds, so that the clip can start over.
        var breath = MathF.Sin(MathF.Tau * time / (length / MathF.Max(1, MathF.Round(length / BreathLength))));
        var shoulders = new Pose.Turn(Raise: Number(moment => moment.Shoulders, 0.05f) + breath);
        var (spine, chest, head) = (Joint(moment => moment.Spine, 0.03f), Joint(moment => moment.Chest, 0.05f), Joint(moment => moment.Head, 0.07f));
        return Pose.Relaxed.With(new()
        {
            ["Position"] = new(Twist: Turn(time)), ["Hips"] = Joint(moment => moment.Hips, 0), ["Spine"] = spine,
            ["Chest"] = chest with { Bend = chest.Bend - 1.2f * breath }, ["Neck"] = new(head.Bend * 0.4f, head.Raise * 0.4f, head.Twist * 0.4f),
            ["Head"] = new(head.Bend * 0.6f + 0.8f * breath, head.Raise * 0.6f, head.Twist * 0.6f), ["LeftShoulder"] = shoulders, ["RightShoulder"] = shoulders,
        }, Vector(moment => moment.Place, 0))
            .OnFeet(Foot(moment => moment.LeftFoot), Foot(moment => moment.RightFoot))
            .Reaching(Hand(moment => moment.LeftHand), Hand(moment => moment.RightHand));

        Vector3 Vector(Func<Moment, Vector3> part, float delay) => Between(time, part, delay);

        float Number(Func<Moment, float> part, float delay) => Vector(moment => new(part(moment)), delay).X;

        Pose.Turn Joint(Func<Moment, Pose.Turn> part, float delay) =>
            Vector(moment => part(moment) is var turn ? new(turn.Bend, turn.Raise, turn.Twist) : default, delay) is var value
                ? new(value.X, value.Y, value.Z)
                : default;

        Foothold Foot(Func<Moment, Foothold> part)
        {
            var place = Vector(moment => part(moment) is var foot ? new(foot.Aside, foot.Up, foot.Ahead) : default, 0);
            var turn = Vector(moment => part(moment) is var foot ? new(foot.Outwards, foot.Down, foot.Toes) : default, 0);
            return new(place.X, place.Y, place.Z, turn.X, turn.Y, turn.Z);
        }

        Reach Hand(Func<Moment, Reach> part)
        {
            var fingers = Vector(moment => part(moment).Grip is var grip ? new(grip.Thumb, grip.Index, grip.Middle) : default, 0.12f);
            var others = Vector(moment => part(moment).Grip is var grip ? new(grip.Ring, grip.Little, grip.Spread) : default, 0.14f);
            return new(Vector(moment => part(moment).Hand, 0.07f), Vector(moment => part(moment).Elbow, 0.05f),
                new(fingers.X, fingers.Y, fingers.Z, others.X, others.Y, others.Z),
                Number(moment => part(moment).Roll, 0.08f), Joint(moment => part(moment).Wrist, 0.13f),
                Number(moment => part(moment).OnHips, 0.07f), Number(moment => part(moment).Rests, 0.07f));
        }
    }

    private Vector3 Between(float time, Func<Moment, Vector3> part, float delay)
    {
        (float, Vector3)[] keys = [.. moments.Select(moment => (moment.Time, part(moment))), (length, part(moments[0]))];
        var late = (time - delay * Lag + length) % length;
        return ClipTrack.Vector("", TrackKind.Position, keys).At(late) is var value ? new(value.X, value.Y, value.Z) : default;
    }

    // The eyes are there before the head.
    private Face FaceAt(float time)
    {
        var (gaze, mouth) = (Between(time, moment => new(moment.Gaze, 0), -0.08f), Between(time, moment => new(moment.Smile, moment.Grin, 0), -0.08f));
        return new(new(IsMirrored ? -gaze.X : gaze.X, gaze.Y), mouth.X, mouth.Y);
    }

    /// <summary>That moment alone.</summary>
    public AnimationClip ToPose(float time, string name) => Clips.Still(name, At(time), FaceAt(time));

    public AnimationClip ToClip()
    {
        var clip = new AnimationClip { Name = name, Length = length };
        var times = Enumerable.Range(0, (int)MathF.Round(length * KeysASecond) + 1).Select(i => (float)i / KeysASecond).ToArray();
        Clips.AddBody(clip, times, [.. times.Select(At)], isAtEase: Manner != null);
        Clips.AddBlinks(clip, Blinks);
        Clips.AddFace(clip, times, [.. times.Select(FaceAt)]);
        Clips.AddOwnGaze(clip, times, [.. times.Select(time => Between(time, moment => moment.Gaze == default ? default : Vector3.One, -0.08f).X)]);
        var shots = times.Select(time => (time, Shot: Camera(time))).ToArray();
        if (Array.TrueForAll(shots, shot => shot.Shot == shots[0].Shot)) shots = [shots[0]];
        clip.Tracks.Add(ClipTrack.Vector("animatedCamera", TrackKind.Position, shots.Select(shot => (shot.time, shot.Shot.Eye))));
        clip.Tracks.Add(ClipTrack.Rotation("animatedCamera", shots.Select(shot => (shot.time, shot.Shot.Aim))));
        clip.Tracks.Add(ClipTrack.Float("animatedCamera", TrackKind.FocalLength, "", shots.Select(shot => (shot.time, shot.Shot.Lens))));
        return clip;
    }
}
