/*
 * Defines what is worn next to the skin, and gathers in BelowTops what tops hang over at the hips.
 * Initializers run from top to bottom: boxers and briefs come first, BelowTops collects them with
 * trousers and skirts, and All hands BelowTops to the tank top. Tops reads both lists while it is
 * being set up, so initializers here must not read its garments in return, or one side would see
 * null. Calling Tops.DrawnIn from within a lambda is fine, as that runs later.
 */
using System.Numerics;
using Moxaris.ContentBuilder.Body;

namespace Moxaris.ContentBuilder.Wardrobe;

public static class Underwear
{
    /// <summary>
    /// Cut between 0.715 on the legs and 1.02 at the waist. Hold rises from 0 to 1 between 0.98 and
    /// 1.0, so the waistband stays put while the legs can hang freely.
    /// </summary>
    private static readonly Garment boxers = new()
    {
        Style = "underwearBottom-0001-boxers",
        Name = "Boxers",
        Cut = body => new Cloth(body, place => place.Y is > 0.6f and < 1.05f && MathF.Abs(place.X) < 0.3f)
            .Keep(place => place.Y - 0.715f).Keep(place => 1.02f - place.Y).SewLegs(),
        Pieces = Cuts.Legs,
        HasCentreSeam = true,
        Fit = new() { Lift = 0.0035f, Hold = place => Soft.Step(0.98f, 1.0f, place.Y) },
        Colors = [("charcoal", 0x2B2D38), ("white", 0xE9E6E1), ("violet", 0x7C3AED)],
        Paint = (spot, color) => IsBand(spot)
            ? Fabrics.Rib(spot, color * 0.75f, 0.004f)
                .Mix(new(0.93f), MathF.Abs(spot.Hem - 0.014f) < 0.002f ? 0.85f : 0)
                .Stitch(spot.Hem, 0.030f, spot.Along, color)
            : Fabrics.Jersey(spot, color).Seamed(spot.Seam, 0.006f).Hemmed(spot.Hem, 0.016f).Stitch(spot.Hem, 0.014f, spot.Along, color * 1.5f),
    };

    /// <summary>
    /// The leg line is level up to X 0.024 and then climbs, more steeply in front than behind. At X
    /// 0.124 it has reached 0.842 + 0.70 * 0.1 = 0.912 in front but 0.888 behind, so more is
    /// covered there.
    /// </summary>
    private static readonly Garment briefs = new()
    {
        Style = "underwearBottom-0002-panties",
        Name = "Briefs",
        Cut = body => new Cloth(body, place => place.Y is > 0.78f and < 1.03f && MathF.Abs(place.X) < 0.3f)
            .Keep(place => place.Y - 0.842f - float.Lerp(0.46f, 0.70f, Soft.Step(-0.05f, 0.06f, place.Z)) * MathF.Max(0, place.X - 0.024f))
            .Keep(place => 0.992f - place.Y)
            .SewLegs(),
        Pieces = Cuts.Legs,
        HasCentreSeam = false,
        Fit = new() { Lift = 0.004f, Hold = _ => 0.3f, Crease = _ => Vector2.One },
        Hem = 0.008f,
        TextureSize = 512,
        Colors = [("blush", 0xE9B8B4), ("black", 0x24242C), ("ivory", 0xF0ECE6)],
        Paint = (spot, color) => Fabrics.Jersey(spot, color)
            .Mix(color * 0.86f, spot.Hem < 0.009f ? 1 : 0)
            .Hemmed(spot.Hem, 0.009f)
            .Stitch(spot.Hem, 0.0075f, spot.Along, color * 0.8f),
    };

    /// <summary>What is worn on hips, where all tops hang over it.</summary>
    internal static Garment[] BelowTops { get; } = [boxers, briefs, .. Bottoms.All, .. Skirts.All];

    /// <summary>
    /// Styles that start with "underwearTop" are those Tops.Below picks out, so another prefix
    /// would take them out of what shirts cover. The tank top's hem is at 0.94 behind and 0.902 in
    /// front, and Cuts.Egg cuts its armholes. On the bralette, the height limit of 1.2 in Paint
    /// keeps the ribbed band at the lower edge, cut at 1.165, and away from the neckline.
    /// </summary>
    public static Garment[] All { get; } =
    [
        boxers,
        new()
        {
            Style = "underwearTop-0002-tankTop",
            Name = "Tank top",
            Cut = body => new Cloth(body, place => place.Y is > 0.85f and < 1.5f && MathF.Abs(place.X) < 0.25f)
                .Keep(place => place.Y - float.Lerp(0.94f, 0.902f, Soft.Step(0, 0.05f, place.Z)))
                .Keep(Cuts.Neckline(0.092f, 1.325f, 1.375f, 0.075f))
                .Keep(Cuts.Egg(new(0.225f, 1.375f, 0.008f), new(0.105f, 0.135f, 0.11f)))
                .SewSides(),
            Pieces = Cuts.Vest,
            Over = Bottoms.Widest,
            Covers = BelowTops,
            Fit = new()
            {
                Lift = 0.0045f,
                HipLift = 0.0125f,
                Ease = place => new(1.01f + 0.04f * Soft.Step(1.05f, 0.95f, place.Y), 1),
                Hold = place => Soft.Step(1.30f, 1.40f, place.Y),
                // It lies close to waistbands already.
                DrawnIn = place => Tops.DrawnIn(place) - new Vector2(0.004f * Soft.Step(0.97f, 1.01f, place.Y) * Soft.Step(1.14f, 1.10f, place.Y), 0),
            },
            // Wider ones come through the straps of designs, whose cloth is seen from both sides.
            Hem = 0.006f,
            Colors = [("white", 0xF2EFEA), ("black", 0x23242B), ("grey", 0x9CA3AF)],
            Paint = (spot, color) => Fabrics.Rib(spot, color, 0.0045f)
                .Seamed(spot.Seam, 0.006f)
                .Hemmed(spot.Hem, 0.012f)
                .Stitch(spot.Hem, 0.010f, spot.Along, color * 0.9f),
        },
        briefs,
        new()
        {
            Style = "underwearTop-0003-bra",
            Name = "Bralette",
            Cut = body => new Cloth(body, place => place.Y is > 1.1f and < 1.5f && MathF.Abs(place.X) < 0.25f)
                .Keep(place => place.Y - 1.165f)
                .Keep(Cuts.Neckline(0.094f, 1.275f, 1.265f, 0.10f))
                .Keep(Cuts.Egg(new(0.235f, 1.365f, 0.008f), new(0.122f, 0.150f, 0.13f)))
                .SewSides(),
            Pieces = Cuts.Vest,
            Fit = new() { Lift = 0.003f, Hold = _ => 0.25f, Crease = _ => Vector2.One },
            Hem = 0.008f,
            TextureSize = 512,
            Colors = [("blush", 0xE9B8B4), ("black", 0x24242C), ("ivory", 0xF0ECE6)],
            Paint = (spot, color) => spot.Hem < 0.022f && spot.Place.Y < 1.2f
                ? Fabrics.Rib(spot, color * 0.9f, 0.004f)
                : Fabrics.Jersey(spot, color).Seamed(spot.Seam, 0.004f).Hemmed(spot.Hem, 0.009f).Stitch(spot.Hem, 0.0075f, spot.Along, color * 0.8f),
        },
    ];

    /// <summary>
    /// Hem is the distance from the nearest edge, which legs have too. The height tells them apart:
    /// the waist is cut at 1.02, the legs at 0.715.
    /// </summary>
    private static bool IsBand(Spot spot) => spot.Hem < 0.032f && spot.Place.Y > 0.96f;
}
