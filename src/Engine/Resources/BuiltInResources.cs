using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Resources;

/// <summary>
/// What the program brings along, by path: templates, data assets, textures. Each thing is made when it is first asked
/// for and shared from then on. Letter case doesn't matter.
/// </summary>
public static class BuiltInResources
{
    private static readonly Dictionary<string, List<Entry>> entries = new(StringComparer.OrdinalIgnoreCase);

    private sealed record Entry(Type Type, Func<EngineObject> Make)
    {
        public EngineObject? Made { get; set; }
    }

    /// <summary>One path may hold things of several types, such as a picture as texture and as sprite.</summary>
    public static void Add<T>(string path, Func<T> make) where T : EngineObject
    {
        if (!entries.TryGetValue(path, out var list)) entries[path] = list = [];
        list.RemoveAll(entry => entry.Type == typeof(T));
        list.Add(new(typeof(T), make));
    }

    /// <summary>Found as its root node, and as any component of that.</summary>
    public static void Add(string path, Template template) => Add(path, () => template.Root);

    public static T? Load<T>(string path) where T : class => Load(path, typeof(T)) as T;

    /// <summary>Null when there is nothing of that type under the path.</summary>
    public static EngineObject? Load(string path, Type type)
    {
        foreach (var entry in entries.GetValueOrDefault(path) ?? [])
        {
            if (entry.Type.IsAssignableTo(type)) return Made(entry);
            if (entry.Type == typeof(Node) && type.IsAssignableTo(typeof(Component)))
                return ((Node)Made(entry)).Components.FirstOrDefault(type.IsInstanceOfType);
        }
        return null;
    }

    /// <summary>Destroys the thing at once, so that the next load makes a new one.</summary>
    public static void Unload(EngineObject thing) => (thing is Component component ? component.Node : thing).DestroyImmediate();

    private static EngineObject Made(Entry entry) => entry.Made.IsAlive() ? entry.Made : entry.Made = entry.Make();
}
