using Moxaris.Engine.Resources;

namespace Moxaris.Assets;

/// <summary>Gives out built-in resources by path. One that somebody still holds is shared; the last reference unloads it.</summary>
public static class ResourcesUtility
{
    private static readonly HandleCache<(string Path, Type Type)> HandleCache = new();

    /// <summary>An empty reference when there is no such asset.</summary>
    public static Ref<T> LoadAsset<T>(string path) where T : class
    {
        var cacheKey = (path, typeof(T));
        if (HandleCache.TryGetNewReference(cacheKey, out var known) && known.TryCast<T>(out var typed)) return typed;
        try
        {
            var asset = BuiltInResources.Load(path, typeof(T));
            if (asset.IsAlive())
            {
                // It may be in use under another type, or another spelling of its path.
                if (!ReferencedResourcesTracker.TryGetNewReference(asset, out var owner)) owner = CreateRef.FromEngineResource(asset);
                var reference = CreateRef.FromDependentResource((T)(object)asset, owner);
                HandleCache.CacheHandle(cacheKey, reference);
                return reference;
            }
            CrashReporter.LogError($"[{nameof(ResourcesUtility)}] couldn't load {typeof(T).Name} resource from: {path}");
        }
        catch (Exception exception)
        {
            CrashReporter.LogError($"[{nameof(ResourcesUtility)}] couldn't load {typeof(T).Name} resource from: {path}\n{exception}");
        }
        return default;
    }

    /// <inheritdoc cref="LoadAsset"/>
    public static Task<Ref<T>> LoadAssetAsync<T>(string path) where T : class => Task.FromResult(LoadAsset<T>(path));
}
