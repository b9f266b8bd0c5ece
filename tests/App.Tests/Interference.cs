using Moxaris.Api.Web;

namespace Moxaris.App.Tests;

/// <summary>Leads the app's web requests on to the services, and troubles those that a test chooses, until it is disposed.</summary>
public sealed class Interference : DelegatingHandler
{
    private readonly Func<HttpRequestMessage, Func<Task<HttpResponseMessage>>, Task<HttpResponseMessage>> pass;

    /// <param name="pass">Gets a request and what sends it on.</param>
    public Interference(Func<HttpRequestMessage, Func<Task<HttpResponseMessage>>, Task<HttpResponseMessage>> pass)
        : base(Http.Handler) => (this.pass, Http.Handler) = (pass, this);

    /// <summary>These don't get through.</summary>
    public static Interference CutOff(Func<HttpRequestMessage, bool> which) => new((request, send) => which(request) ? throw Broken : send());

    /// <summary>These are carried out, and the answers get lost.</summary>
    public static Interference LoseAnswers(Func<HttpRequestMessage, bool> which) => new(async (request, send) =>
    {
        var answer = await send();
        return which(request) ? throw Broken : answer;
    });

    protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop) =>
        pass(request, () => base.SendAsync(request, stop));

    // Whoever comes next goes on with the handler below.
    protected override void Dispose(bool disposing) => Http.Handler = InnerHandler!;

    private static HttpRequestException Broken => new("The connection broke.");
}
