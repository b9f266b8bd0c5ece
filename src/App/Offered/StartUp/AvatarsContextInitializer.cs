using Moxaris.Accounts;
using Moxaris.Assets;
using Moxaris.Closet;
using Moxaris.Components.Avatars.Context;
using Moxaris.Components.Ugc.CustomPattern;
using Moxaris.CustomWearables.Outfits;
using Moxaris.CustomWearables.Service;
using Moxaris.Services.Api;

namespace Moxaris.Components.Avatars;

/// <summary>
/// Makes avatars live in a scene that starts without the app. Whoever is signed in by then has their own colours, patterns and
/// designs.
/// </summary>
public sealed class AvatarsContextInitializer : Initializer
{
    /// <summary>The catalogues, which another step loads. Scenes that do with less start sooner.</summary>
    [Authored] public bool useAddressablesContent = true;
    /// <summary>What is built into the program, where the catalogues aren't used.</summary>
    [Authored] public bool useResourcesContent = true;
    [Authored] public BuiltinAssetsAsset? builtinAssets;

    protected override string _InitializationSuccessMessage => "Created a default AvatarsContext";

    protected override void PreInitialize()
    {
        Require<BodyContextInitializer>();
        if (useAddressablesContent) Require<AddressablesCatalogInitializer>();
    }

    protected override async Task InitializeAsync()
    {
        if (DefaultAvatarsContext.Instance != null) return;
        var assets = InitializeAssetsService();
        DefaultAvatarsContext.Instance = ServiceManager.TryGet<IAccountService>() is { } account && !string.IsNullOrEmpty(await account.GetUserId())
            ? MakeContextOf(account, assets) : AvatarsContextFactory.CreateContext(assets);
    }

    private static AvatarsContext MakeContextOf(IAccountService account, IAssetsService assets)
    {
        var storage = new MoxarisS3Service(new ImageApi(), async () => await account.GetUserId(), DiskCacheOptions.Default);
        var (images, templates) = (new ImageLoader(), new UgcTemplateDataService(assets));
        var patterns = new UgcPatternsProvider(
            new CustomPatternRemoteLoaderService(storage, CustomPatternServiceInstaller.MakeRepository(), images, account), StyleTextures.Patterns(assets));
        return AvatarsContextFactory.CreateContext(
            assets,
            new MaterialLoaderWithUgcHairColors(assets, CustomHairColorServiceInstaller.MakeRepository()),
            new SkinColorLoaderWithUgcColors(assets, CustomSkinServiceInstaller.MakeRepository()),
            new PluroMaterialBuilder(new UgcElementLoader(assets, templates), StyleTextures.Materials(assets), patterns,
                new ProjectedTexturesProvider(new ProjectedTextureRemoteLoaderService(storage, images))),
            new UgcWearableDefinitionService(ServiceManager.TryGet<IWearableService>()
                ?? new WearableService(ServiceManager.TryGet<IClosetService>() ?? new LocalClosetService(), account)),
            ugcTemplateDataService: templates);
    }

    private IAssetsService InitializeAssetsService()
    {
        var sources = new List<IAssetsService>();
        if (useAddressablesContent) sources.Add(new AddressableAssetsService());
        else if (useResourcesContent) sources.Add(new ResourceAssetsService());
        if (builtinAssets.IsAlive()) sources.Add(new BuiltinAssetsService(builtinAssets.BuiltinAssets));
        return sources.Count == 1 ? sources[0] : new GroupedAssetsService(sources);
    }
}
