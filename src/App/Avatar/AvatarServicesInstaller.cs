namespace Moxaris.Components.Avatars;

/// <summary>The user's avatar, and what makes avatars live.</summary>
public sealed class AvatarServicesInstaller : IMoxarisInstaller, IMoxarisInitializer
{
    public int OperationOrder => DefaultInstallationGroups.DefaultServices;

    public void Install(MoxarisContainerBuilder builder) => builder.Register<AvatarService>().As<IAvatarService>();

    public Task Initialize()
    {
        DefaultAvatarsContext.Instance = AvatarsContextFactory.CreateContextOfServices();
        return Task.CompletedTask;
    }
}
