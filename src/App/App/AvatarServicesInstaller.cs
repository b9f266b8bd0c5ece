namespace Moxaris.Components.Avatars;

/// <summary>The user's avatar, and what makes avatars live.</summary>
public sealed class AvatarServicesInstaller : IMoxarisInstaller, IMoxarisInitializer
{
    public int OperationOrder => DefaultInstallationGroups.DefaultServices;

    public void Install(MoxarisContainerBuilder builder) => builder.Register<AvatarService>().As<IAvatarService>();

    public async Task Initialize()
    {
        // It needs a good part of all services, and what starts beside it waits for others. So they are made in frames of their own.
        await Waits.NextFrame();
        ServiceManager.TryGet<HairColorService>();
        await Waits.NextFrame();
        ServiceManager.TryGet<IPluroMaterialBuilder>();
        await Waits.NextFrame();
        DefaultAvatarsContext.Instance = AvatarsContextFactory.CreateContextOfServices();
    }
}
