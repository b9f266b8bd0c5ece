using System.Numerics;
using Moxaris.ContentBuilder.Body;

namespace Moxaris.ContentBuilder.Wardrobe;

/// <summary>Lines and pieces that many garments share. Everything is symmetrical.</summary>
public static class Cuts
{
    /// <summary>Front and back of the torso, then the sleeves, each rolled around its limb.</summary>
    public static Piece[] Top { get; } =
    [
        new(place => !IsSleeve(place) && place.Z > SideSeam(place), new(0, 1.2f, 0.02f), Vector3.UnitY, Vector3.UnitZ),
        new(place => !IsSleeve(place), new(0, 1.2f, 0.02f), Vector3.UnitY, -Vector3.UnitZ),
        new(_ => true, new(0.3f, 1.385f, 0.008f), -Vector3.UnitX, Vector3.UnitY),
    ];

    /// <summary>Front and back of a top without sleeves.</summary>
    public static Piece[] Vest { get; } =
    [
        new(place => place.Z > SideSeam(place), new(0, 1.2f, 0.02f), Vector3.UnitY, Vector3.UnitZ),
        new(_ => true, new(0, 1.2f, 0.02f), Vector3.UnitY, -Vector3.UnitZ),
    ];

    /// <summary>Front and back of the legs.</summary>
    public static Piece[] Legs { get; } =
    [
        new(place => place.Z > LegSeam(place), new(0.1f, 0.7f, 0.0f), Vector3.UnitY, Vector3.UnitZ),
        new(_ => true, new(0.1f, 0.7f, 0.0f), Vector3.UnitY, -Vector3.UnitZ),
    ];

    /// <summary>Where long sleeves end, so that watches are seen.</summary>
    public const float Cuff = 0.646f;

    /// <summary>Where the ribs of sweaters begin.</summary>
    public const float Ribs = Cuff - 0.05f;

    /// <summary>Whether a place is at the end of a long sleeve, 0 to 1.</summary>
    public static float AtCuff(Vector3 place) => Soft.Step(Cuff - 0.03f, Cuff - 0.01f, MathF.Abs(place.X));

    /// <summary>As far as one looks into a sleeve that is wider than the wrist.</summary>
    public static bool IsInCuff(Vector3 place) => MathF.Abs(place.X) > Cuff - 0.07f;

    /// <summary>Where one looks in below the arm, if there is no sleeve.</summary>
    public static bool IsAtArmpit(Vector3 place) => MathF.Abs(place.X) > 0.1f && place.Y is > 1.21f and < 1.36f;

    /// <summary>Where the sleeve is sewn on; further in at the top, as on a shirt.</summary>
    public static float Armhole(Vector3 place) => MathF.Abs(place.X) - (0.165f - 0.02f * Soft.Step(1.36f, 1.43f, place.Y));

    /// <summary>From the armpit down the side, and from there over the shoulder to the neck.</summary>
    private static float SideSeam(Vector3 place) => float.Lerp(0.03f, 0.004f, Soft.Step(1.22f, 1.38f, place.Y));

    private static float LegSeam(Vector3 place) => float.Lerp(-0.024f, 0.018f, Soft.Step(0.42f, 0.66f, place.Y));

    public static Cloth SewTop(this Cloth cloth) => cloth
        .Divide(Armhole, place => place.Y > 1.2f)
        .Divide(place => place.Z - SideSeam(place), place => Armhole(place) < 0)
        .Divide(place => place.Z - 0.008f, place => Armhole(place) > 0 && place.Y < 1.385f);

    public static Cloth SewLegs(this Cloth cloth) => cloth.Divide(place => place.Z - LegSeam(place));

    /// <summary>
    /// How much wider (x) and longer (y) sleeves are cut than arms: close over the shoulder, with length for folds at the elbow, and as
    /// wide as asked for there and at the wrist.
    /// </summary>
    public static Vector2 Sleeve(Vector3 place, float elbow, float wrist)
    {
        var x = MathF.Abs(place.X);
        var width = float.Lerp(1, elbow, Soft.Step(0.24f, 0.42f, x));
        return new(float.Lerp(width, wrist, Soft.Step(0.57f, 0.62f, x)), 1 + 0.03f * MathF.Exp(-MathF.Pow((x - 0.435f) / 0.1f, 2)));
    }

    public static bool IsSleeve(Vector3 place) => Armhole(place) > 0 && place.Y > 1.2f;

    public static Cloth SewSides(this Cloth cloth) => cloth.Divide(place => place.Z - SideSeam(place));

    /// <summary>How much wider cloth must be cut at the waist to fall straight from chest to hips, up to the given share.</summary>
    public static float Waist(Vector3 place, float share) => share * MathF.Exp(-MathF.Pow((place.Y - 1.13f) / 0.085f, 2));

    /// <summary>How much wider tops are cut than the body: above, and where they close around the hips.</summary>
    public static float Hips(Vector3 place, float above, float around) => float.Lerp(above, around, Soft.Step(1.0f, 0.96f, place.Y));

    /// <summary>
    /// Around the neck: so wide to each side, and down to these heights in front and at the back. The rounder, the less
    /// the opening has corners.
    /// </summary>
    public static Func<Vector3, float> Neckline(float width, float front, float back, float round = 0.05f) => place =>
    {
        var height = float.Lerp(back, front, Soft.Step(-0.04f, 0.08f, place.Z)) - place.Y;
        var side = MathF.Abs(place.X) - width;
        var blend = MathF.Max(round - MathF.Abs(height - side), 0);
        return MathF.Max(height, side) + blend * blend / round / 4;
    };

    /// <summary>Outside of an egg, as around the neck or a shoulder.</summary>
    public static Func<Vector3, float> Egg(Vector3 middle, Vector3 size) =>
        place => (((place - middle) / size).Length() - 1) * MathF.Min(size.X, MathF.Min(size.Y, size.Z));
}
