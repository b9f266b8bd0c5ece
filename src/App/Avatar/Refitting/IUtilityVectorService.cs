using Moxaris.Models;

namespace Moxaris.Components.Avatars;

/// <summary>Knows the points of the skin by which clothes are fitted.</summary>
public interface IUtilityVectorService
{
    /// <summary>The points on one body, "source", "male" or "female". The caller owns the reference, which is dead when there are none.</summary>
    Task<Ref<UtilityVectorContainer>> LoadAsync(string? vectorId);

    /// <summary>The part of the body that carries the wearable.</summary>
    UtilMeshName GetUtilityMeshFromAssetCategory(OutfitAsset asset);
}
