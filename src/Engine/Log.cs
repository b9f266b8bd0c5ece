namespace Moxaris.Engine;

public enum LogLevel { Info, Warning, Error, Exception }

/// <summary>Every message of engine and app passes here. The app decides where it ends.</summary>
public static class Log
{
    /// <summary>Receives each message; by default the standard error stream.</summary>
    public static Action<LogLevel, string> Handler { get; set; } = WriteToConsole;

    /// <summary>Takes each exception that the engine caught because nobody else did. Without it, they become messages.</summary>
    public static Action<Exception>? ExceptionHandler { get; set; }

    /// <summary>Takes warnings and errors in place of the log, and may write them there itself.</summary>
    public static Action<LogLevel, string>? ProblemHandler { get; set; }

    public static event Action<LogLevel, string>? Written;

    public static void Info(string message) => Write(LogLevel.Info, message);

    public static void Warning(string message) => Report(LogLevel.Warning, message);

    public static void Error(string message) => Report(LogLevel.Error, message);

    public static void Exception(Exception exception)
    {
        if (ExceptionHandler != null) ExceptionHandler(exception);
        else Write(LogLevel.Exception, exception.ToString());
    }

    public static void WriteToConsole(LogLevel severity, string message) =>
        Console.Error.WriteLine(severity == LogLevel.Info ? message : $"{severity}: {message}");

    public static void Write(LogLevel severity, string message)
    {
        Handler(severity, message);
        Written?.Invoke(severity, message);
    }

    private static void Report(LogLevel severity, string message)
    {
        if (ProblemHandler != null) ProblemHandler(severity, message);
        else Write(severity, message);
    }
}
