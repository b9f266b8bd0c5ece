using System.Numerics;
using Moxaris.ContentBuilder.Body;

namespace Moxaris.ContentBuilder.Wardrobe;

public static class Tops
{
    /// <summary>What is sewn on at the neck, rolled out around it: collars and hoods.</summary>
    private static readonly Piece collar = new(_ => true, new(0, 1.4f, 0.015f), Vector3.UnitY, Vector3.UnitZ) { Extends = 1 };

    private static readonly Garment tee = new()
    {
        Style = "shirt-0001-tee",
        Cut = body => new Cloth(body, place => place.Y is > 0.8f and < 1.5f && MathF.Abs(place.X) < 0.45f)
            .Keep(place => place.Y - 0.905f)
            .Keep(place => 0.345f - place.X)
            .Keep(Cuts.Neckline(0.085f, 1.402f, 1.442f))
            .SewTop(),
        Pieces = Cuts.Top,
        Fit = new()
        {
            Lift = 0.006f,
            HipLift = 0.0155f,
            Ease = place => Cuts.Armhole(place) > 0 ? new(1.15f, 1) : new(1.05f + 0.08f * Soft.Step(1.25f, 1.12f, place.Y) - 0.03f * Soft.Step(1.06f, 0.96f, place.Y), 1.0f),
            Hold = place => Soft.Step(1.40f, 1.44f, place.Y) * Soft.Step(0.16f, 0.10f, MathF.Abs(place.X)),
        },
        Over = Skirts.Flared,
        Collision = new(1),
        Colors = [Palette.Of(0xE7E2D8), Palette.Of(0x2F3B52), Palette.Of(0xD9485F), Palette.Of(0x8FB39A)],
        Paint = (spot, color) => spot.Hem < 0.018f && spot.Place.Y > 1.36f && spot.Piece < 2
            ? Fabrics.Rib(spot, color * 0.97f, 0.004f).Seamed(MathF.Abs(spot.Hem - 0.0175f), 0.002f)
            : Fabrics.Jersey(spot, color).Seamed(spot.Seam).Hemmed(spot.Hem, 0.02f).Stitch(spot.Hem, 0.018f, spot.Along, color * 0.86f).Stitch(spot.Hem, 0.0145f, spot.Along, color * 0.86f),
    };

    public static Garment[] All { get; } =
    [
        tee,
        new()
        {
            Style = "hoodie-0001-classic",
            Cut = body => new Cloth(body, place => place.Y is > 0.8f and < 1.5f && MathF.Abs(place.X) < 0.72f)
                .Keep(place => place.Y - 0.895f)
                .Keep(place => 0.672f - place.X)
                .Keep(Cuts.Neckline(0.078f, 1.412f, 1.444f))
                .SewTop()
                .Extend(body, place => place.Y > 1.38f && place.X < 0.15f, 9, (neck, share) => body.Common.Off(Hood(neck, share), 0.014f + 0.024f * share * (2 - share))),
            Pieces = [.. Cuts.Top, collar],
            Fit = new()
            {
                Lift = 0.011f,
                HipLift = 0.016f,
                Ease = place => Cuts.Armhole(place) > 0
                    ? new(1.30f - 0.42f * Soft.Step(0.60f, 0.64f, MathF.Abs(place.X)), 1.07f)
                    : new(1.10f + 0.07f * Soft.Step(1.25f, 1.10f, place.Y) - 0.17f * Soft.Step(0.97f, 0.93f, place.Y), 1.06f),
                Hold = place => Soft.Step(1.40f, 1.44f, place.Y) * Soft.Step(0.16f, 0.10f, MathF.Abs(place.X)) + 0.4f * Soft.Step(0.635f, 0.655f, MathF.Abs(place.X)),
                Crease = place => Creases.Of(place, 0.9f),
                ExtensionHold = _ => 0.25f,
                Stiffness = 0.45f,
            },
            Thickness = 0.004f,
            Collision = new(2),
            Colors = [Palette.Of(0x8E93A1), Palette.Of(0x6C4CD8), Palette.Of(0x26272E), Palette.Of(0xE7A34A)],
            Paint = Hoodie,
        },
        new()
        {
            Style = "jacket-0001-biker",
            Cut = body => new Cloth(body, place => place.Y is > 0.85f and < 1.5f && MathF.Abs(place.X) < 0.72f)
                .Keep(place => place.Y - 0.985f)
                .Keep(place => 0.665f - place.X)
                .Keep(Cuts.Neckline(0.082f, 1.40f, 1.440f))
                .Keep(place => place.Z < 0.02f ? 1 : place.X - 0.022f - 0.05f * Soft.Step(1.20f, 1.42f, place.Y))
                .SewTop()
                .Extend(body, place => place.Y > 1.37f && place.X < 0.15f, 4, (neck, share) => Collar(neck, share, 0.05f)),
            Pieces = [.. Cuts.Top, collar],
            Fit = new()
            {
                Lift = 0.016f,
                HipLift = 0.020f,
                Ease = place => Cuts.Armhole(place) > 0 ? new(1.22f, 1.03f) : new(1.05f, 1.01f),
                Hold = place => Soft.Step(1.38f, 1.44f, place.Y) * Soft.Step(0.17f, 0.11f, MathF.Abs(place.X)) + 0.06f,
                Crease = place => Creases.Of(place, 0.7f),
                ExtensionHold = _ => 1,
                Stiffness = 0.6f,
            },
            Thickness = 0.0035f,
            IsLined = true,
            Over = tee,
            Collision = new(3, IsClosed: false),
            Colors = [Palette.Of(0x24232A), Palette.Of(0x7A4630), Palette.Of(0xB8A48C)],
            Paint = Leather,
        },
    ];

    /// <summary>A collar that stands up at the neck and folds down outside.</summary>
    private static Vector3 Collar(Vector3 neck, float share, float height)
    {
        var way = Vector3.Normalize(new(neck.X, 0, neck.Z - 0.02f));
        return neck + Vector3.UnitY * (height * MathF.Sin(share * 1.9f) * 0.75f) + way * (0.006f + 0.035f * share * share);
    }

    private static Ink Leather(Spot spot, Vector3 color)
    {
        var (place, steel) = (spot.Place, new Vector3(0.72f, 0.71f, 0.69f));
        var ink = Fabrics.Leather(spot, color, 0.0035f).Seamed(spot.Seam, 0.007f).Stitch(spot.Seam, 0.005f, spot.Along, color * 0.7f)
            .Hemmed(spot.Hem, 0.016f).Stitch(spot.Hem, 0.014f, spot.Along, color * 0.7f);
        if (spot.Piece == 0)
        {
            // Teeth of the zip along the opening, and a slanting pocket with one of its own.
            if (spot.Hem < 0.006f && place.X < 0.09f && place.Y > 1.0f) return Zip(ink, spot.Along, spot.Hem - 0.002f);
            var pocket = new Vector2(place.X - 0.095f, place.Y - 1.10f);
            var (along, across) = (pocket.Y * 0.9f + pocket.X * 0.43f, pocket.X * 0.9f - pocket.Y * 0.43f);
            if (MathF.Abs(along) < 0.055f && MathF.Abs(across) < 0.009f) return MathF.Abs(across) < 0.004f ? Zip(ink, along, across) : ink.Stitch(MathF.Abs(across), 0.007f, along, color * 0.7f);
        }
        return ink;

        Ink Zip(Ink below, float along, float across)
        {
            var tooth = along / 0.0045f - MathF.Floor(along / 0.0045f);
            return MathF.Abs(across) < 0.0026f && tooth < 0.62f ? new(steel, 1.2f, 0.75f, 1) : below.Shade(0.55f);
        }
    }

    private static Vector3 Hood(Vector3 neck, float share)
    {
        var back = Soft.Step(0.08f, -0.03f, neck.Z);
        var way = Vector3.Normalize(new(neck.X, 0, neck.Z - 0.03f));
        var (drop, rise, reach) = (0.012f + 0.12f * back, 0.026f + 0.016f * back, 0.020f + 0.020f * back);
        // Down along the back, out, and up again to the edge that lies around the neck.
        var (a, b, c) = (neck + way * 0.014f - Vector3.UnitY * (drop * 1.3f), neck + way * (reach + 0.05f) - Vector3.UnitY * (drop * 1.1f), neck + way * reach + Vector3.UnitY * rise);
        var rest = 1 - share;
        return neck * (rest * rest * rest) + a * (3 * rest * rest * share) + b * (3 * rest * share * share) + c * (share * share * share);
    }

    private static Ink Hoodie(Spot spot, Vector3 color)
    {
        var place = spot.Place;
        var isCuff = spot.Piece == 2 && place.X > 0.612f;
        var isWaist = spot.Piece < 2 && place.Y < 0.945f;
        if (isCuff || isWaist) return Fabrics.Rib(spot, color * 0.93f, 0.005f);
        var ink = Fabrics.Jersey(spot, color).Seamed(spot.Seam).Seamed(spot.Piece == 2 ? MathF.Abs(place.X - 0.612f) : spot.Piece < 2 ? MathF.Abs(place.Y - 0.945f) : 1, 0.003f);
        if (spot.Piece == 3) return ink.Hemmed(spot.Hem, 0.024f).Stitch(spot.Hem, 0.022f, spot.Along, color * 0.8f);
        if (spot.Piece != 0) return ink;
        // One pocket for both hands, open at its slanting sides.
        var pocket = MathF.Max(MathF.Max(0.955f - place.Y, place.Y - 1.10f), place.X - 0.125f + 0.45f * MathF.Max(0, place.Y - 1.02f));
        if (pocket < 0) ink = ink with { Height = ink.Height + 1.6f };
        return ink.Shade(1 - 0.25f * MathF.Exp(-MathF.Pow((pocket - 0.001f) / 0.0016f, 2))).Stitch(-pocket, 0.006f, place.X + place.Y, color * 0.8f);
    }
}
