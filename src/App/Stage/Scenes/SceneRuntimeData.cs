using Moxaris.Models;

namespace Moxaris.Stage;

/// <summary>What a scene is made of. The light and the effects are missing when the content has none.</summary>
public sealed record SceneRuntimeData(string SceneId, string SceneBackgroundAddress,
    SceneLighting? SceneLighting, ScenePostProcessing? ScenePostProcessing, string ThumbnailAddress);

public interface ISceneRuntimeDataProvider
{
    /// <summary>Null when there is none.</summary>
    Task<List<SceneRuntimeData>?> GetAllAvailableSceneRuntimeDataAsync();

    /// <summary>Null for one that is unknown.</summary>
    Task<SceneRuntimeData?> GetSceneRuntimeDataByIdAsync(string? sceneId);
}

/// <summary>Brings what stands around the avatar.</summary>
public interface ISceneBackgroundLoader
{
    Task<Ref<Template>> LoadTemplate(string address);

    Task<Ref<List<Template?>>> LoadTemplates(IReadOnlyList<string> addresses);
}
