/*
 * Follows the preview window through opening and closing, and reads both the window's state and
 * the camera's target. Enabling returns a task that waits for an active performer, while closing
 * needs some frames, which the test steps through.
 */
using Moxaris.Stage;
using Moxaris.UI.Gestures;
using Moxaris.UI.Widgets;

namespace Moxaris.App.Tests.Stage;

public class PreviewTests : AppTest
{
    [Fact]
    public void The_small_window_opens_when_somebody_is_on_the_stage_unless_it_was_closed_by_then()
    {
        new Node("Input").Add<InputProvider>();
        var camera = LookStage.Make(Color.Black).VirtualCameraService.CameraController.OutputCamera;
        ServiceManager.RegisterSelf(new PictureInPictureCameraProvider(camera));
        var window = new Area(Canvas.Make("Screens").Node, StyleSheet.Light).StageWindow("Window");
        var performer = PlainPerformer.Make("Somebody", Color.White);
        Step();
        var opening = PictureInPictureUtils.EnableAvatarPreview();
        Step(3);
        Assert.False(window.IsEnabled);
        // The opening is still pending, so this must withdraw it: its task completes once the
        // performer is active, but the window stays shut.
        PictureInPictureUtils.DisableAvatarPreview();
        performer.Node.IsActive = true;
        Run(opening);
        Assert.False(window.IsEnabled);

        Run(PictureInPictureUtils.EnableAvatarPreview());
        Assert.True(window.IsEnabled && camera.Target != null);
        // Opened again while it closes, it stays open.
        PictureInPictureUtils.DisableAvatarPreview();
        Run(PictureInPictureUtils.EnableAvatarPreview());
        Step(120);
        Assert.True(window.IsEnabled && camera.Target != null);
        PictureInPictureUtils.DisableAvatarPreview();
        Step(120);
        Assert.True(!window.IsEnabled && camera.Target == null);
    }
}
