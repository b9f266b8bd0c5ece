/*
 * Builds choreographies for greeting, posing and cheering, each a name, a length in seconds and
 * moments in order of time. A method defines one or more base poses, or a local function that
 * makes a pose from a few numbers, and lists changed copies of them. What a copy doesn't set comes
 * from its base, and this is what keeps the feet and resting hands still through a gesture. Clap
 * and Hooray share a moment, so that one can follow the other. Nothing is kept between calls.
 */
using System.Numerics;

namespace Moxaris.ContentBuilder.Movement;

/// <summary>What people do for a picture: greet, pose, cheer.</summary>
internal static class Gestures
{
    /// <summary>
    /// Where the elbow points when a hand is up beside the head: down, and slightly out and back.
    /// Wave and Peace share it.
    /// </summary>
    private static readonly Vector3 below = new(0.2f, -1, -0.12f);

    /// <summary>Has room for raised arms.</summary>
    private static readonly Shot cheering = Shot.Full with { FocalLength = 78 };

    /// <summary>
    /// Raises the right hand, waves it from side to side with a swing that dies down, and returns
    /// to the easy stance about a second before the end.
    /// </summary>
    public static Choreography Wave()
    {
        // A swing of 1 is outwards and -1 inwards. The hand goes from 0.44 to 0.33 aside and is
        // 1.4 cm lower at both ends than in the middle, so it moves on an arc around the elbow.
        // The wrist tips along, from -21 to 9 degrees, and hips, chest and head sway slightly with
        // it.
        Moment At(float time, float swing) => new(time)
        {
            Place = new(-0.035f + 0.006f * swing, -0.01f, 0), Hips = new(Raise: -4 + swing, Twist: 5), Spine = new(Raise: 4),
            Chest = new(Raise: 2 - swing, Twist: -3), Head = new(Bend: -2, Raise: -7 + 1.5f * swing, Twist: -4),
            RightFoot = new(Aside: 0.03f, Ahead: 0.03f, Outwards: 16), Shoulders = -1, Smile = 0.8f, Grin = 0.9f,
            RightHand = new(new(0.385f + 0.055f * swing, 1.475f - 0.014f * MathF.Abs(swing), 0.12f), below, Grip.Open, Wrist: new(Bend: -15 * swing - 6)),
        };
        // Its right foot is the same as in At. If one is changed, the other has to follow, or the
        // foot slides as the wave begins and ends.
        var easy = new Moment(0)
        {
            Place = new(-0.025f, -0.008f, 0),
            Hips = new(Raise: -3),
            Spine = new(Raise: 3),
            Head = new(Raise: -3),
            RightFoot = new(Aside: 0.03f, Ahead: 0.03f, Outwards: 16),
            Smile = 0.7f,
        };
        // The swings follow each other by 0.27 seconds, then slow down and shrink to -0.8 and 0.3
        // before the arm sinks.
        return new("anim-0001-wave", 4, easy,
            // The body goes down a little before the arm goes up.
            easy with
            {
                Time = 0.28f,
                Place = new(-0.01f, -0.035f, 0),
                Chest = new(Bend: 4, Twist: 4),
                Head = new(Bend: 5),
                RightHand = Reach.Down with { Hand = new(0.3f, 0.92f, 0.12f) },
            },
            At(0.75f, 1), At(1.02f, -1), At(1.29f, 1), At(1.56f, -1), At(1.83f, 1), At(2.1f, -0.8f), At(2.4f, 0.3f),
            easy with { Time = 3.05f, Place = new(-0.03f, -0.016f, 0) })
        { Blinks = [0.45f, 2.9f] };
    }

    /// <summary>Two fingers beside the cheek, a hand on the hip.</summary>
    public static Choreography Peace()
    {
        // The weight is on the right leg. The hips tilt to it by 8 degrees, and spine and chest
        // tilt back by 7 and 4, so the body makes a curve rather than leaning over as a whole.
        var pose = new Moment(0)
        {
            Place = new(0.06f, -0.016f, 0), Hips = new(Raise: 8, Twist: -8), Spine = new(Raise: -7, Twist: 4),
            Chest = new(Raise: -4, Twist: 5), Head = new(Bend: 1, Raise: 11, Twist: 3),
            LeftFoot = new(Aside: 0.05f, Ahead: 0.08f, Outwards: 20), RightFoot = new(Aside: -0.01f, Outwards: 8),
            RightHand = new(new(0.305f, 1.425f, 0.15f), below, Grip.Peace, Wrist: new(Bend: 4)), LeftHand = Reach.AtHip, Smile = 0.8f,
        };
        // A slow drift to a second version and back. The copy of RightHand keeps elbow and grip
        // and moves the hand by about 2 cm, along with the head that tilts further beside it.
        return new("anim-0002-peace", 4, pose, pose with
        {
            Time = 1.9f,
            Place = new(0.052f, -0.02f, 0),
            Hips = new(Raise: 7, Twist: -6),
            Head = new(Bend: -1, Raise: 14, Twist: 7),
            Smile = 1,
            RightHand = pose.RightHand with { Hand = new(0.3f, 1.44f, 0.155f), Wrist = new(Bend: -5) },
        })
        { Blinks = [1.6f] };
    }

    /// <summary>From one pose into the next, while the camera walks around.</summary>
    public static Choreography Model()
    {
        // The base of the other poses as well: both feet and the right hand on the hip are set
        // only here, so the feet stay in place when the weight changes sides.
        var proud = new Moment(0)
        {
            Place = new(0.055f, -0.015f, 0), Hips = new(Raise: 7, Twist: -10), Spine = new(Raise: -6, Twist: 5),
            Chest = new(Raise: -4, Twist: 6, Bend: -3), Head = new(Bend: -3, Raise: 3, Twist: 6),
            LeftFoot = new(Aside: 0.04f, Ahead: 0.13f, Outwards: 14), RightFoot = new(Outwards: 12),
            RightHand = Reach.AtHip, LeftHand = Reach.Down with { Hand = new(0.285f, 0.91f, 0.02f) }, Smile = 0.5f,
        };
        // Place, Hips and Spine are those of proud with the opposite sign, which moves the weight
        // to the other leg. The left hand ends at 1.606 high and slightly behind, beside the head.
        var hair = proud with
        {
            Place = new(-0.055f, -0.015f, 0),
            Hips = new(Raise: -7, Twist: 10),
            Spine = new(Raise: 6, Twist: -5),
            Chest = new(Raise: 4, Twist: -6, Bend: -4),
            Head = new(Bend: -4, Raise: -9, Twist: -10),
            LeftHand = new(new(0.24f, 1.606f, -0.05f), new(1, 0.25f, 0.15f), Grip.Easy, Wrist: new(Raise: -20)),
            Smile = 0.8f,
        };
        // The hand goes around the shoulder.
        var between = proud with
        {
            Place = new(0, -0.022f, 0),
            Hips = default,
            Spine = default,
            Chest = new(Bend: -3),
            Head = new(Bend: -3, Raise: -2, Twist: -6),
            LeftHand = new(new(0.42f, 1.27f, 0.25f), new(0.8f, -0.6f, -0.4f), Grip.Easy),
        };
        // The hand passes through between on its way up at 3.2 and again on its way down at 6.95.
        // A new pose for the left arm needs such a step too if the straight way leads through the
        // body.
        return new("anim-0003-model", 8, proud, proud with { Time = 2.6f, Head = new(Bend: -2, Raise: 5, Twist: -4), Place = new(0.06f, -0.018f, 0) },
            between with { Time = 3.2f }, hair with { Time = 3.8f }, hair with
            {
                Time = 6.3f,
                Head = new(Bend: -5, Raise: -6, Twist: 8),
                Place = new(-0.06f, -0.018f, 0),
            }, between with { Time = 6.95f }, proud with { Time = 7.6f })
        {
            Blinks = [1.4f, 3.2f, 5.8f],
            Camera = time =>
            {
                // The camera swings by up to 0.62 radians, about 35 degrees: to one side at 2
                // seconds, through the front at 4, to the other side at 6. The second value runs
                // twice as fast and is 1 when the camera is furthest aside. Both are back at 0 at
                // 8 seconds, the length of the choreography; if that changes, these divisors have
                // to change too.
                var ((sin, cos), near) = (MathF.SinCos(0.62f * MathF.Sin(MathF.Tau * time / 8)), 0.5f - 0.5f * MathF.Cos(MathF.Tau * time / 4));
                // Sine and cosine keep the camera on a circle of 3.6 around the figure. It seems
                // to come closer because the focal length grows from 69 to 73, while the camera
                // rises from 0.95 to 1.2.
                return new(new(3.6f * sin, 0.95f + 0.25f * near, 3.6f * cos), new(0, 0.93f + 0.02f * near, 0), 69 + 4 * near);
            },
        };
    }

    /// <summary>Claps four times; leads into <see cref="Hooray"/>.</summary>
    public static Choreography Clap()
    {
        // An open of 1 has the hands apart and 0 together; a bounce of 1 lowers the hips by 2.2 cm
        // and bends chest and head with the clap.
        Moment At(float time, float open, float bounce) => new(time)
        {
            Place = new(0, -0.012f - 0.022f * bounce, 0), Hips = new(Bend: 2),
            Chest = new(Bend: 2 + 2 * bounce), Head = new(Bend: -2 + 3 * bounce, Raise: 3), Shoulders = 1,
            LeftFoot = new(Aside: 0.02f, Outwards: 10), RightFoot = new(Aside: 0.02f, Outwards: 10),
            LeftHand = Palm(open, 1.22f), RightHand = Palm(open, 1.235f), Smile = 0.9f, Grin = 0.6f,
        };
        // Measured from the middle for either hand: 0.036 when closed, which leaves room for the
        // palms, and 0.166 when open. The wrists turn from 18 to 30 degrees as the hands meet.
        Reach Palm(float open, float height) =>
            new(new(0.036f + 0.13f * open, height, 0.33f), new(0.4f, -1, -0.3f), Grip.Open, Wrist: new(Raise: 30 - 12 * open));
        // The hands meet at 0.25, 0.75, 1.25 and 1.75. The last quarter second is left for opening
        // them, to be as they are at 0.
        return new("anim-0004-clap", 2, At(0, 1, 0), At(0.25f, 0, 1), At(0.5f, 1, 0), At(0.75f, 0, 1), At(1, 1, 0),
            At(1.25f, 0, 1), At(1.5f, 1, 0), At(1.75f, 0, 1))
        { Blinks = [0.9f], Lag = 0, Camera = _ => cheering };
    }

    /// <summary>Throws the arms up for joy; starts and ends as <see cref="Clap"/> does.</summary>
    public static Choreography Hooray()
    {
        // Called only for its first moment, hands apart, so that a change to the clap reaches both
        // ends of this choreography.
        var clap = Clap();
        // The whole body leans to one side. At 1 the right hand is 0.47 out and the left 0.37, so
        // the arms sway in parallel. The feet are the same as in Clap, as they have to stay put
        // when one follows the other.
        Moment Up(float time, float side) => new(time)
        {
            Place = new(0.045f * side, 0.004f, 0), Hips = new(Raise: 5 * side), Spine = new(Raise: -4 * side, Bend: -3),
            Chest = new(Bend: -6, Raise: -3 * side), Head = new(Bend: -8, Raise: 5 * side), Shoulders = 12,
            LeftFoot = new(Aside: 0.02f, Outwards: 10), RightFoot = new(Aside: 0.02f, Outwards: 10),
            LeftHand = new(new(0.42f - 0.05f * side, 1.8f, 0.06f), new(1, -0.3f, -0.2f), Grip.Open, Wrist: new(Bend: 12 * side)),
            RightHand = new(new(0.42f + 0.05f * side, 1.8f, 0.06f), new(1, -0.3f, -0.2f), Grip.Open, Wrist: new(Bend: -12 * side)), Smile = 1, Grin = 1,
        };
        // The knees bend at 0.25 with the hands still apart, and then the arms fly up. The sway
        // changes sides every 0.35 seconds, and the first and last are smaller.
        return new("anim-0005-hooray", 2.5f, clap.First, clap.First with
        {
            Time = 0.25f,
            Place = new(0, -0.075f, 0),
            Chest = new(Bend: 9),
            Head = new(Bend: 7),
        },
            Up(0.6f, 0.6f), Up(0.95f, -1), Up(1.3f, 1), Up(1.65f, -0.8f), clap.First with { Time = 2.25f })
        { Blinks = [0.3f], Camera = _ => cheering };
    }

    /// <summary>Sends a kiss to whoever looks.</summary>
    public static Choreography Kiss()
    {
        var easy = new Moment(0)
        {
            Place = new(0.035f, -0.012f, 0), Hips = new(Raise: 5, Twist: -5), Spine = new(Raise: -4), Chest = new(Raise: -3, Twist: 3),
            Head = new(Raise: 5, Twist: 3), LeftFoot = new(Aside: 0.02f, Ahead: 0.06f, Outwards: 20),
            RightFoot = new(Outwards: 8), LeftHand = Reach.AtHip, Smile = 0.8f,
        };
        // A new Head or Chest replaces the whole value, so the twist of easy is gone here and the
        // face looks straight over the fingers. Hips, spine, feet and the left hand remain those
        // of easy.
        var atLips = easy with
        {
            Place = new(0.03f, -0.02f, 0),
            Chest = new(Bend: 2, Raise: -2),
            Head = new(Bend: 7, Raise: 3),
            Smile = 0.2f,
            RightHand = new(new(0.073f, 1.406f, 0.25f), new(0.7f, -1, -0.1f), new(0.2f, 0.1f, 0.1f, 0.12f, 0.16f), Wrist: new(Bend: 20)),
        };
        // The palm carries it.
        var away = easy with
        {
            Place = new(0.03f, -0.012f, 0.03f),
            Chest = new(Bend: 6, Raise: -2, Twist: -4),
            Head = new(Bend: -3, Raise: 8),
            Smile = 1,
            RightHand = new(new(0.13f, 1.38f, 0.47f), new(0.6f, -1, -0.2f), Grip.Open, Roll: -80, Wrist: new(Bend: -10)),
        };
        // The hand rests at the lips from 0.75 to 1.15 while the head dips by 2 more degrees. Then
        // it goes 22 cm forwards within 0.45 seconds, and drifts outwards until 2.4.
        return new("anim-0008-kiss", 4, easy, atLips with { Time = 0.75f }, atLips with { Time = 1.15f, Head = new(Bend: 9, Raise: 2) },
            away with { Time = 1.6f }, away with
            {
                Time = 2.4f,
                Head = new(Bend: -4, Raise: 11),
                RightHand = away.RightHand with { Hand = new(0.2f, 1.4f, 0.45f) },
            },
            easy with { Time = 3.3f, Smile = 1 })
        { Blinks = [0.9f, 3.1f] };
    }

    /// <summary>Arms crossed, and a nod.</summary>
    public static Choreography Cool()
    {
        // The hands are at the middle, and the right one even 4.7 cm past it, which crosses the
        // forearms. The right is about 5 cm further ahead and 4.5 cm higher, so it lies over the
        // left. These numbers depend on each other, and the later moments leave the hands alone.
        var pose = new Moment(0)
        {
            Place = new(-0.04f, -0.012f, 0), Hips = new(Raise: -5, Twist: 8), Spine = new(Raise: 4, Bend: -2), Chest = new(Raise: 3, Twist: -3, Bend: -3),
            Head = new(Bend: -3, Raise: -5, Twist: -6), Shoulders = -2, LeftFoot = new(Outwards: 9), RightFoot = new(Aside: 0.05f, Ahead: 0.08f, Outwards: 22),
            Smile = 0.6f, LeftHand = new(new(0.013f, 1.176f, 0.222f), new(1, -0.55f, 0.1f), new(0.2f, 0.1f, 0.1f, 0.12f, 0.15f), Wrist: new(Bend: 30)),
            RightHand = new(new(-0.047f, 1.221f, 0.275f), new(1, -0.55f, 0.1f), new(0.3f, 0.3f, 0.32f, 0.35f, 0.4f), Wrist: new(Bend: 25)),
        };
        // A positive bend lowers the head. It goes up to -6 first, down to 5 at 1.45 and back to
        // -4 at 1.8, so the nod has a short run-up. The smile comes with its end.
        return new("anim-0009-cool", 4, pose, pose with { Time = 1.1f, Head = new(Bend: -6, Raise: -3, Twist: -8) },
            pose with { Time = 1.45f, Head = new(Bend: 5, Raise: -4, Twist: -7) },
            pose with { Time = 1.8f, Head = new(Bend: -4, Raise: -7, Twist: -6), Smile = 1 },
            pose with { Time = 2.9f, Place = new(-0.035f, -0.014f, 0), Head = new(Bend: -3, Raise: -8, Twist: -3), Smile = 1 })
        { Blinks = [1.6f, 3.5f] };
    }

    /// <summary>Shows what is in both arms.</summary>
    public static Choreography Strong()
    {
        // Side tells which arm is tensed, 1 being the right one, and effort how much; the other
        // arm gets 0 and stays up, relaxed. The head turns to the tensed arm by 18 degrees times
        // the effort, and gaze and grin grow along.
        Moment At(float time, float side, float effort) => new(time)
        {
            Place = new(0.03f * side, -0.02f - 0.012f * effort, 0), Hips = new(Raise: 4 * side, Twist: -5 * side), Spine = new(Raise: -4 * side),
            Chest = new(Raise: -4 * side, Bend: -3, Twist: 4 * side), Head = new(Bend: 1, Raise: -4 * side, Twist: 18 * side * effort),
            Shoulders = 2 + 3 * effort, LeftFoot = new(Aside: 0.07f, Outwards: 16), RightFoot = new(Aside: 0.07f, Outwards: 16),
            LeftHand = Arm(side < 0 ? effort : 0), RightHand = Arm(side > 0 ? effort : 0),
            Smile = 0.9f, Grin = 0.8f * effort, Gaze = new(0.3f * side * effort, 0.1f * effort),
        };
        // With full effort the fist comes 4.5 cm closer and 2 cm lower, and the wrist bends from
        // 10 to 24 degrees.
        Reach Arm(float effort) =>
            new(new(0.395f - 0.045f * effort, 1.62f - 0.02f * effort, 0.09f), new(1, -0.45f, 0), new(0.9f, 1, 1, 1, 1), Wrist: new(Bend: 10 + 14 * effort));
        // The sides change between 1.4 and 2, where the effort is low, so the head needn't swing
        // round at full twist. The left side repeats the times of the right one 2 seconds later.
        return new("anim-0010-strong", 4, At(0, 1, 0.2f), At(0.5f, 1, 1), At(1.4f, 1, 0.8f), At(2, -1, 0.2f), At(2.5f, -1, 1), At(3.4f, -1, 0.8f))
        {
            Blinks = [1.7f, 3.7f], Camera = _ => cheering,
        };
    }
}
