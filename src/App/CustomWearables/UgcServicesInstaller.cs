using Moxaris.Assets;
using Moxaris.Components.Avatars;
using Moxaris.Components.Avatars.Context;
using Moxaris.CustomWearables.Outfits;
using Moxaris.CustomWearables.Service;
using Moxaris.Engine.Assets;
using Moxaris.Models;

namespace Moxaris.Components.Ugc;

/// <summary>The pieces that designs are made of, and what makes clothes of them.</summary>
public sealed class UgcServicesInstaller : IMoxarisInstaller
{
    private static readonly object[] labels = ["elementcontainer"];

    public void Install(MoxarisContainerBuilder builder)
    {
        builder.Register(() => new LabeledAssetsProvider<ElementContainer>(ServiceManager.Get<IAssetsService>()!, labels, MergingMode.Intersection))
            .As<IAssetsProvider<ElementContainer>>();
        builder.Register<UgcTemplateDataService>().As<IUgcTemplateDataService>();
        builder.Register<UgcTemplateLoader>().As<IAssetLoader<UgcTemplateAsset>>();
        builder.Register<UgcElementLoader>().As<IAssetLoader<UgcElementAsset>>();
        builder.Register<UgcWearableDefinitionService>().As<IUgcWearableDefinitionService>();
        builder.Register<ProjectedTextureRemoteLoaderService>().As<IProjectedTextureService>();
        builder.Register<ProjectedTexturesProvider>();
        builder.Register(() => new UgcPatternsProvider(ServiceManager.Get<ICustomPatternService>()!,
            StyleTextures.Patterns(ServiceManager.Get<IAssetsService>()!)));
        builder.Register(() => new PluroMaterialBuilder(ServiceManager.Get<IAssetLoader<UgcElementAsset>>()!,
            StyleTextures.Materials(ServiceManager.Get<IAssetsService>()!), ServiceManager.Get<UgcPatternsProvider>(),
            ServiceManager.Get<ProjectedTexturesProvider>()))
                .As<IPluroMaterialBuilder>();
    }
}
