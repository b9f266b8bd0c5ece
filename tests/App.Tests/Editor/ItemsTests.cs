using Moxaris.App.Tests.Accounts;
using Moxaris.Apps;
using Moxaris.Components.Avatars;
using Moxaris.Content;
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

namespace Moxaris.App.Tests.Editor;

/// <summary>What pickers offer the main person of the seed, through all services that the app starts.</summary>
public sealed class ItemsTests : SignedInTest
{
    public ItemsTests() : base(ContentTree.Folder, "full")
    {
        ServiceManager.Dispose();
        AvatarResources.Register();
        Run(ServiceManager.InitializeAppAsync(AppServices.Installers, disableAutoResolve: true));
        Run(SignIn("+12025550100"));
    }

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
        Assert.Equal([], offered.Where(kind => kind.Count == 0));
        Assert.Equal([], Problems);
    }

    [Fact]
    public void Stickers_take_the_memory_of_their_icons()
    {
        var makeup = ServiceManager.Get<IAssetUiDataProvider<MakeupUiData>>()!;
        var ids = Run(makeup.GetAllIdsAsync("Stickers"))!;
        var before = GC.GetTotalMemory(forceFullCollection: true);
        var stickers = Run(Task.WhenAll(ids.Select(makeup.GetDataAsync)));
        Assert.InRange(GC.GetTotalMemory(forceFullCollection: true) - before, 0, 5 << 20);
        using var worn = Run(DefaultAvatarsContext.Instance!.MakeupLoader.LoadAsync(ids[0], AssetLod.Mid));
        Assert.Contains(worn.Item!.Texture!.Pixels, value => value > 0);
        foreach (var sticker in stickers) sticker.Dispose();
    }

    private static (string Kind, int Count) Show<TProvider, TData>(Func<TData, object?> pictureOf, int without = 0)
        where TProvider : class, IAssetUiDataProvider<TData> where TData : class, IAssetUiData
    {
        var provider = ServiceManager.Get<TProvider>()!;
        var ids = Run(provider.GetAllIdsAsync())!;
        var empty = ids.Where(id =>
        {
            using var reference = Run(provider.GetDataAsync(id));
            return reference.Item is not { } item || pictureOf(item) == null;
        }).ToArray();
        Assert.True(empty.Length == without, $"{typeof(TData).Name}: {string.Join(", ", empty)}");
        return (typeof(TData).Name, ids.Count);
    }
}
