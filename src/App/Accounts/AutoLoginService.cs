using Moxaris.Engine;
using Moxaris.Engine.Files;

namespace Moxaris.Components.Accounts;

/// <summary>Brings back the sign-in of the last run, without asking anything.</summary>
public sealed class AutoLoginService
{
    private static readonly TimeSpan refreshTimeOut = TimeSpan.FromSeconds(5);

    private static IAccountService AccountService => AccountServiceProvider.Instance!;

    private static MoxarisAppStateManager StateManager => ServiceManager.Get<MoxarisAppStateManager>()!;

    public async Task<bool> TryAutoLogin()
    {
        var token = SecureStore.Read(AccountStateNames.UserToken);
        if (string.IsNullOrEmpty(token) && StateManager.GetState<string>(AccountStateNames.UserToken) is { Length: > 0 } earlier)
        {
            SecureStore.Write(AccountStateNames.UserToken, token = earlier);
            StateManager.RemovePermanentState(AccountStateNames.UserToken);
        }
        if (string.IsNullOrEmpty(token)) return false;

        AccountService.RefreshToken = token;
        var (result, hasAnswer) = ("not refreshed", false);
        try
        {
            // The wait itself is bounded: a request that hangs must not hold up the start.
            result = await AccountService.RefreshTokens().WaitAsync(refreshTimeOut);
            hasAnswer = true;
        }
        catch (Exception)
        {
            Log.Error("Refresh Tokens Timeout");
        }
        // Without any answer the token may well be good: the next start tries again.
        if (!hasAnswer) return false;
        if (!await RefreshUserId())
        {
            CrashReporter.LogWarning("There was an error loading the refresh token from app memory.");
            SecureStore.Delete(AccountStateNames.UserToken);
            AccountService.RefreshToken = null;
            return false;
        }
        if (!string.IsNullOrEmpty(result)) return false;
        await Login();
        AccountService.OnUserSignedIn();
        return true;
    }

    private static async Task<bool> RefreshUserId()
    {
        try
        {
            return !string.IsNullOrEmpty(await AccountService.GetUserId());
        }
        catch (Exception exception)
        {
            CrashReporter.LogHandledException(exception);
            return false;
        }
    }

    private static async Task Login()
    {
        StateManager.SetState(StateNames.UserLoggedIn, true);
        StateManager.SetPermanentState(StateNames.UserSignedUp, true);
        var userId = await AccountService.GetUserId();
        await SignedInIdentity.ReportAsync(AccountService, userId);
        AnalyticsReporter.LogEvent("UserSignedInEvent");
        if (ServiceManager.Get<IABTestingService>() is { } experiments) await experiments.SetUser(userId);
        else CrashReporter.LogError("No ABTestingService Set: " + userId);
    }
}

/// <summary>Tells analytics and crash reports who uses the app.</summary>
public static class SignedInIdentity
{
    public static async Task ReportAsync(IAccountService accountService, string userId)
    {
        var attributes = await accountService.GetUserAttributes() ?? [];
        AnalyticsReporter.SetIdentity(new(userId, attributes.GetValueOrDefault("phone_number"),
            attributes.GetValueOrDefault("email"), attributes.GetValueOrDefault("custom:birthday")));
        CrashReporter.SetUserId(userId);
    }
}
