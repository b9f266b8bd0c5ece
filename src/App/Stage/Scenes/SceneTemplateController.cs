using Moxaris.Assets;
using Moxaris.CMS.Service.Animation;
using Moxaris.Engine.Video;

namespace Moxaris.Stage;

/// <summary>The place of the user's own avatar on the stage. It is the plain one until a scene is built there.</summary>
public sealed class SceneTemplateController : Performer
{
    private readonly SceneTemplateRepository scenes = new();
    private Node plain = null!;
    private Color background;
    private LooksDependencies? equipment;
    private LookAnimationController? movement;
    private SharedSwitch? film;
    private string? wanted;
    private int wishes;

    [Authored] public SceneController Scene { get; private set; } = null!;

    static SceneTemplateController() => ProcessStatics.OnReset(() => OnSceneSwitched = null);

    /// <summary>Another scene stands around the avatar now, or the plain stage, which is the default one.</summary>
    public static event Action<SceneTemplate>? OnSceneSwitched;

    /// <summary>What the avatar does in its scene.</summary>
    public IAnimationController Movement => movement ??= new(ServiceManager.Need<AnimatorSwitcherComponents>(),
        new AddressablesAnimationLoader(ServiceManager.Need<IAssetsService>()),
        ServiceManager.Need<IAnimationCollectionMetadataProvider>(), virtualCameraController: null)
    { IsOnStage = IsActiveAndEnabled && Body != null };

    /// <summary>The one that the user has chosen. It belongs to the user, and is there after a restart.</summary>
    public SceneTemplate AppliedScene =>
        scenes.GetSceneById(ServiceManager.TryGet<MoxarisAppStateManager>()?.GetState<string>(StateNames.SceneId)) ?? SceneTemplateRepository.Default;

    internal static SceneTemplateController Make(Color background, Node parent)
    {
        var node = new Node("User Unified Moxari", parent, active: false);
        var plain = new Node("Plain", node);
        PlainStage.AddPlatform(plain, background);
        var scene = new Node("Scene", node, active: false);
        var controller = SceneController.AddTo(scene);
        return node.Add<SceneTemplateController>(place => (place.background, place.plain, place.Scene) = (background, plain, controller));
    }

    public void SetAppliedScene(SceneTemplate template) =>
        ServiceManager.Need<MoxarisAppStateManager>().SetPermanentState(StateNames.SceneId, template.SceneId);

    public Task BuildAppliedScene() => BringScene(AppliedScene);

    /// <summary>The avatar goes on with what it does.</summary>
    public Task BuildCurrentlyAppliedBackground() => BuildBackground(AppliedScene);

    /// <summary>The last wish wins. When the scene can't be had, the one before stays.</summary>
    /// <returns>Whether it stands there now; null when a newer wish has replaced this one.</returns>
    public async Task<bool?> BuildScene(SceneTemplate template)
    {
        if (await BuildBackground(template) is not true and var answer) return answer;
        OnSceneSwitched?.Invoke(template);
        var wish = wishes;
        // The avatar just stands there until it can be had.
        await TryUntilDone(async () => wish != wishes || await CrashReporter.GuardAsync(() => Movement.PlayAnimation(template.AnimationId)));
        return true;
    }

    /// <summary>Ends with the first try. Others follow until the scene stands there, or something else is wanted.</summary>
    public Task BringScene(SceneTemplate template)
    {
        var wish = wishes;
        return TryUntilDone(async () =>
        {
            if (wish++ != wishes) return true;
            var isBuilt = false;
            await CrashReporter.GuardAsync(async () => isBuilt = await BuildScene(template) == true);
            return isBuilt;
        });
    }

    /// <summary>
    /// The view is that of the movement's own camera, as in looks, until the last one who holds it so has let go. It has room for leaps and
    /// raised arms. Else all of somebody who stands just fits.
    /// </summary>
    public Ref HoldFilm() => (film ??= new(_ =>
    {
        // Others on the stage have views of their own.
        if (IsActiveAndEnabled) ChooseView();
    })).Hold();

    /// <summary>Back to the plain stage, on which all other screens show the avatar.</summary>
    public void SetToDefaultValues()
    {
        wanted = null;
        wishes++;
        Change(isPlain: true);
        movement?.SetToDefaultAnimation();
        OnSceneSwitched?.Invoke(SceneTemplateRepository.Default);
    }

    protected internal override void Perform(LooksDependencies stage)
    {
        equipment = stage;
        stage.VirtualCameraService.CameraController.OutputCamera.Background = background;
        ChooseView();
        ApplyLight();
        if (movement != null) movement.IsOnStage = Body != null;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        if (movement != null) movement.IsOnStage = false;
    }

    protected override void OnReleased() => movement?.Dispose();

    /// <summary>Ends with the first try.</summary>
    private Task TryUntilDone(Func<Task<bool>> isDone)
    {
        var tried = new TaskCompletionSource();
        AskAgain.UntilDone(async () =>
        {
            var answer = await isDone();
            tried.TrySetResult();
            return answer;
        }, Lifetime).Forget();
        return tried.Task;
    }

    private async Task<bool?> BuildBackground(SceneTemplate template)
    {
        var isKnown = wanted == template.SceneId && Scene.CurrentScene == wanted;
        var wish = ++wishes;
        wanted = template.SceneId;
        if (!isKnown)
        {
            Scene.Initialize(scenes, new AddressablesSceneBackgroundLoader(ServiceManager.Need<IAssetsService>()),
                ServiceManager.Need<LooksDependencies>().SceneLightingController, ServiceManager.Need<LooksDependencies>().PostProcessingController);
            await Scene.LoadScene(template.SceneId);
            if (!this.IsAlive() || wish != wishes) return null;
            if (Scene.CurrentScene != wanted) return false;
            template.PlayVideo(Scene);
        }
        Change(isPlain: false);
        return true;
    }

    private void Change(bool isPlain)
    {
        if (plain.IsActive == isPlain) return;
        (plain.IsActive, Scene.Node.IsActive) = (isPlain, !isPlain);
        if (IsActiveAndEnabled) ApplyLight();
    }

    private void ChooseView()
    {
        var isFilmed = film is { IsOn: true } && !string.IsNullOrEmpty(Movement.CurrentCollection)
            && scenes.GetSceneById(Scene.CurrentScene) is { IsSeenFromFront: false };
        equipment?.VirtualCameraService.CameraController.ActivateVirtualCamera(
            isFilmed ? MoxarisVirtualCameraCatalog.AnimatedCamera : MoxarisVirtualCameraCatalog.FullBodyFocusCamera);
    }

    private void ApplyLight()
    {
        if (Scene.Node.IsActive) Scene.ApplyLight();
        else PlainStage.ApplyLight(equipment!);
    }
}

/// <summary>Plays a video on the surface of its node, over and over. Until that begins, and without it, the surface keeps its picture.</summary>
public sealed class VideoWall : Component
{
    private VideoPlayer player = null!;

    [Authored] public string File { get; set; } = "";

    protected override void OnCreated()
    {
        var wall = Get<MeshRenderer>()!;
        player = Node.Add<VideoPlayer>(set => (set.Address, set.IsLooping, set.Volume) = (File, true, 0));
        player.Prepared += () => wall.OwnMaterial.MainTexture = player.Texture;
    }

    protected override void OnEnabled() => player.Play();
}
