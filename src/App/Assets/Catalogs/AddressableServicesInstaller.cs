using Moxaris.Models;

namespace Moxaris.Assets;

/// <summary>Loads the content catalogues before any later service asks for an asset.</summary>
[AutoResolve(23)]
public sealed class AddressableServicesInstaller : IMoxarisInstaller, IMoxarisInitializer
{
    public int OperationOrder => DefaultInstallationGroups.DefaultServices;

    public void Install(MoxarisContainerBuilder builder)
    {
        ContentTypes.Register();
        builder.Register<DummyContentOverrideService>().As<IContentOverrideService>();
        builder.Register<AddressablesCatalogProvider>();
        builder.Register<AddressablesCatalogService>();
    }

    public async Task Initialize()
    {
        var provider = ServiceManager.Need<AddressablesCatalogProvider>(this);
        var service = ServiceManager.Need<AddressablesCatalogService>(this);
        if (FeatureManager.IsOn(TavrelFeatureFlags.LoadDynamicContent))
            await service.LoadCatalogsAsync(provider.BaseUrl, provider.DynContentTypes, provider.DynBaseUrl);
        // Also where nobody offers any other.
        if (!service.AreCatalogsLoaded) await service.LoadCatalogsAsync(provider.BaseUrl, provider.ContentTypes);
    }
}
