using Moxaris.Accounts;
using Moxaris.Api.Helpdesk;
using Moxaris.Clickwrap;
using Moxaris.Services.Configs;
using Moxaris.Social;

namespace Moxaris.Apps;

/// <summary>What a build brings along: addresses of all outside services and keys to them, and what the flags say without a network.</summary>
public static class AppSettings
{
    public static AccountServiceConfig AccountService { get; set; } = new()
    {
        Name = "AccountServiceConfig",
        Data = Enum.GetValues<BackendEnvironment>().ToDictionary(environment => environment, environment =>
            new AccountServiceEnvironmentData($"moxaris-{environment}-key".ToLowerInvariant(),
                new Dictionary<BackendPlatform, AccountServiceClientData> { [BackendPlatform.Android] = new("moxaris-desktop") })),
    };

    /// <summary>For requests made while the account has no key of its own. A demo value, as is the password; the local services take any.</summary>
    public static string FallbackApiKey { get; set; } = Environment.GetEnvironmentVariable("MOXARIS_FALLBACK_API_KEY") ?? "fallbacktoken-tst-5820417396";

    /// <summary>The identity provider wants one of whoever signs up by phone number. Nobody ever signs in with it.</summary>
    public static string PlaceholderPassword { get; set; } = Environment.GetEnvironmentVariable("MOXARIS_PLACEHOLDER_PASSWORD") ?? "GlimmerTrout";

    /// <summary>Accounts, closets and designs. Its client can't ask here, so it is told, as are the next two.</summary>
    public static string MainApi { get => ApiAddresses.Main; set => ApiAddresses.Main = value; }

    /// <summary>Profiles, and things that were bought.</summary>
    public static string GraphApi { get => ApiAddresses.Graph; set => ApiAddresses.Graph = value; }

    /// <summary>Who signs in, and with which codes. {0} stands for the region.</summary>
    public static string IdentityProvider { get => ApiAddresses.Identity; set => ApiAddresses.Identity = value; }

    /// <summary>The feed, follows, ratings, looks, closets and rewards.</summary>
    public static string SocialApi { get; set; } = "https://social.moxaris.test";

    /// <summary>Gates and remote configurations.</summary>
    public static string ExperimentService { get; set; } = "https://config.moxaris.test/v1/";

    /// <summary>Opens whenever there is a network.</summary>
    public static string ConnectionCheck { get; set; } = "http://check.moxaris.test/";

    /// <summary>Catalogues and assets.</summary>
    public static string Content { get; set; } = "https://cdn.moxaris.test";

    public static StatsigABTestingConfig Experiments { get; set; } = new() { Name = "StatsigABTestingConfig", clientApiKey = "client-moxaris" };

    /// <summary>Holds until the experiment service answers. By some of them services are chosen, which stay for the whole run.</summary>
    public static FeatureConfig Features { get; set; } = new()
    {
        Name = "FeatureConfig",
        features = [.. new[]
        {
            TavrelFeatureFlags.SocialM1Improvements, TavrelFeatureFlags.SocialM2, TavrelFeatureFlags.SocialM4, TavrelFeatureFlags.LookRating,
            TavrelFeatureFlags.BackendBlocking, TavrelFeatureFlags.ThriftingM1, TavrelFeatureFlags.UnlockablesFullScope,
            SharedFeatureFlags.UnlockablesMiniScope, TavrelFeatureFlags.DeepLinkService, SharedFeatureFlags.DeepLinkService, SharedFeatureFlags.CustomHair,
            SharedFeatureFlags.CustomSkin, SharedFeatureFlags.AppealHairShader, SharedFeatureFlags.FreeTexturePlacement,
            SharedFeatureFlags.Dynamics, SharedFeatureFlags.SkinBaking,
        }.Select(flag => new FeatureData { featureFlag = new() { featureFlag = flag }, enabled = true })],
    };

    /// <summary>The key is a demo value; the local service has the same one.</summary>
    public static ClickwrapSettings Agreements { get; set; } = new("https://agreements.moxaris.test",
        Environment.GetEnvironmentVariable("MOXARIS_AGREEMENTS_KEY") ?? "5f1c7a52-3b0e-4c7d-9a41-62d8e0b7c913", "group-m4x7r2q9a", "10240");

    /// <summary>Where reports to the support team go. The token is a demo value; the local helpdesk has the same one.</summary>
    public static HubspotConfig Helpdesk { get; set; } = new()
    {
        AccessToken = Environment.GetEnvironmentVariable("MOXARIS_HELPDESK_TOKEN") ?? "local-helpdesk-token",
        Address = "https://help.moxaris.test",
        Pipelines = new Dictionary<HubspotConfig.HubspotConfigType, (string, string)>
        {
            [HubspotConfig.HubspotConfigType.Report] = ("reports", "new"),
            [HubspotConfig.HubspotConfigType.LookFlag] = ("look-flags", "new"),
            [HubspotConfig.HubspotConfigType.ReportUser] = ("user-reports", "new"),
        },
    };

    public static UserSearchServiceConfig UserSearch { get; set; } = new()
    {
        Data = Enum.GetValues<BackendEnvironment>()
            .ToDictionary(environment => environment, _ => new UserSearchServiceEnvironmentData { UserSearchUrl = "https://search.moxaris.test" }),
    };

    /// <summary>The content tables, for those who have no account and for developers.</summary>
    public static string Tables { get; set; } = "https://tables.moxaris.test";

    /// <summary>Opens the content tables to those who have no account. The key is a demo value; the local tables take any.</summary>
    public static string TablesKey { get; set; } = Environment.GetEnvironmentVariable("MOXARIS_TABLES_KEY") ?? "keyMoxarisLocal01";

    /// <summary>Where the pages about the app are, such as "/privacy".</summary>
    public static string Website { get; set; } = "https://www.moxaris.test";

    public static string SocialMedia { get; set; } = Website + "/follow-us";

    /// <summary>Has the pictures and videos of users.</summary>
    public static string ImageHost { get; set; } = "media.moxaris.test";

    public static string SupportContact { get; set; } = "support@moxaris.test";

    /// <summary>Where developers can have the content from: that of users, of testers, and what was built last.</summary>
    public static string ProdCloudFront { get; set; } = Content;

    public static string QACloudFront { get; set; } = Content;

    public static string LatestCloudFront { get; set; } = Content;

    /// <summary>Has the content of each build, by its number.</summary>
    public static string SpecifyBucketUrl { get; set; } = Content + "/{0}";

    /// <summary>Has the tables of developers.</summary>
    public static string Spreadsheets { get; set; } = "https://sheets.moxaris.test";

    /// <summary>Answers only within the network in which developers work.</summary>
    public static string DeveloperNetwork { get; set; } = "https://check.moxaris.test";

    /// <summary>Where newer versions are offered.</summary>
    public static string Store { get; set; } = "https://www.moxaris.test/store";
}

/// <summary>Makes the settings known to the services that ask for them.</summary>
public sealed class SettingsInstaller : IMoxarisInstaller
{
    public int OperationOrder => DefaultInstallationGroups.Configuration;

    public void Install(MoxarisContainerBuilder builder)
    {
        builder.RegisterInstance(AppSettings.AccountService).AsSelf().As<IAccountServiceConfig>();
        builder.RegisterInstance(AppSettings.Experiments);
        builder.RegisterInstance(AppSettings.Features);
    }
}
