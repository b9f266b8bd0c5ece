using Moxaris.Apps;
using Moxaris.Engine.Recorders;
using Moxaris.Service.DeepLink;
using Newtonsoft.Json.Linq;

namespace Moxaris.Notifications;

/// <summary>The customer-messaging service, as far as it is only told things.</summary>
internal static class Braze
{
    public static Recorder Recorder { get; } = new("braze");
}

public interface IPushNotificationReceiver
{
    /// <param name="message">The service's JSON text.</param>
    void PushNotificationReceivedCallback(string message);

    void PushNotificationOpenedCallback(string message);
}

/// <summary>Follows the links of pushes that are opened.</summary>
public sealed class BrazePushNotificationReceiverService : IPushNotificationReceiver
{
    private const string LinkKey = "ab_uri";

    public void PushNotificationReceivedCallback(string message) => Log.Info("Push Notification received: " + JObject.Parse(message)["title"]);

    public void PushNotificationOpenedCallback(string message) =>
        LinkIntake.Take((string?)JObject.Parse(message)[LinkKey], DeepLinkAnalyticEvents.DeepLinkOpened);
}

/// <summary>Follows the links through which people came to the app.</summary>
public sealed class AppsflyerCustomProcessor
{
    private const string DeeplinkKey = "link";

    public void onAppOpenAttribution(string attributionData)
    {
        try
        {
            if (JObject.Parse(attributionData)[DeeplinkKey] is { } link) LinkIntake.Take((string?)link, DeepLinkAnalyticEvents.DeepLinkStacked);
        }
        catch (Exception exception)
        {
            CrashReporter.LogHandledException(exception);
        }
    }
}

internal static class LinkIntake
{
    /// <summary>A link that comes before somebody can follow it waits for the preload.</summary>
    public static void Take(string? link, string analyticsEvent)
    {
        LinkVisits.Add(link);
        // Nonsense, or made for another version of the app. Some pushes have none.
        if (!LinkVisits.AreWaiting && !string.IsNullOrEmpty(link)) LinkVisits.SayNowhere();
        if (!LinkVisits.AreWaiting || !MoxarisAppManager.AppFinishInitialization || !LinkVisits.CanFollow) return;
        AnalyticsReporter.LogEvent(analyticsEvent, ("deeplink", link ?? ""));
        LinkVisits.Follow().Forget();
    }
}
