using Moxaris.Assets;
using Moxaris.Components.DataRepositoryFramework;
using Moxaris.Components.Shaders;

namespace Moxaris.Components.Avatars;

// For scenes that start without the app's colour services: the content first, then the user's own. One that can't be read is said, and tried again.

public sealed class MaterialLoaderWithUgcHairColors(IAssetsService assetsService, IDataRepository<CustomHairColorData> dataRepository)
    : ISlottedAssetLoader<MaterialAsset>
{
    private readonly MaterialLoader contentLoader = new(assetsService);
    private readonly HandleCache<string, MaterialAsset> cache = new();

    public async Task<Ref<MaterialAsset>> LoadAsync(string? assetId, string? slotId, string lod)
    {
        if (string.IsNullOrEmpty(assetId) || slotId != UnifiedMaterialSlot.Hair || (await assetsService.LoadResourceLocationsAsync(assetId)).Count > 0)
            return await contentLoader.LoadAsync(assetId, lod);
        if (cache.TryGetNewReference(assetId, out var known)) return known;
        try
        {
            var record = await dataRepository.GetByIdAsync(assetId) ?? throw new KeyNotFoundException();
            var material = CreateRef.FromEngineObject(record.MakeMaterial(MoxarisShaders.PluroHair!));
            var asset = CreateRef.FromDependentResource(new MaterialAsset(assetId, AssetLod.Mid, material.Item), material);
            cache.CacheHandle(assetId, asset);
            return asset;
        }
        catch (Exception exception)
        {
            CrashReporter.LogError($"[{nameof(MaterialLoaderWithUgcHairColors)}] something went wrong while loading custom hair color: {assetId}\n{exception}");
            return default;
        }
    }
}

public sealed class SkinColorLoaderWithUgcColors(IAssetsService assetsService, IDataRepository<SkinColorData> dataRepository) : IAssetLoader<ColorAsset>
{
    private readonly SkinColorLoader contentLoader = new(assetsService);

    public async Task<Ref<ColorAsset>> LoadAsync(string? assetId, string lod)
    {
        if (string.IsNullOrEmpty(assetId) || (await assetsService.LoadResourceLocationsAsync(assetId)).Count > 0)
            return await contentLoader.LoadAsync(assetId, lod);
        try
        {
            var record = await dataRepository.GetByIdAsync(assetId) ?? throw new KeyNotFoundException();
            return CreateRef.FromAny(new ColorAsset(assetId, record.BaseColor));
        }
        catch (Exception exception)
        {
            CrashReporter.LogError($"[{nameof(SkinColorLoaderWithUgcColors)}] something went wrong while loading custom skin color: {assetId}\n{exception}");
            return default;
        }
    }
}
