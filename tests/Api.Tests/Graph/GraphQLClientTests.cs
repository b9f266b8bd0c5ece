/*
 * Checks what GraphQLClient sends, how it joins headers from two sources and what it returns when
 * the operation or the transfer fails. The tests share one prepared request; Wire records what is
 * sent and supplies the answer, while LogOfClients gathers the messages. Both are disposed after
 * each test, which also puts the static log hooks back.
 */
using Moxaris.Api.Graph;

namespace Moxaris.Api.Tests.Graph;

public sealed class GraphQLClientTests : IDisposable
{
    private readonly Wire wire = new();
    private readonly LogOfClients log = new();
    private readonly GraphQLConfig config = new("https://graph.moxaris.test/consumer/graphql");
    private readonly GraphQLClient client;
    /// <summary>
    /// The null name is there to be left out: the variables sent hold just the id.
    /// </summary>
    private readonly Request request = new Query("f", "GetIt", OperationType.Query, "query GetIt { it }")
        .ToRequest(new { input = new { id = "1", name = (string?)null } });

    public GraphQLClientTests() => client = new(config, new());

    public void Dispose()
    {
        log.Dispose();
        wire.Dispose();
    }

    [Fact]
    public async Task Requests_carry_the_headers_of_the_moment()
    {
        // Headers are looked up at each send, and a second value under the same name replaces the
        // first. The endpoint, in contrast, stays what it was when the client was built.
        config.AddCustomHeader("x-id-token", "old");
        config.AddCustomHeader("x-id-token", "new");
        config.Endpoint = "https://elsewhere.moxaris.test";
        // The same dictionary serves two sends. Had the first one added x-id-token to it, the
        // second would fail, because a name given in both places is refused, as the end of this
        // test shows.
        var own = new Dictionary<string, string> { ["Content-Type"] = "text/plain" };
        await client.Send(request, headers: own);
        await client.Send(request, headers: own);

        var sent = wire.Requests[1];
        Assert.Equal("https://graph.moxaris.test/consumer/graphql", sent.Request.RequestUri!.ToString());
        Assert.Equal("""{"query":"query GetIt { it }","operationName":"GetIt","variables":{"input":{"id":"1"}}}""", sent.Body);
        Assert.Equal(("new", "text/plain"), (sent.Header("x-id-token"), sent.Request.Content!.Headers.ContentType!.ToString()));
        await Assert.ThrowsAsync<ArgumentException>(() => client.Send(request, headers: new Dictionary<string, string> { ["x-id-token"] = "mine" }));
        // The refusal comes before sending, so the count stays at two.
        Assert.Equal(2, wire.Requests.Count);
    }

    [Fact]
    public async Task Errors_of_the_operation_are_part_of_the_answer()
    {
        wire.Answer = _ => Wire.Reply(200, """{"data":null,"errors":[{"message":"m","path":["a",0],"extensions":{"status_code":400},"more":1}]}""");
        var response = await client.Send<GetMyProfileResponse>(request);
        var error = Assert.Single(response!.Errors!);
        Assert.Equal(("m", 400), (error.Message, error.Extensions!.StatusCode));
        // Json.NET reads whole numbers in untyped members as long, hence 0L.
        Assert.Equal(["a", 0L], error.Path!);
        Assert.Null(response.Data);
    }

    /// <summary>
    /// Status 0 makes the handler throw. A bad status is reported through the Failure hook, a
    /// broken connection through Warning, and in both cases the breadcrumb still follows.
    /// </summary>
    [Theory]
    [InlineData(500, "broken", "failure: HTTP 500 Internal Server Error\nbroken")]
    [InlineData(0, "", "warning: Moxaris.Api.Graph.GraphQLClientWebRequestException: nobody there")]
    public async Task A_failed_transfer_is_reported_once_and_gives_nothing(int status, string body, string report)
    {
        wire.Answer = _ => status == 0 ? throw new HttpRequestException("nobody there") : Wire.Reply(status, body);
        Assert.Null(await client.Send<GetMyProfileResponse>(request));
        Assert.Equal([report, "breadcrumb: [GQL] Received Response for: GetIt"], log.Lines);
    }
}
