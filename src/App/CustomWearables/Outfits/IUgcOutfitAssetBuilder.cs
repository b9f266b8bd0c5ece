using Moxaris.Components.Avatars;
using Moxaris.CustomWearables.Model;

namespace Moxaris.CustomWearables.Outfits;

/// <summary>Makes of a design something that an avatar can wear.</summary>
public interface IUgcOutfitAssetBuilder
{
    /// <summary>The caller's; null when there is nothing to build or its template is missing.</summary>
    Task<OutfitAsset?> BuildOutfitAssetAsync(string wearableId, Wearable? wearable, OutfitAssetMetadata metadata, string lod);
}
