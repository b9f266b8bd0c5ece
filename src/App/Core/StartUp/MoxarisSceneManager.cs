using Moxaris.Apps;

namespace Moxaris.Core;

/// <summary>Goes with the event <see cref="MoxarisSceneManager.SceneLoadRequested"/>.</summary>
public readonly record struct SceneLoadRequestedEventArguments(int currentSceneIndex, int requestedSceneIndex);

public static class MoxarisSceneManager
{
    public const string SceneLoadRequested = "SceneLoadRequested";

    public static MoxarisContext Context => MoxarisSceneContext.Context;

    public static EventBus EventBusInstance => Context.EventBus;

    /// <summary>Announces the load, so that the screens can clean up, and replaces the scene before the next frame.</summary>
    public static void LoadScene(int sceneIndex)
    {
        EventBusInstance.Fire(SceneLoadRequested, new SceneLoadRequestedEventArguments(Scenes.Active.Index, sceneIndex));
        Scenes.LoadAsync(sceneIndex);
    }
}
