using Moxaris.Api.Web;
using Moxaris.Apps;

namespace Moxaris.Utils;

public static class ConnectionChecker
{
    private const float Pause = 2;

    /// <summary>Shorter than the waits after which others give up sooner.</summary>
    private static readonly TimeSpan patience = TimeSpan.FromSeconds(6);

    private static Task<bool>? latest;
    private static float askedAt;

    static ConnectionChecker() => ProcessStatics.OnReset(() => latest = null);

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

    /// <summary>Ends once the network answers. However many wait for it, one small request at a time asks for all of them.</summary>
    public static async Task UntilAnswered(CancellationToken left)
    {
        while (!await AskForAll()) await Waits.Until(() => Clock.RealTime >= askedAt + Pause, left);
        left.ThrowIfCancellationRequested();
    }

    private static Task<bool> AskForAll()
    {
        if (latest is { IsCompleted: false } || (latest != null && Clock.RealTime < askedAt + Pause)) return latest;
        askedAt = Clock.RealTime;
        return latest = CheckForInternetConnection();
    }
}
