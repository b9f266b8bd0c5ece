namespace Moxaris.Components.Avatars;

/// <summary>Loads wearables of some types. The caller owns the reference, which is dead when there was nothing to load.</summary>
public interface IOutfitAssetLoader
{
    /// <inheritdoc cref="OutfitAssetMetadata.Type"/>
    IReadOnlyList<string> SupportedTypes { get; }

    Task<Ref<OutfitAsset>> LoadAsync(OutfitAssetMetadata metadata, string lod);

    bool IsOutfitAssetTypeSupported(string? type);
}

/// <summary>Finds out what a wearable is before it is loaded.</summary>
public interface IOutfitAssetMetadataService
{
    /// <summary>Not valid when nobody knows the id.</summary>
    Task<OutfitAssetMetadata> FetchAsync(string? assetId);

    /// <summary>Adds what is known of them, in the order of the ids.</summary>
    Task FetchAsync(IEnumerable<string?> assetIds, ICollection<OutfitAssetMetadata> assets);

    /// <summary>Tells what is gone for good from what only can't be had now. Throws when there is no answer.</summary>
    Task<bool> ExistsAsync(string assetId);
}

internal static class OutfitLoading
{
    public static async Task<Ref<OutfitAsset>> LoadAsync(this IOutfitAssetLoader loader, IOutfitAssetMetadataService metadataService, string assetId) =>
        await loader.LoadAsync(await metadataService.FetchAsync(assetId), AssetLod.Mid);
}
