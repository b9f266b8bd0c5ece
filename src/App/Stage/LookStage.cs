using Moxaris.Engine.Cameras;
using Moxaris.UI.Gestures;

namespace Moxaris.Stage;

/// <summary>What stands ready on the stage for whoever comes.</summary>
public sealed record LooksDependencies(
    AnimatorSwitcherComponents SwitcherComponents,
    VirtualCameraService VirtualCameraService,
    SceneLightingController SceneLightingController,
    ScenePostProcessingController PostProcessingController);

/// <summary>
/// The one stage of the app: its camera with all views, its lights and effects, and what takes pictures and videos of it
/// all. One <see cref="Stage.Performer"/> stands there at a time; without any, nothing is drawn or lit.
/// </summary>
public sealed class LookStage : Component
{
    private LooksDependencies equipment = null!;
    private Camera camera = null!;
    private MoxariInteractionController interaction = null!;
    private Node picture = null!;
    private Color background;

    public Performer? Performer { get; private set; }

    public VirtualCameraService Cameras { get; private set; } = null!;

    /// <summary>Somebody is recording or saving who stands there. Links wait until that has ended.</summary>
    public bool IsNeeded { get; set; }

    /// <summary>Makes the stage, dark, and registers all of it with the services.</summary>
    /// <param name="background">Shows where a scene has nothing.</param>
    public static LooksDependencies Make(Color background, Node? parent = null)
    {
        var stage = MakeCameras(background, parent);
        stage.AddEquipment();
        stage.AddRecorders();
        return stage.equipment;
    }

    /// <summary>For who has no time for all of it in one frame. The equipment comes next, then the recorders.</summary>
    /// <inheritdoc cref="Make"/>
    public static LookStage MakeCameras(Color background, Node? parent = null)
    {
        var root = new Node("LookStage", parent);
        var picture = new Node("Picture", root);
        var camera = new Node("StageCamera", picture)
            .Add<Camera>(camera => (camera.IsMain, camera.HasPostProcessing, camera.Background) = (true, true, background));
        var cameras = VirtualCameraService.Make(picture, camera);
        picture.IsActive = false;
        ServiceManager.RegisterSelf(cameras);
        ServiceManager.RegisterSelf(cameras.CameraController);
        ServiceManager.RegisterSelf(cameras.AnimationCameraController);
        return root.Add<LookStage>(stage => (stage.Cameras, stage.camera, stage.picture, stage.background) = (cameras, camera, picture, background));
    }

    public void AddEquipment()
    {
        picture.IsActive = true;
        camera.Node.Add<MoxariScreenSpaceCameraController>();
        OutfitSceneController.Make(camera, picture);
        equipment = new(new(Cameras.AnimatedCameraState), Cameras, SceneLightingController.Make(picture, camera.Node),
            new Node("Effects", picture).Add<ScenePostProcessingController>());
        ServiceManager.RegisterSelf(SceneTemplateController.Make(StyleSheet.Light.Raised, Node));
        // Behind all screens: what they leave free turns the avatar.
        var touch = new Node("Turn", Canvas.Make("Touch", picture, sortingOrder: -1).Node)
            .Add<Image>(image => (image.Color, image.IsHitBeside) = (Color.Clear, true));
        touch.Rect.Fill();
        interaction = touch.Node.Add<MoxariInteractionController>();
        interaction.Approached += Cameras.CameraController.ComeNearer;
        picture.IsActive = false;

        ServiceManager.RegisterSelf(equipment);
        ServiceManager.RegisterSelf(equipment.SwitcherComponents);
        ServiceManager.RegisterSelf(this);
    }

    /// <summary>What takes pictures and videos of the stage.</summary>
    public void AddRecorders()
    {
        new Node("Recorder", Node).Add<SceneRecorderController>(recorder => recorder.Camera = camera);
        ProfileExportManager.Make(Node);
    }

    /// <summary>Whoever takes a picture or a video asks this first: it shows all of who stands there, or there is none.</summary>
    /// <exception cref="IOException">Some of it can't be had right now.</exception>
    public void NeedsAll()
    {
        if (Performer is { IsWhole: false }) throw new IOException("Parts of what is on the stage can't be loaded.");
    }

    /// <summary>Whoever stood there before is switched off.</summary>
    internal void Enter(Performer next)
    {
        var last = Performer;
        Performer = next;
        picture.IsActive = true;
        if (last != next)
        {
            LetGo();
            if (last.IsAlive()) last.Node.IsActive = false;
        }
        var (animator, cameras) = (next.Body?.Animator, Cameras);
        equipment.SwitcherComponents.BodyAnimator = animator;
        equipment.SceneLightingController.SpotLightController.AvatarAnimator = animator;
        equipment.SceneLightingController.InitializeAnimatorTargetBoneTransform(animator);
        cameras.AnimationCameraController.SetAnimatedCamera(next.Body?.AnimatedCamera);
        cameras.CameraController.SetPersonInFocusCameras(animator);
        cameras.CameraController.DeactivateAllVirtualCameras();
        cameras.CameraController.ResetOutputCamera();
        camera.Background = background;
        next.Perform(equipment);
        // Nobody sees the way from one view to the other.
        camera.Get<CameraBrain>()!.Cut();
    }

    internal void Leave(Performer performer)
    {
        if (Performer != performer) return;
        LetGo();
        Performer = null;
        picture.IsActive = false;
    }

    /// <summary>Whoever comes back looks ahead.</summary>
    private void LetGo()
    {
        interaction.Reset();
        interaction.Controllable = null;
    }
}

/// <summary>
/// Somebody with what is put up around them. They have the stage from the moment when their node becomes active until it
/// no longer is, or somebody else comes.
/// </summary>
public abstract class Performer : Component
{
    private LookStage? stage;

    /// <summary>Whom views, lights and movements follow. They may come later than what is around them.</summary>
    public IAvatarController? Body
    {
        get;
        internal set
        {
            field = value;
            if (stage.OrNull()?.Performer == this) EnterStage();
        }
    }

    /// <summary>Not so while something of them, or of what is around them, can't be had.</summary>
    public virtual bool IsWhole => Body is not { Controller.MissingIds.Count: > 0 };

    /// <summary>Puts up light, effects, view and movement.</summary>
    protected internal abstract void Perform(LooksDependencies stage);

    protected void EnterStage()
    {
        stage ??= ServiceManager.TryGet<LookStage>();
        stage?.Enter(this);
    }

    protected override void OnEnabled() => EnterStage();

    protected override void OnDisabled() => stage.OrNull()?.Leave(this);
}
