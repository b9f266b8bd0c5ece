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

    /// <summary>Comes and goes at once. Whoever is first on the stage takes longest, and mostly comes with a screen, which takes long enough.</summary>
    public static void Rehearse()
    {
        var stage = Make("Rehearsal", StyleSheet.Light.Background).Node;
        stage.IsActive = true;
        stage.DestroyImmediate();
    }

    protected internal override void Perform(LooksDependencies stage)
    {
        stage.VirtualCameraService.CameraController.OutputCamera.Background = background;
        stage.VirtualCameraService.CameraController.ActivateVirtualCamera(MoxarisVirtualCameraCatalog.FullBodyFocusCamera);
        PlainStage.ApplyLight(stage);
    }
}
