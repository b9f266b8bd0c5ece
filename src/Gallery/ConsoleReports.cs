using Moxaris.Core;

namespace Moxaris.Gallery;

/// <summary>Tells on the console what goes wrong in a scene.</summary>
internal sealed class ConsoleReports : ICrashLogger
{
    public void LogHandledException(Exception exception) => Console.Error.WriteLine(exception);

    public void LeaveBreadcrumb(string breadcrumb) { }

    public void SetUserId(string id) { }

    public void Log(string message, LogSeverity logSeverity)
    {
        if (logSeverity != LogSeverity.Log) Console.Error.WriteLine($"{logSeverity}: {message}");
    }
}
