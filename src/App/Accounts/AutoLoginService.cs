using Moxaris.Developer.Tools;
using Moxaris.Engine.Files;

namespace Moxaris.Accounts;

/// <summary>Brings back the sign-in of the last run, without asking anything.</summary>
public sealed class AutoLoginService(
    AccountService account, MoxarisAppStateManager states, IABTestingService experiments, AppPerformanceStats? stats = null)
{
    /// <summary>The last try got no answer: there is a sign-in, but nobody to ask whether it holds.</summary>
    public bool IsUnanswered { get; private set; }

    /// <summary>There was a sign-in, and it no longer holds: the account is gone, or was signed out elsewhere.</summary>
    public bool IsRefused { get; private set; }

    /// <summary>Others are told who is signed in, which goes on behind the sign-in.</summary>
    public Task Introduction { get; private set; } = Task.CompletedTask;

    public async Task<bool> TryAutoLogin()
    {
        IsUnanswered = IsRefused = false;
        if (StoredToken.Read(AccountStateNames.UserToken) is not { } token) return false;
        stats?.StartMeasurement(AppPerformanceStats.AutoLogin);
        account.RefreshToken = token;
        try
        {
            IsRefused = await account.RefreshTokens() is { Length: > 0 };
            StopIfReplaced();
            if (!IsRefused && account.AuthIdToken == null) throw new HttpRequestException("The identity provider said neither yes nor no.");
            // The back end may not know the user any more.
            IsRefused = IsRefused || await account.GetUserId() is { Length: 0 };
            StopIfReplaced();
            if (IsRefused)
            {
                CrashReporter.LogWarning("There was an error loading the refresh token from app memory.");
                SecureStore.Delete(AccountStateNames.UserToken);
                account.SignOut();
                // The account may have been deleted elsewhere, or just before the program was killed.
                LocalCopies.Delete();
                return false;
            }
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            // The token may well be good: the next start tries again.
            CrashReporter.LogError("Refresh Tokens Timeout" + Environment.NewLine + exception);
            IsUnanswered = true;
            return false;
        }
        states.SetState(StateNames.UserLoggedIn, true);
        states.SetPermanentState(StateNames.UserSignedUp, true);
        var userId = await account.GetUserId();
        states.BeginUser(userId);
        Introduction = Introduce(userId);
        account.OnUserSignedIn();
        stats?.StopMeasurement(AppPerformanceStats.AutoLogin);
        return true;
    }

    // After a reload the new start-up signs in; this one would only spoil its token.
    private void StopIfReplaced()
    {
        if (account != ServiceManager.TryGet<IAccountService>()) throw new OperationCanceledException("The app was reloaded during the sign-in.");
    }

    private async Task Introduce(string userId)
    {
        var experimenting = experiments.SetUser(userId);
        await SignedInIdentity.ReportAsync(account, userId);
        AnalyticsReporter.LogEvent(AnalyticEvents.UserSignedInEvent);
        await experimenting;
    }
}

/// <summary>Tells analytics and crash reports who uses the app. What can't be asked is left out.</summary>
public static class SignedInIdentity
{
    public static async Task ReportAsync(IAccountService accountService, string userId)
    {
        var attributes = new Dictionary<string, string?>();
        try
        {
            attributes = await accountService.GetUserAttributes() ?? [];
        }
        catch (HttpRequestException exception)
        {
            CrashReporter.LogHandledException(exception);
        }
        AnalyticsReporter.SetIdentity(new(userId, attributes.GetValueOrDefault("phone_number"),
            attributes.GetValueOrDefault("email"), attributes.GetValueOrDefault("custom:birthday")));
        CrashReporter.SetUserId(userId);
    }
}

/// <summary>A refresh token of the secure store. Earlier versions kept it openly; it moves over when it is first read.</summary>
internal static class StoredToken
{
    /// <summary>Null when there is none.</summary>
    public static string? Read(string name)
    {
        if (SecureStore.Read(name) is { Length: > 0 } token) return token;
        var states = ServiceManager.TryGet<MoxarisAppStateManager>();
        var (earlier, forget) = name == AccountStateNames.UserToken
            ? (states?.GetState<string>(name), (Action)(() => states?.RemovePermanentState(name)))
            : (Preferences.GetText(name), () => Preferences.Delete(name));
        if (string.IsNullOrEmpty(earlier)) return null;
        SecureStore.Write(name, earlier);
        forget();
        return earlier;
    }
}
