/*
 * Describes the seeded garments as static data and turns them into what the services store. A
 * Design expands its few styles into a four-region document; Create serializes that document and
 * adds the icon taken earlier by Photographer. A picture that somebody brought goes through
 * OwnPattern first, and the id of the resulting pattern is then passed to Create, so that the
 * stored document refers to the uploaded copy. Without that id, the same document serves for
 * hashing file names and for drawing, before any user or id exists.
 */
using Moxaris.Content;
using Moxaris.CustomWearables.Model;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Models;
using Moxaris.Services.Model;
using Newtonsoft.Json;

namespace Moxaris.Desktop.Seeding;

/// <summary>A garment that somebody designed.</summary>
/// <param name="Template">Such as "shirt-0001".</param>
/// <param name="Print">The picture that they brought, for the regions without a pattern of their own that have <see cref="Designs.Print"/>.</param>
/// <param name="Styles">Of its regions. Those that are left have the last one.</param>
internal sealed record Design(string Name, string Template, string? Print, params Style[] Styles)
{
    /// <summary>
    /// The part before the first dash: "shirt-0001" gives "shirt".
    /// </summary>
    public string Category => Template.Split('-')[0];

    /// <param name="print">The pattern that was made of the picture; without it, the picture itself.</param>
    public CustomWearables.Model.Wearable Document(string? print = null)
    {
        // Regions are numbered from 1 and styles from 0, hence the -1; Math.Min lets the last
        // style fill what is left. With two styles, regions 1 to 4 get styles 0, 1, 1, 1. At least
        // one style is needed, or the index is -1. Each region gets a deep copy because the loop
        // below writes into patterns, and the styles belong to static designs and may serve
        // several regions.
        var document = new CustomWearables.Model.Wearable
        {
            TemplateId = UgcTemplate.AddressOf(Template),
            Splits =
            [
                new()
                {
                    // Single throws unless the template gives exactly one element id for these
                    // arguments.
                    MaterialVersion = Designs.MaterialVersion,
                    ElementId = UgcTemplate.ElementIdsOf(Template, 0, 1, isLocked: true).Single(),
                    Regions = [.. Enumerable.Range(1, 4).Select(
                        number => new CustomWearables.Model.Region { RegionNumber = number, Style = Styles[Math.Min(number, Styles.Length) - 1].DeepCopy() })],
                },
            ],
        };
        // Swaps the marker for a real texture id. For the daisy tee that is
        // "pattern-0001-daisies_thumbnail" without an argument, and the uploaded pattern's id with
        // one. Regions without a pattern, or with a catalogue pattern, don't match and stay as
        // they are.
        foreach (var pattern in document.Splits[0].Regions!.Select(region => region.Style!.Pattern).Where(pattern => pattern?.TextureId == Designs.Print))
            pattern!.TextureId = print ?? Print;
        return document;
    }
}

/// <summary>What users designed: clothes, and the styles, patterns and colours for them.</summary>
internal static class Designs
{
    /// <summary>
    /// Print is a marker and no texture id: Document replaces it, so a design that uses it needs a
    /// picture.
    /// </summary>
    public const string MaterialVersion = "1-0-0", Print = "print";

    /// <summary>
    /// Stands before the designs because static fields are initialized in the order of the text;
    /// further down, the daisy tee would get null styles.
    /// </summary>
    private static readonly Style daisies = Plain(0x8FC5E8, pattern: new() { TextureId = Print, Scale = 3 });

    /// <summary>
    /// Styles go to regions 1, 2, 3 and 4 in order. The hoodie here names all four; the neon tee
    /// names three, so its region 4 repeats 0x2B2B33. Changing a style changes the document's hash,
    /// and with it the file names of the icon and of the looks that wear the design, so those are
    /// taken anew.
    /// </summary>
    public static readonly Design
        MossHoodie = new("Moss hoodie", "hoodie-0001", null,
            Plain(0x7C8F5A, "surface-0006-fleece"), Plain(0x7C8F5A, "surface-0006-fleece"), Plain(0xEFE6D2), Plain(0x4F5F38, "surface-0004-knit")),
        NeonTee = new("Neon tee", "shirt-0001", null, Plain(0xD6F24A), Plain(0xD6F24A), Plain(0x2B2B33)),
        EveningJoggers = new("Evening joggers", "pants-0001", null, Plain(0x2F4470, "surface-0010-velvet"),
            Plain(0x22325A, "surface-0004-knit"), Plain(0xFFD76A)),
        DaisyTee = new("Daisy tee", "shirt-0001", "pattern-0001-daisies_thumbnail", daisies, daisies, Plain(0xFFD76A));

    /// <summary>
    /// These are reached from outside through Offered, All and WornIn. The tanks name two styles,
    /// so their regions 2 to 4 share the second.
    /// </summary>
    private static readonly Design
        CloverSneakers = new("Clover sneakers", "shoes-0001", null, Plain(0xEFE6D2, "surface-0002-linen"), Plain(0x4F8F5A), Plain(0x7C8F5A)),
        PicnicTank = new("Picnic tank", "underwearTop-0001", null, Patterned("pattern-0009-gingham", 4), Plain(0xE5484D)),
        MeadowJoggers = new("Meadow joggers", "pants-0001", null, Patterned("pattern-0002-meadow", 3), Plain(0x3E6B4F, "surface-0004-knit"), Plain(0xEFE6D2)),
        CheckerTee = new("Checker tee", "shirt-0001", null, Patterned("pattern-0011-checker", 4), Plain(0x1F1F26), Plain(0xF2F2F5)),
        NightJoggers = new("Night run joggers", "pants-0001", null, Plain(0x1F1F26, "surface-0011-satin"), Plain(0xD6F24A), Plain(0xD6F24A)),
        RetroSneakers = new("Retro sneakers", "shoes-0001", null, Patterned("pattern-0015-retro", 3), Plain(0xF28C38), Plain(0xFFF4DC)),
        SunsetHoodie = new("Sunset hoodie", "hoodie-0001", null, Patterned("pattern-0021-tiedye", 2),
            Patterned("pattern-0021-tiedye", 2), Plain(0xFF7A59, "surface-0004-knit")),
        StarTee = new("Stargazer tee", "shirt-0001", null, Patterned("pattern-0006-stars", 3), Plain(0x22325A), Plain(0xFFD76A)),
        VelvetHoodie = new("Velvet hoodie", "hoodie-0001", null, Plain(0x6B2D5C, "surface-0010-velvet"),
            Plain(0x6B2D5C, "surface-0010-velvet"), Plain(0xD9A7C7, "surface-0011-satin")),
        ConfettiHoodie = new("Confetti hoodie", "hoodie-0001", null, Patterned("pattern-0020-confetti", 3), Plain(0x3AB7C9), Plain(0xFF4F9A)),
        CherryTank = new("Cherry tank", "underwearTop-0001", null, Patterned("pattern-0007-cherries", 4), Plain(0xE5484D)),
        TartanJoggers = new("Tartan joggers", "pants-0001", null, Patterned("pattern-0010-tartan", 3), Plain(0x7A2630, "surface-0004-knit"), Plain(0xEFE6D2)),
        LeopardTee = new("Leopard tee", "shirt-0001", null, Patterned("pattern-0016-leopard", 3), Plain(0x1F1F26), Plain(0x1F1F26));

    /// <summary>What others can take, and who made it.</summary>
    public static IReadOnlyList<(string Maker, Design Design)> Offered { get; } =
    [
        ("mirabel", MossHoodie), ("mirabel", CloverSneakers), ("mirabel", PicnicTank), ("tamsin", DaisyTee), ("tamsin", MeadowJoggers), ("casimir", CheckerTee),
        ("casimir", NightJoggers), ("okello", RetroSneakers), ("okello", SunsetHoodie), ("odette_lune", StarTee), ("odette_lune", VelvetHoodie),
        ("pixel_pascoe", ConfettiHoodie), ("pixel_pascoe", CherryTank), ("noor_amber", TartanJoggers), ("noor_amber", LeopardTee),
    ];

    /// <summary>
    /// Has to follow Offered, which it reads while the class is initialized. Names must differ
    /// within this list, as avatars that are drawn for the pictures find a design by its name and
    /// take the first match.
    /// </summary>
    public static IReadOnlyList<Design> All { get; } = [NeonTee, EveningJoggers, .. Offered.Select(offer => offer.Design)];

    /// <summary>Some looks show what others designed.</summary>
    public static Design[] WornIn(Author author, int look) => (author.Name, look) switch
    {
        ("okello", 1) => [MossHoodie],
        ("mirabel", 2) => [DaisyTee],
        ("casimir", 0) => [ConfettiHoodie, MeadowJoggers],
        ("tamsin", 2) => [StarTee, RetroSneakers],
        ("wrenfield", 1) => [TartanJoggers],
        ("salome_k", 0) => [VelvetHoodie],
        ("pixel_pascoe", 0) => [CheckerTee],
        ("noor_amber", 1) => [CloverSneakers],
        _ => [],
    };

    /// <param name="print">See <see cref="Design.Document"/>.</param>
    public static async Task<WearableCreate> Create(SeedUser by, Design design, string pictures, bool thriftable, string? print = null)
    {
        // The print goes into the stored document but not into the icon's file name: DesignFile
        // hashes the document without it, so the name is the same before and after the upload.
        var document = design.Document(print);
        // The icon must be on disk already, or the read throws; SeedCommand has missing ones taken
        // before it starts the story.
        return new(design.Name, baseAssetName: document.TemplateId, category: design.Category,
            icon: await File.ReadAllBytesAsync(new DesignFile(pictures, design).Icon),
            wearableDefinition: JsonConvert.SerializeObject(document), createdBy: by.Id, thriftable: thriftable);
    }

    /// <summary>
    /// Makes a new Style at each call. The colour is 0xRRGGBB, and the surface is cotton unless
    /// another is named.
    /// </summary>
    public static Style Plain(int color, string surface = "surface-0001-cotton", Pattern? pattern = null) =>
        new() { MaterialVersion = MaterialVersion, Color = Color.FromRgb(color), SurfaceTextureId = surface, SurfaceScale = 6, Pattern = pattern };

    /// <summary>
    /// Puts the pattern on white cotton; a pattern on another colour or surface needs Plain with a
    /// pattern, as the daisies do.
    /// </summary>
    private static Style Patterned(string pattern, float scale) => Plain(0xFFFFFF, pattern: new() { TextureId = pattern, Scale = scale });

    /// <summary>Brings a picture of its own, which is stored with the user.</summary>
    public static async Task<Pattern> OwnPattern(SeedUser by, string picture, DateTimeOffset now)
    {
        // The time has dashes for colons, as the id is also part of the upload path: 09:05:07
        // becomes 09-05-07. Callers may pass one and the same time for several patterns, so it is
        // the Guid that keeps ids apart.
        var id = $"custom-pattern_{by.Id}_{now.UtcDateTime:yyyy'-'MM'-'dd'T'HH'-'mm'-'ss.fffffffK}_{Guid.NewGuid()}";
        // The library has PNG files, while the upload path ends in .jpg, so the picture is encoded
        // again.
        var bytes = await File.ReadAllBytesAsync(Path.Combine(ContentTree.Assets, "library", picture + ".png"));
        var address = await by.Upload($"Patterns/{id}.jpg", await ImageCodec.EncodeJpegAsync(ImageCodec.DecodeNow(bytes)!));
        // Built after the upload, since it carries the address that the upload gave. The id is the
        // same in the path, in the pattern and in the kept feature.
        var pattern = new Pattern { TextureId = id, TextureRemoteUrl = address, Scale = 3 };
        await Keep(by, GameFeature.GameFeatureTypeEnum.UgcCustomPatterns, id, pattern);
        return pattern;
    }

    /// <summary>Keeps a colour that somebody mixed; its id is made for it.</summary>
    public static async Task<string> KeepColor(SeedUser by, GameFeature.GameFeatureTypeEnum type, Func<string, object> document)
    {
        // The id is made first and handed to the callback, so that the document can contain the id
        // under which it is kept.
        var id = Guid.NewGuid().ToString();
        await Keep(by, type, id, document(id));
        return id;
    }

    /// <summary>
    /// The document is stored as a JSON string inside a list of one feature, on behalf of the given
    /// user.
    /// </summary>
    public static Task Keep(SeedUser by, GameFeature.GameFeatureTypeEnum type, string id, object document) =>
        by.Features.CreateGameFeatureAsync(new([new(id, type, JsonConvert.SerializeObject(document))]), by.Id);
}
