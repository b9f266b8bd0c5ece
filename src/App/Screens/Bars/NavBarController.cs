using System.Numerics;
using Moxaris.Apps;
using Moxaris.UI.Components.Widgets;

namespace Moxaris.UI.Bars;

/// <summary>
/// Shows the navigation bar on the screens that want it, once they are entered. A screen that needs the whole display
/// hides and locks it, and later unlocks it and shows itself to it again.
/// </summary>
public sealed class NavBarController : Component
{
    [Authored] public NavBar? navbar;

    private bool isLocked;
    private IScreenService? screens;
    private IAvatarIconSource? icons;

    public bool BlockInput
    {
        get => navbar?.BlockInput ?? false;
        set
        {
            if (navbar != null) navbar.BlockInput = value;
        }
    }

    /// <summary>Set by whoever may have changed the avatar: the bar then looks whether its icon still shows it.</summary>
    public bool IconRequiresUpdate
    {
        get;
        set
        {
            field = value;
            if (value) UpdateIcon().Forget();
        }
    }

    public void Lock() => isLocked = true;

    public void Unlock() => isLocked = false;

    public void HideNavBar() => navbar?.Hide();

    /// <summary>Forced, neither the lock nor the screen's own wish counts.</summary>
    public void ShowNavBar(Screen? screen, bool forceToDisplay)
    {
        if (!CanDisplay(screen)) return;
        if (forceToDisplay) navbar!.Show(screen!.screenName);
        else DisplayNavBar(screen as IScreen);
    }

    /// <summary>In the world, in the order of the buttons.</summary>
    public List<Vector3> GetAllActiveButtonsPosition() => [.. navbar!.FilteredButtons.Select(button => button.Node.Position)];

    /// <summary>Where the button is that leads to a screen. Null when the bar has none.</summary>
    public Vector3? FindButton(string screenName) => navbar!.IndexOf(screenName) is { } index ? GetAllActiveButtonsPosition()[index] : null;

    protected override void OnCreated() => MoxarisSceneContext.Context.RegisterNavBarController(this);

    protected override void OnStart()
    {
        screens = ServiceManager.TryGet<IScreenService>(this);
        if (screens != null) screens.OnScreenEnter += DisplayNavBar;
    }

    protected override void OnDestroyed()
    {
        if (screens != null) screens.OnScreenEnter -= DisplayNavBar;
        if (icons != null) icons.AvatarIconReady -= IconUpdated;
    }

    private void DisplayNavBar(IScreen? screen)
    {
        if (isLocked || !CanDisplay(screen)) return;
        if (screen is not TavrelScreen { ScreenOptions.IsNavBarVisible: true } shown)
        {
            navbar!.Hide();
            return;
        }
        navbar!.Show(shown.screenName);
        IconRequiresUpdate = true;
        if (ServiceManager.TryGet<MoxarisAppStateManager>(this)?.GetState<OnboardState>(StateNames.MoxarisOnboarding) == OnboardState.Complete)
            navbar.SetNotificationIcon();
    }

    private bool CanDisplay(IScreen? screen)
    {
        if (!navbar.IsAlive()) CrashReporter.LogError("[DisplayNavBar]: Navigation bar reference was not setup correctly.");
        else if (screen is not Screen { IsDestroyed: false }) CrashReporter.LogError("[DisplayNavBar]: Screen reference is not valid.");
        else return true;
        return false;
    }

    private async Task UpdateIcon()
    {
        // Without such a button it waits for the next screen.
        if (!navbar.IsAlive() || !navbar.HasSettingsButton) return;
        // Whoever takes the picture comes later than the bars, and may have taken it before they are shown.
        if (icons == null && (icons = ServiceManager.TryGet<IAvatarIconSource>(this)) != null)
        {
            icons.AvatarIconReady += IconUpdated;
            if (icons.LastAvatarIcon != null) IconUpdated();
        }
        if (icons == null) return;
        await icons.RenderAvatarIcon();
        IconRequiresUpdate = false;
    }

    private void IconUpdated() => navbar.OrNull()?.SetIconToSettingsButton(icons!.LastAvatarIcon);
}
