using Moxaris.Engine.Cameras;

namespace Moxaris.Stage;

/// <summary>A garment that stands on the stage by itself. Whoever shows it moves the camera, whose views rest meanwhile.</summary>
public sealed class WearablePerformer : Performer
{
    /// <summary>Degrees from bottom to top: a long lens, so that near parts aren't larger.</summary>
    private const float FieldOfView = 20;

    private Camera? camera;

    protected internal override void Perform(LooksDependencies stage)
    {
        camera = stage.VirtualCameraService.CameraController.OutputCamera;
        LetViewsRest(true);
        camera.FieldOfView = FieldOfView;
        stage.SceneLightingController.ApplySceneLighting(PlainStage.Lighting);
        stage.PostProcessingController.Clear();
    }

    protected override void OnDisabled()
    {
        LetViewsRest(false);
        base.OnDisabled();
    }

    private void LetViewsRest(bool rest)
    {
        if (!camera.IsAlive()) return;
        // It wakes them when it has nothing to follow.
        camera.Get<MoxariScreenSpaceCameraController>()!.Enabled = !rest;
        camera.Get<CameraBrain>()!.Enabled = !rest;
    }
}
