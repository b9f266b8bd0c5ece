using Moxaris.Service.DeepLink;

namespace Moxaris.Notifications;

/// <summary>What awaits people who come home: a link that was not followed yet, or else one message.</summary>
public static class HomeVisit
{
    private const float Breath = 0.3f;

    public static async Task Begin()
    {
        if (LinkVisits.CanFollow && await LinkVisits.Follow()) return;
        if (ServiceManager.TryGet<IInAppNotificationService>() is not { } messages) return;
        await messages.CheckNotifications();
        await Waits.Seconds(Breath);
        messages.PushNotificationsIfAny();
    }
}
