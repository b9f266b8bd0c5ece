/*
 * Builds an AvatarsContext whose loaders and services all rest on the assets service that is
 * passed in, save for material and skin colour loaders that the caller brings along.
 */
using Moxaris.Assets;

namespace Moxaris.Components.Avatars;

public static class AvatarsContextFactory
{
    /// <summary>Loaders and services over one source of assets.</summary>
    /// <param name="materialLoader">Knows hair colours of the user's own as well.</param>
    /// <param name="skinColorLoader">The same for skin.</param>
    public static AvatarsContext CreateContext(
        IAssetsService assetsService, ISlottedAssetLoader<MaterialAsset>? materialLoader = null, IAssetLoader<ColorAsset>? skinColorLoader = null)
    {
        // The outfit loader and the metadata service of each species share this one loader.
        var staticWearableLoader = new StaticWearableLoader(assetsService);
        // One object supplies both the blend shape loader and the preset loader of the context.
        var blendShapeLoader = new BlendShapeLoader(assetsService);
        // The dictionary is filled at once, with one metadata service for each species, so a
        // species listed twice in MoxariSpecies.All would throw here.
        return new()
        {
            SpeciesLoader = new SpeciesLoader(assetsService),
            BlendShapeLoader = blendShapeLoader.AssetLoader,
            BlendShapePresetLoader = blendShapeLoader.PresetLoader,
            MaterialLoader = materialLoader ?? new MaterialLoader(assetsService),
            SkinColorLoader = skinColorLoader ?? new SkinColorLoader(assetsService),
            TattooLoader = new TattooLoader(assetsService),
            MakeupLoader = new MakeupLoader(assetsService),
            MakeupColorLoader = new MakeupColorLoader(assetsService),
            OutfitAssetLoader = new GroupedOutfitAssetLoader(new StaticOutfitAssetLoader(staticWearableLoader)),
            RefittingService = new RefittingService(new UtilityVectorService(assetsService)),
            OutfitMetadataServicesBySpecies = MoxariSpecies.All.ToDictionary(species => species, IOutfitAssetMetadataService (species) => new OutfitAssetMetadataService(species, staticWearableLoader)),
        };
    }
}
