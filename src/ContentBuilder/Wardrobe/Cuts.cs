using System.Numerics;
using Moxaris.ContentBuilder.Body;

namespace Moxaris.ContentBuilder.Wardrobe;

/// <summary>Lines and pieces that many garments share. Everything is symmetrical.</summary>
public static class Cuts
{
    /// <summary>Front and back of the torso, then the sleeves, each rolled around its limb.</summary>
    public static Piece[] Top { get; } =
    [
        new(place => !IsSleeve(place) && place.Z > SideSeam, new(0, 1.2f, 0.02f), Vector3.UnitY, Vector3.UnitZ),
        new(place => !IsSleeve(place), new(0, 1.2f, 0.02f), Vector3.UnitY, -Vector3.UnitZ),
        new(_ => true, new(0.3f, 1.385f, 0.008f), -Vector3.UnitX, Vector3.UnitY),
    ];

    /// <summary>Front and back of a top without sleeves.</summary>
    public static Piece[] Vest { get; } = [new(place => place.Z > SideSeam, new(0, 1.2f, 0.02f), Vector3.UnitY, Vector3.UnitZ), new(_ => true, new(0, 1.2f, 0.02f), Vector3.UnitY, -Vector3.UnitZ)];

    /// <summary>Front and back of the legs.</summary>
    public static Piece[] Legs { get; } =
    [
        new(place => place.Z > LegSeam(place), new(0.1f, 0.7f, 0.0f), Vector3.UnitY, Vector3.UnitZ),
        new(_ => true, new(0.1f, 0.7f, 0.0f), Vector3.UnitY, -Vector3.UnitZ),
    ];

    public const float SideSeam = 0.012f;

    /// <summary>Where the sleeve is sewn on; further in at the top, as on a shirt.</summary>
    public static float Armhole(Vector3 place) => MathF.Abs(place.X) - (0.165f - 0.02f * Soft.Step(1.36f, 1.43f, place.Y));

    public static float LegSeam(Vector3 place) => float.Lerp(0.0f, -0.005f, Soft.Step(0.3f, 0.9f, place.Y));

    public static Cloth SewTop(this Cloth cloth) => cloth
        .Divide(Armhole, place => place.Y > 1.2f)
        .Divide(place => place.Z - SideSeam, place => Armhole(place) < 0)
        .Divide(place => place.Z - 0.008f, place => Armhole(place) > 0 && place.Y < 1.385f);

    public static Cloth SewLegs(this Cloth cloth) => cloth.Divide(place => place.Z - LegSeam(place));

    private static bool IsSleeve(Vector3 place) => Armhole(place) > 0 && place.Y > 1.2f;

    public static Cloth SewSides(this Cloth cloth) => cloth.Divide(place => place.Z - SideSeam);

    /// <summary>Outside of an egg, as around the neck or a shoulder.</summary>
    public static Func<Vector3, float> Egg(Vector3 middle, Vector3 size) => place => (((place - middle) / size).Length() - 1) * MathF.Min(size.X, MathF.Min(size.Y, size.Z));
}
