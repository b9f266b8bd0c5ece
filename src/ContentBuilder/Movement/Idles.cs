using Moxaris.Characters;
using Moxaris.Engine.Animation;

namespace Moxaris.ContentBuilder.Movement;

/// <summary>How people stand while they wait, and the little things that they do now and then. All of them begin and end at ease, on the same feet.</summary>
internal static class Idles
{
    internal const float FadeIn = 0.35f, FadeOut = 0.45f;

    private static readonly Moment ease = AtEase();

    public static Choreography[] Variations { get; } = [OverTheShoulder(), Stretch(), Nails()];

    public static AnimatorController Controller { get; } = MakeController();

    private static AnimatorController MakeController()
    {
        var controller = new AnimatorController { Name = "unified-idle" };
        var idle = controller.AddState("Idle", Clips.Idle());
        idle.Behaviours.Add(new CycleIdleBehavior());
        foreach (var variation in Variations)
        {
            var clip = variation.ToClip();
            controller.Parameters.Add(new(clip.Name, ParameterKind.Trigger));
            idle.Transitions.Add(new(clip.Name) { Trigger = clip.Name, Duration = FadeIn });
            controller.AddState(clip.Name, clip).Transitions.Add(new(idle.Name) { ExitTime = 1 - FadeOut / clip.Length, Duration = FadeOut });
        }
        return controller;
    }

    private static Moment AtEase()
    {
        var pose = Clips.IdleAt(0);
        var (neck, head) = (pose.Turns["Neck"], pose.Turns["Head"]);
        return new(0)
        {
            Place = pose.Hips, Hips = pose.Turns["Hips"], Spine = pose.Turns["Spine"], Chest = pose.Turns["Chest"],
            Head = new(neck.Bend + head.Bend, neck.Raise + head.Raise, neck.Twist + head.Twist), Shoulders = pose.Turns["Shoulder"].Raise,
            LeftFoot = Clips.LeftAtEase, RightFoot = Clips.RightAtEase, LeftHand = pose.HandOf("Left"),
            RightHand = pose.HandOf("Right"), Smile = Clips.SmileAtEase,
        };
    }

    /// <summary>Turns aside, and smiles back over the shoulder.</summary>
    private static Choreography OverTheShoulder()
    {
        var turned = ease with
        {
            Place = new(0.035f, -0.014f, -0.01f),
            Hips = new(Raise: 5, Twist: 17),
            Spine = new(Raise: -4, Twist: 13),
            Chest = new(Bend: -3, Raise: -3, Twist: 15),
            Head = new(Bend: 2, Raise: 7, Twist: -42),
            Shoulders = -7,
            Smile = 1,
        };
        return new("unified-idle-alt-1", 4.4f, ease,
            ease with
            {
                Time = 0.4f,
                Place = new(0.01f, -0.02f, 0),
                Hips = new(Raise: 1.5f, Twist: -8),
                Chest = new(Bend: 2, Twist: -4),
                Head = new(Bend: 6, Twist: -6),
                Gaze = new(0.1f, -0.3f),
            },
            turned with { Time = 1.2f },
            turned with { Time = 2.6f, Head = new(Bend: 0, Raise: 10, Twist: -39), Shoulders = -4, Chest = new(Bend: -4, Raise: -4, Twist: 16) },
            ease with
            {
                Time = 3.45f,
                Place = ease.Place with { Y = -0.016f },
                Hips = ease.Hips with { Twist = -6 },
                Head = new(Bend: 3, Raise: 2, Twist: 4),
                Smile = 0.35f,
            },
            ease with { Time = 3.95f })
        { Blinks = [0.5f, 3.1f] };
    }

    /// <summary>Rolls the shoulders, then smooths down what is worn.</summary>
    private static Choreography Stretch()
    {
        Reach Aside(float up, float back) => ease.LeftHand with { Hand = new(0.33f, 0.95f + up, -0.02f - back), Elbow = new(0.6f, 0.1f, -1) };
        Reach Front(float up) => new(new(0.2f, 0.95f + up, 0.2f), new(1, 0.1f, -0.5f), Grip.Easy);
        return new("unified-idle-alt-2", 4.8f, ease,
            ease with
            {
                Time = 0.45f,
                Place = new(0.015f, -0.02f, 0),
                Chest = new(Bend: 5),
                Spine = new(Bend: 3),
                Head = new(Bend: 7),
                Shoulders = -13,
                Gaze = new(0, -0.3f),
            },
            ease with
            {
                Time = 1.1f,
                Place = new(0.005f, -0.004f, 0.012f),
                Chest = new(Bend: -7),
                Spine = new(Bend: -4),
                Head = new(Bend: -9, Raise: 4),
                Shoulders = 9,
                LeftHand = Aside(0.05f, 0.04f),
                RightHand = Aside(0.05f, 0.04f),
            },
            ease with
            {
                Time = 1.7f,
                Place = new(0.005f, -0.01f, 0.015f),
                Chest = new(Bend: -9),
                Spine = new(Bend: -4),
                Head = new(Bend: -5, Raise: -5),
                Shoulders = -2,
                LeftHand = Aside(0.02f, 0.1f),
                RightHand = Aside(0.02f, 0.1f),
            },
            ease with { Time = 2.4f, Chest = new(Bend: 3), Head = new(Bend: 14), Gaze = new(0, -0.5f), LeftHand = Front(0.12f), RightHand = Front(0.12f) },
            ease with { Time = 3.0f, Chest = new(Bend: 2), Head = new(Bend: 13), Gaze = new(0, -0.5f), LeftHand = Front(0), RightHand = Front(0) },
            ease with { Time = 3.7f, Place = ease.Place with { Y = -0.014f }, Head = new(Bend: -1, Raise: 3), Smile = 0.6f },
            ease with { Time = 4.3f })
        { Blinks = [0.9f, 3.3f] };
    }

    /// <summary>Bounces on the knees, has a look at the nails, and likes them.</summary>
    private static Choreography Nails()
    {
        var look = ease with
        {
            Place = new(0.035f, -0.014f, 0),
            Hips = new(Raise: 6, Twist: -6),
            Spine = new(Raise: -5, Twist: 2),
            Chest = new(Raise: -2, Twist: 3),
            Head = new(Bend: 12, Raise: -6, Twist: 13),
            Gaze = new(0.2f, -0.5f),
            Smile = 0.3f,
            RightHand = new(new(0.2f, 1.3f, 0.33f), new(0.8f, -1, -0.2f), new(0.2f, 0.35f, 0.4f, 0.45f, 0.5f), Roll: -60, Wrist: new(Bend: 10, Raise: 20)),
        };
        return new("unified-idle-alt-3", 4.6f, ease,
            ease with { Time = 0.25f, Place = new(0.01f, -0.05f, 0), Chest = new(Bend: 3), Head = new(Bend: 4), Smile = 0.3f },
            ease with { Time = 0.5f, Place = new(0.02f, -0.004f, 0), Head = new(Bend: -2, Raise: 4), Shoulders = -6, Smile = 0.5f },
            ease with { Time = 0.75f, Place = new(0.03f, -0.05f, 0), Chest = new(Bend: 3), Head = new(Bend: 4), Smile = 0.5f },
            look with { Time = 1.4f }, look with
            {
                Time = 2.4f,
                Head = new(Bend: 11, Raise: 4, Twist: 12),
                RightHand = look.RightHand with { Wrist = new(Bend: -6, Raise: 24), Grip = Grip.Open },
            },
            ease with { Time = 3.1f, Head = new(Bend: -2, Raise: 6, Twist: 2), Smile = 1 },
            ease with { Time = 4.1f, Smile = 0.2f })
        { Blinks = [1.05f, 2.75f] };
    }
}
