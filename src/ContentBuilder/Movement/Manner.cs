using System.Numerics;
using Moxaris.Characters;
using Moxaris.ContentBuilder.Body;
using Moxaris.Engine.Animation;

namespace Moxaris.ContentBuilder.Movement;

/// <summary>
/// A way to stand at ease, by which people are told apart before one sees their faces. All breathe, shift their weight, look about a
/// little and blink. The right leg carries.
/// </summary>
/// <param name="Name">One of <see cref="Manners"/>.</param>
/// <param name="Nod">How far the chin is down, in degrees.</param>
internal sealed record Manner(string Name, Reach LeftHand, Reach RightHand, float Nod, float Smile, float Grin = 0)
{
    private const float Length = 8, BreathLength = 4;
    private const int KeysASecond = 4;

    /// <summary>When the eyes close, in seconds; never quite regular.</summary>
    private static readonly float[] blinks = [1.3f, 4.1f, 4.5f, 7.2f];

    private static readonly Vector2 aside = new(0.55f, -0.15f);

    public static readonly Foothold FreeFoot = new(Aside: 0.005f, Ahead: 0.075f, Outwards: 24), CarryingFoot = new(Aside: -0.022f, Outwards: 9);

    private static readonly Reach hanging = Reach.Down with { Hand = new(0.288f, 0.905f, 0.050f), OnHips = 1 };

    /// <summary>Hands that meet: a loose fist, and the other one around it.</summary>
    private static readonly Grip held = new(0.5f, 0.72f, 0.75f, 0.78f, 0.8f), holding = new(0.25f, 0.33f, 0.36f, 0.4f, 0.43f);

    private static readonly (Reach Left, Reach Right)
        behind = (new(new(0.09f, 1.01f, -0.172f), new(1, 0, -0.6f), holding, Wrist: new(Bend: 15, Raise: 18), OnHips: 1),
            new(new(0.075f, 1, -0.202f), new(1, 0, -0.6f), held, Wrist: new(Bend: 15, Raise: 18), OnHips: 1)),
        folded = (new(new(0.06f, 0.99f, 0.195f), new(1, 0, -0.3f), held, Wrist: new(Bend: -15, Raise: -12), OnHips: 1),
            new(new(0.08f, 1.003f, 0.228f), new(1, 0, -0.2f), holding, Wrist: new(Bend: -10, Raise: -13), OnHips: 1));

    /// <summary>In the order of <see cref="Manners.All"/>.</summary>
    public static Manner[] All { get; } =
    [
        new("idle", hanging, hanging, Nod: 0, Smile: 0.9f, Grin: 0.85f),
        new("idle-behind", behind.Left, behind.Right, Nod: -1, Smile: 1, Grin: 1),
        new("idle-calm", hanging, hanging with { Hand = new(0.285f, 0.92f, 0.080f) }, Nod: -1, Smile: 1, Grin: 0.6f),
        new("idle-folded", folded.Left, folded.Right, Nod: 0, Smile: 1),
        new("idle-hip", Reach.AtHip, hanging, Nod: 0, Smile: 0.8f, Grin: 0.6f),
        new("idle-open", Reach.AtHip, hanging with { Hand = new(0.3f, 0.92f, 0.01f) }, Nod: -1, Smile: 0.85f, Grin: 0.7f),
    ];

    /// <summary>The left leg carries, and the hands change places.</summary>
    public bool IsMirrored => Manners.IsMirrored(Name);

    /// <summary>Hands that hold on to something stay there whatever else the body does.</summary>
    public bool HasFreeHands => IsHanging(LeftHand) && IsHanging(RightHand);

    /// <summary>The moment with which all little things begin and end that people do now and then.</summary>
    public Moment Ease
    {
        get
        {
            var pose = Unmirrored(0);
            var (neck, head) = (pose.Turns["Neck"], pose.Turns["Head"]);
            return new(0)
            {
                Place = pose.Hips, Hips = pose.Turns["Hips"], Spine = pose.Turns["Spine"], Chest = pose.Turns["Chest"],
                Head = new(neck.Bend + head.Bend, neck.Raise + head.Raise, neck.Twist + head.Twist), Shoulders = pose.Turns["Shoulder"].Raise,
                LeftFoot = FreeFoot, RightFoot = CarryingFoot, LeftHand = LeftHand, RightHand = RightHand, Smile = Smile, Grin = Grin,
            };
        }
    }

    public Pose At(float time) => IsMirrored ? Unmirrored(time).Mirrored() : Unmirrored(time);

    public AnimationClip ToClip()
    {
        var clip = new AnimationClip { Name = Name, Length = Length };
        var times = Enumerable.Range(0, (int)(Length * KeysASecond) + 1).Select(i => (float)i / KeysASecond).ToArray();
        Clips.AddBody(clip, times, [.. times.Select(At)], isAtEase: true);
        Clips.AddFace(clip, times, [.. times.Select(time => new Face(aside * Glance(time), Smile, Grin * Beaming(time)))]);
        Clips.AddOwnGaze(clip, times, [.. times.Select(Glance)]);
        Clips.AddBlinks(clip, blinks);
        return clip;
    }

    /// <summary>Nobody stares at others all the time: with the second blink the eyes wander off for a moment.</summary>
    private static float Glance(float time) => time is > 4.4f and < 5.6f ? 1 : 0;

    /// <summary>Nor does anybody show their teeth all the time: the lips close for a while, and open again when the eyes come back.</summary>
    private static float Beaming(float time) => Soft.Step(3.2f, 2.2f, time) + Soft.Step(5.6f, 6.3f, time);

    private static bool IsHanging(Reach hand) => hand.Elbow == hanging.Elbow;

    private Pose Unmirrored(float time)
    {
        float Wave(float length, float shift = 0) => MathF.Sin(MathF.Tau * (time / length + shift));
        var (sway, breath) = (Wave(Length), Wave(BreathLength));
        var look = Wave(Length, 0.32f) + 0.4f * Wave(Length / 2, 0.1f);
        // The free leg's hip hangs lower.
        var tilt = 5.6f + 1.4f * sway;
        return Pose.Relaxed.With(new()
        {
            ["Hips"] = new(Raise: tilt, Twist: -4 + 1.2f * Wave(Length, 0.15f)),
            ["Spine"] = new(Bend: 1 - 0.5f * breath, Raise: -0.9f * tilt, Twist: 2),
            ["Chest"] = new(Bend: -1.4f * breath, Raise: -0.6f * tilt, Twist: 1.5f),
            ["Neck"] = new(Bend: 0.3f * Nod + 0.8f * breath, Raise: 0.3f * tilt, Twist: 2.2f * look),
            ["Head"] = new(Bend: 0.9f + 0.7f * Nod + 0.7f * breath + 1.1f * Wave(Length, 0.55f),
                Raise: 3.5f + 1.2f * Wave(Length, 0.2f), Twist: 3 + 3.2f * look),
            ["Shoulder"] = new(Raise: -12 + 1.3f * breath),
        }, new(0.038f + 0.010f * sway, -0.012f, 0)).OnFeet(FreeFoot, CarryingFoot).Reaching(Swinging(LeftHand, 0.2f), Swinging(RightHand, 0.25f));

        // Arms that hang are never quite still.
        Reach Swinging(Reach hand, float shift) =>
            IsHanging(hand) ? hand with { Hand = hand.Hand + new Vector3(0, 0, 0.008f * Wave(BreathLength, shift)) } : hand;
    }
}
