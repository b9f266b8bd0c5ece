/*
 * Follows loaded records through their life: what they keep alive, what happens when a fetch hangs
 * or fails, and how a loader can be swapped. The tests call the loaders directly and steer the
 * network by replacing AssetCatalogs.Fetch, which the base constructor sets again for each test.
 * LiveHandles.ByType is the measure of what is still held, so a test that ends on an empty one
 * must first dispose each record it loaded.
 */
using Moxaris.Components.Avatars;
using Moxaris.Content;
using Moxaris.Customization.PluroEditor;
using Moxaris.Engine.Assets;
using Moxaris.Models;
using Moxaris.UiDataProviders.Tattoos;

namespace Moxaris.App.Tests.Avatar;

public class ContentLoaderTests : ContentTest
{
    [Fact]
    public void Materials_and_pictures_stay_loaded_as_long_as_their_records()
    {
        var hair = Run(new MaterialLoader(assets).LoadAsync(UnifiedDefaults.DefaultHairColor, "any", AssetLod.High));
        var lips = Run(new MakeupLoader(assets).LoadAsync("lipstick-0001-classic", AssetLod.Low));
        var tattoo = Run(new TattooLoader(assets).LoadAsync(AssetCatalogs.Find("tattoo")[0].PrimaryKey, AssetLod.Low));
        var (material, picture) = (hair.Item!.Material, lips.Item!.Texture);
        // Gives unheld assets some frames in which to go, so that the next check shows the records
        // themselves keep them.
        Step(3);
        Assert.True(material.IsAlive() && picture.IsAlive() && tattoo.Item!.Texture.IsAlive());
        // High was asked for, but the record comes back as Mid.
        Assert.Equal((UnifiedDefaults.DefaultHairColor, AssetLod.Mid), (hair.Item.Id, hair.Item.Lod));
        foreach (var reference in (Ref[])[hair, lips, tattoo]) reference.Dispose();
        Assert.Empty(LiveHandles.ByType);
    }

    [Fact]
    public void What_nobody_answers_holds_up_nothing_else()
    {
        // One task answers the tattoo fetches. It stays open until the test ends it, so the order
        // of events does not hang on timing.
        var never = new TaskCompletionSource<byte[]>();
        AssetCatalogs.Fetch = address => address.Contains("tattoo", StringComparison.Ordinal) ? never.Task : File.ReadAllBytesAsync(address);
        var tattoos = Task.WhenAll(AssetCatalogs.Find("tattoo").Select(tattoo => new TattooLoader(assets).LoadAsync(tattoo.PrimaryKey, AssetLod.Low)));
        Assert.True(Run(new MakeupLoader(assets).LoadAsync("lipstick-0001-classic", AssetLod.Low)).IsAlive);
        // Shows that the lipstick really overtook the tattoos and did not just come after them.
        Assert.False(tattoos.IsCompleted);
        never.SetException(new IOException("no network"));
        // A failed fetch ends in a dead handle and not in an exception, otherwise Run would throw
        // here.
        Assert.All(Run(tattoos), tattoo => Assert.False(tattoo.IsAlive));
    }

    [Fact]
    public void An_item_whose_picture_does_not_come_has_none_and_is_built_anew_for_the_next_who_asks()
    {
        var tattoos = new TattooUiDataProvider(assets, new OneTattoo());
        using var visit = new VisitItems<TattooUiData>(tattoos, "test");
        // The list comes first, while fetching still works, because Ids and LoadAsync go by its
        // entries.
        Run(visit.ListAsync(null));
        var fetch = AssetCatalogs.Fetch;
        AssetCatalogs.Fetch = _ => Task.FromException<byte[]>(new IOException("no network"));
        // The provider still gives an item with its name but no thumbnail, whereas the visit below
        // gives null for the same entry.
        using (var bare = Run(tattoos.GetDataAsync(visit.Ids[0]))) Assert.Equal(("Rose", null), (bare.Item!.DisplayName, bare.Item.Thumbnail));
        Assert.Null(Run(visit.LoadAsync(0)));
        AssetCatalogs.Fetch = fetch;
        // Same index as before: it would still be null if the failed result had been kept.
        Assert.NotNull(Run(visit.LoadAsync(0))!.Thumbnail);
    }

    [Fact]
    public void Colours_need_their_content_no_longer()
    {
        var skin = Run(new SkinColorLoader(assets).LoadAsync(UnifiedDefaults.DefaultSkinColor, AssetLod.Mid));
        var makeup = Run(new MakeupColorLoader(assets).LoadAsync(UnifiedDefaults.DefaultMakeupColors[0].AssetId, AssetLod.Mid));
        // Both records are still held at this point, so the containers went although their colours
        // are in use.
        Assert.DoesNotContain(LiveHandles.ByType.Keys, type => type.IsAssignableTo(typeof(MaterialDataContainer)));
        Assert.NotEqual(default, skin.Item!.Color);
        Assert.NotEqual(default(Color), makeup.Item!.Color3);
        skin.Dispose();
        makeup.Dispose();
        Assert.Empty(LiveHandles.ByType);
        // No id, an unknown id and the address of another kind of asset all end in a dead handle.
        foreach (var id in (string?[])[null, "", "unknown", "lipstick-0001-classic"])
            Assert.False(Run(new SkinColorLoader(assets).LoadAsync(id, AssetLod.Mid)).IsAlive);
    }

    [Fact]
    public void Clothes_can_come_from_a_loader_of_ones_own()
    {
        var context = AvatarsContextFactory.CreateContext(assets,
            staticWearableLoader: new Wardrobe(new StaticWearableLoader(assets, new ShaderlessAssetService(assets))));
        var found = Run(context.OutfitMetadataServicesBySpecies[MoxariSpecies.Unified].FetchAsync("mine"));
        // The loader answers with a hoodie, yet the outfit must carry the id that was asked for.
        using var outfit = Run(context.OutfitAssetLoader.LoadAsync(found, AssetLod.Mid));
        Assert.Equal("mine", outfit.Item!.Metadata.Id);
    }

    /// <summary>Has one hoodie.</summary>
    private sealed class Wardrobe(StaticWearableLoader catalogue) : IAssetLoader<StaticWearableAsset>
    {
        /// <summary>
        /// Any id but "mine" gives a default handle, which stands for nothing loaded.
        /// </summary>
        public async Task<Ref<StaticWearableAsset>> LoadAsync(string? assetId, string lod) =>
            assetId == "mine" ? await catalogue.LoadAsync("hoodie-0001-classic_skin0000", lod) : default;
    }

    private sealed class OneTattoo : IAvatarTattooAssetMetadataProvider
    {
        public Task<List<AvatarTattooAssetMetadata>> GetTattooAssetsForTypeAsync(AvatarTattooAssetType assetType) =>
            Task.FromResult<List<AvatarTattooAssetMetadata>>([new() { AssetAddress = AssetCatalogs.Find("tattoo")[0].PrimaryKey, DisplayName = "Rose" }]);
    }
}
