using System.Numerics;
using Moxaris.ContentBuilder.Body;

namespace Moxaris.ContentBuilder.Wardrobe;

public static class Bottoms
{
    private static readonly Vector3 thread = Palette.Of(0xD9A55B);

    public static Garment[] All { get; } =
    [
        new()
        {
            Style = "pants-0001-jeans",
            Cut = body => new Cloth(body, place => place.Y is > 0.02f and < 1.1f && MathF.Abs(place.X) < 0.3f)
                .Keep(place => place.Y - 0.088f).Keep(place => 1.045f + 0.1f * MathF.Min(0, 0.02f - place.Z) - place.Y).SewLegs(),
            Pieces = Cuts.Legs,
            HasCentreSeam = true,
            Fit = new()
            {
                Lift = 0.005f,
                Ease = place => new(1.03f + 0.13f * Soft.Step(0.75f, 0.45f, place.Y) + 0.12f * Soft.Step(0.3f, 0.1f, place.Y), 1.01f + 0.10f * Soft.Step(0.3f, 0.1f, place.Y)),
                Hold = place => Soft.Step(0.98f, 1.01f, place.Y),
                GoesOverShoes = true,
                Crease = place => Creases.Of(place, 0.9f),
                Stiffness = 0.5f,
            },
            Collision = new(Mode: "Blend"),
            Colors = [Palette.Of(0x2E4468), Palette.Of(0x25262B), Palette.Of(0x7FA0C4)],
            Paint = Jeans,
        },
    ];

    private static Ink Jeans(Spot spot, Vector3 color)
    {
        var place = spot.Place;
        var wear = 0.20f * MathF.Exp(-MathF.Pow((place.Y - 0.68f) / 0.16f, 2) - MathF.Pow((place.X - 0.10f) / 0.045f, 2)) + 0.12f * MathF.Exp(-spot.Edge / 0.004f);
        var ink = Fabrics.Denim(spot, color, wear);
        if (spot.Hem < 0.038f && place.Y > 0.9f) return ink.Stitch(spot.Hem, 0.035f, spot.Along, thread).Stitch(spot.Hem, 0.003f, spot.Along, thread).Seamed(MathF.Abs(spot.Hem - 0.038f), 0.001f);
        ink = ink.Seamed(spot.Seam, 0.008f).Stitch(spot.Seam, 0.004f, spot.Along, thread).Stitch(spot.Seam, 0.008f, spot.Along, thread)
            .Hemmed(spot.Hem, 0.016f).Stitch(spot.Hem, 0.014f, spot.Along, thread);
        return ink;
    }
}
