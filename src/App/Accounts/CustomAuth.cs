using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using Moxaris.Apps;
using Moxaris.Services.Auth;
using Newtonsoft.Json;
using AuthClient = Moxaris.Services.Auth.Auth;

namespace Moxaris.Accounts;

/// <summary>Names the app to the identity provider and signs its requests for codes.</summary>
public interface IAuthEncryptionParams
{
    string ClientName { get; }

    string PrivateSigningKey { get; }

    IReadOnlyDictionary<string, string>? ExtraClientMetadata { get; }
}

public sealed class AuthParametersWithPhone : AuthParameters
{
    [JsonProperty("phone_number")] public string? PhoneNumber { get; set; }
}

/// <summary>Sign-up and sign-in with a phone number and a one-time code.</summary>
public sealed class CustomAuth(AuthClient auth)
{
    private const string AskForCode = "__bzhpo__";

    public enum AuthConfirmationMethod { Sms = 0, Email = 1 }

    public AuthClient Auth => auth;

    public Task<SignUpResponse> PasswordlessSignUp(string phoneNumber) => auth.Idp.SignUp(new()
    {
        ClientId = auth.ClientId,
        Username = phoneNumber,
        Password = AppSettings.PlaceholderPassword,
        SecretHash = string.IsNullOrEmpty(auth.ClientSecret) ? null : CognitoEncryptionHelper.GetSecretHash(phoneNumber, auth.ClientId, auth.ClientSecret),
        UserAttributes = [new() { Name = "phone_number", Value = phoneNumber }],
    });

    /// <summary>Null when the provider wants something else than a code.</summary>
    public async Task<AuthClient.Challenge?> PasswordlessSignIn(string phoneNumber)
    {
        var response = await auth.Idp.InitiateAuth(new()
        {
            AuthFlow = "CUSTOM_AUTH",
            ClientId = auth.ClientId,
            AuthParameters = new AuthParametersWithPhone { Username = phoneNumber, PhoneNumber = phoneNumber },
        });
        return HandleInitiateAuthResponse(response, null, phoneNumber);
    }

    /// <summary>Keeps the tokens when there are any; otherwise gives what the provider asks next.</summary>
    public AuthClient.Challenge? HandleInitiateAuthResponse(InitiateAuthResponse response, string? username, string phoneNumber)
    {
        if (response.AuthenticationResult != null || response.ChallengeName != "CUSTOM_CHALLENGE")
            return auth.HandleInitiateAuthResponse(response, username);
        var parameters = response.ChallengeParameters ?? [];
        if (parameters.GetValueOrDefault("USERNAME") is { Length: > 0 } known) username = known;
        return new ConfirmationRequiredChallenge(auth, this, username, response.Session, parameters.GetValueOrDefault("email") ?? "", phoneNumber);
    }

    /// <summary>Waits for a code: first it is asked for, then answered with.</summary>
    public sealed class ConfirmationRequiredChallenge(AuthClient client, CustomAuth customAuth,
        string? username, string? session, string email, string phoneNumber)
        : AuthClient.Challenge(client, username, session)
    {
        public const string WrongCodeError = "Wrong confirmation code";

        /// <summary>Why the last sign-in could not begin. One text for the whole app.</summary>
        public static string? LastError { get; set; }

        public string PhoneNumber => phoneNumber;

        public string Email { get; set; } = email;

        /// <summary>Has the code sent, and gives the challenge that waits for it.</summary>
        public async Task<AuthClient.Challenge?> SendCustomChallengeAnswer(AuthConfirmationMethod method)
        {
            var metadata = new Dictionary<string, string> { ["medium"] = method.ToString().ToLowerInvariant() };
            if (ServiceManager.TryGet<IAuthEncryptionParams>(this) is { } encryption)
            {
                foreach (var (key, value) in encryption.ExtraClientMetadata ?? new Dictionary<string, string>()) metadata.Add(key, value);
                var nonce = Guid.NewGuid().ToString();
                var timestamp = DateTimeOffset.UtcNow.ToUnixTimeMilliseconds().ToString(CultureInfo.InvariantCulture);
                (metadata["nonce"], metadata["timestamp"], metadata["clientName"]) = (nonce, timestamp, encryption.ClientName);
                Engine.Log.Info($"[SIGNING REQUEST] {nonce}_***_{timestamp}");
                metadata["signature"] = await HmacSigningUtility.SignAsync($"{nonce}_{phoneNumber}_{timestamp}", encryption.PrivateSigningKey);
            }
            return customAuth.HandleInitiateAuthResponse(await Answer(AskForCode, metadata), Username, phoneNumber);
        }

        /// <summary>Ends the sign-in. A wrong code throws and leaves the challenge open for another.</summary>
        public async Task<InitiateAuthResponse> Confirm(string code)
        {
            var begun = ClientSession;
            var response = await Answer(code, null);
            if (begun != ClientSession) throw new Services.Auth.Exception("Another sign-in has begun meanwhile.");
            if (response.AuthenticationResult == null) throw new Services.Auth.Exception(WrongCodeError);
            customAuth.HandleInitiateAuthResponse(response, Username, phoneNumber);
            return response;
        }

        private async Task<InitiateAuthResponse> Answer(string answer, Dictionary<string, string>? metadata)
        {
            var response = await Client.Idp.RespondToAuthChallenge(new()
            {
                ClientId = Client.ClientId,
                ChallengeName = "CUSTOM_CHALLENGE",
                ChallengeResponses = new() { ["USERNAME"] = Username ?? "", ["ANSWER"] = answer },
                ClientMetadata = metadata,
                Session = Session,
            });
            Session = response.Session;
            return response;
        }
    }
}

/// <summary>Proves to the identity provider that a request comes from a client that knows its secret.</summary>
public static class CognitoEncryptionHelper
{
    public static string GetSecretHash(string username, string appClientId, string appSecretKey) =>
        Convert.ToBase64String(HmacSHA256(Encoding.UTF8.GetBytes(username + appClientId), Encoding.UTF8.GetBytes(appSecretKey)));

    public static byte[] HmacSHA256(byte[] data, byte[] key) => HMACSHA256.HashData(key, data);
}
