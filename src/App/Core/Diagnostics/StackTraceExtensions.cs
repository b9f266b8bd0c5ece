/*
 * Formats a stack trace as text, one linked line per frame, and leaves out the frames its caller
 * doesn't want.
 */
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
            // Compared with the bare file name and its extension, so an entry with folders doesn't
            // match.
            if (ignoredFileNames?.Contains(file) == true) continue;
            var line = frame.GetFileLineNumber();
            text.AppendLine($"<a href=\"{path}\" line=\"{line}\">{file}:{line}</a> in {frame.GetMethod()?.Name}()");
        }
        return text.ToString();
    }
}
