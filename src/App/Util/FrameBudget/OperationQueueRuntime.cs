using Moxaris.Engine.Loop;

namespace Moxaris.Utils;

/// <summary>
/// Measures the frames and the queued work in them, for all queues together, and tells whether more fits into this one.
/// </summary>
public static class OperationQueueRuntime
{
    private const float _freeTimeOffset = 0.0005f;
    private const int _averageOperationTimeSampleCount = 100;
    private const int _averageOperationTimeSubSampleCount = 5;

    private static readonly AverageValue[] _averageOperationTimes = new AverageValue[Enum.GetValues<OperationCost>().Length];
    private static double _frameStartTime;
    private static float _previousFrameDeltaTime, _frameUsedTime;
    private static int _frameDispatchedOperations;
    private static bool _initialized;

    public static uint CurrentFrame { get; private set; }

    /// <summary>Seconds that queued work took in this frame.</summary>
    public static float FrameUsedTime => _frameUsedTime;

    /// <summary>Real time in seconds.</summary>
    internal static Func<double> Now { get; set; } = RealTime;

    public static void Initialize()
    {
        if (_initialized) return;
        _initialized = true;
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
        _frameDispatchedOperations == 0 ||
        _frameUsedTime < GetAvailableFrameTime(targetDeltaTime) - GetEstimatedOperationTime(cost);

    public static float GetAvailableFrameTime(float targetDeltaTime) =>
        targetDeltaTime - _previousFrameDeltaTime - _freeTimeOffset;

    public static void DispatchedOperation(float time, OperationCost cost)
    {
        _frameUsedTime += time;
        _frameDispatchedOperations++;
        if (cost != OperationCost.Unknown) _averageOperationTimes[(int)cost].AddValue(time);
    }

    public static float GetEstimatedOperationTime(OperationCost cost) =>
        cost == OperationCost.Unknown ? 0 : _averageOperationTimes[(int)cost].Value;

    public static uint GetOperationCostSamples(OperationCost cost) =>
        cost == OperationCost.Unknown ? 0 : _averageOperationTimes[(int)cost].AddedSamples;

    internal static void Reset()
    {
        Now = RealTime;
        if (_initialized) Forget();
    }

    private static void Forget()
    {
        foreach (var cost in Enum.GetValues<OperationCost>())
            _averageOperationTimes[(int)cost] = new(_averageOperationTimeSampleCount, _averageOperationTimeSubSampleCount);
        (_frameStartTime, _previousFrameDeltaTime, _frameUsedTime, _frameDispatchedOperations) = (Now(), 0, 0, 0);
    }

    private static double RealTime() => Clock.Elapsed.TotalSeconds;

    private static void OnFrameStarted()
    {
        CurrentFrame++;
        (_frameStartTime, _frameUsedTime, _frameDispatchedOperations) = (Now(), 0, 0);
    }

    private static void OnFrameEnded() => _previousFrameDeltaTime = (float)(Now() - _frameStartTime) - _frameUsedTime;
}
