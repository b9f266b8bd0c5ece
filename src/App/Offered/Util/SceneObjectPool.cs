namespace Moxaris.Utils;

/// <summary>Copies of templates that wait to be used again.</summary>
public static class SceneObjectPool
{
    private static readonly Dictionary<Node, Stack<Node>> pools = [];
    private static Node? poolParent;

    private static Node PoolParent
    {
        get
        {
            if (poolParent.IsAlive()) return poolParent;
            poolParent = new Node("Pool");
            Scenes.Keep(poolParent);
            return poolParent;
        }
    }

    /// <summary>An active copy. It stays below the pool until you move it.</summary>
    public static Node GetFromPool(Node template)
    {
        if (!pools.TryGetValue(template, out var idle)) pools[template] = idle = [];
        while (idle.TryPop(out var node))
        {
            if (!node.IsAlive()) continue;
            node.IsActive = true;
            return node;
        }
        return template.Copy(PoolParent);
    }

    public static T? GetFromPool<T>(Node template) where T : class => GetFromPool(template).Get<T>();

    /// <summary>Keeps the copy for the next caller, or destroys it when its template was never asked for.</summary>
    public static void ReturnToPool(Node template, Node instance)
    {
        instance.IsActive = false;
        instance.SetParent(PoolParent, keepWorldPlacement: false);
        if (pools.TryGetValue(template, out var idle)) idle.Push(instance);
        else instance.Destroy();
    }

    public static void ClearKey(Node template)
    {
        if (!pools.Remove(template, out var idle)) return;
        foreach (var node in idle) node.Destroy();
    }

    public static void Dispose()
    {
        foreach (var template in pools.Keys.ToArray()) ClearKey(template);
    }
}
