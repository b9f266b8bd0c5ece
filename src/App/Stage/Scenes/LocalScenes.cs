using Moxaris.Assets;
using Moxaris.Models;
using Newtonsoft.Json;

namespace Moxaris.Stage;

/// <summary>A scene that the program brings along. Its light and its effects are JSON texts, as in the content.</summary>
public sealed record LocalScene(string SceneAddress, string SceneBackgroundAddress, string ThumbnailAddress, string SceneLightingJson, string ScenePostProcessingJson);

/// <summary>Scenes for a stage without content services.</summary>
public sealed class SceneRuntimeDataProviderFromLocal(IEnumerable<LocalScene> localScenes) : ISceneRuntimeDataProvider
{
    private readonly List<SceneRuntimeData> scenes = [.. localScenes.Select(scene => new SceneRuntimeData(scene.SceneAddress, scene.SceneBackgroundAddress,
        JsonConvert.DeserializeObject<SceneLighting>(scene.SceneLightingJson), JsonConvert.DeserializeObject<ScenePostProcessing>(scene.ScenePostProcessingJson), scene.ThumbnailAddress))];

    public Task<List<SceneRuntimeData>?> GetAllAvailableSceneRuntimeDataAsync() => Task.FromResult(scenes.Count > 0 ? scenes : null);

    public Task<SceneRuntimeData?> GetSceneRuntimeDataByIdAsync(string? sceneId) => Task.FromResult(scenes.Find(scene => scene.SceneId == sceneId));
}

/// <summary>Brings backgrounds that the program brings along.</summary>
public sealed class ResourcesSceneBackgroundLoader : ISceneBackgroundLoader
{
    public Task<Ref<Template>> LoadTemplate(string address) => ResourcesUtility.LoadAssetAsync<Template>(address);

    public async Task<Ref<List<Template?>>> LoadTemplates(IReadOnlyList<string> addresses)
    {
        var templates = await Task.WhenAll(addresses.Select(LoadTemplate));
        return CreateRef.FromDependentResource(templates.Select(template => template.Item).Where(template => template != null).ToList(), templates.Select(template => (Ref)template));
    }
}
