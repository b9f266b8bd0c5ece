using Moxaris.Accounts;
using Moxaris.Apps;
using Moxaris.Stage;
using Moxaris.UI.Widgets;

namespace Moxaris.Service.DeepLink;

/// <summary>When links are followed: once somebody is signed in and stands on a screen of the app.</summary>
public static class LinkVisits
{
    /// <summary>Screens on the way into the app, some of which nobody may pass; the preload follows what came by then.</summary>
    private static readonly HashSet<string> wayIn =
    [
        ScreenName.None, ScreenName.BasicLoadingScreen, ScreenName.ForceUpgradeScreen, ScreenName.SignInScreen, ScreenName.CountryCodeScreen,
        ScreenName.PhoneOrEmailScreen, ScreenName.ConfirmationCodeScreen, ScreenName.TroubleGettingCodeScreen, ScreenName.AgreementsScreen,
        ScreenName.UsernameScreen, ScreenName.PreloadAssetsScreen,
    ];

    /// <summary>A link leads nowhere.</summary>
    public static void SayNowhere() => PassingNotice.ShowError("This can't be opened right now.");

    /// <summary>Whoever may follow them now does so by <see cref="Follow"/>.</summary>
    public static bool AreWaiting => Links.HasActionsToFire;

    public static bool CanFollow =>
        ServiceManager.TryGet<IAccountService>()?.IsUserSignedIn() == true && FeatureManager.IsOn(TavrelFeatureFlags.DeepLinkService)
        && ServiceManager.TryGet<IScreenService>() is { } screens && !wayIn.Contains(screens.CurrentScreenId);

    private static IDeepLinkService Links => MoxarisSceneContext.Context.DeepLinkService;

    public static void Add(string? link) => Links.AddAction(link);

    /// <summary>Whatever goes wrong, the person stays on a screen that can be used. False when no link waited.</summary>
    public static async Task<bool> Follow()
    {
        try
        {
            // Something is being recorded or saved there.
            if (ServiceManager.TryGet<LookStage>() is { IsNeeded: true } stage) await Waits.Until(() => !stage.IsNeeded, ServiceManager.Ended);
            return await Links.FireLatestDeeplink();
        }
        catch (Exception exception)
        {
            CrashReporter.LogHandledException(exception);
            SayNowhere();
            return true;
        }
    }
}
