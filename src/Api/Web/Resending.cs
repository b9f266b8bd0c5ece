using System.Net.Sockets;

namespace Moxaris.Api.Web;

/// <summary>
/// Requests get lost without a word, and connections break. What breaks is sent once more, and what people save for as long as they would
/// wait. What stands still is sent again and again while somebody waits for it, and what comes first counts. Those that change something
/// carry the key of their <see cref="Deed"/>, so that they are carried out once.
/// </summary>
internal static class Resending
{
    /// <summary>So long nothing may move. Shorter than anybody waits for an answer, and longer than nearly all take.</summary>
    private static readonly TimeSpan patience = TimeSpan.FromSeconds(4), laterPatience = TimeSpan.FromSeconds(3);

    private static readonly TimeSpan pause = TimeSpan.FromSeconds(0.5);

    public static async Task<HttpResponseMessage> Send(HttpRequestMessage request, CancellationToken stop)
    {
        // Websockets are opened by requests that get something, too.
        if (request.Headers.Upgrade.Count > 0) return await Http.SendOnce(request, stop).ConfigureAwait(false);
        if (request.Method != HttpMethod.Get) Deed.Mark(request);
        // Sending may change a request.
        var original = Copy(request);
        using var end = CancellationTokenSource.CreateLinkedTokenSource(stop);
        async Task<HttpResponseMessage> Try(HttpRequestMessage message) => await Http.SendOnce(message, end.Token).ConfigureAwait(false);

        List<Task<HttpResponseMessage>> tries = [Try(request)];
        var (begun, hasBroken) = (Http.Clock.GetTimestamp(), false);
        try
        {
            for (var time = patience; ; time = laterPatience)
            {
                var first = Task.WhenAny(tries);
                await EndOrStandstill(first, request.Content as PiecewiseContent, time).ConfigureAwait(false);
                if (first.IsCompleted)
                {
                    var ended = await first.ConfigureAwait(false);
                    tries.Remove(ended);
                    // Of several in a row only the first waits.
                    var mayComeBack = Patience.IsLong && ended.IsFaulted && Http.Listener.Waited < Patience.Long
                        && Http.Clock.GetElapsedTime(begun) < Patience.Long;
                    if (!HasBroken(ended) || hasBroken && !mayComeBack) return await ended.ConfigureAwait(false);
                    if (hasBroken) await Task.Delay(pause, Http.Clock, stop).ConfigureAwait(false);
                    hasBroken = true;
                    Forget(ended);
                }
                tries.Add(Try(Copy(original)));
            }
        }
        finally
        {
            tries.ForEach(Forget);
            if (tries.Count > 0) await end.CancelAsync().ConfigureAwait(false);
        }
    }

    /// <summary>Large bodies take their time on a good network, too.</summary>
    private static async Task EndOrStandstill(Task request, PiecewiseContent? body, TimeSpan time)
    {
        var moved = Http.Clock.GetTimestamp();
        if (body != null) body.Moved += () => Interlocked.Exchange(ref moved, Http.Clock.GetTimestamp());
        while (!request.IsCompleted && time - Http.Clock.GetElapsedTime(Interlocked.Read(ref moved)) is var left && left > TimeSpan.Zero)
            await Task.WhenAny(request, Task.Delay(left, Http.Clock, CancellationToken.None)).ConfigureAwait(false);
    }

    private static bool HasBroken(Task<HttpResponseMessage> request) => request.IsCompletedSuccessfully
        ? (int)request.Result.StatusCode >= 500
        : request.Exception?.InnerException is HttpRequestException or IOException or SocketException;

    private static void Forget(Task<HttpResponseMessage> request) => request.ContinueWith(
        late =>
        {
            if (late.Exception == null && !late.IsCanceled) late.Result.Dispose();
        }, CancellationToken.None, TaskContinuationOptions.None, TaskScheduler.Default);

    private static HttpRequestMessage Copy(HttpRequestMessage request)
    {
        var copy = new HttpRequestMessage(request.Method, request.RequestUri)
        {
            Version = request.Version, VersionPolicy = request.VersionPolicy, Content = request.Content,
        };
        foreach (var (name, values) in request.Headers.NonValidated) copy.Headers.TryAddWithoutValidation(name, values);
        return copy;
    }
}
