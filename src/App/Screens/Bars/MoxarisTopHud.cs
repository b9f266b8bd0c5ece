using Moxaris.Apps;
using Moxaris.UI.Widgets;

namespace Moxaris.UI.Bars;

/// <summary>The bar at the top of the main screens, with the way to the settings.</summary>
public sealed class MoxarisTopHud : Component
{
    [Authored] public Button settingsButton = null!;

    /// <summary>The one on the same node when it is left out; without any, the bar comes and goes at once.</summary>
    [Authored] public IShowHideAnimation? _showHideAnimation;

    public void Show()
    {
        Node.IsActive = true;
        Node.MoveLast();
        _showHideAnimation?.Show();
    }

    public void Hide()
    {
        if (_showHideAnimation != null) _showHideAnimation.Hide();
        else Node.IsActive = false;
    }

    protected override void OnCreated()
    {
        _showHideAnimation ??= Get<IShowHideAnimation>();
        settingsButton.Clicked.Add(OpenSettings);
    }

    protected override void OnDestroyed() => settingsButton.Clicked.Remove(OpenSettings);

    private void OpenSettings() => ServiceManager.TryGet<IScreenService>(this)?.TransitionTo(ScreenName.SettingsScreen).Forget();
}

/// <summary>Shows the top bar on the screens that want it, as soon as they begin to come in.</summary>
public sealed class MoxarisTopHudController : Component
{
    [Authored] public MoxarisTopHud MoxarisTopHud = null!;

    private bool isLocked;
    private IScreenService? screens;

    public void ShowTopHud(TavrelScreen? screen) => Display(screen);

    public void HideTopHud() => MoxarisTopHud.Hide();

    public void Lock() => isLocked = true;

    public void Unlock() => isLocked = false;

    protected override void OnCreated()
    {
        Log.Info("added register of moxaristophudcontroller");
        MoxarisSceneContext.Context.RegisterMoxarisTopHudController(this);
    }

    protected override void OnStart()
    {
        screens = ServiceManager.TryGet<IScreenService>(this);
        if (screens != null) screens.OnScreenEnterStarted += Display;
    }

    protected override void OnDestroyed()
    {
        if (screens != null) screens.OnScreenEnterStarted -= Display;
    }

    private void Display(IScreen? screen)
    {
        if (isLocked) return;
        if (screen is not Screen { IsDestroyed: false }) CrashReporter.LogError("[DisplayNavBar]: Screen reference is not valid.");
        else if (screen is TavrelScreen { ScreenOptions.IsMoxarisTopHudVisible: true }) MoxarisTopHud.Show();
        else MoxarisTopHud.Hide();
    }
}
