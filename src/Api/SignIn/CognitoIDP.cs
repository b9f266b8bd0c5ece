using System.Net;
using System.Net.Http.Headers;
using System.Text;
using Moxaris.Api.Web;
using Moxaris.Services.Configs;
using Newtonsoft.Json;

namespace Moxaris.Services.Auth;

/// <summary>Speaks the identity provider's JSON requests. Keeps nothing of what it sends or receives.</summary>
public class CognitoIDP(string region)
{
    private readonly Uri endpoint = new(string.Format(ApiAddresses.Identity, region));

    /// <summary>The operations' names on the wire.</summary>
    public static class AmzTarget
    {
        private const string Prefix = "AWSCognitoIdentityProviderService.";

        public const string ChangePassword = Prefix + nameof(ChangePassword);
        public const string ConfirmForgotPassword = Prefix + nameof(ConfirmForgotPassword);
        public const string ConfirmSignUp = Prefix + nameof(ConfirmSignUp);
        public const string DeleteUser = Prefix + nameof(DeleteUser);
        public const string DeleteUserAttributes = Prefix + nameof(DeleteUserAttributes);
        public const string ForgotPassword = Prefix + nameof(ForgotPassword);
        public const string GetUser = Prefix + nameof(GetUser);
        public const string GlobalSignOut = Prefix + nameof(GlobalSignOut);
        public const string ListDevices = Prefix + nameof(ListDevices);
        public const string InitiateAuth = Prefix + nameof(InitiateAuth);
        public const string ResendConfirmationCode = Prefix + nameof(ResendConfirmationCode);
        public const string RespondToAuthChallenge = Prefix + nameof(RespondToAuthChallenge);
        public const string SignUp = Prefix + nameof(SignUp);
        public const string UpdateUserAttributes = Prefix + nameof(UpdateUserAttributes);
    }

    public Task ChangePassword(ChangePasswordRequest request) => SendRequest<EmptyResponse>(AmzTarget.ChangePassword, request);
    public Task ConfirmForgotPassword(ConfirmForgotPasswordRequest request) =>
        SendRequest<EmptyResponse>(AmzTarget.ConfirmForgotPassword, request);
    public Task ConfirmSignUp(ConfirmSignUpRequest request) => SendRequest<EmptyResponse>(AmzTarget.ConfirmSignUp, request);
    public Task DeleteUser(DeleteUserRequest request) => SendRequest<EmptyResponse>(AmzTarget.DeleteUser, request);
    public Task DeleteUserAttributes(DeleteUserAttributesRequest request) =>
        SendRequest<EmptyResponse>(AmzTarget.DeleteUserAttributes, request);
    public Task<ForgotPasswordResponse> ForgotPassword(ForgotPasswordRequest request) =>
        SendRequest<ForgotPasswordResponse>(AmzTarget.ForgotPassword, request);
    public Task<GetUserResponse> GetUser(GetUserRequest request) => SendRequest<GetUserResponse>(AmzTarget.GetUser, request);
    public Task GlobalSignOut(GlobalSignOutRequest request) => SendRequest<EmptyResponse>(AmzTarget.GlobalSignOut, request);
    public Task<InitiateAuthResponse> InitiateAuth(InitiateAuthRequest request) =>
        SendRequest<InitiateAuthResponse>(AmzTarget.InitiateAuth, request);
    public Task<InitiateAuthResponse> RespondToAuthChallenge(RespondToAuthChallengeRequest request) =>
        SendRequest<InitiateAuthResponse>(AmzTarget.RespondToAuthChallenge, request);
    public Task<ResendConfirmationCodeResponse> ResendConfirmationCode(ResendConfirmationCodeRequest request) =>
        SendRequest<ResendConfirmationCodeResponse>(AmzTarget.ResendConfirmationCode, request);
    public Task<SignUpResponse> SignUp(SignUpRequest request) => SendRequest<SignUpResponse>(AmzTarget.SignUp, request);
    public Task<UpdateUserAttributesResponse> UpdateUserAttributes(UpdateUserAttributesRequest request) =>
        SendRequest<UpdateUserAttributesResponse>(AmzTarget.UpdateUserAttributes, request);

    /// <summary>Only status 200 is a success; other replies are read as the provider's error.</summary>
    /// <exception cref="HttpRequestException">The provider can't be asked now, which says nothing about the request.</exception>
    public async Task<TResponse> SendRequest<TResponse>(string operation, object request) where TResponse : class, new()
    {
        using var message = new HttpRequestMessage(HttpMethod.Post, endpoint);
        message.Headers.Add("X-Amz-Target", operation);
        message.Content = new ByteArrayContent(Encoding.UTF8.GetBytes(JsonConvert.SerializeObject(request)));
        message.Content.Headers.ContentType = new MediaTypeHeaderValue("application/x-amz-json-1.1");

        try
        {
            using var response = await Http.Client.SendAsync(message).ConfigureAwait(false);
            var body = await response.Content.ReadAsStringAsync().ConfigureAwait(false);
            if (response.StatusCode >= HttpStatusCode.InternalServerError)
                throw new HttpRequestException($"The identity provider is out of order: {(int)response.StatusCode}");
            if (response.StatusCode == HttpStatusCode.OK) return JsonConvert.DeserializeObject<TResponse>(body) ?? new TResponse();
            throw Exception.ExceptionForErrorResponse(
                JsonConvert.DeserializeObject<ErrorResponse>(body) ?? throw new JsonSerializationException("The identity provider gave no reason."));
        }
        catch (System.Exception unreadable) when (unreadable is JsonException or InvalidDataException)
        {
            throw new HttpRequestException("Somebody else answered than the identity provider.", unreadable);
        }
    }
}
