using System.Collections.Concurrent;

namespace Moxaris.Api.Graph;

/// <summary>Where the operations go, and the headers that go with each of them.</summary>
public sealed class GraphQLConfig(string endpoint)
{
    public string Endpoint { get; set; } = endpoint;

    /// <summary>Clients share it: a header that is added later goes with their next requests.</summary>
    public ConcurrentDictionary<string, string> DefaultHeader { get; set; } = new();

    /// <summary>Replaces a header of the same name.</summary>
    public void AddCustomHeader(string key, string value) => DefaultHeader[key] = value;
}
