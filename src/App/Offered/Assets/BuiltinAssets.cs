/*
 * Keeps a dictionary from keys and labels to the assets filed under them. SetAssets fills it from
 * the configured entries, and lookups by text read it through Find, while a location found earlier
 * carries its asset and needs no lookup. BuiltinAssetsAsset holds the entries as settings and
 * builds the index from them at first use.
 */
using Moxaris.Engine.Assets;

namespace Moxaris.Assets;

/// <summary>Assets that come with the app, by key and label.</summary>
public interface IBuiltinAssets
{
    bool TryGetAsset<T>(string key, [System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out T? asset) where T : class;

    bool TryGetAsset<T>(IResourceLocation location, [System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out T? asset) where T : class;

    IReadOnlyList<IResourceLocation> GetResourceLocations(string key, Type? type = null);

    IReadOnlyList<IResourceLocation> GetResourceLocations(IEnumerable<string> keys, MergingMode mergingMode, Type? type = null);
}

/// <inheritdoc/>
public sealed class BuiltinAssets : IBuiltinAssets
{
    /// <summary>
    /// A list is made only together with its first location, so none is empty and TryGetAsset may
    /// read element 0.
    /// </summary>
    private readonly Dictionary<string, List<Location>> assetsByKey = [];

    public BuiltinAssets(IEnumerable<Asset>? assets) => SetAssets(assets);

    public void SetAssets(IEnumerable<Asset>? assets)
    {
        assetsByKey.Clear();
        var known = new HashSet<EngineObject>();
        foreach (var entry in assets ?? [])
        {
            if (!entry.asset.IsAlive()) continue;
            // An asset becomes known only once it is filed, so one refused for an empty key can
            // still come in through a later entry that has a key.
            if (known.Contains(entry.asset))
                CrashReporter.LogError(
                    $"[{nameof(BuiltinAssets)}] found duplicated asset: {entry.asset} (key: {entry.key}. This key and labels will be ignored");
            else if (string.IsNullOrEmpty(entry.key))
                CrashReporter.LogError($"[{nameof(BuiltinAssets)}] found asset with null or empty key: {entry.asset}. The asset will not be added");
            else
            {
                known.Add(entry.asset);
                Add(new(entry.key, entry.asset), entry.labels ?? []);
            }
        }
    }

    /// <summary>Only the first asset of the key is looked at.</summary>
    public bool TryGetAsset<T>(string key, [System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out T? asset) where T : class =>
        (asset = Find(key)?[0].Asset as T) != null;

    public bool TryGetAsset<T>(IResourceLocation location, [System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out T? asset) where T : class =>
        (asset = (location as Location)?.Asset as T) != null;

    /// <summary>
    /// Checks all assets of the key, unlike TryGetAsset. With a texture and then a material under
    /// "hat", asking TryGetAsset for a material fails at the texture, but this finds the material.
    /// </summary>
    public IReadOnlyList<IResourceLocation> GetResourceLocations(string key, Type? type = null) =>
        Find(key) is { } found ? [.. found.Where(location => type == null || type.IsInstanceOfType(location.Asset))] : [];

    public IReadOnlyList<IResourceLocation> GetResourceLocations(IEnumerable<string> keys, MergingMode mergingMode, Type? type = null) =>
        mergingMode.Merge(keys.Select(key => GetResourceLocations(key, type)));

    private List<Location>? Find(string? key) => assetsByKey.GetValueOrDefault(key ?? "");

    private void Add(Location location, IEnumerable<string> labels)
    {
        // An entry with the key "hat" and the labels "wear" and "hat" is filed once under "hat"
        // and once under "wear"; without Distinct it would stand twice under "hat".
        foreach (var key in labels.Prepend(location.PrimaryKey).Distinct())
        {
            if (!assetsByKey.TryGetValue(key, out var found)) assetsByKey[key] = found = [];
            found.Add(location);
        }
    }

    public sealed class Asset
    {
        public string key = "";
        public EngineObject? asset;
        public List<string>? labels;
    }

    private sealed record Location(string PrimaryKey, EngineObject Asset) : IResourceLocation
    {
        public Type ResourceType => Asset.GetType();
    }
}

/// <summary>The list of those assets, as settings.</summary>
public sealed class BuiltinAssetsAsset : DataAsset
{
    public List<BuiltinAssets.Asset> assets = [];

    /// <summary>
    /// Built once and kept, so later changes to the list do not reach it.
    /// </summary>
    public BuiltinAssets BuiltinAssets => field ??= new(assets);
}
