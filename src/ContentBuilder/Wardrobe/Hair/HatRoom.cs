using System.Numerics;
using Moxaris.ContentBuilder.Body;

namespace Moxaris.ContentBuilder.Wardrobe.Hair;

/// <summary>The room that a hat leaves: hair comes out from under it as wide as the hat is, and gets fuller from there down.</summary>
/// <param name="isTied">Hair is tied just below the hat.</param>
public sealed class HatRoom(BodySurface body, bool isTied)
{
    /// <summary>Below this height a hat changes nothing.</summary>
    private const float Free = 1.535f;

    /// <summary>The least distance from the skin.</summary>
    private const float Near = 0.002f;

    private readonly Comb comb = new(body.Distance);

    /// <summary>Where hair lies that is on its own.</summary>
    public Vector3 Press(Vector3 place) => Press(place, Share(place));

    /// <summary>Where hair lies that has the way to the skin in common with what is around it.</summary>
    public Vector3 Press(Vector3 place, Vector3 toSkin)
    {
        var share = Share(place);
        return comb.Off(place + (1 - share) * toSkin, MathF.Min(Near + 0.005f * share, body.Distance.At(place, out _)));
    }

    public Vector3 ToSkin(Vector3 place) => Press(place, 0) - place;

    /// <summary>How much is left there of how far hair stands out.</summary>
    public float Share(Vector3 place)
    {
        // Above the rim all hair lies close to the head.
        var rim = Hats.Rim(place) + 0.005f;
        var (atEdge, edge) = isTied ? (1, rim - 0.025f) : (0.45f, rim - 0.040f);
        return float.Lerp(0.12f, atEdge, Soft.Step(rim - 0.003f, edge, place.Y)) + (1 - atEdge) * Soft.Step(edge, Free, place.Y);
    }

    /// <summary>How much is left there of how far a lock stands out of the hair on which it lies. With less, they cut through each other.</summary>
    public static float LockShare(Vector3 place) => float.Lerp(0.25f, 1, Soft.Step(0, -0.016f, place.Y - Hats.Rim(place)));

    private Vector3 Press(Vector3 place, float share)
    {
        var (at, middle, distance) = (place, new Vector3(0, MathF.Min(place.Y, 1.65f), 0.04f), body.Distance.At(place, out _));
        var goal = Near + (distance - Near) * share;
        if (distance > Near && place.Y > Free)
            for (var round = 0; round < 12; round++) at += Vector3.Normalize(middle - at) * (body.Distance.At(at, out _) - goal);
        // Past the edge of an ear there is nothing for long, but the hair around lies on the ear.
        var (way, furthest) = (at - place, 1.5f * MathF.Abs(distance - goal));
        return way.Length() > furthest ? place + Vector3.Normalize(way) * furthest : at;
    }
}
