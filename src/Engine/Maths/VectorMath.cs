/*
 * Adds vector helpers and damping in VectorMath, and builds, reads and compares quaternions in
 * Rotation. The two lean on each other: Slerp turns its direction through Rotation.FromTo, while
 * Rotation cleans its input with Normalized. Directions too short to use give a zero vector or the
 * identity instead of a division by almost zero. Nothing is kept between calls, so the velocity of
 * SmoothDamp lives with the caller, who passes the same variable at each step.
 */
using System.Numerics;

namespace Moxaris.Engine.Maths;

/// <summary>What System.Numerics lacks. Space is left-handed: x right, y up, z forward; angles in degrees.</summary>
public static class VectorMath
{
    public const float DegreesToRadians = MathF.PI / 180;

    public static Vector2 Xy(this Vector3 v) => new(v.X, v.Y);

    /// <summary>0 is x, 1 is y. Unlike the vector's own index it is compiled ahead.</summary>
    public static float Along(this Vector2 v, int axis) => axis == 0 ? v.X : v.Y;

    public static Vector2 WithAlong(this Vector2 v, int axis, float value) => axis == 0 ? v with { X = value } : v with { Y = value };

    public static Vector3 WithZ(this Vector2 v, float z = 0) => new(v, z);

    /// <summary>Length 1, or zero for a vector of length 1e-5 or less.</summary>
    public static Vector3 Normalized(this Vector3 v)
    {
        var length = v.Length();
        return length > 1e-5f ? v / length : Vector3.Zero;
    }

    public static Vector2 Normalized(this Vector2 v)
    {
        var length = v.Length();
        return length > 1e-5f ? v / length : Vector2.Zero;
    }

    /// <summary>
    /// Squared distance saves the root: 1e-10 stands for a distance of 1e-5, the length up to which
    /// Normalized gives zero.
    /// </summary>
    public static bool IsNear(this Vector3 a, Vector3 b) => Vector3.DistanceSquared(a, b) < 1e-10f;

    /// <summary>Turns the direction by angle and interpolates the length.</summary>
    public static Vector3 Slerp(Vector3 from, Vector3 to, float t)
    {
        t = Math.Clamp(t, 0, 1);
        var (fromLength, toLength) = (from.Length(), to.Length());
        // A vector this short has no direction to turn, and the division by fromLength below would
        // blow up, so the two are mixed in a straight line.
        if (fromLength < 1e-5f || toLength < 1e-5f) return Vector3.Lerp(from, to, t);
        // Direction and length run apart. From (2, 0, 0) to (0, 4, 0) with t = 0.5 the turn is 45
        // degrees and the length 3, which gives about (2.12, 2.12, 0).
        var turn = Quaternion.Slerp(Quaternion.Identity, Rotation.FromTo(from, to), t);
        return Vector3.Transform(from / fromLength, turn) * (fromLength + (toLength - fromLength) * t);
    }

    /// <summary>One step of a critically damped spring towards the target; it never overshoots.</summary>
    public static float SmoothDamp(float position, float target, ref float velocity, float smoothTime, float dt)
    {
        smoothTime = Math.Max(0.0001f, smoothTime);
        if (dt <= 0) return position;
        var omega = 2 / smoothTime;
        var x = omega * dt;
        // Stands in for exp(-x) without its cost: x = 1 gives 1 / 2.715 = 0.368, as the
        // exponential does.
        var decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
        var change = position - target;
        var step = (velocity + omega * change) * dt;
        velocity = (velocity - omega * step) * decay;
        var result = target + (change + step) * decay;
        // Both sides true means the step from below went past the target: from 0 towards 10 a
        // result of 10.2 becomes 10, and the speed is dropped so that it can't carry on.
        if (target - position > 0 == result > target)
        {
            result = target;
            velocity = 0;
        }
        return result;
    }

    /// <inheritdoc cref="SmoothDamp(float, float, ref float, float, float)"/>
    public static Vector3 SmoothDamp(Vector3 position, Vector3 target, ref Vector3 velocity, float smoothTime, float dt) => new(
        SmoothDamp(position.X, target.X, ref velocity.X, smoothTime, dt),
        SmoothDamp(position.Y, target.Y, ref velocity.Y, smoothTime, dt),
        SmoothDamp(position.Z, target.Z, ref velocity.Z, smoothTime, dt));
}

public static class Rotation
{
    /// <summary>Degrees, applied around z, then x, then y.</summary>
    public static Quaternion FromEuler(Vector3 degrees)
    {
        var half = degrees * (VectorMath.DegreesToRadians / 2);
        var x = new Quaternion(MathF.Sin(half.X), 0, 0, MathF.Cos(half.X));
        var y = new Quaternion(0, MathF.Sin(half.Y), 0, MathF.Cos(half.Y));
        var z = new Quaternion(0, 0, MathF.Sin(half.Z), MathF.Cos(half.Z));
        // The rightmost factor acts first. ToEuler takes angles apart in this order, so the two
        // must change together.
        return y * x * z;
    }

    public static Quaternion FromEuler(float x, float y, float z) => FromEuler(new Vector3(x, y, z));

    /// <summary>Degrees from 0 up to 360.</summary>
    public static Vector3 ToEuler(this Quaternion q)
    {
        q = Quaternion.Normalize(q);
        var sinX = 2 * (q.W * q.X - q.Y * q.Z);
        Vector3 radians;
        // With x at 90 degrees up or down, y and z turn around the same line and can't be told
        // apart. The whole turn goes to y, and z becomes 0.
        if (MathF.Abs(sinX) > 0.99999f)
        {
            radians = new(MathF.CopySign(MathF.PI / 2, sinX), 2 * MathF.Atan2(q.Y, q.W), 0);
        }
        else
        {
            // Asin reaches only from -90 to 90, so angles may come back as another triple for the
            // same rotation: (120, 0, 0) returns as about (60, 180, 180).
            radians = new(MathF.Asin(sinX),
                MathF.Atan2(2 * (q.W * q.Y + q.X * q.Z), 1 - 2 * (q.X * q.X + q.Y * q.Y)),
                MathF.Atan2(2 * (q.W * q.Z + q.X * q.Y), 1 - 2 * (q.X * q.X + q.Z * q.Z)));
        }
        return new(Turn(radians.X), Turn(radians.Y), Turn(radians.Z));

        static float Turn(float angle)
        {
            var degrees = angle / VectorMath.DegreesToRadians % 360;
            if (degrees < 0) degrees += 360;
            // A tiny negative angle plus 360 rounds to 360 itself, which must read as 0.
            return degrees >= 360 ? 0 : degrees;
        }
    }

    public static Quaternion Look(Vector3 forward, Vector3 up)
    {
        forward = forward.Normalized();
        if (forward == Vector3.Zero) return Quaternion.Identity;
        var right = Vector3.Cross(up, forward).Normalized();
        // Up is zero or parallel to forward and gives no sideways axis.
        if (right == Vector3.Zero) return FromTo(Vector3.UnitZ, forward);
        up = Vector3.Cross(forward, right);
        return Quaternion.Normalize(Quaternion.CreateFromRotationMatrix(new Matrix4x4(
            right.X, right.Y, right.Z, 0, up.X, up.Y, up.Z, 0, forward.X, forward.Y, forward.Z, 0, 0, 0, 0, 1)));
    }

    public static Quaternion Look(Vector3 forward) => Look(forward, Vector3.UnitY);

    /// <summary>The shortest turn that brings one direction to the other.</summary>
    public static Quaternion FromTo(Vector3 from, Vector3 to)
    {
        (from, to) = (from.Normalized(), to.Normalized());
        var dot = Vector3.Dot(from, to);
        // For opposite directions the cross product and 1 + dot both vanish. Half a turn around
        // some perpendicular axis does it; y steps in when from lies along x.
        if (dot < -0.99999f)
        {
            var axis = Vector3.Cross(Vector3.UnitX, from).Normalized();
            if (axis == Vector3.Zero) axis = Vector3.Cross(Vector3.UnitY, from).Normalized();
            return Quaternion.CreateFromAxisAngle(axis, MathF.PI);
        }
        return Quaternion.Normalize(new Quaternion(Vector3.Cross(from, to), 1 + dot));
    }

    /// <summary>Degrees between two rotations.</summary>
    public static float Angle(Quaternion a, Quaternion b)
    {
        // A quaternion and its negative are the same rotation, hence Abs. The cap keeps rounding
        // from pushing Acos into NaN, and turns below about 0.16 degrees count as 0.
        var dot = Math.Min(MathF.Abs(Quaternion.Dot(a, b)), 1);
        return dot > 0.999999f ? 0 : 2 * MathF.Acos(dot) / VectorMath.DegreesToRadians;
    }
}
