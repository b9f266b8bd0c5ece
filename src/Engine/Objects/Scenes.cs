using Moxaris.Engine.Loop;

namespace Moxaris.Engine.Objects;

/// <summary>A loaded scene; two values are the same when they mean the same load.</summary>
public readonly record struct Scene(int Index, string Name, int Load);

/// <summary>The numbered scenes of the program and the one that runs. A scene is built by code.</summary>
public static class Scenes
{
    private static readonly Scene unloaded = new(-1, "", 0);
    private static readonly Dictionary<int, (string Name, Action Build)> defined = [];
    private static readonly Dictionary<Scene, List<Node>> roots = [];
    private static (int Index, Completion Done)? pending;
    private static int loads;

    public static Scene Active { get; private set; } = unloaded;

    /// <summary>Where nodes live that are kept when a scene is replaced.</summary>
    public static Scene Kept { get; } = new(-1, "Kept", 0);

    public static void Define(int index, string name, Action build) => defined[index] = (name, build);

    /// <summary>Replaces the running scene at the start of the next frame.</summary>
    public static Completion LoadAsync(int index)
    {
        if (!defined.ContainsKey(index)) throw new ArgumentException($"There is no scene {index}.", nameof(index));
        pending?.Done.TrySetCanceled();
        pending = (index, new Completion());
        return pending.Value.Done;
    }

    /// <summary>Keeps the node's whole tree when the scene is replaced.</summary>
    public static void Keep(Node node)
    {
        if (node.Parent != null) node.SetParent(null);
        node.SetRootScene(Kept);
    }

    /// <summary>The root nodes of all scenes as they are now, those that are kept across loads included.</summary>
    public static IEnumerable<Node> AllRoots => roots.Values.SelectMany(list => list).ToArray();

    /// <summary>The first node of that name in any scene; inactive ones count too.</summary>
    public static Node? Find(string name) => AllRoots.Select(root => root.Find(name)).FirstOrDefault(node => node != null);

    public static IEnumerable<T> FindAll<T>(bool includeInactive = false) where T : class =>
        AllRoots.SelectMany(root => root.GetAllBelow<T>(includeInactive));

    /// <summary>The root lists themselves, for walks that change nothing.</summary>
    internal static Dictionary<Scene, List<Node>>.ValueCollection RootLists => roots.Values;

    internal static List<Node> Roots(Scene scene) =>
        roots.TryGetValue(scene, out var list) ? list : roots[scene] = [];

    internal static void AddRoot(Node node) => Roots(node.Scene).Add(node);

    internal static void RemoveRoot(Node node) => Roots(node.Scene).Remove(node);

    internal static void RunPendingLoad()
    {
        if (pending is not var (index, done)) return;
        pending = null;
        Unload(Active);
        var (name, build) = defined[index];
        Active = new(index, name, ++loads);
        Guard.Run(build);
        done.TrySetResult();
    }

    internal static void UnloadAll()
    {
        foreach (var scene in roots.Keys.ToArray()) Unload(scene);
        Active = unloaded;
    }

    internal static void Reset()
    {
        UnloadAll();
        roots.Clear();
        defined.Clear();
        pending = null;
    }

    private static void Unload(Scene scene)
    {
        foreach (var root in Roots(scene).ToArray()) root.DestroyImmediate();
        roots.Remove(scene);
    }
}
