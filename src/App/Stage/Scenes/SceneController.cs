using Moxaris.Assets;
using Moxaris.Components.Avatars;

namespace Moxaris.Stage;

/// <summary>Puts a scene around the avatar: what stands there, its light and its effects.</summary>
public sealed class SceneController : Component
{
    /// <summary>The plain one.</summary>
    public const string DefaultSceneId = "scenes-0002-cylinderStandard_skin0000";

    private ISceneRuntimeDataProvider? sceneRuntimeDataProvider;
    private ISceneBackgroundLoader sceneBackgroundLoader = null!;
    private SceneRuntimeData? shown;
    private string? withdrawn;
    private int requests;

    [Authored] public SceneBackgroundController Background { get; set; } = null!;

    [Authored] public SceneLightingController Lighting { get; set; } = null!;

    [Authored] public ScenePostProcessingController PostProcessing { get; set; } = null!;

    /// <summary>Null until one has come.</summary>
    public string? CurrentScene { get; set => field = StoredScene = value; }

    /// <summary>What is saved with the look: also a scene that can't be had just now, until another one comes.</summary>
    public string? StoredScene { get; set; }

    /// <summary>Not so while the stored scene can't be had. Nobody misses one that is no longer offered.</summary>
    public bool IsWhole => CurrentScene == StoredScene || StoredScene == withdrawn;

    /// <summary>Somebody will probably want to see the scene soon: its files are then there.</summary>
    public static Task ExpectAsync(string? sceneId) => CrashReporter.GuardAsync(async () =>
    {
        if (ServiceManager.TryGet<ISceneRuntimeDataProvider>() is not { } scenes || await scenes.GetSceneRuntimeDataByIdAsync(sceneId) is not { } scene) return;
        var loader = new AddressablesSceneBackgroundLoader(ServiceManager.Need<IAssetsService>(), ServiceManager.TryGet<IShaderlessAssetService>());
        using var held = await loader.LoadTemplate(scene.SceneBackgroundAddress);
    });

    /// <summary>What stands there is below the node, too.</summary>
    public static SceneController AddTo(Node node)
    {
        var background = node.Add<SceneBackgroundController>();
        return node.Add<SceneController>(scene => scene.Background = background);
    }

    public void Initialize(ISceneRuntimeDataProvider sceneRuntimeDataProvider, ISceneBackgroundLoader backgroundLoader,
        SceneLightingController sceneLightingController, ScenePostProcessingController scenePostProcessingController)
    {
        (this.sceneRuntimeDataProvider, sceneBackgroundLoader) = (sceneRuntimeDataProvider, backgroundLoader);
        (Lighting, PostProcessing) = (sceneLightingController, scenePostProcessingController);
    }

    /// <summary>The last wish wins. One that is unknown, or whose background can't be had, changes nothing.</summary>
    public async Task LoadScene(string? sceneId)
    {
        if (sceneRuntimeDataProvider == null)
        {
            CrashReporter.LogError("_sceneRuntimeDataProvider not initialized");
            return;
        }
        var request = ++requests;
        if (await sceneRuntimeDataProvider.GetSceneRuntimeDataByIdAsync(sceneId) is not { } data)
        {
            CrashReporter.LogError($"Failed to find {sceneId} to load.");
            withdrawn = sceneId;
            return;
        }
        using var template = await sceneBackgroundLoader.LoadTemplate(data.SceneBackgroundAddress);
        if (template.Item == null)
        {
            CrashReporter.LogError($"The background of {sceneId} could not be loaded.");
            return;
        }
        // The stage may have gone meanwhile.
        if (!this.IsAlive() || request != requests) return;
        Background.ApplySceneBackground(template.New());
        (shown, CurrentScene) = (data, sceneId);
        // Somebody else may have the stage now.
        if (Node.IsActiveInHierarchy) ApplyLight();
    }

    /// <summary>Has the scenes asked for now, so that the first one is there sooner.</summary>
    public void LoadAllSceneRuntimeData() => CrashReporter.GuardAsync(() => sceneRuntimeDataProvider!.GetAllAvailableSceneRuntimeDataAsync()).Forget();

    /// <summary>Gives the stage the light and the effects of the scene again.</summary>
    public void ApplyLight()
    {
        if (shown == null) return;
        Lighting.ApplySceneLighting(shown.SceneLighting);
        PostProcessing.ApplyScenePostProcessing(shown.ScenePostProcessing);
    }
}
