using Moxaris.Accounts;
using Moxaris.Customization.PluroEditor;
using Moxaris.Engine.Assets;
using Moxaris.Engine.Files;
using Moxaris.Looks;
using Moxaris.Screens;
using Moxaris.UI.Widgets;

namespace Moxaris.Apps;

/// <summary>Starts the app, starts it anew in place, and ends sign-ins and accounts.</summary>
public static class MoxarisAppManager
{
    public const int MainScene = 1;

    private const int FirstScene = 0;

    /// <summary>The start-up has come to the choice of the first screen.</summary>
    public static bool AppFinishInitialization { get; internal set; }

    /// <summary>Comes before everything else, once in a process. The first scene begins with the next frame and leads to the main one.</summary>
    public static void StartApp()
    {
        CrashReporter.Initialize();
        FrameLoop.Closing = Close;
        AutoResolver.LookAhead();
        MoxarisLifetimeScope.LookAhead();
        StateFormat.LookAhead();
        AssetCatalogs.LookAhead();
        AnalyticsReporter.AddReporter(new MixpanelService());
        AnalyticsReporter.AddReporter(new Moxaris.Analytics.BrazeAnalyticsService());
        CustomInstrumentationManager.AddHandler(new SentryInstrumentationHandler());
        // The types of all screens are new to the program: that takes less before the first frame than in it.
        AppScreens.MakeConfig();
        Scenes.Define(FirstScene, "First", () => new Node("Start").Add<LoadScene>());
        Scenes.Define(MainScene, "Main", TavrelApp.BuildMainScene);
        Scenes.LoadAsync(FirstScene);
    }

    /// <summary>Whoever closes the window may stay for what isn't saved yet.</summary>
    private static async Task Close()
    {
        if (ServiceManager.TryGet<IScreenService>() is not { } screens || await screens.MayEnd()) FrameLoop.Quit();
    }

    public static void ReloadApp()
    {
        AppFinishInitialization = false;
        PassingNotice.IsHeldBack = true;
        ServiceManager.TryGet<IScreenService>()?.Leave();
        CustomizationContext.Dispose();
        SingleRealtimeLook.Unload();
        CustomInstrumentationManager.Instance.FinishAllTransactions();
        AssetCatalogs.Clear();
        // What the context holds may need the services to end.
        MoxarisSceneContext.CleanupContext();
        ServiceManager.Dispose();
        MoxarisSceneManager.LoadScene(MainScene);
    }

    /// <inheritdoc cref="EndSignIn"/>
    public static void SignOut()
    {
        EndSignIn();
        ReloadApp();
    }

    /// <summary>Nobody is signed in any more, also after the next start. What is shown stays until the app reloads.</summary>
    /// <exception cref="SystemException">The stored sign-in can't be removed. Nothing changes.</exception>
    public static void EndSignIn()
    {
        ForgetSignIn();
        ServiceManager.TryGet<IAccountService>()?.SignOut();
    }

    /// <summary>The app then begins as on a new device. False, and nothing changes, when the account can't be deleted.</summary>
    public static async Task<bool> DeleteAccount()
    {
        if (ServiceManager.TryGet<IAccountService>() is not { } account || !await account.DeleteUserAsync())
        {
            CrashReporter.LogError("Can't delete the account");
            return false;
        }
        CrashReporter.Guard(ForgetSignIn);
        if (ServiceManager.TryGet<MoxarisAppStateManager>() is { } states)
        {
            states.RemovePermanentState(StateNames.HasSeenOnboarding);
            states.RemovePermanentState(StateNames.LastUser);
            foreach (var state in StateNames.OfEachUser) states.RemovePermanentState(state);
        }
        // It stays over the screens with which the app begins.
        Scenes.Keep(PassingNotice.ShowSuccess("Your account is deleted.").Node);
        ReloadApp();
        LocalCopies.Delete();
        return true;
    }

    private static void ForgetSignIn()
    {
        SecureStore.Delete(AccountStateNames.UserToken);
        // Earlier versions kept it there.
        ServiceManager.TryGet<MoxarisAppStateManager>()?.RemovePermanentState(AccountStateNames.UserToken);
    }
}
