using Moxaris.Accounts;
using Moxaris.Engine.Assets;
using Moxaris.Engine.Files;
using Moxaris.Looks;

namespace Moxaris.Apps;

/// <summary>Starts the app anew in place, and deletes accounts.</summary>
public static class MoxarisAppManager
{
    public const int MainScene = 1;

    /// <summary>The start-up has come to the choice of the first screen.</summary>
    public static bool AppFinishInitialization { get; internal set; }

    public static void ReloadApp()
    {
        AppFinishInitialization = false;
        CustomInstrumentationManager.Instance.FinishAllTransactions();
        SingleRealtimeLook.Unload();
        AssetCatalogs.Clear();
        MoxarisSceneContext.CleanupContext();
        ServiceManager.Dispose();
        MoxarisSceneManager.LoadScene(MainScene);
    }

    public static async Task DeleteAccount()
    {
        if (AccountServiceProvider.Instance is not { } account || !await account.DeleteUserAsync())
        {
            Log.Error("Can't delete the account");
            return;
        }
        if (ServiceManager.Get<MoxarisAppStateManager>() is { } states)
        {
            states.RemovePermanentState(StateNames.HasSeenOnboarding);
            states.RemovePermanentState(StateNames.HasSeenUnlockablesScreen);
            states.RemovePermanentState(StateNames.MoxarisOnboarding);
            states.RemovePermanentState(AccountStateNames.UserToken);
            states.RemoveState(StateNames.UserLoggedIn);
        }
        SecureStore.Delete(AccountStateNames.UserToken);
        ReloadApp();
    }
}
