using Moxaris.Engine.Assets;

namespace Moxaris.Assets;

/// <summary>
/// Loads assets by key: an address or a label. Whoever gets a reference disposes it. What can't be loaded is logged and
/// gives an empty reference; nothing here throws for it.
/// </summary>
public interface IAssetsService
{
    Task<Ref<T>> LoadAssetAsync<T>(object key) where T : class;

    Task<Ref<T>> LoadAssetAsync<T>(IResourceLocation location) where T : class;

    /// <summary>Says where the assets of the key are, without loading them. An unknown key gives an empty list.</summary>
    /// <param name="resourceType">Only assets of that type.</param>
    Task<IReadOnlyList<IResourceLocation>> LoadResourceLocationsAsync(object key, Type? resourceType = null);

    /// <inheritdoc cref="LoadResourceLocationsAsync(object, Type?)"/>
    Task<IReadOnlyList<IResourceLocation>> LoadResourceLocationsAsync(IEnumerable<object> keys, MergingMode mergingMode, Type? resourceType = null);

    /// <inheritdoc cref="LoadResourceLocationsAsync(object, Type?)"/>
    Task<IReadOnlyList<IResourceLocation>> LoadResourceLocationsAsync<T>(IEnumerable<object> keys, MergingMode mergingMode) where T : class =>
        LoadResourceLocationsAsync(keys, mergingMode, typeof(T));

    /// <summary>One reference to all of them.</summary>
    /// <param name="callback">Gets each asset as soon as it is loaded.</param>
    /// <param name="releaseDependenciesOnFailure">Whether one failure may cost the others, too.</param>
    Task<Ref<IList<T>>> LoadAssetsAsync<T>(
        IReadOnlyList<IResourceLocation> locations, Action<T>? callback = null, bool releaseDependenciesOnFailure = true) where T : class;

    /// <inheritdoc cref="LoadAssetsAsync{T}(IReadOnlyList{IResourceLocation}, Action{T}?, bool)"/>
    Task<Ref<IList<T>>> LoadAssetsAsync<T>(
        IEnumerable<object> keys, MergingMode mergingMode, Action<T>? callback = null, bool releaseDependenciesOnFailure = true) where T : class;

    /// <summary>A reference for each location, in their order; an empty one for what can't be loaded.</summary>
    Task<IReadOnlyList<Ref<T>>> LoadUnpackedAssetsAsync<T>(IReadOnlyList<IResourceLocation> locations, Action<T>? callback = null) where T : class;

    /// <inheritdoc cref="LoadUnpackedAssetsAsync{T}(IReadOnlyList{IResourceLocation}, Action{T}?)"/>
    Task<IReadOnlyList<Ref<T>>> LoadUnpackedAssetsAsync<T>(IEnumerable<object> keys, MergingMode mergingMode, Action<T>? callback = null) where T : class;
}
