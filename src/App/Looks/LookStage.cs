using Moxaris.Stage;

namespace Moxaris.Looks;

/// <summary>The stage that live looks stand on: its camera with all views, its lights and effects, and what takes pictures and videos of it. The services know it.</summary>
public static class LookStage
{
    /// <param name="background">Shows where a scene has nothing.</param>
    public static LooksDependencies Make(Color background, Node? parent = null)
    {
        var stage = new Node("LookStage", parent);
        var camera = new Node("StageCamera", stage).Add<Camera>(camera => (camera.IsMain, camera.HasPostProcessing, camera.Background) = (true, true, background));
        var cameras = VirtualCameraService.Make(stage, camera);
        camera.Node.Add<MoxariScreenSpaceCameraController>();
        new Node("Recorder", stage).Add<SceneRecorderController>(recorder => recorder.Camera = camera);
        ProfileExportManager.Make(stage);
        var dependencies = new LooksDependencies(new(cameras.AnimatedCameraState), cameras,
            SceneLightingController.Make(stage, camera.Node), new Node("Effects", stage).Add<ScenePostProcessingController>());
        ServiceManager.RegisterSelf(dependencies);
        ServiceManager.RegisterSelf(dependencies.SwitcherComponents);
        ServiceManager.RegisterSelf(cameras);
        ServiceManager.RegisterSelf(cameras.AnimationCameraController);
        return dependencies;
    }
}
