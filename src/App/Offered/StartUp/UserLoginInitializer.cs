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
    private const string AccountExistsError = "An account with the given phone_number already exists.";

    private string? successMessage;

    [Authored] public UserLoginInterface? loginInterface;
    [Authored] public AccountServiceConfig? accountServiceConfig;
    [Authored] public BackendEnvironment environment = BackendEnvironment.Dev;

    protected override string? _InitializationSuccessMessage => successMessage;

    public static void ClearUserRefreshToken()
    {
        SecureStore.Delete(refreshTokenKey);
        Preferences.Delete(refreshTokenKey);
    }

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
        if (await TryAutoLoginWithRefreshTokenAsync(accountService)) return;
        if (!loginInterface.IsAlive()) throw Failure("no UserLoginInterface was provided");

        var phoneNumber = _invalidPhoneNumberCharsExp().Replace(await loginInterface.GetPhoneNumberAsync(), "");
        var signUp = await accountService.PasswordlessSignUp(phoneNumber);
        // An account that exists already is signed in.
        var challenge = string.IsNullOrEmpty(signUp.Error) || signUp.Error == AccountExistsError
            ? await accountService.PasswordlessSignIn(phoneNumber) : null;
        challenge = await WaitingForCode(challenge).SendCustomChallengeAnswer(CustomAuth.AuthConfirmationMethod.Sms);
        var response = await WaitingForCode(challenge).Confirm(await loginInterface.GetSmsCodeAsync());
        if (string.IsNullOrEmpty(response.AuthenticationResult?.RefreshToken)) throw Failure("confirmation code failed");

        var userId = await accountService.GetUserId();
        if (string.IsNullOrEmpty(userId)) throw Failure("couldn't fetch the user ID");
        await OnUserSignedIn(userId, accountService);
        SecureStore.Write(refreshTokenKey, accountService.RefreshToken!);
    }

    private async Task<bool> TryAutoLoginWithRefreshTokenAsync(AccountService accountService)
    {
        if (StoredToken.Read(refreshTokenKey) is not { } token) return false;
        accountService.RefreshToken = token;
        try
        {
            if (await accountService.RefreshTokens() is { Length: > 0 }) return false;
        }
        catch (SignInException)
        {
            return false;
        }
        var userId = await accountService.GetUserId();
        if (string.IsNullOrEmpty(userId)) return false;
        await OnUserSignedIn(userId, accountService);
        return true;
    }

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
