/*
 * Puts local classes behind the interfaces that the app otherwise fills with services of an
 * account. NoAuthAppInstaller hands these installers to ServiceManager together and switches off
 * the usual ones for the same work. Install only registers; where a factory needs another service,
 * it looks it up when it runs, so that service may come from a different installer. Initialize is
 * for what needs the finished registrations.
 */
using Moxaris.Assets;
using Moxaris.Closet;
using Moxaris.Components.Avatars;
using Moxaris.Components.Avatars.Context;
using Moxaris.Components.DataRepositoryFramework;
using Moxaris.Components.Shaders;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Service;
using Moxaris.CustomWearables.Styles;
using Moxaris.Looks;
using Moxaris.UiDataProviders.Install;

namespace Moxaris.Apps.WithoutSignIn;

/// <summary>Files of the user stay on this device.</summary>
public sealed class NoAuthAccountServicesInstaller : IMoxarisInstaller
{
    public void Install(MoxarisContainerBuilder builder) => builder.Register<MoxarisLocalS3Service>().As<IMoxarisS3Service>();
}

/// <summary>The avatar, and what makes avatars live.</summary>
public sealed class NoAuthAvatarServicesInstaller : IMoxarisInstaller, IMoxarisInitializer
{
    public void Install(MoxarisContainerBuilder builder) => builder.Register<LocalAvatarService>().As<IAvatarService>();

    public Task Initialize()
    {
        // The context is shared by the whole app and built from the services, so it can't be made
        // during Install.
        DefaultAvatarsContext.Instance = AvatarsContextFactory.CreateContextOfServices();
        return Task.CompletedTask;
    }
}

public sealed class NoAuthLooksServicesInstaller : IMoxarisInstaller
{
    public void Install(MoxarisContainerBuilder builder)
    {
        // The files come from the MoxarisLocalS3Service that NoAuthAccountServicesInstaller
        // registers. TryGet lets the looks start without it too.
        builder.Register(() => new LooksService(null, ServiceManager.TryGet<IMoxarisS3Service>(), isLocal: true)).As<ILooksService>();
        builder.Register<UnsavedLook>();
    }
}

/// <summary>What people make themselves: designs, styles, patterns and colours. Pictures on designs are files of theirs.</summary>
/// <param name="customHairShader">Null for that of the app.</param>
public sealed class NoAuthUserDataServicesInstaller(MoxarisShaderInfo? customHairShader = null) : IMoxarisInstaller, IMoxarisInitializer
{
    public void Install(MoxarisContainerBuilder builder)
    {
        builder.Register<LocalClosetService>().As<IClosetService>();
        builder.Register<LocalWearableService>().AsSelf().As<IWearableService>();
        builder.Register(() => new DiskStyleDataRepository(StyleServiceStates.CustomStyle, ServiceManager.Need<MoxarisAppStateManager>()))
            .As<IDataRepository<Style>>();
        builder.Register<CustomPatternLocalLoaderService>().As<ICustomPatternService>();
        // The key names the storage on the device. With another key, colours saved earlier would
        // no longer be found, and hair and skin must not share one.
        builder.Register(() => OnThisDevice<CustomHairColorData>("custom_hair_data", color => color.Id, (color, id) => color.Id = id))
            .As<IDataRepository<CustomHairColorData>>();
        builder.Register(() => OnThisDevice<SkinColorData>("custom_skin_data", color => color.Id, (color, id) => color.Id = id))
            .As<IDataRepository<SkinColorData>>();
        // Worked out while Install runs, not when the service is made: if no shader was passed,
        // MoxarisShaders.PluroHair has to be there by then.
        builder.Register<HairColorService>().WithParameter(customHairShader ?? MoxarisShaders.PluroHair!);
        builder.Register<SkinColorService>();
    }

    public Task Initialize()
    {
        // UiDataProvidersInstaller is switched off in this kind of app, so its link to the closet
        // is made from here.
        UiDataProvidersInstaller.FollowCloset();
        return Task.CompletedTask;
    }

    /// <summary>
    /// Keeps a memory cache in front of the disk. Both get the same idOf, so they agree on which
    /// record is which.
    /// </summary>
    private static MemoryCachedDataRepository<T> OnThisDevice<T>(string storageKey, Func<T, string?> idOf, LocalDiskDataRepository<T>.SetId setId) =>
        new(new LocalDiskDataRepository<T>(storageKey, idOf, setId), idOf);
}
