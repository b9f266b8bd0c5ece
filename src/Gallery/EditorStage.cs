using Moxaris.Components.DI;
using Moxaris.Engine.Objects;
using Moxaris.Stage;
using Moxaris.UI;
using Moxaris.UI.Gestures;
using Moxaris.UI.Widgets;

namespace Moxaris.Gallery;

/// <summary>The stage as editors need it: a drag turns whoever stands there, and a small window can show it.</summary>
internal static class EditorStage
{
    public static VirtualCameraController<MoxarisVirtualCameraCatalog> Make()
    {
        new Node("Input").Add<InputProvider>();
        var cameras = LookStage.Make(StyleSheet.Light.Tint).VirtualCameraService.CameraController;
        ServiceManager.RegisterSelf(new PictureInPictureCameraProvider(cameras.OutputCamera, cameras.HoldFullScreen));
        return cameras;
    }
}
