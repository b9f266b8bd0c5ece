using Moxaris.Accounts;
using Moxaris.Apps;
using Moxaris.Services.Client;
using Moxaris.Services.Configs;

namespace Moxaris.Social;

/// <summary>The back end of the feed, of looks, closets and rewards.</summary>
public sealed class SocialPathResolver : IApiClientPathResolver
{
    public string GetApiBaseUrl(BackendEnvironment environment) => environment switch
    {
        BackendEnvironment.QA or BackendEnvironment.Prod or BackendEnvironment.Dev => AppSettings.SocialApi,
        _ => throw new ArgumentOutOfRangeException(nameof(environment), environment, null),
    };
}

/// <summary>
/// Speaks to the social back end in the name of whoever is signed in. Every API object made with it is ready for use:
/// its requests carry the tokens of the moment, and wait while nobody is signed in.
/// </summary>
public sealed class SocialApiConfiguration : Configuration
{
    private readonly IAccountService account;

    public SocialApiConfiguration(IAccountService account)
    {
        this.account = account;
        (BasePath, Ready) = (new SocialPathResolver().GetApiBaseUrl(account.Environment), account.UntilSignedIn);
    }

    public override string? AccessToken => account.AuthAccessToken;

    public override IDictionary<string, string> DefaultHeader
    {
        get
        {
            base.DefaultHeader["x-api-key"] = account.ApiKey ?? "";
            return base.DefaultHeader;
        }
    }
}
