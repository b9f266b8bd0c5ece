/*
 * Turns the metadata of a wearable into the wearable itself. The grouped loader picks a loader by
 * the metadata's type; that one makes a key of metadata and level of detail and goes through the
 * inherited cache. What has to be loaded comes from LoadOutfitAssetAsync, which each kind of
 * loader supplies, and is wrapped into a reference that owns the asset. Failures end as an empty
 * reference and a log entry, so callers check the item instead of catching exceptions.
 */
using Moxaris.Assets;

namespace Moxaris.Components.Avatars;

/// <summary>What is loaded once. A design that was changed is another thing than before.</summary>
public readonly record struct OutfitAssetKey(OutfitAssetMetadata Metadata, string Lod)
{
    /// <summary>
    /// The index key of a design contains a hash of its content. After an edit the id is the same
    /// but this key differs, so the old asset isn't taken for the new one.
    /// </summary>
    public bool Equals(OutfitAssetKey other) => Metadata == other.Metadata && Metadata.AssetIndexKey == other.Metadata.AssetIndexKey && Lod == other.Lod;

    /// <summary>
    /// Must use the same values as Equals, so that equal keys have equal hashes.
    /// </summary>
    public override int GetHashCode() => HashCode.Combine(Metadata, Metadata.AssetIndexKey, Lod);
}

/// <summary>Loads each wearable once for all who wear it. A failure is logged and gives a dead reference.</summary>
public abstract class OutfitAssetLoaderBase : CachedAssetRefLoader<OutfitAssetKey, OutfitAsset>, IOutfitAssetLoader
{
    public abstract IReadOnlyList<string> SupportedTypes { get; }

    public virtual Task<Ref<OutfitAsset>> LoadAsync(OutfitAssetMetadata metadata, string lod) => CachedLoadAssetAsync(new(metadata, lod));

    public bool IsOutfitAssetTypeSupported(string? type) => type != null && SupportedTypes.Contains(type);

    protected override bool ValidateKey(OutfitAssetKey key) => key.Metadata.IsValid;

    protected sealed override async Task<Ref<OutfitAsset>> LoadAssetAsync(OutfitAssetKey key)
    {
        // Stays empty when the loader gave nothing or a disposed asset without throwing, so the
        // log tells that from an exception.
        var reason = "";
        try
        {
            // The reference owns the asset from here on, and disposes it when it is released.
            if (await LoadOutfitAssetAsync(key.Metadata, key.Lod) is { IsDisposed: false } asset) return CreateRef.FromDisposable(asset);
        }
        catch (Exception exception)
        {
            reason = "\n" + exception;
        }
        CrashReporter.LogError(
            $"[{nameof(OutfitAssetLoaderBase)}] failed to load the {key.Metadata.Type} outfit asset metadata with ID: {key.Metadata.Id}{reason}");
        return default;
    }

    protected abstract Task<OutfitAsset?> LoadOutfitAssetAsync(OutfitAssetMetadata metadata, string lod);
}

/// <summary>Wearables of the catalogue. All levels of detail are one and the same.</summary>
public sealed class StaticOutfitAssetLoader(IAssetLoader<StaticWearableAsset> staticWearableLoader) : OutfitAssetLoaderBase
{
    public override IReadOnlyList<string> SupportedTypes { get; } = [OutfitAssetType.Static];

    /// <summary>
    /// The level is replaced before the key is made. Requests for different levels so get one key
    /// and share one asset, where they would otherwise load it once for each level.
    /// </summary>
    public override Task<Ref<OutfitAsset>> LoadAsync(OutfitAssetMetadata metadata, string lod) => base.LoadAsync(metadata, AssetLod.Mid);

    protected override async Task<OutfitAsset?> LoadOutfitAssetAsync(OutfitAssetMetadata metadata, string lod)
    {
        // The reference is handed to the asset, whose recipe, slots and overlays come from the
        // wearable that it holds.
        var reference = await staticWearableLoader.LoadAsync(metadata.Id, lod);
        return reference.Item is { } wearable
            ? new(lod, metadata, wearable.Recipe, wearable.Slots, wearable.Overlays, wearable.ComponentCreators, reference)
            {
                BonusComponents = wearable.BonusComponents,
            }
            : null;
    }
}

/// <summary>Asks the loader of the wearable's type; of several for one type, the last one.</summary>
public sealed class GroupedOutfitAssetLoader : IOutfitAssetLoader
{
    private readonly OrderedDictionary<string, IOutfitAssetLoader> loadersByType = [];

    public GroupedOutfitAssetLoader(params IEnumerable<IOutfitAssetLoader?> loaders)
    {
        // Loaders that are null are passed over. With a first loader for types a and b and a
        // second for a, a goes to the second and b to the first, and SupportedTypes is still a, b.
        foreach (var loader in loaders)
            foreach (var type in loader?.SupportedTypes ?? []) loadersByType[type] = loader!;
        SupportedTypes = [.. loadersByType.Keys];
    }

    public IReadOnlyList<string> SupportedTypes { get; }

    public Task<Ref<OutfitAsset>> LoadAsync(OutfitAssetMetadata metadata, string lod)
    {
        // Metadata that isn't valid gives an empty reference without a log entry; only a valid one
        // of unknown type is logged below.
        if (!metadata.IsValid) return Task.FromResult<Ref<OutfitAsset>>(default);
        // A dictionary throws on a null key, so a missing type is looked up as an empty text.
        if (loadersByType.TryGetValue(metadata.Type ?? "", out var loader)) return loader.LoadAsync(metadata, lod);
        CrashReporter.LogError("[GroupedOutfitAssetLoader] no outfit asset loader was found for outfit asset type: " + metadata.Type);
        return Task.FromResult<Ref<OutfitAsset>>(default);
    }

    public bool IsOutfitAssetTypeSupported(string? type) => type != null && loadersByType.ContainsKey(type);
}
