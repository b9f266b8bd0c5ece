/*
 * Lists the library's pictures of the type that is set and loads a thumbnail for each one asked
 * for. The type is state that ListAsync reads, so it has to be set before the listing it is meant
 * for. An item is made only when its thumbnail is there.
 */
using Moxaris.Assets;
using Moxaris.Content;
using Moxaris.MetadataProviders.Base;
using Moxaris.Models;
using Moxaris.UiDataProviders.Base;

namespace Moxaris.UiDataProviders.ImageLibrary;

/// <summary>A picture to put on clothes.</summary>
public sealed class ImageLibraryUiData(string displayName, string assetId, bool isNftAsset, bool isEditable, Ref<Sprite> thumbnail)
    : SpriteUiData(displayName, assetId, isNftAsset, isEditable, thumbnail);

/// <summary>The library's pictures of one type.</summary>
public sealed class ImageLibraryUiDataProvider(IAssetsService assets, IAvatarImageLibraryAssetMetadataProvider pictures)
    : RecordUiDataProvider<AvatarImageLibraryAssetMetadata, ImageLibraryUiData>
{
    /// <summary>
    /// Setting it starts no listing by itself.
    /// </summary>
    private ImageLibraryAssetType type = ImageLibraryAssetType.decal;

    protected override string[] FixedCategories => [All];

    /// <summary>From the next reload on.</summary>
    public void SetImageLibraryAssetType(ImageLibraryAssetType type) => this.type = type;

    protected override Task<List<AvatarImageLibraryAssetMetadata>> ListAsync() => pictures.GetImageLibraryAssetsForAssetType(type);

    protected override string? IdOf(AvatarImageLibraryAssetMetadata picture) => picture.AssetAddress;

    protected override async Task<ImageLibraryUiData?> LoadAsync(string id, AvatarImageLibraryAssetMetadata picture)
    {
        // For the id "leaf" this loads "leaf_thumbnail". The full picture isn't loaded here.
        var thumbnail = await assets.LoadAssetAsync<Sprite>(id + "_thumbnail");
        // The check belongs here because a SpriteUiData calls itself complete even without a
        // sprite. An item made from an empty reference would look like a good one.
        if (thumbnail.IsAlive) return new("", id, isNftAsset: false, isEditable: true, thumbnail);
        CrashReporter.LogError($"sprite.Item with {id} is null");
        return null;
    }
}
