using Moxaris.Utils;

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
    private readonly HashSet<TAsset> _equippedAssets = new(new AssetEqualityComparer<TAsset>());
    private readonly TrackedHashSet<TAsset> _resolvedAssets = new(new AssetEqualityComparer<TAsset>());
    private readonly HashSet<string> _equippedAssetIds = [];
    private readonly HashSet<string> _resolvedAssetIds = [];
    private readonly List<TAsset> _addedResolvedAssets = [];
    private readonly List<TAsset> _removedResolvedAssets = [];
    private readonly HashSet<string> _lastEquippedAssetIds = [];

    public AssetsResolver() => _resolvedAssets.BeginTracking();

    /// <summary>What is equipped changed between the last two calculations.</summary>
    public bool EquippedAssetsAdjusted { get; private set; }

    public List<IAssetsAdjustmentRule<TAsset>> EquippingAdjustmentRules { get; } = [];

    public List<IAssetsAdjustmentRule<TAsset>> UnequippedAdjustmentRules { get; } = [];

    /// <summary>For what is equipped.</summary>
    public List<IAssetsValidationRule<TAsset>> ValidationRules { get; } = [];

    /// <summary>For what is resolved.</summary>
    public List<IAssetsValidationRule<TAsset>> ResolutionRules { get; } = [];

    public IReadOnlyCollection<string> EquippedAssetIds => _equippedAssetIds;

    public IReadOnlyCollection<string> ResolvedAssetIds => _resolvedAssetIds;

    public IReadOnlyList<TAsset> AddedResolvedAssets => _addedResolvedAssets;

    public IReadOnlyList<TAsset> RemovedResolvedAssets => _removedResolvedAssets;

    public bool IsAssetEquipped(string? assetId) => assetId != null && _equippedAssetIds.Contains(assetId);

    public bool IsAssetResolved(string? assetId) => assetId != null && _resolvedAssetIds.Contains(assetId);

    /// <summary>Replaces all; only validation and resolution rules have a say.</summary>
    public void SetEquippedAssets(IEnumerable<TAsset?> assets)
    {
        _equippedAssets.Clear();
        foreach (var asset in assets)
            if (asset?.Id != null) _equippedAssets.Add(asset);
        ValidateAndResolveAssets();
    }

    public void EquipAsset(TAsset? asset)
    {
        if (asset?.Id == null || _equippedAssets.Contains(asset)) return;
        foreach (var rule in EquippingAdjustmentRules) rule.Apply(_equippedAssets, asset);
        _equippedAssets.Add(asset);
        ValidateAndResolveAssets();
    }

    public void UnequipAsset(string? assetId)
    {
        if (assetId == null || _equippedAssets.FirstOrDefault(asset => asset.Id == assetId) is not { } removed) return;
        _equippedAssets.Remove(removed);
        foreach (var rule in UnequippedAdjustmentRules) rule.Apply(_equippedAssets, removed);
        ValidateAndResolveAssets();
    }

    public void UnequipAllAssets() => SetEquippedAssets([]);

    /// <summary>The next calculation tells that all of them went.</summary>
    public void UnequipAllAssetsWithoutValidation()
    {
        _equippedAssets.Clear();
        _resolvedAssets.Clear();
        _equippedAssetIds.Clear();
        _resolvedAssetIds.Clear();
    }

    public void ValidateAndResolveAssets()
    {
        foreach (var rule in ValidationRules) rule.Apply(_equippedAssets);
        _resolvedAssets.Clear();
        _resolvedAssets.UnionWith(_equippedAssets);
        foreach (var rule in ResolutionRules) rule.Apply(_resolvedAssets);
        Refill(_equippedAssetIds, _equippedAssets);
        Refill(_resolvedAssetIds, _resolvedAssets);
    }

    /// <summary>Tells what came and went since the last time, however often it changed between.</summary>
    public void CalculateResolvedAssetsAdjustment()
    {
        _resolvedAssets.FinishTracking();
        _addedResolvedAssets.Clear();
        _addedResolvedAssets.AddRange(_resolvedAssets.AddedItems);
        _removedResolvedAssets.Clear();
        _removedResolvedAssets.AddRange(_resolvedAssets.RemovedItems);
        _resolvedAssets.BeginTracking();
        EquippedAssetsAdjusted = !_equippedAssetIds.SetEquals(_lastEquippedAssetIds);
        _lastEquippedAssetIds.Clear();
        _lastEquippedAssetIds.UnionWith(_equippedAssetIds);
    }

    public void Dispose()
    {
        UnequipAllAssetsWithoutValidation();
        _addedResolvedAssets.Clear();
        _removedResolvedAssets.Clear();
        _lastEquippedAssetIds.Clear();
    }

    private static void Refill(HashSet<string> ids, HashSet<TAsset> assets)
    {
        ids.Clear();
        foreach (var asset in assets) ids.Add(asset.Id!);
    }
}
