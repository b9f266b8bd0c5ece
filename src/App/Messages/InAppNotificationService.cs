/*
 * Queues in-app messages by priority, keeps the queue in permanent state and shows one message per
 * push. A processor wraps a service's text and hands it to the queue; a push takes out the first
 * message, which presents itself through its processor as a popup. LoadCache brings back the queue
 * of an earlier run and joins each message to its processor again. It has to run before the first
 * Enqueue or push, because both write the current queue over the stored one.
 */
using Moxaris.Accounts;
using Moxaris.Apps;
using Moxaris.Engine.Files;
using Newtonsoft.Json.Linq;

namespace Moxaris.Notifications;

/// <summary>Whether the user wants to be written to.</summary>
public static class NotificationChoice
{
    /// <summary>
    /// The stored value is what a processor built later reads in its constructor; one that exists
    /// already is told at once. Without a registered service, only the storing happens.
    /// </summary>
    public static void Store(MoxarisAppStateManager states, bool isOn)
    {
        states.SetPermanentState(NotificationStateNames.AreNotificationsEnabled, isOn);
        ServiceManager.TryGet<IInAppNotificationService>()?.GetProcessor<BrazeInAppNotificationsProcessor>()?.TurnOnOffNotifications(isOn);
    }
}

public static class NotificationAnalyticEvents
{
    public const string EnableNotificationPopupViewed = nameof(EnableNotificationPopupViewed);
    public const string NotificationsEnabled = nameof(NotificationsEnabled);
    public const string NotificationsDeclined = nameof(NotificationsDeclined);
    public const string NotificationsToggledOn = nameof(NotificationsToggledOn);
    public const string NotificationsToggledOff = nameof(NotificationsToggledOff);
}

[Stored("notification")]
public interface INotification
{
    string ProcessorName { get; set; }

    IInAppNotificationProcessor? Processor { get; set; }

    void Present();
}

/// <summary>Can show the messages of one outside service.</summary>
public interface IInAppNotificationProcessor
{
    int Priority { get; set; }

    Task CheckNotifications();

    void PresentNotification(INotification notification);
}

/// <summary>Messages to people in the app, which are shown one at a visit of the home, also after a restart.</summary>
public interface IInAppNotificationService
{
    T? GetProcessor<T>() where T : class, IInAppNotificationProcessor;

    void Enqueue(INotification newItem, int priority);

    Task CheckNotifications();

    void PushNotificationsIfAny();

    void LoadCache();
}

[Stored("in-app message")]
public sealed class InAppNotificationMessage<T> : INotification
{
    /// <summary>
    /// Held as an object and checked on reading: Message gives the default when the value isn't a
    /// T, and PresentNotification then shows nothing.
    /// </summary>
    private readonly object? message;

    public InAppNotificationMessage() { }

    public InAppNotificationMessage(IInAppNotificationProcessor processor, T message) =>
        (Processor, ProcessorName, this.message) = (processor, processor.GetType().Name, message);

    /// <summary>
    /// The processor's class name, which is also its key in notificationProcessors. Since it is
    /// stored with the message, renaming a processor class makes LoadCache skip messages that were
    /// stored under the old name.
    /// </summary>
    public string ProcessorName { get; set; } = "";

    /// <summary>
    /// Not stored, so a message that was read back has none until LoadCache sets it. Until then,
    /// Present does nothing.
    /// </summary>
    [field: NotStored] public IInAppNotificationProcessor? Processor { get; set; }

    public T? Message => message is T typed ? typed : default;

    public void Present() => Processor?.PresentNotification(this);
}

public sealed class InAppNotificationService : IInAppNotificationService
{
    private const int BrazePriority = 2;

    private readonly MoxarisAppStateManager states;
    private readonly Dictionary<string, IInAppNotificationProcessor> notificationProcessors = [];
    private PriorityQueue<INotification> queue = new(isMinPriorityQueue: false);

    /// <param name="account">Tells whom messages are for. Without accounts, nobody in particular.</param>
    /// <param name="popups">Show them.</param>
    public InAppNotificationService(MoxarisAppStateManager states, IAccountService? account = null, IPopupSystem? popups = null)
    {
        this.states = states;
        // They were written to the former user, if there was one.
        if (account != null)
            account.UserChanged += () =>
            {
                if (states.HasState(StateNames.LastUser)) queue = new(isMinPriorityQueue: false);
            };
        // The initializer runs after the constructor, so the priority is 2 here rather than the
        // processor's own default of 1.
        notificationProcessors.Add(nameof(BrazeInAppNotificationsProcessor),
            new BrazeInAppNotificationsProcessor(this, states, account, popups) { Priority = BrazePriority });
    }

    /// <summary>
    /// Gates only Enqueue, which drops the new message, and the push, which leaves waiting ones
    /// queued. It is separate from the stored choice that TurnOnOffNotifications passes on.
    /// </summary>
    public bool IsNotificationsEnabled { get; set; } = true;

    /// <summary>
    /// Looks up by the exact class name, so asking for an interface or base type gives null.
    /// </summary>
    public T? GetProcessor<T>() where T : class, IInAppNotificationProcessor => notificationProcessors.GetValueOrDefault(typeof(T).Name) as T;

    public void Enqueue(INotification newItem, int priority)
    {
        if (!IsNotificationsEnabled) return;
        queue.Enqueue(priority, newItem);
        Save();
    }

    public async Task CheckNotifications()
    {
        foreach (var processor in notificationProcessors.Values) await processor.CheckNotifications();
    }

    /// <summary>
    /// The message leaves the queue before the save, so it doesn't come back after a restart. With
    /// three waiting, one is shown and two are stored.
    /// </summary>
    public void PushNotificationsIfAny()
    {
        if (!IsNotificationsEnabled) return;
        if (queue.Count > 0) queue.Dequeue().Present();
        Save();
    }

    public void LoadCache()
    {
        queue = new(isMinPriorityQueue: false);
        if (!states.HasState(NotificationStateNames.InAppNotificationsCache)) return;
        foreach (var message in states.GetState<PriorityQueue<INotification>>(NotificationStateNames.InAppNotificationsCache)?.ToList() ?? [])
        {
            // A version that knew other services may have left it.
            if (!notificationProcessors.TryGetValue(message.ProcessorName, out var processor)) continue;
            // A message is queued again with its processor's present priority, not the one it was
            // stored with, so a changed priority also applies to old messages.
            message.Processor = processor;
            queue.Enqueue(processor.Priority, message);
        }
    }

    private void Save() => states.SetPermanentState(NotificationStateNames.InAppNotificationsCache, queue);
}

/// <summary>Shows messages of the customer-messaging service, and tells it who may be written to.</summary>
public sealed class BrazeInAppNotificationsProcessor : IInAppNotificationProcessor
{
    private readonly IInAppNotificationService inAppNotificationService;
    private readonly IAccountService? account;
    private readonly IPopupSystem? popups;
    private bool userIdSet;

    public BrazeInAppNotificationsProcessor(
        IInAppNotificationService inAppNotificationService, MoxarisAppStateManager states, IAccountService? account, IPopupSystem? popups)
    {
        (this.inAppNotificationService, this.account, this.popups) = (inAppNotificationService, account, popups);
        // Makes the next check announce the new user's id.
        if (account != null) account.UserChanged += () => userIdSet = false;
        // A stored choice is sent again whenever the processor is built; without one, nothing is
        // sent.
        if (states.HasState(NotificationStateNames.AreNotificationsEnabled))
            TurnOnOffNotifications(states.GetState<bool>(NotificationStateNames.AreNotificationsEnabled));
    }

    public int Priority { get; set; } = 1;

    public void TurnOnOffNotifications(bool isOn) => Braze.Recorder.Record("setPushSubscription", new { subscribed = isOn });

    /// <summary>
    /// The id is fetched in the background, so the caller doesn't wait for it. The flag is set
    /// without waiting for the answer, which keeps further checks from asking again until the user
    /// changes.
    /// </summary>
    public Task CheckNotifications()
    {
        if (!userIdSet) SetUser().Forget();
        userIdSet = true;
        return Task.CompletedTask;
    }

    /// <param name="message">The service's JSON text, with a title and a text.</param>
    public void EnqueueNotification(string message) => inAppNotificationService.Enqueue(new InAppNotificationMessage<string>(this, message), Priority);

    /// <summary>
    /// The text must be a JSON object, even where no popup can be shown. A missing title falls back
    /// to the configured header and a missing text to an empty one: {"text":"Hi"} shows that header
    /// above "Hi".
    /// </summary>
    public void PresentNotification(INotification notification)
    {
        if (notification is not InAppNotificationMessage<string> { Message: { } text }) return;
        var message = JObject.Parse(text);
        if (popups?.GetPersistentConfigByType(PopupType.Notification) is not { } look) return;
        popups.Show(new PopupConfig(look.PopupLayout, (string?)message["title"] ?? look.Header,
            (string?)message["text"] ?? "", null, look.ButtonLabels, false));
    }

    /// <summary>
    /// Without accounts, or with a null or empty id, nothing is recorded.
    /// </summary>
    private async Task SetUser()
    {
        if (account != null && await account.GetUserId() is { Length: > 0 } userId) Braze.Recorder.Record("changeUser", new { userId });
    }
}
