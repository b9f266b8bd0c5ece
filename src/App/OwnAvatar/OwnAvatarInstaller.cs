/*
 * Registers one class as both the user's avatar and the user's body, and another as the avatar's
 * icon source.
 */
using Moxaris.UI.Bars;
using Moxaris.UI.Widgets;

namespace Moxaris.OwnAvatar;

public sealed class OwnAvatarInstaller : IMoxarisInstaller
{
    public void Install(MoxarisContainerBuilder builder)
    {
        builder.Register<UserUnifiedMoxari>().As<IUserUnifiedMoxari>().As<IUserBody>();
        builder.Register<AvatarIcon>().As<IAvatarIconSource>();
    }
}
