/*
 * Registers the services for designing clothes and for rendering their pictures with the
 * container, mostly under the interfaces by which others ask for them.
 */
using Moxaris.Assets;
using Moxaris.Components.Avatars.Context;
using Moxaris.CustomWearables.Service;
using Moxaris.Models;
using Moxaris.UGCW.Basic;

namespace Moxaris.Apps;

/// <summary>What people design clothes with, and the pictures of that. All of it is made at its first use.</summary>
[AutoResolve(13)]
public sealed class CustomWearableServiceInstaller : IMoxarisInstaller
{
    public int OperationOrder => DefaultInstallationGroups.DefaultServices + 1;

    public void Install(MoxarisContainerBuilder builder)
    {
        builder.Register<WearableRenderer>().As<IWearableRenderer>();
        builder.Register<StyleAssetsService>().As<IStyleAssetsService>();
        builder.Register<TemplateService>().As<ITemplateService>();
        // One registration answers to both interfaces; DesignSupplies asks for the second.
        builder.Register<UgcTemplatesFromCmsProvider>().As<IUgcTemplatesProvider>().As<IAssetsProvider<UgcTemplate>>();
        builder.Register<CustomWearableService>().As<ICustomWearableService>();
        builder.Register<DesignSupplies>();
        builder.Register<WearableSkinIconService>();
        builder.Register<SurfaceTextureIconRenderer>();
        // Needs a factory, since its first argument comes out of a call to StyleTextures. The Need
        // calls run when the renderer is made, not during Install.
        builder.Register(() => new StyleThumbnailRenderer(StyleTextures.Materials(ServiceManager.Need<IAssetsService>()),
            ServiceManager.Need<UgcPatternsProvider>()));
    }
}
