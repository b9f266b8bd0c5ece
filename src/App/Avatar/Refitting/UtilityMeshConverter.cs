using Moxaris.Models;

namespace Moxaris.Components.Avatars;

public static class UtilityMeshConverter
{
    /// <summary>What is no kind of its own, but may be found in stored assets.</summary>
    private static readonly (UtilMeshName Mesh, string[] Subcategories)[] others =
    [
        (UtilMeshName.bodysuit, ["underwear"]),
        (UtilMeshName.scalp, ["hairAccessory"]),
        (UtilMeshName.shirt, ["necklace"]),
        (UtilMeshName.none, ["eyes", "genericMoxari", "eyeColor", "lips", "customMoxari", "faceMask", "ring", "jaw", "gloves", "nose", "teeth", "ears"]),
    ];

    private static readonly Dictionary<string, UtilMeshName> utilMeshFromAssetCategory = WearableKind.All.Select(kind => (Subcategory: kind.Name.ToString(), Mesh: kind.Body))
        .Concat(others.SelectMany(row => row.Subcategories.Select(subcategory => (Subcategory: subcategory, row.Mesh))))
        .DistinctBy(row => row.Subcategory)
        .ToDictionary();

    /// <summary>The part of the body that carries the wearable, or none when it fits every body as it is.</summary>
    public static UtilMeshName GetUtilityMeshFromAssetCategory(OutfitAsset asset)
    {
        var subcategory = asset.Metadata.Subcategory;
        if (subcategory != null && utilMeshFromAssetCategory.TryGetValue(subcategory, out var mesh)) return mesh;
        CrashReporter.LogWarning($"[UtilityMeshConverter] no utility mesh mapping found for category {subcategory}");
        return UtilMeshName.none;
    }
}
