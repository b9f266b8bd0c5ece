using System.Diagnostics;
using System.Runtime.ExceptionServices;

namespace Moxaris.Utils;

/// <summary>
/// A request may be carried out though its answer gets lost. Then the server is asked what it holds, as long as people wait for
/// an answer anyway.
/// </summary>
internal static class LostAnswers
{
    private static readonly TimeSpan patience = TimeSpan.FromSeconds(8);

    /// <returns>Whether it is as wanted now.</returns>
    /// <param name="change">False, or an exception, when it was refused or nobody knows.</param>
    /// <param name="isDone">Whether the server has it so.</param>
    public static async Task<bool> Change(Func<Task<bool>> change, Func<Task<bool>> isDone)
    {
        var begun = Stopwatch.GetTimestamp();
        ExceptionDispatchInfo? failure = null;
        try
        {
            if (await change()) return true;
        }
        catch (Exception exception)
        {
            failure = ExceptionDispatchInfo.Capture(exception);
        }
        var left = patience - Stopwatch.GetElapsedTime(begun);
        if (left > TimeSpan.Zero && await Answered(isDone, left)) return true;
        failure?.Throw();
        return false;
    }

    /// <summary>For what may be done twice: the second time tells whether it is so.</summary>
    /// <inheritdoc cref="Change(Func{Task{bool}}, Func{Task{bool}})"/>
    public static Task<bool> Change(Func<Task<bool>> change) => Change(change, change);

    private static async Task<bool> Answered(Func<Task<bool>> question, TimeSpan limit)
    {
        var answer = Reported.OrDefault(question);
        return await Task.WhenAny(answer, Task.Delay(limit)) == answer && await answer;
    }
}
