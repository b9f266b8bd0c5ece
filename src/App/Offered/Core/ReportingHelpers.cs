/*
 * Puts the severity before a message as a tag, so that "slow" at Warning reads "[Warning] slow".
 */
namespace Moxaris.Core;

/// <summary>How reports read where only texts are kept.</summary>
public static class ReportingHelpers
{
    /// <summary>
    /// A severity without an arm here throws, so a new one needs its tag added.
    /// </summary>
    public static string FormatMessage(string message, LogSeverity severity) => severity switch
    {
        LogSeverity.Log => "[Breadcrumb] ",
        LogSeverity.Warning => "[Warning] ",
        LogSeverity.Error => "[Error] ",
        LogSeverity.Exception => "[Exception] ",
        _ => throw new ArgumentOutOfRangeException(nameof(severity), severity, null),
    } + message;
}
