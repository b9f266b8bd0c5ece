/*
 * Stands in for the system clock and runs timers on the thread of whoever calls Advance, so a test
 * sees their effects without waiting. Timers wait in a list with the time they are due and leave
 * it when they fire or are disposed, which is what HasTimers reports. Each fires once; the period
 * is ignored.
 */
namespace Moxaris.Api.Tests.SignIn;

/// <summary>Time that passes only when a test says so.</summary>
internal sealed class FakeClock : TimeProvider
{
    private readonly List<FakeTimer> timers = [];
    /// <summary>
    /// Half an hour later Central Europe goes to summer time, so there an hour from here crosses
    /// the change.
    /// </summary>
    private DateTimeOffset now = new(2026, 3, 29, 0, 30, 0, TimeSpan.Zero);

    public bool HasTimers => timers.Count > 0;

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
        // The copy is needed because callbacks create and dispose timers. One created by a
        // callback waits for the next Advance, even if it is already due.
        foreach (var timer in timers.Where(timer => timer.Due <= now).ToArray())
        {
            timers.Remove(timer);
            timer.Callback(null);
        }
    }

    /// <summary>The machine sleeps, and its timers stand still.</summary>
    public void Sleep(TimeSpan time)
    {
        now += time;
        // Shifting the due time by the same amount leaves each timer as long to wait as before.
        foreach (var timer in timers) timer.Due += time;
    }

    private sealed record FakeTimer(FakeClock Clock, TimerCallback Callback, DateTimeOffset Due) : ITimer
    {
        public DateTimeOffset Due { get; set; } = Due;

        public bool Change(TimeSpan dueTime, TimeSpan period) => throw new NotSupportedException();

        public void Dispose() => Clock.timers.Remove(this);

        public ValueTask DisposeAsync()
        {
            Dispose();
            return default;
        }
    }
}
