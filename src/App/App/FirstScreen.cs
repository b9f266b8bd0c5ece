using Moxaris.Accounts;
using Moxaris.Screens;

namespace Moxaris.Apps;

/// <summary>Chooses where the user begins.</summary>
public sealed class FirstScreen(IScreenService screens)
{
    public async Task Open(bool didLogin)
    {
        var (screen, transition) = await Choose(didLogin);
        // Making it and showing it in one frame would halt the loading bar.
        screens.GetScreen(screen);
        await Waits.NextFrame();
        await screens.TransitionTo(screen, transition);
    }

    internal static async Task<(string Screen, TransitionType Transition)> Choose(bool didLogin)
    {
        var states = ServiceManager.Get<MoxarisAppStateManager>()!;
        if (IsOn(SharedFeatureFlags.ForceUpgrade)) return (ScreenName.ForceUpgradeScreen, TransitionType.None);
        var didSeeOnboarding = states.HasState(StateNames.HasSeenOnboarding);
        if (!didLogin)
            return (didSeeOnboarding ? ScreenName.SignInScreen
                : IsOn("onboarding_gameloop") ? ScreenName.OnboardingGameLoopScreen : ScreenName.OnboardingScreen, TransitionType.None);
        var isNameless = !await AccountServiceProvider.Instance!.HasUsername();
        states.SetState(StateNames.ExistingUserWithoutUsername, didSeeOnboarding && isNameless);
        if (isNameless) return (ScreenName.UsernameScreen, TransitionType.SlideLeft);
        return await HasSignedLatest() ? (ScreenName.PreloadAssetsScreen, TransitionType.None) : (ScreenName.AgreementsScreen, TransitionType.SlideLeft);
    }

    /// <summary>Who can't be identified just now isn't held up.</summary>
    private static async Task<bool> HasSignedLatest()
    {
        try
        {
            return await MoxarisSceneContext.Context.ClickwrapService.GetIfUserSignedLatestAgreements(await AccountServiceProvider.Instance!.GetUserId());
        }
        catch (Exception exception)
        {
            CrashReporter.LogHandledException(exception);
            return true;
        }
    }

    private static bool IsOn(string flag) => FeatureManager.Instance?.IsFeatureEnabled(flag) == true;
}
