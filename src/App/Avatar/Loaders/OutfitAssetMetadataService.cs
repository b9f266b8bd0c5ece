namespace Moxaris.Components.Avatars;

/// <summary>Finds out what the wearables of a species are. What it found it remembers; callers that come meanwhile join.</summary>
public sealed class OutfitAssetMetadataService(string species, IAssetLoader<StaticWearableAsset> staticWearableLoader) : IOutfitAssetMetadataService
{
    private readonly Dictionary<string, Task<OutfitAssetMetadata>> cachedMetadata = [];

    public async Task<OutfitAssetMetadata> FetchAsync(string? assetId)
    {
        if (string.IsNullOrEmpty(assetId)) return default;
        if (!cachedMetadata.TryGetValue(assetId, out var fetching)) cachedMetadata[assetId] = fetching = FetchStaticMetadataAsync(assetId);
        var metadata = await fetching;
        if (metadata.IsValid || !cachedMetadata.TryGetValue(assetId, out var known) || known != fetching) return metadata;
        cachedMetadata.Remove(assetId);
        CrashReporter.LogError("[OutfitAssetMetadataService] failed to fetch outfit asset metadata with ID: " + assetId);
        return metadata;
    }

    public async Task FetchAsync(IEnumerable<string?> assetIds, ICollection<OutfitAssetMetadata> assets)
    {
        foreach (var metadata in await Task.WhenAll(assetIds.Select(FetchAsync).ToArray()))
            if (metadata.IsValid) assets.Add(metadata);
    }

    private async Task<OutfitAssetMetadata> FetchStaticMetadataAsync(string assetId)
    {
        Ref<StaticWearableAsset> reference;
        try
        {
            reference = await staticWearableLoader.LoadAsync(assetId, AssetLod.Mid);
        }
        catch (Exception exception)
        {
            CrashReporter.LogHandledException(exception);
            return default;
        }
        if (reference.Item is not { } wearable) return default;
        ReleaseSoon(reference).Forget();
        return new(assetId, null)
        {
            Id = assetId,
            Slot = wearable.Slot,
            Subcategory = wearable.Subcategory,
            Species = species,
            Type = StaticWearableAsset.OutfitAssetType,
            CollisionData = wearable.CollisionData,
        };
    }

    // Who asks what a wearable is loads it right after, and finds it still there.
    private static async Task ReleaseSoon(Ref<StaticWearableAsset> reference)
    {
        await Waits.NextFrame();
        reference.Dispose();
    }
}
