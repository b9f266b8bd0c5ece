namespace Moxaris.Components.Avatars;

/// <summary>Holds one reference to each asset, by id.</summary>
public sealed class AssetReferencesCache<TAsset> where TAsset : class, IAsset
{
    private readonly Dictionary<string, Ref<TAsset>> references = [];

    /// <summary>Takes the reference over. One without an asset or an id is disposed at once.</summary>
    public void Cache(Ref<TAsset> assetRef)
    {
        if (assetRef.Item?.Id is not { } id)
        {
            assetRef.Dispose();
            return;
        }
        if (references.TryGetValue(id, out var known) && known != assetRef) known.Dispose();
        references[id] = assetRef;
    }

    public bool TryGetAsset(string? assetId, out TAsset? asset)
    {
        asset = TryGetAliveReference(assetId, out var reference) ? reference.Item : null;
        return asset != null;
    }

    /// <summary>A further reference, which the caller owns.</summary>
    public bool TryGetNewReference(string? assetId, out Ref<TAsset> assetRef)
    {
        assetRef = TryGetAliveReference(assetId, out var reference) ? reference.New() : default;
        return assetRef.IsAlive;
    }

    public void Release(string? assetId)
    {
        if (!TryGetAliveReference(assetId, out var reference)) return;
        references.Remove(assetId!);
        reference.Dispose();
    }

    public void ReleaseAllReferences()
    {
        Ref<TAsset>[] references = [.. this.references.Values];
        this.references.Clear();
        foreach (var reference in references) reference.Dispose();
    }

    public bool IsReferenceCached(string? assetId) => TryGetAliveReference(assetId, out _);

    /// <summary>As they are now: the cache may change while somebody walks them.</summary>
    public string[] GetCachedIds() => [.. references.Keys];

    public void GetCachedIds(ICollection<string>? assetIds)
    {
        if (assetIds == null) return;
        foreach (var id in references.Keys) assetIds.Add(id);
    }

    private bool TryGetAliveReference(string? assetId, out Ref<TAsset> assetRef)
    {
        assetRef = default;
        if (assetId == null || !references.TryGetValue(assetId, out assetRef)) return false;
        if (assetRef.IsAlive) return true;
        // Somebody released the asset itself.
        references.Remove(assetId);
        return false;
    }
}
