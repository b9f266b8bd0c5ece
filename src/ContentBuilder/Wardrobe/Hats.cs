using System.Numerics;
using Moxaris.ContentBuilder.Body;

namespace Moxaris.ContentBuilder.Wardrobe;

/// <summary>Hats grow out of the crown. Hair lies flat below them.</summary>
public static class Hats
{
    private static readonly Vector3 crown = new(0, 1.76f, 0.03f);

    /// <summary>The crown seen from above, and what is sewn on at its edge.</summary>
    private static Piece[] Pieces { get; } =
    [
        new(_ => true, crown, Vector3.UnitY, Vector3.UnitZ)
        {
            Spread = place => new Vector2(place.X, place.Z - crown.Z) is var way
                ? Vector2.Normalize(way + new Vector2(1e-5f, 0)) * (way.Length() + (crown.Y - place.Y) * 0.8f)
                : default,
        },
        new(_ => true, new(0, 1.7f, 0.03f), Vector3.UnitY, Vector3.UnitZ) { Extends = -1 },
    ];

    public static Garment[] All { get; } =
    [
        new()
        {
            Style = "hat-0001-cap",
            Name = "Cap",
            Cut = body => Crown(body, place => 0.008f + 0.026f * Soft.Step(1.68f, 1.76f, place.Y))
                .Extend(body, place => place.Z > 0.075f, 6, Visor),
            Pieces = Pieces,
            Fit = new() { Hangs = false },
            IsLined = IsSeenInside,
            Thickness = 0.0035f,
            Collision = new(HatMode: "Blendshape"),
            Colors = [("navy", 0x27324A), ("red", 0xC9402F), ("cream", 0xE9E3D6)],
            Paint = Cap,
        },
        new()
        {
            Style = "hat-0002-beanie",
            Name = "Beanie",
            Cut = body => Crown(body, place =>
                0.009f + 0.004f * Soft.Step(0.047f, 0.043f, place.Y - Rim(place)) + 0.026f * MathF.Pow(Math.Clamp((place.Y - 1.655f) / 0.1f, 0, 1), 2)),
            Pieces = Pieces,
            Fit = new() { Hangs = false },
            IsLined = IsSeenInside,
            Thickness = 0.006f,
            Collision = new(HatMode: "Blendshape"),
            Colors = [("ochre", 0xD9902F), ("charcoal", 0x3B3F4A), ("sage", 0x7A8F7B)],
            Paint = (spot, color) => spot.Hem < 0.05f
                ? TurnUp(spot with { Flat = new(spot.Along, spot.Hem) }, color)
                : Fabrics.Rib(spot with { Flat = new(MathF.Atan2(spot.Place.X, spot.Place.Z - crown.Z) * 0.1f, 0) }, color * 0.97f, 0.0085f),
        },
        Headscarf.Garment,
    ];

    /// <summary>The height of the rim: above the brows and the ears, and down behind the head.</summary>
    public static float Rim(Vector3 place) => 1.654f + 0.018f * Soft.Step(0.02f, 0.13f, place.Z) - 0.036f * Soft.Step(0.01f, -0.085f, place.Z);

    /// <summary>From below one looks far in between the hat and the hair.</summary>
    private static bool IsSeenInside(Vector3 place) => place.Y < Rim(place) + 0.06f;

    /// <summary>The skin above the rim, lifted.</summary>
    private static Cloth Crown(BodySurface body, Func<Vector3, float> lift) => new Cloth(body, place => place.Y > 1.56f && MathF.Abs(place.X) < 0.2f)
        .Keep(place => place.Y - Rim(place))
        .Lift(lift);

    /// <summary>Out over the brow, bent down at both sides.</summary>
    private static Vector3 Visor(Vector3 edge, float share)
    {
        var side = Math.Clamp(edge.X / 0.094f, -1, 1);
        var reach = MathF.Sqrt(1 - side * side) * share;
        return edge + new Vector3(0, -0.012f * reach - 0.05f * side * side * reach, 0.074f * reach + 0.0008f * share);
    }

    /// <summary>The band of a beanie, thick as it is folded.</summary>
    private static Ink TurnUp(Spot spot, Vector3 color)
    {
        var rib = Fabrics.Rib(spot, color, 0.0085f);
        return rib.Seamed(MathF.Abs(spot.Hem - 0.049f), 0.003f) with { Height = 4 + rib.Height };
    }

    private static Ink Cap(Spot spot, Vector3 color)
    {
        if (spot.Piece == 1)
        {
            var row = spot.Hem / 0.008f - MathF.Floor(spot.Hem / 0.008f);
            return Fabrics.Canvas(spot, color * 0.95f).Stitch(row * 0.008f, 0.004f, spot.Along, color * 0.75f);
        }
        // Six panels meet at a button on top.
        var place = spot.Place - crown;
        var (angle, out1) = (MathF.Atan2(place.X, place.Z) / (MathF.PI / 3), new Vector2(place.X, place.Z).Length());
        var seam = MathF.Abs(angle - MathF.Round(angle)) * MathF.PI / 3 * out1;
        if (out1 < 0.009f) return new(color * 0.85f, 5 * MathF.Sqrt(1 - MathF.Pow(out1 / 0.009f, 2)));
        var ink = Fabrics.Canvas(spot, color)
            .Seamed(seam, 0.005f)
            .Stitch(seam, 0.004f, out1, color * 0.75f)
            .Hemmed(spot.Hem, 0.018f)
            .Stitch(spot.Hem, 0.0165f, spot.Along, color * 0.75f);
        // An eyelet in each panel.
        var hole = new Vector2((MathF.Abs(angle - MathF.Floor(angle) - 0.5f)) * MathF.PI / 3 * out1, out1 - 0.062f).Length();
        return hole < 0.0035f ? hole < 0.0018f ? new(new(0.05f), -1) : ink.Shade(0.75f) with { Height = ink.Height + 0.8f } : ink;
    }
}
