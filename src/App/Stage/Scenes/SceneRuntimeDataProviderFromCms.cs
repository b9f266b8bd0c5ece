/*
 * Turns the content's scene records into SceneRuntimeData and keeps them by id in a static
 * dictionary that all instances share. A lookup by id first has
 * GetAllAvailableSceneRuntimeDataAsync fill the dictionary if it is still null.
 * SceneServicesInstaller registers the class as the ISceneRuntimeDataProvider.
 */
using Moxaris.CMS.Service.Scenes;
using Moxaris.Models;
using Newtonsoft.Json;

namespace Moxaris.Stage;

/// <summary>The scenes of the content. They are asked for once in a run of the program.</summary>
public sealed class SceneRuntimeDataProviderFromCms(ISceneMetaDataProvider sceneMetaDataProvider) : ISceneRuntimeDataProvider
{
    private static Dictionary<string, SceneRuntimeData>? cachedSceneRuntimeDataById;

    static SceneRuntimeDataProviderFromCms() => ProcessStatics.OnReset(() => cachedSceneRuntimeDataById = null);

    public async Task<List<SceneRuntimeData>?> GetAllAvailableSceneRuntimeDataAsync()
    {
        if (cachedSceneRuntimeDataById == null)
        {
            // The address becomes the id, and ToDictionary throws on a key that comes twice, so
            // only one record for each address goes on.
            var records = await sceneMetaDataProvider.GetAllSceneMetadata();
            // One scene that can't be read doesn't cost the others.
            var scenes = await Task.Run(() => records.Where(record => record.AssetAddress != null).DistinctBy(record => record.AssetAddress)
                .Select(ConvertToSceneRuntimeData).OfType<SceneRuntimeData>().ToDictionary(scene => scene.SceneId));
            // An empty result isn't kept, so the next call asks again.
            if (scenes.Count == 0) return null;
            cachedSceneRuntimeDataById = scenes;
        }
        // A new list each time: callers can add or remove without touching the dictionary.
        return [.. cachedSceneRuntimeDataById.Values];
    }

    public async Task<SceneRuntimeData?> GetSceneRuntimeDataByIdAsync(string? sceneId)
    {
        // Only the filling matters here. The dictionary can still be null afterwards, when no
        // scene came.
        if (cachedSceneRuntimeDataById == null) await GetAllAvailableSceneRuntimeDataAsync();
        return sceneId == null ? null : cachedSceneRuntimeDataById?.GetValueOrDefault(sceneId);
    }

    private static SceneRuntimeData? ConvertToSceneRuntimeData(SceneCmsMetaData record)
    {
        try
        {
            // Not null, because records without an address are filtered out before.
            var address = record.AssetAddress!;
            return new(address, address, JsonConvert.DeserializeObject<SceneLighting>(record.SceneLighting ?? ""),
                JsonConvert.DeserializeObject<ScenePostProcessing>(record.ScenePostProcessing ?? ""), address + "_thumbnail");
        }
        catch (JsonException exception)
        {
            CrashReporter.LogHandledException(exception);
            // OfType drops the null, and the other scenes go on.
            return null;
        }
    }
}

[AutoResolve(18)]
public sealed class SceneServicesInstaller : IMoxarisInstaller
{
    public void Install(MoxarisContainerBuilder builder) => builder.Register<SceneRuntimeDataProviderFromCms>().As<ISceneRuntimeDataProvider>();
}
