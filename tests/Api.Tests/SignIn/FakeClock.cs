namespace Moxaris.Api.Tests.SignIn;

/// <summary>Time that passes only when a test says so.</summary>
internal sealed class FakeClock : TimeProvider
{
    private readonly List<FakeTimer> timers = [];
    private DateTimeOffset now = new(2026, 3, 29, 0, 30, 0, TimeSpan.Zero);

    /// <summary>What the armed timers still wait for.</summary>
    public IEnumerable<TimeSpan> Waits => timers.Select(timer => timer.Due - now);

    public override DateTimeOffset GetUtcNow() => now;

    public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period)
    {
        var timer = new FakeTimer(this, callback, now + dueTime);
        timers.Add(timer);
        return timer;
    }

    public void Advance(TimeSpan time)
    {
        now += time;
        foreach (var timer in timers.Where(timer => timer.Due <= now).ToArray())
        {
            timers.Remove(timer);
            timer.Callback(null);
        }
    }

    private sealed record FakeTimer(FakeClock Clock, TimerCallback Callback, DateTimeOffset Due) : ITimer
    {
        public bool Change(TimeSpan dueTime, TimeSpan period) => throw new NotSupportedException();

        public void Dispose() => Clock.timers.Remove(this);

        public ValueTask DisposeAsync()
        {
            Dispose();
            return default;
        }
    }
}
