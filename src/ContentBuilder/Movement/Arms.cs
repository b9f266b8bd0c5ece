using System.Numerics;
using Moxaris.ContentBuilder.Body;
using Moxaris.Engine.Maths;

namespace Moxaris.ContentBuilder.Movement;

/// <summary>How far the fingers are closed: 0 is straight, 1 a fist. They lie side by side unless they are spread, 0 to 1.</summary>
public readonly record struct Grip(float Thumb, float Index, float Middle, float Ring, float Little, float Spread = 0)
{
    public static readonly Grip Easy = new(0.1f, 0.2f, 0.27f, 0.33f, 0.4f, Spread: 0.3f), Open = new(0, 0.04f, 0.02f, 0.04f, 0.08f, Spread: 1),
        Peace = new(1, 0, 0, 1, 1, Spread: 1);
}

/// <summary>
/// Where a hand is: outwards, upwards and forwards, in metres, as if the chest stood upright. The elbow points to its side of the line
/// from shoulder to hand. Roll turns the forearm, and wrist the hand, in degrees. OnHips, 0 to 1, is how far the place moves with the hips
/// and not with the chest. Rests, 0 to 1, is how far the hand also turns with them, whatever its forearm does.
/// </summary>
public readonly record struct Reach(Vector3 Hand, Vector3 Elbow, Grip Grip, float Roll = 0, Pose.Turn Wrist = default, float OnHips = 0, float Rests = 0)
{
    /// <summary>The arm hangs.</summary>
    public static readonly Reach Down = new(new(0.286f, 0.905f, 0.065f), new(0.4f, 0, -1), Grip.Easy);

    /// <summary>The hand lies along the hip with its fingers ahead, the elbow aside. There is just room below it for the thickest jacket.</summary>
    public static readonly Reach AtHip = new(new(0.216f, 1.067f, 0.021f), new(1, -0.1f, -0.69f),
        new(-0.08f, 0.23f, 0.26f, 0.28f, 0.3f), Roll: -15, Wrist: new(Raise: 35, Bend: -14), OnHips: 1, Rests: 1);
}

/// <summary>Bends the arms so that the hands are where they should be.</summary>
public static class Arms
{
    public static Pose Reaching(this Pose pose, Reach left, Reach right)
    {
        var turns = new Dictionary<string, Pose.Turn>(pose.Turns);
        var bones = left.OnHips + right.OnHips + left.Rests + right.Rests > 0 ? pose.ToBones() : [];
        Stretch("Left", left, -1);
        Stretch("Right", right, 1);
        var reaching = pose with { Turns = turns };
        Rest("Left", left, -1);
        Rest("Right", right, 1);
        return reaching;

        // The hand lies on the hip as it does on that of somebody who stands upright.
        void Rest(string name, Reach reach, int side)
        {
            if (reach.Rests <= 0) return;
            var (hand, free) = (Skeleton.Index(name + "Hand"), reach with { OnHips = 0, Rests = 0 });
            Matrix4x4.Invert(reaching.ToBones()[Skeleton.Index(name + "LowerArm")], out var fromArm);
            Matrix4x4.Decompose(Pose.Relaxed.Reaching(free, free).ToBones()[hand] * bones[Skeleton.Index("Hips")] * fromArm, out _, out var lying, out _);
            turns[name + "Hand"] = TurnOf(Quaternion.Slerp(reaching.RotationOf(Skeleton.Bones[hand]), lying, reach.Rests), side);
        }

        void Stretch(string name, Reach reach, int side)
        {
            Vector3 At(string bone) => Skeleton.Joint(name + bone);
            var mirror = new Vector3(side, 1, 1);
            var shoulder = pose.RotationOf(Skeleton.Bones[Skeleton.Index(name + "Shoulder")]);
            var start = At("Shoulder") + Vector3.Transform(At("UpperArm") + Skeleton.ShiftOf(name + "UpperArm") - At("Shoulder"), shoulder);
            var (upper, lower) = ((At("LowerArm") - At("UpperArm")).Length(), (At("Hand") - At("LowerArm")).Length());
            var hand = reach.Hand * mirror;
            if (reach.OnHips > 0 && Matrix4x4.Invert(bones[Skeleton.Index("Chest")], out var fromChest))
                hand = Vector3.Lerp(hand, Vector3.Transform(hand, bones[Skeleton.Index("Hips")] * fromChest), reach.OnHips);
            var way = hand - start;
            var distance = Math.Clamp(way.Length(), 0.12f, (upper + lower) * 0.997f);
            way = way.Normalized();
            var aside = reach.Elbow * mirror;
            aside = (aside - way * Vector3.Dot(aside, way)).Normalized();

            var angle = MathF.Acos(Math.Clamp((distance * distance + upper * upper - lower * lower) / (2 * distance * upper), -1, 1));
            var bend = MathF.Acos(Math.Clamp((distance * distance - upper * upper - lower * lower) / (2 * upper * lower), -1, 1));
            var (sin, cos) = MathF.SinCos(angle);
            // Along the arm, and to where the elbow bends.
            var (along, inwards) = ((way * cos + aside * sin) * side, way * sin - aside * cos);
            var across = Vector3.Cross(inwards, along);
            var turn = Quaternion.Inverse(shoulder) * Quaternion.CreateFromRotationMatrix(new(
                along.X, along.Y, along.Z, 0, across.X, across.Y, across.Z, 0, inwards.X, inwards.Y, inwards.Z, 0, 0, 0, 0, 1));
            turns[name + "UpperArm"] = TurnOf(turn, side);
            turns[name + "LowerArm"] = new(Bend: bend / VectorMath.DegreesToRadians, Twist: reach.Roll);
            turns[name + "Hand"] = reach.Wrist;
            var grip = reach.Grip;
            foreach (var (finger, closed, together) in (ReadOnlySpan<(string, float, float)>)[
                ("Index", grip.Index, -7), ("Middle", grip.Middle, 0), ("Ring", grip.Ring, 5), ("Little", grip.Little, 11),
            ])
                (turns[$"{name}{finger}1"], turns[$"{name}{finger}2"], turns[$"{name}{finger}3"]) =
                    (new(Bend: 4 + 76 * closed, Raise: together * (1 - grip.Spread) * (1 - closed)),
                        new(Bend: 5 + 95 * closed), new(Bend: 3 + 60 * closed));
            (turns[name + "Thumb1"], turns[name + "Thumb2"], turns[name + "Thumb3"]) =
                (new(Bend: -14 - 26 * grip.Thumb, Raise: -4 - 26 * grip.Thumb), new(Bend: -5 - 40 * grip.Thumb), new(Bend: -3 - 50 * grip.Thumb));
        }
    }

    private static Pose.Turn TurnOf(Quaternion turn, int side)
    {
        var degrees = turn.ToEuler();
        return new(Bend: -degrees.Y * side, Raise: degrees.Z * side, Twist: degrees.X);
    }
}
