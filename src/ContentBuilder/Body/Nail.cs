using System.Numerics;

namespace Moxaris.ContentBuilder.Body;

/// <summary>The nail of a finger or toe: where the digit ends, which way it points, where its nail looks, and how wide it is there.</summary>
public readonly record struct Nail(Vector3 Tip, Vector3 Along, Vector3 Up, float Width)
{
    /// <summary>The nails of the right hand and foot.</summary>
    public static Nail[] All { get; } = [.. Hand.Nails, .. Foot.Nails];

    /// <summary>0 in the middle of the nail, 1 at its edge.</summary>
    public float From(Vector3 place, Vector3 normal)
    {
        var away = place - Tip;
        if (away.LengthSquared() > 0.0004f || Vector3.Dot(normal, Up) < 0.2f) return float.MaxValue;
        var back = (-Vector3.Dot(away, Along) - Width * 0.75f) / (Width * 0.95f);
        var aside = Vector3.Dot(away, Vector3.Cross(Up, Along)) / (Width * 0.72f);
        return MathF.Cbrt(MathF.Pow(MathF.Abs(back), 3) + MathF.Pow(MathF.Abs(aside), 3));
    }
}
