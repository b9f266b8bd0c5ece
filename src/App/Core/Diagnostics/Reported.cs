namespace Moxaris.Core;

/// <summary>For those who go on without an answer.</summary>
internal static class Reported
{
    /// <summary>Reports a failure and gives the neutral answer, null or false.</summary>
    public static async Task<T?> OrDefault<T>(Func<Task<T?>> request)
    {
        try
        {
            return await request();
        }
        catch (Exception exception)
        {
            CrashReporter.LogHandledException(exception);
            return default;
        }
    }
}
