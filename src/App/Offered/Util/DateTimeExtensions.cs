/*
 * Converts between DateTime and Unix time in seconds or milliseconds. Dates are turned into UTC on
 * the way out and come back as local time, so a UTC date returns as the same moment with another
 * clock reading.
 */
namespace Moxaris.Utils;

public static class DateTimeExtensions
{
    /// <summary>Dates that aren't marked as UTC count as local time.</summary>
    public static long ToUnixTime(this DateTime dateTime) => new DateTimeOffset(dateTime.ToUniversalTime()).ToUnixTimeSeconds();

    /// <inheritdoc cref="ToUnixTime"/>
    public static long ToUnixTimeMilliSeconds(this DateTime dateTime) =>
        new DateTimeOffset(dateTime.ToUniversalTime()).ToUnixTimeMilliseconds();

    /// <summary>
    /// Fractions of a second are already lost in ToUnixTime, so a round trip can come back slightly
    /// earlier.
    /// </summary>
    public static DateTime ToDateTimeFromUnixTime(this long unixTime) =>
        DateTimeOffset.FromUnixTimeSeconds(unixTime).LocalDateTime;

    public static DateTime ToDateTimeFromUnixMilliseconds(this long unixTimeMilliseconds) =>
        DateTimeOffset.FromUnixTimeMilliseconds(unixTimeMilliseconds).LocalDateTime;
}
