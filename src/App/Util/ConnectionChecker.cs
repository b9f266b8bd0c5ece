using Moxaris.Api.Web;
using Moxaris.Apps;

namespace Moxaris.Utils;

public static class ConnectionChecker
{
    private static readonly TimeSpan patience = TimeSpan.FromSeconds(8);

    /// <summary>Whether the network answers.</summary>
    public static Task<bool> CheckForInternetConnection() => Task.Run(async () =>
    {
        try
        {
            using var limit = new CancellationTokenSource(patience);
            using var stream = await Http.Client.GetStreamAsync(AppSettings.ConnectionCheck, limit.Token);
            return true;
        }
        catch (Exception)
        {
            return false;
        }
    });
}
