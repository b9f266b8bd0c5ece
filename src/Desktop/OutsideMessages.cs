using System.Text;
using Moxaris.Api.Web;
using Moxaris.Apps;
using Moxaris.Components.DI;
using Moxaris.Core;
using Moxaris.Engine.Files;
using Moxaris.Engine.Loop;
using Moxaris.Notifications;
using Moxaris.Utils;
using Newtonsoft.Json.Linq;

namespace Moxaris.Desktop;

/// <summary>
/// Brings what the services for pushes, messages and attribution would send to a phone. Each thing is taken once, also over
/// restarts.
/// </summary>
internal static class OutsideMessages
{
    private const string Service = "https://hooks.moxaris.test";
    private const string LastTaken = "LastOutsideMessage";

    private static readonly IPushNotificationReceiver pushes = new BrazePushNotificationReceiverService();
    private static readonly AppsflyerCustomProcessor attribution = new();
    private static Task fetching = Task.CompletedTask;

    // One that still waited when the loop was reset never ends.
    static OutsideMessages() => ProcessStatics.OnReset(() => fetching = Task.CompletedTask);

    /// <summary>Takes whatever waits there now.</summary>
    public static void Fetch() => fetching = FetchAfter(fetching);

    /// <param name="kind">"push", "message" or "attribution".</param>
    public static async Task Send(string kind, object content)
    {
        var text = new StringContent(JObject.FromObject(content).ToString(), Encoding.UTF8, "application/json");
        using var answer = await Http.Client.PostAsync($"{Service}/{kind}", text);
        answer.EnsureSuccessStatusCode();
    }

    private static async Task FetchAfter(Task before)
    {
        await before;
        // Messages need somebody who takes them.
        await Waits.Until(() => MoxarisAppManager.AppFinishInitialization);
        try
        {
            var waiting = JObject.Parse(await Http.Client.GetStringAsync($"{Service}/pending?after={Preferences.GetInt(LastTaken)}"));
            foreach (var item in waiting["items"]!)
            {
                Preferences.Set(LastTaken, (int)item["n"]!);
                Take((string)item["kind"]!, (JObject)item["data"]!);
            }
        }
        catch (Exception exception) when (exception is HttpRequestException or IOException or OperationCanceledException)
        {
            CrashReporter.LeaveBreadcrumb("Messages from outside can't be asked for: " + exception.Message);
        }
    }

    private static void Take(string kind, JObject data)
    {
        var text = data.ToString();
        switch (kind)
        {
            case "push":
                pushes.PushNotificationReceivedCallback(text);
                var states = ServiceManager.Get<MoxarisAppStateManager>()!;
                if (states.HasState(NotificationStateNames.AreNotificationsEnabled) && !states.GetState<bool>(NotificationStateNames.AreNotificationsEnabled)) return;
                PushCard.Show((string?)data["title"] ?? "", (string?)data["text"] ?? "", () => pushes.PushNotificationOpenedCallback(text));
                break;
            case "message":
                ServiceManager.Get<IInAppNotificationService>()!.GetProcessor<BrazeInAppNotificationsProcessor>()!.EnqueueNotification(text);
                break;
            case "attribution":
                attribution.onAppOpenAttribution(text);
                break;
        }
    }
}
