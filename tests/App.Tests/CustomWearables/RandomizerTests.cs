/*
 * Checks that random designs are valid, varied and matching, and that the randomizer's built-in
 * data agrees with the content. The constructor seeds the dice and reads the known surfaces and
 * patterns from the catalogue; xUnit makes a new instance for each test, so each starts from the
 * same seed. Randomizing changes a design in place, so tests look at the object they passed in.
 */
using Moxaris.App.Tests.Avatar;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Outfits;
using Moxaris.CustomWearables.Randomizer;
using Moxaris.CustomWearables.Service;
using Moxaris.Engine.Assets;
using Color = Moxaris.Engine.Maths.Color;

namespace Moxaris.App.Tests.CustomWearables;

public sealed class RandomizerTests : ContentTest
{
    private readonly string[] surfaces, patterns;

    public RandomizerTests()
    {
        Dice.Random = new(11);
        (surfaces, patterns) = (Ids("ugcwmaterial"), Ids("ugcwpattern"));
    }

    [Fact]
    public void Random_designs_need_no_mending()
    {
        var libraries = new TestLibraries();
        libraries.Load(surfaces, patterns);
        var data = new UgcTemplateDataService(assets);
        var (templates, creator) = (new TemplateService(data, libraries), new DefaultWearableCreator(new UgcTemplateLoader(assets, data)));
        // Cuts "shirt-0001_lock01" down to "shirt-0001" and keeps one of each. An id without an
        // underscore would throw here.
        string[] ids = [.. Ids("elementcontainer").Select(id => id[..id.IndexOf('_')]).Distinct()];
        var designs = ids.Select(id => (Run(creator.CreateAsync(id))!, Run(templates.GetWearableTemplateAsync(id)))).ToArray();
        Assert.Equal(9, designs.Length);
        var looks = new HashSet<int>();
        // The nine designs take turns and aren't reset, so later draws start from the result of
        // earlier ones.
        for (var i = 0; i < 10_000; i++)
        {
            var (design, template) = designs[i % designs.Length];
            WearableRandomizer.RandomizeWearable(design);
            // Validation mends in place, so an equal hash afterwards means that there was nothing
            // to mend.
            var hash = design.ComputeHash();
            templates.ValidateWearable(design, template, validateSubModels: true);
            Assert.Equal(hash, design.ComputeHash());
            looks.Add(hash);
        }
        // Two equal hashes fail this, be it the same look twice or a mere collision.
        Assert.Equal(10_000, looks.Count);
    }

    [Fact]
    public void Pieces_of_a_garment_match()
    {
        // Pieces of unequal size and one without regions of its own, which must do no harm.
        var design = new Wearable { Splits = [Piece(3), Piece(2), new()] };
        WearableRandomizer.RandomizeWearable(design, new(RandomizeMaterials: false, BaseColor: new(0.4f, 0.4f, 0.4f)));
        var (one, other) = (design.Splits[0].Regions!, design.Splits[1].Regions!);
        Assert.Equal(one.Take(2).Select(region => region.Style!.Id), other.Select(region => region.Style!.Id));
        Assert.Equal((new Color(0.4f, 0.4f, 0.4f), "own"), (one[0].Style!.Color, one[0].Style!.SurfaceTextureId));
    }

    [Fact]
    public void Without_anything_to_draw_from_only_colours_change()
    {
        var piece = Piece(2);
        piece.Regions![1].Style = null;
        // Materials are asked for, but the data names only one basic surface, so "own" has to stay
        // in both places.
        WearableRandomizer.RandomizeSplit(piece, new(RandomizeMaterials: true, Data: new() { BasicMaterialIds = ["knit"] }));
        var style = piece.Regions[0].Style!;
        Assert.Equal(("own", "own", false), (style.SurfaceTextureId, style.Pattern!.TextureId, style.Color == Color.Black));
    }

    /// <summary>The data was made by hand, so new surfaces and patterns have to be added there.</summary>
    [Fact]
    public void All_surfaces_and_patterns_can_be_drawn_and_patterns_are_known_by_their_colours()
    {
        var data = WearableRandomizer.DefaultSettings.Data!;
        // The lists are joined first, so a surface in neither fails, and so does one in both.
        Assert.Equal(surfaces.Order(), data.BasicMaterialIds.Concat(data.AccentMaterialIds).Order());
        Assert.Equal(patterns.Order(), data.Patterns.Select(pattern => pattern.Id).Order());
        foreach (var (id, colors) in data.Patterns)
        {
            Assert.InRange(colors.Length, 2, 4);
            using var picture = Run(assets.LoadAssetAsync<Texture>(id + "_thumbnail"));
            // Samples the middle of each cell of a 64 by 64 grid: i = 65 gives column 1 and row 1,
            // so 1.5 / 64 both ways.
            Color[] seen = [.. Enumerable.Range(0, 64 * 64).Select(i => picture.Item!.Sample((i % 64 + 0.5f) / 64, (i / 64 + 0.5f) / 64))];
            // 4096 / 100 is 40 in whole numbers, so at least 41 samples must lie closer than 0.15
            // to each listed colour.
            Assert.All(colors, color =>
                Assert.True(seen.Count(place => CuratedPatternGenerator.GetColorDistance(place, color) < 0.15f) > seen.Length / 100, $"{id} has no {color}"));
        }
    }

    private static Split Piece(int regions) => new()
    {
        Regions = [.. Enumerable.Range(1, regions)
            .Select(number => new Region { RegionNumber = number, Style = new() { SurfaceTextureId = "own", Pattern = new() { TextureId = "own" } } })],
    };

    private static string[] Ids(string label) => [.. AssetCatalogs.Find(label).Select(location => location.PrimaryKey)];
}
