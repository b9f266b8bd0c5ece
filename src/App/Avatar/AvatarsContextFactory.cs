using Moxaris.Assets;

namespace Moxaris.Components.Avatars;

public static class AvatarsContextFactory
{
    /// <summary>Loaders and services over one source of assets.</summary>
    public static AvatarsContext CreateContext(IAssetsService assetsService)
    {
        var staticWearableLoader = new StaticWearableLoader(assetsService);
        var blendShapeLoader = new BlendShapeLoader(assetsService);
        return new()
        {
            SpeciesLoader = new SpeciesLoader(assetsService),
            BlendShapeLoader = blendShapeLoader.AssetLoader,
            BlendShapePresetLoader = blendShapeLoader.PresetLoader,
            MaterialLoader = new MaterialLoader(assetsService),
            SkinColorLoader = new SkinColorLoader(assetsService),
            TattooLoader = new TattooLoader(assetsService),
            MakeupLoader = new MakeupLoader(assetsService),
            MakeupColorLoader = new MakeupColorLoader(assetsService),
            OutfitAssetLoader = new GroupedOutfitAssetLoader(new StaticOutfitAssetLoader(staticWearableLoader)),
            RefittingService = new RefittingService(new UtilityVectorService(assetsService)),
            OutfitMetadataServicesBySpecies = MoxariSpecies.All.ToDictionary(species => species, IOutfitAssetMetadataService (species) => new OutfitAssetMetadataService(species, staticWearableLoader)),
        };
    }
}
