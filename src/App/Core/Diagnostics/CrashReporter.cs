using Moxaris.Services.Client;

namespace Moxaris.Core;

public enum LogSeverity { Log, Warning, Error, Exception }

/// <summary>One place that the app's reports go to.</summary>
public interface ICrashLogger
{
    void LogHandledException(Exception exception);

    void LeaveBreadcrumb(string breadcrumb);

    void SetUserId(string id);

    void Log(string message, LogSeverity logSeverity);
}

/// <summary>
/// Where all app code reports problems. Each call reaches every logger; one that fails neither stops the others nor
/// troubles the caller, who is often in the middle of handling an error.
/// </summary>
public static class CrashReporter
{
    private static readonly List<ICrashLogger> CurrentLoggers = [];

    static CrashReporter()
    {
        // The clients don't know the app, so they are told where their reports go.
        ApiLog.Info = Engine.Log.Info;
        ApiLog.Breadcrumb = message => Log(message, LogSeverity.Log);
        ApiLog.Warning = LogWarning;
        ApiLog.Error = LogError;
        ApiLog.Failure = LogHandledException;
        ProcessStatics.OnReset(() =>
        {
            CurrentLoggers.Clear();
            (Engine.Log.ExceptionHandler, Engine.Log.ProblemHandler) = (null, null);
        });
    }

    /// <summary>Comes before everything else that the app does.</summary>
    public static void Initialize()
    {
        AddLogger(new EngineLogger());
        AddLogger(new SentryLogger());
        // Failures in hooks, frame steps and tasks that nobody awaits.
        Engine.Log.ExceptionHandler = LogHandledException;
        // What the engine and the characters, which don't know the app, warn of.
        Engine.Log.ProblemHandler = (level, message) => Log(message, level == Engine.LogLevel.Warning ? LogSeverity.Warning : LogSeverity.Error);
    }

    /// <summary>Takes one logger of each type; a second one is refused.</summary>
    public static void AddLogger(ICrashLogger logger)
    {
        if (CurrentLoggers.TrueForAll(current => current.GetType() != logger.GetType())) CurrentLoggers.Add(logger);
    }

    /// <summary>Runs the action. A failure is reported and goes no further.</summary>
    public static void Guard(Action? action)
    {
        try
        {
            action?.Invoke();
        }
        catch (Exception exception)
        {
            LogHandledException(exception);
        }
    }

    /// <summary>Runs the action. A failure is reported, and the answer is false.</summary>
    public static async Task<bool> GuardAsync(Func<Task> action)
    {
        try
        {
            await action();
            return true;
        }
        catch (Exception exception)
        {
            LogHandledException(exception);
            return false;
        }
    }

    public static void LogHandledException(Exception exception) =>
        ForEach(logger => logger.LogHandledException(exception));

    public static void LeaveBreadcrumb(object? breadcrumb) =>
        ForEach(logger => logger.LeaveBreadcrumb(TextOf(breadcrumb)));

    public static void Log(object? message, LogSeverity logSeverity) =>
        ForEach(logger => logger.Log(TextOf(message), logSeverity));

    public static void LogWarning(object? message) => Log(message, LogSeverity.Warning);

    public static void LogError(object? message) => Log(message, LogSeverity.Error);

    public static void SetUserId(string id) => ForEach(logger => logger.SetUserId(id));

    private static string TextOf(object? value) => value?.ToString() ?? "";

    private static void ForEach(Action<ICrashLogger> call)
    {
        foreach (var logger in CurrentLoggers.ToArray())
        {
            try
            {
                call(logger);
            }
            catch (Exception exception)
            {
                Engine.Log.Write(Engine.LogLevel.Exception, exception.ToString());
            }
        }
    }
}
