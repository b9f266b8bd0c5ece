using Moxaris.Engine.Assets;

namespace Moxaris.Assets;

/// <summary>
/// Keeps assets of the catalogues loaded, so that asking for one again costs nothing. When there are too many, the one
/// that was cached first goes.
/// </summary>
public sealed class LoadedAssetCache
{
    private readonly Queue<CachedAsset> cache = new();
    private readonly HashSet<IResourceLocation> cachedLocations = [];
    private int maxCount;

    /// <param name="maxCount">0 or less: as many as are asked for.</param>
    public LoadedAssetCache(int maxCount) => this.maxCount = maxCount;

    public delegate IResourceLocation? ResourceLocationFetcher();

    public delegate Task<IResourceLocation?> ResourceLocationFetcherAsync();

    public int Count => cache.Count;

    public int MaxCount
    {
        get => maxCount;
        set
        {
            maxCount = value;
            Trim();
        }
    }

    /// <summary>Never fails; what went wrong is reported.</summary>
    public async Task CacheAsset<T>(IResourceLocation? location) where T : class
    {
        if (location == null)
        {
            CrashReporter.LogError("Tried to cache with a null resource location");
            return;
        }
        if (cachedLocations.Contains(location)) return;
        var operation = AssetLoader.Load<T>(location);
        await operation;
        if (operation.Exception is { } failure)
        {
            operation.Release();
            CrashReporter.Log($"Caching failed for asset location: {location}", LogSeverity.Log);
            CrashReporter.LogHandledException(failure);
            return;
        }
        if (!cachedLocations.Add(location))
        {
            // It was asked for twice at once.
            operation.Release();
            return;
        }
        cache.Enqueue(new(location, operation.Release));
        Trim();
    }

    /// <inheritdoc cref="CacheAsset{T}(IResourceLocation?)"/>
    public async Task CacheAsset<T>(object? key) where T : class
    {
        if (key == null)
        {
            CrashReporter.LogError("Tried to cache with a null key");
            return;
        }
        if (key is not IResourceLocation location)
        {
            var found = AssetCatalogs.Find(key, typeof(T));
            if (found.Count == 0)
            {
                CrashReporter.LogError($"No resource location found for key: {key}");
                return;
            }
            if (found.Count > 1) CrashReporter.LogWarning($"Multiple resource locations found for {key}, first one will be used...");
            location = found[0];
        }
        await CacheAsset<T>(location);
    }

    /// <inheritdoc cref="CacheAsset{T}(IResourceLocation?)"/>
    public async Task CacheAsset<T>(ResourceLocationFetcherAsync fetcher) where T : class => await CacheAsset<T>(await fetcher());

    /// <summary>Begins to load, and doesn't wait for it.</summary>
    public void CacheAsset<T>(ResourceLocationFetcher fetcher) where T : class => CacheAsset<T>(fetcher()).Forget();

    public void ReleaseCache()
    {
        foreach (var asset in cache) asset.Release();
        cache.Clear();
        cachedLocations.Clear();
    }

    private void Trim()
    {
        while (maxCount > 0 && cache.Count > maxCount)
        {
            var oldest = cache.Dequeue();
            cachedLocations.Remove(oldest.Location);
            oldest.Release();
        }
    }

    private sealed record CachedAsset(IResourceLocation Location, Action Release);
}
