namespace Moxaris.Components.Avatars;

/// <summary>A feature of an avatar that is a set of assets, such as its clothes.</summary>
public interface IAssetsController<TAsset> where TAsset : class, IAsset
{
    IReadOnlyCollection<string> EquippedAssetIds { get; }

    /// <summary>What should be equipped, whether it could be had or not. Set in this order, what was chosen last counts most.</summary>
    IEnumerable<string> WantedAssetIds { get; }

    /// <summary>Other assets are equipped now, and the avatar has them.</summary>
    event Action? Updated;

    /// <summary>What was wanted doesn't go with what came late. Nobody took it off.</summary>
    event Action<IEnumerable<string>>? GaveWay;

    /// <summary>Loads all of them, then puts them in the place of what was equipped.</summary>
    Task LoadAndSetEquippedAssetsAsync(IEnumerable<string?> assetIds);

    /// <summary>Takes the references over.</summary>
    Task SetEquippedAssetsAsync(IEnumerable<Ref<TAsset>> assetRefs);

    Task LoadAndEquipAssetAsync(string? assetId);

    /// <summary>Takes the reference over.</summary>
    Task EquipAssetAsync(Ref<TAsset> assetRef);

    Task UnequipAssetAsync(string? assetId);

    Task UnequipAllAssetsAsync();

    bool IsAssetEquipped(string? assetId);

    /// <summary>A further reference, which the caller owns.</summary>
    bool TryGetEquippedAsset(string? assetId, out Ref<TAsset> assetRef);
}

/// <summary>
/// Rules decide what the avatar gets of what is equipped. The hooks put that on it and take it off, one pass at a time;
/// whoever changes something during a pass waits for it, and the pass goes on until nothing differs.
/// </summary>
public abstract class AssetsController<TAsset> : IAssetsController<TAsset>, IDisposable where TAsset : class, IAsset
{
    private const string Transaction = "load_avatar";

    private readonly AssetReferencesCache<TAsset> assetReferencesCache = new();
    private readonly AssetsResolver<TAsset> assetsResolver;

    /// <summary>Former versions of what is equipped. The avatar shows them until it has the newer ones.</summary>
    private readonly List<Ref<TAsset>> formerVersions = [];

    /// <summary>From the oldest one that still loads. Those that are loaded say how they are made.</summary>
    private readonly List<Change> changes = [];

    private Completion? adjustmentOperation;
    private string[] missingAssetIds = [];
    private HashSet<string> latestAssetIds = [];

    protected AssetsController() => assetsResolver = new(IsSame, IsAlike);

    public event Action? Updated;

    public event Action<IEnumerable<string>>? GaveWay;

    public bool IsDisposed { get; private set; }

    /// <summary>Off, what is unequipped stays loaded until <see cref="ReleaseUnequippedAssets"/>.</summary>
    public bool ReleaseUnequippedAssetsAutomatically
    {
        get;
        set
        {
            field = value;
            ReleaseUnequippedAssets();
        }
    } = true;

    public IReadOnlyCollection<string> EquippedAssetIds => assetsResolver.EquippedAssetIds;

    /// <summary>What should be equipped and couldn't be loaded. Whoever stores the avatar keeps it, for another time.</summary>
    public IReadOnlyCollection<string> MissingAssetIds => missingAssetIds;

    /// <summary>What was put on while something else is missing. It stays on when that comes.</summary>
    public string[] LatestAssetIds => missingAssetIds.Length == 0 ? [] : [.. EquippedAssetIds.Where(latestAssetIds.Contains)];

    public virtual IEnumerable<string> WantedAssetIds => [.. missingAssetIds, .. EquippedAssetIds];

    /// <summary>What the avatar really has.</summary>
    public IReadOnlyCollection<string> ResolvedAssetIds => assetsResolver.ResolvedAssetIds;

    /// <summary>The hooks are at work.</summary>
    protected bool IsAdjusting => adjustmentOperation != null;

    protected List<IAssetsAdjustmentRule<TAsset>> EquippingAdjustmentRules => assetsResolver.EquippingAdjustmentRules;

    protected List<IAssetsAdjustmentRule<TAsset>> UnequippedAdjustmentRules => assetsResolver.UnequippedAdjustmentRules;

    protected List<IAssetsValidationRule<TAsset>> ValidationRules => assetsResolver.ValidationRules;

    protected List<IAssetsValidationRule<TAsset>> ResolutionRules => assetsResolver.ResolutionRules;

    public Task LoadAndSetEquippedAssetsAsync(IEnumerable<string?> assetIds) => LoadAndSetEquippedAssetsAsync(assetIds, null);

    /// <param name="latest">Their <see cref="LatestAssetIds"/>. Null leaves these as they are.</param>
    public async Task LoadAndSetEquippedAssetsAsync(IEnumerable<string?> assetIds, IEnumerable<string>? latest)
    {
        if (IsDisposedWithLog()) return;
        var instrumentation = CustomInstrumentationManager.Instance;
        var rootSpan = instrumentation.StartChildSpanUnderTransaction(Transaction, "[AssetsController] LoadAndSetEquippedAssetsAsync");
        try
        {
            string[] wanted = [.. assetIds.OfType<string>()];
            string[]? missing = null;
            await ChangeAsync(LoadAsync(wanted, rootSpan), Set, replacesAll: true);

            void Set(Ref<TAsset>[] loaded)
            {
                missing ??= [.. wanted.Zip(loaded).Where(pair => !pair.Second.IsAlive).Select(pair => pair.First)];
                if (latest != null) latestAssetIds = [.. latest];
                SetEquippedAssets(loaded);
                missingAssetIds = missing;
            }
        }
        finally
        {
            instrumentation.FinishChildSpan(rootSpan);
        }
    }

    /// <summary>Tries once more.</summary>
    public Task LoadMissingAssetsAsync() =>
        IsDisposed || missingAssetIds.Length == 0 ? Task.CompletedTask
        : ChangeAsync(Task.WhenAll(missingAssetIds.Select(LoadAssetAsync).ToArray()), EquipMissing);

    public Task SetEquippedAssetsAsync(IEnumerable<Ref<TAsset>> assetRefs)
    {
        Ref<TAsset>[] references = [.. assetRefs];
        if (!IsDisposedWithLog()) return ChangeAsync(Task.FromResult(references), SetEquippedAssets, replacesAll: true);
        Dispose(references);
        return Task.CompletedTask;
    }

    public Task LoadAndEquipAssetAsync(string? assetId)
    {
        if (IsDisposedWithLog() || assetId == null) return Task.CompletedTask;
        return assetReferencesCache.TryGetNewReference(assetId, out var known) ? EquipAssetAsync(known) : ChangeAsync(LoadAsync(), Equip);

        async Task<Ref<TAsset>[]> LoadAsync()
        {
            var loaded = await LoadAssetAsync(assetId);
            if (loaded.Item?.Id is { } id && id != assetId)
                CrashReporter.LogWarning($"[AssetsController] loaded asset with ID {assetId} but the loaded instance has ID {id}");
            return [loaded];
        }
    }

    public Task EquipAssetAsync(Ref<TAsset> assetRef)
    {
        if (!IsDisposedWithLog() && assetRef.IsAlive) return ChangeAsync(Task.FromResult<Ref<TAsset>[]>([assetRef]), Equip);
        assetRef.Dispose();
        return Task.CompletedTask;
    }

    public Task UnequipAssetAsync(string? assetId) =>
        IsDisposedWithLog() || assetId == null ? Task.CompletedTask : ChangeAsync(Task.FromResult<Ref<TAsset>[]>([]), _ =>
        {
            assetsResolver.UnequipAsset(assetId);
            missingAssetIds = [.. missingAssetIds.Where(id => id != assetId)];
        });

    public Task UnequipAllAssetsAsync() =>
        IsDisposedWithLog() ? Task.CompletedTask : ChangeAsync(Task.FromResult<Ref<TAsset>[]>([]), SetEquippedAssets, replacesAll: true);

    public bool IsAssetEquipped(string? assetId) => !IsDisposedWithLog() && assetsResolver.IsAssetEquipped(assetId);

    /// <inheritdoc cref="AssetsResolver{TAsset}.IsAssetOnTop"/>
    public bool IsAssetOnTop(string? assetId) => !IsDisposedWithLog() && assetsResolver.IsAssetOnTop(assetId);

    public bool IsAssetResolved(string? assetId) => !IsDisposedWithLog() && assetsResolver.IsAssetResolved(assetId);

    public bool TryGetEquippedAsset(string? assetId, out Ref<TAsset> assetRef)
    {
        assetRef = default;
        return !IsDisposedWithLog() && assetReferencesCache.TryGetNewReference(assetId, out assetRef);
    }

    public void ReleaseUnequippedAssets()
    {
        if (!IsDisposedWithLog() && !ReleaseUnequippedAssetsAutomatically) ReleaseUnequipped();
    }

    /// <summary>Takes everything off the avatar. That may go on after this returns.</summary>
    public virtual void Dispose()
    {
        if (IsDisposed) return;
        IsDisposed = true;
        (Updated, GaveWay) = (null, null);
        DisposeAsync().Forget();
    }

    /// <summary>For those who load several together. What is asked for later still wins.</summary>
    protected Task EquipAssetsAsync(Task<Ref<TAsset>[]> loading) => ChangeAsync(loading, Equip);

    /// <summary>Newer versions of what is equipped. What gives way to something else meanwhile doesn't come back.</summary>
    protected Task RenewAssetsAsync(Task<Ref<TAsset>[]> loading) => ChangeAsync(loading, references =>
    {
        foreach (var reference in references)
        {
            Keep(reference);
            if (assetsResolver.IsAssetEquipped(reference.Item?.Id)) assetsResolver.EquipAsset(reference.Item);
        }
    });

    /// <summary>The controller owns the reference. A dead one, or one without an asset or an id, means that there is nothing.</summary>
    protected abstract Task<Ref<TAsset>> LoadAssetAsync(string assetId);

    /// <summary>Puts an asset on the avatar. Several can run side by side.</summary>
    protected abstract Task OnAssetEquippedAsync(TAsset asset);

    /// <summary>Takes an asset off, before new ones are put on.</summary>
    protected abstract Task OnAssetUnequippedAsync(TAsset asset);

    /// <summary>Whether an asset is still what it was under its id. If not, the avatar gets the newer one in its place.</summary>
    protected virtual bool IsSame(TAsset before, TAsset now) => true;

    /// <summary>Whether no rule sees a difference between two versions, so that the newer one just takes the other's place.</summary>
    protected virtual bool IsAlike(TAsset before, TAsset now) => false;

    /// <summary>Asks the rules anew, after they or what they look at changed.</summary>
    protected Task ValidateAndResolveAssetsAsync()
    {
        if (IsDisposed) return Task.CompletedTask;
        assetsResolver.ValidateAndResolveAssets();
        return AdjustResolvedAssetsAsync();
    }

    protected bool IsDisposedWithLog()
    {
        if (IsDisposed) CrashReporter.LogError("[AssetController] controller has been disposed but you are still trying to access it");
        return IsDisposed;
    }

    private async Task<Ref<TAsset>[]> LoadAsync(string[] assetIds, string rootSpan)
    {
        Task<Ref<TAsset>>[] loads = [.. assetIds.Select(LoadMeasuredAsync)];
        try
        {
            return await Task.WhenAll(loads);
        }
        catch
        {
            Dispose(loads.Where(load => load.IsCompletedSuccessfully).Select(load => load.Result));
            throw;
        }

        async Task<Ref<TAsset>> LoadMeasuredAsync(string assetId)
        {
            var span = CustomInstrumentationManager.Instance.StartChildSpanUnderSpan(rootSpan, assetId);
            try
            {
                return await LoadAssetAsync(assetId);
            }
            finally
            {
                CustomInstrumentationManager.Instance.FinishChildSpan(span);
            }
        }
    }

    // Nobody waits for what others load. What was asked for after a change that comes late is done again after it, so that the
    // last wish wins, however long an earlier one takes.
    private async Task ChangeAsync(Task<Ref<TAsset>[]> loading, Action<Ref<TAsset>[]> change, bool replacesAll = false)
    {
        var own = new Change();
        changes.Add(own);
        Ref<TAsset>[] loaded;
        try
        {
            loaded = await loading;
        }
        catch
        {
            changes.Remove(own);
            throw;
        }
        // A later one may have replaced all meanwhile.
        if (IsDisposed || !changes.Contains(own))
        {
            Dispose(loaded);
            return;
        }
        own.Make = () => change(loaded);
        if (replacesAll) changes.RemoveRange(0, changes.IndexOf(own));
        foreach (var next in changes[changes.IndexOf(own)..]) next.Make?.Invoke();
        changes.RemoveRange(0, changes.TakeWhile(earlier => earlier.Make != null).Count());
        await AdjustResolvedAssetsAsync();
    }

    private void SetEquippedAssets(Ref<TAsset>[] references)
    {
        missingAssetIds = [];
        foreach (var reference in references) Keep(reference);
        assetsResolver.SetEquippedAssets(references.Select(reference => reference.Item), latestAssetIds);
    }

    private void Equip(Ref<TAsset>[] references)
    {
        foreach (var reference in references)
        {
            Keep(reference);
            if (reference.Item?.Id is not { } id) continue;
            // What hides it gives way, as to anything that is put on last.
            if (!assetsResolver.IsAssetOnTop(id)) assetsResolver.UnequipAsset(id);
            if (missingAssetIds.Length > 0 && !assetsResolver.IsAssetEquipped(id)) latestAssetIds.Add(id);
            assetsResolver.EquipAsset(reference.Item);
            missingAssetIds = [.. missingAssetIds.Where(missing => missing != id)];
        }
    }

    // Some may have been taken off meanwhile, or put on anew.
    private void EquipMissing(Ref<TAsset>[] references)
    {
        string[] wanted = [.. WantedAssetIds];
        foreach (var reference in references) Keep(reference);
        TAsset[] late = [.. references.Select(reference => reference.Item).OfType<TAsset>()
            .Where(asset => missingAssetIds.Contains(asset.Id) || assetsResolver.IsAssetEquipped(asset.Id))];
        missingAssetIds = [.. missingAssetIds.Except(late.Select(asset => asset.Id!))];
        assetsResolver.SetEquippedAssets([.. late, .. assetsResolver.EquippedAssets], latestAssetIds);
        GaveWay?.Invoke(wanted.Except(WantedAssetIds));
    }

    private void Keep(Ref<TAsset> reference)
    {
        if (reference.Item is { } asset && assetReferencesCache.TryGetNewReference(asset.Id, out var former))
        {
            if (IsSame(former.Item!, asset)) former.Dispose();
            else formerVersions.Add(former);
        }
        assetReferencesCache.Cache(reference);
    }

    private async Task AdjustResolvedAssetsAsync()
    {
        if (adjustmentOperation != null)
        {
            await adjustmentOperation;
            return;
        }
        var operation = adjustmentOperation = new();
        var isChanged = false;
        try
        {
            while (Calculate())
            {
                await Task.WhenAll(assetsResolver.RemovedResolvedAssets.Select(asset => TryAsync(OnAssetUnequippedAsync, asset, "unequip")).ToArray());
                await Task.WhenAll(assetsResolver.AddedResolvedAssets.Select(asset => TryAsync(OnAssetEquippedAsync, asset, "equip")).ToArray());
            }
            if (ReleaseUnequippedAssetsAutomatically) ReleaseUnequipped();
        }
        finally
        {
            adjustmentOperation = null;
            operation.TrySetResult();
        }
        if (isChanged) Updated?.Invoke();

        bool Calculate()
        {
            assetsResolver.CalculateResolvedAssetsAdjustment();
            isChanged |= assetsResolver.EquippedAssetsAdjusted;
            return assetsResolver.AddedResolvedAssets.Count + assetsResolver.RemovedResolvedAssets.Count > 0;
        }
    }

    private static async Task TryAsync(Func<TAsset, Task> hook, TAsset asset, string action)
    {
        try
        {
            await hook(asset);
        }
        catch (Exception exception)
        {
            CrashReporter.LogError($"[AssetController] an exception was thrown when trying to {action} the asset {asset.Id}.\n{exception}");
        }
    }

    private void ReleaseUnequipped()
    {
        Dispose(formerVersions);
        formerVersions.Clear();
        foreach (var id in assetReferencesCache.GetCachedIds())
            if (!assetsResolver.IsAssetEquipped(id) && !assetsResolver.IsAssetResolved(id)) assetReferencesCache.Release(id);
    }

    private async Task DisposeAsync()
    {
        assetsResolver.UnequipAllAssetsWithoutValidation();
        await AdjustResolvedAssetsAsync();
        Dispose(formerVersions);
        assetReferencesCache.ReleaseAllReferences();
        assetsResolver.Dispose();
    }

    private static void Dispose(IEnumerable<Ref<TAsset>> references)
    {
        foreach (var reference in references) reference.Dispose();
    }

    private sealed class Change
    {
        public Action? Make { get; set; }
    }
}
