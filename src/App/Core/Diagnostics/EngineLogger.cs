namespace Moxaris.Core;

/// <summary>
/// Writes exceptions into the engine's log, and keeps that log off the console. To read it, name a file in the
/// environment variable MOXARIS_LOG. Each line begins with the time.
/// </summary>
public sealed class EngineLogger : ICrashLogger
{
    private static readonly Lock fileGate = new();

    public EngineLogger()
    {
        var file = Environment.GetEnvironmentVariable("MOXARIS_LOG");
        Engine.Log.Handler = string.IsNullOrEmpty(file) ? Discard : (severity, message) => Append(file, $"{DateTime.Now:HH:mm:ss.fff} {severity}: {message}");
    }

    public void LogHandledException(Exception exception) => Engine.Log.Write(Engine.LogLevel.Exception, exception.ToString());

    public void LeaveBreadcrumb(string breadcrumb) { }

    public void SetUserId(string id) { }

    public void Log(string message, LogSeverity logSeverity)
    {
        // Its Warning and Error would only report them again.
        Engine.Log.Write(logSeverity switch
        {
            LogSeverity.Log => Engine.LogLevel.Info,
            LogSeverity.Warning => Engine.LogLevel.Warning,
            _ => Engine.LogLevel.Error,
        }, message);
    }

    private static void Discard(Engine.LogLevel severity, string message) { }

    private static void Append(string file, string line)
    {
        lock (fileGate) File.AppendAllText(file, line + Environment.NewLine);
    }
}
