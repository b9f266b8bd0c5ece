using Moxaris.Assets;
using Moxaris.CMS.Service.Animation;
using Moxaris.Components.Avatars;
using Moxaris.Engine.Resources;
using Moxaris.Stage;

namespace Moxaris.Looks;

/// <inheritdoc cref="IRealtimeLookView"/>
public sealed class LookRealtimeView : Performer, IRealtimeLookView
{
    private LookData currentLook;
    private LookAnimationController movement = null!;
    private bool isReadyToShow;

    // Until it is 0, what shows is half the look before.
    private int changes;

    public string? Id => currentLook.Id;

    public IAnimationController AnimationController => movement;

    public IAvatarController AvatarController => Body!;

    [Authored] public SceneController SceneController { get; set; } = null!;

    public Node LooksViewObject => Node;

    public override bool IsWhole => base.IsWhole && SceneController.IsWhole && movement.IsWhole;

    public bool IsShownWhenReady { get; set; } = true;

    /// <summary>The stage keeps whom it has until all of the look is there.</summary>
    public async Task Initialize(LookData look, LooksDependencies dependencies)
    {
        var assets = ServiceManager.Need<IAssetsService>(this);
        SceneController.Initialize(ServiceManager.Need<ISceneRuntimeDataProvider>(this),
            new AddressablesSceneBackgroundLoader(assets, ServiceManager.TryGet<IShaderlessAssetService>()),
            dependencies.SceneLightingController, dependencies.PostProcessingController);
        SceneController.LoadAllSceneRuntimeData();
        Body = await AvatarControllerFactory.CreateUnifiedMoxari(null, Node);
        var body = Body.Controller.Moxari.Renderer!;
        body.Enabled = false;
        movement = new(dependencies.SwitcherComponents, new AddressablesAnimationLoader(assets),
            ServiceManager.Need<IAnimationCollectionMetadataProvider>(this), dependencies.VirtualCameraService.AnimationCameraController) { IsOnStage = false };
        await SetDefinition(look);
        // The scene and the movement of an older look may no longer be offered. They stay with it all the same.
        if (SceneController.CurrentScene == null) await SceneController.LoadScene(SceneController.DefaultSceneId);
        if (movement.CurrentCollection == null) await movement.PlayAnimation((string?)null);
        Keep(look);
        isReadyToShow = body.Enabled = true;
        // Whoever has it made decides whether a part of it is worth showing.
        if (!IsShownWhenReady || !IsWhole) Node.IsActive = false;
        // It may be gone by now.
        if (IsActiveAndEnabled) EnterStage();
        // Walls that one looks through look for the stage's camera.
        SceneController.Node.IsActive = true;
    }

    public async Task SetDefinition(LookData look)
    {
        // First of all: what comes only in part mustn't be saved as the look before.
        currentLook = look;
        Keep(look);
        // Nobody would let go of the clips of a view that was cleaned up meanwhile.
        if (!this.IsAlive()) return;
        changes++;
        try
        {
            var body = Task.WhenAll(AvatarController.SetDefinition(look.AvatarDefinition), SceneController.LoadScene(look.SceneId));
            await Task.WhenAll(body, movement.PlayAnimation(look.AnimationId, body));
        }
        finally
        {
            changes--;
        }
    }

    public async Task<LookData> GetDefinition()
    {
        while (changes > 0) await Waits.NextFrame();
        currentLook.AvatarDefinition = AvatarController.GetDefinition();
        (currentLook.AnimationId, currentLook.SceneId) = (movement.StoredCollection, SceneController.StoredScene);
        return currentLook;
    }

    public Task PreDownload() => throw new NotSupportedException("A live look is there already.");

    public Task<Texture> GetThumbnail() => throw new NotSupportedException("Pictures of a live look come from the exports.");

    public async Task<bool> IsReadyToShowAsync()
    {
        await Waits.Until(() => isReadyToShow, Lifetime);
        return true;
    }

    public void ToggleAnimationPlayBackLock(bool value) => movement.ToggleLock(value);

    public void Clean()
    {
        Body?.Dispose();
        if (Node.IsAlive()) Node.DestroyImmediate();
    }

    protected internal override void Perform(LooksDependencies stage)
    {
        SceneController.ApplyLight();
        movement.IsOnStage = true;
        stage.VirtualCameraService.AnimationCameraController.SetFocusableInFocusCamera(AnimationVirtualCameraCatalog.FullBodyFocusCamera, Body!.Focusable);
    }

    protected override void OnEnabled()
    {
        if (isReadyToShow) base.OnEnabled();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        if (isReadyToShow) movement.IsOnStage = false;
    }

    protected override void OnReleased() => movement?.Dispose();

    private void Keep(LookData look)
    {
        if (!string.IsNullOrEmpty(look.SceneId)) SceneController.StoredScene = look.SceneId;
        if (!string.IsNullOrEmpty(look.AnimationId)) movement.StoredCollection = look.AnimationId;
    }
}

public static class LooksViewFactory
{
    private const string Path = "Looks/LooksRealtimeView";

    /// <param name="begun">Gets the view at once, to be able to clean it up before it is done.</param>
    public static async Task<IRealtimeLookView> CreateRealtimeLook(LookData look, LooksDependencies dependencies, Action<LookRealtimeView>? begun = null)
    {
        var view = BuiltInResources.Load<Node>(Path)!.Copy(null).Get<LookRealtimeView>()!;
        begun?.Invoke(view);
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
        var scene = new Node("Scene", root, active: false);
        var controller = SceneController.AddTo(scene);
        root.Add<LookRealtimeView>(view => view.SceneController = controller);
    }));
}
