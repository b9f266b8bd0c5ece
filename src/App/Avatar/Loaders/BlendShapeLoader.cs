using System.Text.RegularExpressions;
using Moxaris.Assets;
using Moxaris.Engine.Assets;
using Moxaris.Models;

namespace Moxaris.Components.Avatars;

/// <summary>
/// Loads face shapes and whole faces. A shape belongs to the face whose identifier its own id ends with, such as
/// "nose_female_varD" to "_female_varD".
/// </summary>
public sealed partial class BlendShapeLoader
{
    private const string KeyPrefix = "BlendShapeContainer_";

    private readonly IAssetsService assetsService;
    private readonly Dictionary<string, IResourceLocation> locationsById = [];
    private readonly Dictionary<string, List<string>> blendShapeIdsByPresetId = [];
    private Task? indexing;

    public BlendShapeLoader(IAssetsService assetsService)
    {
        this.assetsService = assetsService;
        AssetLoader = new OnceLoader<BlendShapeAsset>(LoadBlendShapeAsync);
        PresetLoader = new OnceLoader<BlendShapePresetAsset>(LoadPresetAsync);
    }

    public IAssetLoader<BlendShapeAsset> AssetLoader { get; }

    public IAssetLoader<BlendShapePresetAsset> PresetLoader { get; }

    [GeneratedRegex("_[^_]+_[^_]+$")]
    private static partial Regex PresetIdentifierEx { get; }

    public static DnaEntry[] GetDnaArray(IEnumerable<DNAItem> dna) => [.. dna.Select(item => new DnaEntry(item.Name ?? "", item.Value))];

    /// <summary>Null for a key that belongs to no face.</summary>
    public static string? GetPresetIdentifierFromPrimaryKey(string primaryKey) =>
        PresetIdentifierEx.Match(primaryKey) is { Success: true } match ? match.Value : null;

    // Before the catalogues are there nothing is found, and the next load looks again.
    private async Task IndexOnceAsync()
    {
        var indexing = this.indexing ??= IndexAsync();
        try
        {
            await indexing;
        }
        finally
        {
            if (locationsById.Count == 0 && this.indexing == indexing) this.indexing = null;
        }
    }

    private async Task IndexAsync()
    {
        var shapes = assetsService.LoadResourceLocationsAsync<BlendShapeDataContainer>(["faceshape", RaceLabelResolver.GetRaceLabel()],
            MergingMode.Intersection);
        foreach (var location in await assetsService.LoadResourceLocationsAsync<BlendshapeDataFacePresetContainer>(
            ["facepreset", RaceLabelResolver.GetRaceLabel()], MergingMode.Intersection))
            if (GetPresetIdentifierFromPrimaryKey(location.PrimaryKey) is { } face && !blendShapeIdsByPresetId.TryAdd(face, []))
                CrashReporter.LogError("[BlendShapeLoader] duplicated preset identifier: " + location.PrimaryKey);
        foreach (var location in await shapes)
        {
            if (!location.PrimaryKey.StartsWith(KeyPrefix, StringComparison.Ordinal)) continue;
            var id = location.PrimaryKey[KeyPrefix.Length..];
            if (locationsById.ContainsKey(id)) CrashReporter.LogError("[BlendShapeLoader] duplicated blend shape id: " + location.PrimaryKey);
            locationsById[id] = location;
            if (GetPresetIdentifierFromPrimaryKey(location.PrimaryKey) is { } face && blendShapeIdsByPresetId.TryGetValue(face, out var ids)) ids.Add(id);
        }
    }

    private async Task<BlendShapeAsset?> LoadBlendShapeAsync(string id)
    {
        await IndexOnceAsync();
        if (!locationsById.TryGetValue(id, out var location)) return null;
        using var container = await assetsService.LoadAssetAsync<BlendShapeDataContainer>(location);
        return container.Item is { } shape ? new(id, AssetLod.Mid, shape.Type.ToString(), GetDnaArray(shape.DNA)) : null;
    }

    private async Task<BlendShapePresetAsset?> LoadPresetAsync(string id)
    {
        await IndexOnceAsync();
        if (!blendShapeIdsByPresetId.TryGetValue(id, out var shapeIds)) return null;
        var shapes = new List<BlendShapeAsset>();
        foreach (var reference in await Task.WhenAll(shapeIds.Select(shapeId => AssetLoader.LoadAsync(shapeId, AssetLod.Mid))))
        {
            if (reference.Item is { } shape) shapes.Add(shape);
            reference.Dispose();
        }
        return new(id, [.. shapes]);
    }

    /// <summary>Keeps what it loaded, which is small.</summary>
    private sealed class OnceLoader<T>(Func<string, Task<T?>> load) : IAssetLoader<T> where T : class
    {
        private readonly Dictionary<string, Task<T?>> loads = [];

        public async Task<Ref<T>> LoadAsync(string? assetId, string lod)
        {
            if (string.IsNullOrEmpty(assetId)) return default;
            if (!loads.TryGetValue(assetId, out var loading)) loads[assetId] = loading = load(assetId);
            T? asset = null;
            try
            {
                asset = await loading;
            }
            finally
            {
                // The next one tries again.
                if (asset == null && loads.GetValueOrDefault(assetId) == loading) loads.Remove(assetId);
            }
            return asset != null ? CreateRef.FromAny(asset) : default;
        }
    }
}
