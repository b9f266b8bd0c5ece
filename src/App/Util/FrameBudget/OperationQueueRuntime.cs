namespace Moxaris.Utils;

/// <summary>
/// Measures the frames and the queued work in them, for all queues together, and tells whether more fits into this one.
/// </summary>
public static class OperationQueueRuntime
{
    private const float freeTimeOffset = 0.0005f;
    private const int averageOperationTimeSampleCount = 100;
    private const int averageOperationTimeSubSampleCount = 5;

    private static readonly AverageValue[] averageOperationTimes = new AverageValue[Enum.GetValues<OperationCost>().Length];
    private static double frameStartTime;
    private static float previousFrameDeltaTime, frameUsedTime;
    private static int frameDispatchedOperations;
    private static bool initialized;

    static OperationQueueRuntime() => ProcessStatics.OnReset(() =>
    {
        Now = RealTime;
        if (initialized) Forget();
    });

    public static uint CurrentFrame { get; private set; }

    /// <summary>Seconds that queued work took in this frame.</summary>
    public static float FrameUsedTime => frameUsedTime;

    /// <summary>Real time in seconds.</summary>
    internal static Func<double> Now { get; set; } = RealTime;

    public static void Initialize()
    {
        if (initialized) return;
        initialized = true;
        FrameLoop.Add(FrameStep.Start, OnFrameStarted, int.MinValue);
        // Queued work runs until the frame is drawn.
        FrameLoop.Add(FrameStep.Present, OnFrameEnded, int.MinValue);
        Forget();
    }

    /// <summary>
    /// The first operation of a frame always may run. Another one may while the time that the frame has left, after
    /// what the last frame needed without queued work, is longer than such an operation usually takes.
    /// </summary>
    public static bool CanFrameDispatchOperation(float targetDeltaTime, OperationCost cost) =>
        frameDispatchedOperations == 0 ||
        frameUsedTime < GetAvailableFrameTime(targetDeltaTime) - GetEstimatedOperationTime(cost);

    public static float GetAvailableFrameTime(float targetDeltaTime) =>
        targetDeltaTime - previousFrameDeltaTime - freeTimeOffset;

    public static void DispatchedOperation(float time, OperationCost cost)
    {
        frameUsedTime += time;
        frameDispatchedOperations++;
        if (cost != OperationCost.Unknown) averageOperationTimes[(int)cost].AddValue(time);
    }

    public static float GetEstimatedOperationTime(OperationCost cost) =>
        cost == OperationCost.Unknown ? 0 : averageOperationTimes[(int)cost].Value;

    public static uint GetOperationCostSamples(OperationCost cost) =>
        cost == OperationCost.Unknown ? 0 : averageOperationTimes[(int)cost].AddedSamples;

    private static void Forget()
    {
        foreach (var cost in Enum.GetValues<OperationCost>())
            averageOperationTimes[(int)cost] = new(averageOperationTimeSampleCount, averageOperationTimeSubSampleCount);
        (frameStartTime, previousFrameDeltaTime, frameUsedTime, frameDispatchedOperations) = (Now(), 0, 0, 0);
    }

    private static double RealTime() => Clock.Elapsed.TotalSeconds;

    private static void OnFrameStarted()
    {
        CurrentFrame++;
        (frameStartTime, frameUsedTime, frameDispatchedOperations) = (Now(), 0, 0);
    }

    private static void OnFrameEnded()
    {
        var frameTime = (float)(Now() - frameStartTime);
        previousFrameDeltaTime = frameTime - frameUsedTime;
        OperationQueueDebugger.DebugFrameEnded(frameDispatchedOperations, frameTime);
    }
}
