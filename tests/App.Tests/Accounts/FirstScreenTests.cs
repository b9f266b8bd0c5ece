/*
 * Checks which screen FirstScreen chooses, given what is known of the user and which gate is open.
 * Each row is turned into real state through the account and agreement services on the local back
 * end, and the choice is made once at the end. The steps only ever add to the empty state that the
 * base class sets up. Taking a name and signing terms need a user, so the sign-in comes before
 * both.
 */
using Moxaris.Apps;

namespace Moxaris.App.Tests.Accounts;

public sealed class FirstScreenTests : SignedInTest
{
    [Theory]
    // What is known of the user, the open gates, and where that leads.
    [InlineData("", "", ScreenName.OnboardingScreen)]
    [InlineData("", "onboarding_gameloop", ScreenName.OnboardingGameLoopScreen)]
    [InlineData("seen slides", "onboarding_gameloop", ScreenName.SignInScreen)]
    [InlineData("seen slides, signed in, terms", "", ScreenName.UsernameScreen, true)]
    [InlineData("signed in, terms", "", ScreenName.UsernameScreen, false)]
    [InlineData("signed in", "", ScreenName.AgreementsScreen)]
    [InlineData("signed in, name", "", ScreenName.AgreementsScreen)]
    [InlineData("signed in, name, terms", "", ScreenName.PreloadAssetsScreen)]
    [InlineData("signed in, name, terms", "force_upgrade", ScreenName.ForceUpgradeScreen)]
    public void The_first_screen_is_the_next_thing_to_do(string known, string gate, string expected, bool isKnownNameless = false)
    {
        // Both flags are overridden in every row, so a gate that isn't named is closed rather than
        // left to its default.
        foreach (var flag in new[] { "force_upgrade", "onboarding_gameloop" }) FeatureManager.SetFeatureFlagOverride(flag, () => flag == gate);
        var states = ServiceManager.Need<MoxarisAppStateManager>();
        if (known.Contains("seen slides")) states.SetPermanentState(StateNames.HasSeenOnboarding, true);
        if (known.Contains("signed in")) Run(SignIn("+14155550160"));
        if (known.Contains("name")) Run(TakeName());
        if (known.Contains("terms")) Run(SignTerms());

        Assert.Equal(expected, Run(ServiceManager.Make<FirstScreen>().Choose(known.Contains("signed in"))).Screen);
        // Of the two rows with terms but no name, only the one that has seen the slides counts as
        // an existing user.
        Assert.Equal(isKnownNameless, states.GetState<bool>(StateNames.ExistingUserWithoutUsername));
    }

    private static async Task TakeName()
    {
        Assert.Equal("", await Account.SetUsername("first_screen"));
        await Account.UpdateUsernameCache();
    }

    private static async Task SignTerms()
    {
        // The agreements are confirmed for a user id, so this needs a finished sign-in.
        var (agreements, user) = (MoxarisSceneContext.Context.ClickwrapService, await Account.GetUserId());
        await agreements.RetrieveLatestContractVersions();
        await agreements.ConfirmAgreementsForUser(user);
    }
}
