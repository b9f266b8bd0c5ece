using System.Net;
using Moxaris.Api.Web;

namespace Moxaris.Desktop.Drive;

/// <summary>What goes wrong with a request.</summary>
public enum Fault
{
    /// <summary>It doesn't get through.</summary>
    Fails,

    /// <summary>Nobody answers.</summary>
    Hangs,

    /// <summary>The answer is a page that says "500".</summary>
    Breaks,

    /// <summary>It is carried out, but the answer gets lost.</summary>
    Vanishes,
}

/// <summary>Spoils the first request to each address, or to one of them, and carries all others.</summary>
/// <param name="faults">These take turns.</param>
/// <param name="only">The number of the one address, in the order in which they are first asked.</param>
internal sealed class ShakyServices(HttpMessageHandler services, Fault[] faults, int? only) : DelegatingHandler(services)
{
    private readonly HashSet<string> known = [];

    protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop)
    {
        switch (FaultOf(request))
        {
            case null: return await base.SendAsync(request, stop).ConfigureAwait(false);
            case Fault.Breaks: return new(HttpStatusCode.InternalServerError) { RequestMessage = request, Content = new StringContent("<html>500</html>") };
            case Fault.Hangs: await Task.Delay(Timeout.Infinite, stop).ConfigureAwait(false); break;
            case Fault.Vanishes: (await base.SendAsync(request, stop).ConfigureAwait(false)).Dispose(); break;
        }
        throw new HttpRequestException("The connection broke.");
    }

    private Fault? FaultOf(HttpRequestMessage request)
    {
        // What steers the services is no traffic of the app.
        if (request.RequestUri!.Host == HostMapHandler.Hooks) return null;
        // The identity provider has one address and names the operation in a header.
        var operation = request.Headers.TryGetValues("X-Amz-Target", out var targets) ? targets.First() : "";
        lock (known)
        {
            var isFirst = known.Add($"{request.Method} {request.RequestUri.Host}{request.RequestUri.AbsolutePath} {operation}");
            return isFirst && (only ?? known.Count) == known.Count ? faults[known.Count % faults.Length] : null;
        }
    }
}
