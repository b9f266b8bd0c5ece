/*
 * Logs up to two events for one share: the first unless the result is NotShared, the second,
 * whatever the result, when a target is named.
 */
namespace Moxaris.Screens;

/// <summary>Tells what people did with what they shared.</summary>
public sealed class ShareMoxariAnalyticsLogger
{
    public void LogShareAnalyticEventsResults(ShareResult result, string shareTarget, string completeShareEvent, string targetAppShareEvent)
    {
        if (result != ShareResult.NotShared) AnalyticsReporter.LogEvent(completeShareEvent);
        if (shareTarget == "") return;
        AnalyticsReporter.LogEvent(targetAppShareEvent, ("targetApp", shareTarget));
    }
}
