using Moxaris.Api.Web;
using Moxaris.Apps;
using Moxaris.Components.DI;
using Moxaris.Core;
using Moxaris.Engine.Files;
using Moxaris.Engine.Loop;
using Moxaris.Notifications;
using Moxaris.Utils;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Moxaris.Desktop;

/// <summary>
/// Brings what the services for pushes, messages and attribution would send to a phone. Each thing is taken once, also over
/// restarts.
/// </summary>
internal static class OutsideMessages
{
    private const string LastTaken = "LastOutsideMessage";

    private static readonly IPushNotificationReceiver pushes = new BrazePushNotificationReceiverService();
    private static readonly IInAppNotificationReceiver messages = new BrazeInAppNotificationReceiverService();
    private static readonly AppsflyerCustomProcessor attribution = new();
    private static Task fetching = Task.CompletedTask;

    // One that still waited when the loop was reset never ends.
    static OutsideMessages() => ProcessStatics.OnReset(() => fetching = Task.CompletedTask);

    /// <summary>Takes whatever waits there now.</summary>
    public static void Fetch() => fetching = FetchAfter(fetching);

    private static async Task FetchAfter(Task before)
    {
        await before;
        // Messages need somebody who takes them.
        await Waits.Until(() => MoxarisAppManager.AppFinishInitialization);
        var answer = await WebRequest.GetAsync($"https://{HostMapHandler.Hooks}/pending?after={Preferences.GetInt(LastTaken)}");
        if (answer.Result != WebRequestResult.Success)
        {
            CrashReporter.LeaveBreadcrumb("Messages from outside can't be asked for: " + answer.Error);
            return;
        }
        foreach (var item in JObject.Parse(answer.Text)["items"]!)
        {
            Preferences.Set(LastTaken, (int)item["n"]!);
            // The next ones come all the same.
            CrashReporter.Guard(() => Take((string)item["kind"]!, (JObject)item["data"]!));
        }
    }

    private static void Take(string kind, JObject data)
    {
        var text = data.ToString(Formatting.None);
        switch (kind)
        {
            case "push":
                pushes.PushNotificationReceivedCallback(text);
                var states = ServiceManager.Need<MoxarisAppStateManager>();
                if (states.HasState(NotificationStateNames.AreNotificationsEnabled)
                    && !states.GetState<bool>(NotificationStateNames.AreNotificationsEnabled)) return;
                PushCard.Show((string?)data["title"] ?? "", (string?)data["text"] ?? "", () => pushes.PushNotificationOpenedCallback(text));
                break;
            case "message":
                messages.InAppMessageReceivedCallback(text);
                break;
            case "attribution":
                attribution.onAppOpenAttribution(text);
                break;
        }
    }
}
