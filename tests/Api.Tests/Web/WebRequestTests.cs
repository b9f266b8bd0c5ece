using System.Text;
using Moxaris.Api.Web;
using Moxaris.Services.Api;
using Moxaris.Services.Client;
using Moxaris.Services.Model;

namespace Moxaris.Api.Tests.Web;

public class WebRequestTests
{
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
        async Task<string> Outcome(string url)
        {
            var request = new WebRequest(url);
            await request.Send();
            return $"{request.Result} {request.ResponseCode} {request.Error}|{request.Text}";
        }
        var file = Path.GetTempFileName();
        await File.WriteAllTextAsync(file, "here");

        Assert.Equal("Success 200 |ü", await Outcome("https://api.moxaris.test/good"));
        Assert.Equal(WebRequestResult.ConnectionError, await new WebRequest("https://api.moxaris.test/good") { MostBytes = 1 }.Send());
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
        Assert.Equal(WebRequestResult.ConnectionError, await aborted.Send());
        await Assert.ThrowsAnyAsync<OperationCanceledException>(() => new WebRequest("https://api.moxaris.test/").Send(new(canceled: true)));
    }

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
        wire.Answer = _ => new(System.Net.HttpStatusCode.OK) { Content = new StreamContent(new StoppingStream()) };
        var request = new WebRequest("https://media.moxaris.test/look.png") { Patience = TimeSpan.FromMilliseconds(50) };
        Assert.Equal(WebRequestResult.ConnectionError, await request.Send());
    }

    [Theory]
    [InlineData("GET", 0)]
    [InlineData("POST", 1_000_000)]
    public async Task What_gets_lost_is_sent_again_with_the_same_headers(string method, int bytes)
    {
        using var wire = new Wire();
        var clock = new FakeClock();
        (Http.Clock, Http.Handler) = (clock, new ForgetfulHandler());
        var request = new WebRequest("https://api.moxaris.test/", method, bytes > 0 ? new byte[bytes] : null);
        request.SetHeader("x-id-token", "a b");
        var answer = request.Send();
        clock.Advance(TimeSpan.FromSeconds(5));
        Assert.Equal((WebRequestResult.Success, "a b"), (await answer, request.Text));
    }

    [Fact]
    public async Task What_breaks_is_sent_again_with_the_same_key()
    {
        using var wire = new Wire();
        wire.Answer = _ => wire.Requests.Count switch
        {
            1 => throw new HttpRequestException("The connection broke."),
            3 => Wire.Reply(502, ""),
            _ => Wire.Reply(200, ""),
        };
        Assert.Equal(WebRequestResult.Success, await new WebRequest("https://api.moxaris.test/", "POST", [1]).Send());
        Assert.Equal(WebRequestResult.Success, await new WebRequest("https://api.moxaris.test/", "POST", [1]).Send());
        var keys = wire.Requests.ConvertAll(sent => sent.Header("Idempotency-Key"));
        Assert.Equal((keys[0], keys[2]), (keys[1], keys[3]));
        Assert.NotEqual(keys[0], keys[2]);
    }

    [Fact]
    public async Task Nobody_is_silent_who_was_not_asked()
    {
        using var wire = new Wire();
        var clock = new FakeClock();
        Http.Clock = clock;
        await new WebRequest("https://api.moxaris.test/").Send();
        clock.Advance(TimeSpan.FromMinutes(1));
        Assert.False(Patience.IsSilent);

        Http.Handler = new LateHandler(clock);
        using var stop = new CancellationTokenSource();
        var question = Http.Client.PostAsync(new Uri("https://api.moxaris.test/3600"), null, stop.Token);
        clock.Advance(TimeSpan.FromMinutes(1));
        Assert.True(Patience.IsSilent);
        await stop.CancelAsync();
        await Assert.ThrowsAnyAsync<OperationCanceledException>(() => question);
    }

    [Theory]
    [InlineData(0, 10, false, WebRequestResult.ConnectionError)]
    [InlineData(0, 10, true, WebRequestResult.Success)]
    [InlineData(0, 1_000_000, false, WebRequestResult.Success)]
    [InlineData(5, 10, false, WebRequestResult.Success)]
    public async Task A_silent_network_is_waited_for_once_and_a_slow_one_goes_on(int pause, int bytes, bool isOtherAnswered, WebRequestResult expected)
    {
        using var wire = new Wire();
        var clock = new FakeClock();
        (Http.Clock, Http.Handler) = (clock, new LateHandler(clock));
        var inVain = Post(3600, 10);
        clock.Advance(TimeSpan.FromSeconds(15));
        Assert.Equal(WebRequestResult.ConnectionError, await inVain);

        clock.Advance(TimeSpan.FromSeconds(pause));
        var next = Post(6, bytes);
        if (isOtherAnswered) await Post(0, 10);
        clock.Advance(TimeSpan.FromSeconds(2));
        await Task.WhenAny(next, Task.Delay(expected == WebRequestResult.Success ? 100 : 10_000));
        clock.Advance(TimeSpan.FromSeconds(4));
        Assert.Equal(expected, await next);

        static Task<WebRequestResult> Post(int seconds, int bytes) => new WebRequest($"https://api.moxaris.test/{seconds}", "POST", new byte[bytes]).Send();
    }

    [Theory]
    [InlineData(9, false)]
    [InlineData(12, true)]
    public async Task What_people_save_waits_for_a_network_that_is_gone_for_a_moment(int seconds, bool isCut)
    {
        using var wire = new Wire();
        var clock = new FakeClock();
        (Http.Clock, Http.Handler) = (clock, new LostHandler(() => clock.GetTimestamp() < TimeSpan.FromSeconds(seconds).Ticks, isCut));
        Task<List<Wearable>?> Ask() => new WearableApi(wire.Configuration).GetWearablesByIdAsync(["a"]);
        var (asked, kept) = (Ask(), Patience.Keep(Ask));
        for (; !kept.IsCompleted; clock.Advance(TimeSpan.FromSeconds(1))) await Task.Delay(20);
        await Assert.ThrowsAsync<ApiException>(() => asked);
        await kept;
    }

    /// <summary>What is sent meanwhile is lost, or fails at once.</summary>
    private sealed class LostHandler(Func<bool> isLost, bool isCut) : HttpMessageHandler
    {
        protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop)
        {
            if (isLost() && isCut) throw new HttpRequestException("There is no network.");
            if (isLost()) await Task.Delay(Timeout.Infinite, stop);
            return Wire.Reply(200, "null");
        }
    }

    /// <summary>Answers after as many seconds as the address says.</summary>
    private sealed class LateHandler(FakeClock clock) : HttpMessageHandler
    {
        protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop)
        {
            await Task.Delay(TimeSpan.FromSeconds(Convert.ToInt32(request.RequestUri!.OriginalString.Split('/')[^1], 10)), clock, stop);
            return Wire.Reply(200, "");
        }
    }

    private sealed class StoppingStream : MemoryStream
    {
        private bool hasBegun;

        public override async ValueTask<int> ReadAsync(Memory<byte> piece, CancellationToken stop = default)
        {
            if (hasBegun) await Task.Delay(Timeout.Infinite, stop);
            hasBegun = true;
            return 1;
        }
    }

    /// <summary>Never answers the first request of a kind, and others with a header of theirs.</summary>
    private sealed class ForgetfulHandler : HttpMessageHandler
    {
        private readonly HashSet<HttpMethod> known = [];

        protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop)
        {
            if (known.Add(request.Method)) await Task.Delay(Timeout.Infinite, stop);
            return Wire.Reply(200, request.Headers.GetValues("x-id-token").Single());
        }
    }

    /// <summary>Takes a body slowly, and answers only those who send one.</summary>
    private sealed class SlowHandler(FakeClock clock) : HttpMessageHandler
    {
        protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop)
        {
            await request.Content!.CopyToAsync(new SlowStream(clock), stop);
            if (request.Content.Headers.ContentLength == 0) clock.Advance(TimeSpan.FromSeconds(15));
            stop.ThrowIfCancellationRequested();
            return Wire.Reply(200, "");
        }
    }

    private sealed class SlowStream(FakeClock clock) : MemoryStream
    {
        public override ValueTask WriteAsync(ReadOnlyMemory<byte> piece, CancellationToken stop = default)
        {
            clock.Advance(TimeSpan.FromSeconds(10));
            return default;
        }
    }
}
