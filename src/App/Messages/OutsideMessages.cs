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

    public void PushNotificationReceivedCallback(string message)
    {
        Log.Info("PushNotificationReceivedCallback message: " + message);
        Log.Info("Push Notification received: " + JObject.Parse(message)["text"]);
    }

    public void PushNotificationOpenedCallback(string message)
    {
        Log.Info("PushNotificationOpenedCallback message: " + message);
        var push = JObject.Parse(message);
        LinkIntake.Take((string?)push[LinkKey], DeepLinkAnalyticEvents.DeepLinkOpened);
        Log.Info("Push Notification opened: " + push["text"]);
    }
}

public interface IInAppNotificationReceiver
{
    /// <param name="message">The service's JSON text.</param>
    void InAppMessageReceivedCallback(string message);
}

/// <summary>Keeps messages for the next visits of the home.</summary>
public sealed class BrazeInAppNotificationReceiverService : IInAppNotificationReceiver
{
    public void InAppMessageReceivedCallback(string message) => Receive(message).Forget();

    private static async Task Receive(string message)
    {
        // One may come before the services.
        await Waits.Until(() => ServiceManager.TryGet<IInAppNotificationService>() != null);
        ServiceManager.Need<IInAppNotificationService>().GetProcessor<BrazeInAppNotificationsProcessor>()!.EnqueueNotification(message);
    }
}

/// <summary>How the attribution service answered a request of the app.</summary>
public sealed record AttributionAnswer(int StatusCode);

/// <summary>Follows the links through which people came to the app.</summary>
public sealed class AppsflyerCustomProcessor
{
    private const string DeeplinkKey = "link";

    private static readonly Recorder appsFlyer = new("appsflyer");

    public void onConversionDataSuccess(string conversionData) => appsFlyer.Record("didReceiveConversionData", new { conversionData });

    public void onConversionDataFail(string error) => appsFlyer.Record("didReceiveConversionDataWithError", new { error });

    public void AppsFlyerOnRequestResponse(object? sender, AttributionAnswer e) =>
        appsFlyer.Record(nameof(AppsFlyerOnRequestResponse), new { text = " status code " + e.StatusCode });

    public void onAppOpenAttribution(string attributionData)
    {
        Log.Info("Deeplink attribution data received: " + attributionData);
        appsFlyer.Record(nameof(onAppOpenAttribution), new { attributionData });
        try
        {
            if (JObject.Parse(attributionData)[DeeplinkKey] is not { } link) return;
            Log.Info("[AppsFlyer] Deeplink received: " + link);
            LinkIntake.Take((string?)link, DeepLinkAnalyticEvents.DeepLinkStacked);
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
