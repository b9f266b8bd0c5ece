/*
 * Signs a user in at scene start and gives the rest of the app helpers around the account.
 * InitializeAsync makes sure that an account service exists, then LoginAsync tries in turn a
 * service that is already signed in, the stored refresh token, and a phone number with an SMS
 * code. The token and code paths both end in OnUserSignedIn. The initializer stores its refresh
 * token under a name of its own, whereas KeepSignIn and RefreshUserToken share
 * AccountStateNames.UserToken, so clearing one entry leaves the other.
 */
using System.Text.RegularExpressions;
using Moxaris.Assets;
using Moxaris.Engine.Files;
using Moxaris.Services.Api;
using Moxaris.Services.Configs;
using AuthClient = Moxaris.Services.Auth.Auth;
using SignInException = Moxaris.Services.Auth.Exception;

namespace Moxaris.Accounts;

/// <summary>
/// Signs a user in while a scene starts that has no sign-in screens: with the token of the last time, or else with a
/// phone number and a code that its interface asks for.
/// </summary>
public sealed partial class UserLoginInitializer : Initializer
{
    private const string refreshTokenKey = "login-refresh-token";
    /// <summary>
    /// Compared with the whole sign-up error, so it must match the provider's text to the letter;
    /// otherwise a returning user gets no challenge and the login fails.
    /// </summary>
    private const string AccountExistsError = "An account with the given phone_number already exists.";
    private static readonly TimeSpan refreshTimeOut = TimeSpan.FromSeconds(5);

    private string? successMessage;

    [Authored] public UserLoginInterface? loginInterface;
    [Authored] public AccountServiceConfig? accountServiceConfig;
    [Authored] public BackendEnvironment environment = BackendEnvironment.Dev;

    /// <summary>
    /// Null until a user id is known.
    /// </summary>
    protected override string? _InitializationSuccessMessage => successMessage;

    public static void ClearUserRefreshToken()
    {
        SecureStore.Delete(refreshTokenKey);
        Preferences.Delete(refreshTokenKey);
    }

    /// <summary>
    /// An account service that exists already is kept. The interface is finished on failure too,
    /// and the exception still reaches the caller.
    /// </summary>
    protected override async Task InitializeAsync()
    {
        if (AccountServiceProvider.Instance == null) AccountServiceProvider.Init(CreateAccountService, forceUpdateInstance: false);
        try
        {
            await LoginAsync();
        }
        finally
        {
            if (loginInterface.IsAlive()) loginInterface.Finish();
        }
    }

    [GeneratedRegex(@"[^\d+]")]
    private static partial Regex _invalidPhoneNumberCharsExp();

    private AccountService CreateAccountService()
    {
        if (!accountServiceConfig.IsAlive()) throw Failure("no AccountServiceConfig was provided");
        // The user id is looked up at each call of the lambda, not captured here, so the storage
        // follows whoever is signed in then.
        var storage = new MoxarisS3Service(new ImageApi(),
            async () => AccountServiceProvider.Instance is { } account ? await account.GetUserId() : null, DiskCacheOptions.Default);
        return new(accountServiceConfig, new DefaultTavrelApiPathResolver(), environment, storage);
    }

    private async Task LoginAsync()
    {
        var accountService = AccountServiceProvider.Instance!;
        if (accountService.DidCompleteOnUserSignedIn)
        {
            SetSuccessMessage(await accountService.GetUserId());
            return;
        }
        // From here on the user has to type something, so the interface is required only once the
        // stored token has failed.
        if (await TryAutoLoginWithRefreshTokenAsync(accountService)) return;
        if (!loginInterface.IsAlive()) throw Failure("no UserLoginInterface was provided");

        // Keeps digits and plus signs only: "+1 (555) 010-2345" becomes "+15550102345".
        var phoneNumber = _invalidPhoneNumberCharsExp().Replace(await loginInterface.GetPhoneNumberAsync(), "");
        var signUp = await accountService.PasswordlessSignUp(phoneNumber);
        // An account that exists already is signed in.
        var challenge = string.IsNullOrEmpty(signUp.Error) || signUp.Error == AccountExistsError
            ? await accountService.PasswordlessSignIn(phoneNumber) : null;
        // Any other sign-up error leaves the challenge null, and WaitingForCode throws. This first
        // answer only has the SMS sent; the challenge it returns is the one that takes the code.
        challenge = await WaitingForCode(challenge).SendCustomChallengeAnswer(CustomAuth.AuthConfirmationMethod.Sms);
        var response = await WaitingForCode(challenge).Confirm(await loginInterface.GetSmsCodeAsync());
        // Confirm has thrown already if the code was wrong; this also demands a refresh token,
        // without which the next start could not sign in by itself.
        if (string.IsNullOrEmpty(response.AuthenticationResult?.RefreshToken)) throw Failure("confirmation code failed");

        var userId = await accountService.GetUserId();
        if (string.IsNullOrEmpty(userId)) throw Failure("couldn't fetch the user ID");
        await OnUserSignedIn(userId, accountService);
        // Written last, so that a login that fails earlier leaves the stored token as it was.
        SecureStore.Write(refreshTokenKey, accountService.RefreshToken!);
    }

    /// <summary>
    /// False sends the caller on to the phone number: no stored token, a refused one, a sign-in
    /// error, a timeout or an empty user id. Other exceptions, such as those of GetUserId, pass
    /// through and end the login.
    /// </summary>
    private async Task<bool> TryAutoLoginWithRefreshTokenAsync(AccountService accountService)
    {
        if (StoredToken.Read(refreshTokenKey) is not { } token) return false;
        accountService.RefreshToken = token;
        try
        {
            // A text that isn't empty means that the token was refused. The timeout ends only the
            // waiting, not the refresh itself.
            if (await accountService.RefreshTokens().WaitAsync(refreshTimeOut) is { Length: > 0 }) return false;
        }
        catch (Exception exception) when (exception is SignInException or TimeoutException)
        {
            return false;
        }
        var userId = await accountService.GetUserId();
        if (string.IsNullOrEmpty(userId)) return false;
        await OnUserSignedIn(userId, accountService);
        return true;
    }

    /// <summary>
    /// The account is told last, so if the report throws, OnUserSignedIn isn't called on it.
    /// </summary>
    private async Task OnUserSignedIn(string userId, AccountService accountService)
    {
        SetSuccessMessage(userId);
        await SignedInIdentity.ReportAsync(accountService, userId);
        accountService.OnUserSignedIn();
    }

    private void SetSuccessMessage(string userId) => successMessage = "Logged in as user ID: " + userId;

    private static CustomAuth.ConfirmationRequiredChallenge WaitingForCode(AuthClient.Challenge? challenge) =>
        challenge as CustomAuth.ConfirmationRequiredChallenge ?? throw Failure("returned auth challenge is not a confirmation-required challenge");

    private static SignInException Failure(string reason) => new($"[{nameof(UserLoginInitializer)}] {reason}");
}

public static class AccountServiceExtensions
{
    private static readonly TimeSpan refreshTimeOut = TimeSpan.FromSeconds(5);

    /// <exception cref="HttpRequestException">It isn't known, since nobody answers.</exception>
    public static async Task<bool> HasUsername(this IAccountService account)
    {
        if (!string.IsNullOrEmpty(await account.GetUsername())) return true;
        // Attributes that arrive prove that the back end answered, so the name is really missing;
        // null leaves it open and throws.
        return await account.GetUserAttributes() != null ? false : throw new HttpRequestException("Please check your connection and try again.");
    }

    /// <summary>Until requests can be sent in somebody's name.</summary>
    /// <exception cref="OperationCanceledException">The app was reloaded meanwhile.</exception>
    public static Task UntilSignedIn(this IAccountService account)
    {
        // Completes at once when both tokens and the API key are there; otherwise the wait ends
        // when all three are, or is cancelled with ServiceManager.Ended.
        return HasTokens() ? Task.CompletedTask : Waits.Until(HasTokens, ServiceManager.Ended);

        bool HasTokens() => !string.IsNullOrEmpty(account.AuthAccessToken) && !string.IsNullOrEmpty(account.AuthIdToken) && !string.IsNullOrEmpty(account.ApiKey);
    }

    /// <summary>The next start goes on with who is signed in now.</summary>
    public static void KeepSignIn(this IAccountService account)
    {
        // Without a refresh token, or with BypassAuth on, the stored token stays untouched.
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
                    // The returned text is ignored, and exceptions are caught right here, so the
                    // user id is still asked for after a failed refresh.
                    await accountService.RefreshTokens().WaitAsync(refreshTimeOut);
                }
                catch (Exception)
                {
                    Log.Error("Refreshusertoken: acountservice.refreshtokens error");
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
