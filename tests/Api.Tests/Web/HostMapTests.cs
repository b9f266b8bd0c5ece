/*
 * Checks the handler that leads requests for the services to a port on this machine, with a fake
 * inner handler in place of the network. The first test notes the address and Host header that
 * arrive inside, and the second makes sure that a foreign host is not reached.
 */
using System.Net;
using Moxaris.Api.Web;

namespace Moxaris.Api.Tests.Web;

public class HostMapTests
{
    [Theory]
    [InlineData("https://api.moxaris.test/v1/wearable/a%2Cb%2Fc?text=%7E+x", "http://127.0.0.1:5480/v1/wearable/a%2Cb%2Fc?text=%7E+x")]
    [InlineData("wss://graph.moxaris.test/live", "ws://127.0.0.1:5480/live")]
    public async Task Leads_the_services_here_and_keeps_their_names(string address, string led)
    {
        var seen = new List<string>();
        var inner = new FakeHandler(request =>
        {
            seen.Add($"{request.RequestUri} {request.Headers.Host}");
            return new HttpResponseMessage(HttpStatusCode.OK);
        });
        using var client = new HttpClient(new HostMapHandler(5480, inner));

        // Two equal requests show that the second is led just like the first.
        using var first = new HttpRequestMessage(HttpMethod.Get, ExactUri.Create(address));
        using var second = new HttpRequestMessage(HttpMethod.Get, ExactUri.Create(address));
        await client.SendAsync(first);
        await client.SendAsync(second);

        var expected = $"{ExactUri.Create(led)} {new Uri(address).Host}";
        Assert.Equal([expected, expected], seen);
        // The request is to keep the caller's address after it was sent.
        Assert.Equal(address, second.RequestUri!.OriginalString);
    }

    [Fact]
    public async Task Lets_nothing_leave_the_machine()
    {
        // The inner handler throws another type of exception, so an HttpRequestException proves
        // that the request was stopped before it.
        using var client = new HttpClient(new HostMapHandler(5480, new FakeHandler(_ => throw new InvalidOperationException("sent"))));
        await Assert.ThrowsAsync<HttpRequestException>(() => client.GetAsync(new Uri("https://example.com/")));
    }
}
