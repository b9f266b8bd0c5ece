using Moxaris.Api.Web;

namespace Moxaris.Desktop.Drive;

/// <summary>Something happens to all traffic of the app. What steers the services, and brings links and pushes, is none.</summary>
internal abstract class BadNetwork(HttpMessageHandler services) : DelegatingHandler(services)
{
    protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop)
    {
        if (request.RequestUri!.Host != HostMapHandler.Hooks) await Delay(request.RequestUri.Host, stop).ConfigureAwait(false);
        return await base.SendAsync(request, stop).ConfigureAwait(false);
    }

    /// <summary>Ends when the request may go on, if ever.</summary>
    protected abstract Task Delay(string host, CancellationToken stop);
}

/// <summary>Every request fails.</summary>
internal sealed class NoNetwork(HttpMessageHandler services) : BadNetwork(services)
{
    protected override Task Delay(string host, CancellationToken stop) => throw new HttpRequestException("There is no network.");
}

/// <summary>Requests are never answered.</summary>
/// <param name="only">The first part of the one host that is silent, such as "social"; null for all of them.</param>
internal sealed class SilentNetwork(HttpMessageHandler services, string? only = null) : BadNetwork(services)
{
    protected override Task Delay(string host, CancellationToken stop) =>
        only == null || host.StartsWith(only + ".", StringComparison.Ordinal) ? Task.Delay(Timeout.Infinite, stop) : Task.CompletedTask;
}

/// <summary>Requests wait until they are let go, and are carried out then.</summary>
internal sealed class HeldNetwork(HttpMessageHandler services, Task letGo) : BadNetwork(services)
{
    protected override Task Delay(string host, CancellationToken stop) => letGo.WaitAsync(stop);
}

/// <summary>Each answer takes so much longer.</summary>
internal sealed class SlowNetwork(HttpMessageHandler services, TimeSpan delay) : BadNetwork(services)
{
    protected override Task Delay(string host, CancellationToken stop) => Task.Delay(delay, stop);
}
