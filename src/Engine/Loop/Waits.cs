using System.Runtime.CompilerServices;

namespace Moxaris.Engine.Loop;

/// <summary>
/// Waits of the main thread's tasks. A wait never ends in the frame in which it began, not even when its condition
/// holds already; only <see cref="EndOfFrame"/> does.
/// </summary>
public static class Waits
{
    private static readonly List<Wait> updateWaits = [];
    private static readonly List<Wait>[] pointWaits = [.. Enum.GetValues<FramePoint>().Select(_ => new List<Wait>())];
    private static readonly List<TaskCompletionSource> endWaits = [];
    private static readonly List<Wait> ready = [];

    private sealed class Wait(Func<bool> isOver, CancellationToken token) : TaskCompletionSource
    {
        public int Begun { get; } = Clock.Frame;

        public CancellationToken Token { get; } = token;

        public Func<bool> IsOver { get; } = isOver;
    }

    /// <summary>Until the update phase of the next frame.</summary>
    public static Task NextFrame(CancellationToken token = default) => Until(static () => true, token);

    public static Task Frames(int count, CancellationToken token = default)
    {
        var last = Clock.Frame + count;
        return Until(() => Clock.Frame >= last, token);
    }

    /// <summary>Asks the condition once a frame, in the update phase.</summary>
    public static Task Until(Func<bool> condition, CancellationToken token = default)
    {
        if (token.IsCancellationRequested) return Task.FromCanceled(token);
        var wait = new Wait(condition, token);
        updateWaits.Add(wait);
        return wait.Task;
    }

    /// <summary>Counts scaled frame time.</summary>
    public static Task Seconds(float seconds, CancellationToken token = default)
    {
        var passed = 0f;
        return Until(() => (passed += Clock.Delta) >= seconds, token);
    }

    public static Task Milliseconds(int milliseconds, CancellationToken token = default) =>
        Seconds(milliseconds / 1000f, token);

    /// <summary>Counts real time, whatever the game's clock does.</summary>
    public static Task RealSeconds(float seconds, CancellationToken token = default)
    {
        var passed = 0f;
        return Until(() => (passed += Clock.UnscaledDelta) >= seconds, token);
    }

    /// <summary>Until the next time that a frame passes this point, which may be in the running frame.</summary>
    public static Task At(FramePoint point, CancellationToken token = default)
    {
        if (token.IsCancellationRequested) return Task.FromCanceled(token);
        var wait = new Wait(static () => true, token);
        pointWaits[(int)point].Add(wait);
        return wait.Task;
    }

    /// <summary>Until this frame is drawn, before it is shown. Begun at that very point, until the next frame's.</summary>
    public static Task EndOfFrame()
    {
        var wait = new TaskCompletionSource();
        endWaits.Add(wait);
        return wait.Task;
    }

    /// <summary>Ends with the task, also when that fails: others hear why.</summary>
    public static ConfiguredTaskAwaitable Settled(this Task task) =>
        task.ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing | ConfigureAwaitOptions.ContinueOnCapturedContext);

    /// <summary>Whether the task ends within so many real seconds, well or not. It goes on in any case.</summary>
    public static async Task<bool> EndsWithin(this Task task, float seconds) => await Task.WhenAny(task, RealSeconds(seconds)) == task;

    /// <summary>Lets the task run on its own; a failure is logged, a cancellation is not.</summary>
    public static async void Forget(this Task task)
    {
        try
        {
            await task;
        }
        catch (OperationCanceledException)
        {
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }
    }

    internal static void RunUpdate() => Run(updateWaits, sameFrame: false);

    internal static void RunPoint(FramePoint point) => Run(pointWaits[(int)point], sameFrame: true);

    internal static void RunEndOfFrame()
    {
        if (endWaits.Count == 0) return;
        TaskCompletionSource[] ended = [.. endWaits];
        endWaits.Clear();
        LoopContext.LastResumed = Clock.Frame;
        foreach (var wait in ended) wait.TrySetResult();
    }

    internal static void Reset()
    {
        updateWaits.Clear();
        endWaits.Clear();
        foreach (var list in pointWaits) list.Clear();
    }

    // What a resumed task begins anew is judged in the next round, so that order of arrival holds.
    private static void Run(List<Wait> waits, bool sameFrame)
    {
        if (waits.Count == 0) return;
        var from = ready.Count;
        for (var i = 0; i < waits.Count; i++)
        {
            var wait = waits[i];
            if (!sameFrame && wait.Begun == Clock.Frame) continue;
            if (wait.Token.IsCancellationRequested || IsOver(wait)) ready.Add(wait);
        }
        if (ready.Count == from) return;
        LoopContext.LastResumed = Clock.Frame;
        var resumed = ready.GetRange(from, ready.Count - from);
        ready.RemoveRange(from, resumed.Count);
        waits.RemoveAll(resumed.Contains);
        foreach (var wait in resumed)
        {
            if (wait.Token.IsCancellationRequested) wait.TrySetCanceled(wait.Token);
            else wait.TrySetResult();
        }
    }

    private static bool IsOver(Wait wait)
    {
        try
        {
            return wait.IsOver();
        }
        catch (Exception exception)
        {
            wait.TrySetException(exception);
            return true;
        }
    }
}
