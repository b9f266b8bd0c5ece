namespace Moxaris.Stage;

/// <summary>Whoever stands on its node stands on the plain stage, and is seen whole.</summary>
public sealed class PlainPerformer : Performer
{
    private Color background;

    public static PlainPerformer Make(string name, Color background, Node? parent = null)
    {
        var node = new Node(name, parent, active: false);
        PlainStage.AddPlatform(node, background);
        return node.Add<PlainPerformer>(performer => performer.background = background);
    }

    protected internal override void Perform(LooksDependencies stage)
    {
        stage.VirtualCameraService.CameraController.OutputCamera.Background = background;
        stage.VirtualCameraService.CameraController.ActivateVirtualCamera(MoxarisVirtualCameraCatalog.FullBodyFocusCamera);
        PlainStage.ApplyLight(stage);
    }
}
