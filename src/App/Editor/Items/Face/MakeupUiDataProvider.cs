/*
 * Lists make-up designs by category and loads the template of the one that is asked for. ListAsync
 * fetches the records, IdOf and CategoryOf say under which id and group each belongs, and
 * LoadAsync makes the item, which then holds the template until it is disposed.
 */
using Moxaris.Assets;
using Moxaris.Content;
using Moxaris.MakeupPresets;
using Moxaris.MetadataProviders.Base;
using Moxaris.Models;
using Moxaris.UiDataProviders.Base;

namespace Moxaris.UiDataProviders.Makeup;

/// <summary>Make-up, of which all but stickers has colours to change.</summary>
public sealed class MakeupUiData(string displayName, string assetId, bool isNftAsset, bool isEditable, Ref<MakeupTemplate> template)
    : LoadedUiData<MakeupTemplate>(displayName, assetId, isNftAsset, isEditable, template)
{
    public Texture? Thumbnail => Asset?.Icon;
}

/// <summary>By the names of <see cref="MakeupPresetCategory"/>.</summary>
public sealed class MakeupUiDataProvider(IAssetsService assets, IAvatarMakeupAssetMetadataProvider makeup)
    : RecordUiDataProvider<AvatarMakeupAssetMetadata, MakeupUiData>
{
    protected override Task<List<AvatarMakeupAssetMetadata>> ListAsync() => makeup.GetMakeupAssetsForTypeAsync(AvatarMakeupAssetType.Makeup);

    /// <summary>
    /// The whole address is the id, not a shortened one as with faces.
    /// </summary>
    protected override string? IdOf(AvatarMakeupAssetMetadata design) => design.AssetAddress;

    protected override string CategoryOf(AvatarMakeupAssetMetadata design) => design.Subcategory.ToString();

    /// <summary>
    /// The id can be loaded directly because it is the record's address. A design without a display
    /// name gets an empty one.
    /// </summary>
    protected override async Task<MakeupUiData?> LoadAsync(string id, AvatarMakeupAssetMetadata design) =>
        new(design.DisplayName ?? "", id, isNftAsset: false, isEditable: design.Subcategory != MakeupPresetCategory.Stickers,
            await assets.LoadAssetAsync<MakeupTemplate>(id));
}
