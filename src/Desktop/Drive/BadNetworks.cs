using Moxaris.Api.Web;

namespace Moxaris.Desktop.Drive;

/// <summary>Every request fails.</summary>
internal sealed class NoNetwork : HttpMessageHandler
{
    protected override HttpResponseMessage Send(HttpRequestMessage request, CancellationToken stop) =>
        throw new HttpRequestException("There is no network.");

    protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop) =>
        throw new HttpRequestException("There is no network.");
}

/// <summary>Requests are never answered.</summary>
/// <param name="only">The first part of the one host that is silent, such as "social"; null for all of them.</param>
internal sealed class SilentNetwork(HttpMessageHandler services, string? only = null) : DelegatingHandler(services)
{
    protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop)
    {
        if (only == null || request.RequestUri!.Host.StartsWith(only + ".", StringComparison.Ordinal))
            await Task.Delay(Timeout.Infinite, stop).ConfigureAwait(false);
        return await base.SendAsync(request, stop).ConfigureAwait(false);
    }
}

/// <summary>Requests wait until they are let go, and are carried out then.</summary>
internal sealed class HeldNetwork(HttpMessageHandler services, Task letGo) : DelegatingHandler(services)
{
    protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop)
    {
        if (request.RequestUri!.Host != HostMapHandler.Hooks) await letGo.WaitAsync(stop).ConfigureAwait(false);
        return await base.SendAsync(request, stop).ConfigureAwait(false);
    }
}

/// <summary>Each answer takes so much longer.</summary>
internal sealed class SlowNetwork(HttpMessageHandler services, TimeSpan delay) : DelegatingHandler(services)
{
    protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop)
    {
        // What steers the services is no traffic of the app.
        if (request.RequestUri!.Host != HostMapHandler.Hooks) await Task.Delay(delay, stop).ConfigureAwait(false);
        return await base.SendAsync(request, stop).ConfigureAwait(false);
    }
}
