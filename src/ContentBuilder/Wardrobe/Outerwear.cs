/*
 * Lists the garments worn over tops, each with its cut, fit, layering and paint. A cut takes cloth
 * from the body, trims it with fields that are positive where cloth stays, sews it, thins it, and
 * extends the neckline into a hood, collar or filled tube from Necks. The paint methods then
 * choose an Ink for each Spot by its piece number, its place and its distances to hem and seam.
 * Those numbers follow the order of Pieces, so reordering them moves ribs, pockets and zips to
 * other pieces. The puffer's tubes are counted by one function that its cut, filling and paint
 * share, which keeps stitches, bulges and shading in line.
 */
using System.Numerics;
using Moxaris.ContentBuilder.Body;

namespace Moxaris.ContentBuilder.Wardrobe;

/// <summary>Hoodies and jackets. They share a layer, since each is cut to go over tops and none over another.</summary>
public static class Outerwear
{
    private static readonly Vector3 steel = new(0.72f, 0.71f, 0.69f);

    /// <summary>
    /// Sweater cuts the neckline with this width and IsNeckOfZip looks for the edge along the same
    /// curve, so both have to read one value, or the hood finds no edge to grow from.
    /// </summary>
    private const float NeckWidth = 0.078f;

    /// <summary>
    /// Heights of the neckline in metres, read by the cut of the zip hoodie and again by
    /// IsNeckOfZip.
    /// </summary>
    private static readonly (float Front, float Back) zipNeck = (1.412f, 1.444f);

    /// <summary>
    /// Static fields are set in the order they are written: this has to stay above tankTop and All,
    /// which both read it while the class loads.
    /// </summary>
    private static readonly Garment[] below = [.. Tops.All, .. Tops.Below];

    /// <summary>
    /// Single throws if no garment or more than one has this style, and as that happens while the
    /// class loads, none of the outerwear could then be used.
    /// </summary>
    private static readonly Garment tankTop = below.Single(garment => garment.Style == "underwearTop-0002-tankTop");

    /// <summary>Soft and wide, held by ribs at wrists and hips.</summary>
    private static readonly Fit soft = new()
    {
        Lift = 0.009f,
        HipLift = 0.0165f,
        Ease = place => Cuts.Armhole(place) > 0
            ? Cuts.Sleeve(place, 1.08f, 0.92f)
            : new(Cuts.Hips(place, 1.06f, 0.88f) + Cuts.Waist(place, 0.18f), 1.015f),
        Hold = place => Soft.Step(1.40f, 1.44f, place.Y) * Soft.Step(0.16f, 0.10f, MathF.Abs(place.X)) + 0.4f * Cuts.AtCuff(place),
        Crease = place => Creases.Of(place, 0.7f),
        ExtensionHold = _ => 1,
        Stiffness = 0.45f,
        Smoothing = 12,
    };

    /// <summary>
    /// Stiffer and less smoothed than the soft fit. Hold is a sum: 0.06 everywhere, up to 1 more
    /// towards neck and shoulders, and 0.4 by the cuffs. At a height of 1.41 and 0.05 from the
    /// middle, the shoulder part is halfway, which gives 0.56. The denim and puffer jackets copy
    /// this fit and replace single values, so a change here reaches them wherever they don't.
    /// </summary>
    private static readonly Fit firm = new()
    {
        Lift = 0.010f,
        HipLift = 0.022f,
        Ease = place => Cuts.Armhole(place) > 0 ? Cuts.Sleeve(place, 1.06f, 1.06f) : new(1.03f, 1.01f),
        Hold = place => Soft.Step(1.38f, 1.44f, place.Y) * Soft.Step(0.17f, 0.11f, MathF.Abs(place.X))
            + 0.06f + 0.4f * Cuts.AtCuff(place),
        Crease = place => Creases.Of(place, 0.7f),
        ExtensionHold = _ => 1,
        Stiffness = 0.6f,
        Smoothing = 8,
    };

    /// <summary>
    /// Has to come after the fits and lists above, whose values it takes as it is built. Within a
    /// cut the neck is extended last, since it grows from the edge that the trimming leaves.
    /// </summary>
    public static Garment[] All { get; } =
    [
        new()
        {
            // The front is closed, so a plain box around the neck finds the neckline to extend.
            // The zip hoodie needs IsNeckOfZip instead, because the upper end of its opening lies
            // in that box too.
            Style = "hoodie-0001-classic",
            Name = "Hoodie",
            Cut = body => new Cloth(body, place => place.Y is > 0.8f and < 1.5f && MathF.Abs(place.X) < 0.72f)
                .Keep(place => place.Y - 0.920f)
                .Keep(place => Cuts.Cuff - place.X)
                .Keep(Cuts.Neckline(0.078f, 1.412f, 1.444f))
                .SewTop()
                .Thin(0.0185f)
                .Extend(body, place => place.Y > 1.38f && place.X < 0.15f, 14,
                    (neck, share) => body.Common.Off(Necks.Hood(neck, share), Necks.HoodLift(neck, share, inFront: 0.005f)))
                .HangAsHood(),
            Pieces = [.. Cuts.Top, Necks.Piece],
            Fit = soft,
            Thickness = 0.004f,
            IsLined = IsInHem,
            Over = [Tops.Tee, Tops.Shirt],
            Covers = below,
            HasCollar = true,
            Collision = new(2),
            Colors = [("grey", 0x8E93A1), ("violet", 0x6C4CD8), ("black", 0x26272E), ("honey", 0xE7A34A)],
            Paint = Hoodie,
        },
        new()
        {
            Style = "hoodie-0002-zip",
            Name = "Zip hoodie",
            Cut = body => Sweater(body, zipNeck.Front, zipNeck.Back)
                .Keep(place => place.Z < 0.02f ? 1 : place.X - 0.012f - 0.035f * Soft.Step(1.20f, 1.42f, place.Y))
                .Thin(0.0185f)
                .Extend(body, IsNeckOfZip, 14, (neck, share) => body.Common.Off(Necks.Hood(neck, share), Necks.HoodLift(neck, share, inFront: 0.015f)))
                .HangAsHood(),
            Pieces = [.. Cuts.Top, Necks.Piece],
            Fit = soft with
            {
                // No closed front draws its sides to the waist.
                Hold = place => soft.Hold(place) + 0.05f * Soft.Step(0.07f, 0.12f, MathF.Abs(place.X)),
                Filling = place => 0.004f * Soft.Step(1.34f, 1.40f, place.Y) * Soft.Step(0.14f, 0.10f, MathF.Abs(place.X)),
            },
            Thickness = 0.004f,
            IsLined = IsSeenInside,
            Over = [Tops.Tee, Tops.Shirt],
            Covers = below,
            HasCollar = true,
            Collision = new(2, IsClosed: false),
            Colors = [("slate", 0x3D4A5C), ("rust", 0xB7543E)],
            Paint = (spot, color) => spot.Piece == 0 && spot.Hem < 0.007f && spot.Place is { X: < 0.07f, Y: > 0.926f }
                ? Zip(Hoodie(spot, color), spot.Along, spot.Hem - 0.002f)
                : Hoodie(spot, color),
        },
        new()
        {
            Style = "jacket-0001-biker",
            Name = "Biker jacket",
            Cut = body => Jacket(body, hem: 0.985f, opening: 0.022f, lapel: 0.05f, lapelFrom: 1.20f),
            Pieces = [.. Cuts.Top, Necks.Piece],
            Fit = firm,
            Thickness = 0.0035f,
            IsLined = place => IsSeenInside(place) || Cuts.IsInCuff(place),
            Over = [Tops.Tee, Tops.Shirt],
            Covers = below,
            HasCollar = true,
            Collision = new(2, IsClosed: false),
            Colors = [("black", 0x24232A), ("cognac", 0x7A4630), ("sand", 0xB8A48C)],
            Paint = Leather,
        },
        new()
        {
            Style = "jacket-0002-denim",
            Name = "Denim jacket",
            Cut = body => Jacket(body, hem: 0.965f, opening: 0.016f, lapel: 0.035f, lapelFrom: 1.25f),
            Pieces = [.. Cuts.Top, Necks.Piece],
            Fit = firm with
            {
                Ease = place => Cuts.Armhole(place) > 0 ? Cuts.Sleeve(place, 1.06f, 1.06f) : new(1.04f + Cuts.Waist(place, 0.10f), 1.01f),
                Crease = place => Creases.Of(place, 1),
            },
            Thickness = 0.0035f,
            IsLined = place => IsSeenInside(place) || Cuts.IsInCuff(place),
            Over = [Tops.Tee, Tops.Shirt, tankTop],
            Covers = below,
            HasCollar = true,
            Collision = new(2, IsClosed: false),
            Colors = [("blue", 0x41618F), ("black", 0x2A2C33)],
            Paint = DenimJacket,
        },
        new()
        {
            Style = "jacket-0003-puffer",
            Name = "Puffer jacket",
            Cut = body => Sweater(body, 1.41f, 1.442f)
                .Divide(TubeSeam, place => !Cuts.IsSleeve(place))
                .Divide(TubeSeam, Cuts.IsSleeve)
                .Thin(0.0185f)
                .Extend(body, place => place.Y > 1.38f && place.X < 0.15f, 7, Necks.Padded),
            Pieces = [.. Cuts.Top, Necks.Piece],
            Fit = firm with
            {
                Lift = 0.012f,
                Filling = place => 0.007f * Puff(Tube(place)),
                HipLift = 0.022f,
                Ease = place => Cuts.Armhole(place) > 0
                    ? Cuts.Sleeve(place, 1.06f, 1.02f)
                    : new(Cuts.Hips(place, 1.06f, 0.92f) + Cuts.Waist(place, 0.16f), 1.02f),
                Crease = place => Creases.Of(place, 0.5f),
            },
            Thickness = 0.006f,
            IsLined = place => Cuts.IsInCuff(place) || IsInHem(place),
            Margin = 0.045f,
            Over = [Tops.Tee, Tops.Shirt],
            Covers = below,
            HasCollar = true,
            Collision = new(4),
            Colors = [("orange", 0xE06B3C), ("midnight", 0x20242E), ("moss", 0x5D7A5A), ("silver", 0xC3C9D4)],
            Paint = Puffer,
        },
    ];

    /// <summary>In front, and on the shoulders, where one looks in beside the neck.</summary>
    private static bool IsSeenInside(Vector3 place) => MathF.Abs(place.X) < 0.17f && (place.Z > 0.02f || place.Y > 1.36f);

    /// <summary>Around the hips, where one looks in between the cloth and whoever stands with a hip out.</summary>
    private static bool IsInHem(Vector3 place) => place.Y < 0.98f && !Cuts.IsSleeve(place);

    /// <summary>The whole neckline, without the opening below it.</summary>
    private static bool IsNeckOfZip(Vector3 place) => MathF.Abs(Cuts.Neckline(NeckWidth, zipNeck.Front, zipNeck.Back)(place)) < 0.004f;

    /// <summary>
    /// The first condition takes more of the body than is needed, so that each Keep has cloth to
    /// cut through at its zero line: a place at 0.95 gives 0.03 and stays, one at 0.90 gives -0.02
    /// and goes. What callers add works on the sewn cloth.
    /// </summary>
    private static Cloth Sweater(BodySurface body, float front, float back) =>
        new Cloth(body, place => place.Y is > 0.8f and < 1.5f && MathF.Abs(place.X) < 0.72f)
            .Keep(place => place.Y - 0.920f).Keep(place => Cuts.Cuff - place.X).Keep(Cuts.Neckline(NeckWidth, front, back)).SewTop();

    /// <summary>Open in front, with a collar. The lapels spread from a height upwards.</summary>
    private static Cloth Jacket(BodySurface body, float hem, float opening, float lapel, float lapelFrom) =>
        new Cloth(body, place => place.Y is > 0.85f and < 1.5f && MathF.Abs(place.X) < 0.72f)
            .Keep(place => place.Y - hem)
            .Keep(place => Cuts.Cuff - place.X)
            .Keep(Cuts.Neckline(0.082f, 1.40f, 1.440f))
            .Keep(place => place.Z < 0.02f ? 1 : place.X - opening - lapel * Soft.Step(lapelFrom, 1.42f, place.Y))
            .SewTop()
            .Thin(0.0165f)
            .Extend(body, place => place.Y > 1.37f && place.X < 0.15f, 6,
                (neck, share) => body.Common.Off(Necks.Collar(neck, share, 0.042f), 0.018f + 0.012f * share));

    /// <summary>
    /// Paints both hoodies. Ribs return first, so neither seams nor pocket are drawn on them; then
    /// come the seams of the jersey, the edge of the hood, and the pocket on piece 0 alone.
    /// </summary>
    private static Ink Hoodie(Spot spot, Vector3 color)
    {
        var place = spot.Place;
        var isCuff = spot.Piece == 2 && place.X > Cuts.Ribs;
        // The cloth ends at 0.920, so the ribs are 48 mm high. The seam drawn below uses the same
        // 0.968 and has to move with it.
        var isWaist = spot.Piece < 2 && place.Y < 0.968f;
        if (isCuff || isWaist) return Fabrics.Rib(spot, color * 0.93f, 0.005f);
        // Pieces without a ribbed end pass a distance of 1, a whole metre, which is too far for a
        // seam to show.
        var ink = Fabrics.Jersey(spot, color)
            .Seamed(spot.Seam)
            .Seamed(spot.Piece == 2 ? MathF.Abs(place.X - Cuts.Ribs) : spot.Piece < 2 ? MathF.Abs(place.Y - 0.968f) : 1, 0.003f);
        if (spot.Piece == 3) return ink.Hemmed(spot.Hem, 0.024f).Stitch(spot.Hem, 0.022f, spot.Along, color * 0.8f);
        if (spot.Piece != 0) return ink;
        // One pocket for both hands, open at its slanting sides.
        var pocket = MathF.Max(MathF.Max(0.978f - place.Y, place.Y - 1.125f), place.X - 0.125f + 0.45f * MathF.Max(0, place.Y - 1.045f));
        // The pocket value is the largest of three overshoots, so it is below 0 only where all
        // bounds hold: between 0.978 and 1.125 in height, and nearer to the middle than 0.125.
        // Above 1.045 that side slants inwards, down to about 0.089 at the top. The place (0.05,
        // 1.05) gives -0.072, the distance to the lower edge.
        if (pocket < 0) ink = ink with { Height = ink.Height + 1.6f };
        // Darkest, at 0.75, 1 mm outside the edge, and gone about 3 mm further on. The stitches
        // run 6 mm inside; X + Y advances along level and upright edges alike, so one formula
        // spaces them on both.
        return ink.Shade(1 - 0.25f * MathF.Exp(-MathF.Pow((pocket - 0.001f) / 0.0016f, 2))).Stitch(-pocket, 0.006f, place.X + place.Y, color * 0.8f);
    }

    private static Ink Leather(Spot spot, Vector3 color)
    {
        var place = spot.Place;
        var ink = Fabrics.Leather(spot, color, 0.0035f).Seamed(spot.Seam, 0.007f).Stitch(spot.Seam, 0.005f, spot.Along, color * 0.7f)
            .Hemmed(spot.Hem, 0.016f).Stitch(spot.Hem, 0.014f, spot.Along, color * 0.7f);
        // The opening counts as hem, and so does the lower edge at 0.985. Starting the teeth above
        // 1.0 keeps them off that edge, and the limit of 0.09 still takes in the lapels, which
        // spread to 0.072.
        if (spot.Piece == 0)
        {
            // Teeth of the zip along the opening, and a slanting pocket with one of its own.
            if (spot.Hem < 0.006f && place.X < 0.09f && place.Y > 1.0f) return Zip(ink, spot.Along, spot.Hem - 0.002f);
            var pocket = new Vector2(place.X - 0.095f, place.Y - 1.10f);
            // Turns the offset from the pocket's middle into its own directions. The pocket runs
            // along (0.43, 0.9), up and outwards, which is nearly of length 1, so both results are
            // still metres: the offset (0.0215, 0.045) gives about 0.05 along and 0 across.
            var (along, across) = (pocket.Y * 0.9f + pocket.X * 0.43f, pocket.X * 0.9f - pocket.Y * 0.43f);
            // A field 110 mm long and 18 mm wide: the zip takes 4 mm on each side of its middle,
            // and the leather beyond it has stitches at 7 mm.
            if (MathF.Abs(along) < 0.055f && MathF.Abs(across) < 0.009f)
                return MathF.Abs(across) < 0.004f ? Zip(ink, along, across) : ink.Stitch(MathF.Abs(across), 0.007f, along, color * 0.7f);
        }
        return ink;
    }

    /// <summary>Teeth of steel on a dark band.</summary>
    private static Ink Zip(Ink below, float along, float across)
    {
        // The share of a 4.5 mm step that is passed. Floor keeps it from 0 to 1 below zero too, as
        // in the lower half of the slanting pocket: -0.001 gives 0.78, a gap, and 0.010 gives
        // 0.22, a tooth.
        var tooth = along / 0.0045f - MathF.Floor(along / 0.0045f);
        // Each spot that is no tooth is darkened, however far across it lies, so callers decide
        // how wide the band is by which spots they pass.
        return MathF.Abs(across) < 0.0026f && tooth < 0.62f ? new(steel, 1.2f, 0.75f, 1) : below.Shade(0.55f);
    }

    /// <summary>
    /// Laid on in order, with later parts over earlier ones: denim with seams and hems, yoke, long
    /// seams, pocket flap, and last the buttons, which replace the ink altogether.
    /// </summary>
    private static Ink DenimJacket(Spot spot, Vector3 color)
    {
        var (place, thread) = (spot.Place, Palette.Of(0xD9A55B));
        // Wear is strongest at edges: 0.17 right there, about 0.09 at 4 mm, and 0.05 far away.
        var ink = Fabrics.Denim(spot, color, 0.05f + 0.12f * MathF.Exp(-spot.Edge / 0.004f))
            .Seamed(spot.Seam, 0.008f)
            .Stitch(spot.Seam, 0.004f, spot.Along, thread)
            .Stitch(spot.Seam, 0.008f, spot.Along, thread)
            .Hemmed(spot.Hem, 0.03f).Stitch(spot.Hem, 0.0285f, spot.Along, thread).Stitch(spot.Hem, 0.003f, spot.Along, thread);
        // What follows is placed by X and Y alone, so without this return it would show on the
        // other pieces as well.
        if (spot.Piece != 0) return ink;
        // A yoke over the chest, a flapped pocket below it, two seams that run down to the waist, and buttons.
        var yoke = place.Y - 1.315f;
        // The distance to a line that leans outwards as it rises: 0.055 from the middle up to a
        // height of 1.0, 0.075 at 1.15, and 0.095 from 1.3 on.
        var seam = MathF.Abs(place.X - 0.055f - 0.04f * Soft.Step(1.0f, 1.3f, place.Y));
        ink = ink.Seamed(MathF.Abs(yoke), 0.004f).Stitch(-yoke, 0.004f, place.X, thread);
        if (yoke < 0) ink = ink.Seamed(seam, 0.004f).Stitch(seam, 0.005f, place.Y, thread);
        // Below 0 inside the flap, which is 80 mm wide. It is 36 mm high in its middle, from 1.278
        // to 1.314 and so just under the yoke, and narrows to 16 mm at its sides.
        var flap = MathF.Max(MathF.Abs(place.X - 0.098f) - 0.04f, MathF.Abs(place.Y - 1.296f) - 0.018f + 0.25f * MathF.Abs(place.X - 0.098f));
        ink = ink.Shade(1 - 0.3f * MathF.Exp(-MathF.Pow(flap / 0.0014f, 2))).Stitch(-flap, 0.004f, place.X + place.Y, thread);
        if (flap < 0) ink = ink with { Height = ink.Height + 1.2f };
        // The remainder repeats every 70 mm, with a button in the middle of each stretch: at 1.02,
        // 1.09, 1.16, 1.23 and 1.30. The limit of 1.36 below stops the next one, at 1.37. Under
        // 0.985 the remainder is negative and lies at least 35 mm from a middle, so no button
        // shows there.
        var button = new Vector2(spot.Hem - 0.014f, (place.Y - 0.985f) % 0.07f - 0.035f).Length();
        // Beyond 4 mm from its middle a button is darker, which makes a rim 2.5 mm wide.
        return place.X < 0.07f && button < 0.0065f && place.Y < 1.36f
            ? new(new Vector3(0.62f, 0.45f, 0.28f) * (button < 0.004f ? 1 : 0.8f), 1.6f, 0.7f, 1)
            : ink;
    }

    /// <summary>Counts the tubes of a puffer jacket, which run around body and sleeves.</summary>
    private static float Tube(Vector3 place) => Cuts.IsSleeve(place) ? MathF.Abs(place.X) / 0.062f : place.Y / 0.068f;

    /// <summary>0 where tubes are stitched off from each other.</summary>
    private static float TubeSeam(Vector3 place) => MathF.Sin(Tube(place) * MathF.PI) * 0.02f;

    /// <summary>How round a tube is, from 0 at its seams to 1.</summary>
    private static float Puff(float tube) => MathF.Sqrt(MathF.Max(0, 1 - MathF.Pow(2 * (tube - MathF.Floor(tube)) - 1, 2)));

    /// <summary>
    /// Puff is 0 at a whole tube count, 0.87 a quarter further and 1 halfway. The neck is one tube
    /// of its own that height doesn't count, so it takes a fixed 0.9.
    /// </summary>
    private static Ink Puffer(Spot spot, Vector3 color)
    {
        // Down pushes the cloth out between the rows of stitches.
        var (puff, wrinkle) = (spot.Piece == 3 ? 0.9f : Puff(Tube(spot.Place)),
            Surfaces.Noise.Layered(new(spot.Flat.X * 55, spot.Flat.Y * 30, 8), 3));
        // The colour goes from 0.62 at the stitches to 0.98 on top of a tube, before wrinkles.
        // Wrinkles weigh 1.3 at the stitches and 0.3 on top, so they gather where the cloth is
        // drawn in.
        var ink = new Ink(color * (0.62f + 0.36f * puff) * (0.94f + 0.12f * wrinkle), 8 * puff + 2.6f * wrinkle * (1.3f - puff), 0.34f);
        // The front is closed and has no hem to measure from, so the zip runs by height and by
        // distance from the middle. The fixed height keeps tubes from rippling through its dark
        // band.
        if (spot.Piece == 0 && spot.Place.X < 0.004f) return Zip(ink with { Height = 4 }, spot.Place.Y, spot.Place.X);
        return ink.Seamed(spot.Seam, 0.004f);
    }
}
