/*
 * Finds resources that are still in use, by a key or by the resource itself, so that they can be
 * shared. The dictionaries store handles, which add nothing to the reference count, so an entry
 * does not keep its resource loaded. A lookup therefore tests that the handle is alive before a
 * counted reference is made from it.
 */
namespace Moxaris.Refs;

/// <summary>Remembers resources by key without keeping them: an entry dies with the last reference.</summary>
public sealed class HandleCache<TKey, T> where TKey : notnull
{
    private readonly Dictionary<TKey, Handle<T>> cache = [];

    public void CacheHandle(TKey key, Ref<T> reference) => CacheHandle(key, reference.Handle);

    public void CacheHandle(TKey key, Handle<T> handle)
    {
        if (!handle.IsAlive) return;
        cache[key] = handle;
        // The key may be a large thing itself.
        handle.Releasing += _ =>
        {
            // The key may have been cached again since. If it held handle 1 and now holds handle
            // 2, the release of handle 1 must leave the entry alone. Handles are equal when both
            // target and generation match.
            if (cache.TryGetValue(key, out var cached) && cached == handle) cache.Remove(key);
        };
    }

    public bool TryGetHandle(TKey key, out Handle<T> handle)
    {
        if (!cache.TryGetValue(key, out handle)) return false;
        if (!handle.IsAlive) cache.Remove(key);
        return handle.IsAlive;
    }

    public bool TryGetNewReference(TKey key, out Ref<T> reference)
    {
        reference = TryGetHandle(key, out var handle) ? CreateRef.FromHandle(handle) : default;
        return reference.IsAlive;
    }

    public void Release(TKey key) => cache.Remove(key);

    public void Clear() => cache.Clear();
}

/// <inheritdoc cref="HandleCache{TKey, T}"/>
public sealed class HandleCache<TKey> where TKey : notnull
{
    private readonly Dictionary<TKey, Handle> cache = [];

    public void CacheHandle(TKey key, Ref reference) => CacheHandle(key, reference.Handle);

    public void CacheHandle(TKey key, Handle handle)
    {
        if (handle.IsAlive) cache[key] = handle;
    }

    public bool TryGetHandle(TKey key, out Handle handle)
    {
        if (!cache.TryGetValue(key, out handle)) return false;
        // The untyped handle has no Releasing event, so a dead entry stays until a lookup meets it
        // or the key is cached again.
        if (!handle.IsAlive) cache.Remove(key);
        return handle.IsAlive;
    }

    public bool TryGetNewReference(TKey key, out Ref reference)
    {
        reference = TryGetHandle(key, out var handle) ? handle.NewReference() : default;
        return reference.IsAlive;
    }
}

/// <summary>Finds the owner of a resource that is in use somewhere, given the resource itself.</summary>
public static class ReferencedResourcesTracker
{
    /// <summary>
    /// Each T has its own dictionary, so a resource tracked as one type is not found under another.
    /// </summary>
    private static class HandleRegistry<T>
    {
        public static readonly Dictionary<object, Handle<T>> Handles = [];
    }

    public static bool TryGetNewReference<T>(T resource, out Ref<T> reference)
    {
        reference = resource != null && HandleRegistry<T>.Handles.TryGetValue(resource, out var handle) ? CreateRef.FromHandle(handle) : default;
        return reference.IsAlive;
    }

    internal static void TrackHandle<T>(GenerationalResourceHandle<T> resourceHandle)
    {
        if (resourceHandle.Resource is not { } resource) return;
        HandleRegistry<T>.Handles[resource] = new(resourceHandle);
        // A release empties the event, so a handle taken from the pool has to subscribe anew.
        resourceHandle.Releasing += static released => HandleRegistry<T>.Handles.Remove(released!);
    }
}
