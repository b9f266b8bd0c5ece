/*
 * Puts designs on avatars made from the built content and checks what arrives in their materials,
 * what is released again and what is reported. A test stores a Wearable in the closet under an id,
 * names that id in Wearing and hands the definition to Make; ClothOf then finds the one material
 * to look at. The constructor makes this work by giving the avatar context the closet as its
 * source of designs. Templates and elements are read from the same assets, for the tests that load
 * templates or bake without an avatar.
 */
using Moxaris.App.Tests.Avatar;
using Moxaris.Components.Avatars;
using Moxaris.Components.Shaders;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Outfits;
using Moxaris.CustomWearables.Service;
using Color = Moxaris.Engine.Maths.Color;

namespace Moxaris.App.Tests.CustomWearables;

/// <summary>Designs on avatars, made of the built content.</summary>
public sealed class OutfitTests : ContentTest
{
    private const string Tee = "shirt-0001", Joggers = "pants-0001";

    private readonly Closet closet = new();
    private readonly UgcTemplateDataService templates;
    private readonly UgcElementLoader elements;

    public OutfitTests()
    {
        templates = new(assets);
        elements = new(assets, templates);
        // The instance is static, while xUnit constructs this class anew for each test. Setting it
        // here gives every test a context with its own empty closet.
        DefaultAvatarsContext.Instance = AvatarsContextFactory.CreateContext(assets, ugcWearableDefinitionService: closet);
    }

    /// <summary>Designs as the back end would have them.</summary>
    private sealed class Closet : Dictionary<string, Wearable>, IUgcWearableDefinitionService
    {
        /// <summary>
        /// An unknown id gives null and no exception, which is how a design that can't be had is
        /// played out below.
        /// </summary>
        public Task<Wearable?> FetchAsync(string wearableId) => Task.FromResult(this.GetValueOrDefault(wearableId));
    }

    [Fact]
    public void Two_people_in_designs_on_one_template_keep_their_own_colours()
    {
        (closet["red"], closet["blue"]) = (Design(Tee, new(1, 0, 0)), Design(Tee, new(0, 0, 1)));
        using var one = Make(Wearing("red"));
        using var other = Make(Wearing("blue"));
        ((BodyMoxari)one.Moxari).SetBodyAvatarDirty();
        ((BodyMoxari)other.Moxari).SetBodyAvatarDirty();
        // Both are marked as changed and rebuilt together. If they wrote to one material of their
        // common template, the later colour would show on both.
        Run(Task.WhenAll(one.RebuildMoxariAsync(), other.RebuildMoxariAsync()));
        Assert.Equal((new Color(1, 0, 0), new Color(0, 0, 1)), (ClothOf(one).GetColor("_Area1Color"), ClothOf(other).GetColor("_Area1Color")));
        // The definition keeps the id of the design, not that of its template.
        Assert.Contains("red", one.GetDefinition());
        Assert.Empty(Problems);
    }

    [Fact]
    public void A_changed_design_shows_on_whoever_puts_it_on_next()
    {
        closet["tee"] = Design(Tee, new(1, 0, 0));
        using var before = Make(Wearing("tee"));
        // The id stays the same while the design behind it changes. What was built for the first
        // avatar must neither be altered nor be handed out again by id alone.
        closet["tee"] = Design(Tee, new(0, 1, 0));
        using var after = Make(Wearing("tee"));
        Assert.Equal((new Color(1, 0, 0), new Color(0, 1, 0)), (ClothOf(before).GetColor("_Area1Color"), ClothOf(after).GetColor("_Area1Color")));
    }

    [Fact]
    public void Clothes_that_were_taken_off_leave_nothing_behind()
    {
        closet["tee"] = Design(Tee, new(1, 0, 0));
        // The shorts stay on throughout. They have no material with _RGBAMask, or ClothOf would
        // find two while the tee is worn.
        using var person = Make(Wearing("shorts-0001-denim_skin0000"));
        Dictionary<Type, int>? held = null;
        for (var i = 0; i < 3; i++)
        {
            Run(person.Outfit!.LoadAndEquipAssetAsync("tee"));
            Run(person.RebuildMoxariAsync());
            var cloth = ClothOf(person);
            Run(person.Outfit.UnequipAssetAsync("tee"));
            Run(person.RebuildMoxariAsync());
            Step(3);
            Assert.False(cloth.IsAlive());
            // The first round sets the measure, since it may load things that are rightly kept.
            // The two later rounds must end with the same number of live handles of each type;
            // ToDictionary keeps the counts as they were at this point.
            held ??= LiveHandles.ByType.ToDictionary();
        }
        Assert.Equal(held, LiveHandles.ByType);
    }

    [Fact]
    public void A_template_can_be_worn_before_anybody_designs_on_it()
    {
        using var person = Make(Wearing(Joggers));
        // The closet is empty and the avatar wears the bare template id, so no colours of a design
        // are switched on.
        Assert.Equal(0, ClothOf(person).GetFloat("_CustomColors"));
        var template = Run(templates.FetchTemplateDataAsync(Joggers))!;
        Assert.Equal(("pants-0001_template", "pants"), (template.TemplateId, template.Subcategory));
        // The bare id and the one with the _template suffix have to lead to the very same object,
        // not merely to an equal one.
        Assert.Same(template, Run(templates.FetchTemplateDataAsync("pants-0001_template")));
        // An unknown template is an ordinary answer: null, and nothing is added to Problems.
        Assert.Null(Run(templates.FetchTemplateDataAsync("pants-9999")));
        Assert.Empty(Problems);
    }

    /// <summary>
    /// BakeSplits leaves each split its own material, whereas the two merging modes give all slots
    /// a single one. isShared tells the test which to expect.
    /// </summary>
    [Theory]
    [InlineData(LodUgcOutfitAssetBuilder.Mode.BakeSplits, false)]
    [InlineData(LodUgcOutfitAssetBuilder.Mode.MergeSplits, true)]
    [InlineData(LodUgcOutfitAssetBuilder.Mode.MergeAll, true)]
    public void Baked_designs_show_their_maps(LodUgcOutfitAssetBuilder.Mode mode, bool isShared)
    {
        var baked = new Material(Shader.Get("Custom/Baked")) { Name = "garment" };
        var builder = new LodUgcOutfitAssetBuilder(new UgcTemplateLoader(assets, templates), elements,
            new PluroMaterialBuilder(elements, StyleTextures.Materials(assets), StyleTextures.Patterns(assets), null))
        {
            Lod = "low",
            BakeMode = mode,
            Material = baked,
            Maps = [new(new MaterialMapExporter(), "_AlbedoTransparency")],
            SplitTextureSettings = new()
            {
                textureSettings = new() { width = 16, height = 16 },
                useSurfacePixelDensity = true,
                surfacePixelDensity = new() { targetDensity = 40, minPixelArea = 4, maxPixelArea = 64 },
            },
        };
        // The design is made from the bare id, yet the recipe is named after the full template id
        // with the id of the wearable in brackets.
        var design = Run(new DefaultWearableCreator(new UgcTemplateLoader(assets, templates)).CreateAsync("hoodie-0001"))!;
        var asset = Run(builder.BuildOutfitAssetAsync("mine", design, default))!;
        Assert.Equal(("low", "hoodie-0001_template(mine)"), (asset.Lod, asset.Recipe.Name));
        Assert.Equal(design.Splits!.Count, asset.Overlays.Length);
        Assert.Equal(isShared ? 1 : design.Splits.Count, asset.Slots.Select(slot => slot.Material).Distinct().Count());
        foreach (var overlay in asset.Overlays)
        {
            // With one material for all, the map of a part can't be set on it and is found in the
            // textures of the overlay, at index 0 because Maps has one entry. Otherwise it is set
            // on the overlay's own material under the property named in Maps.
            var map = isShared ? overlay.Textures[0]! : overlay.Material.Template.GetTexture("_AlbedoTransparency")!;
            Assert.EndsWith("--_AlbedoTransparency", map.Name);
            Assert.InRange(map.Width, 4, 64);
        }
        asset.Dispose();
        // The asset owns the baked maps: once it is disposed of, no texture may be left alive.
        Assert.DoesNotContain(typeof(Texture), LiveHandles.ByType);
        Assert.Empty(Problems);
    }

    [Fact]
    public void Parts_that_are_missing_are_left_out()
    {
        var design = Design(Tee, Color.White);
        // No element has this id. The other split must still be worn, and the gap must be reported
        // exactly once.
        design.Splits!.Add(new() { ElementId = "gone", Regions = [] });
        closet["tee"] = design;
        using var person = Make(Wearing("tee"));
        Assert.Equal(Color.White, ClothOf(person).GetColor("_Area1Color"));
        Assert.Contains("couldn't load split element asset with ID: gone", Assert.Single(Problems));
    }

    /// <summary>Each would take the memory of its own pictures.</summary>
    [Fact]
    public void A_part_that_a_design_names_often_is_worn_once()
    {
        var design = Design(Tee, Color.White);
        // The list now names the same element six times, first in white and then five times in
        // black. The first one counts, and the five repeats together make a single report.
        for (var i = 0; i < 5; i++) design.Splits!.AddRange(Design(Tee, Color.Black).Splits!);
        closet["tee"] = design;
        using var person = Make(Wearing("tee"));
        Assert.Equal(Color.White, ClothOf(person).GetColor("_Area1Color"));
        Assert.Single(Problems);
    }

    /// <summary>Saved while the services are silent, an avatar would lose them for good.</summary>
    [Fact]
    public void An_avatar_keeps_the_names_of_what_cant_be_had_now()
    {
        // Neither the design, as the closet is empty, nor the skin and hair named here can be
        // loaded.
        var definition = Wearing("tee", "shorts-0001-denim_skin0000");
        (definition.SkinMaterial, definition.HairMaterial) = ("own skin", "own hair");
        using var person = Make(definition);
        Assert.Equal(("own skin", "own hair", "tee shorts-0001-denim_skin0000"), Stored());
        // The order is part of the check: outfit first, then skin, then hair.
        Assert.Equal(["tee", "own skin", "own hair"], person.MissingIds);

        // Once it can be had again.
        closet["tee"] = Design(Tee, Color.White);
        // The refresh tries the missing ids again. Only the tee can be found now, so the other two
        // stay listed and stay in the definition.
        Run(person.RefreshAsync());
        Assert.Equal(("own skin", "own hair", "tee shorts-0001-denim_skin0000"), Stored());
        Assert.Equal(["own skin", "own hair"], person.MissingIds);
        // A colour that is chosen now replaces the kept name of the skin, while the name of the
        // hair is left alone.
        person.Skin!.SetSkinColor(Color.White);
        Assert.Equal(("color: #FFFFFFFF", "own hair", "tee shorts-0001-denim_skin0000"), Stored());

        // The hair isn't seen in the colour of before, which may be that of somebody else.
        Assert.False(person.Materials!.IsSlotEquipped(UnifiedMaterialSlot.Hair));
        Run(person.Materials.LoadAndEquipAssetAsync(UnifiedDefaults.DefaultHairColor, UnifiedMaterialSlot.Hair));
        Assert.Equal(("color: #FFFFFFFF", UnifiedDefaults.DefaultHairColor, "tee shorts-0001-denim_skin0000"), Stored());

        (string?, string?, string) Stored() =>
            AvatarExtensions.DeserializeDefinition(person.GetDefinition()) is var stored
                ? (stored.SkinMaterial, stored.HairMaterial, string.Join(' ', stored.FirstOutfit())) : default;
    }

    /// <summary>
    /// Outfits is a list of outfits. All ids go into the first one in the given order, which is the
    /// one that Stored reads back.
    /// </summary>
    private static AvatarDefinition Wearing(params string[] outfit)
    {
        var definition = new AvatarDefinition { Species = MoxariSpecies.Unified, Outfits = [[.. outfit]] };
        definition.SetAvatarFeature(new DecoratedSkinDefinition());
        return definition;
    }

    /// <summary>
    /// Single throws unless exactly one material has the mask, so an avatar passed in here may wear
    /// only one such garment.
    /// </summary>
    private static Material ClothOf(UnifiedMoxariController person) =>
        person.Moxari.Renderer!.SharedMaterials.Single(material => material!.HasProperty("_RGBAMask"))!;

    /// <summary>
    /// Takes the bare id and adds the suffixes of the template and its element. The region has
    /// number 1, so its colour is read back as _Area1Color.
    /// </summary>
    private static Wearable Design(string template, Color color) => new()
    {
        TemplateId = template + "_template",
        Splits = [new() { ElementId = template + "_lock01", Regions = [new() { RegionNumber = 1, Style = new() { Color = color } }] }],
    };
}
