/*
 * Logs the course of a dispatch as OperationQueue and OperationQueueRuntime report it. For each
 * dispatch, DebugTimingDispatchStart comes first, then DebugDispatchingOperation before and
 * DebugDispatchedOperation after each operation. The counter they share starts anew with each
 * dispatch, while DebugFrameEnded is given the count of all queues in the frame.
 */
namespace Moxaris.Utils;

/// <summary>Writes into the log what the queues do, for whoever looks for the reason of a long frame.</summary>
public static class OperationQueueDebugger
{
    private static uint operationsInFrame;

    static OperationQueueDebugger() => ProcessStatics.OnReset(() => Enabled = DebugEnqueueing = false);

    public static bool Enabled { get; set; }

    /// <summary>Also tells of each operation when it is asked for.</summary>
    public static bool DebugEnqueueing { get; set; }

    public static void DebugEnqueuedOperation(uint operationId, string timingName)
    {
        if (Enabled && DebugEnqueueing) Log.Info($"[OperationQueue] {operationId} waits for {timingName}");
    }

    public static void DebugTimingDispatchStart(string timingName, float targetFrameTime)
    {
        // Reset and counted even while logging is off, so the numbers are right if it is switched
        // on during a dispatch.
        operationsInFrame = 0;
        if (Enabled) Log.Info($"[OperationQueue] {timingName} begins, for frames of {Milliseconds(targetFrameTime)}");
    }

    public static void DebugDispatchingOperation() => operationsInFrame++;

    public static void DebugDispatchedOperation(uint operationId, float operationTime, float targetFrameTime)
    {
        if (!Enabled) return;
        var verdict = operationTime > targetFrameTime ? ", longer than a frame" : "";
        Log.Info($"[OperationQueue] {operationId} took {Milliseconds(operationTime)} as number {operationsInFrame}{verdict}");
    }

    public static void DebugFrameEnded(int dispatchCount, float frameTime)
    {
        // Frames without queued work are left out, or they would flood the log.
        if (Enabled && dispatchCount > 0) Log.Info($"[OperationQueue] {dispatchCount} in a frame of {Milliseconds(frameTime)}");
    }

    /// <summary>
    /// 0.0125 seconds become "12.5 ms", with a point in every culture.
    /// </summary>
    private static string Milliseconds(float seconds) => FormattableString.Invariant($"{seconds * 1000:0.0} ms");
}
