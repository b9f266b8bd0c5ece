using System.Globalization;

namespace Moxaris.Utils;

/// <summary>Times and counts as people read them.</summary>
public static class FormattingUtils
{
    /// <summary>The moment of that many seconds since 1970; now, without a value.</summary>
    public static DateTimeOffset ConvertDecimalEpochToDate(decimal? value) =>
        value is { } seconds ? DateTimeOffset.FromUnixTimeSeconds((long)seconds) : DateTimeOffset.Now;

    /// <summary>Seconds since 1970 of a date in UTC.</summary>
    public static decimal? ConvertDateToDecimalEpoch(DateTime dateTime) =>
        (dateTime.Ticks - DateTime.UnixEpoch.Ticks) / TimeSpan.TicksPerSecond;

    /// <summary>How long before the first moment the second one was, both in seconds since 1970.</summary>
    public static string FormatTime(decimal? timeStamp, decimal? dataTime)
    {
        var span = ConvertDecimalEpochToDate(timeStamp) - ConvertDecimalEpochToDate(dataTime);
        // This machine's clock may be behind.
        if (span < TimeSpan.Zero) span = TimeSpan.Zero;
        return span switch
        {
            { Days: >= 731 } => $"about {span.Days / 365} years ago",
            { Days: >= 365 } => "about a year ago",
            { Days: >= 60 } => $"about {span.Days / 30} months ago",
            { Days: >= 30 } => "about a month ago",
            { Days: >= 2 } => $"about {span.Days} days ago",
            { Days: >= 1 } => "yesterday",
            { Hours: >= 2 } => $"about {span.Hours} hours ago",
            { Hours: >= 1 } => "about an hour ago",
            { Minutes: >= 2 } => $"about {span.Minutes} minutes ago",
            { Minutes: >= 1 } => "about a minute ago",
            _ => string.Create(CultureInfo.InvariantCulture, $"{span.Seconds} seconds ago"),
        };
    }

    /// <summary>1500 as 1.5K.</summary>
    public static string GetFormattedString(decimal num) => num.ToString(
        Math.Abs(num) switch
        {
            >= 1_000_000_000 => "0,,,B",
            >= 1_000_000 => "0,,M",
            >= 1_000 => "0,.#K",
            _ => null,
        }, CultureInfo.InvariantCulture);
}
