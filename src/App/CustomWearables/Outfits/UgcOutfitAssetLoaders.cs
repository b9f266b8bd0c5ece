/*
 * Both loaders pass the metadata, a wearable and the level of detail to the same builder, and
 * differ in where the wearable comes from. One takes a stored design, the other makes a default
 * from the template. SupportedTypes tells which type of outfit each one answers for.
 */
using Moxaris.Components.Avatars;

namespace Moxaris.CustomWearables.Outfits;

/// <summary>Clothes that people designed.</summary>
public sealed class UgcOutfitAssetLoader(IUgcOutfitAssetBuilder ugcOutfitAssetBuilder, IUgcWearableDefinitionService ugcWearableDefinitionService)
    : OutfitAssetLoaderBase
{
    public override IReadOnlyList<string> SupportedTypes { get; } = [OutfitAssetType.Ugc];

    /// <summary>
    /// A design that the metadata already carries wins, and the service is asked only without one.
    /// If it finds nothing either, the builder gets null.
    /// </summary>
    protected override async Task<OutfitAsset?> LoadOutfitAssetAsync(OutfitAssetMetadata metadata, string lod) =>
        await ugcOutfitAssetBuilder.BuildOutfitAssetAsync(metadata.Id!,
            metadata.GetUgcwWearable() ?? await ugcWearableDefinitionService.FetchAsync(metadata.Id!), metadata, lod);
}

/// <summary>Templates as they are before anybody designs something on them.</summary>
public sealed class UgcDefaultOutfitAssetLoader(IUgcOutfitAssetBuilder ugcOutfitAssetBuilder, IAssetLoader<UgcTemplateAsset> templateLoader)
    : OutfitAssetLoaderBase
{
    private readonly DefaultWearableCreator defaultWearableCreator = new(templateLoader);

    public override IReadOnlyList<string> SupportedTypes { get; } = [OutfitAssetType.UgcDefault];

    protected override async Task<OutfitAsset?> LoadOutfitAssetAsync(OutfitAssetMetadata metadata, string lod) =>
        await ugcOutfitAssetBuilder.BuildOutfitAssetAsync(metadata.Id!, await defaultWearableCreator.CreateAsync(metadata.Id), metadata, lod);
}
