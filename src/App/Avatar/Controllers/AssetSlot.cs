/*
 * Equips and clears by recording a wish in pendingEquippedAssetId, which
 * ResolvePendingEquippedAssetAsync works off through the two hooks until EquippedAssetId agrees
 * with it. One resolution runs at a time; a new wish that comes meanwhile is picked up by it, and
 * its caller waits for the end. The cache owns the references handed in.
 */
namespace Moxaris.Components.Avatars;

/// <summary>
/// Holds at most one asset and puts it on the avatar. While it does so the wish may change: it goes on until the avatar has
/// what was asked for last.
/// </summary>
/// <param name="isSame">Whether an asset is still what it was under its id.</param>
internal sealed class AssetSlot<TAsset>(
    string slotId, Func<TAsset, string, Task> onAssetEquippedAsync, Func<TAsset, string, Task> onAssetUnequippedAsync, Func<TAsset, TAsset, bool> isSame)
    : IDisposable where TAsset : class, IAsset
{
    private readonly AssetReferencesCache<TAsset> assetReferencesCache = new();
    private string? pendingEquippedAssetId;
    /// <summary>
    /// The wanted asset came again under its ID but with other content; equal IDs alone would end
    /// the resolution.
    /// </summary>
    private bool isChanged;
    private Completion? pendingResolutionOperation;

    public string SlotId => slotId;

    public string? EquippedAssetId { get; private set; }

    public bool IsEquipped => EquippedAssetId != null;

    /// <summary>Counts what was asked of the slot, so that a load which comes late knows it.</summary>
    public int Requests { get; set; }

    public bool ReleaseUnequippedAssetsAutomatically
    {
        get;
        set
        {
            field = value;
            ReleaseUnequippedAssets();
        }
    } = true;

    public event Action? Updated;

    /// <summary>Takes the reference over.</summary>
    public Task EquipAssetAsync(Ref<TAsset> assetRef)
    {
        var id = assetRef.Item?.Id;
        // Compared before Cache, which disposes the earlier reference under that ID.
        isChanged |= id == pendingEquippedAssetId && assetReferencesCache.TryGetAsset(id, out var before) && !isSame(before!, assetRef.Item!);
        assetReferencesCache.Cache(assetRef);
        if (id == null || (id == pendingEquippedAssetId && !isChanged)) return Task.CompletedTask;
        pendingEquippedAssetId = id;
        return ResolvePendingEquippedAssetAsync();
    }

    public Task ClearSlotAsync()
    {
        if (pendingEquippedAssetId == null) return Task.CompletedTask;
        pendingEquippedAssetId = null;
        return ResolvePendingEquippedAssetAsync();
    }

    public bool TryGetEquippedAsset(out string? assetId, out Ref<TAsset> assetRef)
    {
        assetId = EquippedAssetId;
        return assetReferencesCache.TryGetNewReference(assetId, out assetRef);
    }

    public void ReleaseUnequippedAssets()
    {
        if (!ReleaseUnequippedAssetsAutomatically) ReleaseUnequipped();
    }

    public void Dispose() => DisposeAsync().Forget();

    private async Task ResolvePendingEquippedAssetAsync()
    {
        if (pendingResolutionOperation != null)
        {
            // The running loop reads the wish again after each round, so it serves this call too.
            await pendingResolutionOperation;
            return;
        }
        var operation = pendingResolutionOperation = new();
        try
        {
            // With A on, B asked for and then C while A comes off, the first round still puts B
            // on, and the second takes it off and puts C on.
            while (isChanged || pendingEquippedAssetId != EquippedAssetId)
            {
                var (last, target, wasChanged) = (EquippedAssetId, pendingEquippedAssetId, isChanged);
                // Cleared before the first await, so a change that comes during the hooks brings
                // another round.
                isChanged = false;
                assetReferencesCache.TryGetAsset(target, out var asset);
                // Without the asset nothing can take it off, and the slot is empty all the same.
                if (assetReferencesCache.TryGetAsset(last, out var worn)) await TryAsync(onAssetUnequippedAsync, worn!, "unequip", "from");
                EquippedAssetId = null;
                // A target that is null or no longer cached leaves the slot empty, and the wish is
                // dropped unless a newer one came; else the loop would never end.
                if (asset != null)
                {
                    await TryAsync(onAssetEquippedAsync, asset, "equip", "to");
                    // Set even after the hook threw, since TryAsync only logs; otherwise the same
                    // asset would be tried over and over.
                    EquippedAssetId = target;
                }
                else if (pendingEquippedAssetId == target) pendingEquippedAssetId = null;
                if (wasChanged || EquippedAssetId != last) Updated?.Invoke();
            }
            // Only after the last round, as the take-off hook still needs its asset.
            if (ReleaseUnequippedAssetsAutomatically) ReleaseUnequipped();
        }
        finally
        {
            // Cleared before the waiters go on, so that a new wish of theirs starts its own
            // resolution.
            pendingResolutionOperation = null;
            operation.TrySetResult();
        }
    }

    private async Task TryAsync(Func<TAsset, string, Task> hook, TAsset asset, string action, string direction)
    {
        try
        {
            await hook(asset, slotId);
        }
        catch (Exception exception)
        {
            CrashReporter.LogError(
                $"[AssetSlot] an exception was thrown when trying to {action} the asset {asset.Id} {direction} the slot {slotId}.\n{exception}");
        }
    }

    private void ReleaseUnequipped()
    {
        foreach (var id in assetReferencesCache.GetCachedIds())
            if (id != EquippedAssetId) assetReferencesCache.Release(id);
    }

    private async Task DisposeAsync()
    {
        // Taking off comes first, because the hook needs the asset that the cache would release.
        await ClearSlotAsync();
        assetReferencesCache.ReleaseAllReferences();
    }
}
