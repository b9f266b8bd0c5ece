namespace Moxaris.Api.Web;

/// <summary>
/// Leads the services' https hosts to a port of this machine, over plain http. The Host header keeps the logical
/// name, by which the server there tells the services apart. Other hosts are refused, so that nothing leaves the
/// machine unnoticed.
/// </summary>
public sealed class HostMapHandler(int port, HttpMessageHandler? inner = null) : DelegatingHandler(inner ?? Http.NewHandler())
{
    public const string Domain = ".moxaris.test";

    /// <summary>Here tests and the driver steer the services.</summary>
    public const string Hooks = "hooks" + Domain;

    /// <summary>Opens the hooks for that.</summary>
    public string? HooksKey { get; init; }

    /// <summary>Where requests for this address go, for callers that cannot use the handler itself.</summary>
    public Uri Lead(Uri address)
    {
        if (address.IsLoopback) return address;
        if (!address.Host.EndsWith(Domain, StringComparison.OrdinalIgnoreCase))
            throw new HttpRequestException(HttpRequestError.NameResolutionError, $"No local service answers for {address.Host}.");
        var scheme = address.Scheme is "wss" or "ws" ? "ws" : "http";
        return ExactUri.Create($"{scheme}://127.0.0.1:{port}{address.PathAndQuery}");
    }

    protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop)
    {
        var logical = Redirect(request);
        try { return await base.SendAsync(request, stop).ConfigureAwait(false); }
        finally { request.RequestUri = logical; }
    }

    private Uri Redirect(HttpRequestMessage request)
    {
        var logical = request.RequestUri!;
        request.Headers.Host ??= logical.IdnHost;
        if (HooksKey != null && logical.Host == Hooks) request.Headers.Authorization = new("Bearer", HooksKey);
        request.RequestUri = Lead(logical);
        return logical;
    }
}

/// <summary>Addresses that go out exactly as they were put together.</summary>
public static class ExactUri
{
    private static readonly UriCreationOptions Untouched = new() { DangerousDisablePathAndQueryCanonicalization = true };

    /// <summary>Without this, an escaped character that needs no escape would be unescaped again, and signatures break.</summary>
    public static Uri Create(string address) => new(address, Untouched);
}
