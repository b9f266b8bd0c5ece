using System.Numerics;
using Moxaris.ContentBuilder.Body;

namespace Moxaris.ContentBuilder.Wardrobe;

/// <summary>Trousers and shorts.</summary>
public static class Bottoms
{
    /// <summary>Where long trousers and slim ones end on the skin, and both ends of joggers' ribs, which sit above sneakers.</summary>
    private const float Ankle = 0.088f, AboveShoes = 0.104f, CuffEnd = 0.112f, Cuff = 0.195f;

    private static readonly Vector3 yarn = Palette.Of(0xD9A55B);

    private static readonly Fit trousers = new()
    {
        Lift = 0.005f,
        Ease = place => new(1.03f, 1 + 0.01f * Soft.Step(0.42f, 0.2f, place.Y)),
        Hold = place => Soft.Step(0.98f, 1.01f, place.Y),
        GoesOverShoes = true,
        Crease = place => Creases.Of(place, 0.35f),
        Worn = _ => 1,
        Stiffness = 0.5f,
    };

    private static readonly Fit shorts = trousers with
    {
        GoesOverShoes = false,
        Ease = place => new(1.03f + 0.06f * Soft.Step(0.88f, 0.62f, place.Y), 1),
    };

    /// <summary>All trousers are made like them.</summary>
    private static readonly Garment jeans = new()
    {
        Style = "pants-0001-jeans",
        Name = "Jeans",
        Cut = body => Legs(body, AboveShoes, Fall(new(0.054f, 0.064f), new(0.045f, 0.052f))),
        Pieces = Cuts.Legs,
        HasCentreSeam = true,
        Fit = trousers,
        // Over shoes, one looks into the hems.
        Margin = 0.08f,
        IsLined = place => place.Y < 0.24f,
        Covers = Shoes.Socks,
        Collision = new(Mode: "Blend"),
        Colors = [("indigo", 0x2E4468), ("black", 0x25262B), ("light blue", 0x7FA0C4)],
        Paint = Jeans,
    };

    public static Garment[] All { get; } =
    [
        jeans,
        jeans with
        {
            Style = "pants-0002-joggers",
            Name = "Joggers",
            Cut = body => Legs(body, CuffEnd, place => place.Y > Cuff ? Widen(place, Shin(place.Y), new(0.056f), Soft.Step(0.52f, 0.36f, place.Y)) : place),
            Fit = trousers with
            {
                GoesIntoBoots = true,
                Lift = 0.006f,
                Ease = place => new(1.05f - 0.05f * Soft.Step(Cuff + 0.025f, Cuff - 0.01f, place.Y), 1 + 0.05f * Soft.Step(0.40f, 0.20f, place.Y)),
                Crease = place => Creases.Of(place, 0.3f),
                Stiffness = 0.4f,
            },
            Thickness = 0.003f,
            Colors = [("grey", 0x7E838F), ("black", 0x26272E), ("olive", 0x5A6B54)],
            Paint = Joggers,
        },
        jeans with
        {
            Style = "pants-0003-chinos",
            Name = "Chinos",
            Cut = body => Legs(body, Ankle, Fall(new(0.062f, 0.073f), new(0.056f, 0.074f))),
            Colors = [("sand", 0xC9AF87), ("navy", 0x2B3550), ("brick", 0x9C4F3C)],
            Paint = Twill,
        },
        jeans with
        {
            Style = "pants-0004-wide",
            Name = "Wide trousers",
            Cut = body => Legs(body, Ankle, Fall(new(0.080f, 0.092f), new(0.090f, 0.108f), from: 0.84f)),
            Fit = trousers with { Crease = place => Creases.Of(place, 0.15f), Worn = _ => 0.4f },
            Colors = [("cream", 0xE3DACA), ("charcoal", 0x3A3B44), ("moss", 0x66704A)],
            Paint = (spot, color) => Pressed(spot, Twill(spot, color)),
        },
        new()
        {
            Style = "shorts-0001-denim",
            Name = "Denim shorts",
            Cut = body => Legs(body, 0.665f),
            Pieces = Cuts.Legs,
            HasCentreSeam = true,
            Fit = shorts,
            Margin = 0.1f,
            IsLined = place => place.Y < 0.76f,
            Colors = [("blue", 0x5D83B3), ("black", 0x25262B), ("ecru", 0xDAD6CC)],
            Paint = Jeans,
        },
        new()
        {
            Style = "shorts-0002-sport",
            Name = "Sport shorts",
            Cut = body => Legs(body, 0.615f),
            Pieces = Cuts.Legs,
            HasCentreSeam = true,
            Margin = 0.1f,
            IsLined = place => place.Y < 0.76f,
            Fit = shorts with { Ease = place => new(1.06f + 0.26f * Soft.Step(0.90f, 0.62f, place.Y), 1), Stiffness = 0.25f },
            Colors = [("navy", 0x1F2A44), ("red", 0xC7402F)],
            Paint = Sport,
        },
    ];

    /// <summary>The trousers, shorts and skirts that stand out most. Tops have to lie over them.</summary>
    internal static Garment[] Widest { get; } =
        [.. All.Where(garment => garment.Style is "pants-0002-joggers" or "shorts-0002-sport"), Skirts.Flared];

    private static Cloth Legs(BodySurface body, float hem, Func<Vector3, Vector3>? form = null) =>
        new Cloth(body, place => place.Y is > 0.02f and < 1.1f && MathF.Abs(place.X) < 0.3f)
            .Keep(place => place.Y - hem).Keep(place => 1.045f + 0.1f * MathF.Min(0, 0.02f - place.Z) - place.Y).Reshape(form ?? (place => place)).SewLegs();

    /// <summary>
    /// Legs that fall in one line from the thighs onto the shoes, and reach down further behind them than in front. They are at least half as
    /// wide and deep as asked for at knee and hem.
    /// </summary>
    private static Func<Vector3, Vector3> Fall(Vector2 knee, Vector2 hem, float from = 0.68f) => place =>
    {
        place = Widen(place, Shin(place.Y) with { Z = -0.004f }, Vector2.Lerp(knee, hem, Soft.Step(0.5f, Ankle, place.Y)),
            Soft.Step(from, from - 0.14f, place.Y));
        return place + Vector3.UnitY * (0.24f * place.Z) * Soft.Step(0.3f, Ankle, place.Y);
    };

    /// <summary>Leads what is inside an upright tube out onto it, as far as asked for. Its reach is half its size sideways and forwards.</summary>
    private static Vector3 Widen(Vector3 place, Vector3 middle, Vector2 reach, float share)
    {
        var way = place - middle;
        return place + way * (share * MathF.Max(0, 1 / new Vector2(way.X / reach.X, way.Z / reach.Y).Length() - 1));
    }

    /// <summary>The middle of the lower leg at a height.</summary>
    private static Vector3 Shin(float height)
    {
        var (knee, foot) = (Skeleton.Joint("RightLowerLeg"), Skeleton.Joint("RightFoot"));
        return Vector3.Lerp(foot, knee, (height - foot.Y) / (knee.Y - foot.Y)) with { Y = height };
    }

    private static bool IsBand(Spot spot, float width) => spot.Hem < width && spot.Place.Y > 0.9f;

    private static Ink Jeans(Spot spot, Vector3 color)
    {
        var place = spot.Place;
        // Its dye bleeds into the yarn that it is sewn with.
        var thread = Vector3.Lerp(color, yarn, 0.5f);
        var wear = 0.20f * MathF.Exp(-MathF.Pow((place.Y - 0.68f) / 0.16f, 2) - MathF.Pow((place.X - 0.10f) / 0.045f, 2))
            + 0.12f * MathF.Exp(-spot.Edge / 0.004f);
        var ink = Fabrics.Denim(spot, color, wear);
        if (IsBand(spot, 0.038f))
        {
            var button = new Vector2(place.X, spot.Hem - 0.019f).Length();
            if (spot.Piece == 0 && button < 0.009f) return new(new Vector3(0.66f, 0.48f, 0.30f) * (button < 0.0055f ? 1 : 0.75f), 2.2f, 0.7f, 1);
            // Loops for a belt.
            if (MathF.Abs(place.X - 0.075f) < 0.006f) return ink.Stitch(MathF.Abs(place.X - 0.075f), 0.0035f, place.Y, thread) with { Height = 2.2f };
            return ink.Stitch(spot.Hem, 0.035f, spot.Along, thread).Stitch(spot.Hem, 0.003f, spot.Along, thread).Seamed(MathF.Abs(spot.Hem - 0.038f), 0.001f);
        }
        // The outer seam is plain below the hip.
        var isPlain = place.X > 0.11f && place.Y < 0.90f;
        ink = ink.Seamed(spot.Seam, 0.006f)
            .Stitch(isPlain ? 1 : spot.Seam, 0.004f, spot.Along, thread)
            .Hemmed(spot.Hem, 0.016f)
            .Stitch(spot.Hem, 0.014f, spot.Along, thread);
        if (place.Y < 0.8f) return ink;
        if (spot.Piece == 1)
        {
            // A patch pocket that comes to a point, with a curve stitched across it.
            var (x, y) = (place.X - 0.078f, place.Y - 0.925f);
            var pocket = MathF.Max(MathF.Abs(x) - 0.044f, MathF.Max(y - 0.05f, -y - 0.058f + 0.35f * MathF.Abs(x)));
            return Pocket(ink, pocket, x + y, thread).Stitch(pocket < -0.006f ? MathF.Abs(y - 0.004f + 6 * x * x) : 1, 0, x, thread);
        }
        // The fly runs down from the band and turns to the middle.
        const float Fly = 0.026f;
        ink = ink.Stitch(MathF.Abs(new Vector2(place.X, 0.7f * MathF.Max(0, 0.965f - place.Y)).Length() - Fly), 0, place.Y, thread);
        // The front pocket opens in a curve below the band.
        var opening = new Vector2((place.X - 0.165f) / 0.085f, (place.Y - 1.012f) / 0.085f).Length() - 1;
        var sewn = ink.Shade(1 - 0.35f * MathF.Exp(-MathF.Pow(opening * 0.085f / 0.0016f, 2)))
            .Stitch(opening * 0.085f, 0.005f, place.X + place.Y, thread)
            .Stitch(opening * 0.085f, 0.009f, place.X + place.Y, thread);
        return sewn with { Height = ink.Height + (opening < 0 ? -0.8f : 0) };
    }

    private static Ink Pocket(Ink ink, float distance, float along, Vector3 thread)
    {
        ink = ink.Shade(1 - 0.3f * MathF.Exp(-MathF.Pow(distance / 0.0014f, 2)))
            .Stitch(-distance, 0.003f, along, thread)
            .Stitch(-distance, 0.007f, along, thread);
        return distance < 0 ? ink with { Height = ink.Height + 1.3f } : ink;
    }

    /// <summary>Smooth cotton, with slanted pockets in front and slits behind.</summary>
    private static Ink Twill(Spot spot, Vector3 color)
    {
        var (place, thread) = (spot.Place, color * 0.78f);
        var ink = Fabrics.Canvas(spot, color);
        if (IsBand(spot, 0.036f))
        {
            var button = new Vector2(place.X, spot.Hem - 0.018f).Length();
            if (spot.Piece == 0 && button < 0.0075f) return new(color * (button < 0.005f ? 0.55f : 0.4f), 1.8f, 0.5f);
            return ink.Stitch(spot.Hem, 0.033f, spot.Along, thread).Seamed(MathF.Abs(spot.Hem - 0.036f), 0.001f);
        }
        ink = ink.Seamed(spot.Seam, 0.005f).Hemmed(spot.Hem, 0.03f);
        if (place.Y < 0.8f) return ink;
        // Its opening is a line: slanted from the band to the outer seam, or level.
        var (along, opening) = spot.Piece == 0
            ? (place.Y - 0.935f, place.X - 0.118f - 0.45f * (1.0f - place.Y))
            : (place.X - 0.078f, place.Y - 0.945f);
        return MathF.Abs(along) < (spot.Piece == 0 ? 0.07f : 0.048f)
            ? ink.Shade(1 - 0.4f * MathF.Exp(-MathF.Pow(opening / 0.0016f, 2))).Stitch(-opening, 0.005f, along, thread)
            : ink;
    }

    /// <summary>The line that an iron leaves down each leg.</summary>
    private static Ink Pressed(Spot spot, Ink ink)
    {
        var off = (spot.Place.X - Shin(spot.Place.Y).X) / 0.004f;
        return spot.Place.Y > 0.93f ? ink : ink.Shade(1 + 0.07f * MathF.Exp(-off * off)) with { Height = ink.Height + 2.2f * MathF.Exp(-MathF.Abs(off) / 3) };
    }

    /// <summary>Whether joggers have ribs there: around the waist and the ankles.</summary>
    internal static bool IsJoggersRib(Spot spot) => IsBand(spot, 0.04f) || spot.Place.Y < Cuff - 0.01f;

    private static Ink Joggers(Spot spot, Vector3 color)
    {
        var place = spot.Place;
        if (IsJoggersRib(spot)) return Fabrics.Rib(spot, color * 0.92f, 0.0055f);
        var ink = Fabrics.Jersey(spot, color).Seamed(spot.Seam, 0.006f).Seamed(MathF.Abs(place.Y - Cuff + 0.01f), 0.003f);
        // Two ends of a cord hang from the band.
        if (spot.Piece == 0 && place.Y > 0.86f && MathF.Abs(place.X - 0.012f - 0.05f * (1.0f - place.Y)) is < 0.003f and var off)
            return new(new Vector3(0.92f) * (0.8f + 0.2f * MathF.Cos(place.Y * 2200)), 2.4f * MathF.Sqrt(1 - MathF.Pow(off / 0.003f, 2)));
        var pocket = place.X - 0.128f - 0.35f * (1.0f - place.Y);
        return spot.Piece == 0 && place.Y is > 0.86f and < 1.0f
            ? ink.Shade(1 - 0.35f * MathF.Exp(-MathF.Pow(pocket / 0.0016f, 2))).Stitch(-pocket, 0.005f, place.Y, color * 0.75f)
            : ink;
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
