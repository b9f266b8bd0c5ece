/*
 * Gives skin colours by ID, from the user's own records as well as from built-in presets, and
 * turns them into assets that an avatar can wear. SkinColorService hands its feature flag,
 * repository and asset type to OwnColorService and overrides how a record is wrapped and how a
 * preset is loaded. AvatarUgcSkinColorLoader asks that service for an ID and builds a ColorAsset
 * from the answer.
 */
using Moxaris.Assets;
using Moxaris.Components.DataRepositoryFramework;
using Moxaris.Content;
using Moxaris.Models;

namespace Moxaris.Components.Avatars;

/// <summary>Skin colours by their ids.</summary>
public sealed class SkinColorService(
    FeatureManager featureManager, IAssetsService addressableAssetService, IDataRepository<SkinColorData> customSkinDataRepository,
    IAvatarDnaAssetMetadataProvider dnaAssetMetadataProvider)
    : OwnColorService<SkinColorData, SkinColorData>(
        featureManager, SharedFeatureFlags.CustomSkin, customSkinDataRepository, dnaAssetMetadataProvider, AvatarDnaAssetType.SkinColor, data => data.Id)
{
    public Task<List<string>> GetAllCustomSkinIdsAsync() => OwnIds();

    public Task<List<string>> GetAllPresetSkinIdsAsync() => PresetIds();

    public Task<SkinColorData?> CreateOrUpdateCustomSkin(SkinColorData data) => Store(data);

    /// <summary>The caller's reference.</summary>
    public Task<Ref<SkinColorData>> GetSkinColorForIdAsync(string id) => Load(id);

    public Task<bool> DeleteCustomSkinAsync(string id) => Delete(id);

    protected override Ref<SkinColorData> Make(SkinColorData record) => CreateRef.FromAny(record);

    protected override async Task<Ref<SkinColorData>> LoadBuiltIn(string id)
    {
        // Only the icon colour is taken from the preset, and the container is released on return.
        // An ID without a preset gives a default reference.
        using var container = await addressableAssetService.LoadAssetAsync<MaterialDataSkinContainer>(id);
        return container.Item is { } preset ? CreateRef.FromAny(new SkinColorData { Id = id, BaseColor = preset.IconColor }) : default;
    }
}

/// <summary>Lets avatars wear skin colours of their owner's own.</summary>
public sealed class AvatarUgcSkinColorLoader(SkinColorService skinColorService) : IAssetLoader<ColorAsset>
{
    public async Task<Ref<ColorAsset>> LoadAsync(string? assetId, string lod)
    {
        if (string.IsNullOrEmpty(assetId)) return default;
        // This reference is the loader's to dispose of, so the colour goes out in a new asset with
        // a reference of its own.
        using var color = await skinColorService.GetSkinColorForIdAsync(assetId);
        return color.Item is { } data ? CreateRef.FromAny(new ColorAsset(assetId, data.BaseColor)) : default;
    }
}
