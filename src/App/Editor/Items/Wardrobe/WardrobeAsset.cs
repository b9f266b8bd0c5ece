using Moxaris.Assets;
using Moxaris.Models;
using Moxaris.Services.Model;
using Moxaris.UiDataProviders;

namespace Moxaris.WardrobeAssets;

/// <summary>Something to wear that the customisation wheel offers.</summary>
public abstract class WardrobeAsset(bool isNft)
{
    public bool IsNft => isNft;

    /// <summary>By which the wardrobe knows it.</summary>
    public abstract string? AssetName { get; }

    public abstract WardrobeSubcategory Category { get; }

    /// <summary>The reference is the caller's. An empty one when there is no picture.</summary>
    public abstract Task<Ref<Sprite>> LoadThumbnailAsync();
}

/// <summary>A ready-made piece.</summary>
public sealed class WardrobeAssetFromPresetAssetMetadata(AvatarPresetWearableMetadata metadata, bool isNft) : WardrobeAsset(isNft)
{
    public override string? AssetName => metadata.AssetAddress;

    public override WardrobeSubcategory Category => metadata.Subcategory;

    public override async Task<Ref<Sprite>> LoadThumbnailAsync()
    {
        try
        {
            return await ServiceManager.Need<IAssetsService>(this).LoadThumbnailAsync(AssetName ?? "");
        }
        catch (ThumbnailLoadException exception)
        {
            CrashReporter.LogHandledException(exception);
            return default;
        }
    }
}

/// <summary>A piece that somebody designed, and that the user has.</summary>
public sealed class WardrobeAssetFromUgcWearable(Wearable wearable, bool isNft) : WardrobeAsset(isNft)
{
    public Wearable Wearable => wearable;

    /// <summary>Others' designs can be worn, but not changed.</summary>
    public bool IsEditable { get; init; }

    public override string? AssetName => wearable.WearableId;

    public override WardrobeSubcategory Category { get; } = WardrobeSubcategoryExtensions.FromString(wearable.Category);

    public override Task<Ref<Sprite>> LoadThumbnailAsync() => ServiceManager.Need<ImageLoader>(this).LoadOwnPictureAsync(wearable.IconUrl);
}
