/*
 * Checks that TemplateService puts templates together from the built content and mends designs to
 * fit them. Validation changes a design in place and needs the style libraries to know which
 * surfaces and patterns exist; TestLibraries fails until Load is called, so a test decides whether
 * they can be had. ShakyAssets hides one asset to see what becomes of a half-loaded template. The
 * test of shelves covers the categories that such libraries are built from.
 */
using Moxaris.App.Tests.Avatar;
using Moxaris.Assets;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Outfits;
using Moxaris.CustomWearables.Service;
using Moxaris.Engine.Assets;
using Region = Moxaris.CustomWearables.Model.Region;
using static Moxaris.App.Tests.CustomWearables.TestLibraries;

namespace Moxaris.App.Tests.CustomWearables;

/// <summary>Designs and the templates that they are made on, out of the built content.</summary>
public sealed class TemplateTests : ContentTest
{
    private readonly TestLibraries libraries = new();
    private readonly TemplateService templates;

    public TemplateTests() => templates = new(new UgcTemplateDataService(assets), libraries);

    [Theory]
    [InlineData("shirt-0001", true, "shirt-0001_lock01")]
    [InlineData("jacket-0001_template", false,
        "jacket-0001_s01e01 jacket-0001_s01e02|jacket-0001_s02e01 jacket-0001_s02e02|jacket-0001_s03e01 jacket-0001_s03e02")]
    [InlineData("skirt-0001", false, "skirt-0001_lock01|skirt-0001_s02e01 skirt-0001_s02e02 skirt-0001_s02e03")]
    public void Templates_offer_their_pieces(string id, bool isBasic, string pieces)
    {
        var template = Run(templates.GetWearableTemplateAsync(id))!;
        // Spaces part the elements of one split and bars part the splits, so "a b|c" means two
        // splits.
        Assert.Equal((isBasic, pieces), (template.IsBasic, string.Join('|', template.SplitTemplates!.Select(split => string.Join(' ', split.ElementIds)))));
        // Asking again with the template's own id has to give the same object, whichever form of
        // the id came first.
        Assert.Same(template, Run(templates.GetWearableTemplateAsync(template.TemplateId)));
    }

    [Fact]
    public void Designs_are_made_to_fit_their_template()
    {
        var template = Run(templates.GetWearableTemplateAsync("skirt-0001"))!;
        // Has to come before validation, since unknown ids are only removed when the libraries can
        // be read.
        libraries.Load(["knit"], ["dots"]);
        var design = new Wearable
        {
            TemplateId = "skirt-0001",
            Splits =
            [
                new()
                {
                    // The first split offers only skirt-0001_lock01, so this is replaced by that.
                    ElementId = "gone",
                    Regions = [new()
                    {
                        Style = new()
                        {
                            SurfaceTextureId = "gone",
                            Pattern = new() { TextureId = "gone", Scale = 50, Offset = new(5, -4), Rotation = float.NaN },
                        },
                    }],
                },
                new()
                {
                    ElementId = "skirt-0001_s02e03",
                    Regions = [new() { Style = new() { SurfaceTextureId = "knit", Pattern = new() { TextureId = "custom-pattern_mine" } } }],
                },
                new() { ElementId = "too many" },
            ],
        };
        templates.ValidateWearable(design, template, validateSubModels: true);
        // The template has two splits, so the third is dropped. The second keeps s02e03, as it is
        // among the pieces offered there.
        Assert.Equal(["skirt-0001_lock01", "skirt-0001_s02e03"], design.Splits.Select(split => split.ElementId));
        // The design gave its regions no numbers; mended, they count up from 1 without a gap.
        Assert.All(design.Splits, split => Assert.Equal(Enumerable.Range(1, split.Regions!.Count), split.Regions.Select(region => region.RegionNumber)));
        var (first, second) = (design.Splits[0].Regions![0].Style!, design.Splits[1].Regions![0].Style!);
        // Scale 50 is cut to 30 and offset (5, -4) to (3, -3), and unknown ids become null. The
        // rotation passes through; tuples compare with Equals, for which NaN equals NaN.
        Assert.Equal((null, null, 30, new(3, -3), float.NaN),
            (first.SurfaceTextureId, first.Pattern!.TextureId, first.Pattern.Scale, first.Pattern.Offset, first.Pattern.Rotation));
        // The library has only "dots", yet this pattern is kept, unlike "gone".
        Assert.Equal(("knit", "custom-pattern_mine"), (second.SurfaceTextureId, second.Pattern!.TextureId));
        Assert.Equal(templates.CreateDefaultStyle().Id, design.Splits[1].Regions![^1].Style!.Id);
    }

    /// <summary>Saved afterwards, a design would lose its surfaces and patterns for good.</summary>
    [Fact]
    public void Nothing_is_taken_from_a_design_while_the_libraries_cant_be_had()
    {
        var design = Run(new DefaultWearableCreator(new UgcTemplateLoader(assets, new UgcTemplateDataService(assets))).CreateAsync("shirt-0001"))!;
        var template = Run(templates.GetWearableTemplateAsync(design.TemplateId))!;
        // Holds the design's own regions, so the last check passes only if mending works on these
        // very objects.
        Region[] regions = [.. design.Splits!.SelectMany(split => split.Regions!)];
        (regions[0].Style!.SurfaceTextureId, regions[0].Style!.Pattern!.TextureId) = ("knit", "dots");
        var hash = design.ComputeHash();
        templates.ValidateWearable(design, template, validateSubModels: true);
        Assert.Equal(hash, design.ComputeHash());
        // The same service goes on, so the failed read must not stick. Now "knit" is known to be
        // missing and goes, while "dots" stays.
        libraries.Load(["cotton"], ["dots"]);
        templates.ValidateWearable(design, template, validateSubModels: true);
        Assert.Equal((null, "dots"), (regions[0].Style!.SurfaceTextureId, regions[0].Style!.Pattern!.TextureId));
    }

    [Fact]
    public void A_template_is_whole_or_not_there()
    {
        // One of three elements in the second split, and enough for there to be no template at
        // all.
        var shaky = new ShakyAssets(assets) { Missing = "skirt-0001_s02e02" };
        var service = new TemplateService(new UgcTemplateDataService(shaky), libraries);
        Assert.Null(Run(service.GetWearableTemplateAsync("skirt-0001")));
        shaky.Missing = "";
        Assert.Equal(3, Run(service.GetWearableTemplateAsync("skirt-0001"))!.SplitTemplates![1].ElementIds.Count);
    }

    [Theory]
    [InlineData(false, "Casual Sport", "Casual", null)]
    [InlineData(true, "All Casual Sport", "All", "a b c")]
    public void Shelves_are_categories(bool createAll, string categories, string first, string? all)
    {
        // "b" lies on two shelves, "-" has no location and "d" lies one level too deep.
        var library = new CategorizedAssetAddressesFromMetadata(
            Shelf("", [Shelf("Casual", [], "a", "-", "b"), Shelf("Sport", [Shelf("Deeper", [], "d")], "b", "c")]), null, createAll);
        Assert.Equal((categories, first, all), (string.Join(' ', library.Categories), library.DefaultCategory, Joined("All")));
        // No category means all shelves: "b" comes once, "-" and "d" not at all. Of the two
        // shelves with "b", the later one counts as its category.
        Assert.Equal(("a b c", "b c", "Sport", null), (Joined(null), Joined("Sport"), library.GetItemCategory("b"), library.GetDefaultItem(null)));
        // "All" is understood here in both runs, even when it isn't among the categories.
        Assert.Equal((true, false, false), (library.ContainsItem("c", "All"), library.ContainsItem("c", "Casual"), library.ContainsItem("d", null)));

        string? Joined(string? category) => library.GetItems(category) is { } items ? string.Join(' ', items) : null;
    }

    /// <summary>All but one asset can be loaded.</summary>
    private sealed class ShakyAssets(AddressableAssetsService assets) : BaseAssetsService
    {
        public string Missing { get; set; } = "";

        public override Task<Ref<T>> LoadAssetAsync<T>(object key) => assets.LoadAssetAsync<T>(key);

        /// <summary>
        /// Only loads by location are refused, with an empty reference and no exception; loads by
        /// key pass through above.
        /// </summary>
        public override Task<Ref<T>> LoadAssetAsync<T>(IResourceLocation location) =>
            location.PrimaryKey == Missing ? Task.FromResult(default(Ref<T>)) : assets.LoadAssetAsync<T>(location);

        public override Task<IReadOnlyList<IResourceLocation>> LoadResourceLocationsAsync(object key, Type? resourceType = null) =>
            assets.LoadResourceLocationsAsync(key, resourceType);

        public override Task<IReadOnlyList<IResourceLocation>> LoadResourceLocationsAsync(IEnumerable<object> keys,
            MergingMode mergingMode, Type? resourceType = null) =>
            assets.LoadResourceLocationsAsync(keys, mergingMode, resourceType);
    }
}
