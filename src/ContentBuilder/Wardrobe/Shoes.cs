/*
 * Defines sneakers, ankle boots and two kinds of socks as garments, each joining a cut, a set of
 * flat pieces and a paint function. Build makes the cloth for the foot at positive X: it measures
 * the body from above, stacks rings from the floor to the collar and divides the mesh where pieces
 * meet. The paint functions then choose material, seams and relief by piece number and by place on
 * the foot. Cuts, pieces and paint rely on the same heights and piece order, so they have to
 * change together.
 */
using System.Numerics;
using Moxaris.ContentBuilder.Body;

namespace Moxaris.ContentBuilder.Wardrobe;

/// <summary>Shoes are built up from the floor: a sole around the foot, and an upper that closes towards the ankle.</summary>
public static class Shoes
{
    /// <summary>
    /// Points in each ring. Column 0 looks to the toes (+Z), 10 to +X, 20 to the heel and 30 to -X;
    /// the triangle indices in Build rely on every ring having this many.
    /// </summary>
    private const int Columns = 40;

    /// <summary>The top of the sole's side, and the foot of the upper. The rim between both belongs to the sole.</summary>
    private const float SoleHeight = 0.026f, UpperHeight = 0.027f;

    /// <summary>
    /// Has to stay above the piece tables: static initialisers run in textual order, and the tables
    /// copy this value as their centre. Its zero height makes the rolled shaft measure upwards from
    /// the floor.
    /// </summary>
    private static readonly Vector3 ankle = new(0.108f, 0, -0.012f);

    /// <summary>Upper, both sides of the sole, and its bottom.</summary>
    private static Piece[] Pieces { get; } =
    [
        new(place => place.Y > UpperHeight, ankle, Vector3.UnitY, Vector3.UnitZ) { Spread = SpreadUpper },
        new(place => place.Y > 0.003f && place.X > Middle, new(Middle, 0, 0.05f), Vector3.UnitY, Vector3.UnitX),
        new(place => place.Y > 0.003f, new(Middle, 0, 0.05f), Vector3.UnitY, -Vector3.UnitX),
        new(_ => true, ankle, Vector3.UnitY, Vector3.UnitZ) { Spread = place => new(-place.X, place.Z) },
    ];

    /// <summary>The same for what covers the ankle, with the shaft last.</summary>
    private static Piece[] HighPieces { get; } =
    [
        Pieces[0] with { Holds = place => place.Y > UpperHeight && place.Y < Shaft },
        Pieces[1] with { Holds = place => Pieces[1].Holds(place) && place.Y < Shaft },
        Pieces[2] with { Holds = place => place.Y > 0.003f && place.Y < Shaft }, Pieces[3] with { Holds = place => place.Y < Shaft },
        new(_ => true, ankle, Vector3.UnitY, Vector3.UnitZ),
    ];

    /// <summary>Where the shaft begins.</summary>
    private const float Shaft = 0.092f;

    /// <summary>Where boots end in front; behind they are a little lower.</summary>
    internal const float BootHeight = 0.172f;

    /// <summary>What boots have for trousers that go into them.</summary>
    private const float ShaftRoom = 0.004f;

    /// <summary>
    /// The X at which the sole's sides are parted, both in the piece tables and where Build divides
    /// the cloth.
    /// </summary>
    private const float Middle = 0.112f;

    /// <summary>
    /// Has to come after HighPieces and before the shoes, whose Covers take this array while they
    /// are initialised.
    /// </summary>
    public static Garment[] Socks { get; } =
    [
        new()
        {
            Style = "socks-0001-crew",
            Name = "Crew socks",
            Cut = body => Build(body, 0.195f, 0.195f, isSock: true),
            Pieces = HighPieces,
            Fit = new() { Hangs = false },
            Colors = [("white", 0xEFECE5), ("charcoal", 0x2A2B33), ("violet", 0x6C4CD8)],
            Paint = (spot, color) => Sock(spot, color, false),
        },
        new()
        {
            Style = "socks-0002-striped",
            Name = "Striped socks",
            Cut = body => Build(body, 0.225f, 0.225f, isSock: true),
            Pieces = HighPieces,
            Fit = new() { Hangs = false },
            Colors = [("white", 0xEFECE5), ("mustard", 0xE9B44C)],
            Paint = (spot, color) => Sock(spot, color, true),
        },
    ];

    /// <summary>
    /// The back, at 0.089, is below Build's limit for high cuts (0.092 + 0.02), so the cloth isn't
    /// divided at the shaft and the four plain pieces fit.
    /// </summary>
    public static Garment Sneakers { get; } = new()
    {
        Style = "shoes-0001-sneakers",
        Name = "Sneakers",
        Cut = body => Build(body, 0.089f, 0.115f),
        Pieces = Pieces,
        Fit = new() { Hangs = false },
        Covers = Socks,
        Margin = 0.045f,
        Thickness = 0.004f,
        Hem = 0.02f,
        Colors = [("white", 0xF1EFEA), ("black", 0x23242A), ("red", 0xC8324A), ("gold", 0xD9A93F)],
        Paint = Sneaker,
    };

    /// <summary>
    /// With its back at 0.168 this counts as a high cut, so Build divides it at the shaft and piece
    /// 4 exists.
    /// </summary>
    public static Garment Boots { get; } = new()
    {
        Style = "shoes-0002-boots",
        Name = "Ankle boots",
        Cut = body => Build(body, 0.168f, BootHeight),
        Pieces = HighPieces,
        Fit = new() { Hangs = false },
        Covers = Socks,
        Margin = 0.045f,
        Thickness = 0.004f,
        Hem = 0.025f,
        Colors = [("brown", 0x6B432C), ("black", 0x222127)],
        Collision = new(Layer: 1),
        Paint = Boot,
    };

    public static Garment[] All { get; } = [Sneakers, Boots, .. Socks];

    private static Ink Sock(Spot spot, Vector3 color, bool isStriped)
    {
        var height = spot.Place.Y;
        // Two bands of 8 mm with 7 mm between them. The pattern after "is" takes in both ranges,
        // so plain socks fail the test for either.
        if (isStriped && height is > 0.175f and < 0.183f or > 0.19f and < 0.198f && isStriped) color = Palette.Of(0xC7402F);
        // The cuff's ribs follow the angle around the ankle, turned into metres at a radius of 45
        // mm; a constant second coordinate keeps them upright whatever the pattern's layout.
        // Below, toes and heel are darkened by 12 %.
        return height > 0.13f
            ? Fabrics.Rib(spot with { Flat = new(MathF.Atan2(spot.Place.X - ankle.X, spot.Place.Z - ankle.Z) * 0.045f, 0) }, color, 0.0042f)
            : Fabrics.Jersey(spot, spot.Place.Z > 0.14f || (spot.Place.Z < -0.045f && height < 0.06f) ? color * 0.88f : color);
    }

    private static Ink Boot(Spot spot, Vector3 color)
    {
        // Pieces 1 and 2 are the sole's sides and 3 its bottom. Upper (0) and shaft (4) go on
        // below as one leather, so the seams drawn by place run across both.
        if (spot.Piece is > 0 and < 4)
            return spot.Piece == 3 ? Fabrics.Rubber(spot, new(0.12f)) with { Height = HasTread(spot, 600) ? 1.5f : 0 }
                : Fabrics.Rubber(spot, new(0.13f)).Stitch(MathF.Abs(spot.Place.Y - 0.022f), 0, spot.Along, Palette.Of(0xD9A55B));
        var (place, thread) = (spot.Place, color * 0.65f);
        var ink = Fabrics.Leather(spot, color, 0.0035f).Seamed(spot.Seam, 0.003f);
        // Elastic at both ankles, and a loop to pull at the back.
        var side = MathF.Abs(place.Z - ankle.Z - 0.004f) - 0.016f + 0.18f * MathF.Max(0, 0.16f - place.Y) * 0.8f;
        // side is negative inside the elastic, a wedge around z = -0.008. It is 16 mm wide to each
        // side from a height of 0.16 upwards and narrows by 0.144 per metre below: at 0.10 it has
        // 16 - 8.6 = 7.4 mm left. Only Z counts, so the inner and the outer ankle both get one.
        if (place.Y > 0.075f && side < 0) return Fabrics.Rib(spot with { Flat = new(place.Z, 0) }, new(0.10f), 0.0035f).Hemmed(spot.Hem, 0.008f);
        if (place.Y > 0.07f) ink = ink.Stitch(side, 0.003f, place.Y, thread).Stitch(side, 0.006f, place.Y, thread);
        // Zero on the toe seam and positive towards the toes, so the stitches at 0.004 lie 4 mm in
        // front of it. The seam curves back at the sides: 20 mm from the middle it lies 1.2 mm
        // further back.
        var toe = place.Z - (0.105f - 3 * MathF.Pow(place.X - 0.112f, 2));
        return ink.Seamed(MathF.Abs(toe), 0.003f).Stitch(toe, 0.004f, place.X, thread).Hemmed(spot.Hem, 0.01f).Stitch(spot.Hem, 0.0085f, spot.Along, thread);
    }

    /// <summary>Whether a rib of the tread is there. They end before the bottom turns up, where they would look frayed from the side.</summary>
    private static bool HasTread(Spot spot, float density) => spot.Edge > 0.011f && MathF.Sin(spot.Flat.Y * density) > 0;

    /// <summary>
    /// Seen from above, the steep walls of the upper would nearly fall together, so lower places
    /// are pushed outwards: by 58 mm at a height of 0.027, by nothing at 0.1, and inwards above
    /// that. A place straight above the ankle has no direction and would give NaN.
    /// </summary>
    private static Vector2 SpreadUpper(Vector3 place)
    {
        var way = new Vector2(place.X - ankle.X, place.Z - ankle.Z);
        return way + Vector2.Normalize(way) * (0.1f - place.Y) * 0.8f;
    }

    private static Ink Sneaker(Spot spot, Vector3 color)
    {
        var white = Palette.Of(0xF4F2EC);
        if (spot.Piece > 0)
        {
            var ink = Fabrics.Rubber(spot, white);
            if (spot.Piece == 3) return ink with { Height = HasTread(spot, 900) ? 1.2f : 0 };
            return ink.Mix(color * 0.9f, MathF.Abs(spot.Place.Y - 0.019f) < 0.0014f ? 0.9f : 0);
        }
        var place = spot.Place;
        var side = Side(place);
        var upper = Fabrics.Leather(spot, color, 0.003f);
        var opening = Opening(place);
        if (IsTongue(place))
        {
            upper = Fabrics.Canvas(spot, color * 0.93f) with { Height = -1.2f };
            // Laces repeat every 15.5 mm. At z = 0.05, lace is 1.29: row 1, and 0.29 of the way
            // across it. That is 0.21 from the middle, within 0.27, so a lace is there, rounded to
            // a height of about 1.
            var lace = (place.Z - 0.03f) / 0.0155f;
            var (row, across) = (MathF.Floor(lace), lace - MathF.Floor(lace));
            if (row < 5)
                upper = MathF.Abs(across - 0.5f) < 0.27f
                    ? new(white * (0.9f + 0.1f * MathF.Cos(spot.Flat.X * 3000)), 1.6f * MathF.Sqrt(1 - MathF.Pow((across - 0.5f) / 0.27f, 2)))
                    : upper.Shade(0.82f);
        }
        else if (IsTongue(place, 0.011f))
        {
            upper = upper.Stitch(side, opening + 0.0095f, place.Z, color * 0.85f) with { Height = upper.Height + 0.8f };
            // Has to use the same start and spacing as the laces, so that each eyelet sits level
            // with the middle of one. The limits 0 and 5 leave five in a row, 4.5 mm beside the
            // opening.
            var eyelet = (place.Z - 0.03f) / 0.0155f;
            var hole = new Vector2((eyelet - MathF.Floor(eyelet) - 0.5f) * 0.0155f, side - opening - 0.0045f).Length();
            if (eyelet is > 0 and < 5 && hole < 0.0026f) upper = hole < 0.0014f ? new(new(0.08f), -1) : new(new(0.75f), 1, 0.8f, 1);
        }
        // Both are zero on their seam and positive inside the cap, which puts the stitches 4 mm
        // inside.
        var (toe, heel) = (ToeCap(place), HeelCounter(place));
        upper = upper.Seamed(MathF.Abs(toe), 0.003f)
            .Stitch(toe, 0.004f, place.X, color * 0.85f)
            .Seamed(MathF.Abs(heel), 0.003f)
            .Stitch(heel, 0.004f, place.Y, color * 0.85f);
        return upper.Hemmed(spot.Hem, 0.012f).Stitch(spot.Hem, 0.0105f, spot.Along, color * 0.85f);
    }

    /// <summary>Whether a sneaker's tongue is there, between the rows of eyelets and with laces across, or a margin beside it.</summary>
    internal static bool IsTongue(Vector3 place, float margin = 0) =>
        place.Z is > 0.025f and < 0.112f && place.Y > 0.05f && Side(place) < Opening(place) + margin;

    /// <summary>How far inside the cap over the toes a place is.</summary>
    internal static float ToeCap(Vector3 place) => place.Z - (0.128f - 3 * Side(place) * Side(place));

    /// <summary>The same for the piece around the heel.</summary>
    internal static float HeelCounter(Vector3 place) => -0.035f - place.Z - 0.3f * (place.Y - 0.05f);

    /// <summary>
    /// Distance from the foot's midline, which moves from X = 0.108 at the heel to 0.114 towards
    /// the toes. Being absolute, it gives both rows of eyelets the same shape.
    /// </summary>
    private static float Side(Vector3 place) => MathF.Abs(place.X - float.Lerp(0.108f, 0.114f, Soft.Step(0, 0.12f, place.Z)));

    /// <summary>
    /// Half the width of the lacing, 17 mm near the ankle and 13 mm near the toes.
    /// </summary>
    private static float Opening(Vector3 place) => 0.017f - 0.004f * Soft.Step(0.04f, 0.11f, place.Z);

    private static Cloth Build(BodySurface body, float backHeight, float tongueHeight, bool isSock = false)
    {
        var foot = body.Points.Where(point => point.X > 0 && point.Y < 0.055f).ToArray();
        // Only the slice of leg around the collar counts, for boots from 0.156 to 0.182. Wider
        // parts above or below would push the collar out.
        var leg = body.Points.Where(point => point.X > 0 && point.Y > backHeight - 0.012f && point.Y < tongueHeight + 0.01f).ToArray();
        var margin = isSock ? 0.0025f : 0.007f;
        var isHigh = backHeight > Shaft + 0.02f;
        var points = new List<ClothPoint>();
        var corners = new List<int>();
        var rings = new List<int>();
        var soles = new Vector3[Columns];
        var collars = new Vector3[Columns];
        var centre = new Vector2(Middle, 0.052f);
        for (var i = 0; i < Columns; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * i / Columns);
            // Squeezing the sine turns columns towards toes and heel, where the outline bends
            // most. Shoes also get up to 5 mm more in front of the toes.
            soles[i] = Around(foot, centre, new Vector2(sin * 0.62f, cos), margin + (isSock ? 0 : 0.005f * MathF.Max(0, cos)));
            collars[i] = Around(leg, new(ankle.X, ankle.Z), new(sin, cos),
                isHigh && !isSock ? margin + ShaftRoom : margin) with
            { Y = float.Lerp(backHeight, tongueHeight, 0.5f + 0.5f * cos) - 0.006f * sin * sin };
        }
        // Around takes the farthest point in a strip, so neighbouring columns can jump. Three
        // passes even that out, for the collar's heights too.
        for (var round = 0; round < 3; round++)
        {
            soles = Rounded(soles);
            collars = Rounded(collars);
        }
        // The side of a sole stands out below the upper; a sock is round.
        float[] insets = isSock ? [0.013f, 0.0045f, 0.0005f, 0, 0] : [0.006f, 0.001f, -0.002f, -0.001f, 0.0035f];
        // Zip stops at the shorter list, so both need the same length. Negative insets reach
        // outwards: a shoe's side stands out 2 mm at a height of 0.014.
        foreach (var (inset, height) in insets.Zip((float[])[
            -0.001f, 0.0045f, 0.014f, SoleHeight, UpperHeight,
        ])) Ring(i => Inset(i, inset) with { Y = height });
        // Starts at 1, since share 0 would repeat the ring just laid at UpperHeight.
        for (var step = 1; step <= 8; step++)
        {
            var share = step / 8f;
            Ring(i => Upper(i, share));
        }
        var bottom = points.Count;
        points.Add(body.Follow(new(centre.X, -0.001f, centre.Y)));
        // The fan runs against the order of the columns, so that it faces down while the walls
        // face outwards and shared edges match.
        for (var i = 0; i < Columns; i++) corners.AddRange([bottom, rings[0] + (i + 1) % Columns, rings[0] + i]);
        for (var ring = 0; ring < rings.Count - 1; ring++)
        {
            for (var i = 0; i < Columns; i++)
            {
                var (a, b, c, d) = (rings[ring] + i, rings[ring] + (i + 1) % Columns, rings[ring + 1] + (i + 1) % Columns, rings[ring + 1] + i);
                corners.AddRange([a, b, c, a, c, d]);
            }
        }
        // Pattern gives a triangle to a piece by its middle, so edges have to lie on the borders
        // between pieces first; triangles across a border would make a jagged seam.
        var shoe = new Cloth(points, corners).Divide(place => place.X - Middle, place => place.Y is > 0.003f and < UpperHeight);
        return isHigh ? shoe.Divide(place => place.Y - Shaft) : shoe;

        void Ring(Func<int, Vector3> place)
        {
            // Notes the index of the ring's first point, so this has to happen before the points
            // are added.
            rings.Add(points.Count);
            for (var i = 0; i < Columns; i++) points.Add(body.Follow(place(i)));
        }

        Vector3 Inset(int i, float by)
        {
            var way = new Vector3(soles[i].X - centre.X, 0, soles[i].Z - centre.Y);
            return soles[i] - Vector3.Normalize(way) * by;
        }

        // Rises steeply from the sole and comes in over the foot, flatter where the toes are.
        Vector3 Upper(int i, float share)
        {
            var (from, to) = (Inset(i, insets[^1]) with { Y = UpperHeight }, collars[i]);
            var flat = new Vector3(from.X - to.X, 0, from.Z - to.Z);
            var reach = flat.Length();
            var rise = from + new Vector3(0, 0.024f + 0.10f * MathF.Min(reach, 0.12f), 0) + flat * 0.06f;
            // How far the collar rises above 0.105; zero for low parts. It pulls the last control
            // point in and down, so that tall shafts run upright to the ankle.
            var shaft = MathF.Max(0, to.Y - 0.105f);
            var fall = to + flat * (0.42f - 2.5f * shaft) - new Vector3(0, 0.022f + 0.05f * reach + 1.15f * shaft, 0);
            var rest = 1 - share;
            // A cubic Bézier curve: share 1 lands exactly on the collar. Socks are then drawn to
            // 1.8 mm from the skin, fading out towards the toes.
            var at = from * (rest * rest * rest) + rise * (3 * rest * rest * share) + fall * (3 * rest * share * share) + to * (share * share * share);
            // A sock clings to all but the toes.
            return isSock && body.Distance.At(at, out var away) is var distance ? at - away * ((distance - 0.0018f) * Soft.Step(0.175f, 0.12f, at.Z)) : at;
        }
    }

    /// <summary>
    /// The loop is closed, so the ends count as neighbours. A point that sticks out by 4 mm keeps 2
    /// and passes 1 to each side.
    /// </summary>
    private static Vector3[] Rounded(Vector3[] loop) =>
        [.. loop.Select((point, i) => point * 0.5f + (loop[(i + 1) % loop.Length] + loop[(i + loop.Length - 1) % loop.Length]) * 0.25f)];

    /// <summary>How far the points reach from the centre in a direction, seen from above, and a margin more.</summary>
    private static Vector3 Around(Vector3[] points, Vector2 centre, Vector2 direction, float margin)
    {
        var way = Vector2.Normalize(direction);
        // Takes points ahead of the centre within 12 mm of the ray, and 40 mm if there are none.
        // Height is left at 0 for the caller to set.
        var reach = points.Select(point => new Vector2(point.X, point.Z) - centre)
            .Where(at => Vector2.Dot(at, way) > 0 && MathF.Abs(at.X * way.Y - at.Y * way.X) < 0.012f)
            .Select(at => Vector2.Dot(at, way))
            .DefaultIfEmpty(0.04f)
            .Max();
        return new(centre.X + way.X * (reach + margin), 0, centre.Y + way.Y * (reach + margin));
    }
}
