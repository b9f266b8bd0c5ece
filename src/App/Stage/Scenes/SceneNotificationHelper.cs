namespace Moxaris.Stage;

/// <summary>Whether there are scenes that the user hasn't seen in the home's menu yet.</summary>
public sealed class SceneNotificationHelper(MoxarisAppStateManager states)
{
    private readonly SceneTemplateRepository scenes = new();

    public bool IsNewSceneAvailable => states.GetState<uint>(StateNames.LatestSceneUpdate) < scenes.GetLatestScene().LastModified;

    /// <summary>The screen to open for somebody who wants to the home. Who has looked for scenes before hears of those that came since.</summary>
    public string WayHome =>
        states.HasState(StateNames.LatestSceneUpdate) && IsNewSceneAvailable ? ScreenName.NotificationScreen : ScreenName.SceneCreatorScreen;

    public void SetLatestScene() => states.SetPermanentState(StateNames.LatestSceneUpdate, scenes.GetLatestScene().LastModified);
}
