namespace Moxaris.Engine;

public enum LogSeverity { Info, Warning, Error, Exception }

/// <summary>Every message of engine and app passes here. The app decides where it ends.</summary>
public static class Log
{
    /// <summary>Receives each message; by default the standard error stream.</summary>
    public static Action<LogSeverity, string> Handler { get; set; } = WriteToConsole;

    public static event Action<LogSeverity, string>? Written;

    public static void Info(string message) => Write(LogSeverity.Info, message);

    public static void Warning(string message) => Write(LogSeverity.Warning, message);

    public static void Error(string message) => Write(LogSeverity.Error, message);

    public static void Exception(Exception exception) => Write(LogSeverity.Exception, exception.ToString());

    public static void WriteToConsole(LogSeverity severity, string message) =>
        Console.Error.WriteLine(severity == LogSeverity.Info ? message : $"{severity}: {message}");

    private static void Write(LogSeverity severity, string message)
    {
        Handler(severity, message);
        Written?.Invoke(severity, message);
    }
}
