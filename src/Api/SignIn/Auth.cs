using Moxaris.Api.Web;
using Moxaris.Services.Client;

namespace Moxaris.Services.Auth;

/// <summary>
/// Signs a user in, hands the ID token to the REST clients and renews the tokens before they expire. Every sign-in,
/// sign-out and the disposal begin a new session; what an older session still has under way changes nothing any more.
/// Its namespace has the same name, so callers give it an alias.
/// </summary>
public partial class Auth(string clientId, string? clientSecret = null, string? refreshToken = null, TimeProvider? clock = null) : IDisposable
{
    private static readonly TimeSpan Ahead = TimeSpan.FromMinutes(5);
    private static readonly TimeSpan ShortestWait = TimeSpan.FromSeconds(30);
    private static readonly TimeSpan RetryWait = TimeSpan.FromMinutes(1);

    /// <summary>The same once the tokens have expired: until then the user is refused everywhere.</summary>
    private static readonly TimeSpan UrgentWait = TimeSpan.FromSeconds(10);

    /// <summary>Timers stand still while the machine sleeps, but the tokens expire, so the clock is looked at so often.</summary>
    private static readonly TimeSpan LongestNap = TimeSpan.FromSeconds(5);

    private readonly TimeProvider clock = clock ?? TimeProvider.System;
    private readonly Lock gate = new();
    private volatile Tokens tokens = new(null, null, refreshToken, default);
    private ITimer? timer;
    private int currentSession;
    private bool disposed;

    /// <summary>
    /// The provider renews the sign-in no more: the account is gone, or was signed out elsewhere. May fire on any thread, and more than once.
    /// </summary>
    public event Action? Revoked;

    public enum ConfirmationDeliveryMedium
    {
        Unknown = 0,
        Sms = 1,
        Email = 2,
    }

    public string ClientId { get; } = clientId;

    /// <summary>Kept for its owner; no request carries it.</summary>
    public string? ClientSecret { get; } = clientSecret;

    public CognitoIDP Idp { get; } = new("us-west-2");

    public string? AccessToken
    {
        get => tokens.Access;
        set => Change(tokens => tokens with { Access = value });
    }

    public string? IdToken
    {
        get => tokens.Id;
        set => Change(tokens => tokens with { Id = value });
    }

    public string? RefreshToken
    {
        get => tokens.Refresh;
        set => Change(tokens => tokens with { Refresh = value });
    }

    /// <summary>When the tokens expire, in local time.</summary>
    public DateTime Expires
    {
        get => tokens.ExpiresUtc.ToLocalTime();
        set => Change(tokens => tokens with { ExpiresUtc = value.ToUniversalTime() });
    }

    /// <summary>The user name that a challenge gets which answers a refresh.</summary>
    public string? RefreshSub { get; set; }

    /// <summary>Answers with a challenge to go on with, or with none when the user is signed in.</summary>
    public async Task<Challenge?> SignIn(string username, string password)
    {
        var session = BeginSession();
        var response = await Idp.InitiateAuth(new InitiateAuthRequest
        {
            AuthFlow = "USER_PASSWORD_AUTH",
            ClientId = ClientId,
            AuthParameters = new AuthParameters { Username = username, Password = password },
        }).ConfigureAwait(false);
        return Apply(response, username, session);
    }

    public async Task<InitiateAuthResponse> RefreshTokens(string? refreshToken = null)
    {
        int session;
        lock (gate)
        {
            CancelAutoTokenRefresh();
            if (refreshToken != null) RefreshToken = refreshToken;
            session = currentSession;
        }
        try
        {
            return await Refresh(session).ConfigureAwait(false);
        }
        catch (System.Exception error)
        {
            // Whoever is signed in stays so, and nobody else would renew the tokens.
            if (IdToken != null) RefreshLater(session, error);
            throw;
        }
    }

    public void SignOut()
    {
        lock (gate)
        {
            BeginSession();
            var shared = Configuration.Default;
            if (IdToken != null && shared.AccessToken == IdToken) shared.AccessToken = null;
            tokens = new Tokens(null, null, null, tokens.ExpiresUtc);
            RefreshSub = null;
        }
    }

    public async Task<ConfirmationDeliveryMedium> SignUp(string username, string password, IReadOnlyDictionary<string, string> attributes) =>
        HandleCodeDeliveryDetailsResponse(await Idp.SignUp(new SignUpRequest
        {
            ClientId = ClientId,
            Username = username,
            Password = password,
            UserAttributes = List(attributes),
        }).ConfigureAwait(false));

    public Task ConfirmSignUp(string username, string confirmationCode) =>
        Idp.ConfirmSignUp(new ConfirmSignUpRequest { ClientId = ClientId, Username = username, ConfirmationCode = confirmationCode });

    public Task ChangePassword(string previousPassword, string proposedPassword) =>
        Idp.ChangePassword(new ChangePasswordRequest
        {
            AccessToken = AccessToken,
            PreviousPassword = previousPassword,
            ProposedPassword = proposedPassword,
        });

    public async Task<ConfirmationDeliveryMedium> ForgotPassword(string username) => HandleCodeDeliveryDetailsResponse(
        await Idp.ForgotPassword(new ForgotPasswordRequest { ClientId = ClientId, Username = username }).ConfigureAwait(false));

    public Task ConfirmForgotPassword(string username, string password, string confirmationCode) =>
        Idp.ConfirmForgotPassword(new ConfirmForgotPasswordRequest
        {
            ClientId = ClientId,
            Username = username,
            Password = password,
            ConfirmationCode = confirmationCode,
        });

    public async Task<ConfirmationDeliveryMedium> ResendConfirmationCode(string username) => HandleCodeDeliveryDetailsResponse(
        await Idp.ResendConfirmationCode(new ResendConfirmationCodeRequest { ClientId = ClientId, Username = username }).ConfigureAwait(false));

    public async Task<Dictionary<string, string?>> GetUserAttributes()
    {
        var user = await AskAsUser(token => Idp.GetUser(new GetUserRequest { AccessToken = token })).ConfigureAwait(false);
        return user.UserAttributes!.ToDictionary(attribute => attribute.Name!, attribute => attribute.Value);
    }

    /// <summary>Tells for each changed attribute where its verification code went.</summary>
    public async Task<Dictionary<string, ConfirmationDeliveryMedium>> UpdateUserAttributes(IReadOnlyDictionary<string, string> attributes)
    {
        var response = await AskAsUser(token => Idp.UpdateUserAttributes(new UpdateUserAttributesRequest
        {
            AccessToken = token,
            UserAttributes = List(attributes),
        })).ConfigureAwait(false);
        return (response.CodeDeliveryDetailsList ?? []).ToDictionary(
            details => details.AttributeName!,
            details => Enum.Parse<ConfirmationDeliveryMedium>(details.DeliveryMedium!, ignoreCase: true));
    }

    public Task DeleteUserAttributes(List<string> attributeNames) =>
        Idp.DeleteUserAttributes(new DeleteUserAttributesRequest { AccessToken = AccessToken, UserAttributeNames = attributeNames });

    /// <summary>Stores the tokens of a sign-in that a caller carried out itself, or gives the challenge to go on with.</summary>
    public Challenge? HandleInitiateAuthResponse(InitiateAuthResponse response, string? username) =>
        Apply(response, username, response.AuthenticationResult == null ? currentSession : BeginSession());

    public static ConfirmationDeliveryMedium HandleCodeDeliveryDetailsResponse(ICodeDeliveryDetailsResponse response) =>
        response.CodeDeliveryDetails?.DeliveryMedium switch
        {
            "SMS" => ConfirmationDeliveryMedium.Sms,
            "EMAIL" => ConfirmationDeliveryMedium.Email,
            _ => ConfirmationDeliveryMedium.Unknown,
        };

    /// <summary>Renews the tokens five minutes before they expire, and from then on each time.</summary>
    public void StartAutoTokenRefresh()
    {
        lock (gate)
        {
            CancelAutoTokenRefresh();
            var left = tokens.ExpiresUtc - clock.GetUtcNow().UtcDateTime;
            if (left <= TimeSpan.Zero) return;
            // Tokens that live for less than that are renewed half-way, but not in a tight loop.
            RefreshAfter(left > Ahead ? left - Ahead : left / 2 > ShortestWait ? left / 2 : ShortestWait);
        }
    }

    public void CancelAutoTokenRefresh()
    {
        lock (gate)
        {
            timer?.Dispose();
            timer = null;
        }
    }

    public void Dispose()
    {
        lock (gate)
        {
            BeginSession();
            disposed = true;
        }
        GC.SuppressFinalize(this);
    }

    private int BeginSession()
    {
        lock (gate)
        {
            CancelAutoTokenRefresh();
            return ++currentSession;
        }
    }

    private async Task<InitiateAuthResponse> Refresh(int session)
    {
        try
        {
            var response = await Idp.InitiateAuth(new InitiateAuthRequest
            {
                AuthFlow = "REFRESH_TOKEN_AUTH",
                ClientId = ClientId,
                AuthParameters = new AuthParameters { RefreshToken = RefreshToken },
            }).ConfigureAwait(false);
            Apply(response, RefreshSub, session);
            return response;
        }
        catch (NotAuthorizedException) when (!disposed && session == currentSession)
        {
            Revoked?.Invoke();
            throw;
        }
    }

    private Challenge? Apply(InitiateAuthResponse response, string? username, int session)
    {
        lock (gate)
        {
            if (disposed || session != currentSession) return null;
            if (response.AuthenticationResult is not { } result)
                return response.ChallengeName == "NEW_PASSWORD_REQUIRED" ? new NewPasswordRequiredChallenge(this, username, response.Session) : null;

            tokens = new Tokens(
                result.AccessToken, result.IdToken, result.RefreshToken ?? tokens.Refresh,
                clock.GetUtcNow().UtcDateTime.AddSeconds(result.ExpiresIn));
            (Configuration.Default.AccessToken, Configuration.Default.Ready, Http.Refused) = (result.IdToken, UntilGood, Distrust);
            StartAutoTokenRefresh();
            return null;
        }
    }

    private void RefreshAfter(TimeSpan wait)
    {
        CancelAutoTokenRefresh();
        var (session, due) = (currentSession, clock.GetUtcNow() + wait);
        timer = clock.CreateTimer(_ => _ = RefreshByItself(session, due), null, wait < LongestNap ? wait : LongestNap, Timeout.InfiniteTimeSpan);
    }

    private async Task RefreshByItself(int session, DateTimeOffset due)
    {
        try
        {
            lock (gate)
            {
                if (session != currentSession) return;
                if (due - clock.GetUtcNow() is { Ticks: > 0 } left)
                {
                    RefreshAfter(left);
                    return;
                }
            }
            await Refresh(session).ConfigureAwait(false);
        }
        catch (System.Exception error)
        {
            if (!RefreshLater(session, error)) return;
            // Being without a network is nothing that somebody has to look into.
            (error is HttpRequestException ? ApiLog.Info : ApiLog.Warning)($"[Auth] The sign-in could not be renewed: {error.Message}");
        }
    }

    /// <summary>A machine that wakes up without a network gets its tokens a little later. False when the session has ended.</summary>
    private bool RefreshLater(int session, System.Exception error)
    {
        lock (gate)
        {
            if (session != currentSession) return false;
            if (error is not NotAuthorizedException && RefreshToken != null)
                RefreshAfter(tokens.ExpiresUtc > clock.GetUtcNow().UtcDateTime ? RetryWait : UrgentWait);
            return true;
        }
    }

    private void Change(Func<Tokens, Tokens> change)
    {
        lock (gate) tokens = change(tokens);
    }

    private static List<Attribute> List(IReadOnlyDictionary<string, string> attributes) =>
        [.. attributes.Select(pair => new Attribute { Name = pair.Key, Value = pair.Value })];

    /// <summary>A sign-in that waits for an answer of the user.</summary>
    public abstract class Challenge(Auth client, string? username, string? session)
    {
        public Auth Client { get; } = client;

        public string? Username { get; } = username;

        /// <summary>What the provider knows the pending sign-in by. Changes with each answer.</summary>
        public string? Session { get; set; } = session;

        /// <summary>Changes with every sign-in and sign-out: an answer that comes after that must change nothing.</summary>
        protected int ClientSession => Client.currentSession;
    }

    public class NewPasswordRequiredChallenge(Auth client, string? username, string? session) : Challenge(client, username, session)
    {
        public async Task<Challenge?> NewPassword(string password)
        {
            var begun = ClientSession;
            var response = await Client.Idp.RespondToAuthChallenge(new RespondToAuthChallengeRequest
            {
                ClientId = Client.ClientId,
                ChallengeName = "NEW_PASSWORD_REQUIRED",
                ChallengeResponses = new() { ["USERNAME"] = Username!, ["NEW_PASSWORD"] = password },
                Session = Session,
            }).ConfigureAwait(false);
            return Client.Apply(response, Username, begun);
        }
    }
}
