namespace Moxaris.Assets;

/// <summary>Loads one asset for each key. All who ask while it loads or while somebody holds it share it.</summary>
public abstract class CachedAssetRefLoader<TKey, TResource> where TKey : notnull
{
    private readonly Dictionary<TKey, Completion<Ref<TResource>>> loadingOperations = [];
    private readonly HandleCache<TKey, TResource> cache = new();

    /// <summary>The caller owns the reference. It is empty when the key is invalid or the load failed.</summary>
    public async Task<Ref<TResource>> CachedLoadAssetAsync(TKey key)
    {
        if (!ValidateKey(key)) return default;
        if (loadingOperations.TryGetValue(key, out var running)) return (await running).New();
        if (cache.TryGetNewReference(key, out var known)) return known;
        var loading = loadingOperations[key] = new();
        Ref<TResource> reference = default;
        try
        {
            reference = await LoadAssetAsync(key);
        }
        catch (Exception exception)
        {
            CrashReporter.LogError($"[CachedAssetRefLoader] something went wrong while loading the asset with key {key}\n{exception}");
        }
        cache.CacheHandle(key, reference);
        loadingOperations.Remove(key);
        // The others take their references inside this call, before the one who gets this reference can dispose it.
        loading.TrySetResult(reference);
        return reference;
    }

    protected abstract bool ValidateKey(TKey key);

    protected abstract Task<Ref<TResource>> LoadAssetAsync(TKey key);
}
