using Moxaris.Services.Configs;

namespace Moxaris.Accounts;

public enum BackendPlatform { Android = 0, iOS = 1, Editor = 2 }

/// <summary>The keys with which the app presents itself to one back-end environment.</summary>
public sealed record AccountServiceEnvironmentData(string clientKey, IReadOnlyDictionary<BackendPlatform, AccountServiceClientData> clientData);

/// <summary>What the identity provider knows the app by on one platform.</summary>
public sealed record AccountServiceClientData(string clientId);

public interface IAccountServiceConfig
{
    IReadOnlyDictionary<BackendEnvironment, AccountServiceEnvironmentData> Data { get; }

    string? ClientId { get; }

    string? ClientApiKey { get; }

    bool TryGetClientData(BackendEnvironment environment, out string? clientApiKey, out string? clientId);
}

public sealed class AccountServiceConfig : DataAsset, IAccountServiceConfig
{
    public IReadOnlyDictionary<BackendEnvironment, AccountServiceEnvironmentData> Data { get; init; } =
        new Dictionary<BackendEnvironment, AccountServiceEnvironmentData>();

    public string? ClientId { get; private set; }

    public string? ClientApiKey { get; private set; }

    /// <summary>What this build presents itself as.</summary>
    public static bool TryGetBackendPlatform(out BackendPlatform platform)
    {
        platform = BackendPlatform.Android;
        return true;
    }

    public bool TryGetClientData(BackendEnvironment environment, out string? clientApiKey, out string? clientId)
    {
        (clientApiKey, clientId) = (null, null);
        if (!Data.TryGetValue(environment, out var data))
        {
            CrashReporter.LogError($"[AccountServiceConfig] there is no client data configured for the backend environment: {environment}");
            return false;
        }
        if (!TryGetBackendPlatform(out var platform) || !data.clientData.TryGetValue(platform, out var client))
        {
            CrashReporter.LogError($"[AccountServiceConfig] no client ID configured for the backend platform {platform} on {environment}");
            return false;
        }
        (ClientId, ClientApiKey) = (clientId, clientApiKey) = (client.clientId, data.clientKey);
        return true;
    }
}
