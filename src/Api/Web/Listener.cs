namespace Moxaris.Api.Web;

/// <summary>
/// Hears whether anybody answers, and sees to it that people wait for a silent network once. Much is made of several requests in a row. So
/// when one has waited in vain, those beside it and those that follow it end early, unless somebody answers after all. A little later each
/// has its whole time again: a network that came back slow is heard then.
/// </summary>
internal sealed class Listener(TimeProvider clock)
{
    /// <summary>A little less than those wait who give up first.</summary>
    private static readonly TimeSpan wholeWait = TimeSpan.FromSeconds(7);

    /// <summary>After a wait in vain: so long requests count as a part of it, and so long it goes on for them.</summary>
    private static readonly TimeSpan aftermath = TimeSpan.FromSeconds(4), grace = TimeSpan.FromSeconds(1.5);

    /// <summary>Larger bodies may take their time on a good network, too.</summary>
    private const int LargestQuick = 1 << 16;

    /// <summary>Even the last of them has so long.</summary>
    private static readonly TimeSpan leastChance = TimeSpan.FromSeconds(0.4);

    private readonly Lock counting = new();
    private int waiting;
    private TaskCompletionSource givingUp = new(TaskCreationOptions.RunContinuationsAsynchronously);
    private long? silentSince, gaveUpAt;
    private long askedAt;

    public TimeProvider Clock => clock;

    /// <inheritdoc cref="Http.Silence"/>
    public TimeSpan Silence => SilenceFrom(0);

    /// <summary>For how much of that they have waited who asked last.</summary>
    public TimeSpan Waited => SilenceFrom(askedAt);

    /// <inheritdoc cref="Patience.BeginAnew"/>
    public void BeginAnew()
    {
        lock (counting) (gaveUpAt, askedAt) = (null, clock.GetTimestamp());
    }

    /// <summary>A request that fails doesn't end the silence.</summary>
    /// <exception cref="OperationCanceledException">The caller's time is up, or what was left of the wait.</exception>
    public async Task<HttpResponseMessage> Hear(HttpRequestMessage request, Func<CancellationToken, Task<HttpResponseMessage>> send, CancellationToken stop)
    {
        var (begun, isAnswered) = (clock.GetTimestamp(), false);
        var isLarge = request.Content?.Headers.ContentLength > LargestQuick;
        using var end = CancellationTokenSource.CreateLinkedTokenSource(stop);
        lock (counting)
        {
            waiting++;
            silentSince ??= begun;
        }
        try
        {
            var sending = send(end.Token);
            if (!isLarge && await IsHopeless(sending).ConfigureAwait(false)) await end.CancelAsync().ConfigureAwait(false);
            var answer = await sending.ConfigureAwait(false);
            isAnswered = true;
            return answer;
        }
        finally
        {
            End(begun, isAnswered);
        }
    }

    private TimeSpan SilenceFrom(long time)
    {
        lock (counting) return silentSince is { } since ? clock.GetElapsedTime(Math.Max(since, time)) : TimeSpan.Zero;
    }

    /// <summary>False as soon as the request ends by itself.</summary>
    private async Task<bool> IsHopeless(Task sending)
    {
        while (!sending.IsCompleted)
        {
            var (left, next) = Outlook();
            await Task.WhenAny(sending, left is { } time ? Task.Delay(time, clock) : next).ConfigureAwait(false);
            lock (counting)
                if (left != null && gaveUpAt != null) return !sending.IsCompleted;
        }
        return false;
    }

    /// <returns>What is left of a wait that was in vain, and when the next one is.</returns>
    private (TimeSpan? Left, Task Next) Outlook()
    {
        lock (counting)
        {
            var since = gaveUpAt is { } then ? clock.GetElapsedTime(then) : TimeSpan.MaxValue;
            var left = grace - since;
            if (Patience.IsLong && Patience.Long - Silence > left) left = Patience.Long - Silence;
            return (since > aftermath ? null : left > leastChance ? left : leastChance, givingUp.Task);
        }
    }

    private void End(long begun, bool isAnswered)
    {
        lock (counting)
        {
            waiting--;
            if (isAnswered) (silentSince, gaveUpAt) = (waiting > 0 ? clock.GetTimestamp() : null, null);
            else if (clock.GetElapsedTime(begun) >= wholeWait && Silence >= wholeWait)
            {
                gaveUpAt = clock.GetTimestamp();
                givingUp.SetResult();
                givingUp = new(TaskCreationOptions.RunContinuationsAsynchronously);
            }
        }
    }
}
