using System.Net;

namespace Moxaris.LocalServices;

/// <summary>
/// Sends the requests for the services' host names to the program that stands in for them. All other hosts are
/// refused, so that nothing leaves the machine unnoticed.
/// </summary>
public sealed class LoopbackHandler(int port) : DelegatingHandler(new SocketsHttpHandler { UseProxy = false, UseCookies = false })
{
    private const string Domain = ".moxaris.test";

    protected override HttpResponseMessage Send(HttpRequestMessage request, CancellationToken cancellation)
    {
        Redirect(request);
        return base.Send(request, cancellation);
    }

    protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellation)
    {
        Redirect(request);
        return base.SendAsync(request, cancellation);
    }

    private void Redirect(HttpRequestMessage request)
    {
        var address = request.RequestUri!;
        if (!address.Host.EndsWith(Domain, StringComparison.OrdinalIgnoreCase))
            throw new HttpRequestException($"Requests to {address.Host} are not allowed to leave this machine.");
        request.Headers.Host = address.Host;
        request.RequestUri = new UriBuilder(address) { Scheme = Uri.UriSchemeHttp, Host = IPAddress.Loopback.ToString(), Port = port }.Uri;
    }
}
