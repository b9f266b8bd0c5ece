/*
 * Turns load operations on the content catalogues into counted references. A load starts its
 * operation at once and passes it to Finish or FinishAll, which await it and put it into the care
 * of a handle, so that disposing the last reference releases the operation. The list loads replace
 * the inherited ones and run as one operation for the whole list, while the inherited unpacked
 * loads still come through LoadAssetAsync one location at a time.
 */
using Moxaris.Engine.Assets;

namespace Moxaris.Assets;

/// <summary>Loads from the content catalogues.</summary>
public sealed class AddressableAssetsService : BaseAssetsService
{
    private const string Tag = "[AssetServices]";

    public override Task<Ref<T>> LoadAssetAsync<T>(object key) => Finish(AssetLoader.Load<T>(key), $"key: {key}");

    public override Task<Ref<T>> LoadAssetAsync<T>(IResourceLocation location) => Finish(AssetLoader.Load<T>(location), $"location: {location}");

    public override Task<IReadOnlyList<IResourceLocation>> LoadResourceLocationsAsync(object key, Type? resourceType = null) =>
        Task.FromResult(AssetCatalogs.Find(key, resourceType));

    public override Task<IReadOnlyList<IResourceLocation>> LoadResourceLocationsAsync(
        IEnumerable<object> keys, MergingMode mergingMode, Type? resourceType = null) =>
        Task.FromResult(AssetCatalogs.Find(keys, mergingMode, resourceType));

    public override Task<Ref<IList<T>>> LoadAssetsAsync<T>(
        IReadOnlyList<IResourceLocation> locations, Action<T>? callback = null, bool releaseDependenciesOnFailure = true) =>
        FinishAll(AssetLoader.LoadAll(locations, callback, releaseDependenciesOnFailure),
            "addressable assets from locations list", ": ", releaseDependenciesOnFailure);

    public override Task<Ref<IList<T>>> LoadAssetsAsync<T>(
        IEnumerable<object> keys, MergingMode mergingMode, Action<T>? callback = null, bool releaseDependenciesOnFailure = true) =>
        FinishAll(AssetLoader.LoadAll(keys, mergingMode, callback, releaseDependenciesOnFailure),
            "addressable assets from keys collection", ": ", releaseDependenciesOnFailure);

    /// <summary>
    /// The key goes in as a list of one and the loader finds the matches itself, without the
    /// separate location lookup that the base class does first.
    /// </summary>
    public override Task<Ref<IList<T>>> LoadAssetsAsync<T>(object key, Action<T>? callback, bool releaseDependenciesOnFailure) =>
        FinishAll(AssetLoader.LoadAll([key], MergingMode.UseFirst, callback, releaseDependenciesOnFailure),
            "matching addressable assets", $". Key: {key}; ", releaseDependenciesOnFailure);

    private static async Task<Ref<T>> Finish<T>(LoadOperation<T> operation, string what) where T : class
    {
        await operation;
        if (operation.Exception == null) return CreateRef.FromAddressable(operation);
        CrashReporter.LogWarning($"{Tag} Failed to load addressable asset with {what}\n{operation.Exception}");
        // No handle has taken over the failed operation, so nothing else here would release it.
        operation.Release();
        return default;
    }

    /// <summary>
    /// The two texts are joined in the log: "matching addressable assets" with ". Key: ui; " gives
    /// "Failed to load matching addressable assets. Key: ui; Type: ...". The type named is that of
    /// the elements, not of the list.
    /// </summary>
    private static async Task<Ref<IList<T>>> FinishAll<T>(LoadOperation<IList<T>> operation,
        string assets, string details, bool releaseOnFailure) where T : class
    {
        await operation;
        if (operation.Exception == null) return CreateRef.FromAddressable(operation);
        if (!releaseOnFailure)
        {
            CrashReporter.LogWarning($"{Tag} Failed to load some or all {assets} but releaseDependenciesOnFailure was set to false{details}Type: "
                + $"{typeof(T)}\n{operation.Exception}");
            // The failed operation gets an owner all the same, which keeps what did load. The
            // reference is alive even if the operation has no result, so callers must look at Item
            // and not just at IsAlive.
            return CreateRef.FromAddressable(operation);
        }
        CrashReporter.LogWarning($"{Tag} Failed to load {assets}{details}Type: {typeof(T)}\n{operation.Exception}");
        operation.Release();
        return default;
    }
}

[AutoResolve(16)]
public sealed class AssetServiceInstaller : IMoxarisInstaller
{
    public void Install(MoxarisContainerBuilder builder) => builder.Register<AddressableAssetsService>().As<IAssetsService>();
}
