using System.Numerics;
using Moxaris.ContentBuilder.Body;

namespace Moxaris.ContentBuilder.Wardrobe;

public static class Underwear
{
    public static Garment[] All { get; } =
    [
        new()
        {
            Style = "underwearBottom-0001-boxers",
            Cut = body => new Cloth(body, place => place.Y is > 0.6f and < 1.05f && MathF.Abs(place.X) < 0.3f)
                .Keep(place => place.Y - 0.715f).Keep(place => 1.02f - place.Y).SewLegs(),
            Pieces = Cuts.Legs,
            HasCentreSeam = true,
            Fit = new() { Lift = 0.0035f, Hold = place => Soft.Step(0.98f, 1.0f, place.Y) },
            Colors = [Palette.Of(0x2B2D38), Palette.Of(0xE9E6E1), Palette.Of(0x7C3AED)],
            Paint = (spot, color) => IsBand(spot)
                ? Fabrics.Rib(spot, color * 0.75f, 0.004f).Mix(new(0.93f), MathF.Abs(spot.Hem - 0.014f) < 0.002f ? 0.85f : 0).Stitch(spot.Hem, 0.030f, spot.Along, color)
                : Fabrics.Jersey(spot, color).Seamed(spot.Seam, 0.006f).Hemmed(spot.Hem, 0.016f).Stitch(spot.Hem, 0.014f, spot.Along, color * 1.5f),
        },
        new()
        {
            Style = "underwearTop-0002-tankTop",
            Cut = body => new Cloth(body, place => place.Y is > 0.9f and < 1.5f && MathF.Abs(place.X) < 0.25f)
                .Keep(place => place.Y - 0.94f)
                .Keep(Cuts.Neckline(0.092f, 1.325f, 1.375f, 0.12f))
                .Keep(Cuts.Egg(new(0.225f, 1.375f, 0.008f), new(0.105f, 0.135f, 0.11f)))
                .SewSides(),
            Pieces = Cuts.Vest,
            Fit = new() { Lift = 0.0045f, HipLift = 0.0095f, Ease = _ => new(1.01f, 1), Hold = place => Soft.Step(1.30f, 1.40f, place.Y) },
            Colors = [Palette.Of(0xF2EFEA), Palette.Of(0x23242B), Palette.Of(0x9CA3AF)],
            Paint = (spot, color) => Fabrics.Rib(spot, color, 0.0045f).Seamed(spot.Seam, 0.006f).Hemmed(spot.Hem, 0.012f).Stitch(spot.Hem, 0.010f, spot.Along, color * 0.9f),
        },
    ];

    private static bool IsBand(Spot spot) => spot.Hem < 0.032f && spot.Place.Y > 0.96f;

    
}
