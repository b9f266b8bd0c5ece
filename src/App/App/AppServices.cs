using Moxaris.Developer;
using Moxaris.OwnAvatar;

namespace Moxaris.Apps;

/// <summary>
/// What the app has to name when it starts. The installers of most subjects join every start by themselves, after these
/// (<see cref="AutoResolveAttribute"/>), and need no line here. A group (<see cref="IGroupedOperation.OperationOrder"/>) begins when the one
/// before it is ready, and its services get those of earlier groups in their constructors.
/// </summary>
internal static class AppServices
{
    public static IMoxarisInstaller[] Installers =>
    [
        new SettingsInstaller(),
        new CoreServicesInstaller(),
        new OwnAvatarInstaller(),
        new MobileServicesInstaller(),
        new UserDataServicesInstaller(),
        new ContentServicesInstaller(),
    ];

    /// <summary>What has no services of its own to install.</summary>
    public static IMoxarisInitializer[] Initializers =>
        [new AvatarServicesInitializer(), .. DevTools.IsAvailable ? (IMoxarisInitializer[])[new DeveloperMenuInitializer()] : []];
}
