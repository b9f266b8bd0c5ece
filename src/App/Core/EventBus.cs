namespace Moxaris.Core;

/// <summary>
/// Named events between parts that don't know each other. An event is typed or not by its first subscription and
/// stays so. Listeners run at once, in the order in which they came, over a snapshot: they may subscribe and
/// unsubscribe while the event fires.
/// </summary>
public sealed class EventBus
{
    private readonly Dictionary<string, IEvent> events = [];

    private interface IEvent;

    private sealed class Event : IEvent
    {
        public List<Action> Actions { get; } = [];
    }

    private sealed class Event<T> : IEvent
    {
        public List<Action<T>> Actions { get; } = [];
    }

    public void Subscribe(string eventName, Action action)
    {
        if (!events.TryGetValue(eventName, out var found)) events[eventName] = found = new Event();
        if (found is not Event untyped) return;
        if (untyped.Actions.Contains(action)) Log.Info("EventBus: Action you're tryng to add already exists!");
        else untyped.Actions.Add(action);
    }

    public void Subscribe<T>(string eventName, Action<T> action)
    {
        if (!events.TryGetValue(eventName, out var found)) events[eventName] = found = new Event<T>();
        if (found is not Event<T> typed) return;
        if (typed.Actions.Contains(action)) Log.Info("EventBus: Action you're trying to add already exists!");
        else typed.Actions.Add(action);
    }

    public void Unsubscribe(string eventName, Action action)
    {
        if (events.GetValueOrDefault(eventName) is Event untyped && !untyped.Actions.Remove(action))
            Log.Info("EventBus: Action is not exists!");
    }

    public void Unsubscribe<T>(string eventName, Action<T> action)
    {
        if (events.GetValueOrDefault(eventName) is Event<T> typed && !typed.Actions.Remove(action))
            Log.Info("EventBus: Action is not exists!");
    }

    public void Fire(string eventName)
    {
        if (events.GetValueOrDefault(eventName) is not Event untyped) return;
        foreach (var action in untyped.Actions.ToArray()) CrashReporter.Guard(action);
    }

    public void Fire<T>(string eventName, T argument)
    {
        if (!events.TryGetValue(eventName, out var found)) Log.Info("Firing event with no subscribers: " + eventName);
        if (found is not Event<T> typed) return;
        foreach (var action in typed.Actions.ToArray()) CrashReporter.Guard(() => action(argument));
    }
}

public static class EventBusSingleton
{
    private static EventBus? eventBus;

    static EventBusSingleton() => ProcessStatics.OnReset(() => eventBus = null);

    /// <summary>The app's one bus. It outlives a reload.</summary>
    public static EventBus EventBus => eventBus ??= new();
}
