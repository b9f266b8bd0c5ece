using System.Numerics;

namespace Moxaris.ContentBuilder.Wardrobe;

/// <summary>Where cloth has length to spare: wide (x) and along the limb (y), 1 being none.</summary>
public static class Creases
{
    /// <summary>The places that bend on the right side: middle, reach, and how much longer the cloth is there.</summary>
    private static readonly (Vector3 Middle, Vector3 Reach, float Length)[] joints =
    [
        (new(0.435f, 1.385f, 0.01f), new(0.07f, 0.1f, 0.1f), 0.06f),    // elbow
        (new(0.60f, 1.385f, 0.01f), new(0.06f, 0.1f, 0.1f), 0.05f),     // above the cuff
        (new(0.19f, 1.32f, 0.01f), new(0.07f, 0.07f, 0.12f), 0.06f),    // armpit
        (new(0.05f, 1.08f, 0.03f), new(0.3f, 0.05f, 0.3f), 0.035f),     // waist
        (new(0.05f, 0.885f, 0.05f), new(0.08f, 0.05f, 0.12f), 0.055f),  // groin and seat
        (new(0.10f, 0.50f, 0.0f), new(0.12f, 0.07f, 0.12f), 0.055f),    // knee
        (new(0.10f, 0.14f, -0.02f), new(0.12f, 0.07f, 0.12f), 0.06f),   // over the shoe
    ];

    public static Vector2 Of(Vector3 place, float strength)
    {
        var side = place with { X = MathF.Abs(place.X) };
        var length = 0.003f;
        foreach (var (middle, reach, more) in joints) length += 1.6f * more * MathF.Exp(-((side - middle) / reach).LengthSquared());
        return new(1 + 0.006f * strength, 1 + length * strength);
    }
}
