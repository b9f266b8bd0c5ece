namespace Moxaris.Api.Tests;

/// <summary>Answers requests without a network, both ways of sending alike.</summary>
internal sealed class FakeHandler(Func<HttpRequestMessage, HttpResponseMessage> answer) : HttpMessageHandler
{
    protected override HttpResponseMessage Send(HttpRequestMessage request, CancellationToken stop) => answer(request);

    protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop)
    {
        try { return Task.FromResult(answer(request)); }
        catch (Exception error) { return Task.FromException<HttpResponseMessage>(error); }
    }
}
