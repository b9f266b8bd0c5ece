/*
 * Describes made-up people and their looks in short words, and builds from them the serialized
 * avatar definitions that the looks carry. LookAt, Wearing and InOwnThings each have Definition
 * put a person together, change it where needed, and serialize it last. Definition leaves the
 * garments to Find, which searches the addresses of the built content for the one that a short
 * word means. These addresses are read once, at the first search, and are shared by all authors.
 */
using Moxaris.Components.Avatars;
using Moxaris.Gallery;
using Moxaris.Looks;

namespace Moxaris.Desktop.Seeding;

/// <summary>Somebody who shows looks.</summary>
/// <param name="Face">Where the shapes of eyes, jaw, lips, nose and brows come from.</param>
/// <param name="Colors">Of hair, eyes and brows.</param>
/// <param name="Hair">The style, and a beard if there is one.</param>
/// <param name="Looks">Each a scene, a movement and the clothes, the latest last.</param>
internal sealed record Author(string Name, string Build, string Face, int Skin, string Colors, string Hair, params string[] Looks)
{
    /// <summary>
    /// The order is that of the words in Face, since the two are paired by position. A Face with
    /// fewer words would lose its last areas without an error.
    /// </summary>
    private static readonly string[] areas = ["eyes", "jaw", "lips", "nose", "brow"];

    /// <summary>
    /// Read at the first lookup, so listing the authors needs no content tables yet.
    /// </summary>
    private static readonly Lazy<string[]> wardrobe = new(() => Addresses("avatar_static_wearables_cms")), scenes = new(() => Addresses("scenes_cms"));

    /// <summary>
    /// Nothing here is looked up when the list is made. A misspelt garment or scene therefore fails
    /// only when that look is built. The position of a look is the number that LookAt and Wearing
    /// take, so one put in before others shifts those after it.
    /// </summary>
    public static IReadOnlyList<Author> All { get; } =
    [
        new("mirabel", "female", "QuillF QuillF QuillF QuillF QuillF", 4, "RegBrownMedium NewBrown BrownDark", "hair-waves",
            "studio.1 | Peace | hoodie-classic.3 pants-jeans shoes-sneakers",
            "meadow | Wave | dress-summer.2 shoes-sneakers earrings-pearls",
            "studio.2 | Wave | shirt-tee shorts-denim.2 socks-crew shoes-sneakers.3 earrings-hoops"),
        new("casimir", "male", "QuillB A C QuillB A", 9, "RegBlack RegBrownDark Black", "hair-buzz facialHair-goatee",
            "studio.3 | Groove | hat-beanie.1 hoodie-zip pants-joggers.1 shoes-sneakers.2",
            "studio.2 | Disco | hat-cap shirt-oxford shorts-denim.2 socks-crew shoes-sneakers.1"),
        new("juniperfox", "female", "D F A QuillF D", 1, "RegCopper RegGreen Auburn", "hair-braid",
            "clouds | Wave | jacket-puffer.2 shirt-tee pants-jeans.2 shoes-boots glasses-round",
            "studio | Hooray | shirt-tee.3 pants-jeans shoes-sneakers.3 bag-backpack",
            "livingRoom | Peace | shirt-oxford.2 pants-jeans.2 shoes-sneakers"),
        new("odette_lune", "female", "F D F A F", 12, "RegBlack RegBrownDark Black", "hair-bun eyelashes-long",
            "studio.2 | Blow a kiss | dress-summer.3 shoes-boots earrings-pearls",
            "rooftop | Top model | jacket-denim shirt-tee skirt-flared.1 shoes-boots",
            "studio.1 | Disco | dress-knit shoes-boots.1 bracelet-bangle"),
        new("tamsin", "female", "A QuillF D F A", 6, "RegBrownDark RegHazel BrownDark", "hair-bob",
            "studio | Peace | shirt-oxford.1 skirt-leather.1 shoes-boots bag-beltBag",
            "studio.3 | Blow a kiss | shirt-knit.1 skirt-leather socks-crew.1 shoes-boots.1",
            "clouds | Blow a kiss | shirt-tee.3 skirt-flared shoes-sneakers"),
        new("okello", "male", "QuillB QuillB A C QuillB", 13, "RegBlack RegBrownDark Black", "hair-curls",
            "meadow | Strong | shirt-tee.2 shorts-sport socks-crew shoes-sneakers watch-sport",
            "clouds | Wave | hoodie-classic.2 shorts-denim.2 shoes-sneakers.1 glasses-shades",
            "studio.2 | Air guitar | jacket-denim shirt-tee pants-jeans shoes-sneakers.2"),
        new("wrenfield", "female", "QuillF A F D QuillF", 3, "RegBlonde RegBlue BrownDark", "hair-ponytail",
            "rooftop | Hooray | hoodie-zip.1 pants-jeans.2 shoes-sneakers",
            "livingRoom | Twirl | shirt-knit pants-joggers.2 shoes-sneakers"),
        new("salome_k", "female", "D D QuillF A F", 10, "NewLilac RegBrownDark Black", "hair-tikTok eyelashes-glamour",
            "livingRoom | Disco | hoodie-classic.1 skirt-leather socks-striped.1 shoes-boots.1",
            "studio.2 | Cool | mask-cloth.2 jacket-puffer.3 shirt-tee.1 pants-joggers.1 shoes-sneakers",
            "studio.3 | Peace | dress-summer shoes-sneakers earrings-hoops bracelet-bangle"),
        new("pixel_pascoe", "male", "A A C QuillB C", 2, "NewOcean RegBlue BrownDark", "hair-shag",
            "studio.2 | Star jump | shirt-tee.3 shorts-denim socks-striped shoes-sneakers.1",
            "rooftop | Air guitar | hoodie-classic.3 pants-joggers shoes-sneakers.2 glasses-round.1"),
        new("noor_amber", "female", "F F D QuillF A", 8, "RegBrownDark RegHazel BrownDark", "hair-waves",
            "clouds | Blow a kiss | shirt-tee.1 skirt-flared.1 shoes-boots.1 earrings-hoops.1",
            "meadow | Groove | shirt-oxford skirt-flared.2 shoes-sneakers bracelet-beads"),
        new("quillforge", "male", "C C QuillB A A", 5, "RegSilver RegGreen BrownDark", "hair-quiff facialHair-stubble",
            "studio.1 | Top model | jacket-biker shirt-tee pants-jeans.1 shoes-boots.1",
            "clouds | Top model | jacket-biker.2 shirt-knit.1 pants-jeans.2 shoes-boots",
            "rooftop | Cool | jacket-puffer shirt-tee pants-jeans.1 shoes-boots.1 watch-classic"),
        new("ivo_pell", "male", "C QuillB A A QuillB", 7, "RegBrownLight NewBrown BrownDark", "hair-quiff facialHair-moustache",
            "livingRoom | Cool | shirt-knit.2 pants-jeans shoes-boots",
            "studio | Strong | mask-party.1 shirt-tee shorts-sport.1 socks-crew shoes-sneakers watch-sport.1"),
    ];

    /// <summary>The look with that number, from 0 on.</summary>
    public LookData LookAt(int number)
    {
        // Splits at a bar with a space on either side, into scene, movement and clothes. A number
        // outside the author's looks throws.
        var parts = Looks[number].Split(" | ");
        var (scene, variant) = Parse(parts[0]);
        // "studio.1" finds the first address that contains "-studio_skin0001". The hyphen in front
        // keeps out scenes whose names merely end in the same word. First throws when nothing
        // fits. The movement goes in as it is written, spaces included.
        return new(Definition(parts[2]).SerializeDefinition())
        {
            SceneId = scenes.Value.First(address => address.Contains($"-{scene}_skin{variant:0000}")),
            AnimationId = parts[1],
        };
    }

    /// <summary>The definition of that look with pieces of clothing replaced by designs of their kind.</summary>
    public string Wearing(int number, Func<Design, string> idOf)
    {
        var person = Definition(Looks[number].Split(" | ")[2]);
        // A piece is exchanged when its address begins with the category of the design; the others
        // stay, and so does the order. The list is built anew for each design, so a later one
        // works on what the earlier ones left.
        foreach (var design in Designs.WornIn(this, number))
            person.Outfits = [[.. person.Outfits![0].Select(id => id.StartsWith(design.Category, StringComparison.Ordinal) ? idOf(design) : id)]];
        return person.SerializeDefinition();
    }

    /// <summary>The person in skin and hair colours that somebody mixed, and in clothes that somebody designed.</summary>
    public string InOwnThings(string skin, string hair, params string[] clothes)
    {
        // Starts from underwear, hair and sneakers alone, so that the given clothes meet no
        // others. Beard, eyes and brows keep the author's own colours.
        var person = Definition("shoes-sneakers");
        (person.SkinMaterial, person.HairMaterial) = (skin, hair);
        // The clothes come as finished ids and are not looked up by Find, unlike the short words
        // in Looks.
        person.Outfits = [[.. person.Outfits![0], .. clothes]];
        return person.SerializeDefinition();
    }

    /// <summary>
    /// Expects short words with exactly one space between them; an empty word has no hyphen and
    /// would make Find throw.
    /// </summary>
    private AvatarDefinition Definition(string clothes)
    {
        var colors = Colors.Split(' ');
        // Hair and beard are worn as pieces of the outfit, beside the clothes, while their colour
        // is set apart, both from the first word of Colors. For "mirabel" the DNA has "female",
        // then "eyes_female_varQuillF" and the other four areas, each with weight 1. Skin 4
        // becomes "SkinMaterialData_skin0004".
        var person = new AvatarDefinition
        {
            Species = MoxariSpecies.Unified,
            Outfits = [["underwearBottom-0001-boxers_skin0000", "underwearTop-0002-tankTop_skin0000", .. $"{Hair} {clothes}".Split(' ').Select(Find)]],
            DNA = areas.Zip(Face.Split(' '), (area, variant) => $"{area}_{Build}_var{variant}").Prepend(Build).ToDictionary(name => name, _ => 1f),
            SkinMaterial = $"SkinMaterialData_skin{Skin:0000}",
            HairMaterial = "HairMaterialData_" + colors[0],
            FacialhairMaterial = "FacialHairMaterialData_" + colors[0],
            EyeMaterial = "EyeMaterialData_" + colors[1],
            EyebrowMaterial = "EyeBrowMaterialData_" + colors[2],
        };
        person.SetAvatarFeature(new DecoratedSkinDefinition());
        return person;
    }

    /// <summary>"hat-cap.1" is the second colour of the cap.</summary>
    private static string Find(string garment)
    {
        var (name, variant) = Parse(garment);
        var (kind, design) = (name.Split('-')[0], name.Split('-')[1]);
        // "hat-cap.1" needs an address that starts with "hat-" and ends with "-cap_skin0001";
        // whatever stands between, such as a number, is left open. If several fit, the first in
        // the table wins, and if none does, this throws.
        return wardrobe.Value.First(address => address.StartsWith(kind + "-", StringComparison.Ordinal)
            && address.EndsWith($"-{design}_skin{variant:0000}", StringComparison.Ordinal));
    }

    /// <summary>
    /// "studio.2" gives "studio" and 2, and "studio" alone gives 0. Text with more than one dot
    /// stays whole, also with 0.
    /// </summary>
    private static (string Name, int Variant) Parse(string text) => text.Split('.') is [var name, var variant] ? (name, int.Parse(variant)) : (text, 0);

    private static string[] Addresses(string table) => [.. BuiltContent.Rows(table).Select(row => $"{row["asset_address"]}")];
}
