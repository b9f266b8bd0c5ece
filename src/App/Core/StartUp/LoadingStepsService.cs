/*
 * Passes progress texts from start-up code to the listeners subscribed at that moment. Each text
 * goes out within the dispatching call, in order of subscription. None is stored, so a late
 * subscriber misses the earlier ones, and a listener stays referenced until it unsubscribes.
 */
namespace Moxaris.Core;

/// <summary>Shows what the start-up is doing; loading screens are.</summary>
public interface ILoadingStepsListener
{
    void ReceiveLoadingStep(string feedDescription);
}

/// <summary>Carries short texts from start-up code to the loading screens.</summary>
public interface ILoadingStepsService
{
    /// <summary>
    /// False if the listener was already there; it still gets each text once.
    /// </summary>
    bool Subscribe(ILoadingStepsListener listener);

    bool Unsubscribe(ILoadingStepsListener listener);

    void DispatchLoadingStep(string feedDescription);
}

/// <inheritdoc/>
public sealed class LoadingStepsService : ILoadingStepsService
{
    private readonly List<ILoadingStepsListener> listeners = [];

    public bool Subscribe(ILoadingStepsListener listener)
    {
        // Compares by reference, so two listeners that count as equal can both subscribe.
        if (listeners.Exists(known => ReferenceEquals(known, listener)))
        {
            CrashReporter.LogWarning("[LoadingStepsService] listener already subscribed " + listener.GetType().Name);
            return false;
        }
        listeners.Add(listener);
        return true;
    }

    public bool Unsubscribe(ILoadingStepsListener listener)
    {
        if (listeners.RemoveAll(known => ReferenceEquals(known, listener)) > 0) return true;
        CrashReporter.LogWarning("[LoadingStepsService] listener not found to unsubscribed " + listener.GetType().Name);
        return false;
    }

    /// <summary>A listener that fails is reported and keeps neither the others nor the start-up.</summary>
    public void DispatchLoadingStep(string feedDescription)
    {
        if (listeners.Count == 0) CrashReporter.LogWarning("[LoadingStepsService] no listeners to show the loading step");
        // Goes through a copy, since a listener may subscribe or unsubscribe while it receives,
        // which would break the loop over the list itself. One removed meanwhile still gets this
        // text.
        foreach (var listener in listeners.ToArray()) CrashReporter.Guard(() => listener.ReceiveLoadingStep(feedDescription));
    }
}

/// <summary>
/// Dispatching takes any string, so a step isn't bound to these.
/// </summary>
public static class LoadingMessages
{
    public const string Avatar = "Loading the avatar...";
    public const string Looks = "Loading Looks...";
    public const string CustomPatterns = "Loading Custom Patterns...";
    public const string NFTAvailability = "Loading NFTs...";
    public const string Services = "Loading Services...";
    public const string Assets = "Loading Assets...";
}
