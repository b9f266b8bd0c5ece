using Moxaris.Engine.Assets;

namespace Moxaris.Assets;

/// <summary>A family of assets of one type, such as all patterns.</summary>
public interface IAssetsProvider<T> where T : class
{
    /// <summary>Whether the whole family is kept in memory.</summary>
    bool IsCached { get; }

    /// <summary>An empty reference when the family has no such asset.</summary>
    Task<Ref<T>> LoadAssetAsync(object key);

    Task<IResourceLocation?> LoadResourceLocationAsync(object key);

    Task<IReadOnlyList<IResourceLocation>> LoadAllResourceLocationsAsync();

    /// <summary>One reference to all of them.</summary>
    Task<Ref<IList<T>>> LoadAllAssetsAsync(Action<T>? callback = null);

    /// <summary>A reference for each.</summary>
    Task<IReadOnlyList<Ref<T>>> LoadAllUnpackedAssetsAsync(Action<T>? callback = null);

    Task CacheAllAssetsAsync();

    Task ReleaseCacheAsync();
}
