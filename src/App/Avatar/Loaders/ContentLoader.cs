using Moxaris.Assets;
using Moxaris.Engine.Assets;
using Moxaris.Models;

namespace Moxaris.Components.Avatars;

/// <summary>Loads one thing from the catalogues and makes the record of it that avatars use. All levels of detail are one and the same.</summary>
/// <param name="keepsContent">The record points into the content, which stays loaded as long as the record.</param>
/// <param name="makeRecord">Null when the content lacks something.</param>
public abstract class ContentLoader<TContent, TAsset>(IAssetsService assetsService, bool keepsContent, Func<string, TContent, TAsset?> makeRecord)
    : IAssetLoader<TAsset> where TContent : class where TAsset : class
{
    public async Task<Ref<TAsset>> LoadAsync(string? assetId, string lod)
    {
        if (string.IsNullOrEmpty(assetId)) return default;
        var content = await assetsService.LoadAssetAsync<TContent>(assetId);
        if (content.Item is IHasLatePictures worn) await worn.DecodeAsync();
        var record = content.Item is { } item ? makeRecord(assetId, item) : null;
        if (record != null && keepsContent) return CreateRef.FromDependentResource(record, content);
        content.Dispose();
        return record != null ? CreateRef.FromAny(record) : default;
    }
}

/// <summary>Colours of hair, eyes and brows.</summary>
public sealed class MaterialLoader(IAssetsService assetsService)
    : ContentLoader<MaterialDataContainer, MaterialAsset>(assetsService, true, (id, data) => new(id, AssetLod.Mid, data.TargetMaterial)),
        ISlottedAssetLoader<MaterialAsset>
{
    public Task<Ref<MaterialAsset>> LoadAsync(string? assetId, string? slotId, string lod) => LoadAsync(assetId, lod);
}

public sealed class SkinColorLoader(IAssetsService assetsService)
    : ContentLoader<MaterialDataSkinContainer, ColorAsset>(assetsService, false, (id, data) => data.TargetMaterial.IsAlive() ? new(id, data.IconColor) : null);

public sealed class MakeupLoader(IAssetsService assetsService)
    : ContentLoader<MakeupTemplate, Texture2DAsset>(assetsService, true, (id, template) => new(id, AssetLod.Mid, template.Map));

public sealed class TattooLoader(IAssetsService assetsService)
    : ContentLoader<TattooTemplate, Texture2DAsset>(assetsService, true, (id, template) => new(id, AssetLod.Mid, template.Map));

public sealed class MakeupColorLoader(IAssetsService assetsService)
    : ContentLoader<MaterialDataMakeupColor, MakeupColorAsset>(assetsService, false, (id, data) => new(id, data.IconColor, data.IconColor2, data.IconColor3));
