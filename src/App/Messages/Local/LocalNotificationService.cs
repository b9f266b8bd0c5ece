using System.Globalization;

namespace Moxaris.Notifications.Local;

/// <summary>What a notice of the app itself says.</summary>
public interface ILocalNotification
{
    string Title { get; }

    string Text { get; }
}

public sealed record MoxarisAndroidLocalNotification(string Title, string Text) : ILocalNotification;

public sealed record MoxarisAppleLocalNotification(string Title, string Text) : ILocalNotification;

public interface ILocalNotificationService
{
    ILocalNotification CreateNotification(string title, string text);

    /// <returns>Its id; "-1" without a notification.</returns>
    string ScheduleNotification(ILocalNotification? localNotification, DateTime when);

    void CancelNotification(string id);
}

/// <summary>
/// Notices that come at their time, as long as the app runs: each start begins without any. Nobody is asked for permission before they know
/// what for.
/// </summary>
public sealed class LocalNotificationService : Component, ILocalNotificationService
{
    private readonly Dictionary<int, CancellationTokenSource> scheduled = [];
    private int lastId;

    public ILocalNotification CreateNotification(string title, string text) => new MoxarisAndroidLocalNotification(title, text);

    public string ScheduleNotification(ILocalNotification? localNotification, DateTime when)
    {
        if (localNotification == null) return "-1";
        Log.Info($"Local notification scheduled. \nTitle :{localNotification.Title}\nText:{localNotification.Text}\nScheduled time:{when}");
        var id = ++lastId;
        scheduled[id] = new();
        ShowAt(localNotification, when, scheduled[id].Token).Forget();
        return id.ToString(CultureInfo.InvariantCulture);
    }

    public void CancelNotification(string id)
    {
        Log.Info("Local notification canceled. Identifier:" + id);
        if (scheduled.Remove(int.Parse(id, CultureInfo.InvariantCulture), out var notice)) notice.Cancel();
    }

    /// <returns>Whether the user wants them.</returns>
    public Task<bool> RequestPermission() => PushPermission.Current.Request();

    protected override void OnCreated() => ServiceManager.RegisterSelf(this).AsSelf().As<ILocalNotificationService>();

    protected override void OnDestroyed()
    {
        foreach (var notice in scheduled.Values) notice.Cancel();
    }

    private static async Task ShowAt(ILocalNotification notification, DateTime when, CancellationToken stop)
    {
        try
        {
            var wait = when - DateTime.Now;
            if (wait > TimeSpan.Zero) await Task.Delay(wait, stop);
            PushCard.Show(notification.Title, notification.Text);
        }
        catch (OperationCanceledException)
        {
            // Cancelled, or the app ended.
        }
    }
}
