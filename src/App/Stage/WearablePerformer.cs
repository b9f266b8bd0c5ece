using Moxaris.Assets;
using Moxaris.Engine.Cameras;

namespace Moxaris.Stage;

/// <summary>A garment that stands on the stage by itself. Whoever shows it moves the camera, whose views rest meanwhile.</summary>
public sealed class WearablePerformer : Performer
{
    /// <summary>Degrees from bottom to top: a long lens, so that near parts aren't larger.</summary>
    private const float FieldOfView = 20;

    /// <summary>Of the garment's middle above the floor of a scene, so that it doesn't sink into that.</summary>
    private const float Height = 1;

    private LooksDependencies? equipment;
    private SceneController? scene;
    private SceneTemplate? wanted;

    /// <summary>Puts the garment into a scene. Null takes it out again.</summary>
    /// <returns>Whether it is there: the scene may not be loaded, or no longer wanted.</returns>
    public async Task<bool> EnterScene(SceneTemplate? template)
    {
        wanted = template;
        if (template != null && equipment != null)
        {
            scene ??= MakeScene(equipment);
            if (scene.CurrentScene != template.SceneId)
            {
                await scene.LoadScene(template.SceneId);
                if (!this.IsAlive()) return false;
                template.PlayVideo(scene);
            }
        }
        var isThere = wanted != null && scene?.CurrentScene == wanted.SceneId;
        if (scene != null) scene.Node.IsActive = isThere;
        if (IsActiveAndEnabled) ApplyLight();
        return isThere;
    }

    protected internal override void Perform(LooksDependencies stage)
    {
        equipment = stage;
        LetViewsRest(true);
        stage.VirtualCameraService.CameraController.OutputCamera.FieldOfView = FieldOfView;
        ApplyLight();
    }

    protected override void OnDisabled()
    {
        LetViewsRest(false);
        base.OnDisabled();
    }

    private SceneController MakeScene(LooksDependencies stage)
    {
        var made = SceneController.AddTo(new("Scene", Node) { LocalPosition = new(0, -Height, 0) });
        made.Initialize(new SceneTemplateRepository(), new AddressablesSceneBackgroundLoader(ServiceManager.Need<IAssetsService>()),
            stage.SceneLightingController, stage.PostProcessingController);
        return made;
    }

    private void ApplyLight()
    {
        if (scene is { Node.IsActive: true }) scene.ApplyLight();
        else PlainStage.ApplyLight(equipment!);
    }

    private void LetViewsRest(bool rest)
    {
        if (equipment?.VirtualCameraService.CameraController.OutputCamera is not { IsDestroyed: false } camera) return;
        // It wakes them when it has nothing to follow.
        camera.Get<MoxariScreenSpaceCameraController>()!.Enabled = !rest;
        camera.Get<CameraBrain>()!.Enabled = !rest;
    }
}
