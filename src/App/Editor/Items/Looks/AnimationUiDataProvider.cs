/*
 * Lists the animation collections and makes an item with a thumbnail for each one asked for. The
 * metadata provider keeps the collections in MetadataById, which ListAsync has filled when it is
 * still null. A collection's name is both the item's id and its display name.
 */
using Moxaris.Assets;
using Moxaris.CMS.Service.Animation;
using Moxaris.Components.Animations.Model;
using Moxaris.MetadataProviders.Base;
using Moxaris.UiDataProviders.Base;

namespace Moxaris.UiDataProviders.Animations;

/// <summary>A way to stand or move.</summary>
public sealed class AnimationUiData(string displayName, string assetId, bool isNftAsset, bool isEditable, Ref<Sprite> thumbnail)
    : SpriteUiData(displayName, assetId, isNftAsset, isEditable, thumbnail);

/// <summary>By the names of the collections.</summary>
public sealed class AnimationUiDataProviderFromAssetService(IAssetsService assets, IAnimationCollectionMetadataProvider collections)
    : RecordUiDataProvider<AnimationCollectionMetadata, AnimationUiData>
{
    protected override string[] FixedCategories => [All];

    protected override async Task<List<AnimationCollectionMetadata>> ListAsync()
    {
        // What was fetched before is used again, also by later listings. The next line reads the
        // property afresh and relies on this call having filled it.
        if (collections.MetadataById == null) await collections.GetAllAvailableAnimationAssetsMetadataAsync();
        return [.. collections.MetadataById!.Values];
    }

    protected override string? IdOf(AnimationCollectionMetadata collection) => collection.Collection;

    /// <summary>
    /// ThumbnailAssetID only tells whether there is a picture, and ThumbnailFullName is what gets
    /// loaded. Without the former, the item gets an empty reference and still counts as complete.
    /// </summary>
    protected override async Task<AnimationUiData?> LoadAsync(string id, AnimationCollectionMetadata collection) => new(
        id, id, isNftAsset: false, isEditable: false,
        collection.ThumbnailAssetID is { Length: > 0 } ? await assets.LoadItemAsync<Sprite>(collection.ThumbnailFullName ?? "") : default);
}
