namespace Moxaris.Components.Avatars;

/// <summary>The user's avatar, and what makes avatars live.</summary>
public sealed class AvatarServicesInstaller : IMoxarisInstaller, IMoxarisInitializer
{
    public int OperationOrder => DefaultInstallationGroups.DefaultServices;

    public void Install(MoxarisContainerBuilder builder) => builder.Register<AvatarService>().As<IAvatarService>();

    public async Task Initialize()
    {
        // It makes a good part of all services, and what starts beside it waits for others. The first half comes with this one.
        await Waits.NextFrame();
        ServiceManager.Get<HairColorService>();
        await Waits.NextFrame();
        DefaultAvatarsContext.Instance = AvatarsContextFactory.CreateContextOfServices();
    }
}
