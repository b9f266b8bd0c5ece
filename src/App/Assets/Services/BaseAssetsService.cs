/*
 * Builds the loading of many assets from the single load and the location lookup that subclasses
 * supply. The overloads that take keys first look up the locations for type T, then pass them to
 * the overload for locations. LoadAssetsAsync gathers everything under one reference, while
 * LoadUnpackedAssetsAsync leaves the caller one reference per location to dispose.
 */
using Moxaris.Engine.Assets;

namespace Moxaris.Assets;

/// <summary>Loads many assets by loading one at a time, all at once.</summary>
public abstract class BaseAssetsService : IAssetsService
{
    public abstract Task<Ref<T>> LoadAssetAsync<T>(object key) where T : class;

    public abstract Task<Ref<T>> LoadAssetAsync<T>(IResourceLocation location) where T : class;

    public abstract Task<IReadOnlyList<IResourceLocation>> LoadResourceLocationsAsync(object key, Type? resourceType = null);

    public abstract Task<IReadOnlyList<IResourceLocation>> LoadResourceLocationsAsync(
        IEnumerable<object> keys, MergingMode mergingMode, Type? resourceType = null);

    /// <summary>What fails is missing in the list. The assets stand in the order in which they came.</summary>
    public virtual async Task<Ref<IList<T>>> LoadAssetsAsync<T>(
        IReadOnlyList<IResourceLocation> locations, Action<T>? callback = null, bool releaseDependenciesOnFailure = true) where T : class
    {
        var assets = new List<T>(locations.Count);
        var references = new List<Ref<T>>(locations.Count);
        // Assets are added after their own await: if B of A, B, C arrives first and C fails, the
        // list is B, A. Nothing locks the two lists, so the continuations must not run at the same
        // time.
        await Task.WhenAll(locations.Select(async location =>
        {
            var reference = await LoadAssetAsync<T>(location);
            if (reference.Item is not { } asset) return;
            assets.Add(asset);
            references.Add(reference);
            callback?.Invoke(asset);
        }));
        // The new reference takes over the collected ones and disposes them with itself. It is
        // alive even when nothing could be loaded; its list is then empty.
        return CreateRef.FromDependentResource<IList<T>, T>(assets.AsReadOnly(), references);
    }

    public virtual async Task<Ref<IList<T>>> LoadAssetsAsync<T>(
        IEnumerable<object> keys, MergingMode mergingMode, Action<T>? callback = null, bool releaseDependenciesOnFailure = true) where T : class =>
        await LoadAssetsAsync(await LoadResourceLocationsAsync(keys, mergingMode, typeof(T)), callback, releaseDependenciesOnFailure);

    /// <summary>All that has the key as its address or label.</summary>
    public virtual async Task<Ref<IList<T>>> LoadAssetsAsync<T>(object key, Action<T>? callback, bool releaseDependenciesOnFailure) where T : class =>
        await LoadAssetsAsync(await LoadResourceLocationsAsync<T>(key), callback, releaseDependenciesOnFailure);

    public Task<IReadOnlyList<IResourceLocation>> LoadResourceLocationsAsync<T>(object key) where T : class => LoadResourceLocationsAsync(key, typeof(T));

    /// <summary>
    /// Task.WhenAll returns results in the order of its tasks, so result 2 belongs to location 2
    /// whichever load ends first. The callback still runs in the order of arrival.
    /// </summary>
    public async Task<IReadOnlyList<Ref<T>>> LoadUnpackedAssetsAsync<T>(
        IReadOnlyList<IResourceLocation> locations, Action<T>? callback = null) where T : class => await Task.WhenAll(locations.Select(async location =>
    {
        var reference = await LoadAssetAsync<T>(location);
        if (reference.Item is { } asset) callback?.Invoke(asset);
        return reference;
    }));

    /// <summary>
    /// The results follow the locations that the lookup returns, so their number may differ from
    /// that of the keys.
    /// </summary>
    public async Task<IReadOnlyList<Ref<T>>> LoadUnpackedAssetsAsync<T>(
        IEnumerable<object> keys, MergingMode mergingMode, Action<T>? callback = null) where T : class =>
        await LoadUnpackedAssetsAsync(await LoadResourceLocationsAsync(keys, mergingMode, typeof(T)), callback);
}
