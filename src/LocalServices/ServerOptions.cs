using System.Security.Cryptography;

namespace Moxaris.LocalServices;

/// <summary>Where the services keep their data, and the secrets that they share with the app.</summary>
public sealed record ServerOptions
{
    /// <summary>0 takes any free port.</summary>
    public int Port { get; init; }

    /// <summary>Holds the database and the media.</summary>
    public string DataFolder { get; init; } = Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create), "Moxaris", "services");

    /// <summary>The content builder's output. While it is missing, content requests are answered with 503.</summary>
    public string ContentFolder { get; init; } = Path.Combine(AppContext.BaseDirectory, "content");

    /// <summary>Signs the requests for one-time codes. A demo value; the app's account settings name the same one.</summary>
    public string SigningKey { get; init; } =
        Environment.GetEnvironmentVariable("MOXARIS_SIGNING_KEY") ?? "5f0c1d7ab2e94836a1d84c3be6f79205";

    /// <summary>The helpdesk's access token. A demo value; the app's helpdesk settings name the same one.</summary>
    public string HelpdeskToken { get; init; } =
        Environment.GetEnvironmentVariable("MOXARIS_HELPDESK_TOKEN") ?? "local-helpdesk-token";

    /// <summary>Whoever has it may say who agreed to the terms. A demo value; the app's settings of the agreements name the same one.</summary>
    public string AgreementsKey { get; init; } =
        Environment.GetEnvironmentVariable("MOXARIS_AGREEMENTS_KEY") ?? "5f1c7a52-3b0e-4c7d-9a41-62d8e0b7c913";

    /// <summary>Opens the test hooks, which could read and erase everything. Whoever starts the services knows it, and nobody else.</summary>
    public string HooksKey { get; init; } =
        Environment.GetEnvironmentVariable("MOXARIS_HOOKS_KEY") ?? Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(16));

    /// <summary>What a first start and a reset fill the database with: "full", "empty", or "people" for no more than who is there.</summary>
    public string Seed { get; init; } = "full";

    /// <summary>When that happens what users do. Tokens and codes live by the real clock.</summary>
    public Func<DateTimeOffset> Now { get; init; } = () => DateTimeOffset.UtcNow;

    public Action<string> Log { get; init; } = _ => { };

    /// <summary>
    /// Damaged data was mended. Gets what is missing, in words, or null for everything, and the folder in which the damaged data is kept.
    /// Runs on a pool thread.
    /// </summary>
    public Action<string?, string> Mended { get; init; } = (_, _) => { };

    /// <summary>A request failed since nothing more can be stored. Runs on a pool thread.</summary>
    public Action DiskFull { get; init; } = () => { };

    /// <summary>Gets every one-time code with its phone number, as the phone itself would. Runs on a pool thread.</summary>
    public Action<string, string> CodeSent { get; init; } = (_, _) => { };

    /// <summary>A push, a message or a link waits to be taken.</summary>
    public Action MessageSent { get; init; } = () => { };
}
