namespace Moxaris.ContentBuilder.Movement;

/// <summary>Movements to music, two beats a second, and leaps.</summary>
internal static class Dances
{
    /// <summary>Four beats with the arms low, four with them high; the hips go from side to side and down between the beats.</summary>
    public static Choreography Groove()
    {
        var moments = new List<Moment>();
        var between = new Reach(new(0.42f, 1.46f, 0.32f), new(1, -0.5f, -0.3f), Grip.Easy);
        for (var beat = 0; beat < 8; beat++)
        {
            var (side, isHigh) = (beat % 2 == 0 ? 1f : -1f, beat > 3);
            moments.Add(Sway(beat * 0.5f, side, 0, isHigh));
            var dip = Sway(beat * 0.5f + 0.25f, side * 0.15f, 1, isHigh);
            // On the way from one height to the other the hands go around the shoulders.
            moments.Add(beat is 3 or 7 ? dip with { LeftHand = between, RightHand = between } : dip);
        }
        return new("anim-0006-groove", 4, [.. moments]) { Blinks = [0.8f, 2.7f], Lag = 0.8f, Camera = _ => Shot.Full with { FocalLength = 80 } };
    }

    /// <param name="side">Which leg carries, 1 being the right one.</param>
    /// <param name="dip">How far down the knees go.</param>
    private static Moment Sway(float time, float side, float dip, bool isHigh)
    {
        // The heel of the free foot lifts.
        Foothold Foot(float free) => new Foothold(Aside: 0.055f, Ahead: 0.01f, Outwards: 12).OnToes(24 * free);
        Reach Low(float lead) =>
            new(new(0.25f, 1.14f + 0.07f * lead, 0.27f + 0.06f * lead), new(0.7f, -0.8f, -0.6f),
                new(0.8f, 0.8f, 0.85f, 0.9f, 0.9f), Wrist: new(Bend: 6 * lead));
        Reach High(float lead) => new(new(0.34f + 0.06f * lead, 1.77f + 0.04f * lead, 0.1f), new(1, -0.25f, 0.05f), Grip.Easy, Wrist: new(Bend: -12 * lead));
        return new(time)
        {
            Place = new(0.075f * side, -0.022f - 0.05f * dip, 0), Hips = new(Raise: 8 * side, Twist: -9 * side),
            Spine = new(Bend: 2 + 2 * dip, Raise: -7 * side, Twist: 6 * side),
            Chest = new(Bend: -2 + 5 * dip, Raise: -4 * side, Twist: 9 * side),
            Head = new(Bend: -2 + 5 * dip, Raise: 6 * side, Twist: -4 * side), Shoulders = (isHigh ? 10 : -2) - 3 * dip,
            LeftFoot = Foot(MathF.Max(0, side)), RightFoot = Foot(MathF.Max(0, -side)),
            LeftHand = isHigh ? High(-side) : Low(side), RightHand = isHigh ? High(side) : Low(-side), Gaze = new(0.15f * side, 0), Smile = isHigh ? 1 : 0.7f,
        };
    }

    /// <summary>Crouches, leaps with spread arms and legs, lands softly.</summary>
    public static Choreography StarJump()
    {
        var (leaving, landing) = (new Foothold(Aside: 0.03f, Outwards: 9), new Foothold(Aside: 0.07f, Outwards: 12));
        var stand = new Moment(0) { Place = new(0, -0.012f, 0), LeftFoot = leaving, RightFoot = leaving, Smile = 0.6f };
        var back = new Reach(new(0.3f, 0.98f, -0.26f), new(0.5f, 0.2f, -1), Grip.Easy);
        Reach Swing(float aside, float up, float ahead) => new(new(aside, up, ahead), new(0.5f, -0.4f, -1), Grip.Easy);
        Reach Star(float open) => new(new(0.28f + 0.28f * open, 1.72f, 0.03f), new(0.4f, -0.4f, -0.5f), Grip.Open);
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
            var high = 1 - MathF.Pow(MathF.Cos(MathF.PI * Math.Clamp((time - 0.2f) / 1.7f, 0, 1)), 4);
            return new(new(0, 0.95f + 0.15f * high, 3.6f), new(0, 0.95f + 0.17f * high, 0), 85 - 31 * high);
        }
    }
}
