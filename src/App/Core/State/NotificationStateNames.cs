namespace Moxaris.Notifications;

/// <summary>Keys of app states about what people are told.</summary>
public static class NotificationStateNames
{
    public const string AreNotificationsEnabled = nameof(AreNotificationsEnabled);
    public const string InAppNotificationsCache = nameof(InAppNotificationsCache);
    public const string PushNotificationsRejected = nameof(PushNotificationsRejected);
}
