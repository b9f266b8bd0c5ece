using Moxaris.Stage;

namespace Moxaris.Screens;

/// <summary>Whether there are scenes that the user hasn't seen in the menu yet.</summary>
public sealed class NewScenes(MoxarisAppStateManager states)
{
    private readonly SceneTemplateRepository scenes = new();

    public bool IsNewSceneAvailable => states.GetState<uint>(StateNames.LatestSceneUpdate) < scenes.GetLatestScene().LastModified;

    public void SetLatestScene() => states.SetPermanentState(StateNames.LatestSceneUpdate, scenes.GetLatestScene().LastModified);
}
