/*
 * Runs the providers behind the pickers on the services of the whole app and checks what they
 * list, load and let go of. Most tests take a provider from ServiceManager and wait for its
 * answers with Run. Where a failure matters, WebAnswers stands in for the web within a using
 * block, and the same call is then made again to see that the failure left nothing behind. Several
 * tests end by comparing Problems, so anything unexpected that was reported fails them too.
 */
using System.Net;
using Moxaris.Api.Web;
using Moxaris.App.Tests.Accounts;
using Moxaris.Assets;
using Moxaris.Closet;
using Moxaris.ColorPresetManager;
using Moxaris.ColorPresets;
using Moxaris.Components.Avatars;
using Moxaris.Engine.Files;
using Moxaris.FacePresets;
using Moxaris.MakeupPresets;
using Moxaris.Models;
using Moxaris.Services.Api;
using Moxaris.TattooPresets;
using Moxaris.UI.WheelPanelComponents;
using Moxaris.UiDataProviders;
using Moxaris.UiDataProviders.Animations;
using Moxaris.UiDataProviders.BlendShapes;
using Moxaris.UiDataProviders.ColorPresets;
using Moxaris.UiDataProviders.Drafts;
using Moxaris.UiDataProviders.ImageLibrary;
using Moxaris.UiDataProviders.Makeup;
using Moxaris.UiDataProviders.Outfits;
using Moxaris.UiDataProviders.Patterns;
using Moxaris.UiDataProviders.Scenes;
using Moxaris.UiDataProviders.Tattoos;
using Moxaris.UiDataProviders.UgcColors;
using Moxaris.WardrobeAssets;

namespace Moxaris.App.Tests.Editor;

/// <summary>What pickers offer the main person of the seed, through all services that the app starts.</summary>
public sealed class ItemsTests : WholeAppTest
{
    [Fact]
    public void Everything_that_is_offered_has_a_picture()
    {
        (string Kind, int Count)[] offered =
        [
            Show<IUserOutfitUiDataProvider, OutfitAssetUiData>(item => item.Thumbnail),
            Show<IUserClosetUiDataProvider, OutfitAssetUiData>(item => item.Thumbnail),
            Show<IAssetUiDataProvider<UgcTemplateOutfitAssetUiData>, UgcTemplateOutfitAssetUiData>(item => item.Thumbnail),
            Show<IAssetUiDataProvider<UgcSplitElementAssetUiData>, UgcSplitElementAssetUiData>(item => item.Thumbnail),
            Show<IAssetUiDataProvider<FacePresetUiData>, FacePresetUiData>(item => item.Thumbnail),
            Show<IAssetUiDataProvider<BlendShapeUiData>, BlendShapeUiData>(item => item.Thumbnail),
            Show<IAssetUiDataProvider<MakeupUiData>, MakeupUiData>(item => item.Thumbnail),
            Show<IAssetUiDataProvider<TattooUiData>, TattooUiData>(item => item.Thumbnail),
            Show<IAssetUiDataProvider<ColorPresetUiData>, ColorPresetUiData>(item => item.GetMaterial()),
            Show<IAssetUiDataProvider<HairColorUiData>, HairColorUiData>(item => item.HairMaterial != null ? item.GetIconMaterial() : null),
            Show<IAssetUiDataProvider<SkinColorUiData>, SkinColorUiData>(item => item.ColorData != null ? item.GetMaterial() : null),
            Show<IAssetUiDataProvider<PatternUiData>, PatternUiData>(item => item.Thumbnail),
            Show<IAssetUiDataProvider<AnimationUiData>, AnimationUiData>(item => item.Thumbnail),
            Show<IAssetUiDataProvider<SceneUiData>, SceneUiData>(item => item.Thumbnail),
            Show<IAssetUiDataProvider<ImageLibraryUiData>, ImageLibraryUiData>(item => item.Thumbnail),
            // One was never photographed.
            Show<IAssetUiDataProvider<DraftUiData>, DraftUiData>(item => item.Thumbnail, without: 1),
        ];
        // Show already fails for a missing picture; this finds the kinds that offered nothing and
        // so had nothing to miss.
        Assert.Equal([], offered.Where(kind => kind.Count == 0));
        Assert.Equal([], Problems);
    }

    [Fact]
    public void Lists_are_no_longer_got_ready_once_the_services_have_ended()
    {
        // Not awaited, so that the services end while the lists are still being prepared. It only
        // has to finish, in whatever way, without a problem being reported.
        var listing = ItemLists.PrepareAsync(ServiceManager.Ended);
        ServiceManager.Dispose();
        Until(() => listing.IsCompleted);
        Assert.Equal([], Problems);
    }

    [Fact]
    public void What_people_designed_comes_first_and_hides_nothing_else()
    {
        var (outfits, designs, wearables) = (ServiceManager.Need<IUserOutfitUiDataProvider>(),
            ServiceManager.Need<UgcWearableOutfitUiDataProvider>(), ServiceManager.Need<IWearableService>());
        // Takes the handler before WebAnswers is set up, so that requests the test doesn't refuse
        // can still be passed on to the real services.
        var services = new HttpMessageInvoker(Http.Handler);
        using (new WebAnswers(request => request.RequestUri!.AbsolutePath.Contains("/wearable/", StringComparison.Ordinal)
            ? WebAnswers.Refusal(HttpStatusCode.InternalServerError) : services.SendAsync(request, default)))
        {
            // With requests for wearables refused, the ready-made outfits must still be listed and
            // loadable.
            var readyMade = Run(outfits.GetAllIdsAsync())!;
            Assert.True(readyMade.Count > 100);
            Assert.True(Run(outfits.GetDataAsync(readyMade[0])).IsAlive);
        }
        var own = Run(designs.GetAllIdsAsync())!;
        // The shared ids are sorted into the order of the designs before they are compared. That
        // shows that each design is in the list exactly once, wherever it stands.
        Assert.Equal(own, Run(outfits.GetAllIdsAsync())!.Where(own.Contains)
            .Order(Comparer<string>.Create((one, other) => own.IndexOf(one) - own.IndexOf(other))));

        var api = new WearableApi();
        // The first isn't complete JSON, the second is valid but holds no object. They fail in
        // different ways, so both are tried.
        foreach (var definition in (string[])["{", "null"])
        {
            var broken = Run(api.CreateWearableAsync(new(baseAssetName: "shirt-0001_template", category: "shirt",
                icon: LocalBackend.Picture(1), wearableDefinition: definition, createdBy: Run(Account.GetUserId()))))!;
            Run(ServiceManager.Need<IClosetService>().AddWearableToCloset(broken.WearableId, broken.FullAssetName));
            // Makes sure that the broken piece is really owned; otherwise its absence from the
            // designs below would prove nothing.
            Assert.Contains(broken.WearableId, Run(wearables.GetAllOwnedWearableIds()));
        }
        Run(outfits.ReloadAsync());
        Assert.Equal(own, Run(designs.GetAllIdsAsync()));
    }

    [Fact]
    public void Clothes_come_first_and_hair_and_lashes_last()
    {
        // Ids that are GUIDs are left out, and the kind is worked out from the others alone.
        var ids = Run(ServiceManager.Need<IUserOutfitUiDataProvider>().GetAllIdsAsync())!.Where(id => !Guid.TryParse(id, out _));
        WearableKind[] kinds = [.. ids.Select(WearableKind.Of).Distinct()];
        // OrderBy sorts false before true and keeps the order among equals, so the expected list
        // is All with the kinds without a group moved to the end. Kinds that aren't offered are
        // dropped from it.
        Assert.Equal(WearableKind.All.OrderBy(kind => kind.Group == WearableGroup.None).Where(kinds.Contains), kinds);
    }

    [Fact]
    public void The_closet_has_what_belongs_to_its_owner_and_changes_with_the_user()
    {
        var closet = ServiceManager.Need<IUserClosetUiDataProvider>();
        // Whoever comes first may ask for one category alone.
        Run(closet.InitializeAsync(["shirt"]));
        // Starting with shirts alone must not limit what later calls find in other categories.
        Assert.NotEmpty(Run(closet.GetAllIdsAsync("Purchased"))!);
        Assert.NotEmpty(Run(closet.GetAllIdsAsync("Unlockables"))!);
        Run(SignIn("+14155550190"));
        // The closet of the new user is empty, while the ready-made shirts are there for everyone.
        Assert.Empty(Run(closet.GetAllIdsAsync())!);
        Assert.NotEmpty(Run(ServiceManager.Need<IUserOutfitUiDataProvider>().GetAllIdsAsync("shirt"))!);
    }

    [Fact]
    public void A_picture_of_a_look_is_taken_from_its_copy_and_from_no_other_file()
    {
        var copy = DiskCache.PathOf("Looks/1/thumbnail/1.png");
        Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
        File.WriteAllBytes(copy, [1]);
        // Lies outside the folder of looks. Below, the address that climbs out of that folder with
        // ".." must give an empty string, as must one without that folder.
        File.WriteAllBytes(Path.Combine(Folders.Data, "secret.png"), [1]);
        // The part from "Looks" on names the copy in the cache; the host, the user's folders and
        // the query are dropped.
        Assert.Equal(copy, DraftUiDataProvider.FindLocalLookThumbnail("media.moxaris.test/users/1/Looks/1/thumbnail/1.png?v=2"));
        Assert.Equal("", DraftUiDataProvider.FindLocalLookThumbnail("media.moxaris.test/users/1/Looks/../../secret.png"));
        Assert.Equal("", DraftUiDataProvider.FindLocalLookThumbnail("media.moxaris.test/1.png"));
        // Some things have no picture at all.
        Assert.False(Run(ServiceManager.Need<ImageLoader>().LoadOwnPictureAsync("")).IsAlive);
    }

    [Fact]
    public void Presets_stay_loaded_until_they_are_let_go()
    {
        var colors = ServiceManager.Need<IColorPresetProvider>();
        var hair = Run(colors.LoadContainersAsync(ColorPresetCategory.HairColor));
        // A second load gives the same containers again, not new ones.
        Assert.Equal(hair, Run(colors.LoadContainersAsync(ColorPresetCategory.HairColor)));
        // One count for each category, in the order of the enum. A new category or preset has to
        // be added here as well.
        Assert.Equal([9, 9, 12, 14, 12, 14, 25], Enum.GetValues<ColorPresetCategory>().Select(category => Run(colors.LoadContainersAsync(category)).Count));
        // Hands over the names to keep, and the callback unloads the rest. With the first hair
        // colour applied, that one can still be found and the second can't.
        AssetsWheelPanel.UnloadAppliedPresets(hair[0].Name, kept => colors.UnloadAllContainersExcept([.. kept]));
        Assert.Equal((true, false), (colors.TryGetContainer(hair[0].Name, out _), colors.TryGetContainer(hair[1].Name, out _)));
        // The container is out of reach at once, but its object may be destroyed only a little
        // later.
        Until(() => hair[1].IsDestroyed);

        Assert.Equal(6, Run(ServiceManager.Need<IMakeupPresetsProvider>().LoadTemplatesAsync(MakeupPresetCategory.Eyeshadow)).Count);
        Assert.Equal(7, Run(ServiceManager.Need<IFaceBlendShapesProvider>().LoadBlendShapeContainersForTypeAsync(BlendShapeType.Nose)).Count);
        Assert.Equal(12, Run(ServiceManager.Need<ITattooPresetsProvider>().LoadContainersAsync()).Count);
    }

    [Fact]
    public void A_piece_without_a_thumbnail_or_with_several_is_reported()
    {
        // All thumbnails have the second one for a label.
        Assert.Equal([false, true], ((string[])["nothing", "unified"]).Select(name =>
        {
            // Select runs only while Assert.Equal walks through it, so the problems below are
            // complete only after that comparison.
            using var thumbnail = Run(new WardrobeAssetFromPresetAssetMetadata(new() { AssetAddress = name }, isNft: false).LoadThumbnailAsync());
            return thumbnail.IsAlive;
        }));
        // Without a thumbnail the result isn't alive; with several the first is used, but both
        // cases are reported, in the order of the names.
        Assert.Equal(["exception Could not find the thumbnail for nothing",
            "exception More than one thumbnail was found for unified, using the first one..."], Problems);
    }

    [Fact]
    public void The_wardrobe_can_be_read_while_it_is_listed_anew()
    {
        var wardrobe = ServiceManager.Need<WardrobeAssetManager>();
        // The first listing fails, and the next call must try again instead of repeating the
        // failure.
        using (new WebAnswers(_ => WebAnswers.Refusal(HttpStatusCode.InternalServerError)))
            Assert.ThrowsAny<Exception>(() => Run(wardrobe.GetAllWardrobeAssets()));
        var all = Run(wardrobe.GetAllWardrobeAssets());
        Assert.NotEmpty(all);
        var count = all.Count;
        using (new WebAnswers(_ => WebAnswers.Refusal(HttpStatusCode.InternalServerError)))
        {
            // Without this the closet could answer from what it already knows, and the refusal
            // would not be met.
            ServiceManager.Need<IClosetService>().Forget();
            var listing = wardrobe.LoadWardrobeAsync();
            // Checked while the new listing is under way: the list handed out before must not be
            // emptied or refilled under its reader.
            Assert.Equal(count, all.Count);
            Assert.ThrowsAny<Exception>(() => Run(listing));
        }
        // After the failed listing the earlier pieces are still available, with their thumbnails.
        Assert.True(wardrobe.IsAssetAvailable(all[^1].AssetName!));
        Assert.Equal(count, Run(wardrobe.GetAllWardrobeAssets()).Count);
        Assert.True(Run(all[^1].LoadThumbnailAsync()).IsAlive && Run(all[0].LoadThumbnailAsync()).IsAlive);

        // Nobody gets the designs of the user before, even if the first try fails.
        Assert.Contains(all, piece => piece is WardrobeAssetFromUgcWearable);
        Run(SignIn("+14155550190"));
        // The failed try comes first on purpose. Falling back on the earlier list, as above for
        // the same user, would here show the designs of somebody else.
        using (new WebAnswers(_ => WebAnswers.Refusal(HttpStatusCode.InternalServerError)))
            Assert.ThrowsAny<Exception>(() => Run(wardrobe.GetAllWardrobeAssets()));
        Assert.DoesNotContain(Run(wardrobe.GetAllWardrobeAssets()), piece => piece is WardrobeAssetFromUgcWearable);
    }

    [Fact]
    public void Stickers_take_the_memory_of_their_icons()
    {
        var makeup = ServiceManager.Need<IAssetUiDataProvider<MakeupUiData>>();
        var ids = Run(makeup.GetAllIdsAsync("Stickers"))!;
        // Collects garbage first, so that the difference below comes from the stickers and not
        // from leftovers.
        var before = GC.GetTotalMemory(forceFullCollection: true);
        var stickers = Run(Task.WhenAll(ids.Select(makeup.GetDataAsync)));
        // All stickers together may take less than 5 << 20 bytes, which is 5,242,880. The loop
        // that disposes of them at the end also keeps them reachable until here.
        Assert.True(GC.GetTotalMemory(forceFullCollection: true) - before < 5 << 20);
        using var worn = Run(DefaultAvatarsContext.Instance!.MakeupLoader.LoadAsync(ids[0], AssetLod.Mid));
        // The texture that is worn must still have real content; one that is all zeros would fail.
        Assert.Contains(worn.Item!.Texture!.Pixels, value => value > 0);
        foreach (var sticker in stickers) sticker.Dispose();
    }

    /// <summary>
    /// Loads each item a provider lists and counts those without an item or without a picture. Each
    /// reference is released before the next is loaded, so pictureOf must not keep what it returns.
    /// </summary>
    private static (string Kind, int Count) Show<TProvider, TData>(Func<TData, object?> pictureOf, int without = 0)
        where TProvider : class, IAssetUiDataProvider<TData> where TData : class, IAssetUiData
    {
        var provider = ServiceManager.Need<TProvider>();
        var ids = Run(provider.GetAllIdsAsync())!;
        var empty = ids.Where(id =>
        {
            using var reference = Run(provider.GetDataAsync(id));
            return reference.Item is not { } item || pictureOf(item) == null;
        }).ToArray();
        // Exactly this many may lack a picture, so one too few fails as well; the message names
        // their ids.
        Assert.True(empty.Length == without, $"{typeof(TData).Name}: {string.Join(", ", empty)}");
        return (typeof(TData).Name, ids.Count);
    }
}
