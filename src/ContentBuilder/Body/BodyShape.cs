using System.Numerics;

namespace Moxaris.ContentBuilder.Body;

/// <summary>What differs between people, and between moments of one face. Bones stay where they are.</summary>
public sealed record BodyShape
{
    /// <summary>Build between woman (0) and man (1).</summary>
    public float Man { get; init; } = 0.5f;

    public EyeShape RightEye { get; init; } = new();

    public EyeShape LeftEye { get; init; } = new();

    /// <summary>Length of the lashes, 1 for long ones.</summary>
    public float Lashes { get; init; } = 0.8f;

    public BrowShape Brow { get; init; } = new();

    /// <summary>How many mm the corners of the mouth rise.</summary>
    public float Smile { get; init; }

    /// <summary>How many mm the lips are apart.</summary>
    public float Open { get; init; }

    /// <summary>Soft moves of parts of the face.</summary>
    public Move[] Moves { get; init; } = [];
}

/// <summary>The opening of an eye in mm. Corners move by x (outwards) and y.</summary>
public sealed record EyeShape
{
    public Vector2 Inner { get; init; }

    public Vector2 Outer { get; init; }

    public float Upper { get; init; }

    public float Lower { get; init; }

    /// <summary>1 closes the eye: the upper lid meets the lower one.</summary>
    public float Closed { get; init; }
}

/// <summary>
/// How many mm the hairs of a brow grow higher at the nose, in the middle and at the temple, how thick they stand, and by how much the
/// right brow is raised over the left one.
/// </summary>
public sealed record BrowShape(float Inner = 0, float Middle = 0, float Outer = 0, float Size = 1, float Cocked = 0);

/// <summary>
/// Moves the skin around a point on both sides of the face: a shift, and a growth of its surroundings (0.1 is a tenth), both fading
/// out at the radius. Places and lengths are in mm.
/// </summary>
public sealed record Move(Vector3 Around, float Radius, Vector3 Shift = default, Vector3 Grow = default)
{
    /// <summary>-1 moves the left side alone, 1 the right one.</summary>
    public int Only { get; init; }

    /// <summary>Ends at the jaw, as the neck belongs to the body.</summary>
    public bool IsOfFace { get; init; }

    public Vector3 Apply(Vector3 point)
    {
        var side = point.X < 0 ? -1 : 1;
        if (Only == -side) return point;
        var place = point with { X = MathF.Abs(point.X) } * 1000;
        var away = place - Around;
        var near = 1 - away.LengthSquared() / (Radius * Radius);
        if (near <= 0) return point;
        // the lids stay on their balls; the middle line stays in the middle
        var eye = Soft.Step(4, 16, Vector3.Distance(place, Eyelids.Eye * 1000) - Eyelids.Radius * 1000);
        var face = IsOfFace ? Soft.Step(1515, 1550, place.Y + 0.35f * place.Z) : 1;
        var change = (Shift + away * Grow) * near * near * eye * face / 1000;
        return point + change with { X = change.X * side * Math.Min(1, place.X / 10) };
    }
}
