/*
 * Checks WebRequest from the address it sends to the result it reports: encoding, headers, the
 * ways a request can end, and its time limits. Send returns failures as a result with Error filled
 * in, and throws only when the caller's own token is cancelled. Most tests read the requests from
 * a wire; those about time move a fake clock from within a slow or stopping stream.
 */
using System.Text;
using Moxaris.Api.Web;

namespace Moxaris.Api.Tests.Web;

public class WebRequestTests
{
    /// <summary>
    /// Brackets, quotes and the finished escape %2F stay, while spaces and braces are encoded. A
    /// percent sign that begins no escape becomes %25. Other characters go by their UTF-8 bytes: ë
    /// gives two and the emoji four.
    /// </summary>
    [Theory]
    [InlineData("sort[0][field]=Asset Address", "sort[0][field]=Asset%20Address")]
    [InlineData("f={Status} = 'Active'", "f=%7BStatus%7D%20=%20'Active'")]
    [InlineData("key=1%2F2&full=100%", "key=1%2F2&full=100%25")]
    [InlineData("name=Zoë😀", "name=Zo%C3%AB%F0%9F%98%80")]
    public async Task Only_what_an_address_cannot_hold_is_encoded(string query, string sent)
    {
        using var wire = new Wire();
        await new WebRequest("https://api.moxaris.test/v0/a/?" + query).Send();
        Assert.Equal("GET /v0/a/?" + sent, Assert.Single(wire.Requests).Line);
    }

    [Fact]
    public async Task A_body_has_the_content_type_that_was_set_or_none()
    {
        using var wire = new Wire();
        var body = Encoding.UTF8.GetBytes("{}");
        await new WebRequest("https://api.moxaris.test/", "PUT", body).Send();
        Assert.Null(wire.Requests[0].Request.Content!.Headers.ContentType);

        var request = new WebRequest("https://api.moxaris.test/", "POST", body);
        request.SetHeader("Content-Type", "text/plain");
        // Header names ignore case and the later value replaces the earlier, so only
        // application/json is left.
        request.SetHeader("content-type", "application/json");
        request.SetHeader("x-id-token", "a b");
        await request.Send();
        Assert.Equal(("{}", "a b"), (wire.Requests[1].Body, wire.Requests[1].Header("x-id-token")));
        Assert.Equal("application/json", wire.Requests[1].Request.Content!.Headers.ContentType!.ToString());
    }

    [Fact]
    public async Task Every_end_has_its_result()
    {
        using var wire = new Wire
        {
            Answer = sent => sent.Line switch
        {
            "GET /good" => Wire.Reply(200, "ü"),
            "GET /forbidden" => Wire.Reply(403, "no"),
            _ => throw new HttpRequestException("nobody there"),
        }
        };
        // Puts result, status, error and text in one line. The status is 0 when no HTTP answer
        // came, which holds for files as well.
        async Task<string> Outcome(string url)
        {
            var request = new WebRequest(url);
            await request.Send();
            return $"{request.Result} {request.ResponseCode} {request.Error}|{request.Text}";
        }
        var file = Path.GetTempFileName();
        await File.WriteAllTextAsync(file, "here");

        Assert.Equal("Success 200 |ü", await Outcome("https://api.moxaris.test/good"));
        // The text "ü" is one character but two bytes in UTF-8, so it exceeds a limit of 1 byte.
        Assert.Equal(WebRequestResult.DataProcessingError, await new WebRequest("https://api.moxaris.test/good") { MostBytes = 1 }.Send());
        Assert.Equal("ProtocolError 403 HTTP 403 Forbidden|no", await Outcome("https://api.moxaris.test/forbidden"));
        Assert.Equal("ConnectionError 0 nobody there|", await Outcome("https://api.moxaris.test/lost"));
        Assert.Equal("Success 0 |here", await Outcome("file://" + file));
        File.Delete(file);
        Assert.StartsWith("ConnectionError 0 Could not find file", await Outcome("file://" + file));
    }

    [Fact]
    public async Task An_abort_is_an_outcome_and_a_cancellation_an_exception()
    {
        using var wire = new Wire();
        var aborted = new WebRequest("https://api.moxaris.test/");
        aborted.Abort();
        // The abort came before Send, which must still take notice of it.
        Assert.Equal(WebRequestResult.ConnectionError, await aborted.Send());
        await Assert.ThrowsAnyAsync<OperationCanceledException>(() => new WebRequest("https://api.moxaris.test/").Send(new(canceled: true)));
    }

    /// <summary>
    /// Six pieces of 65,536 bytes are sent, and each write takes 10 seconds on the clock. Together
    /// that is more than the 15 seconds allowed, so the limit must start anew whenever the body
    /// moves. With no body nothing moves, and 15 seconds of silence end the request.
    /// </summary>
    [Theory]
    [InlineData(6, "")]
    [InlineData(0, "No answer came in time.")]
    public async Task A_body_may_take_its_time_while_it_moves(int pieces, string error)
    {
        using var wire = new Wire();
        var clock = new FakeClock();
        (Http.Clock, Http.Handler) = (clock, new SlowHandler(clock));
        var request = new WebRequest("https://api.moxaris.test/", "POST", new byte[pieces << 16]);
        await request.Send();
        Assert.Equal(error, request.Error);
    }

    [Fact]
    public async Task An_answer_that_stops_half_way_ends_the_wait()
    {
        using var wire = new Wire();
        var clock = new FakeClock();
        var stopping = new StoppingStream();
        (Http.Clock, wire.Answer) = (clock, _ => new(System.Net.HttpStatusCode.OK) { Content = new StreamContent(stopping) });
        var answer = new WebRequest("https://media.moxaris.test/look.png").Send();
        // Only when the second read is stuck may the clock move; before that the wait under test
        // has not begun.
        await stopping.Stopped.Task;
        clock.Advance(TimeSpan.FromSeconds(15));
        Assert.Equal(WebRequestResult.ConnectionError, await answer);
    }

    private sealed class StoppingStream : MemoryStream
    {
        private bool hasBegun;

        public TaskCompletionSource Stopped { get; } = new();

        public override async ValueTask<int> ReadAsync(Memory<byte> piece, CancellationToken stop = default)
        {
            // The first read gives one byte, so the answer has started. The second signals and
            // then hangs until the time limit cancels its token.
            if (hasBegun)
            {
                Stopped.SetResult();
                await Task.Delay(Timeout.Infinite, stop);
            }
            hasBegun = true;
            return 1;
        }
    }

    /// <summary>Takes a body slowly, and answers only those who send one.</summary>
    private sealed class SlowHandler(FakeClock clock) : HttpMessageHandler
    {
        protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop)
        {
            await request.Content!.CopyToAsync(new SlowStream(clock), stop);
            // Stands for a server that stays silent after an empty request.
            if (request.Content.Headers.ContentLength == 0) clock.Advance(TimeSpan.FromSeconds(15));
            // The clock cancels the token inside Advance, so a look at it here is enough and no
            // real waiting is needed.
            stop.ThrowIfCancellationRequested();
            return Wire.Reply(200, "");
        }
    }

    private sealed class SlowStream(FakeClock clock) : MemoryStream
    {
        public override ValueTask WriteAsync(ReadOnlyMemory<byte> piece, CancellationToken stop = default)
        {
            // The bytes are dropped, as only the time that a write takes matters.
            clock.Advance(TimeSpan.FromSeconds(10));
            return default;
        }
    }
}
