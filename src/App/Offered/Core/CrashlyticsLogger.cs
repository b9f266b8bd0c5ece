using System.Collections;
using Moxaris.Engine.Recorders;

namespace Moxaris.Core;

/// <summary>Sends reports to another crash-reporting service, which keeps lines of text. It has to be added first.</summary>
public sealed class CrashlyticsLogger : ICrashLogger
{
    private static readonly Recorder crashlytics = new("crashlytics");

    public void LogHandledException(Exception exception) => crashlytics.Record(
        "exception", new
        {
            type = exception.GetType().FullName,
            message = exception.Message,
            data = new Hashtable(exception.Data),
            details = exception.ToString(),
        });

    /// <summary>The data goes with the exception, which may not have any of it yet.</summary>
    public void LogHandledException(Exception exception, Dictionary<string, object?> extraData)
    {
        foreach (var (key, value) in extraData) exception.Data.Add(key, value);
        LogHandledException(exception);
    }

    public void LeaveBreadcrumb(string breadcrumb) => Log(breadcrumb, LogSeverity.Log);

    public void SetUserId(string id) => crashlytics.Record("user", new { id });

    public void Log(string message, LogSeverity logSeverity) =>
        crashlytics.Record("log", new { message = ReportingHelpers.FormatMessage(message, logSeverity) });

    public void SetCustomData(string key, string value) => crashlytics.Record("key", new { key, value });
}
