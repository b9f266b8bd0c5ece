/*
 * Holds the built content to what the app expects of it. The catalogues and the JSON tables in the
 * rows folder are read from disk or through AssetCatalogs, which the ContentTest constructor has
 * filled before a test body runs. Addresses taken from them are then loaded through the shared
 * asset service, and the loaded parts are compared with the rows. Handles are held with using, so
 * a loop lets go of one asset before it loads the next. The last test goes further and measures
 * computed body shapes against the ones that came with the meshes.
 */
using System.Numerics;
using Moxaris.Assets;
using Moxaris.Characters;
using Moxaris.Components.Avatars;
using Moxaris.Content;
using Moxaris.Engine.Assets;
using Moxaris.MakeupPresets;
using Moxaris.Models;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Moxaris.App.Tests.Avatar;

/// <summary>What the content builder made, as the app finds and loads it.</summary>
public class BuiltContentTests : ContentTest
{
    /// <summary>
    /// Loads each address as EngineObject, the common type, so that one loop serves assets of
    /// different kinds.
    /// </summary>
    [Fact]
    public void Everything_in_the_catalogues_loads_as_what_it_says()
    {
        // Parses the catalogue files from disk, at any depth below the folder, so the list of
        // addresses does not depend on what AssetCatalogs has registered.
        var addresses = Directory.EnumerateFiles(ContentTree.Folder, "catalog_moxaris.json", SearchOption.AllDirectories)
            .SelectMany(file => CatalogFile.Parse(File.ReadAllText(file)).Entries).Select(entry => entry.Address).ToArray();
        // An address has to be unique across the catalogues taken together, not just within one:
        // entries a, a, b would give 3 against 2.
        Assert.Equal(addresses.Length, addresses.Distinct().Count());
        foreach (var address in addresses)
        {
            // The handle is released at the end of each turn. A failed load shows as a handle that
            // is not alive, so the message adds the log, where the reason may stand.
            using var asset = Run(assets.LoadAssetAsync<EngineObject>(address));
            Assert.True(asset.IsAlive, address + "\n" + string.Join('\n', Log));
        }
    }

    [Fact]
    public void Every_row_is_about_something_in_the_catalogues()
    {
        // The file name without its extension decides which columns Named reads, so a new table
        // whose addresses are not in asset_address needs a case of its own there.
        foreach (var table in Directory.EnumerateFiles(Path.Combine(ContentTree.Folder, "rows")))
        {
            var rows = JArray.Parse(File.ReadAllText(table));
            Assert.DoesNotContain(rows.SelectMany(row => Named(Path.GetFileNameWithoutExtension(table), row)),
                address => AssetCatalogs.Find(address).Count == 0);
            // A missing guid turns into an empty string, so two rows without one count as
            // duplicates too.
            Assert.Equal(rows.Count, rows.DistinctBy(row => $"{row["guid"]}").Count());
        }

        // Gives the addresses that one row stands for. A scene stands for three assets made from
        // one stem. An animation row with "a,b" in use gives a, b, a_pose and its thumbnail: only
        // the first clip needs a pose.
        static string[] Named(string table, JToken row) => table switch
        {
            "scenes_cms" => [$"{row["asset_address"]}_container", $"{row["asset_address"]}_thumbnail", $"{row["asset_address"]}_thumbnail.png"],
            "animation_collections_cms" => [.. $"{row["asset_addresses_in_use"]}".Split(','),
                $"{row["asset_addresses_in_use"]}".Split(',')[0] + "_pose", $"{row["thumbnailfullname"]}"],
            _ => [$"{row["asset_address"]}"],
        };
    }

    /// <summary>
    /// Compares two slots of one jacket recipe: the slot of the first element in the template's
    /// first split, and the slot of the ready-made tee.
    /// </summary>
    [Fact]
    public void A_jacket_hides_as_much_of_a_designed_tee_as_of_any_other()
    {
        using var jacket = Run(assets.LoadAssetAsync<AssetContainer>("jacket-0001-biker_skin0000"));
        using var tee = Run(assets.LoadAssetAsync<UgcTemplate>(UgcTemplate.AddressOf("shirt-0001")));
        // Single throws when the recipe has no entry for the slot, or more than one, so a
        // forgotten slot fails here and does not count as zero.
        int Hidden(string slot) => jacket.Item!.Recipe!.Hides.Single(hide => hide.Slot == slot).Triangles.Count;
        // The range leans downwards: if 200 triangles of the ordinary tee are hidden, the designed
        // one may lose 180 to 204.
        Assert.InRange(Hidden(tee.Item!.GetElementIdsForSplit(0).First() + "_slot"),
            Hidden("shirt-0001-tee_slot") * 0.9f, Hidden("shirt-0001-tee_slot") * 1.02f);
    }

    [Fact]
    public void Scenes_have_a_background_of_known_materials_and_the_stages_five_lights()
    {
        var rows = JArray.Parse(File.ReadAllText(Path.Combine(ContentTree.Folder, "rows", "scenes_cms.json")));
        // The loop below would pass on an empty table, so one scene is asked for by name first.
        Assert.Contains(rows, row => $"{row["asset_address"]}" == "scenes-0002-cylinderStandard_skin0000");
        foreach (var row in rows)
        {
            using var scene = Run(assets.LoadAssetAsync<LooksScenesContainer>($"{row["asset_address"]}_container"));
            // Make gives a node that the scene's handle does not clear away, which is why it is
            // destroyed at the end of the turn.
            var background = scene.Item!.ObjectTemplate!.Make();
            // The squared length is finite only if the three coordinates are, so one test per
            // point catches both NaN and infinity.
            Assert.All(background.GetAllBelow<MeshRenderer>(),
                renderer => Assert.True(renderer.Mesh!.Positions.All(point => float.IsFinite(point.LengthSquared())) && renderer.SharedMaterial != null));
            Assert.NotEmpty(scene.Item.ShaderlessMaterials.materials);
            // The hash of a material serves as the key of its shader container, and the type in
            // the query keeps an entry of another kind from passing for it.
            Assert.DoesNotContain(scene.Item.ShaderlessMaterials.materials, material => AssetCatalogs.Find(material.hash, typeof(ShadersContainer)).Count == 0);
            // The column holds JSON as text inside the JSON of the row, so it has to be parsed a
            // second time.
            Assert.Equal(5, JsonConvert.DeserializeObject<SceneLighting>($"{row["scenelighting"]}")!.SceneLights.Count);
            background.DestroyImmediate();
        }
    }

    /// <summary>One unknown word makes a whole table unreadable.</summary>
    [Theory]
    [InlineData("avatar_makeup_assets_cms", "subcategory", typeof(MakeupPresetCategory))]
    [InlineData("image_library_cms", "asset_type", typeof(ImageLibraryAssetType))]
    [InlineData("image_library_cms", "category", typeof(ImageLibraryCategory))]
    [InlineData("avatar_dna_assets_cms", "subcategory", typeof(BlendShapeType))]
    [InlineData("avatar_static_wearables_cms", "subcategory", typeof(WardrobeSubcategory))]
    public void Rows_use_known_words(string table, string column, Type words)
    {
        // Names are compared exactly, including case. A row without the column gives an empty
        // string, which is no name of the enum, and fails as well.
        Assert.DoesNotContain(Rows(table).Select(row => $"{row[column]}"), word => !Enum.GetNames(words).Contains(word));
    }

    /// <summary>
    /// Label and type have to match together. The designs are then loaded as DecoratedSkinTemplate,
    /// through which Map and Icon can be read without a case for each kind.
    /// </summary>
    [Theory]
    [InlineData("stickers", typeof(StickersTemplate)), InlineData("lipstick", typeof(LipstickTemplate)), InlineData("freckles", typeof(FrecklesTemplate))]
    [InlineData("faceGems", typeof(FaceGemsTemplate)), InlineData("eyeMakeup", typeof(EyeshadowTemplate)), InlineData("blush", typeof(BlushTemplate))]
    [InlineData("tattoo", typeof(TattooTemplate))]
    public void Make_up_and_tattoos_have_a_map_and_an_icon(string label, Type kind)
    {
        var found = AssetCatalogs.Find(label, kind);
        Assert.True(found.Count >= 5);
        foreach (var location in found)
        {
            using var design = Run(assets.LoadAssetAsync<DecoratedSkinTemplate>(location));
            Assert.True(design.Item is { Map: not null, Icon: not null }, location.PrimaryKey);
        }
    }

    /// <summary>The designer lists what is on the shelves and has a row as well.</summary>
    [Fact]
    public void Surfaces_and_patterns_lie_on_the_shelves_where_their_rows_say()
    {
        using var surfaces = Run(assets.LoadAssetAsync<AddressableGroupMetadata>("UgcwMaterialLibrary"));
        // Flattens the shelves into address, shelf name and asset name, the same three values that
        // a row has in asset_address, category and display_name.
        var onShelves = surfaces.Item!.children.SelectMany(shelf => shelf.assets.Select(asset => (AddressOf(asset), shelf.displayName, asset.displayName)));
        // This compares sequences, so the rows must also follow the order of the shelves and of
        // the assets on them.
        Assert.Equal(Rows("avatar_material_assets_cms").Select(row => ($"{row["asset_address"]}", $"{row["category"]}", $"{row["display_name"]}")), onShelves);

        using var patterns = Run(assets.LoadAssetsAsync<AddressableGroupMetadata>(["pattern"], MergingMode.Intersection));
        var found = patterns.Item!.SelectMany(shelf => shelf.assets).ToArray();
        Assert.All(found, pattern => Assert.Equal(AddressOf(pattern), pattern.displayName));
        // Here both sides are sorted first, so the order is free, but a pattern that is missing or
        // listed twice on one side still fails.
        Assert.Equal(Rows("image_library_cms").Where(row => $"{row["asset_type"]}" == "pattern").Select(row => $"{row["asset_address"]}").Order(),
            found.Select(AddressOf).Order());

        // Metadata refers to its asset by id, so the address has to be looked up. Assert.Single
        // returns the one entry and fails on none or several, which would leave the address
        // ambiguous.
        static string AddressOf(AddressableMetadata asset) => Assert.Single(AssetCatalogs.Find(asset.asset!.Id, typeof(Texture))).PrimaryKey;
    }

    [Fact]
    public void Library_pictures_have_all_maps_and_a_thumbnail()
    {
        foreach (var row in Rows("image_library_cms"))
        {
            using var thumbnail = Run(assets.LoadAssetAsync<Sprite>(row["asset_address"] + "_thumbnail"));
            Assert.True(thumbnail.IsAlive, $"{row["asset_address"]}");
            // A pattern is done once its thumbnail has loaded; the four maps are asked only of the
            // other kinds.
            if ($"{row["asset_type"]}" == "pattern") continue;
            using var picture = Run(assets.LoadAssetAsync<LibraryAssetTemplate>($"{row["asset_address"]}"));
            Assert.True(picture.Item is { AlbedoTransparency: not null, Normal: not null, MetallicSmoothness: not null, RgbaMask: not null },
                $"{row["asset_address"]}");
        }
    }

    [Fact]
    public void Each_wearable_has_a_picture_under_its_id()
    {
        var worn = AssetCatalogs.Find("unified", typeof(AssetContainer));
        Assert.NotEmpty(worn);
        // Intersection wants a texture that carries all three keys, the wearable's own address
        // among them. Comparing with 1 rejects a missing picture as well as a second one.
        Assert.DoesNotContain(worn,
            wearable => AssetCatalogs.Find([wearable.PrimaryKey, "thumbnail", "unified"], MergingMode.Intersection, typeof(Texture)).Count != 1);
    }

    [Fact]
    public void Each_template_offers_elements_with_regions_to_design()
    {
        var rows = JArray.Parse(File.ReadAllText(Path.Combine(ContentTree.Folder, "rows", "avatar_ugcw_wearables_cms.json")));
        Assert.NotEmpty(rows);
        foreach (var row in rows)
        {
            using var template = Run(assets.LoadAssetAsync<Models.UgcTemplate>($"{row["asset_address"]}"));
            var made = template.Item!;
            // With the asset id shirt-0001 the name must be shirt-0001_template, and a subcategory
            // of shirt then fits the check on the next line.
            Assert.Equal(made.AssetId + "_template", made.Name);
            Assert.StartsWith(made.Subcategory + "-", made.Name);
            Assert.Equal(made.IsBasic() ? "UGCW Basic" : "UGCW Generative", $"{row["asset_type"]}");
            Assert.Equal(made.Subcategory, $"{row["subcategory"]}");
            Assert.NotEqual(Models.WardrobeSlot.none, made.GetSlot());
            Assert.NotNull(made.Icon);
            // At least one hide entry has to take triangles from the body or the head; an entry
            // with an empty list does not count.
            Assert.Contains(made.MeshHideAssets, hide => hide is { Slot: "body_geo" or "headOnly_geo", Triangles.Count: > 0 });
            // Builds the element ids from the counts. For shirt-0001 with counts 2 and 1 they are
            // shirt-0001_s01e01, shirt-0001_s01e02 and shirt-0001_s02e01. If a lock is available,
            // the first split gives the single id shirt-0001_lock01, whatever its count.
            var ids = made.ElementsPerSplit.SelectMany((count, split) => made.IsLockAvailable && split == 0
                ? [made.AssetId + "_lock01"] : Enumerable.Range(1, count).Select(element => $"{made.AssetId}_s{split + 1:00}e{element:00}"));
            foreach (var id in ids)
            {
                using var element = Run(assets.LoadAssetAsync<Models.ElementContainer>(id));
                Assert.DoesNotContain(null, element.Item!.CurrentTextureList!);
                var weights = element.Item.RgbaMask!.Pixels;
                // The mask has four values for each pixel, one per region, so the index modulo 4
                // tells the region. A region is in use if any pixel gives it weight.
                var used = Enumerable.Range(0, 4).Where(region => weights.Where((_, i) => i % 4 == region).Any(weight => weight > 0));
                // Regions must be used from 0 upwards without a gap: with three available, 0, 1, 2
                // passes, while 0, 2 fails.
                Assert.Equal(Enumerable.Range(0, element.Item.AvailableRegions), used);
                Assert.InRange(element.Item.AvailableRegions, 2, 4);
                Assert.Single(AssetCatalogs.Find([id, "thumbnail", "unified"], MergingMode.Intersection, typeof(Engine.Graphics.Texture)));
            }
        }
    }

    [Theory]
    [InlineData("male"), InlineData("female"), InlineData("default")]
    public void The_built_in_avatars_name_only_what_exists(string which)
    {
        // The default avatar is read from its stored text, the other two are asked for by gender.
        var definition = which == "default" ? AvatarExtensions.DeserializeDefinition(AvatarCreatorUtil.DefaultAvatarDefinition)
            : AvatarExtensions.GetDefaultDefinitionForGender(which);
        string?[] named = [definition.Species, .. definition.FirstOutfit(), definition.HairMaterial,
            definition.SkinMaterial, definition.EyeMaterial, definition.EyebrowMaterial, definition.FacialhairMaterial];
        // Parts that are null are left out, since a definition may do without them; a name that is
        // given must be found.
        Assert.DoesNotContain(named, name => name != null && AssetCatalogs.Find(name).Count == 0);

        var moxari = Make(definition).Moxari;
        // Which DNA names exist is known only to an avatar that has been made, so this check has
        // to wait for Make.
        Assert.DoesNotContain(definition.DNA!.Keys, name => !moxari.ContainsDna(name));
        Assert.Contains(moxari.OutfitAssets, asset => asset.Metadata.Slot == UnifiedOutfitSlot.Hair);
        Assert.True(moxari.TryGetSharedMaterial(UnifiedMaterialSlot.Skin, out var skin) && skin!.GetTexture("_Detail") != null);
        moxari.Dispose();
    }

    /// <summary>The shapes that wearables bring are exact; those that the app makes must come close to them.</summary>
    [Theory]
    [InlineData("underwearTop-0003-bra_skin0000"), InlineData("dress-0002-knit_skin0000"), InlineData("shorts-0001-denim_skin0000")]
    [InlineData("skirt-0002-leather_skin0000"), InlineData("jacket-0001-biker_skin0000"), InlineData("shoes-0002-boots_skin0000")]
    public void Clothes_without_shapes_for_a_build_are_fitted_to_it(string id)
    {
        var context = DefaultAvatarsContext.Instance!;
        using var wearable = Run(
            context.OutfitAssetLoader.LoadAsync(Run(context.OutfitMetadataServicesBySpecies[MoxariSpecies.Unified].FetchAsync(id)), AssetLod.Mid));
        // The mesh inside the loaded wearable, not one of its own: shapes removed here are gone
        // for the service too, and what it adds is read back from here.
        var mesh = wearable.Item!.Slots[0].MeshData!;
        var service = new RefittingService(new UtilityVectorService(assets));
        foreach (var variation in UnifiedBodyVariation.All)
        {
            // Has to be read before the next line removes the delivered shape.
            var exact = Moves(variation);
            mesh.BlendShapes = [.. mesh.BlendShapes.Where(shape => !shape.Name.EndsWith("." + variation, StringComparison.Ordinal))];
            Run(service.AddBodyVariationBlendShapeAsync(wearable.Item, variation));
            // Mean distance over the vertices. The lower limit matters as well: if the delivered
            // shape were still there and came back, the mean would be 0 and the test would fail.
            Assert.InRange(exact.Zip(Moves(variation), Vector3.Distance).Average(), 0.0001, 0.0025);
        }

        // Spreads a shape, which lists just the vertices it moves, over the whole mesh, so that
        // two shapes with different lists can be paired by vertex. In a mesh of six, vertices [2,
        // 5] with moves [p, q] give 0, 0, p, 0, 0, q.
        Vector3[] Moves(string variation)
        {
            var (shape, moves) = (mesh.BlendShapes.Single(shape => shape.Name == service.GetBodyVariationBlendShapeName(variation)),
                new Vector3[mesh.Vertices.Length]);
            for (var i = 0; i < shape.Vertices.Length; i++) moves[shape.Vertices[i]] = shape.Positions[i];
            return moves;
        }
    }

    /// <summary>
    /// Takes the table's name without extension. A missing file or a text that is no array throws
    /// and so fails the test that asked.
    /// </summary>
    private static JArray Rows(string table) => JArray.Parse(File.ReadAllText(Path.Combine(ContentTree.Folder, "rows", table + ".json")));
}
