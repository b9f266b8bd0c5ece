namespace Moxaris.Components.Avatars;

/// <summary>Changes what is equipped because one asset comes or goes.</summary>
public interface IAssetsAdjustmentRule<TAsset> where TAsset : IAsset
{
    void Apply(HashSet<TAsset> assets, TAsset adjustedAsset);
}

/// <summary>Changes a set of assets until it is valid.</summary>
public interface IAssetsValidationRule<TAsset> where TAsset : IAsset
{
    void Apply(HashSet<TAsset> assets);
}

/// <summary>
/// Keeps two sets: what is equipped, which is what the user asked for as far as rules allow it, and what is resolved,
/// which is what the avatar really gets. Each rule runs once for each change, in the order of its list.
/// </summary>
internal sealed class AssetsResolver<TAsset> : IDisposable where TAsset : class, IAsset
{
    private readonly HashSet<TAsset> equippedAssets = new(new AssetEqualityComparer<TAsset>());
    private readonly TrackedHashSet<TAsset> resolvedAssets = new(new AssetEqualityComparer<TAsset>());
    private readonly HashSet<string> equippedAssetIds = [];
    private readonly HashSet<string> resolvedAssetIds = [];
    private readonly List<TAsset> addedResolvedAssets = [];
    private readonly List<TAsset> removedResolvedAssets = [];
    private readonly HashSet<string> lastEquippedAssetIds = [];
    private readonly Func<TAsset, TAsset, bool> isSame, isAlike;

    /// <param name="isSame">Whether an asset is still what it was under its id.</param>
    /// <param name="isAlike">Whether rules treat both the same.</param>
    public AssetsResolver(Func<TAsset, TAsset, bool> isSame, Func<TAsset, TAsset, bool> isAlike)
    {
        (this.isSame, this.isAlike) = (isSame, isAlike);
        resolvedAssets.BeginTracking();
    }

    /// <summary>What is equipped changed between the last two calculations.</summary>
    public bool EquippedAssetsAdjusted { get; private set; }

    public List<IAssetsAdjustmentRule<TAsset>> EquippingAdjustmentRules { get; } = [];

    public List<IAssetsAdjustmentRule<TAsset>> UnequippedAdjustmentRules { get; } = [];

    /// <summary>For what is equipped.</summary>
    public List<IAssetsValidationRule<TAsset>> ValidationRules { get; } = [];

    /// <summary>For what is resolved.</summary>
    public List<IAssetsValidationRule<TAsset>> ResolutionRules { get; } = [];

    public IReadOnlyCollection<TAsset> EquippedAssets => equippedAssets;

    public IReadOnlyCollection<string> EquippedAssetIds => equippedAssetIds;

    public IReadOnlyCollection<string> ResolvedAssetIds => resolvedAssetIds;

    public IReadOnlyList<TAsset> AddedResolvedAssets => addedResolvedAssets;

    public IReadOnlyList<TAsset> RemovedResolvedAssets => removedResolvedAssets;

    public bool IsAssetEquipped(string? assetId) => assetId != null && equippedAssetIds.Contains(assetId);

    public bool IsAssetResolved(string? assetId) => assetId != null && resolvedAssetIds.Contains(assetId);

    /// <summary>It is equipped, and nothing would give way if it were put on now.</summary>
    public bool IsAssetOnTop(string? assetId)
    {
        if (!IsAssetEquipped(assetId)) return false;
        var asset = equippedAssets.First(asset => asset.Id == assetId);
        var others = equippedAssets.Where(other => other != asset).ToHashSet();
        foreach (var rule in EquippingAdjustmentRules) rule.Apply(others, asset);
        return others.Count == equippedAssets.Count - 1;
    }

    /// <summary>Replaces all; only validation and resolution rules have a say.</summary>
    /// <param name="latestIds">What was put on last. Of the others before it, those go that don't go with it.</param>
    public void SetEquippedAssets(IEnumerable<TAsset?> assets, IReadOnlySet<string> latestIds)
    {
        TAsset[] all = [.. assets.OfType<TAsset>().Where(asset => asset.Id != null).DistinctBy(asset => asset.Id)];
        var others = new HashSet<TAsset>();
        foreach (var asset in all)
        {
            if (!latestIds.Contains(asset.Id!)) others.Add(asset);
            else
                foreach (var rule in EquippingAdjustmentRules) rule.Apply(others, asset);
        }
        equippedAssets.Clear();
        equippedAssets.UnionWith(all.Where(asset => latestIds.Contains(asset.Id!) || others.Contains(asset)));
        ValidateAndResolveAssets();
    }

    public void EquipAsset(TAsset? asset)
    {
        if (asset?.Id == null) return;
        if (equippedAssets.TryGetValue(asset, out var equipped))
        {
            if (isSame(equipped, asset)) return;
            equippedAssets.Remove(equipped);
            if (isAlike(equipped, asset))
            {
                equippedAssets.Add(asset);
                if (resolvedAssets.Remove(equipped)) resolvedAssets.Add(asset);
                return;
            }
        }
        else
        {
            foreach (var rule in EquippingAdjustmentRules) rule.Apply(equippedAssets, asset);
        }
        equippedAssets.Add(asset);
        ValidateAndResolveAssets();
    }

    public void UnequipAsset(string? assetId)
    {
        if (assetId == null || equippedAssets.FirstOrDefault(asset => asset.Id == assetId) is not { } removed) return;
        equippedAssets.Remove(removed);
        foreach (var rule in UnequippedAdjustmentRules) rule.Apply(equippedAssets, removed);
        ValidateAndResolveAssets();
    }

    /// <summary>The next calculation tells that all of them went.</summary>
    public void UnequipAllAssetsWithoutValidation()
    {
        equippedAssets.Clear();
        resolvedAssets.Clear();
        equippedAssetIds.Clear();
        resolvedAssetIds.Clear();
    }

    public void ValidateAndResolveAssets()
    {
        foreach (var rule in ValidationRules) rule.Apply(equippedAssets);
        resolvedAssets.Clear();
        resolvedAssets.UnionWith(equippedAssets);
        foreach (var rule in ResolutionRules) rule.Apply(resolvedAssets);
        Refill(equippedAssetIds, equippedAssets);
        Refill(resolvedAssetIds, resolvedAssets);
    }

    /// <summary>Tells what came and went since the last time, however often it changed between.</summary>
    public void CalculateResolvedAssetsAdjustment()
    {
        resolvedAssets.FinishTracking();
        addedResolvedAssets.Clear();
        addedResolvedAssets.AddRange(resolvedAssets.AddedItems);
        removedResolvedAssets.Clear();
        removedResolvedAssets.AddRange(resolvedAssets.RemovedItems);
        var isAnyChanged = false;
        foreach (var before in resolvedAssets.UnchangedItems)
        {
            if (!resolvedAssets.TryGetValue(before, out var now) || isSame(before, now)) continue;
            removedResolvedAssets.Add(before);
            addedResolvedAssets.Add(now);
            isAnyChanged = true;
        }
        resolvedAssets.BeginTracking();
        EquippedAssetsAdjusted = isAnyChanged || !equippedAssetIds.SetEquals(lastEquippedAssetIds);
        lastEquippedAssetIds.Clear();
        lastEquippedAssetIds.UnionWith(equippedAssetIds);
    }

    public void Dispose()
    {
        UnequipAllAssetsWithoutValidation();
        addedResolvedAssets.Clear();
        removedResolvedAssets.Clear();
        lastEquippedAssetIds.Clear();
    }

    private static void Refill(HashSet<string> ids, HashSet<TAsset> assets)
    {
        ids.Clear();
        foreach (var asset in assets) ids.Add(asset.Id!);
    }
}
