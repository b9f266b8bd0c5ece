/*
 * Checks unified avatars by what they wear, show and store: what a new one starts with, what
 * survives being set and read back, and what happens when content fails, is wrong or comes late.
 * The tests get an avatar from Make or a factory, change it and compare its definition, its loaded
 * assets or its nodes. Run waits for a task and Step lets one frame pass, so a test that needs a
 * half-finished load starts the task, takes some steps and then interferes. Reports and Problems
 * hold what was logged meanwhile. AssetCatalogs.Fetch is shared, so a test that replaces it has to
 * put it back.
 */
using Moxaris.Components.Avatars;
using Moxaris.Engine.Assets;
using Moxaris.Stage;
using Newtonsoft.Json;

namespace Moxaris.App.Tests.Avatar;

public class UnifiedMoxariTests : ContentTest
{
    [Fact]
    public void Somebody_new_has_the_defaults_of_the_species()
    {
        // Without a definition the avatar has to fill in everything itself, and the text it then
        // gives is what gets compared.
        var avatar = Run(AvatarsFactory.CreateUnifiedMoxariAsync(null))!;
        var definition = AvatarExtensions.DeserializeDefinition(avatar.GetDefinition());
        // Looks at the first key, so the body variation has to be written before any other DNA
        // entry.
        Assert.Equal(UnifiedDefaults.DefaultBodyVariation, definition.DNA!.First().Key);
        Assert.Equal(UnifiedDefaults.DefaultSkinColor, definition.SkinMaterial);
        Assert.Equal((UnifiedDefaults.DefaultHairColor, UnifiedDefaults.DefaultFacialHairColor,
            UnifiedDefaults.DefaultEyesColor, UnifiedDefaults.DefaultEyebrowsColor),
            (definition.HairMaterial, definition.FacialhairMaterial, definition.EyeMaterial, definition.EyebrowMaterial));
        Assert.True(definition.TryGetAvatarFeature<DecoratedSkinDefinition>(AvatarFeatureType.DecoratedSkin, out var skin));
        // The length counts places, not tattoos: an empty place is a null entry.
        Assert.Equal(8, skin!.Tattoos!.Length);
        Assert.NotNull(skin.Makeup!.LipstickColor1);
        // Nobody chose the underwear.
        Assert.Empty(definition.Outfits![0]);
        // The definition lists no clothes, yet two pieces are worn, so the loaded assets are asked
        // instead. Sorting by slot makes the order of loading irrelevant.
        Assert.Equal([UnifiedOutfitSlot.UnderwearBottom, UnifiedOutfitSlot.UnderwearTop],
            avatar.Moxari.OutfitAssets.Select(asset => asset.Metadata.Slot).Order());
        Assert.EndsWith(UnifiedDefaults.DefaultFacePresetId, avatar.BlendShapes!.GetEquippedBlendShapeForSlot("Nose"));

        // Disposes the Moxari directly and not the avatar around it, which then has to give null
        // for its outfit.
        avatar.Moxari.Dispose();
        Assert.Null(avatar.Outfit);
        Assert.True(avatar.Moxari.IsDisposed);
    }

    /// <summary>
    /// Compares part by part instead of as one text, because some values come back in another form:
    /// a null lipstick colour returns as #00000000, and DNA entries of zero may be added.
    /// </summary>
    [Fact]
    public void A_definition_comes_back_as_it_was_given()
    {
        // The way through text makes a copy, so the changes below don't reach the person that
        // other tests use.
        var given = JsonConvert.DeserializeObject<AvatarDefinition>(People.All[4].SerializeDefinition())!;
        // Tops that a closed one hides would not stay.
        given.Outfits =
            [[.. given.Outfits![0].Where(id => !id.StartsWith("shirt", StringComparison.Ordinal) && !id.StartsWith("underwearTop", StringComparison.Ordinal))]];
        given.FacialhairMaterial = UnifiedDefaults.DefaultFacialHairColor;
        given.DNA!["HeadSize"] = 0.5f;
        given.SetAvatarFeature(new DecoratedSkinDefinition
        {
            Makeup = new()
            {
                Lipstick = Rows("avatar_makeup_assets_cms", "Lipstick"),
                LipstickColor1 = "#FF0000FF",
                LipstickColor2 = null,
                LipstickColor3 = "#00FF0080",
            },
            Tattoos = [null, null, null, null, null, null,
                new() { Name = Rows("avatar_tattoo_assets_cms", "None"), BodyPartId = UnifiedTattooSlot.LowerBack }, null],
        });
        var avatar = Make(given);
        var back = JsonConvert.DeserializeObject<AvatarDefinition>(avatar.GetDefinition())!;
        Assert.Equal(given.Outfits![0].Order(), back.Outfits![0].Order());
        // Zeros are dropped from the result but not from what was given, so a zero put into
        // given.DNA would make this fail.
        Assert.Equal(given.DNA.OrderBy(entry => entry.Key), back.DNA!.Where(entry => entry.Value != 0).OrderBy(entry => entry.Key));
        Assert.Equal((given.SkinMaterial, given.HairMaterial, given.FacialhairMaterial, given.EyeMaterial, given.EyebrowMaterial),
            (back.SkinMaterial, back.HairMaterial, back.FacialhairMaterial, back.EyeMaterial, back.EyebrowMaterial));
        Assert.True(back.TryGetAvatarFeature<DecoratedSkinDefinition>(AvatarFeatureType.DecoratedSkin, out var skin));
        Assert.Equal(("#FF0000FF", "#00000000", "#00FF0080"), (skin!.Makeup!.LipstickColor1, skin.Makeup.LipstickColor2, skin.Makeup.LipstickColor3));
        Assert.NotNull(skin.Makeup.Lipstick);
        // The tattoo was given at index 6, but is found here as the one entry that isn't null. Its
        // body part is compared, not its index.
        Assert.Equal(UnifiedTattooSlot.LowerBack, Assert.Single(skin.Tattoos!, tattoo => tattoo != null)!.BodyPartId);

        // What can't be used changes nothing.
        var before = avatar.GetDefinition();
        // Six texts in turn: null, empty, broken JSON, an object without content, an outfit that
        // is null and a species of another kind. If the last replacement found nothing, a valid
        // text would be set and one report would be lacking below.
        foreach (var text in (string?[])[null, "", "{", "{}", """{"JsonVersion":"1-0-0","Species":"unified","Outfits":[null]}""",
            before.Replace("\"unified\"", "\"dolls\"")]) Run(avatar.SetDefinitionAsync(text));
        Assert.Equal(before, avatar.GetDefinition());
        // Counts over the whole test, so the valid definition at the beginning mustn't have caused
        // such a report either.
        Assert.Equal(6, Reports.Count(report => report.Contains("[UnifiedMoxariController]")));
        avatar.Dispose();
    }

    /// <summary>Saved at that moment, an avatar would lose it for good.</summary>
    [Fact]
    public void Face_make_up_and_tattoos_that_cant_be_had_for_a_moment_come_later()
    {
        // Parts of the face are DNA entries with the weight 1, but they name assets that have to
        // be loaded, just like make-up.
        var given = new AvatarDefinition { Species = MoxariSpecies.Unified, DNA = new() { ["female"] = 1, ["jaw_female_varF"] = 1, ["nose_female_varF"] = 1 } };
        given.SetAvatarFeature(new DecoratedSkinDefinition
        {
            Makeup = new() { Blush = "blush-0001-apples", Lipstick = "lipstick-0001-classic" },
            Tattoos = [new() { Name = "tattoo-0001-rose", BodyPartId = UnifiedTattooSlot.LowerBack }],
        });
        // Made while the catalogs still answer, so the failure below hits the new definition and
        // not the defaults.
        using var avatar = Run(AvatarsFactory.CreateUnifiedMoxariAsync(null))!;
        var fetch = AssetCatalogs.Fetch;
        AssetCatalogs.Fetch = _ => throw new HttpRequestException("silence");
        Run(avatar.SetDefinitionAsync(given.SerializeDefinition()));
        // None of these could be fetched, yet the definition goes on naming them. Otherwise the
        // next save would drop them.
        Assert.Equal("jaw_female_varF nose_female_varF blush-0001-apples lipstick-0001-classic tattoo-0001-rose", Stored());
        // It still asks for the usual colours.
        Assert.Contains("""\"LipstickColor1\":\"\",""", avatar.GetDefinition());

        // What is chosen or taken off meanwhile stays so.
        AssetCatalogs.Fetch = fetch;
        // Another nose replaces the one that is still awaited, and a lipstick that is put on and
        // taken off cancels the awaited one. The refresh below must bring back neither.
        Run(avatar.BlendShapes!.LoadAndEquipAssetAsync("nose_female_varD"));
        Run(avatar.Makeup!.LoadAndEquipAssetAsync("lipstick-0004-stain", MakeupSlot.Lipstick));
        Run(avatar.Makeup.ClearSlotAsync(MakeupSlot.Lipstick));
        var changes = 0;
        avatar.Updated += () => changes++;
        // The blush never arrived, but clearing its slot still changes the definition, so
        // listeners have to hear of it exactly once.
        Run(avatar.Makeup.ClearSlotAsync(MakeupSlot.Blush));
        Assert.Equal(1, changes);
        Run(avatar.RefreshAsync());
        // Jaw and tattoo, which nobody touched, are still there. Blush and lipstick are empty
        // between their separators, which makes three spaces in a row.
        Assert.Equal("jaw_female_varF nose_female_varD   tattoo-0001-rose", Stored());
        Assert.Empty(avatar.MissingIds);

        // Puts what would be saved into one line: face shapes in sorted order, then blush,
        // lipstick and the tattoo. Single throws unless there is exactly one tattoo.
        string Stored()
        {
            var stored = AvatarExtensions.DeserializeDefinition(avatar.GetDefinition());
            Assert.True(stored.TryGetAvatarFeature<DecoratedSkinDefinition>(AvatarFeatureType.DecoratedSkin, out var skin));
            return string.Join(' ', [.. stored.FaceVarBlendShapesFromDna().Order(), skin!.Makeup!.Blush,
                skin.Makeup.Lipstick, skin.Tattoos!.Single(tattoo => tattoo != null)!.Name]);
        }
    }

    /// <summary>
    /// Unknown DNA and features are carried along when the definition is read back, so an older app
    /// doesn't destroy them. They belong to that definition and go when another one is set.
    /// </summary>
    [Fact]
    public void What_a_newer_app_stored_stays_until_the_next_definition()
    {
        using var avatar = Make(new()
        {
            Species = MoxariSpecies.Unified,
            DNA = new() { ["male"] = 1, ["Wings"] = 0.5f },
            AvatarFeatures = new() { ["Feathers"] = "white" },
        });
        // Looks for exactly one problem with this text; other problems wouldn't make it fail.
        Assert.Single(Problems, "Error Not definition found for feature: DecoratedSkin");
        var back = AvatarExtensions.DeserializeDefinition(avatar.GetDefinition());
        Assert.Equal((0.5f, "white"), (back.DNA!["Wings"], back.AvatarFeatures["Feathers"]));
        Run(avatar.SetDefinitionAsync(People.All[0].SerializeDefinition()));
        back = AvatarExtensions.DeserializeDefinition(avatar.GetDefinition());
        Assert.False(back.DNA!.ContainsKey("Wings") || back.AvatarFeatures.ContainsKey("Feathers"));
    }

    /// <summary>
    /// Starts two definitions at once, where the first takes longer: it names no colours, while the
    /// second brings its own. If the slower one finished last and still counted, its lipstick would
    /// replace the right one.
    /// </summary>
    [Fact]
    public void Of_two_definitions_the_last_one_wins()
    {
        string[] designs = ["lipstick-0001-classic", "lipstick-0004-stain"];
        var avatar = Make(People.All[0]);
        // The first one has to load its colours.
        var definitions = ((MakeupDefinition[])[new() { Lipstick = designs[0] }, new()
        {
            Lipstick = designs[1],
            LipstickColor1 = "#FF0000FF",
            FrecklesColor = "#FF0000FF",
            FaceGemsColor1 = "#FF0000FF",
            EyeshadowColor1 = "#FF0000FF",
            BlushColor1 = "#FF0000FF",
        }])
            .Select(makeup =>
            {
                var definition = JsonConvert.DeserializeObject<AvatarDefinition>(People.All[0].SerializeDefinition())!;
                definition.SetAvatarFeature(new DecoratedSkinDefinition { Makeup = makeup });
                return definition.SerializeDefinition();
            }).ToArray();
        // WhenAll goes through the whole sequence before it waits, so both calls are begun in the
        // order of the array.
        Run(Task.WhenAll(definitions.Select(avatar.SetDefinitionAsync)));
        Assert.True(avatar.Makeup!.IsAssetEquipped(designs[1], MakeupSlot.Lipstick));
        Assert.True(avatar.MakeupColors!.TryGetEquippedAsset(MakeupSlot.Lipstick, out _, out var colors));
        // Red in the text, FF0000, is 1, 0, 0 here. The colours are handed out to the caller, who
        // has to dispose them.
        using (colors) Assert.Equal(new(1, 0, 0), colors.Item!.Color1);
        avatar.Dispose();
    }

    /// <summary>
    /// Clears two slots after two to seven frames of loading, so that it happens at different
    /// stages of the work. A definition that went on without looking would put the pieces back on.
    /// </summary>
    [Fact]
    public void Make_up_that_is_taken_off_while_a_definition_comes_stays_off()
    {
        var given = new AvatarDefinition { Species = MoxariSpecies.Unified, DNA = new() { ["female"] = 1 } };
        given.SetAvatarFeature(new DecoratedSkinDefinition
        {
            Makeup = new() { Blush = "blush-0001-apples", Lipstick = "lipstick-0001-classic" },
            Tattoos = [new() { Name = "tattoo-0001-rose", BodyPartId = UnifiedTattooSlot.LowerBack }],
        });
        using var avatar = Run(AvatarsFactory.CreateUnifiedMoxariAsync(null))!;
        for (var frames = 2; frames < 8; frames++)
        {
            // Not awaited yet. The same avatar gets the definition again in each round, so what
            // was taken off in the round before is asked for anew.
            var setting = avatar.SetDefinitionAsync(given.SerializeDefinition());
            for (var i = 0; i < frames; i++) Step();
            Run(avatar.Makeup!.ClearSlotAsync(MakeupSlot.Lipstick));
            Run(avatar.Tattoos!.ClearSlotAsync(UnifiedTattooSlot.LowerBack));
            Run(setting);
            // Both lists together contain the blush alone: the pieces nobody touched still come,
            // the cleared ones don't.
            Assert.Equal(["blush-0001-apples"], avatar.Makeup.EquippedAssetIds.Concat(avatar.Tattoos.EquippedAssetIds));
        }
    }

    /// <summary>
    /// A missing colour and a fully transparent one both count as not chosen, so the first default
    /// make-up colour has to be worn in either case.
    /// </summary>
    [Theory]
    [InlineData(null)] // As new looks begin.
    [InlineData("#00000000")]
    public void The_first_lipstick_has_its_usual_colour(string? stored)
    {
        var given = AvatarDefinitionFilter.FilterNonPersistentAttributes(People.All[0]);
        if (stored != null) given.SetAvatarFeature(new DecoratedSkinDefinition { Makeup = new() { LipstickColor1 = stored } });
        using var avatar = Make(given);
        Assert.True(avatar.MakeupColors!.IsAssetEquipped(UnifiedDefaults.DefaultMakeupColors[0].AssetId, MakeupSlot.Lipstick));
    }

    /// <summary>
    /// Gives three wrong values of different kinds: an asset that doesn't exist, one made for
    /// another slot and a text that is no colour. The empty second lipstick colour is no mistake
    /// and has no report in the expected list.
    /// </summary>
    [Fact]
    public void Wrong_make_up_is_found_from_the_reports()
    {
        var given = JsonConvert.DeserializeObject<AvatarDefinition>(People.All[0].SerializeDefinition())!;
        given.SetAvatarFeature(new DecoratedSkinDefinition
        {
            Makeup = new() { Lipstick = "lipstick-0099-none", LipstickColor2 = "", Blush = "freckles-0001-sprinkle", FrecklesColor = "ginger" },
        });
        var avatar = Make(given);
        // Cuts off what stands before the message, up to the first bracket and space after the
        // tenth character. Sorting makes the order in which the checks ran irrelevant.
        Assert.Equal(
        [
            "freckles-0001-sprinkle can't be worn as Blush: it is made for Freckles", "ginger can't be worn as FrecklesColor: it is no colour",
            "lipstick-0099-none can't be worn as Lipstick: nothing of that name could be loaded",
        ], Reports.Where(report => report.Contains("can't be worn")).Select(report => report[(report.IndexOf("] ", 10) + 2)..]).Order());
        avatar.Dispose();
    }

    /// <summary>Content and app know these shapes by the same names.</summary>
    [Theory]
    [InlineData("dress-0002-knit", "bag-0001-backpack")]
    [InlineData("shirt-0001-tee jacket-0001-biker", "bag-0002-beltBag")]
    [InlineData("jacket-0003-puffer", "bag-0001-backpack")]
    [InlineData("shoes-0002-boots", "pants-0001-jeans")]
    public void Bags_and_trousers_have_a_shape_for_what_is_worn_below_them(string below, string above)
    {
        var avatar = Make(new()
        {
            Species = MoxariSpecies.Unified,
            DNA = new() { ["male"] = 1 },
            Outfits = [[.. $"{below} {above}".Split(' ').Select(style => style + "_skin0000")]],
        });
        var shapes = avatar.Moxari.OutfitAssets.Single(asset => asset.Id!.StartsWith(above, StringComparison.Ordinal)).Slots[0].MeshData!.BlendShapes;
        // A name may have a part before a slash, which is cut off; without a slash IndexOf gives
        // -1 and the whole name stays. Exactly one such shape must be fully on, and as the body is
        // male, the female ones don't count.
        Assert.Single(shapes, shape => shape.Name[(shape.Name.IndexOf('/') + 1)..] is var name && name.StartsWith("refitting.over", StringComparison.Ordinal)
            && avatar.Moxari.GetBlendShape(name) == 1 && !shape.Name.StartsWith("refitting.female", StringComparison.Ordinal));
        avatar.Dispose();
    }

    /// <summary>
    /// Setting another definition may change the height of the shoes, so the lowest point is
    /// measured again after it. The camera hangs below the avatar's root and therefore goes with
    /// it.
    /// </summary>
    [Fact]
    public void The_stage_s_avatar_stands_on_the_ground_and_goes_as_a_whole()
    {
        var root = new Node("stage");
        var stage = Run(AvatarControllerFactory.CreateUnifiedMoxari(People.All[0].SerializeDefinition(), root));
        Assert.Equal(0, stage.Focusable.GetBounds().Min.Y, 3);
        Assert.Equal("animatedCamera", stage.AnimatedCamera!.Node.Name);
        Assert.Same(stage.MoxariRootObject, stage.AnimatedCamera.Node.Parent);
        Run(stage.SetDefinition(People.All[3].SerializeDefinition()));
        Assert.Contains("hair-0011-quiff_skin0000", stage.GetDefinition());
        Assert.Equal(0, stage.Focusable.GetBounds().Min.Y, 3);
        Step();
        stage.Dispose();
        Step();
        Assert.Empty(root.Children);
    }

    /// <summary>
    /// Destroys the parent node after 0 to 39 frames, so that the making is interrupted at many
    /// different stages.
    /// </summary>
    [Fact]
    public void Who_goes_while_being_made_leaves_nothing_behind()
    {
        for (var frames = 0; frames < 40; frames++)
        {
            var place = new Node("place");
            var making = AvatarsFactory.CreateUnifiedMoxariAsync(People.All[1].SerializeDefinition(), place);
            for (var i = 0; i < frames && !making.IsCompleted; i++)
            {
                Step();
                // Gives work on other threads some time between the frames; otherwise many rounds
                // would stop at the same stage.
                Thread.Sleep(2);
            }
            place.Destroy();
            Step();
            // The result may be null when the place was gone too early, or an avatar that was
            // already complete and still has to be disposed.
            Run(making)?.Dispose();
        }
        AssertNothingIsLeftOf(People.All[1]);
        Assert.DoesNotContain(Reports, report => !report.StartsWith("breadcrumb", StringComparison.Ordinal));
    }

    /// <summary>
    /// Reads the address of the first make-up or tattoo row with this subcategory from a content
    /// table, so the test needs no fixed address. First throws if there is no such row.
    /// </summary>
    private static string Rows(string table, string subcategory) =>
        (string)Newtonsoft.Json.Linq.JArray.Parse(File.ReadAllText(Path.Combine(Moxaris.Content.ContentTree.Folder, "rows", table + ".json")))
            .First(row => (string?)row["subcategory"] == subcategory && (string?)row["asset_type"] is "Makeup" or "TattooTemplate")["asset_address"]!;
}
