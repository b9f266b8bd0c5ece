using System.Collections.Concurrent;
using System.Diagnostics;

namespace Moxaris.Engine.Loop;

/// <summary>
/// Brings tasks back to the main thread. There is one object until everything is reset, so that a task which completes on
/// the main thread resumes its waiter inline. What was begun before a reset has no way back.
/// </summary>
public sealed class LoopContext : SynchronizationContext
{
    private static volatile LoopContext instance = new();
    private static Thread? mainThread;

    private readonly ConcurrentQueue<(SendOrPostCallback, object?)> posted = new();

    private LoopContext() { }

    /// <summary>Fires on any thread, so that a loop that waits can go on.</summary>
    internal static event Action? Posted;

    /// <summary>When the tasks that came back in one frame have taken so long, the others wait for the next.</summary>
    public static TimeSpan TimePerFrame { get; set; } = TimeSpan.MaxValue;

    public static bool IsMainThread => Thread.CurrentThread == mainThread;

    internal static bool HasPosted => !instance.posted.IsEmpty;

    /// <summary>The last frame in which a task went on, be it from elsewhere or after a wait.</summary>
    internal static int LastResumed { get; set; }

    /// <summary>Runs the action in the update phase of the next frame that begins. Any thread may call.</summary>
    public static void Post(Action action) => instance.Post(static state => ((Action)state!)(), action);

    public override void Post(SendOrPostCallback callback, object? state)
    {
        posted.Enqueue((callback, state));
        Posted?.Invoke();
    }

    public override void Send(SendOrPostCallback callback, object? state)
    {
        if (IsMainThread) callback(state);
        else throw new InvalidOperationException("Post to the main thread; a pool thread never waits for it.");
    }

    public override SynchronizationContext CreateCopy() => this;

    internal static void Attach()
    {
        if (mainThread == Thread.CurrentThread && Current == instance) return;
        mainThread = Thread.CurrentThread;
        SetSynchronizationContext(instance);
    }

    /// <summary>Runs what was posted until now; what that posts waits for the next frame, as does what this one has no more time for.</summary>
    internal static void RunPosted()
    {
        var (begun, posted) = (Stopwatch.GetTimestamp(), instance.posted);
        for (var left = posted.Count; left > 0 && Stopwatch.GetElapsedTime(begun) < TimePerFrame && posted.TryDequeue(out var entry); left--)
        {
            LastResumed = Clock.Frame;
            try
            {
                entry.Item1(entry.Item2);
            }
            catch (Exception exception)
            {
                Log.Exception(exception);
            }
        }
    }

    internal static void Reset()
    {
        var former = instance;
        (instance, LastResumed) = (new(), 0);
        if (Current == former) SetSynchronizationContext(instance);
    }
}
