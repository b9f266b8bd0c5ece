/*
 * Defines three tops as data: each Garment carries functions of a place on the body that tell
 * where its cloth is cut, how it fits and how it is painted. Static properties are set in the
 * order they are written, so Below has to stand before the garments that take it as Covers, and
 * All after Tee and Shirt; otherwise they would pick up null. The three share DrawnIn, and
 * Underwear adapts it for its tank top.
 */
using System.Numerics;
using Moxaris.ContentBuilder.Body;

namespace Moxaris.ContentBuilder.Wardrobe;

/// <summary>T-shirts, shirts and sweaters.</summary>
public static class Tops
{
    /// <summary>What tops hang over.</summary>
    internal static Garment[] Below { get; } =
    [
        .. Underwear.All.Where(garment => garment.Style.StartsWith("underwearTop", StringComparison.Ordinal)),
        .. Underwear.BelowTops,
    ];

    /// <summary>
    /// Below something open, tops lie closer wherever nobody sees the skin below them, though not beside and behind the hips, where trousers are. Sleeves end
    /// before those above, and less is seen of what hangs out.
    /// </summary>
    internal static Vector2 DrawnIn(Vector3 place)
    {
        // X of the result is how much closer the cloth lies, Y how far its end draws back. Along
        // sleeves, Y grows from 0 at 0.56 from the middle to 0.02 at 0.64, so the T-shirt, whose
        // sleeves end at 0.345, keeps their length.
        if (Cuts.IsSleeve(place)) return new(0.004f, 0.02f * Soft.Step(0.56f, 0.64f, MathF.Abs(place.X)));
        var front = Soft.Step(0.08f, 0.12f, place.Z);
        var room = MathF.Max(Soft.Step(1.0f, 1.08f, place.Y), 0.9f * front);
        // Drawn up, hems lie over what wide hips push out farther.
        var hem = 0.007f * Soft.Step(0.985f, 0.945f, place.Y);
        // The belly, seen between open fronts, may be wider than the hips: the waistbands of skirts would come through.
        var belly = 0.007f * front * Soft.Step(0.055f, 0.02f, MathF.Abs(place.X)) * Soft.Step(0.93f, 0.97f, place.Y) * Soft.Step(1.08f, 1.03f, place.Y);
        // Jackets lie closer where a broad chest ends above a slim waist.
        var belowChest = 0.007f * front * Soft.Step(1.06f, 1.11f, place.Y) * Soft.Step(1.24f, 1.19f, place.Y);
        // Beside the waist, at Y 1.15 and Z 0, room is 1 and the corrections are 0, which gives
        // (0.005, 0). Behind, at Y 0.94, room is 0 and the hem term remains: (-0.007, 0.018), so
        // the cloth lies farther out there and ends higher.
        return new(room * float.Lerp(0.002f, 0.005f, Soft.Step(1.29f, 1.24f, place.Y)) - hem - belly + belowChest,
            (0.018f + 0.005f * front) * Soft.Step(1.08f, 0.95f, place.Y));
    }

    /// <summary>
    /// The box given to Cloth picks the part of the body to work on, and each Keep cuts where its
    /// function passes zero: the hem at 0.920, the sleeves at 0.345. The box has to stay wider than
    /// these edges, or it would end the cloth before they do. In Paint, Piece &lt; 2 leaves the
    /// sleeves out of the ribbed neckband.
    /// </summary>
    public static Garment Tee { get; } = new()
    {
        Style = "shirt-0001-tee",
        Name = "T-shirt",
        Cut = body => new Cloth(body, place => place.Y is > 0.8f and < 1.5f && MathF.Abs(place.X) < 0.45f)
            .Keep(place => place.Y - 0.920f)
            .Keep(place => 0.345f - place.X)
            .Keep(Cuts.Neckline(0.085f, 1.402f, 1.442f))
            .SewTop(),
        Pieces = Cuts.Top,
        Fit = new()
        {
            Lift = 0.005f,
            Snug = 0.003f,
            HipLift = 0.0155f,
            Ease = place => Cuts.Armhole(place) > 0 ? new(1.08f, 1) : new(Cuts.Hips(place, 1.04f, 0.98f) + Cuts.Waist(place, 0.12f), 1),
            Hold = place => Soft.Step(1.40f, 1.44f, place.Y) * Soft.Step(0.16f, 0.10f, MathF.Abs(place.X)),
            DrawnIn = DrawnIn,
        },
        Over = Bottoms.Widest,
        Covers = Below,
        Collision = new(1),
        Colors = [("oat", 0xE7E2D8), ("navy", 0x2F3B52), ("cherry", 0xD9485F), ("sage", 0x8FB39A)],
        Paint = (spot, color) => spot.Hem < 0.018f && spot.Place.Y > 1.36f && spot.Piece < 2
            ? Fabrics.Rib(spot, color * 0.97f, 0.004f).Seamed(MathF.Abs(spot.Hem - 0.0175f), 0.002f)
            : Fabrics.Jersey(spot, color)
                .Seamed(spot.Seam)
                .Hemmed(spot.Hem, 0.02f)
                .Stitch(spot.Hem, 0.018f, spot.Along, color * 0.86f)
                .Stitch(spot.Hem, 0.0145f, spot.Along, color * 0.86f),
    };

    /// <summary>
    /// The hem runs at 0.885 near the middle and climbs to 0.915 from X 0.15 on, which leaves
    /// tails. TopsAbove counts on 0.885 as the lowest hem, so a longer shirt needs a change there
    /// too. The collar grows from the neck edge except for a strip in front, up to X 0.004, where
    /// it stays open.
    /// </summary>
    public static Garment Shirt { get; } = new()
    {
        Style = "shirt-0002-oxford",
        Name = "Oxford shirt",
        Cut = body => new Cloth(body, place => place.Y is > 0.8f and < 1.5f && MathF.Abs(place.X) < 0.72f)
            .Keep(place => place.Y - 0.885f - 0.03f * Soft.Step(0.09f, 0.15f, place.X))
            .Keep(place => Cuts.Cuff - place.X)
            .Keep(Cuts.Neckline(0.080f, 1.405f, 1.444f))
            .SewTop()
            .Thin(0.0165f).Extend(body, place => place.Y > 1.38f && place.X < 0.15f && (place.Z < 0.05f || place.X > 0.004f),
                6, (neck, share) => body.Common.Off(Necks.Collar(neck, share, 0.035f, fold: 0.015f, isPointed: true), 0.008f + 0.010f * share),
                below: (neck, share) => body.Common.Off(Necks.Collar(neck, share, 0.028f, fold: 0.005f, isPointed: true), 0.004f + 0.003f * share)),
        Pieces = [.. Cuts.Top, Necks.Piece],
        Fit = new()
        {
            Lift = 0.006f,
            HipLift = 0.0155f,
            Ease = place => Cuts.Armhole(place) > 0 ? Cuts.Sleeve(place, 1.06f, 1.12f) : new(Cuts.Hips(place, 1.04f, 0.98f) + Cuts.Waist(place, 0.13f), 1),
            Hold = place => Soft.Step(1.38f, 1.43f, place.Y) * Soft.Step(0.16f, 0.10f, MathF.Abs(place.X))
                + 0.4f * Cuts.AtCuff(place),
            Crease = place => Creases.Of(place, 0.8f),
            DrawnIn = DrawnIn,
            ExtensionHold = _ => 1,
        },
        // Who walks shows the inside of its tails.
        IsLined = place => place.Y < 0.95f || Cuts.IsInCuff(place),
        Over = Bottoms.Widest,
        Covers = Below,
        HasCollar = true,
        Collision = new(1),
        Colors = [("sky blue", 0x9DB9DA), ("white", 0xF0EDE6), ("forest green", 0x44634F)],
        Paint = Oxford,
    };

    /// <summary>
    /// Paint ribs the sleeves beyond Cuts.Ribs, the body from its cut at 0.925 up to 0.968, and
    /// piece 3, the neck. Piece numbers follow the order of Pieces, so Necks.Piece has to stay
    /// behind those of Cuts.Top.
    /// </summary>
    public static Garment[] All { get; } =
    [
        Tee,
        Shirt,
        new()
        {
            Style = "shirt-0003-knit",
            Name = "Turtleneck",
            Cut = body => new Cloth(body, place => place.Y is > 0.8f and < 1.5f && MathF.Abs(place.X) < 0.72f)
                .Keep(place => place.Y - 0.925f).Keep(place => Cuts.Cuff - place.X).Keep(Cuts.Neckline(0.076f, 1.418f, 1.446f)).SewTop()
                .Thin(0.0175f).Extend(body, place => place.Y > 1.38f && place.X < 0.15f, 5, (neck, share) => Necks.Turtleneck(neck, share, 0.045f)),
            Pieces = [.. Cuts.Top, Necks.Piece],
            Fit = new()
            {
                Lift = 0.008f,
                HipLift = 0.0155f,
                Ease = place => Cuts.Armhole(place) > 0
                    ? Cuts.Sleeve(place, 1.05f, 0.92f)
                    : new(Cuts.Hips(place, 1.04f, 0.90f) + Cuts.Waist(place, 0.13f), 1.01f),
                Hold = place => Soft.Step(1.40f, 1.44f, place.Y) * Soft.Step(0.16f, 0.10f, MathF.Abs(place.X))
                    + 0.4f * Cuts.AtCuff(place),
                Crease = place => Creases.Of(place, 0.5f),
                DrawnIn = DrawnIn,
                ExtensionHold = _ => 1,
                Stiffness = 0.5f,
                Smoothing = 12,
            },
            Thickness = 0.005f,
            Over = Bottoms.Widest,
            Covers = Below,
            HasCollar = true,
            Collision = new(1),
            Colors = [("oat", 0xD9C7A6), ("burgundy", 0x8C3B46), ("blue", 0x3C5A78)],
            Paint = (spot, color) => (spot.Piece == 2 ? spot.Place.X > Cuts.Ribs : spot.Piece < 2 && spot.Place.Y < 0.968f) || spot.Piece == 3
                ? Fabrics.Rib(spot, color * 0.95f, 0.009f)
                : Fabrics.Knit(spot, color).Seamed(spot.Seam, 0.005f),
        },
    ];

    private static Ink Oxford(Spot spot, Vector3 color)
    {
        var place = spot.Place;
        // Stripes repeat every 0.009 and fill 0.26 of that, about 0.0023. Floor keeps the fraction
        // between 0 and 1 left of zero as well: at -0.0045 it is 0.5, the middle of a stripe,
        // where a remainder would give -0.5 and lose it.
        var stripe = MathF.Abs(spot.Flat.X / 0.009f - MathF.Floor(spot.Flat.X / 0.009f) - 0.5f) < 0.13f;
        var ink = Fabrics.Canvas(spot, stripe ? Vector3.Lerp(color, Vector3.One, 0.45f) : color)
            .Seamed(spot.Seam, 0.006f)
            .Stitch(spot.Seam, 0.005f, spot.Along, color * 0.85f)
            .Hemmed(spot.Hem, 0.010f).Stitch(spot.Hem, 0.0085f, spot.Along, color * 0.85f);
        // Cuffs are the last 0.060 of the sleeves. Their seam is drawn at 0.058 from the end, just
        // inside the raised part.
        if (spot.Piece == 2 && place.X > Cuts.Cuff - 0.060f)
            return ink.Seamed(MathF.Abs(place.X - Cuts.Cuff + 0.058f), 0.003f) with { Height = ink.Height + 0.8f };
        if (spot.Piece != 0) return ink;
        // The band with the buttons, and a pocket on the chest.
        ink = ink.Shade(1 - 0.2f * MathF.Exp(-MathF.Pow((place.X - 0.0165f) / 0.001f, 2))).Stitch(place.X, 0.014f, place.Y, color * 0.85f);
        // The raised part has no other bound towards lower X, so its one step is at 0.0165, under
        // the dark line drawn above. Move both together.
        if (place.X < 0.0165f) ink = ink with { Height = ink.Height + 0.9f };
        // Button centres lie at X 0 and at Y 0.9425, 1.0275 and so on, 0.085 apart. Below 0.9 the
        // remainder is negative, which keeps the distance above 0.0425, so no button lands on the
        // hem.
        var button = new Vector2(place.X, (place.Y - 0.9f) % 0.085f - 0.0425f).Length();
        return button < 0.0055f ? new(new(button is > 0.0012f and < 0.0022f ? 0.55f : 0.93f), 1.5f, 0.65f) : ink;
    }
}
