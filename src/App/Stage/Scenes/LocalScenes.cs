/*
 * Serves scenes and backgrounds from data that needs no content service.
 * SceneRuntimeDataProviderFromLocal has each SceneRuntimeDataSO read into a SceneRuntimeData when
 * it is constructed, and answers from that list afterwards. ResourcesSceneBackgroundLoader then
 * brings the background for the address that such a scene names.
 */
using Moxaris.Assets;
using Moxaris.Models;
using Newtonsoft.Json;

namespace Moxaris.Stage;

/// <summary>A scene that the program brings along. Its light and its effects are JSON texts, as in the content.</summary>
public sealed class SceneRuntimeDataSO : DataAsset
{
    public string SceneAddress { get; set; } = "";

    public string SceneBackgroundAddress { get; set; } = "";

    public string ThumbnailAddress { get; set; } = "";

    public string SceneLightingJson { get; set; } = "{}";

    public string ScenePostProcessingJson { get; set; } = "{}";

    /// <summary>
    /// The scene's address becomes the SceneId by which it is looked up. The default "{}" gives an
    /// object with default values, not null.
    /// </summary>
    internal SceneRuntimeData Read() => new(SceneAddress, SceneBackgroundAddress, JsonConvert.DeserializeObject<SceneLighting>(SceneLightingJson),
        JsonConvert.DeserializeObject<ScenePostProcessing>(ScenePostProcessingJson), ThumbnailAddress);
}

public sealed class LocalSceneCollections : DataAsset
{
    public List<SceneRuntimeDataSO> CollectionMetadata { get; set; } = [];
}

/// <summary>Scenes for a stage without content services.</summary>
public sealed class SceneRuntimeDataProviderFromLocal(LocalSceneCollections localSceneCollections) : ISceneRuntimeDataProvider
{
    /// <summary>
    /// Later changes to the collection don't show, and a text that isn't valid JSON makes the
    /// constructor throw.
    /// </summary>
    private readonly List<SceneRuntimeData> scenes = [.. localSceneCollections.CollectionMetadata.Select(scene => scene.Read())];

    /// <summary>
    /// Callers get the provider's own list: changing it changes later lookups.
    /// </summary>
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
        // Templates that are null are left out, so positions needn't match those of the addresses.
        return CreateRef.FromDependentResource(templates.Select(template => template.Item).Where(template => template != null).ToList(), templates.Select(template => (Ref)template));
    }
}
