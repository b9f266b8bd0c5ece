/*
 * Holds the limits below which a vector is too short to be normalized, and finds the point of a
 * segment nearest to another point.
 */
using System.Numerics;

namespace Moxaris.Characters.Dynamics;

/// <summary>What the simulation needs of geometry.</summary>
public static class Math
{
    /// <summary>Shorter vectors have no direction.</summary>
    public const float MinVectorLength = 1.1e-5f;

    /// <summary>
    /// The square of MinVectorLength, to compare with LengthSquared; change both together.
    /// </summary>
    public const float MinVectorLengthSqr = 1.21e-10f;

    public static Vector3 ClosestPointOnSegment(Vector3 point, Vector3 segmentStart, Vector3 segmentEnd)
    {
        var segment = segmentEnd - segmentStart;
        if (segment.LengthSquared() < MinVectorLengthSqr) return (segmentStart + segmentEnd) / 2;
        return segmentStart + segment * float.Clamp(Vector3.Dot(point - segmentStart, segment) / segment.LengthSquared(), 0, 1);
    }
}
