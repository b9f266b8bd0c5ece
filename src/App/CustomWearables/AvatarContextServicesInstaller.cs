using Moxaris.Components.Avatars;
using Moxaris.Components.Avatars.Context;
using Moxaris.CustomWearables.Outfits;

namespace Moxaris.CustomWearables;

/// <summary>What avatars need to wear designs: the templates of these, their pieces, and pictures that people put on them.</summary>
[AutoResolve(11)]
public sealed class AvatarContextServicesInstaller : IMoxarisInstaller
{
    public void Install(MoxarisContainerBuilder builder)
    {
        builder.Register<ProjectedTexturesProvider>();
        builder.Register<UgcTemplateLoader>().As<IAssetLoader<UgcTemplateAsset>>();
        builder.Register<UgcElementLoader>().As<IAssetLoader<UgcElementAsset>>();
        builder.Register<UgcTemplateDataService>().As<IUgcTemplateDataService>();
        builder.Register<ProjectedTextureRemoteLoaderService>().As<IProjectedTextureService>();
    }
}
