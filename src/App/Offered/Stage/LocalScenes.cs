using Moxaris.Assets;
using Moxaris.Engine.Resources;
using Moxaris.Models;
using Newtonsoft.Json;

namespace Moxaris.Stage;

/// <summary>A text that the program brings along.</summary>
public sealed class TextAsset : DataAsset
{
    public string? Text { get; set; }
}

/// <summary>
/// A scene that the program brings along. Its light and its effects are JSON texts, as in the content: given here, or found by their paths.
/// </summary>
public sealed class SceneRuntimeDataSO : DataAsset
{
    public string SceneAddress { get; set; } = "";

    public string SceneBackgroundAddress { get; set; } = "";

    public string ThumbnailAddress { get; set; } = "";

    public string SceneLightingJsonFilePath { get; set; } = "";

    public TextAsset? sceneLightingJsonFile { get; set; }

    public string ScenePostProcessingJsonFilePath { get; set; } = "";

    public TextAsset? scenePostProcessingJsonFile { get; set; }

    /// <summary>Without one of the texts it has neither light nor effects of its own.</summary>
    internal SceneRuntimeData ConvertToSceneRuntimeData()
    {
        var plain = new SceneRuntimeData(SceneAddress, SceneBackgroundAddress, null, null, ThumbnailAddress);
        if (Find("lighting", sceneLightingJsonFile, SceneLightingJsonFilePath) is not { } lighting) return plain;
        if (Find("pp", scenePostProcessingJsonFile, ScenePostProcessingJsonFilePath) is not { } effects) return plain;
        return plain with
        {
            SceneLighting = JsonConvert.DeserializeObject<SceneLighting>(lighting),
            ScenePostProcessing = JsonConvert.DeserializeObject<ScenePostProcessing>(effects),
        };
    }

    private static string? Find(string kind, TextAsset? file, string path)
    {
        var text = file?.Text ?? BuiltInResources.Load<TextAsset>(path)?.Text;
        if (text == null) CrashReporter.LogError($"Cannot find local {kind} json to load, make sure the fields are assigned correctly on scene SO.");
        return text;
    }
}

public sealed class LocalSceneCollections : DataAsset
{
    public List<SceneRuntimeDataSO> CollectionMetadata { get; set; } = [];
}

/// <summary>Scenes for a stage without content services.</summary>
public sealed class SceneRuntimeDataProviderFromLocal(LocalSceneCollections localSceneCollections) : ISceneRuntimeDataProvider
{
    private readonly List<SceneRuntimeData> scenes =
        [.. localSceneCollections.CollectionMetadata.DistinctBy(scene => scene.SceneAddress).Select(scene => scene.ConvertToSceneRuntimeData())];

    public Task<List<SceneRuntimeData>?> GetAllAvailableSceneRuntimeDataAsync() => Task.FromResult<List<SceneRuntimeData>?>(scenes);

    public Task<SceneRuntimeData?> GetSceneRuntimeDataByIdAsync(string? sceneId) => Task.FromResult(scenes.Find(scene => scene.SceneId == sceneId));
}

/// <summary>Brings backgrounds that the program brings along.</summary>
public sealed class ResourcesSceneBackgroundLoader : ISceneBackgroundLoader
{
    public Task<Ref<Template>> LoadTemplate(string address) => ResourcesUtility.LoadAssetAsync<Template>(address);

    public async Task<Ref<List<Template?>>> LoadTemplates(IReadOnlyList<string> addresses)
    {
        var templates = await Task.WhenAll(addresses.Select(LoadTemplate));
        return CreateRef.FromDependentResource(templates.Select(template => template.Item).Where(template => template != null).ToList(),
            templates.Select(template => (Ref)template));
    }
}
