/*
 * Treats a string key as a resource path and leaves the loading to ResourcesUtility. The location
 * queries only wrap the path and the wanted type in a Location, which LoadAssetAsync later turns
 * back into a path through PrimaryKey.
 */
using Moxaris.Engine.Assets;

namespace Moxaris.Assets;

/// <summary>Loads built-in resources; the keys are their paths. Only loading one tells whether it exists.</summary>
public sealed class ResourceAssetsService : BaseAssetsService
{
    public override Task<Ref<T>> LoadAssetAsync<T>(object key) =>
        IsValid(key, out var path) ? ResourcesUtility.LoadAssetAsync<T>(path) : Task.FromResult<Ref<T>>(default);

    /// <summary>
    /// Takes locations of any kind, not just the ones made here. Their ResourceType is not
    /// consulted; T decides what is loaded.
    /// </summary>
    public override Task<Ref<T>> LoadAssetAsync<T>(IResourceLocation location) => ResourcesUtility.LoadAssetAsync<T>(location.PrimaryKey);

    public override Task<IReadOnlyList<IResourceLocation>> LoadResourceLocationsAsync(object key, Type? resourceType = null) =>
        Task.FromResult<IReadOnlyList<IResourceLocation>>(IsValid(key, out var path) ? [new Location(path, resourceType)] : []);

    /// <summary>
    /// Gives one location for each string key, in their order and with repeats, whatever the mode.
    /// Other keys are left out without an error.
    /// </summary>
    public override Task<IReadOnlyList<IResourceLocation>> LoadResourceLocationsAsync(
        IEnumerable<object> keys, MergingMode mergingMode, Type? resourceType = null) =>
        Task.FromResult<IReadOnlyList<IResourceLocation>>([.. keys.OfType<string>().Select(path => new Location(path, resourceType))]);

    /// <summary>
    /// False for null, silently, and for other non-strings, with an error. Any string passes,
    /// whether or not a resource has that path.
    /// </summary>
    private static bool IsValid(object? key, out string path)
    {
        path = key as string ?? "";
        if (key is not (null or string))
            CrashReporter.LogError($"[{nameof(ResourceAssetsService)}] invalid key type {key.GetType()}. Key must be a string path to the resource");
        return key is string;
    }

    private sealed record Location(string PrimaryKey, Type? ResourceType) : IResourceLocation;
}
