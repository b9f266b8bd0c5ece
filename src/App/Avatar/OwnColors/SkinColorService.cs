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
    private static readonly Color DefaultSkinColor = new(0.624f, 0.467f, 0.369f);

    public Task<List<string>> GetAllCustomSkinIdsAsync() => OwnIds();

    public Task<List<string>> GetAllPresetSkinIdsAsync() => PresetIds();

    public Task<SkinColorData?> CreateOrUpdateCustomSkin(SkinColorData data) => Store(data);

    /// <summary>The caller's reference.</summary>
    public Task<Ref<SkinColorData>> GetSkinColorForIdAsync(string id) => Load(id);

    public Task<bool> DeleteCustomSkinAsync(string id) => Delete(id);

    protected override Ref<SkinColorData> Make(SkinColorData record) => CreateRef.FromAny(record);

    protected override async Task<Ref<SkinColorData>> LoadBuiltIn(string id)
    {
        var container = await addressableAssetService.LoadAssetAsync<MaterialDataSkinContainer>(id);
        using (container)
        {
            if (container.Item is { } preset) return CreateRef.FromAny(new SkinColorData { Id = id, BaseColor = preset.IconColor });
        }
        // It is only out of reach. Another colour under its id would stay on the skin.
        if (IsBuiltIn(id)) return default;
        CrashReporter.LogError($"SkinColorService's LoadPresetSkinColor for id {id} can't be retrieved, returning default color. ");
        return CreateRef.FromAny(new SkinColorData { Id = id, BaseColor = DefaultSkinColor, IsStandIn = true });
    }
}

/// <summary>Lets avatars wear skin colours of their owner's own.</summary>
public sealed class AvatarUgcSkinColorLoader(SkinColorService skinColorService) : IAssetLoader<ColorAsset>
{
    public async Task<Ref<ColorAsset>> LoadAsync(string? assetId, string lod)
    {
        if (string.IsNullOrEmpty(assetId)) return default;
        using var color = await skinColorService.GetSkinColorForIdAsync(assetId);
        return color.Item is { } data ? CreateRef.FromAny(new ColorAsset(assetId, data.BaseColor) { IsStandIn = data.IsStandIn }) : default;
    }
}
