/*
 * Lists the tattoo templates and loads the one that is asked for. The records give id and
 * category, and the item made from a record keeps its template until it is disposed.
 */
using Moxaris.Assets;
using Moxaris.Content;
using Moxaris.MetadataProviders.Base;
using Moxaris.Models;
using Moxaris.UiDataProviders.Base;

namespace Moxaris.UiDataProviders.Tattoos;

public sealed class TattooUiData(string displayName, string assetId, bool isNftAsset, bool isEditable, Ref<TattooTemplate> template)
    : LoadedUiData<TattooTemplate>(displayName, assetId, isNftAsset, isEditable, template)
{
    /// <summary>
    /// The icon is part of the template, so it is gone once the item has released that.
    /// </summary>
    public Texture? Thumbnail => Asset?.Icon;
}

/// <summary>They have one category so far, "None".</summary>
public sealed class TattooUiDataProvider(IAssetsService assets, IAvatarTattooAssetMetadataProvider tattoos)
    : RecordUiDataProvider<AvatarTattooAssetMetadata, TattooUiData>
{
    protected override Task<List<AvatarTattooAssetMetadata>> ListAsync() => tattoos.GetTattooAssetsForTypeAsync(AvatarTattooAssetType.TattooTemplate);

    protected override string? IdOf(AvatarTattooAssetMetadata tattoo) => tattoo.AssetAddress;

    /// <summary>
    /// The name is taken from the record, so a tattoo with another subcategory needs no change
    /// here.
    /// </summary>
    protected override string CategoryOf(AvatarTattooAssetMetadata tattoo) => tattoo.Subcategory.ToString();

    protected override async Task<TattooUiData?> LoadAsync(string id, AvatarTattooAssetMetadata tattoo) =>
        new(tattoo.DisplayName ?? "", id, isNftAsset: false, isEditable: false, await assets.LoadAssetAsync<TattooTemplate>(id));
}
