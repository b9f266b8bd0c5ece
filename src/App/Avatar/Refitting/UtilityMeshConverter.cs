using Moxaris.Models;

namespace Moxaris.Components.Avatars;

public static class UtilityMeshConverter
{
    /// <summary>The part of the body that carries the wearable, or none when it fits every body as it is.</summary>
    public static UtilMeshName GetUtilityMeshFromAssetCategory(OutfitAsset asset)
    {
        var subcategory = asset.Metadata.Subcategory;
        if (subcategory != null && UtilityVectorContainer.UtilMeshFromAssetCategory.TryGetValue(subcategory, out var mesh)) return mesh;
        CrashReporter.LogWarning($"[UtilityMeshConverter] no utility mesh mapping found for category {subcategory}");
        return UtilMeshName.none;
    }
}
