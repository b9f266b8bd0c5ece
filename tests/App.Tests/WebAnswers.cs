/*
 * Takes the place of Http.Handler from construction until disposal, so a test must dispose it to
 * give the app its former handler back. Each request is written down first and then passed to the
 * test's own function, whose task may stay open as long as the test likes.
 */
using System.Net;
using Moxaris.Api.Web;

namespace Moxaris.App.Tests;

/// <summary>Answers the app's web requests in place of the services, and remembers them.</summary>
public sealed class WebAnswers : HttpMessageHandler
{
    /// <summary>
    /// Field initializers run before the constructor's body, so this still sees the former handler.
    /// </summary>
    private readonly HttpMessageHandler before = Http.Handler;
    private readonly Func<HttpRequestMessage, Task<HttpResponseMessage>> answer;

    public WebAnswers(Func<HttpRequestMessage, Task<HttpResponseMessage>> answer)
    {
        this.answer = answer;
        Http.Handler = this;
    }

    public List<string> Requests { get; } = [];

    public static Task<HttpResponseMessage> Text(string text) => Task.FromResult(new HttpResponseMessage { Content = new StringContent(text) });

    public static Task<HttpResponseMessage> Bytes(byte[] bytes) => Task.FromResult(new HttpResponseMessage { Content = new ByteArrayContent(bytes) });

    public static Task<HttpResponseMessage> Refusal(HttpStatusCode status) => Task.FromResult(new HttpResponseMessage(status));

    protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop)
    {
        // A body of unknown length has a null ContentLength, which is also not 0, so it is read
        // too.
        var body = request.Content is { Headers.ContentLength: not 0 } sent ? " " + await sent.ReadAsStringAsync(stop) : "";
        // Requests can come from several threads at once, and a List doesn't stand that without a
        // lock.
        lock (Requests) Requests.Add($"{request.Method} {request.RequestUri!.AbsoluteUri}{body}");
        // WaitAsync lets the caller's token end the wait even if the test never completes its
        // answer.
        var response = await answer(request).WaitAsync(stop);
        response.RequestMessage = request;
        return response;
    }

    protected override void Dispose(bool disposing)
    {
        // Nested instances have to be disposed in reverse order, as using declarations do, or an
        // already disposed handler would be put back.
        Http.Handler = before;
        base.Dispose(disposing);
    }
}
