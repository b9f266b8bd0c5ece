using System.Numerics;
using Moxaris.Apps;
using Moxaris.Closet;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Presenter;
using Moxaris.Engine.Motion;
using Moxaris.Stage;
using Moxaris.UI.Gestures;

namespace Moxaris.CustomWearables.View;

/// <summary>The garment that is edited: alone on the stage, whole in the part of the screen that the editor leaves it, and to be turned by a finger.</summary>
public sealed class StagedWearable : IDisposable
{
    /// <summary>A little from above.</summary>
    private static readonly Vector3 shootingAngle = new(6, 180, 0);

    /// <summary>From the front one hardly sees more than their tips.</summary>
    private static readonly Vector3 shoesAngle = new(20, 235, 0);

    /// <summary>Lights a region up twice within 0.6 seconds.</summary>
    private static readonly ValueAnimation regionOutlineAnimation =
        new()
        {
            startValue = 0,
            endValue = 0.7f,
            duration = 0.15f,
            timingFunction = Curve.EaseInOut,
            iterationCount = 4,
            direction = ValueAnimation.Direction.Alternate,
        };

    private readonly CameraViewportController camera;
    private readonly IWearableRender render;
    private readonly WearablePerformer place;
    private readonly MoxariInteractionController interaction;
    private readonly SceneTemplateController? home;
    private Wearable? wearable;

    /// <summary>Takes the render over.</summary>
    /// <param name="place">Has the stage already, so that it isn't empty while the garment loads.</param>
    /// <param name="home">Has the scene in which the whole garment is shown.</param>
    public StagedWearable(CameraViewportController camera, WearablePerformer place, IWearableRender render,
        LooksDependencies stage, MoxariInteractionController interaction, SceneTemplateController? home = null)
    {
        (this.camera, this.place, this.render) = (camera, place, render);
        (this.interaction, this.home) = (interaction, home);
        render.Root!.SetParent(place.Node, keepWorldPlacement: false);
        (camera.Camera, camera.Target) = (stage.VirtualCameraService.CameraController.OutputCamera, place.Node);
        camera.ShootingAngleEuler = shootingAngle;
        interaction.Controllable = place.Node;
    }

    public IWearableRender Render => render;

    private static OutfitSceneController? Backgrounds => MoxarisSceneContext.Context.OutfitSceneController;

    /// <summary>Empty, on a light ground.</summary>
    public static WearablePerformer MakePlace()
    {
        if (Backgrounds is { } backgrounds) backgrounds.GridBackgroundEnabled = true;
        return new Node("WearableRoot").Add<WearablePerformer>();
    }

    /// <summary>Gives the stage free.</summary>
    public static void LeavePlace(WearablePerformer? place)
    {
        if (Backgrounds is { } backgrounds) backgrounds.GridBackgroundEnabled = false;
        if (place.IsAlive()) place.Node.IsActive = false;
    }

    /// <summary>Shows what the editor says, from its first word on.</summary>
    public void Follow(IUgcwEditorPresenter editor)
    {
        editor.Edited += () => ShowEdited(editor).Forget();
        editor.ViewportUpdated += ShowIn;
        editor.StateChanged += state => ShowAround(isWhole: state == UgcwEditorState.VisualizingWearable).Forget();
        editor.ElementRegionClicked += (elementId, region) =>
            render.PlayRegionAnimation(elementId, region.RegionNumber - 1, regionOutlineAnimation, playAlone: true);
    }

    public void ShowIn(RectTransform viewport)
    {
        camera.Viewport = viewport;
        Frame();
    }

    /// <summary>So that it can be turned without leaving its part of the screen.</summary>
    public void Frame()
    {
        if (render.Root is not { } root || camera.Viewport is not { } viewport) return;
        var bounds = render.Bounds;
        root.LocalPosition = -bounds.Center;
        var half = bounds.Size / 2;
        var (width, height) = (new Vector2(half.X, half.Z).Length(), new Vector2(half.Y, half.Z).Length());
        var aspect = viewport.Rect.Width / viewport.Rect.Height;
        camera.TargetRadius = aspect < 1 ? width / height >= aspect ? width : aspect * height : width / height > aspect ? width / aspect : height;
    }

    /// <summary>As people see it who only look, from the front.</summary>
    public void Rest()
    {
        render.ClearAllSoloRenders();
        render.StopAllAnimations();
        interaction.SmoothReset();
    }

    public void Dispose()
    {
        (camera.Camera, camera.Target, camera.Viewport) = (null, null, null);
        render.Dispose();
    }

    /// <summary>Of several edits the newest shows, whatever loads first.</summary>
    private async Task ShowEdited(IUgcwEditorPresenter editor)
    {
        editor.Export(ref wearable);
        camera.ShootingAngleEuler = WearableService.GetCategoryFromId(wearable?.TemplateId ?? "") == "shoes" ? shoesAngle : shootingAngle;
        await render.ApplyWearableAsync(wearable);
        Frame();
    }

    /// <summary>Looked at alone, the garment is where the user's avatar lives.</summary>
    private async Task ShowAround(bool isWhole)
    {
        if (!place.IsAlive()) return;
        var isInScene = await place.EnterScene(isWhole ? home?.AppliedScene : null);
        if (place.IsAlive() && place.IsActiveAndEnabled && Backgrounds is { } backgrounds) backgrounds.GridBackgroundEnabled = !isInScene;
    }
}
