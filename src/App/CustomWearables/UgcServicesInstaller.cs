/*
 * Registers the services behind designed garments with the container: element containers, wearable
 * definitions, patterns and cloth materials. The lookups in ServiceManager stand inside factory
 * lambdas, so they happen when a factory runs and not while Install does.
 */
using Moxaris.Assets;
using Moxaris.Components.Avatars;
using Moxaris.Components.Avatars.Context;
using Moxaris.CustomWearables.Outfits;
using Moxaris.CustomWearables.Service;
using Moxaris.Engine.Assets;
using Moxaris.Models;

namespace Moxaris.Components.Ugc;

/// <summary>Designs that people have, the pieces that these are made of, and their cloth.</summary>
[AutoResolve(3)]
public sealed class UgcServicesInstaller : IMoxarisInstaller
{
    private static readonly object[] labels = ["elementcontainer"];

    public void Install(MoxarisContainerBuilder builder)
    {
        builder.Register(() => new LabeledAssetsProvider<ElementContainer>(ServiceManager.Need<IAssetsService>(), labels, MergingMode.Intersection))
            .As<IAssetsProvider<ElementContainer>>();
        builder.Register<UgcWearableDefinitionService>().As<IUgcWearableDefinitionService>();
        // Registered without an interface, because the material builder below asks for this very
        // class.
        builder.Register(() => new UgcPatternsProvider(ServiceManager.Need<ICustomPatternService>(),
            StyleTextures.Patterns(ServiceManager.Need<IAssetsService>())));
        // The loader and the assets are asked for with Need, patterns and projected textures only
        // with TryGet.
        builder.Register(() => new PluroMaterialBuilder(ServiceManager.Need<IAssetLoader<UgcElementAsset>>(),
            StyleTextures.Materials(ServiceManager.Need<IAssetsService>()), ServiceManager.TryGet<UgcPatternsProvider>(),
            ServiceManager.TryGet<ProjectedTexturesProvider>()))
                .As<IPluroMaterialBuilder>();
    }
}
