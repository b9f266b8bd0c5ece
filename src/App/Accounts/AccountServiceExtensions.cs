using Moxaris.Engine.Files;
using Moxaris.Services.Client;

namespace Moxaris.Accounts;

public static class AccountServiceExtensions
{
    /// <exception cref="HttpRequestException">It isn't known, since nobody answers.</exception>
    public static async Task<bool> HasUsername(this IAccountService account)
    {
        if (!string.IsNullOrEmpty(account.Username)) return true;
        var attributes = await account.GetUserAttributes() ?? throw new HttpRequestException("Please check your connection and try again.");
        return !string.IsNullOrEmpty(attributes.GetValueOrDefault(AccountService.UsernameAttribute));
    }

    /// <summary>Until requests can be sent in somebody's name.</summary>
    /// <exception cref="OperationCanceledException">The app was reloaded meanwhile.</exception>
    public static async Task UntilSignedIn(this IAccountService account)
    {
        if (!HasTokens()) await Waits.Until(HasTokens, account.Ended);
        // These may have run out.
        await Configuration.Default.Ready();

        bool HasTokens() =>
            !string.IsNullOrEmpty(account.AuthAccessToken) && !string.IsNullOrEmpty(account.AuthIdToken) && !string.IsNullOrEmpty(account.ApiKey);
    }

    /// <summary>Whose things are asked for, for requests that wait for the sign-in: before it, nobody knows.</summary>
    /// <inheritdoc cref="UntilSignedIn"/>
    public static async Task<string> GetSignedInUserId(this IAccountService account)
    {
        await account.UntilSignedIn();
        return await account.GetUserId();
    }

    /// <summary>The next start goes on with who is signed in now.</summary>
    public static void KeepSignIn(this IAccountService account)
    {
        if (!FeatureManager.IsOn(SharedFeatureFlags.BypassAuth) && account.RefreshToken is { } token) SecureStore.Write(AccountStateNames.UserToken, token);
    }

    /// <summary>Makes sure of valid tokens before work that needs them. Problems are only reported.</summary>
    public static async Task RefreshUserToken(this IAccountService accountService)
    {
        try
        {
            if (StoredToken.Read(AccountStateNames.UserToken) is not { } token)
            {
                Log.Info("No user token in the StateManager");
                return;
            }
            if (accountService.NeedsToRefreshToken())
            {
                accountService.RefreshToken = token;
                try
                {
                    await accountService.RefreshTokens();
                }
                catch (Exception)
                {
                    CrashReporter.LogError("Refreshusertoken: acountservice.refreshtokens error");
                }
            }
            await accountService.GetUserId();
        }
        catch (Exception exception)
        {
            CrashReporter.LogHandledException(exception);
            CrashReporter.LogError("There was an error loading the refresh token from app memory.");
        }
    }
}
