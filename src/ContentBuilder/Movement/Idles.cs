/*
 * Builds the waiting animations and the controller that plays them. For each manner to stand there
 * are three variations, made from the manner's own ease, and a state that loops between them: a
 * trigger fades from the standing state into a variation, which returns to that same state shortly
 * before its clip ends. A number parameter moves between the manners. The variations come in a
 * fixed order, since triggers find them by place and not by name.
 */
using Moxaris.Characters;
using Moxaris.Engine.Animation;

namespace Moxaris.ContentBuilder.Movement;

/// <summary>How people stand while they wait, and the little things that they do now and then. All of them begin and end at ease, on the same feet.</summary>
internal static class Idles
{
    /// <summary>
    /// In seconds. A variation has to be at ease again by FadeOut before its end, as from there on
    /// it is blended with the standing clip.
    /// </summary>
    internal const float FadeIn = 0.35f, FadeOut = 0.45f;

    /// <summary>For each manner to stand, in the order of <see cref="Manner.All"/>.</summary>
    public static Choreography[][] Variations { get; } = [.. Manner.All.Select(VariationsOf)];

    /// <summary>Whoever has another manner than the first goes on to it at once.</summary>
    public static AnimatorController Controller { get; } = MakeController();

    /// <summary>
    /// Reads Variations, so that property has to stay above Controller: static initializers run in
    /// the order in which they are written, and otherwise it would still be null here.
    /// </summary>
    private static AnimatorController MakeController()
    {
        var controller = new AnimatorController { Name = "unified-idle" };
        controller.Parameters.Add(new(Manners.Parameter, ParameterKind.Float));
        // The names of the first manner's variations serve as triggers for all manners. Whoever
        // sets one needn't know how somebody stands.
        string[] triggers = [.. Variations[0].Select(variation => variation.Name)];
        foreach (var trigger in triggers) controller.Parameters.Add(new(trigger, ParameterKind.Trigger));
        // The states of all manners exist before the loops, as each gets a transition to all
        // others. The loops go over this array because the controller gains further states on the
        // way.
        AnimatorState[] states = [.. Manner.All.Select((manner, i) => controller.AddState(i == 0 ? "Idle" : manner.Name, manner.ToClip()))];
        foreach (var (i, state) in states.Index())
        {
            // Added to the standing states only, a new one for each; the states of the variations
            // get none.
            state.Behaviours.Add(new CycleIdleBehavior());
            // The parameter holds the place of a manner in Manner.All. Half a unit to either side
            // makes a range for each: place 2 is entered between 1.5 and 2.5. From the first state
            // the change takes no time, so nobody is seen shifting out of a stance that isn't
            // theirs; from the others it fades.
            foreach (var (other, target) in states.Index())
                if (other != i)
                    state.Transitions.Add(new(target.Name)
                    {
                        Parameter = Manners.Parameter,
                        Above = other - 0.5f,
                        Below = other + 0.5f,
                        Duration = i == 0 ? 0 : FadeIn,
                    });
            // Pairs by place: the second trigger starts Stretch in a manner with free hands and
            // DeepBreath in one without. Zip stops at the shorter list, so a variation added to
            // one branch of VariationsOf alone would be left out or leave a trigger without
            // effect.
            foreach (var (trigger, variation) in triggers.Zip(Variations[i]))
            {
                var clip = variation.ToClip();
                state.Transitions.Add(new(clip.Name) { Trigger = trigger, Duration = FadeIn });
                // ExitTime is a share of the clip. One of 4.4 seconds leaves at about 0.898, which
                // is 3.95 seconds, and the fade ends together with the clip. This is the state's
                // only transition here, so another manner has to wait until the variation is over.
                controller.AddState(clip.Name, clip).Transitions.Add(new(state.Name) { ExitTime = 1 - FadeOut / clip.Length, Duration = FadeOut });
            }
        }
        return controller;
    }

    /// <summary>
    /// Both branches give three variations in the order of the triggers. Those for hands that hold
    /// something leave these hands where they are.
    /// </summary>
    private static Choreography[] VariationsOf(Manner manner)
    {
        // What follows "idle" in the manner's name, so a name has to begin with it. The ending
        // tells the clips of different manners apart, which matters because they name the states
        // that transitions look for.
        var ending = manner.Name["idle".Length..];
        return manner.HasFreeHands
            ? [OverTheShoulder(manner, "unified-idle-alt-1" + ending), Stretch(manner, "unified-idle-alt-2" + ending),
                Nails(manner, "unified-idle-alt-3" + ending)]
            : [OverTheShoulder(manner, "unified-idle-alt-1" + ending), DeepBreath(manner, "unified-idle-alt-2" + ending),
                OtherLeg(manner, "unified-idle-alt-3" + ending)];
    }

    /// <summary>Turns aside, and smiles back over the shoulder.</summary>
    private static Choreography OverTheShoulder(Manner manner, string name)
    {
        var ease = manner.Ease;
        // A hand that holds on to something doesn't let the back turn far.
        var twist = manner.HasFreeHands ? 14 : 4;
        // The head turns against the body, by more the further the back turns. With free hands
        // hips, spine and chest add up to 45 degrees and the head goes back by 42; otherwise it is
        // 25 and 32. So the face stays turned to about the front in both cases.
        var turned = ease with
        {
            Place = new(0.035f, -0.014f, -0.01f),
            Hips = new(Raise: 5, Twist: 17),
            Spine = new(Raise: -4, Twist: twist),
            Chest = new(Bend: -3, Raise: -3, Twist: twist),
            Head = new(Bend: 2, Raise: 7, Twist: -28 - twist),
            LeftHand = manner.HasFreeHands ? ease.LeftHand with { Hand = new(0.32f, 0.92f, 0.02f) } : ease.LeftHand,
            Shoulders = -7,
            Smile = 1,
        };
        // The hips first twist 8 degrees the other way, and on the way back go past ease to -6
        // before they settle. The copy of ease.Place changes the height alone and keeps where the
        // manner has its weight. Ease is reached at 3.95, just when the fade out begins.
        return new(name, 4.4f, ease,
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
            turned with { Time = 2.6f, Head = new(Bend: 0, Raise: 10, Twist: -25 - twist), Shoulders = -4, Chest = new(Bend: -4, Raise: -4, Twist: twist + 1) },
            ease with
            {
                Time = 3.45f,
                Place = ease.Place with { Y = -0.016f },
                Hips = ease.Hips with { Twist = -6 },
                Head = new(Bend: 3, Raise: 2, Twist: 4),
                Smile = 0.35f,
            },
            ease with { Time = 3.95f })
        { Blinks = [0.5f, 3.1f], Manner = manner };
    }

    /// <summary>Rolls the shoulders, then smooths down what is worn.</summary>
    private static Choreography Stretch(Manner manner, string name)
    {
        var ease = manner.Ease;
        // Whoever bends has the hips closer to the hands.
        var away = ease.LeftHand with { Hand = new(0.315f, 0.93f, 0.03f) };
        // Both hands use this reach, with the elbows pointing back. The second call lowers the
        // hands by 3 cm and takes them 6 cm further back, which opens the chest.
        Reach Aside(float up, float back) => ease.LeftHand with { Hand = new(0.33f, 0.95f + up, -0.02f - back), Elbow = new(0.6f, 0.1f, -1) };
        // Hands on the front of the body. Going from 0.12 to 0 between 2.4 and 3 seconds slides
        // them 12 cm down.
        Reach Front(float up) => new(new(0.2f, 0.95f + up, 0.2f), new(1, 0.1f, -0.5f), Grip.Easy);
        // On their way back the hands go around the thighs.
        var around = ease.LeftHand with { Hand = new(0.3f, 0.945f, 0.14f) };
        // The shoulders go from -13 to 9 and then to -2, while chest and head bend forwards and
        // then back; together this makes the roll. During the smoothing head and gaze follow the
        // hands down.
        return new(name, 4.8f, ease,
            ease with
            {
                Time = 0.45f,
                Place = new(0.015f, -0.02f, 0),
                Chest = new(Bend: 5),
                Spine = new(Bend: 3),
                Head = new(Bend: 7),
                Shoulders = -13,
                Gaze = new(0, -0.3f),
                LeftHand = away,
                RightHand = away,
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
            ease with { Time = 3.4f, Head = new(Bend: 6, Raise: 1), Gaze = new(0, -0.2f), LeftHand = around, RightHand = around },
            ease with { Time = 3.8f, Place = ease.Place with { Y = -0.014f }, Head = new(Bend: -1, Raise: 3), Smile = 0.6f },
            ease with { Time = 4.3f })
        { Blinks = [0.9f, 3.3f], Manner = manner };
    }

    /// <summary>Bounces on the knees, has a look at the nails, and likes them.</summary>
    private static Choreography Nails(Manner manner, string name)
    {
        var ease = manner.Ease;
        // Head, gaze and hand belong together: the head bends and twists towards the raised right
        // hand, and the gaze goes the same way. If the hand moves, the other two have to follow.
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
        // The knees come forward, and whatever hangs on them.
        var aside = ease.LeftHand with { Hand = new(0.31f, 0.94f, 0.05f) };
        // Sets both hands, so the copies at 0.25, 0.5 and 0.75 keep them clear of the knees.
        var down = ease with { Place = new(0.01f, -0.04f, 0), Chest = new(Bend: 3), Head = new(Bend: 4), LeftHand = aside, RightHand = aside };
        // Two bounces: the hips are at -0.04, almost up at -0.004, and at -0.04 again, a quarter
        // second apart. The one in the middle clears the bend of the chest that it would otherwise
        // take from down. At 2.4 the fingers open and the wrist turns, while the hand stays in its
        // place.
        return new(name, 4.6f, ease,
            down with { Time = 0.25f, Smile = 0.3f },
            down with { Time = 0.5f, Place = new(0.02f, -0.004f, 0), Chest = default, Head = new(Bend: -2, Raise: 4), Shoulders = -6, Smile = 0.5f },
            down with { Time = 0.75f, Place = new(0.03f, -0.04f, 0), Smile = 0.5f },
            look with { Time = 1.4f }, look with
            {
                Time = 2.4f,
                Head = new(Bend: 11, Raise: 4, Twist: 12),
                RightHand = look.RightHand with { Wrist = new(Bend: -6, Raise: 24), Grip = Grip.Open },
            },
            ease with { Time = 3.1f, Head = new(Bend: -2, Raise: 6, Twist: 2), Smile = 1 },
            ease with { Time = 4.1f, Smile = 0.2f })
        { Blinks = [1.05f, 2.75f], Manner = manner };
    }

    /// <summary>Breathes in with a look at the sky, and out again. The hands stay.</summary>
    private static Choreography DeepBreath(Manner manner, string name)
    {
        var ease = manner.Ease;
        // Changes just the bend of spine and chest and the height of the hips. Tilt and twist stay
        // those of the manner, because the hands hold on to something and the body shouldn't move
        // away from them.
        var up = ease with
        {
            Place = ease.Place with { Y = -0.005f },
            Spine = ease.Spine with { Bend = -3 },
            Chest = ease.Chest with { Bend = -6 },
            Head = new(Bend: -6, Raise: 5, Twist: -6),
            Shoulders = -9,
            Gaze = new(-0.1f, 0.5f),
        };
        // A small sink at 0.4 prepares the breath. The chest then goes from 3 to -6 degrees and
        // out to 4, and the hips rise and fall along by about 1.5 cm.
        return new(name, 4.6f, ease,
            ease with { Time = 0.4f, Place = ease.Place with { Y = -0.018f }, Chest = ease.Chest with { Bend = 3 }, Head = ease.Head with { Bend = 5 } },
            up with { Time = 1.3f }, up with { Time = 2.1f, Head = new(Bend: -4, Raise: 1, Twist: 10), Gaze = new(0.2f, 0.4f) },
            ease with
            {
                Time = 2.9f,
                Place = ease.Place with { Y = -0.02f },
                Spine = ease.Spine with { Bend = 3 },
                Chest = ease.Chest with { Bend = 4 },
                Head = ease.Head with { Bend = 7 },
                Shoulders = -14,
                Smile = 1,
            },
            ease with { Time = 4.1f })
        { Blinks = [0.5f, 2.6f], Manner = manner };
    }

    /// <summary>Has the other leg carry for a while, and the head on that side. The hands stay.</summary>
    private static Choreography OtherLeg(Manner manner, string name)
    {
        var ease = manner.Ease;
        // Passed both ways, at 0.5 and 3.6. The hips are level and lower than in either stance, so
        // the knees give while the weight goes from one leg to the other.
        var middle = ease with { Place = new(0.004f, -0.024f, 0), Hips = default, Spine = new(Bend: 2), Chest = new(Bend: 1), Head = new(Bend: 4) };
        var other = ease with
        {
            Place = new(-0.030f, -0.014f, 0),
            Hips = new(Raise: -4.5f, Twist: 4),
            Spine = new(Bend: 1, Raise: 4),
            Chest = new(Raise: 3),
            Head = new(Bend: 1, Raise: -7, Twist: -7),
            Smile = 1,
        };
        // The other leg carries from 1.05 to 3 seconds, and only the head moves in that time,
        // turning from -7 to 6 degrees.
        return new(name, 5.2f, ease, middle with { Time = 0.5f }, other with { Time = 1.05f },
            other with { Time = 3, Head = new(Bend: -1, Raise: -4, Twist: 6) }, middle with { Time = 3.6f }, ease with { Time = 4.3f })
        { Blinks = [0.6f, 3.4f], Manner = manner };
    }
}
