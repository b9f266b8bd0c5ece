namespace Moxaris.Services.Configs;

public enum BackendEnvironment
{
    QA = 0,
    Prod = 1,
    Dev = 2,
}

/// <summary>Names the base address of one back end.</summary>
public interface IApiClientPathResolver
{
    string GetApiBaseUrl(BackendEnvironment environment);
}

/// <summary>The main back end. Its production address can be moved from outside.</summary>
/// <param name="remoteText">Reads a text of the remote configurations, by the configuration's name and the key.</param>
public class DefaultTavrelApiPathResolver(Func<string, string, string?>? remoteText = null) : IApiClientPathResolver
{
    public string GetApiBaseUrl(BackendEnvironment environment)
    {
        if (environment == BackendEnvironment.Prod && remoteText?.Invoke("mobile-client-api-config", "prodBasePath") is { Length: > 0 } moved)
            return moved;
        return environment switch
        {
            BackendEnvironment.QA or BackendEnvironment.Prod => ApiAddresses.Main,
            BackendEnvironment.Dev => ApiAddresses.Main + "/",
            _ => throw new ArgumentOutOfRangeException(nameof(environment), environment, null),
        };
    }
}
