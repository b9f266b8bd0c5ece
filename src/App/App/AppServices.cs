using Moxaris.Assets;
using Moxaris.Closet;
using Moxaris.Components.Avatars;
using Moxaris.Components.Ugc;
using Moxaris.Components.Ugc.CustomPattern;
using Moxaris.Content;
using Moxaris.CustomWearables.Styles;
using Moxaris.Developer;
using Moxaris.Looks;
using Moxaris.OwnAvatar;
using Moxaris.Stage;
using Moxaris.UiDataProviders.Install;

namespace Moxaris.Apps;

/// <summary>
/// What starts with the app, in this order. A group (<see cref="IGroupedOperation.OperationOrder"/>) begins when the one
/// before it is ready, and its services get those of earlier groups in their constructors. A new service joins the
/// installer of its subject; a new installer gets a line here.
/// </summary>
internal static class AppServices
{
    public static IMoxarisInstaller[] Installers =>
    [
        new SettingsInstaller(),

        new MoxarisAppStateManagerInstaller(),
        new CoreServicesInstaller(),

        new AccountServicesInstaller(),

        new AddressableServicesInstaller { HoldsUpOthers = false },
        new AssetServiceInstaller(),
        new ImageLoaderInstaller(),
        new ProminentColorInstaller(),
        new NativeMobilePluginsInstaller(),
        new ClosetServiceInstaller(),
        new WearableServiceInstaller(),
        new AvatarCmsInstaller(),
        new CustomSkinServiceInstaller(),
        new CustomHairColorServiceInstaller(),
        new StyleServiceInstaller(),
        new CustomPatternServiceInstaller(),
        new ShaderlessAssetServiceInstaller(),
        new UgcServicesInstaller(),
        new AvatarServicesInstaller(),
        new StageServicesInstaller(),
        new OwnAvatarInstaller(),
        new MobileServicesInstaller(),
        new UserDataServicesInstaller(),
        new LooksServicesInstaller(),
        new ContentServicesInstaller(),
        new UiDataProvidersInstaller(),
        new LookUiDataProvidersInstaller(),

        new CustomWearableServiceInstaller(),
    ];

    /// <summary>What has no services of its own to install.</summary>
    public static IMoxarisInitializer[] Initializers => DevTools.IsAvailable ? [new DeveloperMenuInitializer()] : [];
}
