using Moxaris.Accounts;
using Moxaris.Clickwrap;
using Moxaris.Components.Avatars;
using Moxaris.Screens;

namespace Moxaris.Apps;

/// <summary>Chooses where the user begins.</summary>
public sealed class FirstScreen(
    IAccountService account, AutoLoginService login, IClickwrapService agreements, MoxarisAppStateManager states,
    FeatureManager features, IAvatarService? avatars = null)
{
    public async Task<(string Screen, TransitionType Transition)> Choose(bool didLogin)
    {
        // What doesn't depend on each other is asked for together. The avatar comes next.
        var hasSigned = didLogin ? HasSignedLatest() : null;
        if (didLogin) avatars?.GetAvatarDefinitionAsync().Forget();
        await login.Introduction.EndsSoon();
        if (features.IsFeatureEnabled(SharedFeatureFlags.ForceUpgrade)) return (ScreenName.ForceUpgradeScreen, TransitionType.None);
        var didSeeOnboarding = states.HasState(StateNames.HasSeenOnboarding);
        if (hasSigned == null && didSeeOnboarding) return (ScreenName.SignInScreen, TransitionType.None);
        if (hasSigned == null)
        {
            await AvatarParade.ExpectAsync();
            return (features.IsFeatureEnabled(TavrelFeatureFlags.OnboardingGameLoop) ? ScreenName.OnboardingGameLoopScreen : ScreenName.OnboardingScreen,
                TransitionType.None);
        }
        var isNameless = !await account.HasUsername();
        states.SetState(StateNames.ExistingUserWithoutUsername, didSeeOnboarding && isNameless);
        // Whoever ended the app in front of the terms has no name yet, and doesn't get past them by that.
        if (await hasSigned.EndsSoon() && !await hasSigned) return (ScreenName.AgreementsScreen, TransitionType.SlideLeft);
        return isNameless ? (ScreenName.UsernameScreen, TransitionType.SlideLeft) : (ScreenName.PreloadAssetsScreen, TransitionType.None);
    }

    /// <summary>Who can't be asked about just now isn't held up: the next start asks again.</summary>
    private async Task<bool> HasSignedLatest()
    {
        try
        {
            return await agreements.GetIfUserSignedLatestAgreements(await account.GetUserId());
        }
        catch (Exception exception)
        {
            CrashReporter.LogHandledException(exception);
            return true;
        }
    }
}
