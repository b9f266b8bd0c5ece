namespace Moxaris.Utils;

/// <summary>How long a piece of work is expected to take. Nothing is assumed of unknown work.</summary>
public enum OperationCost { Unknown, Low, Medium, High }

/// <summary>The point of a frame at which a queue releases its callers.</summary>
public interface IOperationQueueFrameTiming
{
    string Name { get; }

    Task Yield();
}

public sealed class EndOfFrameTiming : IOperationQueueFrameTiming
{
    public string Name => "EndOfFrame";

    public Task Yield() => Waits.EndOfFrame();
}

public sealed class LoopPhaseFrameTiming(FramePoint timing) : IOperationQueueFrameTiming
{
    public string Name => timing.ToString();

    public Task Yield() => Waits.At(timing);
}

/// <summary>
/// Spreads costly work over frames. Await a ticket before each heavy step; the code between that await and the next
/// is one operation. Callers are released in their order of arrival, at least one a frame, and more while the frame's
/// time allows: one that doesn't fit holds back those behind it.
/// </summary>
public sealed class OperationQueue
{
    private static OperationQueue[]? loopPhaseQueues;
    private static OperationQueue? endOfFrameTimingQueue;
    private static float defaultTargetFrameRate = -1;
    private static uint lastOperationId;

    private readonly Queue<Operation> operations = new();
    private float targetDeltaTime;
    private bool isDispatching;

    private readonly record struct Operation(uint Id, OperationCost Cost, TaskCompletionSource Source);

    static OperationQueue() => ProcessStatics.OnReset(() => (loopPhaseQueues, endOfFrameTimingQueue, defaultTargetFrameRate) = (null, null, -1));

    public OperationQueue(IOperationQueueFrameTiming timing) : this(timing, DefaultTargetFrameRate) { }

    public OperationQueue(IOperationQueueFrameTiming timing, float targetFrameRate)
    {
        OperationQueueRuntime.Initialize();
        (Timing, TargetFrameRate) = (timing, targetFrameRate);
    }

    /// <summary>Frames per second that the queues leave room for; the display's refresh rate unless set.</summary>
    public static float DefaultTargetFrameRate
    {
        get => defaultTargetFrameRate < 0 ? defaultTargetFrameRate = Clock.RefreshRate : defaultTargetFrameRate;
        set
        {
            defaultTargetFrameRate = Math.Max(0, value);
            foreach (var queue in loopPhaseQueues ?? []) queue.TargetFrameRate = defaultTargetFrameRate;
            if (endOfFrameTimingQueue != null) endOfFrameTimingQueue.TargetFrameRate = defaultTargetFrameRate;
        }
    }

    public static OperationQueue DefaultOperationQueue => endOfFrameTimingQueue ??= new(new EndOfFrameTiming());

    public IOperationQueueFrameTiming Timing { get; }

    public float TargetFrameRate
    {
        get => 1 / targetDeltaTime;
        set => targetDeltaTime = 1 / value;
    }

    public int QueueCount => operations.Count;

    /// <summary>Completes when the caller may do its work, at the end of this or a later frame.</summary>
    public static Task EnqueueAsync(OperationCost cost) => DefaultOperationQueue.EnqueueOperationAsync(cost);

    /// <summary>Completes when the caller may do its work, at that point of a frame.</summary>
    public static Task EnqueueAsync(FramePoint timing, OperationCost cost)
    {
        loopPhaseQueues ??= [.. Enum.GetValues<FramePoint>().Select(point => new OperationQueue(new LoopPhaseFrameTiming(point)))];
        return loopPhaseQueues[(int)timing].EnqueueOperationAsync(cost);
    }

    public static Task EnqueueForEndOfFrameAsync(OperationCost cost) => EnqueueAsync(cost);

    public Task EnqueueOperationAsync(OperationCost cost)
    {
        var source = new TaskCompletionSource();
        operations.Enqueue(new(++lastOperationId, cost, source));
        OperationQueueDebugger.DebugEnqueuedOperation(lastOperationId, Timing.Name);
        if (!isDispatching) DispatchOperations().Forget();
        return source.Task;
    }

    private async Task DispatchOperations()
    {
        isDispatching = true;
        while (operations.Count > 0)
        {
            try
            {
                await Timing.Yield();
            }
            catch (Exception exception)
            {
                // Those who wait are served all the same, a frame later.
                CrashReporter.LogHandledException(exception);
                await Waits.NextFrame();
            }
            DispatchFrame();
        }
        isDispatching = false;
    }

    private void DispatchFrame()
    {
        OperationQueueDebugger.DebugTimingDispatchStart(Timing.Name, targetDeltaTime);
        while (operations.TryPeek(out var head) && OperationQueueRuntime.CanFrameDispatchOperation(targetDeltaTime, head.Cost))
        {
            OperationQueueDebugger.DebugDispatchingOperation();
            var start = OperationQueueRuntime.Now();
            // This runs the caller's code right here, up to its next wait.
            head.Source.SetResult();
            var time = (float)(OperationQueueRuntime.Now() - start);
            OperationQueueRuntime.DispatchedOperation(time, head.Cost);
            OperationQueueDebugger.DebugDispatchedOperation(head.Id, time, targetDeltaTime);
            operations.Dequeue();
        }
    }
}
