/*
 * Adds components to the owner and takes them off, logging what a component throws on the way. Add
 * lets the component initialize first and lists it only when it accepts; Remove lets it clean up
 * first and then drops it from the list. Its Moxari property tells whether it is taken, so Add
 * refuses one that is on another avatar or already on this one. With notify, the component's own
 * event comes before the manager's.
 */
namespace Moxaris.Components.Avatars;

/// <summary>The components of one avatar, in the order in which they came.</summary>
public sealed class MoxariComponentManager(IMoxari owner)
{
    private readonly List<MoxariComponent> components = [];

    public event Action<MoxariComponent>? ComponentAdded;

    public event Action<MoxariComponent>? ComponentRemoved;

    public IReadOnlyList<MoxariComponent> All => components;

    public int Count => components.Count;

    public bool Add(MoxariComponent? component, bool notify)
    {
        if (component == null) return false;
        if (component.Moxari != null)
        {
            CrashReporter.LogError("[MoxariComponentManager] cannot add component because it is already added to another moxari: "
                + component.Moxari.Root?.Name);
            return false;
        }
        try
        {
            if (!component.TryAdd(owner, notify))
            {
                CrashReporter.LogError($"[MoxariComponentManager] moxari component failed to initialize: {component.Name} ({component.GetType().Name})");
                return false;
            }
        }
        catch (Exception exception)
        {
            LogException("adding", component, exception);
            return false;
        }
        // Listed only now, so TryInitialize can look for another of its kind without finding
        // itself, as SnapToGround does.
        components.Add(component);
        if (notify) ComponentAdded?.Invoke(component);
        return true;
    }

    public bool Add<T>(bool notify) where T : MoxariComponent, new() => Add(new T(), notify);

    /// <summary>True when all of them were taken; one that is refused doesn't stop the others.</summary>
    public bool Add(IEnumerable<MoxariComponent?>? components, bool notify)
    {
        var areAllAdded = true;
        // Null entries are skipped without spoiling the result; a null sequence gives true.
        foreach (var component in components ?? [])
            if (component != null) areAllAdded &= Add(component, notify);
        return areAllAdded;
    }

    public void Remove(MoxariComponent? component, bool notify)
    {
        if (component == null || component.Moxari != owner || !components.Contains(component)) return;
        // An exception is only logged, so the component leaves the list even when its clean-up
        // fails.
        RemoveSafely(component, notify);
        components.Remove(component);
        if (notify) ComponentRemoved?.Invoke(component);
    }

    public void Remove<T>(bool notify) => Remove(components.Where(component => component is T).ToArray(), notify);

    public void Remove(IEnumerable<MoxariComponent>? components, bool notify)
    {
        // Works on a copy, since the caller may pass All, which shrinks with each removal.
        foreach (var component in components?.ToArray() ?? []) Remove(component, notify);
    }

    /// <summary>
    /// The list is emptied only at the end, so unlike in Remove, ComponentRemoved handlers still
    /// find the component in All.
    /// </summary>
    public void RemoveAll(bool notify)
    {
        foreach (var component in components.ToArray())
        {
            RemoveSafely(component, notify);
            if (notify) ComponentRemoved?.Invoke(component);
        }
        components.Clear();
    }

    public bool TryGet<T>(out T? result) where T : class
    {
        // With several of the kind, the one added first wins.
        result = components.OfType<T>().FirstOrDefault();
        return result != null;
    }

    public List<T> GetAll<T>() => [.. components.OfType<T>()];

    public void GetAll<T>(ICollection<T>? results)
    {
        if (results == null) return;
        foreach (var component in components.OfType<T>()) results.Add(component);
    }

    private static void RemoveSafely(MoxariComponent component, bool notify)
    {
        try
        {
            component.Remove(notify);
        }
        catch (Exception exception)
        {
            LogException("removing", component, exception);
        }
    }

    private static void LogException(string action, MoxariComponent component, Exception exception) => CrashReporter.LogError(
        $"[MoxariComponentManager] exception thrown when {action} the component: {component.Name} ({component.GetType().Name})\n{exception}");
}
