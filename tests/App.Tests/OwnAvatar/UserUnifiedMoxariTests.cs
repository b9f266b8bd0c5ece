/*
 * Checks how the user's own avatar is loaded, shown, changed, saved, discarded and disposed.
 * StoredAvatar takes the place of the avatar service: it holds one definition in memory, fails on
 * demand and counts the updates. Closet does the same for wearables of people's own design, and
 * tests that need it put it into DefaultAvatarsContext.Instance before they load the avatar. Time
 * passes in frames, so tests let it go on with Run, Step or Until, and many begin a task, disturb
 * it halfway and only then wait for it. IsDirty, SavedDefinition and the number of updates then
 * tell what counts as saved.
 */
using Moxaris.App.Tests.Avatar;
using Moxaris.Components.Avatars;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Outfits;
using Moxaris.Engine.Assets;
using Moxaris.OwnAvatar;
using Moxaris.Stage;
using static Moxaris.Components.Avatars.UnifiedTattooSlot;

namespace Moxaris.App.Tests.OwnAvatar;

public sealed class UserUnifiedMoxariTests : ContentTest
{
    private readonly StoredAvatar stored = new() { Definition = People.All[2] };
    private readonly IUserUnifiedMoxari user;

    /// <summary>
    /// Inactive bodies are found too, so an avatar that is merely hidden counts, and a second one
    /// can't go unnoticed.
    /// </summary>
    private static IEnumerable<BodyMoxari> Bodies => Scenes.FindAll<BodyMoxari>(includeInactive: true).Where(body => body.Renderer != null);

    public UserUnifiedMoxariTests()
    {
        LookStage.Make(Color.Black);
        user = ServiceManager.Make<UserUnifiedMoxari>(stored);
    }

    [Fact]
    public void It_is_loaded_once_for_all_who_ask_and_comes_back_in_the_next_frame()
    {
        // The waiting begins before anybody asks for the avatar, and it has to end with the
        // loading that the others start.
        var waiting = user.WaitUntilLoadedAsync();
        Run(Task.WhenAll(user.LoadAsync(false), user.LoadAsync(false), waiting));
        Assert.Single(Bodies);
        // Nobody asked to see it yet.
        Assert.Equal((false, false, 0), (user.IsVisible, user.IsDirty, Camera.Active.Count));

        user.SetVisible(true);
        Step();
        var body = user.Controller!.Moxari.Renderer!;
        Assert.True(user.IsVisible && body.IsActiveAndEnabled);
        // The middle of the body has to be between 30 and 70 percent of the picture's height: with
        // 1000 pixels, from 300 to 700.
        Assert.InRange(Camera.Main!.WorldToScreen(body.Bounds.Center).Y, 0.3f * Camera.Main.PixelSize.Y, 0.7f * Camera.Main.PixelSize.Y);
        user.SetVisible(false);
        Assert.Empty(Camera.Active);
        // Loading what is there already has to be done at once, without a frame in between, and
        // must not show the avatar.
        Assert.True(user.LoadAsync(false).IsCompletedSuccessfully);
        user.SetVisible(true);
        Assert.True(body.IsActiveAndEnabled);
    }

    [Fact]
    public void A_failed_load_ends_for_all_who_wait_and_can_be_asked_for_again()
    {
        stored.IsUnanswered = true;
        // Both tasks are started before the failure arrives, so each of them has to end with it;
        // none may be left waiting.
        Task[] loads = [user.LoadAsync(false), user.LoadAsync(false)];
        Assert.All(loads, load => Assert.Throws<HttpRequestException>(() => Run(load)));
        Assert.False(user.IsLoaded);

        stored.IsUnanswered = false;
        // The failed load must not be remembered as the one to wait for, or this would fail again.
        Run(user.LoadAsync(false));
        Assert.True(user.IsLoaded);
    }

    [Fact]
    public void A_change_that_is_on_its_way_is_unsaved_and_saving_waits_for_it()
    {
        Run(user.LoadAsync(false));
        var arrival = new Completion();
        // TakeOffAll runs up to its first await, so the avatar hasn't changed yet. That it is
        // expected to is enough to make it unsaved.
        user.Expect(TakeOffAll());
        Assert.True(user.IsDirty);
        var saving = user.SaveChangesAsync();
        // Five frames give the save the time to go wrong: if it didn't wait for the change, it
        // would store the clothes that are about to go.
        Step(5);
        arrival.TrySetResult();
        Run(saving);
        Assert.Equal((false, user.Controller!.GetDefinition()), (user.IsDirty, user.SavedDefinition));

        async Task TakeOffAll()
        {
            await arrival;
            await user.Controller!.Outfit!.UnequipAllAssetsAsync();
        }
    }

    [Fact]
    public void What_could_not_be_had_with_it_comes_soon()
    {
        // Every web request gets an empty text, so there is a network. The tee is missing because
        // the closet has no design yet, and the avatar loads without it.
        using var network = new WebAnswers(_ => WebAnswers.Text(""));
        var closet = new Closet();
        DefaultAvatarsContext.Instance = AvatarsContextFactory.CreateContext(assets, ugcWearableDefinitionService: closet);
        // Everybody's first avatar has a tank top, too, which a tee takes off when it comes. Nobody changed that.
        stored.Definition = new() { Species = MoxariSpecies.Unified, Outfits = [["underwearTop-0002-tankTop_skin0000", "tee"]] };
        Run(user.LoadAsync(false));
        Assert.Equal(["tee"], user.Controller!.MissingIds);

        closet.Design = new() { TemplateId = "shirt-0001_template", Splits = [new() { ElementId = "shirt-0001_lock01" }] };
        // No call asks for the tee again; it has to come by itself. Putting it on and losing the
        // tank top must not count as the user's change.
        Until(() => user.Controller.Outfit!.IsAssetEquipped("tee") && !user.IsDirty);
        Assert.Empty(user.Controller.MissingIds);

        // Somebody changes the design. The avatar that wears it has nothing to save.
        Assert.DoesNotContain(Color.Black, Cloths(user.Controller.Moxari.Renderer!));
        // The id stays "tee" and only the design behind it changes: region 1 becomes black, which
        // has to show in the material.
        closet.Design = new()
        {
            TemplateId = "shirt-0001_template",
            Splits = [new() { ElementId = "shirt-0001_lock01", Regions = [new() { RegionNumber = 1, Style = new() { Color = Color.Black } }] }],
        };
        // The try from before may still run, and no second one begins beside it.
        Until(() => user.LoadAsync(false).IsCompleted && Cloths(user.Controller.Moxari.Renderer!).Contains(Color.Black));
        Assert.False(user.IsDirty);

        // Region 1 is read from _Area1Color, and only in materials that have a _RGBAMask, so other
        // materials of the body don't matter.
        static IEnumerable<Color> Cloths(Renderer body) =>
            body.SharedMaterials.Where(material => material!.HasProperty("_RGBAMask")).Select(material => material!.GetColor("_Area1Color"));
    }

    /// <summary>
    /// The design that comes late is a shirt or a dress, and the piece chosen meanwhile covers the
    /// same part of the body. In the first case the dress is put on while the shirt is missing:
    /// when the shirt's design arrives, the dress and the hat stay, and the shirt isn't put on.
    /// </summary>
    [Theory]
    [InlineData("shirt-0001", "dress-0001-summer_skin0000", false)]
    [InlineData("shirt-0001", "dress-0001-summer_skin0000", true)]
    [InlineData("dress-0001", "underwearTop-0003-bra_skin0000", false)]
    public void What_is_put_on_while_older_clothes_are_missing_stays_on_when_they_come(string missing, string chosen, bool isStartedAnew)
    {
        using var network = new WebAnswers(_ => WebAnswers.Text(""));
        var closet = new Closet();
        DefaultAvatarsContext.Instance = AvatarsContextFactory.CreateContext(assets, ugcWearableDefinitionService: closet);
        stored.Definition = new() { Species = MoxariSpecies.Unified, Outfits = [["own design", "hat-0001-cap_skin0000"]] };
        Run(user.LoadAsync(false));
        Run(user.Controller!.Outfit!.LoadAndEquipAssetAsync(chosen));
        // The choice is saved while the design is still missing, so a new start has to know from
        // what was stored that the chosen piece goes first.
        Run(user.SaveChangesAsync());
        closet.Design = new() { TemplateId = missing + "_template", Splits = [new() { ElementId = missing + "_lock01" }] };
        // After this the next load begins from the stored avatar instead of the one that is
        // already there.
        if (isStartedAnew) user.Unload();
        Run(user.LoadAsync(false));
        Until(() => user.Controller!.MissingIds.Count == 0);
        // The comparison is strict: the late design must not be worn in addition to the other two.
        Assert.Equivalent(new[] { "hat-0001-cap_skin0000", chosen }, user.Controller!.Outfit!.EquippedAssetIds, strict: true);
        Assert.False(user.IsDirty);
    }

    [Fact]
    public void Nobody_sees_half_of_it_while_there_is_no_network()
    {
        var isOff = true;
        // The answer looks at isOff on each request, so setting it to false below brings the
        // network back.
        using var network = new WebAnswers(_ => isOff ? throw new HttpRequestException() : WebAnswers.Text(""));
        stored.Definition = new() { Species = MoxariSpecies.Unified, Outfits = [["withdrawn"]] };
        // Without a network nobody can say whether the piece is gone or just out of reach, so the
        // load fails as a whole.
        Assert.Throws<IOException>(() => Run(user.LoadAsync(false)));
        Assert.False(user.IsLoaded);
        isOff = false;
        Run(user.LoadAsync(false));
        // Now the network answers and the piece isn't to be had. That is certain, so the avatar
        // loads without it and names it as missing.
        Assert.Equal(["withdrawn"], user.Controller!.MissingIds);
    }

    [Fact]
    public void A_late_design_does_not_make_it_forget_what_was_saved_meanwhile()
    {
        var closet = new Closet { Design = new() { TemplateId = "shirt-0001_template", Splits = [new() { ElementId = "shirt-0001_lock01" }] } };
        DefaultAvatarsContext.Instance = AvatarsContextFactory.CreateContext(assets, ugcWearableDefinitionService: closet);
        stored.Definition = new() { Species = MoxariSpecies.Unified, Outfits = [["tee"]], HairMaterial = People.All[2].HairMaterial };
        Run(user.LoadAsync(false));
        var answer = new TaskCompletionSource();
        // From here on the closet holds its answer back, until the new hair color is saved.
        closet.Answer = answer.Task;
        // The avatar is loaded already, so this ends although the closet hasn't answered.
        Run(user.LoadAsync(false));
        Dye("HairMaterialData_RegBrownMedium");
        Run(user.SaveChangesAsync());
        answer.SetResult();
        // The late answer is worked in after the save. It must not bring back the state from
        // before as the saved one.
        Run(user.Controller!.RefreshAsync());
        Step(5);

        Assert.False(user.IsDirty);
        // The color from the beginning is a change now, since brown was saved. If the old state
        // still counted as saved, this would wrongly look clean.
        Dye(People.All[2].HairMaterial);
        Assert.True(user.IsDirty);

        void Dye(string? color) => Run(user.Controller!.Materials!.LoadAndSetEquippedAssetsAsync([(color, UnifiedMaterialSlot.Hair)]));
    }

    [Fact]
    public void Changes_are_unsaved_until_they_are_stored()
    {
        Run(user.LoadAsync(false));
        var before = user.SavedDefinition;
        var colors = user.Controller!.Materials!;
        Run(colors.LoadAndSetEquippedAssetsAsync([("HairMaterialData_RegBrownMedium", UnifiedMaterialSlot.Hair)]));
        Assert.True(user.IsDirty);

        stored.Fails = true;
        Assert.Throws<HttpRequestException>(() => Run(user.SaveChangesAsync()));
        // A failed save keeps the change and the saved state as they were, so both another try and
        // discarding remain possible.
        Assert.Equal((true, before), (user.IsDirty, user.SavedDefinition));
        Run(user.DiscardChangesAsync());
        Assert.False(user.IsDirty);
        Assert.Equal(People.All[2].HairMaterial, user.GetAvatarDefinition()!.HairMaterial);

        // Who changes it further while it is being saved has something to save again.
        stored.Fails = false;
        Run(colors.LoadAndSetEquippedAssetsAsync([("HairMaterialData_RegBrownMedium", UnifiedMaterialSlot.Hair)]));
        // Two saves at the same time must lead to one update. The failed one from before isn't in
        // the count, because StoredAvatar counts only what it has stored.
        var saving = Task.WhenAll(user.SaveChangesAsync(), user.SaveChangesAsync());
        Run(saving);
        Assert.Equal((false, 1, "HairMaterialData_RegBrownMedium"), (user.IsDirty, stored.Updates, stored.Definition.HairMaterial));
    }

    /// <summary>
    /// Each case says what happens after a failed save, whether the next program ends up with the
    /// new hair, and how many updates there are in all. After "nothing" the next start makes up for
    /// the save: one update. After "another stored" the left change must not overwrite the other
    /// avatar: none. After "changed back and saved" the one update is that of the killed program.
    /// </summary>
    [Theory]
    [InlineData("nothing", true, 1)]
    [InlineData("discarded", false, 0)]
    [InlineData("given up", false, 0)]
    [InlineData("another stored", false, 0)]
    [InlineData("changed back and saved", false, 1)]
    [InlineData("discarded, but it had arrived", false, 1)]
    public void The_next_program_saves_what_this_one_could_not(string then, bool isSaved, int updates)
    {
        const string Hair = "HairMaterialData_RegBrownMedium";
        var killed = Start();
        var former = killed.GetAvatarDefinition()!.HairMaterial!;
        Run(killed.Controller!.Materials!.LoadAndSetEquippedAssetsAsync([(Hair, UnifiedMaterialSlot.Hair)]));
        stored.Fails = true;
        Assert.Throws<HttpRequestException>(() => Run(killed.SaveChangesAsync()));
        stored.Fails = false;
        // The save arrived although the caller saw it fail. Discarding is then not enough by
        // itself: one update has to put the former hair back in the store.
        if (then == "discarded, but it had arrived") stored.Definition = killed.GetAvatarDefinition()!;
        // Both cases whose names begin with "discarded" come through here.
        if (then.StartsWith("discarded", StringComparison.Ordinal)) Run(killed.DiscardChangesAsync());
        if (then == "changed back and saved")
        {
            Run(killed.Controller.Materials.LoadAndSetEquippedAssetsAsync([(former, UnifiedMaterialSlot.Hair)]));
            Run(killed.SaveChangesAsync());
        }
        if (then == "given up") killed.GiveUpSaving();
        if (then == "another stored") stored.Definition = People.All[3];
        killed.Unload();

        // The tuple is worked out from left to right: the next program starts and loads first, and
        // then the updates are read, with those that its start has made.
        Assert.Equal((isSaved, updates), (Start().GetAvatarDefinition()!.HairMaterial == Hair, stored.Updates));

        // Each start has a user and a state manager of its own. What passes from one to the next
        // is in the avatar service or was written down by the state manager.
        IUserUnifiedMoxari Start()
        {
            var own = ServiceManager.Make<UserUnifiedMoxari>(stored, new MoxarisAppStateManager());
            Run(own.LoadAsync(false));
            return own;
        }
    }

    [Fact]
    public void One_that_was_stored_elsewhere_takes_its_place_however_early()
    {
        var loading = user.LoadAsync(false);
        // The store changes while the first load is on its way, so that load may bring the older
        // avatar. Whatever comes first, the newer one has to win.
        stored.Definition = People.All[3];
        Run(user.TakeStoredAsync());
        Run(user.LoadAsync(false));
        Assert.Equal(People.All[3].HairMaterial, user.GetAvatarDefinition()!.HairMaterial);

        user.SetVisible(true);
        stored.Definition = People.All[2];
        Run(user.TakeStoredAsync());
        Assert.Equal((People.All[2].HairMaterial, false), (user.GetAvatarDefinition()!.HairMaterial, user.IsDirty));
        // The avatar that was replaced must leave no body behind.
        Assert.Single(Bodies);
    }

    /// <summary>Half of one avatar and half of the other is nobody's.</summary>
    [Theory]
    [InlineData(1), InlineData(5), InlineData(10)]
    public void Nothing_is_saved_of_an_avatar_that_is_just_being_restored(int frames)
    {
        stored.Definition = People.All[3];
        Run(user.LoadAsync(false));
        // The avatar now wears something other than what is stored, so discarding has real work to
        // do over several frames.
        Run(user.Controller!.SetDefinitionAsync(People.All[1].SerializeDefinition()));
        var restoring = user.DiscardChangesAsync();
        Step(frames);
        // The save has to wait for the restoring and then finds nothing to store, which leaves the
        // count of updates at 0.
        Run(Task.WhenAll(restoring, user.SaveChangesAsync()));
        Assert.Equal(0, stored.Updates);
        Assert.Equal(People.All[3].HairMaterial, user.GetAvatarDefinition()!.HairMaterial);
    }

    [Theory]
    [InlineData(1), InlineData(8), InlineData(30)]
    public void Nothing_is_left_when_the_app_reloads(int frames)
    {
        var loading = user.LoadAsync(true);
        // The load is stopped early, halfway or late, so different things are on their way when
        // the user is disposed.
        Step(frames);
        ((IDisposable)user).Dispose();
        foreach (var root in Scenes.AllRoots) root.Destroy();
        Until(() => loading.IsCompleted);
        // A few more frames let whatever still runs come to its end, so that anything it brings
        // late is found below.
        Step(3);
        Assert.True(loading.IsCanceled);
        // Whoever was about to dress it doesn't bring it into the next app.
        Assert.Throws<ObjectDisposedException>(() => Run(user.LoadAsync(true)));
        AssertNothingIsLeftOf(stored.Definition!);
        Assert.Empty(Bodies);
    }

    [Fact]
    public void What_persists_is_the_body_and_its_hair()
    {
        var person = People.All[2];
        // This is a copy, taken before the filtering, so that the comparison below shows whether
        // the filter changed the person it was given.
        var worn = person.Outfits![0].ToArray();
        var bare = AvatarDefinitionFilter.FilterNonPersistentAttributes(person);
        // The clothes are replaced by two pieces of underwear, and after them come the ids that
        // contain "hair", in their former order.
        Assert.Equal(["underwearBottom-0001-boxers_skin0000", "underwearTop-0002-tankTop_skin0000",
            .. worn.Where(id => id.Contains("hair", StringComparison.Ordinal))], bare.Outfits![0]);
        Assert.Equal(person.DNA, bare.DNA);
        Assert.True(bare.TryGetAvatarFeature<DecoratedSkinDefinition>(AvatarFeatureType.DecoratedSkin, out var skin) && skin!.Makeup!.Lipstick == null);
        Assert.Equal(worn, person.Outfits[0]);
        // It can be worn.
        stored.Definition = bare;
        Run(user.LoadAsync(true));
        Assert.Empty(Reports);
    }

    /// <summary>The id of the own shoes doesn't say what they are.</summary>
    [Theory]
    [InlineData("dress-0001-summer underwearTop-0003-bra own", "", "dress-0001-summer underwearTop-0003-bra own")]
    [InlineData("dress-0001-summer earrings-0001-hoops shoes-0001-sneakers", "own", "dress-0001-summer earrings-0001-hoops own")]
    [InlineData("dress-0001-summer own", "pants-0001-jeans underwearTop-0003-bra", "pants-0001-jeans underwearTop-0003-bra own")]
    [InlineData("shirt-0001-tee earrings-0001-hoops", "underwearTop-0003-bra pants-0001-jeans",
        "underwearTop-0003-bra pants-0001-jeans earrings-0001-hoops")]
    [InlineData("shirt-0001-tee jacket-0001-biker own", "shirt-0002-oxford shoes-0001-sneakers", "shirt-0002-oxford jacket-0001-biker shoes-0001-sneakers")]
    [InlineData("mask-0001-cloth own", "hat-0001-cap", "hat-0001-cap own")]
    [InlineData("hat-0001-cap mask-0001-cloth own", "hat-0001-cap", "hat-0001-cap own")]
    [InlineData("mask-0001-cloth own", "shirt-0001-tee", "shirt-0001-tee own")]
    [InlineData("own", "dress-0001-summer mask-0001-cloth underwearTop-0003-bra", "dress-0001-summer mask-0001-cloth underwearTop-0003-bra own")]
    [InlineData("shirt-0001-tee pants-0001-jeans eyelashes-0001-long own", "dress-0001-summer", "dress-0001-summer eyelashes-0001-long own")]
    [InlineData("shoes-0001-sneakers gone both-gone", "dress-0001-summer also-gone both-gone", "dress-0001-summer shoes-0001-sneakers")]
    public void What_a_look_has_nothing_for_stays_on_the_avatar(string worn, string chosen, string expected)
    {
        // The closet gives this design for any id without "gone" in it. So "own" turns out to be
        // shoes only when its template is looked up.
        var closet = new Closet { Design = new() { TemplateId = "shoes-0001_template", Splits = [new() { ElementId = "shoes-0001_lock01" }] } };
        DefaultAvatarsContext.Instance = AvatarsContextFactory.CreateContext(assets, ugcWearableDefinitionService: closet);
        // Goes through text and back to get a separate avatar, because the changes below must not
        // reach the shared one in People.All.
        var own = AvatarExtensions.DeserializeDefinition(People.All[2].SerializeDefinition());
        own.Outfits = [["hair-0007-braid_skin0000", .. Ids(worn)]];
        own.TryGetAvatarFeature<DecoratedSkinDefinition>(AvatarFeatureType.DecoratedSkin, out var skin);
        // The look has a tattoo for the calf but none for the lower back, so the moth has to give
        // way and the rose stays.
        own.SetAvatarFeature(skin! with { Tattoos = [Tattoo("0001-rose", LowerBack), Tattoo("0002-moth", LeftSideCalf)] });
        var look = AvatarDefinitionFilter.FilterNonPersistentAttributes(own);
        // The look brings underwear and hair besides the chosen pieces. The underwear isn't
        // expected in the end unless the case names it, and the look's hair replaces the braid.
        look.Outfits = [["underwearBottom-0001-boxers_skin0000", "underwearTop-0002-tankTop_skin0000", "hair-0001-bob_skin0000", .. Ids(chosen)]];
        look.SetAvatarFeature(new DecoratedSkinDefinition
        {
            Makeup = new() { Freckles = "freckles-0001-sprinkle" }, Tattoos = [Tattoo("0003-snake", LeftSideCalf)],
        });
        // Changes the look itself: it gets from the own avatar what it has nothing for. With a
        // shirt and hoops worn and a bra and pants chosen, the bra takes the shirt's place and the
        // hoops are added. With a dress and own shoes worn and pants and a bra chosen, the dress
        // goes and the shoes stay.
        Run(AvatarDefinitionFilter.KeepWhatLookLacksAsync(look, own));
        // Ids that the closet doesn't know are left out, whether they come from the look or from
        // the avatar.
        Assert.DoesNotContain(look.FirstOutfit(), id => id.Contains("gone", StringComparison.Ordinal));

        stored.Definition = look;
        Run(user.LoadAsync(false));
        var avatar = user.Controller!;
        Assert.Equivalent(Ids("hair-0001-bob " + expected), avatar.Outfit!.EquippedAssetIds, strict: true);
        // The lipstick comes from the own avatar and the freckles from the look, so makeup is
        // filled up piece by piece and not taken from one side as a whole.
        Assert.True(avatar.Makeup!.IsAssetEquipped("lipstick-0001-classic", "Lipstick") && avatar.Makeup.IsAssetEquipped("freckles-0001-sprinkle", "Freckles"));
        Assert.True(avatar.MakeupColors!.TryGetEquippedAsset("Lipstick", out _, out var colors));
        // The color has to come along with the lipstick. The holder is disposed after reading.
        using (colors) Assert.Equal("#6C2E30FF", colors.Item!.Color1.ToHex());
        Assert.True(avatar.Tattoos!.IsAssetEquipped("tattoo-0001-rose", LowerBack) && avatar.Tattoos.IsAssetEquipped("tattoo-0003-snake", LeftSideCalf));

        static IEnumerable<string> Ids(string styles) => styles.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(style => style + "_skin0000");
    }

    [Fact]
    public void The_avatar_stays_as_it_is_while_nobody_can_say_what_it_wears()
    {
        // The look brings a cap, and the avatar wears the one piece in question. If nobody can say
        // what that piece is, the call has to throw instead of leaving it out, which would take it
        // off the avatar.
        void Save(string worn) =>
            Run(AvatarDefinitionFilter.KeepWhatLookLacksAsync(new() { Outfits = [["hat-0001-cap_skin0000"]] }, new() { Outfits = [[worn]] }));
        var closet = new Closet { Answer = Task.FromException(new HttpRequestException("There is no network.")) };
        DefaultAvatarsContext.Instance = AvatarsContextFactory.CreateContext(assets, ugcWearableDefinitionService: closet);
        Assert.Throws<HttpRequestException>(() => Save("own"));
        // These are in the catalogue, and their files can't be had.
        AssetCatalogs.Fetch = _ => Task.FromException<byte[]>(new IOException("There is no network."));
        Assert.Throws<InvalidOperationException>(() => Save("shirt-0001-tee_skin0000"));
        (closet.Answer, closet.Design) = (Task.CompletedTask, new() { TemplateId = "shoes-0001_template" });
        // The design is known this time and names a template, but the template's files can't be
        // had either, so this fails like the piece from the catalogue.
        Assert.Throws<InvalidOperationException>(() => Save("own"));
    }

    private static TattooDefinition Tattoo(string name, string place) => new() { Name = "tattoo-" + name, BodyPartId = place };

    private sealed class Closet : IUgcWearableDefinitionService
    {
        public Wearable? Design { get; set; }

        /// <summary>
        /// Every fetch waits for this task: a finished one answers at once, an open one holds the
        /// answer back, and a failed one stands for a missing network.
        /// </summary>
        public Task Answer { get; set; } = Task.CompletedTask;

        public async Task<Wearable?> FetchAsync(string wearableId)
        {
            await Answer;
            // The design is read after the waiting, so a fetch gives what is set when the answer
            // comes, not when it was asked for. The result is null for an id with "gone" in it and
            // while no design is set.
            return wearableId.Contains("gone", StringComparison.Ordinal) ? null : Design;
        }
    }

    private sealed class StoredAvatar : IAvatarService
    {
        /// <summary>
        /// Has to be set before the first load. The same object is handed out each time, not a
        /// copy.
        /// </summary>
        public AvatarDefinition Definition = null!;
        public bool Fails;
        public int Updates;

        public bool IsUnanswered { get; set; }

        public async Task<AvatarDefinition?> GetAvatarDefinitionAsync()
        {
            // Waits a frame, so that a load is never finished at once and tests can step in while
            // it is on its way.
            await Waits.NextFrame();
            return IsUnanswered ? throw new HttpRequestException("There is no network.") : Definition;
        }

        public async Task UpdateAvatarAsync(AvatarDefinition avatarDefinition)
        {
            await Waits.NextFrame();
            // Throws before anything is stored, so a failed update changes neither the definition
            // nor the count.
            if (Fails) throw new HttpRequestException("There is no network.");
            (Definition, Updates) = (avatarDefinition, Updates + 1);
        }

        public Task CreateAvatarAsync(AvatarDefinition avatarDefinition) => throw new NotSupportedException();
    }
}
