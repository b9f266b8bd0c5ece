using Moxaris.Api.Web;

namespace Moxaris.Utils;

public static class ConnectionChecker
{
    private const string Address = "http://check.moxaris.test/";
    private static readonly TimeSpan patience = TimeSpan.FromSeconds(8);

    /// <summary>Whether the network answers.</summary>
    public static Task<bool> CheckForInternetConnection() => Task.Run(async () =>
    {
        try
        {
            using var limit = new CancellationTokenSource(patience);
            using var stream = await Http.Client.GetStreamAsync(Address, limit.Token);
            return true;
        }
        catch (Exception)
        {
            return false;
        }
    });
}
