using Moxaris.Engine;
using Moxaris.Engine.Loop;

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
    private static OperationQueue[]? _loopPhaseQueues;
    private static OperationQueue? _endOfFrameTimingQueue;
    private static float _defaultTargetFrameRate = -1;

    private readonly Queue<Operation> _operations = new();
    private float _targetDeltaTime;
    private bool _isDispatching;

    private readonly record struct Operation(OperationCost Cost, TaskCompletionSource Source);

    public OperationQueue(IOperationQueueFrameTiming timing) : this(timing, DefaultTargetFrameRate) { }

    public OperationQueue(IOperationQueueFrameTiming timing, float targetFrameRate)
    {
        OperationQueueRuntime.Initialize();
        (Timing, TargetFrameRate) = (timing, targetFrameRate);
    }

    /// <summary>Frames per second that the queues leave room for; the display's refresh rate unless set.</summary>
    public static float DefaultTargetFrameRate
    {
        get => _defaultTargetFrameRate < 0 ? _defaultTargetFrameRate = Clock.RefreshRate : _defaultTargetFrameRate;
        set
        {
            _defaultTargetFrameRate = Math.Max(0, value);
            foreach (var queue in _loopPhaseQueues ?? []) queue.TargetFrameRate = _defaultTargetFrameRate;
            if (_endOfFrameTimingQueue != null) _endOfFrameTimingQueue.TargetFrameRate = _defaultTargetFrameRate;
        }
    }

    public static OperationQueue DefaultOperationQueue => _endOfFrameTimingQueue ??= new(new EndOfFrameTiming());

    public IOperationQueueFrameTiming Timing { get; }

    public float TargetFrameRate
    {
        get => 1 / _targetDeltaTime;
        set => _targetDeltaTime = 1 / value;
    }

    public int QueueCount => _operations.Count;

    /// <summary>Completes when the caller may do its work, at the end of this or a later frame.</summary>
    public static Task EnqueueAsync(OperationCost cost) => DefaultOperationQueue.EnqueueOperationAsync(cost);

    /// <summary>Completes when the caller may do its work, at that point of a frame.</summary>
    public static Task EnqueueAsync(FramePoint timing, OperationCost cost)
    {
        _loopPhaseQueues ??= [.. Enum.GetValues<FramePoint>().Select(point => new OperationQueue(new LoopPhaseFrameTiming(point)))];
        return _loopPhaseQueues[(int)timing].EnqueueOperationAsync(cost);
    }

    public static Task EnqueueForEndOfFrameAsync(OperationCost cost) => EnqueueAsync(cost);

    public Task EnqueueOperationAsync(OperationCost cost)
    {
        var source = new TaskCompletionSource();
        _operations.Enqueue(new(cost, source));
        if (!_isDispatching) DispatchOperations().Forget();
        return source.Task;
    }

    internal static void Reset() =>
        (_loopPhaseQueues, _endOfFrameTimingQueue, _defaultTargetFrameRate) = (null, null, -1);

    private async Task DispatchOperations()
    {
        _isDispatching = true;
        while (_operations.Count > 0)
        {
            try
            {
                await Timing.Yield();
            }
            catch (Exception exception)
            {
                // Those who wait are served all the same, a frame later.
                Log.Exception(exception);
                await Waits.NextFrame();
            }
            DispatchFrame();
        }
        _isDispatching = false;
    }

    private void DispatchFrame()
    {
        while (_operations.TryPeek(out var head) && OperationQueueRuntime.CanFrameDispatchOperation(_targetDeltaTime, head.Cost))
        {
            var start = OperationQueueRuntime.Now();
            // This runs the caller's code right here, up to its next wait.
            head.Source.SetResult();
            OperationQueueRuntime.DispatchedOperation((float)(OperationQueueRuntime.Now() - start), head.Cost);
            _operations.Dequeue();
        }
    }
}
