using System.Numerics;
using Moxaris.ContentBuilder.Body;
using Moxaris.Engine.Maths;

namespace Moxaris.ContentBuilder.Movement;

/// <summary>
/// Where a foot is, in metres from its place at rest: outwards, upwards and forwards; in degrees how far it points outwards and down,
/// and how far the toes alone are bent up.
/// </summary>
public readonly record struct Foothold(float Aside = 0, float Up = 0, float Ahead = 0, float Outwards = 0, float Down = 0, float Toes = 0)
{
    private static readonly Vector3 ball = Skeleton.Joint("RightToes") - Skeleton.Joint("RightFoot");

    /// <summary>Lifts the heel. The ball of the foot stays in its place, and the toes flat on the ground.</summary>
    public Foothold OnToes(float degrees)
    {
        var lift = ball - Vector3.Transform(ball, Rotation.FromEuler(degrees, 0, 0));
        var (sin, cos) = MathF.SinCos(Outwards * VectorMath.DegreesToRadians);
        return this with { Aside = Aside + lift.Z * sin, Up = Up + lift.Y, Ahead = Ahead + lift.Z * cos, Down = degrees, Toes = degrees };
    }
}

/// <summary>Bends the legs so that the feet are where they should be, wherever the hips go.</summary>
public static class Footing
{
    public static Pose OnFeet(this Pose pose, Foothold left, Foothold right)
    {
        var turns = new Dictionary<string, Pose.Turn>(pose.Turns);
        var hips = pose.RotationOf(Skeleton.Bones[Skeleton.Index("Hips")]);
        Plant("Left", left, -1);
        Plant("Right", right, 1);
        return pose with { Turns = turns };

        void Plant(string name, Foothold foot, int side)
        {
            Vector3 At(string bone) => Skeleton.Joint(name + bone);
            var (thigh, shin) = (At("LowerLeg") - At("UpperLeg"), At("Foot") - At("LowerLeg"));
            var top = Skeleton.Joint("Hips") + pose.Hips + Vector3.Transform(At("UpperLeg") - Skeleton.Joint("Hips"), hips);
            // the knee looks to where the toes point, less so
            var twist = foot.Outwards * 0.6f;
            var way = At("Foot") + new Vector3(foot.Aside * side, foot.Up, foot.Ahead) - top;
            way = Vector3.Transform(way, Quaternion.Inverse(hips * Rotation.FromEuler(0, twist * side, 0)));

            var reach = Math.Min(way.Length(), thigh.Length() + shin.Length() - 0.0005f);
            float Opening(float distance) => MathF.Acos(Math.Clamp(
                (distance * distance - thigh.LengthSquared() - shin.LengthSquared()) / (2 * thigh.Length() * shin.Length()), -1, 1));
            var knee = Degrees(Opening(reach) - Opening((thigh + shin).Length()));
            var leg = thigh + Vector3.Transform(shin, Rotation.FromEuler(knee, 0, 0));
            // first to the side, then forwards
            var raise = MathF.Atan2(-leg.Y, leg.X) - MathF.Acos(Math.Clamp(way.X / new Vector2(leg.X, leg.Y).Length(), -1, 1));
            leg = Vector3.Transform(leg, Rotation.FromEuler(0, 0, Degrees(raise)));
            var swing = MathF.IEEERemainder(MathF.Atan2(way.Z, way.Y) - MathF.Atan2(leg.Z, leg.Y), MathF.Tau);

            turns[name + "UpperLeg"] = new(Bend: -Degrees(swing), Raise: Degrees(raise) * side, Twist: twist);
            turns[name + "LowerLeg"] = new(Bend: knee);
            var above = hips * Rotation.FromEuler(Degrees(swing), twist * side, Degrees(raise)) * Rotation.FromEuler(knee, 0, 0);
            var sole = (Quaternion.Inverse(above) * Rotation.FromEuler(foot.Down, foot.Outwards * side, 0)).ToEuler();
            turns[name + "Foot"] = new(Bend: -Small(sole.X), Raise: Small(sole.Z) * side, Twist: Small(sole.Y) * side);
            if (foot.Toes != 0) turns[name + "Toes"] = new(Bend: foot.Toes);
        }
    }

    private static float Degrees(float radians) => radians / VectorMath.DegreesToRadians;

    /// <summary>The same angle between -180 and 180.</summary>
    private static float Small(float degrees) => MathF.IEEERemainder(degrees, 360);
}
