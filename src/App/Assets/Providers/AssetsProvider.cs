using Moxaris.Engine.Assets;

namespace Moxaris.Assets;

/// <summary>What all families do once it is known what belongs to them.</summary>
public abstract class AssetsProvider<T>(IAssetsService assetsService) : IAssetsProvider<T> where T : class
{
    public bool IsCached => Cache.IsAlive;

    protected IAssetsService AssetsService => assetsService;

    /// <summary>Keeps the whole family in memory. Nothing else uses it.</summary>
    private Ref<IList<T>> Cache { get; set; }

    public virtual async Task<Ref<T>> LoadAssetAsync(object key) =>
        await LoadResourceLocationAsync(key) is { } location ? await assetsService.LoadAssetAsync<T>(location) : default;

    public virtual async Task<IResourceLocation?> LoadResourceLocationAsync(object key)
    {
        if ((await GetFamilyAsync()).ByKey.TryGetValue(key.ToString()!, out var location)) return location;
        CrashReporter.LogWarning($"Could not find the resource location for key {key} in {this}");
        return null;
    }

    public async Task<IReadOnlyList<IResourceLocation>> LoadAllResourceLocationsAsync() => (await GetFamilyAsync()).Locations;

    public virtual async Task<Ref<IList<T>>> LoadAllAssetsAsync(Action<T>? callback = null) =>
        await assetsService.LoadAssetsAsync((await GetFamilyAsync()).Locations, callback);

    public async Task<IReadOnlyList<Ref<T>>> LoadAllUnpackedAssetsAsync(Action<T>? callback = null) =>
        await assetsService.LoadUnpackedAssetsAsync((await GetFamilyAsync()).Locations, callback);

    public virtual async Task CacheAllAssetsAsync()
    {
        var loaded = await LoadAllAssetsAsync();
        // Only now, so that nothing is unloaded in between.
        Cache.Dispose();
        Cache = loaded;
    }

    public virtual Task ReleaseCacheAsync()
    {
        Cache.Dispose();
        return Task.CompletedTask;
    }

    protected abstract Task<FamilyMembers> GetFamilyAsync();
}

/// <summary>The members of a family. Of several with one key, the last is found by it.</summary>
public sealed class FamilyMembers
{
    public FamilyMembers(IReadOnlyList<IResourceLocation> locations)
    {
        Locations = locations;
        foreach (var location in locations) ByKey[location.PrimaryKey] = location;
    }

    public IReadOnlyList<IResourceLocation> Locations { get; }

    public Dictionary<string, IResourceLocation> ByKey { get; } = [];
}
