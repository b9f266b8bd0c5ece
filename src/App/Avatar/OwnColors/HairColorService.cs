/*
 * Serves hair colours as materials, from the user's own records or from the app's content.
 * HairColorService adds to OwnColorService how a hair material is built or loaded; cache, flag and
 * storage are handled in the base, whose Load calls Make or LoadBuiltIn. AvatarUgcMaterialLoader
 * puts it behind the avatar's loading of materials.
 */
using Moxaris.Assets;
using Moxaris.Components.DataRepositoryFramework;
using Moxaris.Components.Shaders;
using Moxaris.Content;
using Moxaris.Models;

namespace Moxaris.Components.Avatars;

/// <summary>Hair colours by their ids, as materials.</summary>
public sealed class HairColorService(
    FeatureManager featureManager, MoxarisShaderInfo hairShader, IAssetsService addressableAssetService,
    IDataRepository<CustomHairColorData> customHairDataRepository, IAvatarDnaAssetMetadataProvider dnaAssetMetadataProvider)
    : OwnColorService<CustomHairColorData, Material>(
        featureManager, SharedFeatureFlags.CustomHair, customHairDataRepository, dnaAssetMetadataProvider, AvatarDnaAssetType.HairColor, data => data.Id)
{
    public Task<List<string>> GetAllCustomHairIdsAsync() => OwnIds();

    public Task<List<string>> GetAllPresetHairIdsAsync() => PresetIds();

    /// <summary>
    /// A missing or unknown id creates a record; a known one updates it, releases the cached
    /// material and raises Changed.
    /// </summary>
    public Task<CustomHairColorData?> CreateOrUpdateCustomHair(CustomHairColorData data) => Store(data);

    /// <summary>The caller's reference.</summary>
    public Task<Ref<Material>> GetHairMaterialForIdAsync(string id) => Load(id);

    public Task<bool> DeleteCustomHairAsync(string id) => Delete(id);

    /// <summary>Null for colours that come with the app.</summary>
    public Task<CustomHairColorData?> CustomColorDataAsync(string id) => OwnRecord(id);

    protected override Ref<Material> Make(CustomHairColorData record) => CreateRef.FromEngineObject(record.MakeMaterial(hairShader));

    protected override async Task<Ref<Material>> LoadBuiltIn(string id)
    {
        var container = await addressableAssetService.LoadAssetAsync<MaterialDataContainer>(id);
        // The material comes out of its container, so the reference handed out is tied to that.
        // Without a material the container is released here, as the caller gets nothing to
        // release.
        if (container.Item?.TargetMaterial is { } material) return CreateRef.FromDependentResource(material, container);
        container.Dispose();
        return default;
    }
}

/// <summary>Lets avatars wear hair colours of their owner's own. All other materials come from the catalogues.</summary>
public sealed class AvatarUgcMaterialLoader(HairColorService hairColorService, IAssetsService assetsService) : ISlottedAssetLoader<MaterialAsset>
{
    private readonly MaterialLoader contentLoader = new(assetsService);

    public async Task<Ref<MaterialAsset>> LoadAsync(string? assetId, string? slotId, string lod)
    {
        // Any slot but Hair, and an empty id, goes to the content loader.
        if (string.IsNullOrEmpty(assetId) || slotId != UnifiedMaterialSlot.Hair) return await contentLoader.LoadAsync(assetId, slotId, lod);
        var material = await hairColorService.GetHairMaterialForIdAsync(assetId);
        // For hair, lod has no effect: the asset is marked Mid whatever was asked.
        return material.IsAlive ? CreateRef.FromDependentResource(new MaterialAsset(assetId, AssetLod.Mid, material.Item), material) : default;
    }
}
