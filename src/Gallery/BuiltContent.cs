using Moxaris.Assets;
using Moxaris.CMS.Service.Animation;
using Moxaris.CMS.Service.Scenes;
using Moxaris.Components.Avatars;
using Moxaris.Components.DI;
using Moxaris.Content;
using Moxaris.Core;
using Moxaris.Engine.Assets;
using Moxaris.Engine.Objects;
using Moxaris.Looks;
using Moxaris.Models;
using Moxaris.Refs;
using Moxaris.Stage;
using Newtonsoft.Json.Linq;

namespace Moxaris.Gallery;

/// <summary>The content as the app finds and loads it, without its services. Avatars can be made of it.</summary>
public static class BuiltContent
{
    public static async Task<IAssetsService> OpenAsync()
    {
        CustomInstrumentationManager.Initialize([]);
        ContentTypes.Register();
        AssetCatalogs.Properties["BaseUrl"] = ContentTree.Folder;
        AssetCatalogs.Fetch = address => File.ReadAllBytesAsync(address);
        foreach (var part in (string[])["static", "generative", "looks", "library"])
            await AssetCatalogs.LoadAsync(Path.Combine(ContentTree.Assets, part, "catalog_moxaris.json"), part);
        var assets = new AddressableAssetsService();
        AvatarResources.Register();
        DefaultAvatarsContext.Instance = AvatarsContextFactory.CreateContext(assets);
        return assets;
    }

    /// <summary>The same, and what live looks ask for beside it.</summary>
    public static async Task OpenStageAsync()
    {
        ServiceManager.RegisterSelf(await OpenAsync());
        LooksViewFactory.Register();
        var records = new CmsApiService(new RowFiles());
        ServiceManager.RegisterSelf<IAnimationCollectionMetadataProvider>(new AnimationCollectionsMetadataProvider(records));
        ServiceManager.RegisterSelf<ISceneRuntimeDataProvider>(new SceneRuntimeDataProviderFromCms(new SceneMetaDataProviderFromApi(records)));
    }

    /// <summary>The same, and what the providers of all that can be picked ask for. <see cref="ServiceManager.Make{T}"/> makes those.</summary>
    public static async Task OpenItemsAsync()
    {
        await OpenStageAsync();
        // As in the app.
        ServiceManager.RegisterSelf(new FeatureManager());
        FeatureManager.SetFeatureFlagOverride(SharedFeatureFlags.AppealHairShader, () => true);
        var records = new CmsApiService(new RowFiles());
        var clothes = new AllClothes(records);
        ServiceManager.RegisterSelf<IAvatarPresetWearableMetadataProvider>(clothes);
        ServiceManager.RegisterSelf<IAvatarUgcWearableTemplateMetadataProvider>(clothes);
        ServiceManager.RegisterSelf<IAvatarDnaAssetMetadataProvider>(new AvatarDnaAssetMetadataFromApi(records, []));
        ServiceManager.RegisterSelf<IAvatarMakeupAssetMetadataProvider>(new AvatarMakeupAssetMetadataFromApi(records, []));
        ServiceManager.RegisterSelf<IAvatarTattooAssetMetadataProvider>(new AvatarTattooAssetMetadataFromApi(records, []));
        ServiceManager.RegisterSelf<IAvatarImageLibraryAssetMetadataProvider>(new AvatarImageLibraryAssetMetadataFromApi(records, []));
    }

    /// <summary>Those of a content table.</summary>
    public static JArray Rows(string table) => JArray.Parse(File.ReadAllText(Path.Combine(ContentTree.Folder, "rows", table + ".json")));

    /// <summary>What can be designed, such as "shirt-0001".</summary>
    public static string[] TemplateIds() =>
        [.. AssetCatalogs.Find("elementcontainer").Select(element => element.PrimaryKey[..element.PrimaryKey.IndexOf('_')]).Distinct()];

    /// <summary>The templates of all that. They stay loaded as long as the node is there.</summary>
    public static async Task<UgcTemplate[]> LoadTemplatesAsync(this IAssetsService assets, Node user) =>
        [.. (await Task.WhenAll(TemplateIds().Select(id => assets.LoadAsync<UgcTemplate>(user, UgcTemplate.AddressOf(id))))).SelectMany(found => found)];

    /// <summary>Everything of a type that has the label. It stays loaded as long as the node is there.</summary>
    public static async Task<T[]> LoadAsync<T>(this IAssetsService assets, Node user, string label) where T : class
    {
        var loaded = await assets.LoadUnpackedAssetsAsync<T>([label], MergingMode.Union);
        user.Borrow(loaded.Select(reference => (Ref)reference));
        return [.. loaded.Select(reference => reference.Item).OfType<T>()];
    }

    /// <summary>Keeps them loaded as long as the node is there.</summary>
    public static void Borrow(this Node user, params IEnumerable<Ref> references) => user.GetOrAdd<Borrowed>().References.AddRange(references);

    /// <summary>Answers queries for content records without the services.</summary>
    public sealed class RowFiles : ICmsDataSource
    {
        public Task<List<T>> FetchRecordsAsync<T>(ICmsFetchRequestParameters requestParams) =>
            Task.FromResult(Rows(((CmsMoxarisApiFetchRequestParameters)requestParams).SqlQuery.Split(' ')[3].Split('.')[1]).ToObject<List<T>>()!);
    }

    /// <summary>Also what only its owners see.</summary>
    private sealed class AllClothes(CmsApiService records) : IAvatarPresetWearableMetadataProvider, IAvatarUgcWearableTemplateMetadataProvider
    {
        // Nobody asks the closet when all are shown.
        private readonly AvatarPresetWearableMetadataFromApi clothes = new(records, null!, []);
        private readonly AvatarUgcWearableTemplateMetadataFromApi templates = new(records, null!, []);

        public Task<List<AvatarPresetWearableMetadata>> GetAllAvailableAndOwnedAssetsAsync(bool showNonOwnedNfts) =>
            clothes.GetAllAvailableAndOwnedAssetsAsync(true);

        public Task<List<AvatarPresetWearableMetadata>> GetAllUnlockablesAvailableAsync() => Task.FromResult<List<AvatarPresetWearableMetadata>>([]);

        public Task<List<AvatarUgcWearableTemplateMetadata>> GetAllAvailableUgcwAssetsMetadataAsync(bool showNonOwnedNfts) =>
            templates.GetAllAvailableUgcwAssetsMetadataAsync(true);
    }

    private sealed class Borrowed : Component
    {
        public List<Ref> References { get; } = [];

        protected override void OnDestroyed() => References.ForEach(reference => reference.Dispose());
    }
}
