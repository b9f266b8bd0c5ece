/*
 * Builds choreographies for dances and leaps, as lists of moments in order of time between which
 * the body moves. Groove, Disco and Guitar work theirs out in a loop over beats or strokes: a few
 * signs such as side and up go into one formula for the whole body, so that hips, spine, head,
 * feet and hands stay in step. StarJump and Twirl write out their key moments as changed copies of
 * one standing moment. Moments and camera or turn functions run on the same seconds, so a change
 * of timing in one has to be carried over to the other. Nothing is kept between calls.
 */
using System.Numerics;

namespace Moxaris.ContentBuilder.Movement;

/// <summary>Movements to music, two beats a second, and leaps.</summary>
internal static class Dances
{
    /// <summary>Four beats with the arms low, four with them high; the hips go from side to side and down between the beats.</summary>
    public static Choreography Groove()
    {
        var moments = new List<Moment>();
        // One Reach serves both hands, as its first number counts outwards from the middle of the
        // body on either side. Its height of 1.46 is about halfway between the low hands at 1.14
        // and the high ones at 1.77.
        var between = new Reach(new(0.42f, 1.46f, 0.32f), new(1, -0.5f, -0.3f), Grip.Easy);
        for (var beat = 0; beat < 8; beat++)
        {
            // Even beats give side 1 and odd ones -1; beats 0 to 3 are low and 4 to 7 high.
            var (side, isHigh) = (beat % 2 == 0 ? 1f : -1f, beat > 3);
            moments.Add(Sway(beat * 0.5f, side, 0, isHigh));
            // A quarter second after the beat the hips are almost back in the middle and at their
            // lowest. With side 0.15 and dip 1, Place goes from 0.075 to about 0.011 sideways, and
            // from -0.022 to -0.072 in height.
            var dip = Sway(beat * 0.5f + 0.25f, side * 0.15f, 1, isHigh);
            // On the way from one height to the other the hands go around the shoulders.
            moments.Add(beat is 3 or 7 ? dip with { LeftHand = between, RightHand = between } : dip);
        }
        // Eight beats of half a second fill the 4 seconds. The last moment is the dip of beat 7 at
        // 3.75, where the hands are already on their way down to where beat 0 has them.
        return new("anim-0006-groove", 4, [.. moments]) { Blinks = [0.8f, 2.7f], Lag = 0.8f, Camera = _ => Shot.Full with { FocalLength = 80 } };
    }

    /// <param name="side">Which leg carries, 1 being the right one.</param>
    /// <param name="dip">How far down the knees go.</param>
    private static Moment Sway(float time, float side, float dip, bool isHigh)
    {
        // The heel of the free foot lifts.
        Foothold Foot(float free) => new Foothold(Aside: 0.055f, Ahead: 0.01f, Outwards: 12).OnToes(24 * free);
        // A lead of 1 brings the hand up to 1.21 and ahead to 0.33, and -1 down to 1.07 and back
        // to 0.21. The two hands get opposite leads, so they pump in turn.
        Reach Low(float lead) =>
            new(new(0.25f, 1.14f + 0.07f * lead, 0.27f + 0.06f * lead), new(0.7f, -0.8f, -0.6f),
                new(0.8f, 0.8f, 0.85f, 0.9f, 0.9f), Wrist: new(Bend: 6 * lead));
        // Here the lead moves the hand mostly outwards, from 0.28 at -1 to 0.40 at 1. As the hands
        // get opposite leads and outwards is mirrored, both arms swing to the same side together.
        Reach High(float lead) => new(new(0.34f + 0.06f * lead, 1.77f + 0.04f * lead, 0.1f), new(1, -0.25f, 0.05f), Grip.Easy, Wrist: new(Bend: -12 * lead));
        // Spine and chest tilt against the hips, which keeps the upper body over the feet while
        // the hips swing. MathF.Max lets just one heel lift: side 1 gives the left foot 24 degrees
        // and the right none, and a dip with side 0.15 only 3.6. Low hands lead opposite to the
        // carrying leg, high ones on its side.
        return new(time)
        {
            Place = new(0.075f * side, -0.022f - 0.05f * dip, 0), Hips = new(Raise: 8 * side, Twist: -9 * side),
            Spine = new(Bend: 2 + 2 * dip, Raise: -7 * side, Twist: 6 * side),
            Chest = new(Bend: -2 + 5 * dip, Raise: -4 * side, Twist: 9 * side),
            Head = new(Bend: -2 + 5 * dip, Raise: 6 * side, Twist: -4 * side), Shoulders = (isHigh ? 10 : -2) - 3 * dip,
            LeftFoot = Foot(MathF.Max(0, side)), RightFoot = Foot(MathF.Max(0, -side)),
            LeftHand = isHigh ? High(-side) : Low(side), RightHand = isHigh ? High(side) : Low(-side),
            Gaze = new(0.15f * side, 0), Smile = isHigh ? 1 : 0.7f, Grin = isHigh ? 0.8f : 0,
        };
    }

    /// <summary>Crouches, leaps with spread arms and legs, lands softly.</summary>
    public static Choreography StarJump()
    {
        // The feet leave the ground close together and land 4 cm wider each. Moments on the ground
        // before the leap use the first, those of the landing the second, so the feet don't slide
        // while they carry.
        var (leaving, landing) = (new Foothold(Aside: 0.03f, Outwards: 9), new Foothold(Aside: 0.07f, Outwards: 12));
        // Later moments are copies of this one, and what they don't set falls back to it, not to
        // the moment before. That is why feet, hands and smile are repeated wherever they should
        // last.
        var stand = new Moment(0) { Place = new(0, -0.012f, 0), LeftFoot = leaving, RightFoot = leaving, Smile = 0.6f };
        var back = new Reach(new(0.3f, 0.98f, -0.26f), new(0.5f, 0.2f, -1), Grip.Easy);
        Reach Swing(float aside, float up, float ahead) => new(new(aside, up, ahead), new(0.5f, -0.4f, -1), Grip.Easy);
        Reach Star(float open) => new(new(0.28f + 0.28f * open, 1.72f, 0.03f), new(0.4f, -0.4f, -0.5f), Grip.Open);
        // The hips sink to -0.2, rise to 0.075 on the toes, reach 0.36 in the air and sink to
        // -0.15 on landing. Height and feet belong together: OnFeet can't make a leg longer than
        // its bones, so the heels lift by 42 degrees before the hips go above standing height. At
        // 0.92 the feet have an Up of their own and are off the ground. The last moment is at
        // 1.75, which leaves 0.85 seconds of standing.
        return new("anim-0007-starJump", 2.6f, stand,
            stand with
            {
                Time = 0.45f,
                Place = new(0, -0.2f, -0.03f),
                Hips = new(Bend: 14),
                Spine = new(Bend: 10),
                Chest = new(Bend: 6),
                Head = new(Bend: -14),
                LeftHand = back,
                RightHand = back,
            },
            stand with
            {
                Time = 0.57f,
                Place = new(0, -0.06f, 0),
                Hips = new(Bend: 6),
                Spine = new(Bend: 4),
                Head = new(Bend: -8),
                LeftHand = Swing(0.3f, 1, 0.3f),
                RightHand = Swing(0.3f, 1, 0.3f),
                LeftFoot = leaving.OnToes(14),
                RightFoot = leaving.OnToes(14),
            },
            stand with
            {
                Time = 0.68f,
                Place = new(0, 0.075f, 0),
                Chest = new(Bend: -4),
                Head = new(Bend: -6),
                LeftHand = Swing(0.34f, 1.45f, 0.48f),
                RightHand = Swing(0.34f, 1.45f, 0.48f),
                LeftFoot = leaving.OnToes(42),
                RightFoot = leaving.OnToes(42),
            },
            stand with
            {
                Time = 0.92f,
                Place = new(0, 0.36f, 0),
                Spine = new(Bend: -5),
                Chest = new(Bend: -8),
                Head = new(Bend: -6),
                Shoulders = 8,
                LeftHand = Star(1),
                RightHand = Star(1),
                LeftFoot = new(Aside: 0.3f, Up: 0.42f, Outwards: 14, Down: 30),
                RightFoot = new(Aside: 0.3f, Up: 0.42f, Outwards: 14, Down: 30),
                Smile = 1,
                Grin = 1,
            },
            stand with
            {
                Time = 1.18f,
                Place = new(0, 0.04f, 0),
                LeftHand = Star(1),
                RightHand = Star(1),
                LeftFoot = landing.OnToes(32),
                RightFoot = landing.OnToes(32),
                Smile = 1,
            },
            stand with
            {
                Time = 1.34f,
                Place = new(0, -0.15f, -0.02f),
                Hips = new(Bend: 10),
                Spine = new(Bend: 8),
                Head = new(Bend: -6),
                LeftFoot = landing,
                RightFoot = landing,
                LeftHand = Swing(0.52f, 1.2f, 0.2f),
                RightHand = Swing(0.52f, 1.2f, 0.2f),
            },
            stand with { Time = 1.75f, Place = new(0, 0, 0), LeftFoot = new(Aside: 0.06f, Outwards: 11), RightFoot = new(Aside: 0.06f, Outwards: 11) })
        { Blinks = [0.3f, 1.9f], Lag = 0.5f, Camera = Follow };

        // Up with the leap, and back for the arms.
        static Shot Follow(float time)
        {
            // Goes from 0 at 0.2 seconds to 1 at 1.05 and back to 0 at 1.9. The even power makes
            // the negative half of the cosine count like the positive one, and being the fourth it
            // keeps the value close to 1 for long: at 0.625 it is 0.75 already, and at the top of
            // the leap, 0.92, about 0.997.
            var high = 1 - MathF.Pow(MathF.Cos(MathF.PI * Math.Clamp((time - 0.2f) / 1.7f, 0, 1)), 4);
            // At the height of the leap the focal length falls from 72 to 54, which widens the
            // view for the spread arms and legs, while camera and target rise by 0.15 and 0.17.
            return new(new(0, 0.95f + 0.15f * high, 3.6f), new(0, 0.95f + 0.17f * high, 0), 72 - 18 * high);
        }
    }

    /// <summary>One arm points to the sky and then to the floor, two beats each, the other hand on the hip. Then the other arm does.</summary>
    public static Choreography Disco()
    {
        var moments = new List<Moment>();
        for (var beat = 0; beat < 8; beat++)
        {
            // Beats 0 to 3 belong to the right arm and 4 to 7 to the left. Within four beats the
            // first two point up and the others down, and isLast marks the second beat of such a
            // pair.
            var (side, up, isLast) = (beat < 4 ? 1 : -1, beat / 2 % 2 == 0 ? 1f : -1, beat % 2 > 0);
            // The arm comes from the hip.
            moments.Add(Point(beat * 0.5f, side, beat is 0 or 4 ? 0.6f : up, 0));
            // Halfway to the next beat the arm holds its direction, or, on the last beat of a
            // pair, is nearly level to change it. Beat 1 gives up 0.1 with the full dip at 0.75
            // seconds; beat 3 gives side 0 at 1.75, where the arms change over.
            moments.Add(Point(beat * 0.5f + 0.25f, beat is 3 or 7 ? 0 : side, isLast ? 0.1f * up : up, isLast ? 1 : 0.5f));
        }
        return new("anim-0011-disco", 4, [.. moments]) { Blinks = [1.2f, 3.2f], Lag = 0.6f, Camera = _ => Shot.Full with { FocalLength = 76 } };
    }

    /// <param name="side">Whose arm it is, 1 being the right one, and 0 the change from one to the other.</param>
    /// <param name="up">From the floor, -1, to the sky, 1.</param>
    private static Moment Point(float time, float side, float up, float dip)
    {
        // Both ways start from the same level point, so the hand doesn't jump where up passes 0,
        // and it swings out in front of the body instead of cutting straight through. An up of 0.6
        // gives about (0.444, 1.584, 0.18). The lower end, 0.09 from the middle, brings the arm
        // across the body.
        var pointing = new Reach(up > 0 ? Vector3.Lerp(new(0.42f, 1.32f, 0.3f), new(0.46f, 1.76f, 0.1f), up)
            : Vector3.Lerp(new(0.42f, 1.32f, 0.3f), new(0.09f, 1.02f, 0.36f), -up),
            new(0.9f, -0.6f, -0.2f), new(0.8f, 0, 1, 1, 1));
        // Taken by both hands when side is 0, so that one can leave the hip while the other gets
        // there.
        var between = Reach.Down with { Hand = new(0.36f, 1.08f, 0.16f) };
        // The hips go to the side of the arm that points up.
        var lean = side * up;
        // With lean 1 the right leg carries and the left heel lifts by 18 degrees; with -1 it is
        // the other way round. At side 0 lean is 0 as well, so both feet are flat and the hips in
        // the middle.
        return new(time)
        {
            Place = new(0.055f * lean, -0.02f - 0.045f * dip, 0), Hips = new(Raise: 8 * lean, Twist: -7 * lean),
            Spine = new(Bend: 2 * dip, Raise: -6 * lean, Twist: 4 * lean), Chest = new(Bend: -2 + 3 * dip, Raise: -3 * lean, Twist: 6 * lean),
            Head = new(Bend: -4 * up, Raise: 3 * lean, Twist: 8 * lean), Shoulders = 1,
            LeftFoot = new Foothold(Aside: 0.06f, Outwards: 14).OnToes(18 * MathF.Max(0, lean)),
            RightFoot = new Foothold(Aside: 0.06f, Outwards: 14).OnToes(18 * MathF.Max(0, -lean)),
            LeftHand = side < 0 ? pointing : side > 0 ? Reach.AtHip : between,
            RightHand = side > 0 ? pointing : side < 0 ? Reach.AtHip : between, Smile = 1, Grin = 0.6f + 0.3f * up,
        };
    }

    /// <summary>Once around on the toes, and the arms open.</summary>
    public static Choreography Twirl()
    {
        // The seconds between which Around turns the body. The moments below have to fit: the
        // turning pose holds from 1.15 to 1.85, and the arms are open at 2.2, just after the end.
        const float Begin = 0.9f, End = 2.1f;
        var stand = new Moment(0)
        {
            Place = new(0.02f, -0.012f, 0), Hips = new(Raise: 3), Spine = new(Raise: -3), Head = new(Raise: 3), Smile = 0.8f,
            LeftFoot = new(Aside: 0.02f, Ahead: 0.05f, Outwards: 18), RightFoot = new(Outwards: 12),
        };
        Reach Round(float aside, float up, float ahead) => new(new(aside, up, ahead), new(1, -0.25f, -0.2f), Grip.Open);
        // The negative Aside brings both feet in under the body. The right one carries on its
        // toes, and the left is 8 cm up, so no planted foot has to slide during the turn. The
        // hands are close in front.
        var turning = stand with
        {
            Place = new(0.045f, 0.035f, 0.01f),
            Hips = new(Raise: 2),
            Spine = new(Bend: -2),
            Chest = new(Bend: -3),
            Head = new(Bend: -3),
            Shoulders = -6,
            RightFoot = new Foothold(Aside: -0.07f, Ahead: -0.04f, Outwards: 10).OnToes(34),
            LeftFoot = new(Aside: -0.07f, Up: 0.08f, Outwards: 12, Down: 28),
            LeftHand = Round(0.1f, 1.2f, 0.36f),
            RightHand = Round(0.1f, 1.22f, 0.36f),
            Smile = 1,
        };
        var open = stand with
        {
            Place = new(0.045f, -0.02f, -0.02f),
            Hips = new(Raise: 5, Twist: -10),
            Spine = new(Bend: -3, Raise: -5),
            Chest = new(Bend: -5, Raise: -5),
            Head = new(Bend: -4, Raise: 9),
            LeftFoot = new Foothold(Aside: 0.03f, Ahead: 0.16f, Outwards: 22).OnToes(14),
            LeftHand = Round(0.55f, 1.42f, 0.2f),
            RightHand = Round(0.33f, 1.8f, 0.1f),
            Smile = 1,
            Grin = 0.9f,
        };
        // The knees bend at 0.6, before the turn begins at 0.9. The two turning moments are equal
        // but for their time, so the pose stays still while Turn moves the body as a whole.
        return new("anim-0012-twirl", 4.4f, stand, stand with
        {
            Time = 0.6f,
            Place = new(0.03f, -0.065f, 0),
            Chest = new(Bend: 3, Twist: 14),
            Head = new(Bend: 3, Twist: -8),
            LeftHand = Round(0.42f, 1.12f, 0.22f),
            RightHand = Round(0.46f, 1.18f, 0.1f),
        }, turning with { Time = 1.15f }, turning with { Time = 1.85f },
            // The raised hand keeps away from the face.
            open with { Time = 2.2f, RightHand = Round(0.46f, 1.42f, 0.26f) }, open with { Time = 2.55f },
            open with { Time = 3.1f, Head = new(Bend: -5, Raise: 4) },
            stand with { Time = 3.55f, LeftHand = Round(0.44f, 1.1f, 0.16f), RightHand = Round(0.5f, 1.32f, 0.16f) }, stand with { Time = 4.1f })
        { Blinks = [0.5f, 3.6f], Lag = 0.7f, Turn = Around, Camera = _ => Shot.Full with { FocalLength = 78 } };

        static float Around(float time)
        {
            var share = Math.Clamp((time - Begin) / (End - Begin), 0, 1);
            // Eases in and out, as the slope of this curve is 0 at both ends. At 1.2 seconds share
            // is 0.25 and the angle -56.25; at 1.5 it is -180. From the end on it stays at -360,
            // which faces the same way as 0.
            return -360 * share * share * (3 - 2 * share);
        }
    }

    /// <summary>Plays a guitar that only the ears can see, two strokes a beat.</summary>
    public static Choreography Guitar()
    {
        var moments = new List<Moment>();
        for (var stroke = 0; stroke < 16; stroke++)
        {
            // The nod changes its sign after two strokes, so up and down take a second together.
            // The solo is the second half, from stroke 8 at 2 seconds.
            var (isDown, nod, solo) = (stroke % 2 == 0, stroke % 4 < 2 ? 1f : -1, stroke > 7 ? 1f : 0);
            // The right hand strums over 7 cm, at 1.18 on even strokes and 1.11 on odd ones, while
            // the left only shifts for the solo. Head and chest nod together: outside the solo the
            // head bends to 13 degrees and back to -3. In the solo the back leans 5 degrees
            // further and the grin grows from 0.4 to 0.9.
            moments.Add(new(stroke * 0.25f)
            {
                Place = new(-0.03f, -0.05f - 0.018f * nod, 0), Hips = new(Raise: -4, Twist: 14), Spine = new(Bend: -4 - 5 * solo, Raise: 4, Twist: -3),
                Chest = new(Bend: -2 + 4 * nod - 3 * solo, Twist: -5), Head = new(Bend: 5 + 8 * nod - 4 * solo, Raise: 6 * solo, Twist: -6), Shoulders = 0,
                LeftFoot = new(Aside: 0.09f, Ahead: 0.1f, Outwards: 18), RightFoot = new(Aside: 0.08f, Outwards: 20),
                LeftHand = new(new(0.44f, 1.26f + 0.05f * solo, 0.27f - 0.02f * solo), new(0.3f, -1, -0.1f),
                    new(0.5f, 0.55f, 0.6f, 0.6f, 0.65f), Roll: 40, Wrist: new(Bend: 12)),
                RightHand = new(new(0.06f, isDown ? 1.18f : 1.11f, 0.265f), new(1, 0, -0.4f), new(0.8f, 0.6f, 0.7f, 0.75f, 0.8f), Wrist: new(Bend: 10)),
                Smile = 0.9f, Grin = 0.4f + 0.5f * solo,
            });
        }
        return new("anim-0013-guitar", 4, [.. moments]) { Blinks = [1.1f, 2.6f], Lag = 0.6f };
    }
}
