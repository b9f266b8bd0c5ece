using Moxaris.Assets;

namespace Moxaris.Components.Avatars;

/// <summary>The user's avatar, and what makes avatars live.</summary>
public sealed class AvatarServicesInstaller : IMoxarisInstaller
{
    public void Install(MoxarisContainerBuilder builder)
    {
        builder.Register<AvatarService>().As<IAvatarService>();
        builder.Register<AvatarDresser>();
    }
}
