using Moxaris.Api.Web;
using Moxaris.Apps;

namespace Moxaris.Utils;

public static class ConnectionChecker
{
    private const float Pause = 2, Delay = 0.8f;

    /// <summary>A small question is soon answered, or asked again.</summary>
    private static readonly TimeSpan patience = TimeSpan.FromSeconds(6);

    private static float askedAt = float.NegativeInfinity, answeredAt = float.NegativeInfinity;

    static ConnectionChecker() => ProcessStatics.OnReset(() => askedAt = answeredAt = float.NegativeInfinity);

    private static bool HasAnswered => Clock.RealTime < answeredAt + Pause;

    private static bool CanAsk => Clock.RealTime >= askedAt + Pause;

    /// <summary>Whether work that the app can do without ends before it holds anybody up. It goes on in any case.</summary>
    public static Task<bool> EndsSoon(this Task work) => work.EndsWithin(Delay);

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

    /// <summary>Ends once the network answers. However many wait for it, one small request every other second asks for all of them.</summary>
    public static async Task UntilAnswered(CancellationToken left)
    {
        while (!HasAnswered)
        {
            if (CanAsk) Ask().Forget();
            await Waits.Until(() => HasAnswered || CanAsk, left);
        }
    }

    private static async Task Ask()
    {
        askedAt = Clock.RealTime;
        if (await CheckForInternetConnection()) answeredAt = Clock.RealTime;
    }
}
