/*
 * Finds the texture or location for a pattern id by asking several sources in turn, and joins the
 * built-in patterns with the user's own for lists. Single loads go to the sources each time, even
 * when everything is cached. CacheAllAssetsAsync merely holds a reference to all textures in
 * allAssetsRef, which also decides IsCached, until ReleaseCacheAsync gives it back.
 */
using Moxaris.Assets;
using Moxaris.Engine.Assets;

namespace Moxaris.Components.Avatars.Context;

/// <summary>All patterns that clothes can name: those that come with the app, the user's own, and those of others on their designs.</summary>
public sealed class UgcPatternsProvider(ICustomPatternService customPatternService, IAssetsProvider<Texture> nonCustomPatternsProvider)
    : IAssetsProvider<Texture>
{
    /// <summary>
    /// One location per id, made when first asked for and kept as long as the provider.
    /// </summary>
    private readonly Dictionary<string, CustomPatternLocation> customPatternLocationsCache = [];
    private Ref<IList<Texture>> allAssetsRef;

    /// <summary>Stands for an own pattern among the places of the others.</summary>
    private sealed record CustomPatternLocation(string PrimaryKey) : IResourceLocation
    {
        public Type? ResourceType => typeof(Texture);
    }

    public bool IsCached => allAssetsRef.IsAlive;

    /// <summary>What the catalogues hold never waits for the cloud.</summary>
    public async Task<Ref<Texture>> LoadAssetAsync(object key)
    {
        if (key is not string id || AssetCatalogs.Find(id).Count > 0) return await nonCustomPatternsProvider.LoadAssetAsync(key);
        // The order matters: IsId is also true for patterns that still exist, so the deleted ones
        // come after the check for existing ones. An id that fits none of these goes to the
        // built-in provider.
        return await customPatternService.DoesCustomPatternFromOtherUser(id) is { Length: > 0 } owner
                ? await customPatternService.LoadCustomPatternTextureAsync(owner, id)
            : await customPatternService.DoesCustomPatternExistAsync(id) ? await customPatternService.LoadCustomPatternTextureAsync(id)
            : CustomPatternNameFactory.IsId(id) ? await customPatternService.LoadDeletedPatternTextureAsync(id)
            : await nonCustomPatternsProvider.LoadAssetAsync(key);
    }

    /// <summary>
    /// Patterns of other users and deleted ones get no location of their own here; their ids go on
    /// to the built-in provider.
    /// </summary>
    public async Task<IResourceLocation?> LoadResourceLocationAsync(object key) =>
        key is string id && AssetCatalogs.Find(id).Count == 0 && await customPatternService.DoesCustomPatternExistAsync(id)
            ? LocationOf(id) : await nonCustomPatternsProvider.LoadResourceLocationAsync(key);

    public async Task<IReadOnlyList<IResourceLocation>> LoadAllResourceLocationsAsync()
    {
        var builtIn = await nonCustomPatternsProvider.LoadAllResourceLocationsAsync();
        return [.. builtIn, .. (await customPatternService.GetAllCustomPatternIdsAsync()).Select(LocationOf)];
    }

    public async Task<Ref<IList<Texture>>> LoadAllAssetsAsync(Action<Texture>? callback = null)
    {
        var patterns = await LoadAllUnpackedAssetsAsync(callback);
        // The joint reference depends on the single ones, so the caller has just one to dispose
        // of.
        return CreateRef.FromDependentResource<IList<Texture>>([.. patterns.Select(pattern => pattern.Item!)], patterns.Select(pattern => (Ref)pattern));
    }

    public async Task<IReadOnlyList<Ref<Texture>>> LoadAllUnpackedAssetsAsync(Action<Texture>? callback = null)
    {
        var builtIn = await nonCustomPatternsProvider.LoadAllUnpackedAssetsAsync(callback);
        try
        {
            // All own patterns load at the same time. One that fails comes back as an empty
            // reference and is filtered out below, so it doesn't spoil the rest.
            var own = await Task.WhenAll((await customPatternService.GetAllCustomPatternIdsAsync()).Select(customPatternService.LoadCustomPatternTextureAsync));
            foreach (var pattern in own.Where(pattern => pattern.IsAlive)) callback?.Invoke(pattern.Item!);
            return [.. builtIn.Concat(own).Where(pattern => pattern.IsAlive)];
        }
        catch
        {
            // When the user's own patterns can't be listed, no caller receives the built-in
            // references, so they are given back before the error goes on.
            foreach (var pattern in builtIn) pattern.Dispose();
            throw;
        }
    }

    public async Task CacheAllAssetsAsync()
    {
        if (IsCached) return;
        var all = await LoadAllAssetsAsync();
        // Somebody else may have been quicker.
        if (IsCached) all.Dispose();
        else allAssetsRef = all;
    }

    public Task ReleaseCacheAsync()
    {
        allAssetsRef.Dispose();
        return Task.CompletedTask;
    }

    private CustomPatternLocation LocationOf(string id) =>
        customPatternLocationsCache.TryGetValue(id, out var known) ? known : customPatternLocationsCache[id] = new(id);
}
