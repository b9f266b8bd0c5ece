/*
 * Keeps two times for tests: `now`, the time of day, and `awake`, from which timestamps and timers
 * are reckoned. `Advance` moves both and rings the timers that have come due, in the caller's
 * thread; `Sleep` moves only `now`.
 */
namespace Moxaris.Tests;

/// <summary>Time that passes only when a test says so.</summary>
internal sealed class FakeClock : TimeProvider
{
    /// <summary>When each is due, in time that the machine is awake.</summary>
    private readonly Dictionary<FakeTimer, TimeSpan> timers = [];

    private DateTimeOffset now = new(2026, 3, 29, 0, 30, 0, TimeSpan.Zero);
    private TimeSpan awake;

    public bool HasTimers => timers.Count > 0;

    public override long TimestampFrequency => TimeSpan.TicksPerSecond;

    public override DateTimeOffset GetUtcNow() => now;

    public override long GetTimestamp() => awake.Ticks;

    public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period)
    {
        var timer = new FakeTimer(this, () => callback(state));
        timer.Change(dueTime, period);
        return timer;
    }

    public void Advance(TimeSpan time)
    {
        Sleep(time);
        awake += time;
        FakeTimer[] due;
        // The due timers are copied under the lock and rung outside it, so a callback may set or
        // remove timers. One that it sets waits for the next `Advance`, even if it is due at once.
        lock (timers) due = [.. timers.Where(timer => timer.Value <= awake).Select(timer => timer.Key)];
        foreach (var timer in due)
        {
            // Taken off before it rings, so that a callback can set the same timer anew.
            timer.Dispose();
            timer.Ring();
        }
    }

    /// <summary>The machine sleeps, and its timers stand still.</summary>
    public void Sleep(TimeSpan time) => now += time;

    private sealed class FakeTimer(FakeClock clock, Action ring) : ITimer
    {
        public Action Ring => ring;

        public bool Change(TimeSpan dueTime, TimeSpan period)
        {
            // `InfiniteTimeSpan` is -1 ms and would be due at once if added. Such a timer still
            // counts in `HasTimers`.
            lock (clock.timers) clock.timers[this] = dueTime == Timeout.InfiniteTimeSpan ? TimeSpan.MaxValue : clock.awake + dueTime;
            return true;
        }

        public void Dispose()
        {
            lock (clock.timers) clock.timers.Remove(this);
        }

        public ValueTask DisposeAsync()
        {
            Dispose();
            return default;
        }
    }
}
