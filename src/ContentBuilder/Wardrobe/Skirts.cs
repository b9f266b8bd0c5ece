/*
 * Describes skirts and dresses as garments whose Cut runs only when it is given a body. A Cut
 * trims a band or a dress top from the cloth around the body, lengthens its lower edge along the
 * path that Flare returns, and divides what hangs into front and back for Panels. Fit, Paint and
 * the other settings stand beside it, with OnHips and Summer as shared helpers. Heights in one
 * garment depend on each other: the trimming height, the edge chosen for Extend and the top given
 * to Flare must move together.
 */
using System.Numerics;
using Moxaris.ContentBuilder.Body;

namespace Moxaris.ContentBuilder.Wardrobe;

/// <summary>Cloth that hangs from a waistband around both legs.</summary>
public static class Skirts
{
    /// <summary>
    /// The axis that the hanging cloth shares: Panels and Divide split front from back at its Z,
    /// and Flare spreads around it. It stands above Panels because static initializers run from top
    /// to bottom, and Panels copies its value.
    /// </summary>
    internal static readonly Vector3 Middle = new(0, 0, 0.025f);

    /// <summary>Front and back of what hangs.</summary>
    private static Piece[] Panels { get; } =
    [
        new(place => place.Z > Middle.Z, Middle, Vector3.UnitY, Vector3.UnitZ) { Extends = -1 },
        new(_ => true, Middle, Vector3.UnitY, -Vector3.UnitZ) { Extends = -1 },
    ];

    /// <summary>
    /// Panels must be initialized before this, and this before All, which would otherwise hold a
    /// null. The kept band runs from 1.045 to 1.085, so the test for heights below 1.06 picks its
    /// lower edge and leaves the waist alone. With a length of 0.50 the hem comes to 0.545.
    /// </summary>
    public static Garment Flared { get; } = new()
    {
        Style = "skirt-0001-flared",
        Name = "Flared skirt",
        Cut = body => new Cloth(body, place => place.Y is > 0.98f and < 1.15f && MathF.Abs(place.X) < 0.25f)
            .Keep(place => place.Y - 1.045f).Keep(place => 1.085f - place.Y)
            .Extend(body, place => place.Y < 1.06f, 17, Flare(body, 1.045f, 0.50f, 0.215f))
            .Divide(place => place.Z - Middle.Z),
        Pieces = [.. Cuts.Vest, .. Panels],
        Fit = new()
        {
            Lift = 0.007f,
            Ease = place => new(place.Y < 1.0f ? 1.10f : 1, 1),
            Hold = place => 1,
            ExtensionHold = OnHips,
            Crease = place => new(1.01f, 1),
            Stiffness = 0.25f,
            LegRoom = 0.006f,
        },
        BoneBlending = 3,
        Margin = 0.12f,
        Colors = [("midnight", 0x2F3040), ("coral", 0xC65D57), ("sand", 0xD8C7A8)],
        Paint = (spot, color) => spot.Piece < 2
            ? Fabrics.Canvas(spot, color * 0.95f).Stitch(spot.Hem, 0.003f, spot.Along, color * 0.8f)
            : Fabrics.Canvas(spot, color).Seamed(spot.Seam, 0.006f).Hemmed(spot.Hem, 0.022f).Stitch(spot.Hem, 0.020f, spot.Along, color * 0.8f),
    };

    /// <summary>
    /// The same pattern with other numbers: hems come to 0.52, 0.715 and 0.62 for the summer dress,
    /// the leather skirt and the knitted dress. Dresses have more open edges, so Extend must select
    /// the lower one alone; the knitted dress also asks for X below 0.3, which leaves out the cuff.
    /// Their Divide has a second condition that limits the split to the skirt part.
    /// </summary>
    public static Garment[] All { get; } =
    [
        Flared,
        new()
        {
            Style = "dress-0001-summer",
            Name = "Summer dress",
            Cut = body => new Cloth(body, place => place.Y is > 1.0f and < 1.5f && MathF.Abs(place.X) < 0.25f)
                .Keep(place => place.Y - 1.10f)
                .Keep(Cuts.Neckline(0.088f, 1.30f, 1.33f, 0.07f))
                .Keep(Cuts.Egg(new(0.230f, 1.37f, 0.008f), new(0.115f, 0.140f, 0.12f)))
                .SewSides()
                .Extend(body, place => place.Y < 1.12f, 20, Flare(body, 1.10f, 0.58f, 0.19f))
                .Divide(place => place.Z - Middle.Z, place => place.Y < 1.11f),
            Pieces = [.. Cuts.Vest, .. Panels],
            Fit = new()
            {
                Lift = 0.006f,
                Ease = place => new(place.Y < 1.0f ? 1.10f : 1.01f, 1),
                Hold = place => Soft.Step(1.32f, 1.40f, place.Y) + Soft.Step(1.15f, 1.11f, place.Y),
                ExtensionHold = OnHips,
                Crease = place => new(1.012f, 1.004f),
                Stiffness = 0.2f,
                LegRoom = 0.006f,
            },
            BoneBlending = 3,
            IsLined = Cuts.IsAtArmpit,
            Margin = 0.12f,
            Collision = new(1),
            Colors = [("sunflower", 0xE4A63A), ("teal", 0x3F6F66), ("raspberry", 0xB9465E), ("midnight", 0x262C52)],
            Paint = Summer,
        },
        new()
        {
            Style = "skirt-0002-leather",
            Name = "Leather skirt",
            Cut = body => new Cloth(body, place => place.Y is > 0.98f and < 1.15f && MathF.Abs(place.X) < 0.25f)
                .Keep(place => place.Y - 1.045f).Keep(place => 1.085f - place.Y)
                .Extend(body, place => place.Y < 1.06f, 12, Flare(body, 1.045f, 0.33f, 0.035f))
                .Divide(place => place.Z - Middle.Z),
            Pieces = [.. Cuts.Vest, .. Panels],
            Fit = new()
            {
                Lift = 0.005f,
                Hold = _ => 1,
                ExtensionHold = place => 0.1f + OnHips(place),
                Stiffness = 0.7f,
                Crease = place => Creases.Of(place, 0.5f),
            },
            BoneBlending = 3,
            Margin = 0.22f,
            Colors = [("black", 0x24232A), ("cognac", 0x8A4B32)],
            Paint = (spot, color) => Fabrics.Leather(spot, color).Seamed(spot.Seam, 0.006f).Stitch(spot.Seam, 0.005f, spot.Along, color * 0.7f)
                .Hemmed(spot.Hem, 0.012f).Stitch(spot.Hem, 0.0105f, spot.Along, color * 0.7f),
        },
        new()
        {
            Style = "dress-0002-knit",
            Name = "Knitted dress",
            Cut = body => new Cloth(body, place => place.Y is > 0.9f and < 1.5f && MathF.Abs(place.X) < 0.72f)
                .Keep(place => place.Y - 1.02f).Keep(place => Cuts.Cuff - place.X).Keep(Cuts.Neckline(0.082f, 1.405f, 1.442f)).SewTop().Thin(0.018f)
                .Extend(body, place => place.Y < 1.04f && place.X < 0.3f, 12, Flare(body, 1.02f, 0.40f, 0.045f))
                .Divide(place => place.Z - Middle.Z, place => place.Y < 1.03f),
            Pieces = [.. Cuts.Top, .. Panels],
            Fit = new()
            {
                Lift = 0.008f,
                Ease = place => Cuts.Armhole(place) > 0 ? new(1.16f - 0.12f * Soft.Step(0.58f, 0.64f, place.X), 1.04f) : new(1.03f, 1.01f),
                Hold = place => Soft.Step(1.39f, 1.44f, place.Y) * Soft.Step(0.16f, 0.10f, MathF.Abs(place.X))
                    + 0.3f * Cuts.AtCuff(place),
                ExtensionHold = place => 0.04f,
                Skims = [1.22f, 0.94f, 0.63f],
                Crease = place => Creases.Of(place, 0.5f),
                Stiffness = 0.5f,
            },
            Thickness = 0.004f,
            BoneBlending = 16,
            Margin = 0.08f,
            // It stands off the waist: on a layer of its own, it leaves the belts of bags close to other dresses.
            Collision = new(2),
            Colors = [("burgundy", 0x7D3B49), ("oat", 0xC9BCA4)],
            Paint = (spot, color) => spot.Hem < 0.03f
                ? Fabrics.Rib(spot, color * 0.95f, 0.007f)
                : Fabrics.Knit(spot, color, 0.0075f).Seamed(spot.Piece < 3 && spot.Place.Y > 1.06f ? spot.Seam : 1, 0.004f),
        },
    ];

    /// <summary>
    /// Down from the waist over the widest part of the hips, and wider towards the hem. Between the legs the cloth runs straight
    /// from one to the other.
    /// </summary>
    internal static Func<Vector3, float, Vector3> Flare(BodySurface body, float top, float length, float spread)
    {
        // Made once for each call of Flare and kept by the returned function, so the points of one
        // skirt are measured against the same girth.
        var girth = new Girth(body, Middle, top);
        return (waist, share) =>
        {
            // Only the direction of the waist point counts, not its height or distance. It must
            // not lie on the axis, where normalizing a zero vector gives NaN. Share 0 is the top
            // and 1 the hem: with top 1.045 and length 0.50, share 0.5 lies at 0.795.
            var (way, height) = (Vector3.Normalize((waist - Middle) with { Y = 0 }), top - length * share);
            // The 0.008 keeps the cloth off the girth even where nothing is spread yet. Widening
            // begins a third of the way down, and as its step ends at 1.25, the hem at share 1 is
            // still short of the full spread.
            return new Vector3(Middle.X, height, Middle.Z) + way * (girth.At(height, way) + 0.008f + spread * Soft.Step(0.33f, 1.25f, share));
        };
    }

    private static float OnHips(Vector3 place) => Soft.Step(0.87f, 0.94f, place.Y);

    /// <summary>
    /// Paints one spot without memory of others: flowers come from hashes of their cell numbers, so
    /// neighbouring spots agree on where they are.
    /// </summary>
    private static Ink Summer(Spot spot, Vector3 color)
    {
        var ink = Fabrics.Satin(spot, color) with { Gloss = 0.3f };
        // Small flowers, each with five petals, thrown evenly over the cloth.
        const float Cell = 0.042f;
        var cell = new Vector2(MathF.Floor(spot.Flat.X / Cell), MathF.Floor(spot.Flat.Y / Cell));
        // A flower can reach beyond its own cell: with hashes from 0 to 1, its centre can be
        // 0.0105 from the border and its petals 0.012 long. So the cells around are asked too.
        for (var y = -1; y <= 1; y++)
            for (var x = -1; x <= 1; x++)
            {
                var (i, j) = ((int)cell.X + x, (int)cell.Y + y);
                var centre = new Vector2(i + 0.25f + 0.5f * Surfaces.Noise.Hash(i, j, 21), j + 0.25f + 0.5f * Surfaces.Noise.Hash(i, j, 22)) * Cell;
                // The cloth is folded in the middle: flowers near it move there, and are whole.
                var side = spot.Piece % 2 == 0 ? -1 : 1;
                // Where the flower's centre lies across the body, reckoned from this spot, as flat
                // X runs towards or away from the fold depending on the piece.
                var fromFold = spot.Place.X + side * (centre.X - spot.Flat.X);
                // Centres past the fold are dropped. Those closer than 0.014, more than the
                // longest petal, move onto it: with side -1 and a distance of 0.01, X grows by
                // 0.01 and the distance becomes 0.
                if (fromFold < 0) continue;
                if (fromFold < 0.014f) centre.X -= side * fromFold;
                var (way, size) = (spot.Flat - centre, 0.007f + 0.005f * Surfaces.Noise.Hash(i, j, 23));
                // Negative inside the flower. The cosine peaks five times around, so the outline
                // swings between 0.44 and 1 times the size, and the column number turns it.
                var petal = way.Length() - size * (0.72f + 0.28f * MathF.Cos(MathF.Atan2(way.Y, way.X) * 5 + i));
                // Each colour fades over 0.0011 across its outline, half on either side. The heart
                // is mixed in last, to lie on the petals; its 0.28 of the size stays within their
                // narrowest 0.44.
                ink = ink.Mix(Palette.Of(0xFBF3E2), Math.Clamp(0.5f - petal / 0.0011f, 0, 1)).Mix(Palette.Of(0x7A3B22),
                    Math.Clamp(0.5f - (way.Length() - size * 0.28f) / 0.0011f, 0, 1));
            }
        return ink.Seamed(spot.Seam, 0.005f).Hemmed(spot.Hem, 0.012f).Stitch(spot.Hem, 0.0105f, spot.Along, color * 0.8f);
    }
}
