using Moxaris.Components.Avatars;
using Moxaris.CustomWearables.Model;

namespace Moxaris.CustomWearables.Outfits;

/// <summary>Has a builder for each level of detail, and one for those that have none.</summary>
public sealed class UgcOutfitAssetBuilder(IReadOnlyList<LodUgcOutfitAssetBuilder> lodBuilders, LodUgcOutfitAssetBuilder? defaultBuilder)
    : IUgcOutfitAssetBuilder
{
    /// <summary>Live cloth for all levels of detail, as it costs no more than baked maps.</summary>
    public static UgcOutfitAssetBuilder Make(IAssetLoader<UgcTemplateAsset> templateLoader,
        IAssetLoader<UgcElementAsset> elementLoader, IPluroMaterialBuilder pluroMaterialBuilder)
    {
        var builder = new LodUgcOutfitAssetBuilder(templateLoader, elementLoader, pluroMaterialBuilder);
        return new([builder], builder);
    }

    public Task<OutfitAsset?> BuildOutfitAssetAsync(string wearableId, Wearable? wearable, OutfitAssetMetadata metadata, string lod) =>
        TryGetBuilder(lod, out var builder) ? builder.BuildOutfitAssetAsync(wearableId, wearable, metadata) : Task.FromResult<OutfitAsset?>(null);

    public bool TryGetBuilder(string lod, [System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out LodUgcOutfitAssetBuilder? builder) =>
        (builder = lodBuilders.FirstOrDefault(builder => builder.Lod == lod) ?? defaultBuilder) != null;
}
