namespace Moxaris.Components.Avatars;

/// <summary>A feature of an avatar that has places for one asset each, such as its make-up.</summary>
public interface IAssetSlotsController<TAsset> where TAsset : class, IAsset
{
    IReadOnlyCollection<string> EquippedAssetIds { get; }

    /// <summary>Some slot holds another asset now, and the avatar has it.</summary>
    event Action? Updated;

    /// <summary>Slots that aren't named are emptied once the others have what they should.</summary>
    Task LoadAndSetEquippedAssetsAsync(IEnumerable<(string? AssetId, string? SlotId)>? assets);

    /// <summary>The same with loaded assets, whose references it takes over.</summary>
    Task SetEquippedAssetsAsync(IEnumerable<(Ref<TAsset> AssetRef, string? SlotId)>? assets);

    Task LoadAndEquipAssetAsync(string? assetId, string? slotId);

    /// <summary>Takes the reference over.</summary>
    Task EquipAssetAsync(Ref<TAsset> assetRef, string? slotId);

    Task ClearSlotAsync(string? slotId);

    Task ClearAllSlotsAsync();

    bool IsAssetEquipped(string? assetId);

    bool IsAssetEquipped(string? assetId, string? slotId);

    bool IsSlotEquipped(string? slotId);

    bool TryGetEquippedAssetId(string? slotId, out string? assetId);

    /// <summary>What should be in the slot, whether it has come or not.</summary>
    string? GetWantedAssetId(string slotId);

    /// <summary>From now on these should be there, and whoever stores the avatar keeps them, even if they can't be had.</summary>
    void Expect(IEnumerable<(string? AssetId, string? SlotId)> assets);

    /// <summary>A further reference, which the caller owns.</summary>
    bool TryGetEquippedAsset(string? slotId, out string? assetId, out Ref<TAsset> assetRef);

    void GetSlotIdsWhereEquipped(string? assetId, ICollection<string>? slotIds);
}

/// <summary>The hooks put assets on the avatar and take them off. Each slot does one thing at a time, all slots run side by side.</summary>
public abstract class AssetSlotsController<TAsset> : IAssetSlotsController<TAsset>, IDisposable where TAsset : class, IAsset
{
    private const string Transaction = "load_avatar";

    private readonly OrderedDictionary<string, AssetSlot<TAsset>> assetSlots = [];
    private readonly HashSet<string> equippedAssetIds = [];
    private readonly OrderedDictionary<string, string> missingAssetIds = [];
    private string rootSpan = "";

    public event Action? Updated;

    public bool IsDisposed { get; private set; }

    /// <inheritdoc cref="AssetsController{TAsset}.ReleaseUnequippedAssetsAutomatically"/>
    public bool ReleaseUnequippedAssetsAutomatically
    {
        get;
        set
        {
            field = value;
            foreach (var slot in assetSlots.Values) slot.ReleaseUnequippedAssetsAutomatically = value;
        }
    } = true;

    public IReadOnlyCollection<string> EquippedAssetIds => equippedAssetIds;

    /// <summary>By slot, what should be there and hasn't come: it still loads, or couldn't be. Whoever stores the avatar keeps it, for another time.</summary>
    public IReadOnlyDictionary<string, string> MissingAssetIds => missingAssetIds;

    public string? GetWantedAssetId(string slotId) =>
        missingAssetIds.TryGetValue(slotId, out var missing) ? missing : TryGetEquippedAssetId(slotId, out var id) ? id : null;

    public void Expect(IEnumerable<(string? AssetId, string? SlotId)> assets)
    {
        foreach (var (assetId, slotId) in assets)
        {
            if (slotId == null) continue;
            if (string.IsNullOrEmpty(assetId) || IsAssetEquipped(assetId, slotId)) missingAssetIds.Remove(slotId);
            else missingAssetIds[slotId] = assetId;
        }
    }

    /// <summary>Tries once more.</summary>
    public Task LoadMissingAssetsAsync() => Task.WhenAll(missingAssetIds.ToArray().Select(missing => LoadAndEquipAssetAsync(missing.Value, missing.Key)));

    public async Task LoadAndSetEquippedAssetsAsync(IEnumerable<(string? AssetId, string? SlotId)>? assets)
    {
        if (IsDisposedWithLog() || assets == null) return;
        var wanted = assets.ToArray();
        var instrumentation = CustomInstrumentationManager.Instance;
        var rootSpan = this.rootSpan = instrumentation.StartChildSpanUnderTransaction(Transaction,
            "[AssetSlotsController] LoadAndSetEquippedAssetsAsync", wanted);
        try
        {
            await SetAsync(wanted.Where(pair => !string.IsNullOrEmpty(pair.AssetId)),
                pair => pair.SlotId, pair => LoadAndEquipAssetAsync(pair.AssetId, pair.SlotId));
        }
        finally
        {
            instrumentation.FinishChildSpan(rootSpan);
        }
    }

    public Task SetEquippedAssetsAsync(IEnumerable<(Ref<TAsset> AssetRef, string? SlotId)>? assets)
    {
        if (!IsDisposedWithLog())
            return assets == null ? Task.CompletedTask : SetAsync(assets, pair => pair.SlotId, pair => EquipAssetAsync(pair.AssetRef, pair.SlotId));
        foreach (var (assetRef, _) in assets ?? []) assetRef.Dispose();
        return Task.CompletedTask;
    }

    public async Task LoadAndEquipAssetAsync(string? assetId, string? slotId)
    {
        if (IsDisposedWithLog() || assetId == null) return;
        if (!TryGetAssetSlot(slotId, out var slot))
        {
            Report(assetId, slotId, "there is no such slot");
            return;
        }
        var request = ++slot!.Requests;
        var span = CustomInstrumentationManager.Instance.StartChildSpanUnderSpan(rootSpan, assetId, "slot id is " + slotId);
        Ref<TAsset> loaded;
        try
        {
            loaded = await LoadAssetAsync(assetId, slotId!);
        }
        finally
        {
            CustomInstrumentationManager.Instance.FinishChildSpan(span);
        }
        var id = loaded.Item?.Id;
        if (id == null) Report(assetId, slotId, "nothing of that name could be loaded");
        // Something else was asked of the slot while this loaded.
        if (IsDisposed || request != slot.Requests || id == null)
        {
            loaded.Dispose();
            // What is in the slot may be that of somebody else, whom this avatar showed before.
            if (!IsDisposed && request == slot.Requests && missingAssetIds.GetValueOrDefault(slotId!) == assetId) await slot.ClearSlotAsync();
            return;
        }
        if (id != assetId) CrashReporter.LogWarning($"[AssetSlotsController] loaded asset with ID {assetId} but the loaded instance has ID {id}");
        await slot.EquipAssetAsync(loaded);
        if (request == slot.Requests) ForgetMissing(slotId!);
    }

    public async Task EquipAssetAsync(Ref<TAsset> assetRef, string? slotId)
    {
        if (!IsDisposedWithLog())
        {
            if (TryGetAssetSlot(slotId, out var slot))
            {
                var request = ++slot!.Requests;
                await slot.EquipAssetAsync(assetRef);
                if (request == slot.Requests) ForgetMissing(slotId!);
                return;
            }
            Report(assetRef.Item?.Id, slotId, "there is no such slot");
        }
        assetRef.Dispose();
    }

    public Task ClearSlotAsync(string? slotId)
    {
        if (IsDisposedWithLog() || !TryGetAssetSlot(slotId, out var slot)) return Task.CompletedTask;
        slot!.Requests++;
        ForgetMissing(slotId!);
        return slot.ClearSlotAsync();
    }

    public Task ClearAllSlotsAsync() => IsDisposedWithLog() ? Task.CompletedTask : Task.WhenAll(assetSlots.Keys.ToArray().Select(ClearSlotAsync));

    public bool IsAssetEquipped(string? assetId) => !IsDisposedWithLog() && assetId != null && assetSlots.Values.Any(slot => slot.EquippedAssetId == assetId);

    public bool IsAssetEquipped(string? assetId, string? slotId) => assetId != null && TryGetEquippedAssetId(slotId, out var equipped) && equipped == assetId;

    public bool IsSlotEquipped(string? slotId) => TryGetEquippedAssetId(slotId, out _);

    public bool TryGetEquippedAssetId(string? slotId, out string? assetId)
    {
        assetId = !IsDisposedWithLog() && TryGetAssetSlot(slotId, out var slot) ? slot!.EquippedAssetId : null;
        return assetId != null;
    }

    public bool TryGetEquippedAsset(string? slotId, out string? assetId, out Ref<TAsset> assetRef)
    {
        (assetId, assetRef) = (null, default);
        return !IsDisposedWithLog() && TryGetAssetSlot(slotId, out var slot) && slot!.TryGetEquippedAsset(out assetId, out assetRef);
    }

    public void GetSlotIdsWhereEquipped(string? assetId, ICollection<string>? slotIds)
    {
        if (IsDisposedWithLog() || assetId == null || slotIds == null) return;
        foreach (var slot in assetSlots.Values)
            if (slot.EquippedAssetId == assetId) slotIds.Add(slot.SlotId);
    }

    public void ReleaseUnequippedAssets()
    {
        if (IsDisposedWithLog() || ReleaseUnequippedAssetsAutomatically) return;
        foreach (var slot in assetSlots.Values) slot.ReleaseUnequippedAssets();
    }

    /// <summary>Takes everything off the avatar. That may go on after this returns.</summary>
    public virtual void Dispose()
    {
        if (IsDisposed) return;
        Updated = null;
        foreach (var slot in assetSlots.Values)
        {
            slot.Updated -= OnAnyAssetSlotUpdated;
            slot.Dispose();
        }
        IsDisposed = true;
    }

    protected abstract bool IsSlotValid(string slotId);

    /// <inheritdoc cref="AssetsController{TAsset}.LoadAssetAsync"/>
    protected abstract Task<Ref<TAsset>> LoadAssetAsync(string assetId, string slotId);

    protected abstract Task OnAssetEquippedAsync(TAsset asset, string slotId);

    /// <summary>Takes an asset off, before the next one is put on.</summary>
    protected abstract Task OnAssetUnequippedAsync(TAsset asset, string slotId);

    /// <inheritdoc cref="AssetsController{TAsset}.IsSame"/>
    protected virtual bool IsSame(TAsset before, TAsset now) => true;

    /// <summary>Tells what is wrong with an asset, which people would only see missing.</summary>
    protected void Report(string? assetId, string? slotId, string reason) =>
        CrashReporter.LogWarning($"[{GetType().Name}] {assetId} can't be worn as {slotId}: {reason}");

    protected bool IsDisposedWithLog()
    {
        if (IsDisposed) CrashReporter.LogError("[AssetSlotsController] controller has been disposed but you are still trying to access it");
        return IsDisposed;
    }

    private void ForgetMissing(string slotId)
    {
        if (missingAssetIds.Remove(slotId)) Updated?.Invoke();
    }

    private async Task SetAsync<T>(IEnumerable<T> wanted, Func<T, string?> slotOf, Func<T, Task> equip)
    {
        var others = assetSlots.Values.ToDictionary(slot => slot, slot => slot.Requests);
        var equips = ListPool<Task>.Get();
        foreach (var pair in wanted)
        {
            if (TryGetAssetSlot(slotOf(pair), out var slot)) others.Remove(slot!);
            equips.Add(equip(pair));
        }
        var all = Task.WhenAll(equips);
        ListPool<Task>.Release(equips);
        await all;
        // Something may have been asked of the others meanwhile.
        if (!IsDisposed) await Task.WhenAll(others.Where(other => other.Key.Requests == other.Value).Select(other => ClearSlotAsync(other.Key.SlotId)));
    }

    private bool TryGetAssetSlot(string? slotId, out AssetSlot<TAsset>? slot)
    {
        slot = null;
        if (slotId == null || !IsSlotValid(slotId)) return false;
        if (assetSlots.TryGetValue(slotId, out slot)) return true;
        slot = assetSlots[slotId] = new(slotId, OnAssetEquippedAsync, OnAssetUnequippedAsync, IsSame)
        {
            ReleaseUnequippedAssetsAutomatically = ReleaseUnequippedAssetsAutomatically,
        };
        slot.Updated += OnAnyAssetSlotUpdated;
        return true;
    }

    private void OnAnyAssetSlotUpdated()
    {
        equippedAssetIds.Clear();
        foreach (var slot in assetSlots.Values)
            if (slot.EquippedAssetId is { } id) equippedAssetIds.Add(id);
        Updated?.Invoke();
    }
}
