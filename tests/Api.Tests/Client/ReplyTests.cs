/*
 * Pins how replies become results or errors, depending on status, body, timing and failures of the
 * transfer. Most tests set wire.Answer and call GameFeatureApi, which is built on the Wire's
 * configuration. The timing tests put a FakeClock into Http.Clock and move it by hand, so a limit
 * of a minute costs no real minute. StalledHandler provides a reply that never comes, and
 * SlowStream one that comes a byte at a time.
 */
using System.IO.Compression;
using System.Net;
using Moxaris.Api.Web;
using Moxaris.Services.Api;
using Moxaris.Services.Client;
using Moxaris.Services.Model;

namespace Moxaris.Api.Tests.Client;

public sealed class ReplyTests : IDisposable
{
    private readonly Wire wire = new();
    private readonly GameFeatureApi api;

    public ReplyTests() => api = new GameFeatureApi(wire.Configuration);

    public void Dispose() => wire.Dispose();

    /// <summary>
    /// The expected text is the one Outcome builds: the status, then id, type and definition of
    /// each feature. In the 302 case the type is missing, so the enum keeps its default and prints
    /// as 0. Status 0 makes the handler throw, and a required member left out turns a 200 into an
    /// error 500.
    /// </summary>
    [Theory]
    [InlineData(200, """[{"gameFeatureId":"g","gameFeatureType":"UgcCustomSkin","gameFeatureDefinitionJson":"2026-01-02T03:04:05Z"}]""",
        "200 g UgcCustomSkin 2026-01-02T03:04:05Z")]
    [InlineData(200, "null", "200")]
    [InlineData(204, "", "204")]
    [InlineData(302, """[{"gameFeatureId":"g","gameFeatureDefinitionJson":"{}"}]""", "302 g 0 {}")]
    [InlineData(404, "no such user", "ApiException 404 Error calling GetGameFeature: no such user [no such user]")]
    [InlineData(0, "connection refused", "ApiException 0 Error calling GetGameFeature: connection refused [connection refused]")]
    [InlineData(200, """[{"gameFeatureId":"g"}]""", "ApiException 500 gameFeatureDefinitionJson is a required property for GameFeature and cannot be null []")]
    public async Task Both_ways_of_calling_give_the_same_result(int status, string body, string expected)
    {
        wire.Answer = _ => status == 0 ? throw new HttpRequestException(body) : Wire.Reply(status, body);

        // The synchronous call runs inside the lambda, so what it throws is caught by Outcome just
        // like a failed task.
        Assert.Equal(expected, await Outcome(() => Task.FromResult(api.GetGameFeatureWithHttpInfo("u"))));
        Assert.Equal(expected, await Outcome(() => api.GetGameFeatureAsyncWithHttpInfo("u")));
    }

    [Fact]
    public async Task Unreadable_replies_are_errors_and_unjudged_ones_are_read()
    {
        wire.Answer = _ => Wire.Reply(200, "<html>");
        Assert.Equal(500, (await Assert.ThrowsAsync<ApiException>(() => api.GetGameFeatureAsync("u"))).ErrorCode);

        // Without an ExceptionFactory nobody judges the status, so the body of a 500 is read as a
        // plain decimal.
        wire.Answer = _ => Wire.Reply(500, "12.50");
        api.ExceptionFactory = null;
        Assert.Equal(12.5m, api.DeleteGameFeature("u", "a,b"));
    }

    [Theory]
    [InlineData(5)]
    [InlineData(60)]
    public async Task A_slow_reply_ends_in_the_configured_time(int seconds)
    {
        var clock = new FakeClock();
        var silence = new StalledHandler();
        (Http.Clock, Http.Handler, wire.Configuration.Timeout) = (clock, silence, seconds * 1000);
        // The synchronous call blocks its thread, so it gets one of its own. The clock may move
        // only after both calls have reached the handler, since a call that starts later would
        // count its time from a later moment.
        var calls = new[] { api.GetGameFeatureAsync("u"), Task.Run(() => api.GetGameFeature("u")) };
        while (silence.Waiting < 2) await Task.Delay(5);
        // With a limit of 5 seconds the clock stops at 4, where both calls must still be waiting,
        // and the next second has to end them.
        clock.Advance(TimeSpan.FromSeconds(seconds - 1));
        Assert.DoesNotContain(calls, call => call.IsCompleted);
        clock.Advance(TimeSpan.FromSeconds(1));
        foreach (var call in calls) Assert.Equal(0, (await Assert.ThrowsAsync<ApiException>(() => call)).ErrorCode);
    }

    [Fact]
    public async Task A_reply_may_take_its_time_while_it_moves()
    {
        var clock = new FakeClock();
        Http.Clock = clock;
        // The text has seven bytes and each read moves the clock by five seconds, so the reply
        // takes at least 35. The blanks are legal JSON, so the result is an empty list.
        wire.Answer = _ => new(HttpStatusCode.OK) { Content = new StreamContent(new SlowStream("[     ]"u8.ToArray(), clock)) };
        Assert.Empty((await api.GetGameFeatureAsync("u"))!);
    }

    [Fact]
    public async Task A_reply_that_cannot_be_unpacked_is_none()
    {
        // Twenty zero bytes are no gzip data, so the failure comes while the body is being read.
        // It must count as a failed transfer, code 0, and not as an unreadable reply, code 500.
        wire.Answer = _ => new(HttpStatusCode.OK) { Content = new StreamContent(new GZipStream(new MemoryStream(new byte[20]), CompressionMode.Decompress)) };
        Assert.Equal(0, (await Assert.ThrowsAsync<ApiException>(() => api.GetGameFeatureAsync("u"))).ErrorCode);
        Assert.Equal(0, Assert.Throws<ApiException>(() => api.GetGameFeature("u")).ErrorCode);
    }

    /// <summary>
    /// Flattens a result or an ApiException into one line, so that both ways of calling can be
    /// compared with the same text. Missing data counts as an empty list and leaves just the
    /// status.
    /// </summary>
    private static async Task<string> Outcome(Func<Task<ApiResponse<List<GameFeature>>>> call)
    {
        try
        {
            var response = await call();
            var features = (response.Data ?? []).Select(f => $" {f.GameFeatureId} {f.GameFeatureType} {f.GameFeatureDefinitionJson}");
            return response.StatusCode + string.Concat(features);
        }
        catch (ApiException error)
        {
            return $"{error.GetType().Name} {error.ErrorCode} {error.Message} [{error.ErrorContent}]";
        }
    }

    private sealed class SlowStream(byte[] bytes, FakeClock clock) : MemoryStream(bytes)
    {
        public override ValueTask<int> ReadAsync(Memory<byte> piece, CancellationToken stop = default)
        {
            // The clock moves before the token is checked, so a limit that runs out during this
            // step stops this very read.
            clock.Advance(TimeSpan.FromSeconds(5));
            stop.ThrowIfCancellationRequested();
            // One byte is handed out however large the caller's buffer is, which forces a separate
            // read for each.
            return new(Read(piece.Span[..1]));
        }
    }

    private sealed class StalledHandler : HttpMessageHandler
    {
        private int waiting;

        public int Waiting => waiting;

        protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop)
        {
            // Counted before the wait begins, so Waiting tells the test how many calls have
            // arrived. The two calls come in on different threads, hence Interlocked.
            Interlocked.Increment(ref waiting);
            // An infinite delay ends only by cancellation, which throws. The line after it is
            // there because C# demands that the method return or throw at its end.
            await Task.Delay(Timeout.Infinite, stop);
            throw new InvalidOperationException();
        }
    }
}
