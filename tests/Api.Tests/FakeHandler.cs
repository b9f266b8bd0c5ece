/*
 * Lets a function given by the test decide the response to each request, or its failure by
 * throwing.
 */
namespace Moxaris.Api.Tests;

/// <summary>Answers requests without a network.</summary>
internal sealed class FakeHandler(Func<HttpRequestMessage, HttpResponseMessage> answer) : HttpMessageHandler
{
    protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop)
    {
        // A throw becomes a failed task, so the caller meets it when awaiting, as with a real
        // network error.
        try { return Task.FromResult(answer(request)); }
        catch (Exception error) { return Task.FromException<HttpResponseMessage>(error); }
    }
}
