using Moxaris.Apps.WithoutSignIn;
using Moxaris.Components.Avatars;
using Moxaris.Components.DI;
using Moxaris.Core;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;
using Moxaris.Looks;
using Moxaris.OwnAvatar;
using Moxaris.Stage;
using Moxaris.UI;
using Moxaris.UI.Gestures;
using Moxaris.UI.Widgets;
using Moxaris.UiDataProviders;
using Moxaris.Utils;

namespace Moxaris.Gallery.Demos;

/// <summary>Takes the place of the app: builds the stage and starts the services for somebody who has no account.</summary>
public sealed class DemoAppInitializer : Initializer
{
    protected override async Task InitializeAsync()
    {
        var input = new Node("Input");
        input.Add<InputProvider>();
        input.Add<HapticsController>();
        var cameras = LookStage.Make(StyleSheet.Light.Tint).VirtualCameraService.CameraController;
        ServiceManager.RegisterSelf(new PictureInPictureCameraProvider(cameras.OutputCamera, cameras.HoldFullScreen));
        await new NoAuthAppInstaller().InstallAsync();
        // There is one avatar on this device, as there is one of each user.
        ServiceManager.RegisterSelf<IUserUnifiedMoxari>(ServiceManager.Make<UserUnifiedMoxari>());
    }
}

/// <summary>Gets ready what the editors read. Nobody waits for it, and whoever needs what failed asks for it again.</summary>
public sealed class DemoPostServicesInitializer : Initializer
{
    protected override Task InitializeAsync()
    {
        CrashReporter.GuardAsync(ServiceManager.Need<ILooksService>().Initialize).Forget();
        CrashReporter.GuardAsync(AvatarCreatorUtil.CreateDefaultAvatar).Forget();
        ItemLists.PrepareAsync(ServiceManager.Ended).Forget();
        CrashReporter.GuardAsync(DefaultAvatarsContext.Instance!.RefittingService.WaitUntilReadyAsync).Forget();
        return Task.CompletedTask;
    }
}
