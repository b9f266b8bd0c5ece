using Newtonsoft.Json;

namespace Moxaris.Services.Auth;

// Members without a value are sent as null.

public class InitiateAuthRequest
{
    public string? AuthFlow { get; set; }
    public string? ClientId { get; set; }
    public AuthParameters? AuthParameters { get; set; }
}

public class AuthParameters
{
    [JsonProperty("USERNAME")] public string? Username { get; set; }
    [JsonProperty("PASSWORD")] public string? Password { get; set; }
    [JsonProperty("REFRESH_TOKEN")] public string? RefreshToken { get; set; }
    [JsonProperty("SECRET_HASH")] public string? SecretHash { get; set; }
}

public class RespondToAuthChallengeRequest
{
    public string? ChallengeName { get; set; }
    public Dictionary<string, string>? ChallengeResponses { get; set; }
    public string? ClientId { get; set; }
    public Dictionary<string, string>? ClientMetadata { get; set; }
    public string? Session { get; set; }
}

public class SignUpRequest
{
    public string? ClientId { get; set; }
    public Dictionary<string, string>? ClientMetadata { get; set; }
    public string? Password { get; set; }
    public string? SecretHash { get; set; }
    public List<Attribute>? UserAttributes { get; set; }
    public string? Username { get; set; }
    public List<Attribute>? ValidationData { get; set; }
}

public class ConfirmSignUpRequest
{
    public string? ClientId { get; set; }
    public string? ClientMetadata { get; set; }
    public string? ConfirmationCode { get; set; }
    public bool ForceAliasCreation { get; set; }
    public string? SecretHash { get; set; }
    public List<Attribute>? UserAttributes { get; set; }
    public string? Username { get; set; }
}

public class ConfirmForgotPasswordRequest
{
    public string? ClientId { get; set; }
    public Dictionary<string, string>? ClientMetadata { get; set; }
    public string? ConfirmationCode { get; set; }
    public string? Password { get; set; }
    public string? SecretHash { get; set; }
    public List<Attribute>? UserAttributes { get; set; }
    public string? Username { get; set; }
}

public class ForgotPasswordRequest
{
    public string? ClientId { get; set; }
    public Dictionary<string, string>? ClientMetadata { get; set; }
    public string? SecretHash { get; set; }
    public string? Username { get; set; }
}

public class ResendConfirmationCodeRequest
{
    public string? ClientId { get; set; }
    public Dictionary<string, string>? ClientMetadata { get; set; }
    public string? SecretHash { get; set; }
    public string? Username { get; set; }
}

public class ChangePasswordRequest
{
    public string? AccessToken { get; set; }
    public string? PreviousPassword { get; set; }
    public string? ProposedPassword { get; set; }
}

public class GetUserRequest
{
    public string? AccessToken { get; set; }
}

public class UpdateUserAttributesRequest
{
    public string? AccessToken { get; set; }
    public Dictionary<string, string>? ClientMetadata { get; set; }
    public List<Attribute>? UserAttributes { get; set; }
}

public class DeleteUserAttributesRequest
{
    public string? AccessToken { get; set; }
    public List<string>? UserAttributeNames { get; set; }
}

public class DeleteUserRequest
{
    public string? AccessToken { get; set; }
}

public class GlobalSignOutRequest
{
    public string? AccessToken { get; set; }
}

public class Attribute
{
    public string? Name { get; set; }
    public string? Value { get; set; }
}
