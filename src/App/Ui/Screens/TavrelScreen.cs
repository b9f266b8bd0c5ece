using Moxaris.UI.Themes;

namespace Moxaris.UI;

/// <summary>Which bars a screen is shown with, and in which colours.</summary>
[AuthoredRecord]
public sealed class ScreenOptions
{
    public bool IsNavBarVisible { get; set; }

    public bool IsMoxarisTopHudVisible { get; set; }

    public ThemeType Theme { get; set; }
}

/// <summary>Base of every screen of the app.</summary>
public abstract class TavrelScreen : Screen
{
    private string screenId = "";

    [Authored] public ScreenOptions ScreenOptions { get; private set; } = new();

    /// <summary>The template's name, fixed by the first reading.</summary>
    public override string ScreenId => screenId.Length > 0 ? screenId : screenId = screenName;

    public override Task<bool> OnProcessDeepLink(IReadOnlyDictionary<string, string> deepLinkParams) => Task.FromResult(true);

    protected override void OnPostScreenInit() =>
        EventBusSingleton.EventBus.Subscribe<SceneLoadRequestedEventArguments>(ScreenEventTypes.SceneLoadRequested, OnSceneLoadRequested);

    protected override void OnDestroyed() =>
        EventBusSingleton.EventBus.Unsubscribe<SceneLoadRequestedEventArguments>(ScreenEventTypes.SceneLoadRequested, OnSceneLoadRequested);

    private void OnSceneLoadRequested(SceneLoadRequestedEventArguments arguments) => CleanUp();
}

/// <summary>
/// A screen with its logic in a class of its own, whose constructor asks for this screen and for the services that it
/// needs.
/// </summary>
public abstract class TavrelScreen<TBehaviour> : TavrelScreen where TBehaviour : BehaviourBase
{
    /// <summary>The behaviour of the moment, for buttons to call.</summary>
    protected TBehaviour Logic => (TBehaviour)Behaviour!;

    protected override void CreateScreenBehaviour() => Behaviour = ServiceManager.Make<TBehaviour>(this);
}
