/*
 * Describes the elements of the jacket, dress and skirt templates, and the Dress and Skirt
 * garments. In an element, Part chooses the places that belong to it, Region gives a spot its
 * number, and Paint gives its ink. Region numbers count from 1 in the order of RegionNames;
 * buttons return 0 and so stay outside them. The garments divide their cloth at heights that some
 * of the Part tests repeat, so these must change together. Region and Paint share the predicates
 * and distances at the end, which keeps colour borders and seams in line.
 */
using System.Numerics;
using Moxaris.ContentBuilder.Body;
using Moxaris.ContentBuilder.Wardrobe;

namespace Moxaris.ContentBuilder.Templates;

/// <summary>What is put together out of pieces: jacket, dress and skirt.</summary>
internal static partial class Designs
{
    /// <summary>
    /// Heights. SkirtJoint both divides the cloth of Skirt and separates Waist from the parts below
    /// it; Yoke is both a border between regions and a seam.
    /// </summary>
    private const float DressWaist = 1.10f, Yoke = 1.30f, SkirtJoint = 0.925f;

    /// <summary>
    /// The initializers below copy these delegates as they run, from top to bottom, so the fields
    /// must stay above them or Part would be null.
    /// </summary>
    private static readonly Func<Vector3, float, bool> body = (place, sewnOn) => sewnOn == 0 && !IsSleeve(place),
        sleeves = (place, sewnOn) => sewnOn == 0 && IsSleeve(place), collar = (_, sewnOn) => sewnOn > 0;

    /// <summary>
    /// The order of the tests matters: buttons win over the hem band, and the band over the yoke.
    /// The pocket flap takes the colour of the yoke. Pieces other than 0 pass a distance of 1 to
    /// Pocket, too far from the flap to be raised or darkened. Button centres lie 0.07 apart in
    /// height, the lowest at 0.985 + 0.035 = 1.02.
    /// </summary>
    public static Element YokedBody { get; } = new()
    {
        PieceName = "Body",
        RegionNames = ["Body", "Yoke", "Hem"],
        Part = body,
        Region = spot => IsButton(spot) ? 0 : IsHemBand(spot) ? 3 : spot.Place.Y > Yoke ? 2 : spot.Piece == 0 && Flap(spot.Place) < 0 ? 2 : 1,
        Paint = (spot, color) => IsButton(spot)
            ? new(steel, 1.6f, 0.7f, 1)
            : Canvas(spot, color).Seamed(MathF.Abs(spot.Place.Y - Yoke), 0.004f).Pocket(spot.Piece == 0 ? Flap(spot.Place) : 1, spot.Place, color),
    };

    /// <summary>Panels at the sides that run down from the shoulders.</summary>
    public static Element PanelledBody { get; } = new()
    {
        PieceName = "Body",
        RegionNames = ["Body", "Sides", "Hem"],
        Part = body,
        Region = spot => IsButton(spot) ? 0 : IsHemBand(spot) ? 3 : SidePanel(spot.Place) > 0 ? 2 : 1,
        Paint = (spot, color) => IsButton(spot) ? new(steel, 1.6f, 0.7f, 1) : Canvas(spot, color).Seamed(MathF.Abs(SidePanel(spot.Place)), 0.004f),
    };

    public static Element PlainSleeves { get; } = new()
    {
        PieceName = "Sleeves",
        RegionNames = ["Sleeves", "Cuffs"],
        Part = sleeves,
        Region = spot => spot.Hem < Trim ? 2 : 1,
        Paint = Canvas,
    };

    /// <summary>A form that takes over two styles gives its third region the first one again, which would hide the stripes.</summary>
    public static Element StripedSleeves { get; } = new()
    {
        PieceName = "Sleeves",
        RegionNames = ["Sleeves", "Stripes", "Cuffs"],
        Part = sleeves,
        Region = spot => spot.Hem < Trim ? 3 : spot.Place.X is > 0.275f and < 0.30f or > 0.315f and < 0.34f ? 2 : 1,
        Paint = Canvas,
    };

    public static Element CanvasCollar { get; } = new()
    {
        PieceName = "Collar",
        RegionNames = ["Collar", "Edge"],
        Part = collar,
        Region = spot => spot.Hem < 0.008f ? 2 : 1,
        Paint = Canvas,
    };

    /// <summary>
    /// The stripe begins a little way in from the edge, so the collar's own colour shows on both
    /// sides of it.
    /// </summary>
    public static Element RibbedCollar { get; } = new()
    {
        PieceName = "Collar",
        RegionNames = ["Collar", "Stripe"],
        Part = collar,
        Region = spot => spot.Hem is > 0.010f and < 0.018f ? 2 : 1,
        Paint = (spot, color) => Fabrics.Rib(spot, color),
    };

    /// <summary>Short sleeves above a skirt that swings.</summary>
    public static Garment Dress { get; } = Cut("dress-0001-summer") with
    {
        Style = "dress-template",
        Cut = body => new Cloth(body, place => place.Y is > 1.0f and < 1.5f && MathF.Abs(place.X) < 0.40f)
            .Keep(place => place.Y - DressWaist).Keep(place => 0.30f - place.X).Keep(Cuts.Neckline(0.088f, 1.36f, 1.40f, 0.07f)).SewTop()
            .Extend(body, place => place.Y < DressWaist + 0.02f && place.X < 0.25f, 20, Skirts.Flare(body, DressWaist, 0.66f, 0.21f))
            .Divide(place => place.Z - 0.025f, place => place.Y < DressWaist + 0.01f)
            .Divide(place => place.Y - 0.62f, place => place.Y < 1).Divide(place => place.Y - 0.76f, place => place.Y < 1),
        Pieces = [.. Cuts.Top, .. Cut("dress-0001-summer").Pieces.Where(piece => piece.Extends != 0)],
        Fit = Cut("dress-0001-summer").Fit with { LegRoom = 0.015f, CalfRoom = 0.025f },
        // Wider ones come through at the neckline.
        Hem = 0.006f,
    };

    /// <summary>
    /// Takes everything that isn't sewn on, sleeves included, while Swing takes what is, so top and
    /// skirt don't overlap. The neckline is tested first because its spots would otherwise count as
    /// body.
    /// </summary>
    public static Element ShortSleeves { get; } = new()
    {
        PieceName = "Top",
        RegionNames = ["Body", "Sleeves", "Neckline"],
        Part = (place, sewnOn) => sewnOn == 0,
        Region = spot => IsNeckline(spot) ? 3 : spot.Piece == 2 ? 2 : 1,
        Paint = Satin,
    };

    /// <summary>
    /// The body test leaves out what IsSleeve accepts. Trim goes by the distance to the hem alone,
    /// without the height limit that IsNeckline has.
    /// </summary>
    public static Element NoSleeves { get; } = new()
    {
        PieceName = "Top",
        RegionNames = ["Body", "Trim"],
        Part = body,
        Region = spot => spot.Hem < 0.014f ? 2 : 1,
        Paint = Satin,
    };

    /// <summary>
    /// Dress divides its cloth at this height, and at 0.76 for Mini, so that the skirt can end
    /// along a clean line instead of in the middle of triangles.
    /// </summary>
    public static Element KneeLong { get; } = Swing(0.62f);

    public static Element Mini { get; } = Swing(0.76f);

    /// <summary>
    /// A limit of 0 cuts nothing off a skirt that hangs above the ground, so it keeps its full
    /// length.
    /// </summary>
    public static Element Midi { get; } = Swing(0);

    /// <summary>
    /// The two divisions prepare the borders that the elements need: SkirtJoint for Waist and what
    /// hangs below it, 0.77 for the end of Short.
    /// </summary>
    public static Garment Skirt { get; } = Skirts.Flared with
    {
        Style = "skirt-template",
        Cut = body => Skirts.Flared.Cut(body).Divide(place => place.Y - SkirtJoint).Divide(place => place.Y - 0.77f),
        Fit = Skirts.Flared.Fit with { CalfRoom = 0.025f },
    };

    /// <summary>
    /// The pieces below 2 are the band here and take the second region, since RegionNames puts the
    /// hips first.
    /// </summary>
    public static Element Waist { get; } = new()
    {
        PieceName = "Waist",
        RegionNames = ["Hips", "Band"],
        Part = (place, _) => place.Y > SkirtJoint,
        Region = spot => spot.Piece < 2 ? 2 : 1,
        Paint = Canvas,
    };

    /// <summary>
    /// Shared by Long and Tiered, and read when their initializers run, so it must stay above both.
    /// </summary>
    private static readonly Func<Vector3, float, bool> longPart = (place, _) => place.Y < SkirtJoint;

    public static Element Long { get; } = new()
    {
        PieceName = "Skirt",
        RegionNames = ["Skirt", "Hem"],
        Part = longPart,
        Region = spot => spot.Hem < 0.03f ? 2 : 1,
        Paint = Canvas,
    };

    public static Element Short { get; } = new()
    {
        PieceName = "Skirt",
        RegionNames = ["Skirt", "Hem"],
        Part = (place, _) => place.Y is < SkirtJoint and > 0.77f,
        Region = spot => spot.Hem < 0.02f ? 2 : 1,
        Paint = Canvas,
    };

    /// <summary>
    /// Region and Paint use the same two heights, so the seams run where the colours change. The
    /// smaller distance picks the nearer seam: at 0.80 that is 0.04 to the upper one, not 0.055 to
    /// the lower.
    /// </summary>
    public static Element Tiered { get; } = new()
    {
        PieceName = "Skirt",
        RegionNames = ["Top", "Middle", "Bottom"],
        Part = longPart,
        Region = spot => spot.Place.Y > 0.84f ? 1 : spot.Place.Y > 0.745f ? 2 : 3,
        Paint = (spot, color) => Canvas(spot, color).Seamed(MathF.Min(MathF.Abs(spot.Place.Y - 0.84f), MathF.Abs(spot.Place.Y - 0.745f)), 0.005f),
    };

    /// <summary>
    /// Keeps what is sewn on above the given height; the lambda holds on to hem, so each length
    /// gets its own Element.
    /// </summary>
    private static Element Swing(float hem) => new()
    {
        PieceName = "Skirt",
        RegionNames = ["Skirt", "Hem"],
        Part = (place, sewnOn) => sewnOn > 0 && place.Y > hem,
        Region = spot => spot.Hem < 0.03f ? 2 : 1,
        Paint = Satin,
    };

    /// <summary>
    /// Places at 1.2 or lower count as body, whatever Armhole gives for them.
    /// </summary>
    private static bool IsSleeve(Vector3 place) => Cuts.Armhole(place) > 0 && place.Y > 1.2f;

    /// <summary>
    /// Piece 2 is the sleeves, and the height keeps hems further down from counting as neckline.
    /// </summary>
    private static bool IsNeckline(Spot spot) => spot is { Piece: < 2, Hem: < 0.014f, Place.Y: > 1.3f };

    /// <summary>The band around the hips, without the opening in front.</summary>
    private static bool IsHemBand(Spot spot) => spot.Hem < Trim && spot.Place.Y < 1.005f;

    /// <summary>Buttons beside the opening in front.</summary>
    private static bool IsButton(Spot spot) =>
        spot is { Piece: 0, Place.X: < 0.07f, Place.Y: < 1.36f } && new Vector2(spot.Hem - 0.014f, (spot.Place.Y - 0.985f) % 0.07f - 0.035f).Length() < 0.0065f;

    /// <summary>The distance to the flap of the pocket on the chest; negative inside.</summary>
    private static float Flap(Vector3 place) =>
        MathF.Max(MathF.Abs(place.X - 0.098f) - 0.04f, MathF.Abs(place.Y - 1.255f) - 0.018f + 0.25f * MathF.Abs(place.X - 0.098f));

    /// <summary>
    /// Positive on the side panel, negative towards the middle. The border moves outwards from
    /// 0.088 at height 1.0 to 0.118 at 1.35, so a place at X = 0.10 is in the panel at the hips but
    /// not at the chest. Region needs the sign, the seam only the size.
    /// </summary>
    private static float SidePanel(Vector3 place) => place.X - 0.088f - 0.03f * Soft.Step(1.0f, 1.35f, place.Y);

    /// <summary>
    /// Each step works on the ink the last one returned. The hem's stitches lie at 0.0085, just
    /// within its fold at 0.010, in a darker tone of the same colour.
    /// </summary>
    private static Ink Canvas(Spot spot, Vector3 color) =>
        Fabrics.Canvas(spot, color)
            .Seamed(spot.Seam, 0.006f)
            .Stitch(spot.Seam, 0.005f, spot.Along, color * 0.7f)
            .Hemmed(spot.Hem, 0.010f)
            .Stitch(spot.Hem, 0.0085f, spot.Along, color * 0.7f);

    /// <summary>
    /// Gloss is replaced before the seams and hems are added, so they build on the duller cloth.
    /// Unlike Canvas, it stitches only the hem and leaves the seams plain.
    /// </summary>
    private static Ink Satin(Spot spot, Vector3 color) =>
        (Fabrics.Satin(spot, color) with { Gloss = 0.3f })
            .Seamed(spot.Seam, 0.005f)
            .Hemmed(spot.Hem, 0.012f)
            .Stitch(spot.Hem, 0.0105f, spot.Along, color * 0.75f);
}
