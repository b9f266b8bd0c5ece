using Moxaris.Components.Accounts;
using Moxaris.Services.Configs;

namespace Moxaris;

/// <summary>What a build brings along: keys towards the back ends, and what the flags say without a network.</summary>
public static class AppSettings
{
    public static AccountServiceConfig AccountService { get; set; } = new()
    {
        Name = "AccountServiceConfig",
        Data = Enum.GetValues<BackendEnvironment>().ToDictionary(environment => environment, environment =>
            new AccountServiceEnvironmentData($"moxaris-{environment}-key".ToLowerInvariant(),
                new Dictionary<BackendPlatform, string> { [BackendPlatform.Android] = "moxaris-desktop" })),
    };

    public static StatsigABTestingConfig Experiments { get; set; } = new() { Name = "StatsigABTestingConfig", clientApiKey = "client-moxaris" };

    public static FeatureConfig Features { get; set; } = new() { Name = "FeatureConfig" };
}
