/*
 * Turns exceptions, breadcrumbs, the user's id, tags and messages into entries of one static
 * recorder, each kind under its own entry name. Constructing a logger records the init entry,
 * which names the release and the environment.
 */
using Moxaris.Engine.Recorders;

namespace Moxaris.Core;

/// <summary>Sends reports to the crash-reporting service.</summary>
public sealed class SentryLogger : ICrashLogger
{
    private static readonly Recorder sentry = new("sentry");

    public SentryLogger() => sentry.Record("init", new
    {
        release = $"{BuildMetaData.BundleId}@{BuildMetaData.Version}-{BuildMetaData.PlatformVersionCode}",
        environment = "production",
    });

    /// <summary>
    /// ToString repeats type and message but adds the stack trace and inner exceptions, hence the
    /// separate details.
    /// </summary>
    public void LogHandledException(Exception exception) =>
        sentry.Record("exception", new { type = exception.GetType().FullName, message = exception.Message, details = exception.ToString() });

    /// <summary>The data stands beside the exception's message.</summary>
    public void LogHandledException(Exception exception, Dictionary<string, object?> extraData) => sentry.Record(
        "exception", new { type = exception.GetType().FullName, message = exception.Message, context = extraData, details = exception.ToString() });

    public void LeaveBreadcrumb(string breadcrumb) => sentry.Record("breadcrumb", new { message = breadcrumb, level = "info" });

    public void SetUserId(string id) => sentry.Record("user", new { id });

    /// <summary>Goes with all later reports.</summary>
    public void SetCustomData(string key, string value) => sentry.Record("tag", new { key, value });

    /// <summary>
    /// Error arrives as "warning", just like Warning, and Log as "debug"; the severity itself isn't
    /// sent.
    /// </summary>
    public void Log(string message, LogSeverity logSeverity) => sentry.Record("message", new
    {
        message,
        level = logSeverity switch
        {
            // Only what ends a feature counts as an incident there.
            LogSeverity.Warning or LogSeverity.Error => "warning",
            LogSeverity.Exception => "fatal",
            _ => "debug",
        },
    });
}
