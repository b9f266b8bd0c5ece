using Moxaris.Services.Auth;
using Moxaris.Services.Configs;
using AuthClient = Moxaris.Services.Auth.Auth;

namespace Moxaris.Accounts;

/// <summary>
/// The signed-in user: name, id and tokens. Operations that answer with a text give the empty one for success, and what
/// went wrong otherwise.
/// </summary>
public interface IAccountService
{
    /// <summary>
    /// Another user signs in, or nobody is signed in any more. Whoever keeps something of a user joins here and forgets it, and lets
    /// nothing in that was asked for before.
    /// </summary>
    event Action? UserChanged;

    /// <summary>Fires when the app begins anew, with another one in its place.</summary>
    CancellationToken Ended { get; }

    RefreshTokenResponseData RefreshTokenResponse { get; set; }

    string? RefreshToken { get; set; }

    string? AuthAccessToken { get; }

    string? AuthIdToken { get; }

    /// <summary>What is known, without asking.</summary>
    string? Username { get; }

    BackendEnvironment Environment { get; set; }

    string? ApiKey { get; }

    bool NeedsToRefreshToken();

    Task<SignUpResponseWithError> PasswordlessSignUp(string phoneNumber);

    Task<AuthClient.Challenge?> PasswordlessSignIn(string phoneNumber);

    Task<MultiTypeResponse> SignUp(string username, string password, IReadOnlyDictionary<string, string> attributes);

    Task<string> ConfirmSignUp(string username, string confcode);

    Task<string> ResendConfirmationCode(string username);

    Task<Dictionary<string, string?>?> GetUserAttributes();

    Task<string> CreateNewPassword(string username, string password, string newpassword);

    Task<string> ChangePassword(string password, string newpassword);

    Task<string> SignIn(string username, string password);

    Task<string> ForgotPassword(string username);

    Task<string> ConfirmForgotPassword(string username, string password, string confirmationCode);

    Task<string?> GetUsername();

    Task UpdateUsernameCache();

    Task<string> SetUsername(string username);

    void OnUserSignedIn();

    void SignOut();

    void RefreshApiKey();

    /// <summary>The text says that the token is refused. Everything else that goes wrong is thrown: the token may well be good.</summary>
    Task<string> RefreshTokens(CancellationToken ct = default);

    /// <summary>Gives the address of the new profile picture; an empty text says that it isn't stored.</summary>
    Task<string> UploadImage(Texture profile);

    Task<bool> DeleteUserAsync();

    /// <summary>The empty text when nobody is signed in.</summary>
    /// <exception cref="Services.Client.ApiException">The back end gave no answer, so that it isn't known.</exception>
    Task<string> GetUserId();

    bool IsUserSignedIn();

    /// <summary>Whether that is who is signed in, without asking. Names tell it not: a new user's isn't known yet.</summary>
    bool IsSelf(string? userId);

    /// <summary>When the tokens of the last refresh end; the smallest time stands for no refresh yet.</summary>
    sealed class RefreshTokenResponseData
    {
        public DateTime ExpiresIn { get; set; } = DateTime.MinValue;
    }
}

public readonly record struct MultiTypeResponse(int code, string message);

public sealed class SignUpResponseWithError : SignUpResponse
{
    public SignUpResponseWithError() { }

    public SignUpResponseWithError(SignUpResponse response) =>
        (CodeDeliveryDetails, UserConfirmed, UserSub) = (response.CodeDeliveryDetails, response.UserConfirmed, response.UserSub);

    /// <summary>Null when the sign-up succeeded.</summary>
    public string? Error { get; init; }
}

public static class AccountStateNames
{
    /// <summary>The refresh token's name in the secure store.</summary>
    public const string UserToken = "UserToken";
}
