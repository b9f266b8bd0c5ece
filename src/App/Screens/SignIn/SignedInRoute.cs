using Moxaris.Accounts;
using Moxaris.Components.Avatars;

namespace Moxaris.Screens;

/// <summary>Where someone goes who has just signed in, chosen a name or accepted the terms.</summary>
public sealed class SignedInRoute(IScreenService screens, IAccountService account, IAvatarService avatars, MoxarisAppStateManager states)
{
    /// <summary>To the name when there is none, else on into the app.</summary>
    public async Task GoOn()
    {
        states.SetState(StateNames.UserLoggedIn, true);
        if (await account.HasUsername())
        {
            await ToPreload();
            return;
        }
        states.SetState(StateNames.ExistingUserWithoutUsername, states.HasState(StateNames.HasSeenOnboarding));
        await screens.TransitionTo<UsernameScreen>(TransitionType.SlideLeft, background: Color.Black);
    }

    /// <summary>Who has an avatar is through with the onboarding.</summary>
    public async Task ToPreload()
    {
        var hasAvatar = await avatars.GetAvatarDefinitionAsync() != null;
        if (hasAvatar) states.SetPermanentState(StateNames.MoxarisOnboarding, OnboardState.Complete);
        await screens.TransitionTo<PreloadAssetsScreen>(TransitionType.SlideLeft, background: Color.Black);
        if (hasAvatar) EventBusSingleton.EventBus.Fire(EventTypes.GenderSelectedDone);
    }
}
