using System.Collections.Concurrent;
using System.Runtime.InteropServices;

namespace Moxaris.Services.Client;

/// <summary>What the client reads of a configuration.</summary>
public interface IReadableConfiguration
{
    string? AccessToken { get; }
    IDictionary<string, string> ApiKey { get; }
    IDictionary<string, string> ApiKeyPrefix { get; }
    string BasePath { get; }
    string DateTimeFormat { get; }
    IDictionary<string, string> DefaultHeader { get; }
    string TempFolderPath { get; }
    int Timeout { get; }
    string UserAgent { get; }
    string? Username { get; }
    string? Password { get; }
    string? GetApiKeyWithPrefix(string apiKeyIdentifier);
}

/// <summary>
/// Where a back end is and how to speak to it. API objects that share a configuration follow its changes from their
/// next request on.
/// </summary>
public class Configuration : IReadableConfiguration
{
    public const string Version = "1.6.4";
    public const string ISO8601_DATETIME_FORMAT = "o";

    /// <summary>A reserved name that never answers, so that a forgotten set-up fails at once.</summary>
    private const string UnsetBasePath = "https://unset.invalid";

    private static volatile Configuration current = new GlobalConfiguration();

    private ApiClient? apiClient;
    private readonly Lock clientGate = new();

    public Configuration()
    {
    }

    public Configuration(
        IDictionary<string, string> defaultHeader, IDictionary<string, string> apiKey,
        IDictionary<string, string> apiKeyPrefix, string basePath = UnsetBasePath)
    {
        if (string.IsNullOrWhiteSpace(basePath)) throw new ArgumentException("The provided basePath is invalid.", nameof(basePath));
        ArgumentNullException.ThrowIfNull(defaultHeader);
        ArgumentNullException.ThrowIfNull(apiKey);
        ArgumentNullException.ThrowIfNull(apiKeyPrefix);
        BasePath = basePath;
        foreach (var (name, value) in defaultHeader) DefaultHeader[name] = value;
        foreach (var (name, value) in apiKey) ApiKey[name] = value;
        foreach (var (name, value) in apiKeyPrefix) ApiKeyPrefix[name] = value;
    }

    /// <summary>The one that API objects use when they are given none. The account side keeps its token current.</summary>
    public static Configuration Default
    {
        get => current;
        set => current = value;
    }

    public static ExceptionFactory DefaultExceptionFactory { get; set; } = ApiException.From;

    public virtual string BasePath
    {
        get;
        set
        {
            field = value;
            lock (clientGate) apiClient?.BaseAddress = ApiClient.ParseBasePath(value);
        }
    } = UnsetBasePath;

    /// <summary>Carried by every request. A request's own credentials replace headers of the same name.</summary>
    public virtual IDictionary<string, string> DefaultHeader { get; set; } = new ConcurrentDictionary<string, string>();

    public virtual IDictionary<string, string> ApiKey
    {
        get;
        set => field = value ?? throw new InvalidOperationException("ApiKey collection may not be null.");
    } = new ConcurrentDictionary<string, string>();

    public virtual IDictionary<string, string> ApiKeyPrefix
    {
        get;
        set => field = value ?? throw new InvalidOperationException("ApiKeyPrefix collection may not be null.");
    } = new ConcurrentDictionary<string, string>();

    /// <summary>Sent as the bearer token.</summary>
    public virtual string? AccessToken { get; set; }

    /// <summary>In milliseconds, for a whole request. Until somebody sets it, requests may take as long as they like while anything moves.</summary>
    public virtual int Timeout
    {
        get;
        set => (field, HasTimeout) = (value, true);
    } = 100000;

    internal bool HasTimeout { get; private set; }

    public virtual string UserAgent { get; set; } = $"Moxaris-Client/{Version}";

    public virtual string? Username { get; set; }

    public virtual string? Password { get; set; }

    /// <summary>Where replies that are files are written.</summary>
    public virtual string TempFolderPath
    {
        get;
        set
        {
            if (string.IsNullOrEmpty(value))
            {
                field = Path.GetTempPath();
                return;
            }
            Directory.CreateDirectory(value);
            field = Path.EndsInDirectorySeparator(value) ? value : value + Path.DirectorySeparatorChar;
        }
    } = Path.GetTempPath();

    public virtual string DateTimeFormat
    {
        get;
        set => field = string.IsNullOrEmpty(value) ? ISO8601_DATETIME_FORMAT : value;
    } = ISO8601_DATETIME_FORMAT;

    /// <summary>Asynchronous requests wait for this, so that none goes out before it can be answered.</summary>
    public Func<Task> Ready { get; set; } = () => Task.CompletedTask;

    /// <summary>Sends the requests. Made at first use.</summary>
    public virtual ApiClient ApiClient
    {
        get
        {
            lock (clientGate) return apiClient ??= CreateApiClient();
        }
    }

    public ApiClient CreateApiClient() => new(BasePath) { Configuration = this };

    public virtual string? GetApiKeyWithPrefix(string apiKeyIdentifier)
    {
        var key = ApiKey.TryGetValue(apiKeyIdentifier, out var found) ? found : null;
        return ApiKeyPrefix.TryGetValue(apiKeyIdentifier, out var prefix) ? $"{prefix} {key}" : key;
    }

    public void AddDefaultHeader(string key, string value) => DefaultHeader[key] = value;

    public void AddApiKey(string key, string value) => ApiKey[key] = value;

    public void AddApiKeyPrefix(string key, string value) => ApiKeyPrefix[key] = value;

    public static string ToDebugReport() => DebugReport("Moxaris.Services", Version);

    /// <summary>Lets an API object be made from an address alone: it gets a configuration of its own.</summary>
    public static implicit operator Configuration(string basePath) => new() { BasePath = basePath };

    /// <summary>The error type of this client, for failures on this side of the wire.</summary>
    protected internal virtual ApiException Failure(int code, string message) => new(code, message);

    protected static string DebugReport(string client, string version) =>
        $"""
        Debug report of the {client} client
            OS: {Environment.OSVersion}
            Run time: {RuntimeInformation.FrameworkDescription}
            Version of the API: {version}
            SDK Package Version: {version}

        """;
}

/// <summary>The process-wide default.</summary>
public class GlobalConfiguration : Configuration;
