using Moxaris.Accounts;
using Moxaris.Apps;
using Moxaris.Components.Avatars;
using Moxaris.Service.DeepLink;
using Moxaris.UI.Screens;

namespace Moxaris.Screens;

/// <summary>Where someone goes who has just signed in, chosen a name or accepted the terms.</summary>
public sealed class SignedInRoute(IScreenService screens, IAccountService account, IAvatarService avatars, MoxarisAppStateManager states)
{
    public bool IsThroughOnboarding => states.GetState<OnboardState>(StateNames.MoxarisOnboarding) == OnboardState.Complete;

    /// <summary>To the name when there is none, else on into the app.</summary>
    /// <param name="consent">Must succeed before; what comes next is found out meanwhile.</param>
    /// <param name="left">Whoever went back meanwhile stays there, and may be signing in as somebody else.</param>
    public async Task MoveToNextScreen(Task? consent = null, CancellationToken left = default)
    {
        var hasUsername = HasUsername();
        await Task.WhenAll(consent ?? Task.CompletedTask, hasUsername);
        if (left.IsCancellationRequested) return;
        states.SetState(StateNames.UserLoggedIn, true);
        if (await hasUsername)
        {
            await ToPreload(left);
            return;
        }
        states.SetState(StateNames.ExistingUserWithoutUsername, states.HasState(StateNames.HasSeenOnboarding));
        await screens.TransitionTo<UsernameScreen>(TransitionType.SlideLeft, background: StyleSheet.Light.Background);
    }

    /// <summary>Who has an avatar is through with the onboarding.</summary>
    public async Task ToPreload(CancellationToken left = default)
    {
        var hasAvatar = await avatars.GetAvatarDefinitionAsync() != null;
        if (left.IsCancellationRequested) return;
        if (hasAvatar) states.SetPermanentState(StateNames.MoxarisOnboarding, OnboardState.Complete);
        await screens.TransitionTo<PreloadAssetsScreen>(TransitionType.SlideLeft, background: StyleSheet.Light.Background);
        if (hasAvatar) EventBusSingleton.EventBus.Fire(EventTypes.GenderSelectedDone);
    }

    /// <summary>Makes the screen to which <see cref="ToHome"/> will lead.</summary>
    public Task PrepareHome() => IsThroughOnboarding ? screens.Prepare<SocialFeedsScreen>() : screens.Prepare<MyProfileScreen>();

    /// <summary>
    /// Into the app, once all is there that it needs. Who is through with the onboarding begins with the home feed, or where a
    /// link leads. Whoever is new makes their avatar first: the link waits for their first visit of the feed.
    /// </summary>
    public async Task ToHome()
    {
        MoxarisSceneContext.Context.NavBarController?.IconRequiresUpdate = true;
        var before = screens.CurrentScreenId;
        if (IsThroughOnboarding && FeatureManager.IsOn(TavrelFeatureFlags.DeepLinkService)) await LinkVisits.Follow();
        // A link may have led elsewhere, or nowhere.
        if (screens.CurrentScreenId != before) return;
        if (IsThroughOnboarding)
            await screens.TransitionTo<SocialFeedsScreen>(TransitionType.None, leaving: TransitionType.Fade);
        else await screens.TransitionTo<MyProfileScreen>(TransitionType.None, leaving: TransitionType.Fade);
    }

    private async Task<bool> HasUsername()
    {
        var has = await account.HasUsername();
        if (!has) screens.Prepare<UsernameScreen>().Forget();
        return has;
    }
}
