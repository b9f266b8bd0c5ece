using Moxaris.Models;

namespace Moxaris.Components.Avatars;

public static class UtilityMeshConverter
{
    private static readonly Dictionary<string, UtilMeshName> utilMeshFromAssetCategory = new (UtilMeshName Mesh, string[] Subcategories)[]
    {
        (UtilMeshName.bodysuit, ["underwear", "dress"]),
        (UtilMeshName.outerwear, ["hoodie", "jacket"]),
        (UtilMeshName.pants, ["shorts", "underwearBottom", "pants"]),
        (UtilMeshName.scalp, ["hairAccessory", "hair"]),
        (UtilMeshName.shirt, ["watch", "underwearTop", "shirt", "bracelet", "necklace"]),
        (UtilMeshName.shoes, ["shoes"]),
        (UtilMeshName.skirt, ["skirt"]),
        // Faces are the same on all bodies, and so is what is worn there or held.
        (UtilMeshName.none, ["eyebrows", "eyes", "mask", "glasses", "genericMoxari", "eyeColor", "lips", "customMoxari", "faceMask", "ring", "eyelashes", "jaw", "facialHair", "bag", "gloves", "nose", "teeth", "earrings", "hat", "ears"]),
    }.SelectMany(row => row.Subcategories.Select(subcategory => (subcategory, row.Mesh))).ToDictionary();

    /// <summary>The part of the body that carries the wearable, or none when it fits every body as it is.</summary>
    public static UtilMeshName GetUtilityMeshFromAssetCategory(OutfitAsset asset)
    {
        var subcategory = asset.Metadata.Subcategory;
        if (subcategory != null && utilMeshFromAssetCategory.TryGetValue(subcategory, out var mesh)) return mesh;
        CrashReporter.LogWarning($"[UtilityMeshConverter] no utility mesh mapping found for category {subcategory}");
        return UtilMeshName.none;
    }
}
