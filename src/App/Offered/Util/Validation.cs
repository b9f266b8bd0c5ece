/*
 * Checks that a value is there and, if not, returns false and logs the given message or exception.
 * Without either, the result is still false but nothing is logged.
 */
namespace Moxaris.Utils;

/// <summary>Presence checks that report what is missing instead of failing.</summary>
public static class Validation
{
    public static bool IsValid(object? value, string? message) => value != null || Report(message);

    public static bool IsValid(object? value, Exception? exception) => value != null || Report(exception);

    /// <summary>
    /// Chosen for arguments typed as string, so empty text counts as missing; typed as object, it
    /// would pass.
    /// </summary>
    public static bool IsValid(string? text, string? message) => !string.IsNullOrEmpty(text) || Report(message);

    public static bool IsValid(string? text, Exception? exception) => !string.IsNullOrEmpty(text) || Report(exception);

    public static void ReportError(string? message) => Report(message);

    public static void ReportError(Exception? exception) => Report(exception);

    private static bool Report(string? message) => Report(string.IsNullOrEmpty(message) ? null : new Exception(message));

    private static bool Report(Exception? exception)
    {
        if (exception != null) CrashReporter.LogHandledException(exception);
        return false;
    }
}
