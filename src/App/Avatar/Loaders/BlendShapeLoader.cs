/*
 * Offers two loaders, one for single face shapes and one for whole faces, which both read one
 * index of the catalogues. The index is built when a load first needs it: the faces give their
 * identifiers, then each shape is filed under its own id and added to the face that its key ends
 * with. A whole face is put together from its shapes, which it asks of the same loader that serves
 * single shapes, so both uses share what was loaded. The records hold plain values, so the content
 * they were read from is released again.
 */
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
    /// <summary>
    /// Cut off the key to get the id: "BlendShapeContainer_nose_female_varD" is the shape
    /// "nose_female_varD".
    /// </summary>
    private const string KeyPrefix = "BlendShapeContainer_";

    private readonly IAssetsService assetsService;
    private readonly KeptAnswer<Index> index = new(index => index.LocationsById.Count > 0);

    public BlendShapeLoader(IAssetsService assetsService)
    {
        this.assetsService = assetsService;
        AssetLoader = new OnceLoader<BlendShapeAsset>(LoadBlendShapeAsync);
        PresetLoader = new OnceLoader<BlendShapePresetAsset>(LoadPresetAsync);
    }

    /// <summary>
    /// Shapes are keyed without the prefix, faces by their identifier with its leading underscore,
    /// such as "_female_varD". A face is therefore loaded by that identifier, not by its full key.
    /// </summary>
    private sealed record Index(Dictionary<string, IResourceLocation> LocationsById, Dictionary<string, List<string>> ShapeIdsByPresetId);

    public IAssetLoader<BlendShapeAsset> AssetLoader { get; }

    public IAssetLoader<BlendShapePresetAsset> PresetLoader { get; }

    /// <summary>
    /// Takes the last two parts with their underscores. "nose_varD" has only one underscore and
    /// gives no match.
    /// </summary>
    [GeneratedRegex("_[^_]+_[^_]+$")]
    private static partial Regex PresetIdentifierEx { get; }

    public static DnaEntry[] GetDnaArray(IEnumerable<DNAItem> dna) => [.. dna.Select(item => new DnaEntry(item.Name ?? "", item.Value))];

    /// <summary>Null for a key that belongs to no face.</summary>
    public static string? GetPresetIdentifierFromPrimaryKey(string primaryKey) =>
        PresetIdentifierEx.Match(primaryKey) is { Success: true } match ? match.Value : null;

    // Before the catalogues are there nothing is found, and the next load looks again.
    private async Task<Index> IndexAsync()
    {
        var (locationsById, shapeIdsByPresetId) = (new Dictionary<string, IResourceLocation>(), new Dictionary<string, List<string>>());
        // Not awaited yet, so that it runs while the faces are looked up. Intersection asks for
        // locations that carry both labels.
        var shapes = assetsService.LoadResourceLocationsAsync<BlendShapeDataContainer>(["faceshape", RaceLabelResolver.GetRaceLabel()],
            MergingMode.Intersection);
        // All faces must be entered before the first shape is filed, or shapes would miss theirs.
        // A second face with the same identifier is logged and shares the list of the first.
        foreach (var location in await assetsService.LoadResourceLocationsAsync<BlendshapeDataFacePresetContainer>(
            ["facepreset", RaceLabelResolver.GetRaceLabel()], MergingMode.Intersection))
            if (GetPresetIdentifierFromPrimaryKey(location.PrimaryKey) is { } face && !shapeIdsByPresetId.TryAdd(face, []))
                CrashReporter.LogError("[BlendShapeLoader] duplicated preset identifier: " + location.PrimaryKey);
        foreach (var location in await shapes)
        {
            if (!location.PrimaryKey.StartsWith(KeyPrefix, StringComparison.Ordinal)) continue;
            var id = location.PrimaryKey[KeyPrefix.Length..];
            // Of two shapes with one id, the later location wins.
            if (locationsById.ContainsKey(id)) CrashReporter.LogError("[BlendShapeLoader] duplicated blend shape id: " + location.PrimaryKey);
            locationsById[id] = location;
            // A shape without a known face can still be loaded on its own.
            if (GetPresetIdentifierFromPrimaryKey(location.PrimaryKey) is { } face && shapeIdsByPresetId.TryGetValue(face, out var ids)) ids.Add(id);
        }
        return new(locationsById, shapeIdsByPresetId);
    }

    private async Task<BlendShapeAsset?> LoadBlendShapeAsync(string id)
    {
        if (!(await index.Get(IndexAsync)).LocationsById.TryGetValue(id, out var location)) return null;
        // Released when the method ends. GetDnaArray has copied the values into an array by then,
        // so nothing reads the container later.
        using var container = await assetsService.LoadAssetAsync<BlendShapeDataContainer>(location);
        return container.Item is { } shape ? new(id, AssetLod.Mid, shape.Type.ToString(), GetDnaArray(shape.DNA)) : null;
    }

    private async Task<BlendShapePresetAsset?> LoadPresetAsync(string id)
    {
        if (!(await index.Get(IndexAsync)).ShapeIdsByPresetId.TryGetValue(id, out var shapeIds)) return null;
        var shapes = new List<BlendShapeAsset>();
        // Answers come in the order of the ids, whichever load ends first. Each reference is given
        // back, also those of a face that turns out incomplete.
        foreach (var reference in await Task.WhenAll(shapeIds.Select(shapeId => AssetLoader.LoadAsync(shapeId, AssetLod.Mid))))
        {
            if (reference.Item is { } shape) shapes.Add(shape);
            reference.Dispose();
        }
        // With half of its shapes it would be another face.
        return shapes.Count == shapeIds.Count ? new(id, [.. shapes]) : null;
    }

    /// <summary>Keeps what it loaded, which is small.</summary>
    private sealed class OnceLoader<T>(Func<string, Task<T?>> load) : IAssetLoader<T> where T : class
    {
        /// <summary>
        /// A null answer isn't kept, so an id that wasn't found is looked up again the next time.
        /// </summary>
        private readonly KeptAnswers<string, T?> loads = new(asset => asset != null);

        public async Task<Ref<T>> LoadAsync(string? assetId, string lod)
        {
            if (string.IsNullOrEmpty(assetId)) return default;
            return await loads.Get(assetId, () => load(assetId)) is { } asset ? CreateRef.FromAny(asset) : default;
        }
    }
}
