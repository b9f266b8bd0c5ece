/*
 * Registers the services for the content catalogues and loads the catalogues at the start, with
 * HoldsUpOthers deciding whether the start waits for them.
 */
using Moxaris.Models;

namespace Moxaris.Assets;

/// <summary>Loads the content catalogues.</summary>
[AutoResolve(23)]
public sealed class AddressableServicesInstaller : IMoxarisInstaller, IMoxarisInitializer
{
    /// <summary>Whether later services start only then. Otherwise whoever makes an avatar waits for them.</summary>
    public bool HoldsUpOthers { get; init; }

    public int OperationOrder => DefaultInstallationGroups.DefaultServices;

    public void Install(MoxarisContainerBuilder builder)
    {
        ContentTypes.Register();
        builder.Register<DummyContentOverrideService>().As<IContentOverrideService>();
        builder.Register<AddressablesCatalogProvider>();
        builder.Register<AddressablesCatalogService>();
    }

    public Task Initialize()
    {
        var loading = Load();
        // The caller gets the loading task itself and waits for it, failures included. Otherwise
        // the load runs on unobserved and the start goes on at once.
        if (HoldsUpOthers) return loading;
        loading.Forget();
        return Task.CompletedTask;
    }

    private async Task Load()
    {
        var provider = ServiceManager.Need<AddressablesCatalogProvider>(this);
        var service = ServiceManager.Need<AddressablesCatalogService>(this);
        // With the flag on, "static" and the dynamic type are tried first, and the four usual
        // types follow only if no catalogues are loaded after that. With the flag off, the usual
        // ones are loaded straight away.
        if (FeatureManager.IsOn(TavrelFeatureFlags.LoadDynamicContent))
            await service.LoadCatalogsAsync(provider.BaseUrl, provider.DynContentTypes, provider.DynBaseUrl);
        // Also where nobody offers any other.
        if (!service.AreCatalogsLoaded) await service.LoadCatalogsAsync(provider.BaseUrl, provider.ContentTypes);
    }
}
