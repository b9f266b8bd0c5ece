using Newtonsoft.Json;

namespace Moxaris.Services.Auth;

/// <summary>A reply that tells where a code was sent.</summary>
public interface ICodeDeliveryDetailsResponse
{
    CodeDeliveryDetails? CodeDeliveryDetails { get; set; }
}

public class EmptyResponse;

public class InitiateAuthResponse
{
    public AuthenticationResult? AuthenticationResult { get; set; }
    public string? ChallengeName { get; set; }
    public Dictionary<string, string>? ChallengeParameters { get; set; }
    public string? Session { get; set; }
}

public class AuthenticationResult
{
    public string? AccessToken { get; set; }
    public int ExpiresIn { get; set; }
    public string? IdToken { get; set; }
    public string? RefreshToken { get; set; }
    public string? TokenType { get; set; }
}

public class SignUpResponse : ICodeDeliveryDetailsResponse
{
    public CodeDeliveryDetails? CodeDeliveryDetails { get; set; }
    public bool UserConfirmed { get; set; }
    public string? UserSub { get; set; }
}

public class ForgotPasswordResponse : ICodeDeliveryDetailsResponse
{
    public CodeDeliveryDetails? CodeDeliveryDetails { get; set; }
}

public class ResendConfirmationCodeResponse : ICodeDeliveryDetailsResponse
{
    public CodeDeliveryDetails? CodeDeliveryDetails { get; set; }
}

public class CodeDeliveryDetails
{
    public string? AttributeName { get; set; }
    public string? DeliveryMedium { get; set; }
    public string? Destination { get; set; }
}

public class GetUserResponse
{
    public string? PreferredMFASetting { get; set; }
    public List<Attribute>? UserAttributes { get; set; }
    public List<string>? UserMFASettingList { get; set; }
    public string? Username { get; set; }
}

public class UpdateUserAttributesResponse
{
    public List<CodeDeliveryDetails>? CodeDeliveryDetailsList { get; set; }
}

public class ErrorResponse
{
    [JsonProperty("__type")] public string? Type { get; set; }
    [JsonProperty("message")] public string? Message { get; set; }
}
