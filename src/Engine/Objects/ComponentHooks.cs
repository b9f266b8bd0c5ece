/*
 * Tracks which components run and calls their hooks. Refresh compares what a component should do
 * with what it does and passes it to Enter or Leave; Remove takes it out at destruction. Enter
 * files it into a list for each update hook it overrides, and the Run methods walk these lists.
 * RunStarts must come before the updates, since Run passes over components that have not started.
 * Hooks are called through Call, which logs an exception so that the remaining components still
 * get their turn.
 */
using System.Collections.Concurrent;
using System.Reflection;
using Moxaris.Engine.Loop;

namespace Moxaris.Engine.Objects;

/// <summary>Calls the hooks of all active components in their order.</summary>
internal static class ComponentHooks
{
    /// <summary>
    /// Reflection is done once per type. Reset leaves this alone, as the answer for a type doesn't
    /// change.
    /// </summary>
    private static readonly ConcurrentDictionary<Type, (bool FixedUpdate, bool Update, bool LateUpdate)> overrides = new();
    private static readonly List<Component> starting = [];
    /// <summary>
    /// In the three update lists null marks the place of a component that has left.
    /// </summary>
    private static readonly List<Component?> fixedUpdating = [];
    private static readonly List<Component?> updating = [];
    private static readonly List<Component?> lateUpdating = [];
    private static readonly HashSet<Component> active = [];

    /// <summary>A component began to run, or ended.</summary>
    public static event Action<Component>? Switched;

    /// <summary>Brings the component in line with its own switch and its node's.</summary>
    public static void Refresh(Component component)
    {
        if (component.IsDestroyed) return;
        if (component.Node.IsActiveInHierarchy && !component.HasCreated)
        {
            // Needs only an active node, so a component that is switched off is created too. The
            // flag is set first so that a Refresh from inside the hook doesn't create twice.
            component.HasCreated = true;
            Call(component, static component => component.OnCreated());
        }
        // Asked only now because OnCreated may have switched off or destroyed the component.
        var shouldRun = component.IsActiveAndEnabled;
        if (shouldRun == component.IsRunning) return;
        // Set before anyone is told: a hook that changes Enabled comes back into Refresh and must
        // find the new state.
        component.IsRunning = shouldRun;
        Switched?.Invoke(component);
        if (shouldRun) Enter(component);
        else Leave(component);
    }

    public static void Remove(Component component)
    {
        if (component.IsRunning)
        {
            component.IsRunning = false;
            Switched?.Invoke(component);
            Leave(component);
        }
        // A component whose node was never active gets neither OnDisabled nor OnDestroyed.
        if (component.HasCreated) Call(component, static component => component.OnDestroyed());
    }

    public static void RunStarts()
    {
        // Count is read at every step, so components that a start hook brings in are started in
        // this same pass.
        for (var i = 0; i < starting.Count; i++)
        {
            var component = starting[i];
            // A component switched off and on again before its start is listed twice, and one that
            // has left is still listed.
            if (!component.IsRunning || component.HasStarted) continue;
            component.HasStarted = true;
            Call(component, static component => component.OnStart());
        }
        starting.Clear();
    }

    public static void RunFixedUpdates() => Run(fixedUpdating, static component => component.OnFixedUpdate());

    public static void RunUpdates() => Run(updating, static component => component.OnUpdate());

    public static void RunLateUpdates() => Run(lateUpdating, static component => component.OnLateUpdate());

    public static void RunQuitting()
    {
        // Walks a copy, since a hook may switch components off and so change the set.
        foreach (var component in active.ToArray()) Call(component, static component => component.OnQuitting());
    }

    public static void Reset()
    {
        starting.Clear();
        fixedUpdating.Clear();
        updating.Clear();
        lateUpdating.Clear();
        active.Clear();
    }

    private static void Enter(Component component)
    {
        active.Add(component);
        var (fixedUpdate, update, lateUpdate) = overrides.GetOrAdd(component.GetType(), static type =>
            (Overrides(type, nameof(Component.OnFixedUpdate)), Overrides(type, nameof(Component.OnUpdate)), Overrides(type, nameof(Component.OnLateUpdate))));
        if (fixedUpdate) fixedUpdating.Add(component);
        if (update) updating.Add(component);
        if (lateUpdate) lateUpdating.Add(component);
        if (!component.HasStarted) starting.Add(component);
        // Comes last: if the hook switches the component off, Leave finds the entries to clear.
        // Called earlier, it would leave a stopped component in the lists.
        Call(component, static component => component.OnEnabled());
    }

    private static void Leave(Component component)
    {
        active.Remove(component);
        Vacate(fixedUpdating, component);
        Vacate(updating, component);
        Vacate(lateUpdating, component);
        Call(component, static component => component.OnDisabled());
    }

    // The places are closed up between frames, never under a running loop.
    private static void Vacate(List<Component?> list, Component component)
    {
        var at = list.IndexOf(component);
        if (at >= 0) list[at] = null;
    }

    private static void Run(List<Component?> list, Action<Component> hook)
    {
        // With the count fixed, a component that enters during the pass waits for the next one.
        for (int i = 0, count = list.Count; i < count; i++)
            if (list[i] is { HasStarted: true } component) Call(component, hook);
        list.RemoveAll(static component => component == null);
    }

    // Takes no bound delegate: a hook that runs often must not leave one behind each time.
    private static void Call(Component component, Action<Component> hook)
    {
        try
        {
            hook(component);
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }
    }

    /// <summary>
    /// The lookup finds the most derived version, so an override in a base class between the type
    /// and Component counts too.
    /// </summary>
    private static bool Overrides(Type type, string hook) =>
        type.GetMethod(hook, BindingFlags.Instance | BindingFlags.NonPublic, [])!.DeclaringType != typeof(Component);
}
