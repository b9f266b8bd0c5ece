/*
 * Gives the base address of the graph API for an environment. QA, Prod and Dev share one address,
 * so the environment only decides whether the call succeeds: a value outside these three throws
 * ArgumentOutOfRangeException.
 */
using Moxaris.Services.Configs;

namespace Moxaris.Api.Graph;

public sealed class ConsumerApiPathResolver : IApiClientPathResolver
{
    public string GetApiBaseUrl(BackendEnvironment environment) => environment switch
    {
        BackendEnvironment.QA or BackendEnvironment.Prod or BackendEnvironment.Dev => ApiAddresses.Graph,
        _ => throw new ArgumentOutOfRangeException(nameof(environment), environment, null),
    };
}

/// <summary>A service can't work as it was set up.</summary>
public class ConsumerGraphQLServiceException : Exception
{
    public ConsumerGraphQLServiceException()
    {
    }

    public ConsumerGraphQLServiceException(string message) : base(message)
    {
    }

    public ConsumerGraphQLServiceException(string message, Exception innerException) : base(message, innerException)
    {
    }
}
