using System.Numerics;
using Moxaris.ContentBuilder.Body;

namespace Moxaris.ContentBuilder.Wardrobe;

/// <summary>Trousers and shorts.</summary>
public static class Bottoms
{
    private static readonly Vector3 thread = Palette.Of(0xD9A55B);

    private static readonly Fit trousers = new()
    {
        Lift = 0.005f,
        Ease = place => new(1.03f + 0.07f * Soft.Step(0.75f, 0.45f, place.Y) + 0.14f * Soft.Step(0.3f, 0.1f, place.Y), 1 + 0.02f * Soft.Step(0.3f, 0.1f, place.Y)),
        Hold = place => Soft.Step(0.98f, 1.01f, place.Y),
        GoesOverShoes = true,
        Crease = place => Creases.Of(place, 0.35f),
        Stiffness = 0.5f,
    };

    private static readonly Fit shorts = trousers with
    {
        GoesOverShoes = false,
        Ease = place => new(1.04f + 0.16f * Soft.Step(0.88f, 0.62f, place.Y), 1),
    };

    public static Garment[] All { get; } =
    [
        new()
        {
            Style = "pants-0001-jeans",
            Cut = body => Legs(body, 0.088f),
            Pieces = Cuts.Legs,
            HasCentreSeam = true,
            Fit = trousers,
            Collision = new(Mode: "Blend"),
            Colors = [Palette.Of(0x2E4468), Palette.Of(0x25262B), Palette.Of(0x7FA0C4)],
            Paint = Jeans,
        },
        new()
        {
            Style = "pants-0002-joggers",
            Cut = body => Legs(body, 0.098f),
            Pieces = Cuts.Legs,
            HasCentreSeam = true,
            Fit = trousers with
            {
                Lift = 0.006f,
                Ease = place => new(1.05f + 0.09f * Soft.Step(0.80f, 0.45f, place.Y) - 0.18f * Soft.Step(0.20f, 0.155f, place.Y), 1 + 0.02f * Soft.Step(0.40f, 0.20f, place.Y)),
                Crease = place => Creases.Of(place, 0.3f),
                Stiffness = 0.4f,
            },
            Thickness = 0.003f,
            Collision = new(Mode: "Blend"),
            Colors = [Palette.Of(0x7E838F), Palette.Of(0x26272E), Palette.Of(0x5A6B54)],
            Paint = Joggers,
        },
        new()
        {
            Style = "shorts-0001-denim",
            Cut = body => Legs(body, 0.665f),
            Pieces = Cuts.Legs,
            HasCentreSeam = true,
            Fit = shorts,
            Colors = [Palette.Of(0x5D83B3), Palette.Of(0x25262B), Palette.Of(0xDAD6CC)],
            Paint = Jeans,
        },
        new()
        {
            Style = "shorts-0002-sport",
            Cut = body => Legs(body, 0.615f),
            Pieces = Cuts.Legs,
            HasCentreSeam = true,
            Fit = shorts with { Ease = place => new(1.06f + 0.26f * Soft.Step(0.90f, 0.62f, place.Y), 1), Stiffness = 0.25f },
            Colors = [Palette.Of(0x1F2A44), Palette.Of(0xC7402F)],
            Paint = Sport,
        },
    ];

    private static Cloth Legs(BodySurface body, float hem) => new Cloth(body, place => place.Y is > 0.02f and < 1.1f && MathF.Abs(place.X) < 0.3f)
        .Keep(place => place.Y - hem).Keep(place => 1.045f + 0.1f * MathF.Min(0, 0.02f - place.Z) - place.Y).SewLegs();

    private static bool IsBand(Spot spot, float width) => spot.Hem < width && spot.Place.Y > 0.9f;

    private static Ink Jeans(Spot spot, Vector3 color)
    {
        var place = spot.Place;
        var wear = 0.20f * MathF.Exp(-MathF.Pow((place.Y - 0.68f) / 0.16f, 2) - MathF.Pow((place.X - 0.10f) / 0.045f, 2)) + 0.12f * MathF.Exp(-spot.Edge / 0.004f);
        var ink = Fabrics.Denim(spot, color, wear);
        if (IsBand(spot, 0.038f))
        {
            var button = new Vector2(place.X, spot.Hem - 0.019f).Length();
            if (spot.Piece == 0 && button < 0.009f) return new(new Vector3(0.66f, 0.48f, 0.30f) * (button < 0.0055f ? 1 : 0.75f), 2.2f, 0.7f, 1);
            // Loops for a belt.
            if (MathF.Abs(place.X - 0.075f) < 0.006f) return ink.Stitch(MathF.Abs(place.X - 0.075f), 0.0035f, place.Y, thread) with { Height = 2.2f };
            return ink.Stitch(spot.Hem, 0.035f, spot.Along, thread).Stitch(spot.Hem, 0.003f, spot.Along, thread).Seamed(MathF.Abs(spot.Hem - 0.038f), 0.001f);
        }
        ink = ink.Seamed(spot.Seam, 0.008f).Stitch(spot.Seam, 0.004f, spot.Along, thread).Stitch(spot.Seam, 0.008f, spot.Along, thread)
            .Hemmed(spot.Hem, 0.016f).Stitch(spot.Hem, 0.014f, spot.Along, thread);
        if (place.Y < 0.8f) return ink;
        if (spot.Piece == 1)
        {
            // A patch pocket that comes to a point, with a curve stitched across it.
            var (x, y) = (place.X - 0.078f, place.Y - 0.925f);
            var pocket = MathF.Max(MathF.Abs(x) - 0.044f, MathF.Max(y - 0.05f, -y - 0.058f + 0.35f * MathF.Abs(x)));
            return Pocket(ink, pocket, x + y).Stitch(pocket < -0.006f ? MathF.Abs(y - 0.004f + 6 * x * x) : 1, 0, x, thread);
        }
        // The front pocket opens in a curve below the band.
        var opening = new Vector2((place.X - 0.165f) / 0.085f, (place.Y - 1.012f) / 0.085f).Length() - 1;
        return ink.Shade(1 - 0.35f * MathF.Exp(-MathF.Pow(opening * 0.085f / 0.0016f, 2))).Stitch(opening * 0.085f, 0.005f, place.X + place.Y, thread).Stitch(opening * 0.085f, 0.009f, place.X + place.Y, thread)
            with { Height = ink.Height + (opening < 0 ? -0.8f : 0) };
    }

    private static Ink Pocket(Ink ink, float distance, float along)
    {
        ink = ink.Shade(1 - 0.3f * MathF.Exp(-MathF.Pow(distance / 0.0014f, 2))).Stitch(-distance, 0.003f, along, thread).Stitch(-distance, 0.007f, along, thread);
        return distance < 0 ? ink with { Height = ink.Height + 1.3f } : ink;
    }

    private static Ink Joggers(Spot spot, Vector3 color)
    {
        var place = spot.Place;
        if (IsBand(spot, 0.04f) || place.Y < 0.155f) return Fabrics.Rib(spot, color * 0.92f, 0.0055f);
        var ink = Fabrics.Jersey(spot, color).Seamed(spot.Seam, 0.006f).Seamed(MathF.Abs(place.Y - 0.155f), 0.003f);
        // Two ends of a cord hang from the band.
        if (spot.Piece == 0 && place.Y > 0.86f && MathF.Abs(place.X - 0.012f - 0.05f * (1.0f - place.Y)) is < 0.003f and var off)
            return new(new Vector3(0.92f) * (0.8f + 0.2f * MathF.Cos(place.Y * 2200)), 2.4f * MathF.Sqrt(1 - MathF.Pow(off / 0.003f, 2)));
        var pocket = place.X - 0.128f - 0.35f * (1.0f - place.Y);
        return spot.Piece == 0 && place.Y is > 0.86f and < 1.0f ? ink.Shade(1 - 0.35f * MathF.Exp(-MathF.Pow(pocket / 0.0016f, 2))).Stitch(-pocket, 0.005f, place.Y, color * 0.75f) : ink;
    }

    private static Ink Sport(Spot spot, Vector3 color)
    {
        if (IsBand(spot, 0.035f)) return Fabrics.Rib(spot, color * 0.85f, 0.006f);
        var ink = Fabrics.Satin(spot, color) with { Gloss = 0.38f };
        // Two stripes down the outer side.
        var isOuter = spot.Place.X > 0.1f;
        if (isOuter && spot.Seam is > 0.006f and < 0.012f or > 0.017f and < 0.023f && isOuter) ink = ink.Mix(new(0.95f), 1);
        return ink.Seamed(spot.Seam, 0.004f).Hemmed(spot.Hem, 0.014f).Stitch(spot.Hem, 0.0125f, spot.Along, color * 0.7f);
    }
}
