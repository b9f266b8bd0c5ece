/*
 * Swaps the process-wide HTTP handler for a fake one as long as a Wire exists, so that client
 * calls end in Answer instead of the network. A request is stored in Requests with its body before
 * Answer runs, so it is noted even when Answer throws. Dispose puts the former handler back and
 * also resets the clock, which a test may have changed.
 */
using System.Net;
using System.Text;
using Moxaris.Api.Web;
using Moxaris.Services.Client;

// The clients' handler and default configuration belong to the whole process.
[assembly: Xunit.v3.Parallelization(Mode = Xunit.Sdk.ParallelMode.None)]

namespace Moxaris.Api.Tests;

/// <summary>Stands at the far end of the wire: notes each request and gives the answer that a test asks for.</summary>
public sealed class Wire : IDisposable
{
    /// <summary>
    /// Field initializers run before the constructor's body, so this still holds the handler from
    /// before the swap.
    /// </summary>
    private readonly HttpMessageHandler before = Http.Handler;

    public Wire() => Http.Handler = new FakeHandler(request =>
    {
        // Read now, because the content may be disposed once the call is over. No content, or a
        // stated length of 0, gives null.
        var sent = new Sent(request, request.Content is { Headers.ContentLength: not 0 } body ? body.ReadAsStringAsync().Result : null);
        lock (Requests) Requests.Add(sent);
        return Answer(sent);
    });

    public List<Sent> Requests { get; } = [];

    public Func<Sent, HttpResponseMessage> Answer { get; set; } = _ => Reply(200, "null");

    public Configuration Configuration { get; } = new()
    {
        BasePath = "https://api.moxaris.test/v1/",
        AccessToken = "t1",
        ApiKey = { ["x-api-key"] = "k1", ["x-client-hash"] = "h1" },
    };

    public static HttpResponseMessage Reply(int status, string body) =>
        new((HttpStatusCode)status) { Content = new StringContent(body, Encoding.UTF8, "application/json") };

    public static string Table(string name) => Path.Combine(AppContext.BaseDirectory, name);

    public void Dispose() => (Http.Handler, Http.Clock) = (before, TimeProvider.System);
}

public sealed record Sent(HttpRequestMessage Request, string? Body)
{
    public string Line => $"{Request.Method} {Request.RequestUri!.PathAndQuery}";

    public string? Header(string name) => Request.Headers.TryGetValues(name, out var values) ? string.Join(", ", values) : null;
}
