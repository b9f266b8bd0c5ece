namespace Moxaris.Engine.Graphics;

/// <summary>Process-wide numbers for the names of shader properties. 0 belongs to no name.</summary>
public static class PropertyId
{
    private static readonly Dictionary<string, int> ids = [];
    private static readonly List<string> names = [""];

    public static int Of(string name)
    {
        lock (ids)
        {
            if (ids.TryGetValue(name, out var id)) return id;
            names.Add(name);
            return ids[name] = names.Count - 1;
        }
    }

    public static string NameOf(int id)
    {
        lock (ids) return names[id];
    }
}
