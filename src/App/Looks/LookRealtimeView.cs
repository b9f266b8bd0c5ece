using System.Numerics;
using Moxaris.Assets;
using Moxaris.CMS.Service.Animation;
using Moxaris.Engine.Resources;
using Moxaris.Stage;

namespace Moxaris.Looks;

/// <inheritdoc cref="IRealtimeLookView"/>
public sealed class LookRealtimeView : Component, IRealtimeLookView
{
    private LookData currentLook;
    private LooksDependencies? dependencies;
    private bool isReadyToShow, lockAnimationPlayback;

    public string? Id => currentLook.Id;

    public IAnimationController AnimationController { get; set; } = null!;

    public IAvatarController AvatarController { get; set; } = null!;

    [Authored] public SceneController SceneController { get; set; } = null!;

    public Node LooksViewObject { get; set; } = null!;

    public async Task Initialize(LookData look, LooksDependencies dependencies)
    {
        (LooksViewObject, this.dependencies) = (Node, dependencies);
        var cameras = dependencies.VirtualCameraService.AnimationCameraController;
        cameras.ActivateVirtualCamera(AnimationVirtualCameraCatalog.FullBodyFocusCamera);
        AvatarController = await AvatarControllerFactory.CreateUnifiedMoxari(null, Node);
        // Nobody is seen before they wear what the look says.
        var body = AvatarController.Controller.Moxari.Renderer!;
        body.Enabled = false;
        cameras.SetAnimatedCamera(AvatarController.AnimatedCamera);
        dependencies.SwitcherComponents.BodyAnimator = AvatarController.Animator;

        var assets = ServiceManager.GetService<IAssetsService>(this)!;
        AnimationController = new LookAnimationController(dependencies.SwitcherComponents, new AddressablesAnimationLoader(assets),
            ServiceManager.GetService<IAnimationCollectionMetadataProvider>(this)!, cameras);
        dependencies.SceneLightingController.SpotLightController.AvatarAnimator = AvatarController.Animator;
        dependencies.SceneLightingController.InitializeAnimatorTargetBoneTransform(AvatarController.Animator);
        SceneController.Initialize(ServiceManager.GetService<ISceneRuntimeDataProvider>(this)!, new AddressablesSceneBackgroundLoader(assets),
            dependencies.SceneLightingController, dependencies.PostProcessingController);
        Node.Position = Vector3.Zero;

        await SetDefinition(look);
        body.Enabled = true;
        isReadyToShow = true;
        // A movement that begins makes its camera look at the stage again.
        cameras.SetFocusableInFocusCamera(AnimationVirtualCameraCatalog.FullBodyFocusCamera, AvatarController.Focusable);
    }

    public async Task SetDefinition(LookData look)
    {
        await Task.WhenAll(AvatarController.SetDefinition(look.AvatarDefinition), SceneController.LoadScene(look.SceneId));
        if (lockAnimationPlayback) AnimationController.SetToDefaultAnimation();
        else await AnimationController.PlayAnimation(look.AnimationId);
        currentLook = look;
    }

    public Task<LookData> GetDefinition()
    {
        currentLook.AvatarDefinition = AvatarController.GetDefinition();
        (currentLook.AnimationId, currentLook.SceneId) = (AnimationController.CurrentCollection, SceneController.CurrentScene);
        return Task.FromResult(currentLook);
    }

    public Task PreDownload() => throw new NotSupportedException("A live look is there already.");

    public Task<Texture> GetThumbnail() => throw new NotSupportedException("Pictures of a live look come from the exports.");

    public async Task<bool> IsReadyToShowAsync()
    {
        await Waits.Until(() => isReadyToShow);
        return true;
    }

    public void ToggleAnimationPlayBackLock(bool value) => lockAnimationPlayback = value;

    public void Clean()
    {
        AvatarController?.Dispose();
        if (Node.IsAlive()) Node.DestroyImmediate();
    }

    protected override void OnReleased()
    {
        (AnimationController as IDisposable)?.Dispose();
        dependencies?.VirtualCameraService.AnimationCameraController.SetAnimatedCamera(null);
    }
}

public static class LooksViewFactory
{
    private const string Path = "Looks/LooksRealtimeView";

    public static async Task<IRealtimeLookView> CreateRealtimeLook(LookData look, LooksDependencies dependencies)
    {
        var view = BuiltInResources.Load<Node>(Path)!.Copy(null).Get<LookRealtimeView>()!;
        try
        {
            await view.Initialize(look, dependencies);
            return view;
        }
        catch
        {
            view.Clean();
            throw;
        }
    }

    public static void Register() => BuiltInResources.Add(Path, new Template(Path, root =>
    {
        var scene = new Node("Scene", root);
        var background = scene.Add<SceneBackgroundController>();
        var controller = scene.Add<SceneController>(controller => controller.Background = background);
        root.Add<LookRealtimeView>(view => view.SceneController = controller);
    }));
}
