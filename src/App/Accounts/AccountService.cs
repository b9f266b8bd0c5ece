using System.Text;
using Moxaris.Apps;
using Moxaris.Assets;
using Moxaris.Services.Api;
using Moxaris.Services.Auth;
using Moxaris.Services.Client;
using Moxaris.Services.Configs;
using Moxaris.Services.Model;
using AuthClient = Moxaris.Services.Auth.Auth;
using Log = Moxaris.Engine.Log;

namespace Moxaris.Accounts;

/// <inheritdoc cref="IAccountService"/>
public sealed class AccountService : IAccountService, IDisposable
{
    internal const string UsernameAttribute = "preferred_username";

    private const string ProfileImagePath = "profile.png";

    private User user = new();
    private Task<bool> deletion = Task.FromResult(false);

    public AccountService(IAccountServiceConfig config, IApiClientPathResolver tavrelApiResolver, BackendEnvironment environment, IMoxarisS3Service s3Service)
    {
        (Environment, S3Service) = (environment, s3Service);
        if (!config.TryGetClientData(environment, out var apiKey, out var clientId))
        {
            CrashReporter.LogError("[AccountService] couldn't get the client data for the current platform ");
            return;
        }
        Init(clientId!, "", "", apiKey!, tavrelApiResolver);
    }

    /// <summary>For a back end that wants a hash of the client's own id and secret in place of a key.</summary>
    public AccountService(string appClientIDCognito, string appClientID, string appClientSecret,
        IApiClientPathResolver tavrelApiResolver, BackendEnvironment environment, IMoxarisS3Service s3Service)
    {
        (Environment, S3Service) = (environment, s3Service);
        Init(appClientIDCognito, appClientID, appClientSecret, "", tavrelApiResolver);
    }

    public event Action? UserChanged;

    /// <summary>Nobody can do anything in the user's name any more: the account is gone, or was signed out elsewhere.</summary>
    public event Action? SignInRevoked;

    public CancellationToken Ended { get; } = ServiceManager.Ended;

    public IMoxarisS3Service S3Service { get; }

    public AuthClient? AuthClient { get; private set; }

    public CustomAuth? CustomAuth { get; private set; }

    public UserApi? UserApiInstance { get; private set; }

    /// <summary>Null until it was asked for; empty when nobody is signed in.</summary>
    public string? MoxarisUserId { get => user.Id; set => user.Id = value; }

    public string? ApiKey { get; set; }

    public IAccountService.RefreshTokenResponseData RefreshTokenResponse { get; set; } = new();

    public string? RefreshToken { get; set; }

    public string? Username { get => user.Name; set => user.Name = value; }

    public BackendEnvironment Environment { get; set; }

    /// <summary>From a completed sign-in until the sign-out.</summary>
    public bool DidCompleteOnUserSignedIn { get; set; }

    public string? AuthAccessToken => AuthClient?.AccessToken;

    public string? AuthIdToken => AuthClient?.IdToken;

    private AuthClient Client => AuthClient ?? throw new InvalidOperationException("The account service has no client data.");

    public bool NeedsToRefreshToken() => RefreshTokenResponse.ExpiresIn <= DateTime.Now;

    public void RefreshApiKey() => Configuration.Default.DefaultHeader["x-api-key"] = ApiKey ?? AppSettings.FallbackApiKey;

    public void OnUserSignedIn() => (RefreshToken, DidCompleteOnUserSignedIn) = (Client.RefreshToken, true);

    public void SignOut()
    {
        AuthClient?.SignOut();
        (RefreshToken, RefreshTokenResponse, DidCompleteOnUserSignedIn) = (null, new(), false);
        ForgetUser();
    }

    public async Task<SignUpResponseWithError> PasswordlessSignUp(string phoneNumber)
    {
        try
        {
            return new(await CustomAuth!.PasswordlessSignUp(phoneNumber));
        }
        catch (Services.Auth.Exception exception)
        {
            // That the number is known is no failure: the sign-in goes on.
            if (exception is UsernameExistsException or NotAuthorizedException) Log.Info(exception.Message);
            else CrashReporter.LogHandledException(exception);
            return new() { Error = exception.Message };
        }
    }

    public async Task<AuthClient.Challenge?> PasswordlessSignIn(string phoneNumber)
    {
        // Until the code is right, nobody is signed in.
        SignOut();
        // All that knew the last one have just forgotten them.
        await Waits.NextFrame();
        try
        {
            return await CustomAuth!.PasswordlessSignIn(phoneNumber);
        }
        catch (Services.Auth.Exception exception)
        {
            CrashReporter.LogError("Sign In Exception handled " + System.Environment.NewLine + exception);
            CustomAuth.ConfirmationRequiredChallenge.LastError = exception.Message;
            return null;
        }
    }

    public async Task<string> RefreshTokens(CancellationToken ct = default)
    {
        ct.ThrowIfCancellationRequested();
        try
        {
            var response = await Client.RefreshTokens(RefreshToken);
            RefreshTokenResponse.ExpiresIn = DateTime.Now.AddSeconds(response.AuthenticationResult?.ExpiresIn ?? 0);
            return "";
        }
        catch (NotAuthorizedException exception)
        {
            CrashReporter.LogError("Refresh Tokens Exception" + System.Environment.NewLine + exception);
            return exception.Message;
        }
    }

    public async Task<string> GetUserId()
    {
        var asked = user;
        if (!string.IsNullOrEmpty(asked.Id)) return asked.Id;
        if (string.IsNullOrEmpty(AuthIdToken)) return "";
        try
        {
            return asked.Id = (await UserApiInstance!.GetUserAsync())?.UserId ?? "";
        }
        catch (ApiException exception) when (exception.ErrorCode is 401 or 403 or 404)
        {
            CrashReporter.LogHandledException(exception);
            return asked.Id = "";
        }
    }

    public bool IsUserSignedIn() => !string.IsNullOrEmpty(MoxarisUserId);

    public bool IsSelf(string? userId) => IsUserSignedIn() && userId == MoxarisUserId;

    /// <summary>Callers that come while they are on their way share one request.</summary>
    public async Task<Dictionary<string, string?>?> GetUserAttributes()
    {
        var asked = user;
        if (asked.Attributes is not { IsCompleted: false }) asked.Attributes = AskForAttributes();
        var asking = asked.Attributes;
        var attributes = await asking;
        if (asking == asked.Attributes && attributes?.GetValueOrDefault(UsernameAttribute) is { Length: > 0 } name) asked.Name = name;
        return attributes;
    }

    public async Task<string?> GetUsername()
    {
        var asked = user;
        if (string.IsNullOrEmpty(asked.Name)) await GetUserAttributes();
        return asked.Name;
    }

    public async Task UpdateUsernameCache()
    {
        // One that is on its way may have the former.
        (user.Name, user.Attributes) = ("", null);
        await GetUsername();
    }

    public async Task<string> SetUsername(string username)
    {
        var userId = await GetUserId();
        await Configuration.Default.Ready();
        return await Try("Update Username Exception",
            () => UserApiInstance!.UpdateUserAsync(new UserUpdate { PreferredUsername = username }, AuthAccessToken, userId));
    }

    public async Task<string> UploadImage(Texture profile) => await S3Service.UploadObject(ProfileImagePath, await ImageCodec.EncodePngAsync(profile));

    public Task<bool> DeleteUserAsync() => deletion = Delete();

    public async Task<MultiTypeResponse> SignUp(string username, string password, IReadOnlyDictionary<string, string> attributes)
    {
        try
        {
            return new((int)await Client.SignUp(username, password, attributes), "");
        }
        catch (Services.Auth.Exception exception)
        {
            CrashReporter.LogHandledException(exception);
            return new(0, exception.Message);
        }
    }

    public Task<string> ConfirmSignUp(string username, string confcode) =>
        Try("Confirm Sign Up Exception handled ", () => Client.ConfirmSignUp(username, confcode));

    public Task<string> ResendConfirmationCode(string username) =>
        Try("Resend Confirmation Code Exception handled ", () => Client.ResendConfirmationCode(username));

    public Task<string> ChangePassword(string password, string newpassword) =>
        Try(null, () => Client.ChangePassword(password, newpassword));

    public Task<string> ForgotPassword(string username) =>
        Try("Forgot Password Exception", () => Client.ForgotPassword(username));

    public Task<string> ConfirmForgotPassword(string username, string password, string confirmationCode) =>
        Try("Confirm Forgot Password Exception", () => Client.ConfirmForgotPassword(username, password, confirmationCode));

    public async Task<string> SignIn(string username, string password)
    {
        AuthClient.Challenge? challenge = null;
        var error = await Try("Sign In Exception", async () => challenge = await Client.SignIn(username, password));
        // A challenge is no sign-in yet.
        if (error.Length > 0 || challenge != null) return error;
        ForgetUser();
        OnUserSignedIn();
        return "";
    }

    public async Task<string> CreateNewPassword(string username, string password, string newpassword)
    {
        var error = "";
        var failure = await Try(null, async () =>
        {
            if (await Client.SignIn(username, password) is AuthClient.NewPasswordRequiredChallenge challenge) await challenge.NewPassword(newpassword);
            else error = "Error: Unrecognized Password Challenge";
        });
        return failure.Length > 0 ? failure : error;
    }

    public void Dispose() => AuthClient?.Dispose();

    public static (string Name, string Value) GetClientHashHeader(string clientId, string clientSecret) =>
        ("x-client-hash", EncodeClientHash(clientId, clientSecret));

    public static string EncodeClientHash(string clientId, string clientSecret) =>
        Convert.ToBase64String(Encoding.UTF8.GetBytes($"{clientId}_{clientSecret}"));

    private void Init(string appClientIDCognito, string appClientID, string appClientSecret, string apiKey, IApiClientPathResolver tavrelApiResolver)
    {
        (ApiKey, AuthClient) = (apiKey, new(appClientIDCognito));
        AuthClient.Revoked += () => LoopContext.Post(() => TellRevoked().Forget());
        CustomAuth = new(AuthClient);
        var shared = Configuration.Default;
        UserApiInstance = new UserApi(shared);
        shared.DefaultHeader["x-api-key"] = apiKey;
        if (appClientID.Length > 0 && appClientSecret.Length > 0)
        {
            CrashReporter.LogWarning("AccountService: Using x-client-hash");
            var (name, value) = GetClientHashHeader(appClientID, appClientSecret);
            shared.DefaultHeader[name] = value;
        }
        shared.BasePath = tavrelApiResolver.GetApiBaseUrl(Environment);
    }

    private async Task<Dictionary<string, string?>?> AskForAttributes()
    {
        try
        {
            return await Client.GetUserAttributes();
        }
        catch (Services.Auth.Exception exception)
        {
            CrashReporter.LogError("Get User Attributes Exception handled " + System.Environment.NewLine + exception);
            return null;
        }
    }

    private async Task<bool> Delete()
    {
        // Afterwards, somebody who was signed out elsewhere couldn't be told from somebody who is gone.
        if (!user.MayBeDeleted && await Reported.OrDefault<string>(async () => await RefreshTokens()) != "") return false;
        try
        {
            var id = await GetUserId();
            await Configuration.Default.Ready();
            if ((await UserApiInstance!.DeleteUserAsyncWithHttpInfo(id, AuthAccessToken)).StatusCode != 200) return false;
        }
        // The answer may have got lost, now or at an earlier try. Only whose sign-in can't be renewed either is gone: tokens run out, too.
        catch (ApiException exception) when (!ApiException.IsRefusal(exception) || (user.MayBeDeleted && exception.ErrorCode is 401 or 404))
        {
            CrashReporter.LogHandledException(exception);
            var refusal = await Reported.OrDefault<string>(async () => await RefreshTokens());
            user.MayBeDeleted = refusal == null;
            if (string.IsNullOrEmpty(refusal)) return false;
        }
        catch (ApiException exception)
        {
            CrashReporter.LogHandledException(exception);
            return false;
        }
        SignOut();
        return true;
    }

    /// <summary>While an account is deleted, it may be refused before the answer comes, and nobody need be told.</summary>
    private async Task TellRevoked()
    {
        await deletion.Settled();
        if (!DidCompleteOnUserSignedIn) return;
        DidCompleteOnUserSignedIn = false;
        SignInRevoked?.Invoke();
    }

    private void ForgetUser()
    {
        user = new();
        foreach (var forget in Delegate.EnumerateInvocationList(UserChanged)) CrashReporter.Guard(forget);
    }

    /// <param name="logText">Null where the caller alone hears of it.</param>
    private static async Task<string> Try(string? logText, Func<Task> operation)
    {
        try
        {
            await operation();
            return "";
        }
        catch (Services.Auth.Exception exception)
        {
            if (logText != null) CrashReporter.LogError(logText + System.Environment.NewLine + exception);
            return exception.Message;
        }
    }

    /// <summary>What is known of one user. The next one gets another, so that late answers go to whom they belong.</summary>
    private sealed class User
    {
        public string? Id { get; set; }

        public string? Name { get; set; }

        public Task<Dictionary<string, string?>?>? Attributes { get; set; }

        /// <summary>It was asked for, and nobody has answered since.</summary>
        public bool MayBeDeleted { get; set; }
    }
}
