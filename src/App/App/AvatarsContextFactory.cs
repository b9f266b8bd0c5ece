using Moxaris.Assets;
using Moxaris.CustomWearables.Outfits;
using Moxaris.CustomWearables.Service;

namespace Moxaris.Components.Avatars;

public static class AvatarsContextFactory
{
    /// <summary>Over the registered services: avatars wear what these know, also colours and designs of the user's own.</summary>
    public static AvatarsContext CreateContextOfServices()
    {
        var assets = ServiceManager.Need<IAssetsService>();
        return CreateContext(
            assets,
            ServiceManager.TryGet<HairColorService>() is { } hairColors ? new AvatarUgcMaterialLoader(hairColors, assets) : null,
            ServiceManager.TryGet<SkinColorService>() is { } skinColors ? new AvatarUgcSkinColorLoader(skinColors) : null,
            ServiceManager.TryGet<IPluroMaterialBuilder>(),
            ServiceManager.TryGet<IUgcWearableDefinitionService>(),
            ServiceManager.TryGet<IShaderlessAssetService>(),
            ServiceManager.TryGet<IUgcTemplateDataService>());
    }

    /// <summary>Loaders and services over one source of assets.</summary>
    /// <param name="materialLoader">Knows hair colours of the user's own as well.</param>
    /// <param name="skinColorLoader">The same for skin.</param>
    /// <param name="pluroMaterialBuilder">Knows patterns of users. Without it, designs have only those that come with the app.</param>
    /// <param name="shaderlessService">By default one over the same assets.</param>
    /// <param name="ugcWearableDefinitionService">Without it, nobody wears what people designed.</param>
    /// <param name="ugcTemplateDataService">Knows the templates of designs. By default one over the same assets.</param>
    /// <param name="staticWearableLoader">Loads the clothes that aren't designs. By default one over the same assets.</param>
    public static AvatarsContext CreateContext(
        IAssetsService assetsService, ISlottedAssetLoader<MaterialAsset>? materialLoader = null, IAssetLoader<ColorAsset>? skinColorLoader = null,
        IPluroMaterialBuilder? pluroMaterialBuilder = null, IUgcWearableDefinitionService? ugcWearableDefinitionService = null,
        IShaderlessAssetService? shaderlessService = null, IUgcTemplateDataService? ugcTemplateDataService = null,
        IAssetLoader<StaticWearableAsset>? staticWearableLoader = null)
    {
        shaderlessService ??= new ShaderlessAssetService(assetsService);
        staticWearableLoader ??= new StaticWearableLoader(assetsService, shaderlessService);
        ugcTemplateDataService ??= new UgcTemplateDataService(assetsService);
        var (templateLoader, elementLoader) = (new UgcTemplateLoader(assetsService, ugcTemplateDataService, shaderlessService),
            new UgcElementLoader(assetsService, ugcTemplateDataService, shaderlessService));
        var designs = UgcOutfitAssetBuilder.Make(templateLoader, elementLoader,
            pluroMaterialBuilder ?? new PluroMaterialBuilder(elementLoader,
                StyleTextures.Materials(assetsService), StyleTextures.Patterns(assetsService), null));
        var blendShapeLoader = new BlendShapeLoader(assetsService);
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
            OutfitAssetLoader = new GroupedOutfitAssetLoader(new StaticOutfitAssetLoader(staticWearableLoader),
                new UgcDefaultOutfitAssetLoader(designs, templateLoader),
                ugcWearableDefinitionService == null ? null : new UgcOutfitAssetLoader(designs, ugcWearableDefinitionService)),
            RefittingService = new RefittingService(new UtilityVectorService(assetsService)),
            OutfitMetadataServicesBySpecies = MoxariSpecies.All.ToDictionary(species => species,
                IOutfitAssetMetadataService (species) =>
                    new OutfitAssetMetadataService(species, staticWearableLoader, ugcTemplateDataService, ugcWearableDefinitionService)),
        };
    }
}
