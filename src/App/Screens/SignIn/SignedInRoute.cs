using Moxaris.Accounts;
using Moxaris.Components.Avatars;

namespace Moxaris.Screens;

/// <summary>Where someone goes who has just signed in, chosen a name or accepted the terms.</summary>
public static class SignedInRoute
{
    /// <summary>To the name when there is none, else on into the app.</summary>
    public static async Task GoOn()
    {
        var states = ServiceManager.Get<MoxarisAppStateManager>()!;
        states.SetState(StateNames.UserLoggedIn, true);
        if (await HasUsername())
        {
            await ToPreload();
            return;
        }
        states.SetState(StateNames.ExistingUserWithoutUsername, states.HasState(StateNames.HasSeenOnboarding));
        await Go(ScreenName.UsernameScreen);
    }

    /// <exception cref="HttpRequestException">It isn't known, since nobody answers.</exception>
    public static async Task<bool> HasUsername()
    {
        var account = AccountServiceProvider.Instance!;
        if (!string.IsNullOrEmpty(await account.GetUsername())) return true;
        return await account.GetUserAttributes() != null ? false : throw new HttpRequestException("Please check your connection and try again.");
    }

    /// <summary>Who has an avatar is through with the onboarding.</summary>
    public static async Task ToPreload()
    {
        var hasAvatar = await ServiceManager.Get<IAvatarService>()!.GetAvatarDefinitionAsync() != null;
        if (hasAvatar) ServiceManager.Get<MoxarisAppStateManager>()!.SetPermanentState(StateNames.MoxarisOnboarding, OnboardState.Complete);
        await Go(ScreenName.PreloadAssetsScreen);
        if (hasAvatar) EventBusSingleton.EventBus.Fire(EventTypes.GenderSelectedDone);
    }

    private static Task Go(string screen) => ServiceManager.Get<IScreenService>()!.TransitionTo(screen, Color.Black, TransitionType.SlideLeft);
}
