using System.Numerics;
using Moxaris.ContentBuilder.Wardrobe;

namespace Moxaris.ContentBuilder.Templates;

/// <summary>How the elements of the templates are cut, painted and divided into regions.</summary>
internal static partial class Designs
{
    /// <summary>How wide ribs and bands are that have a colour of their own.</summary>
    private const float Trim = 0.044f;

    private static readonly Vector3 steel = new(0.72f, 0.71f, 0.69f);

    public static Element Tee { get; } = new()
    {
        RegionNames = ["Body", "Sleeves", "Trim"],
        Region = spot => spot is { Piece: < 2, Hem: < 0.018f, Place.Y: > 1.36f } or { Piece: 2, Hem: < 0.02f } ? 3 : spot.Piece == 2 ? 2 : 1,
        Paint = Tops.Tee.Paint,
    };

    public static Element Hoodie { get; } = new()
    {
        RegionNames = ["Body", "Sleeves", "Hood", "Trim"],
        Region = spot => spot.Piece == 3 ? 3 : spot.Hem < Trim || IsPouch(spot) ? 4 : spot.Piece == 2 ? 2 : 1,
        Paint = (spot, color) =>
        {
            if (spot.Piece == 3) return Fabrics.Jersey(spot, color).Hemmed(spot.Hem, 0.024f).Stitch(spot.Hem, 0.022f, spot.Along, color * 0.7f);
            if (spot.Hem < Trim) return Fabrics.Rib(spot, color);
            var ink = Fabrics.Jersey(spot, color).Seamed(spot.Seam).Seamed(spot.Hem - Trim, 0.004f);
            return spot.Piece == 0 ? ink.Pocket(Pouch(spot.Place), spot.Place, color) : ink;
        },
    };

    public static Element TrackPants { get; } = new()
    {
        RegionNames = ["Legs", "Bands", "Stripes"],
        Region = spot => Bottoms.IsJoggersRib(spot) ? 2 : spot.Seam < SideStripe && spot.Place.X > 0.1f ? 3 : 1,
        Paint = (spot, color) => Bottoms.IsJoggersRib(spot)
            ? Fabrics.Rib(spot, color)
            : Fabrics.Jersey(spot, color).Seamed(spot.Place.X > 0.1f ? MathF.Abs(spot.Seam - SideStripe) : spot.Seam, 0.004f),
    };

    /// <summary>The upper, the sole, toe and heel, and the tongue with its laces.</summary>
    public static Element Sneakers { get; } = new()
    {
        RegionNames = ["Upper", "Sole", "Tips", "Laces"],
        Region = spot => spot.Piece > 0 ? 2 : Shoes.IsTongue(spot.Place) ? 4 : Shoes.ToeCap(spot.Place) > 0 || Shoes.HeelCounter(spot.Place) > 0 ? 3 : 1,
        Paint = Cut("shoes-0001-sneakers").Paint,
    };

    public static Element TankTop { get; } = new()
    {
        RegionNames = ["Body", "Trim"],
        Region = spot => spot.Hem < 0.012f ? 2 : 1,
        Paint = Cut("underwearTop-0002-tankTop").Paint,
    };

    /// <summary>The front panels, the visor, and the panels at the back.</summary>
    public static Element Cap { get; } = new()
    {
        RegionNames = ["Front", "Visor", "Back"],
        Region = spot => spot.Piece == 1 ? 2 : spot.Place.Z - 0.03f > 0.577f * MathF.Abs(spot.Place.X) ? 1 : 3,
        Paint = Cut("hat-0001-cap").Paint,
    };

    private const float SideStripe = 0.024f;

    /// <summary>A garment of the wardrobe, by its style.</summary>
    public static Garment Cut(string style) => WardrobeContent.Garments.Single(garment => garment.Style == style);

    private static bool IsPouch(Spot spot) => spot.Piece == 0 && Pouch(spot.Place) < 0;

    /// <summary>The distance to one pocket for both hands, which stands on the band and is open at its slanting sides; negative inside.</summary>
    private static float Pouch(Vector3 place) => MathF.Max(place.Y - 1.10f, place.X - 0.125f + 0.45f * MathF.Max(0, place.Y - 1.02f));

    private static Ink Pocket(this Ink ink, float distance, Vector3 place, Vector3 color)
    {
        if (distance < 0) ink = ink with { Height = ink.Height + 1.6f };
        return ink.Shade(1 - 0.45f * MathF.Exp(-MathF.Pow((distance - 0.001f) / 0.0016f, 2))).Stitch(-distance, 0.006f, place.X + place.Y, color * 0.7f);
    }
}
