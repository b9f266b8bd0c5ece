/*
 * Puts itself before the current Http.Handler when created and puts that one back when disposed.
 * Several of them therefore have to be disposed in reverse order.
 */
namespace Moxaris.LocalServices.Tests;

/// <summary>The next requests are carried out, but their answers get lost.</summary>
internal sealed class LosingHandler : DelegatingHandler
{
    public LosingHandler() : base(Api.Web.Http.Handler) => Api.Web.Http.Handler = this;

    public int Left { get; set; }

    protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop)
    {
        var answer = await base.SendAsync(request, stop);
        // With Left = 2 the next two answers are dropped, after the inner handler has already got
        // them. Below zero the count has no effect.
        return Left-- > 0 ? throw new HttpRequestException("The connection broke.") : answer;
    }

    protected override void Dispose(bool disposing) => Api.Web.Http.Handler = InnerHandler!;
}
