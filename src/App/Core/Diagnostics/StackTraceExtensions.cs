using System.Diagnostics;
using System.Text;

namespace Moxaris.Core;

public static class StackTraceExtensions
{
    /// <summary>A line for each frame, with a link to its place in the source.</summary>
    public static string GetCleanStackTraceWithFileLinks(
        this StackTrace stackTrace, bool ignoreFramesWithoutFileInfo, IReadOnlyCollection<string>? ignoredFileNames = null)
    {
        var text = new StringBuilder();
        foreach (var frame in stackTrace.GetFrames())
        {
            var path = frame.GetFileName();
            if (ignoreFramesWithoutFileInfo && string.IsNullOrEmpty(path)) continue;
            var file = Path.GetFileName(path);
            if (ignoredFileNames?.Contains(file) == true) continue;
            var line = frame.GetFileLineNumber();
            text.AppendLine($"<a href=\"{path}\" line=\"{line}\">{file}:{line}</a> in {frame.GetMethod()?.Name}()");
        }
        return text.ToString();
    }
}

/// <summary>How reports read where only texts are kept.</summary>
public static class ReportingHelpers
{
    public static string FormatMessage(string message, LogSeverity severity) => severity switch
    {
        LogSeverity.Log => "[Breadcrumb] ",
        LogSeverity.Warning => "[Warning] ",
        LogSeverity.Error => "[Error] ",
        LogSeverity.Exception => "[Exception] ",
        _ => throw new ArgumentOutOfRangeException(nameof(severity), severity, null),
    } + message;
}
