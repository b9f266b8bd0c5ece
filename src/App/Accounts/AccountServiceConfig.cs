using Moxaris.Services.Configs;

namespace Moxaris.Accounts;

public enum BackendPlatform { Android = 0, iOS = 1, Editor = 2 }

/// <summary>The keys with which the app presents itself to one back-end environment.</summary>
public sealed record AccountServiceEnvironmentData(string clientKey, IReadOnlyDictionary<BackendPlatform, string> clientIds);

public interface IAccountServiceConfig
{
    IReadOnlyDictionary<BackendEnvironment, AccountServiceEnvironmentData> Data { get; }

    string? ClientId { get; }

    string? ClientApiKey { get; }

    bool TryGetClientData(BackendEnvironment environment, out string? clientApiKey, out string? clientId);
}

public sealed class AccountServiceConfig : DataAsset, IAccountServiceConfig
{
    /// <summary>What this build presents itself as.</summary>
    private const BackendPlatform Platform = BackendPlatform.Android;

    public IReadOnlyDictionary<BackendEnvironment, AccountServiceEnvironmentData> Data { get; init; } =
        new Dictionary<BackendEnvironment, AccountServiceEnvironmentData>();

    public string? ClientId { get; private set; }

    public string? ClientApiKey { get; private set; }

    public bool TryGetClientData(BackendEnvironment environment, out string? clientApiKey, out string? clientId)
    {
        (clientApiKey, clientId) = (null, null);
        if (!Data.TryGetValue(environment, out var data))
        {
            CrashReporter.LogError($"[AccountServiceConfig] there is no client data configured for the backend environment: {environment}");
            return false;
        }
        if (!data.clientIds.TryGetValue(Platform, out clientId))
        {
            CrashReporter.LogError($"[AccountServiceConfig] no client ID configured for the backend platform {Platform} on {environment}");
            return false;
        }
        (ClientId, ClientApiKey, clientApiKey) = (clientId, data.clientKey, data.clientKey);
        return true;
    }
}
