/*
 * Wraps the lookups of IBuiltinAssets in the asynchronous shape of an assets service. Nothing is
 * awaited: the tasks are complete when they are returned. An asset that is not found, or a key
 * that is no string, gives a default reference instead of an exception.
 */
using Moxaris.Engine.Assets;

namespace Moxaris.Assets;

/// <summary>Gives out assets that come with the app. They stay when the last reference is gone.</summary>
public sealed class BuiltinAssetsService(IBuiltinAssets assets) : BaseAssetsService
{
    public override Task<Ref<T>> LoadAssetAsync<T>(object key) =>
        Task.FromResult(IsValid(key, out var text) && assets.TryGetAsset<T>(text, out var asset) ? CreateRef.FromAny(asset) : default);

    public override Task<Ref<T>> LoadAssetAsync<T>(IResourceLocation location) =>
        Task.FromResult(assets.TryGetAsset<T>(location, out var asset) ? CreateRef.FromAny(asset) : default);

    public override Task<IReadOnlyList<IResourceLocation>> LoadResourceLocationsAsync(object key, Type? resourceType = null) =>
        Task.FromResult(IsValid(key, out var text) ? assets.GetResourceLocations(text, resourceType) : []);

    /// <summary>
    /// Keys that are not strings are dropped without an error, as this path does not go through
    /// IsValid.
    /// </summary>
    public override Task<IReadOnlyList<IResourceLocation>> LoadResourceLocationsAsync(
        IEnumerable<object> keys, MergingMode mergingMode, Type? resourceType = null) =>
        Task.FromResult(assets.GetResourceLocations(keys.OfType<string>(), mergingMode, resourceType));

    /// <summary>
    /// A null key is refused silently, another non-string is logged as well: the key 42 gives
    /// false, an empty text and an error.
    /// </summary>
    private static bool IsValid(object? key, out string text)
    {
        text = key as string ?? "";
        if (key is not (null or string)) CrashReporter.LogError($"[{nameof(BuiltinAssets)}] invalid key type {key.GetType()}. Key must be a string key");
        return key is string;
    }
}
