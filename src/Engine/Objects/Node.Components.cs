/*
 * Puts components on a node and finds them on it, below it or above it. Both Add methods go
 * through Attach, which lists the component with AttachCopy, runs the caller's set-up and only
 * then lets hooks run. Searches below an inactive node stop there unless inactive ones are asked
 * for.
 */
namespace Moxaris.Engine.Objects;

public sealed partial class Node
{
    /// <summary>Adds a component; its hooks run inside this call when the node is active.</summary>
    public T Add<T>(Action<T>? setUp = null) where T : Component, new()
    {
        var component = new T();
        Attach(component, () => setUp?.Invoke(component));
        return component;
    }

    public Component Add(Type type)
    {
        // Needs a parameterless public constructor; a type that isn't a component fails at the
        // cast, before anything is attached.
        var component = (Component)Activator.CreateInstance(type)!;
        Attach(component, null);
        return component;
    }

    public T GetOrAdd<T>() where T : Component, new() => Get<T>() ?? Add<T>();

    /// <summary>The first component of that class or interface, or null.</summary>
    public T? Get<T>() where T : class
    {
        foreach (var component in components)
            if (component is T wanted) return wanted;
        return null;
    }

    /// <summary>
    /// Walks the live list while the caller enumerates, so adding or removing a component in that
    /// loop throws.
    /// </summary>
    public IEnumerable<T> GetAll<T>() where T : class => components.OfType<T>();

    /// <summary>The first here or below, depth first.</summary>
    public T? GetBelow<T>(bool includeInactive = false) where T : class
    {
        if (!includeInactive && !IsActiveInHierarchy) return null;
        if (Get<T>() is { } here) return here;
        foreach (var child in children)
            if (child.GetBelow<T>(includeInactive) is { } below) return below;
        return null;
    }

    public List<T> GetAllBelow<T>(bool includeInactive = false) where T : class
    {
        var found = new List<T>();
        Collect(this);
        return found;

        void Collect(Node node)
        {
            // Nothing below an inactive node is active in the hierarchy, so the whole branch can
            // be skipped.
            if (!includeInactive && !node.IsActiveInHierarchy) return;
            foreach (var component in node.components)
                if (component is T wanted) found.Add(wanted);
            foreach (var child in node.children) Collect(child);
        }
    }

    /// <summary>The nearest here or above.</summary>
    public T? GetAbove<T>() where T : class
    {
        for (var node = this; node != null; node = node.parent)
            if (node.Get<T>() is { } found) return found;
        return null;
    }

    public Node? Child(string name) => children.Find(child => child.Name == name);

    /// <summary>Searches here and below, level by level.</summary>
    public Node? Find(string name)
    {
        var queue = new Queue<Node>([this]);
        while (queue.TryDequeue(out var node))
        {
            // Inactive nodes count, and a child with the name wins over a grandchild that comes
            // earlier depth first.
            if (node.Name == name) return node;
            foreach (var child in node.children) queue.Enqueue(child);
        }
        return null;
    }

    /// <summary>
    /// Lists the component without set-up or hooks; those are left to the caller.
    /// </summary>
    internal void AttachCopy(Component component)
    {
        component.Node = this;
        component.Name = Name;
        components.Add(component);
        if (component is Ui.RectTransform rect) Rect = rect;
    }

    private void Attach(Component component, Action? setUp)
    {
        // The order matters: set-up can already use the component's node, and hooks see the values
        // that set-up gave.
        AttachCopy(component);
        setUp?.Invoke();
        component.OnAttached();
        ComponentHooks.Refresh(component);
    }

    internal void Detach(Component component)
    {
        components.Remove(component);
        // LocalPosition then falls back to the node's own field, which isn't written while a
        // rectangle is present.
        if (component == Rect) Rect = null;
    }
}
