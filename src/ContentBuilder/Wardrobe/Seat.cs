using System.Numerics;
using Moxaris.ContentBuilder.Body;

namespace Moxaris.ContentBuilder.Wardrobe;

/// <summary>
/// What people sit on while clothes hang on them: it reaches from behind them to their knees, and keeps cloth under their thighs.
/// Nobody sees it.
/// </summary>
public sealed class Seat
{
    private const float Thickness = 0.3f;

    /// <summary>Room for the clothes below the thighs.</summary>
    private const float Gap = 0.010f;

    /// <summary>How far it reaches beyond the bones of the thighs.</summary>
    private const float Beside = 0.15f, Behind = 0.10f, Ahead = 0.03f;

    /// <summary>Where the thighs still lie on it, from the knees.</summary>
    private const float BeforeKnees = 0.08f;

    private readonly Vector3 back, front;

    public Seat(BodySurface body, Stance stance)
    {
        var (hip, knee) = (stance.Joint("RightUpperLeg"), stance.Joint("RightLowerLeg"));
        Vector3[] thighs = [.. body.Points
            .Zip(body.Bones)
            .Where(point => point.First is { X: < 0.3f, Y: > 0.55f and < 0.95f })
            .Select(point => Vector3.Transform(point.First, stance.Of(point.Second)))];
        back = Corner(0, hip.Z - Behind, hip.Z);
        front = Corner(1, knee.Z + Ahead, knee.Z - BeforeKnees);
        Distance = new([.. Corners(-1), .. Corners(1)], [.. Normals(-1), .. Normals(1)],
            [0, 1, 2, 1, 3, 2, 4, 6, 5, 5, 6, 7, 0, 4, 1, 1, 4, 5, 2, 3, 6, 3, 7, 6, 1, 5, 3, 3, 5, 7, 0, 2, 4, 2, 6, 4], 0.048f);

        Vector3 Corner(float share, float z, float below) =>
            new(float.Lerp(hip.X, knee.X, share) + Beside, thighs.Where(point => MathF.Abs(point.Z - below) < 0.03f).Min(point => point.Y) - Gap, z);

        Vector3[] Corners(int side) => [.. ((Vector3[])[
            back, back - Vector3.UnitY * Thickness, front, front - Vector3.UnitY * Thickness,
        ]).Select(corner => corner with { X = corner.X * side })];

        Vector3[] Normals(int side) => [.. ((Vector3[])[new(side, 1, -1), new(side, -1, -1), new(side, 1, 1), new(side, -1, 1)]).Select(Vector3.Normalize)];
    }

    public DistanceField Distance { get; }

    /// <summary>How strongly it presses cloth against the thighs above, 0 to 1, by the direction in which the cloth looks.</summary>
    public float Press(Vector3 place, Vector3 normal) =>
        IsOver(place, out _) ? Soft.Step(-0.2f, -0.6f, normal.Y) * Soft.Step(0.03f, 0.06f, MathF.Abs(place.X)) : 0;

    /// <summary>Lays on top what would be inside.</summary>
    public Vector3 Above(Vector3 place) => IsOver(place, out var top) ? place with { Y = MathF.Max(place.Y, top) } : place;

    private bool IsOver(Vector3 place, out float top)
    {
        var corner = Vector3.Lerp(back, front, Math.Clamp((place.Z - back.Z) / (front.Z - back.Z), 0, 1));
        top = corner.Y;
        return MathF.Abs(place.X) < corner.X && place.Z > back.Z && place.Z < front.Z;
    }
}
