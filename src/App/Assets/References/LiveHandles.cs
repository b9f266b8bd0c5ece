namespace Moxaris.Refs;

/// <summary>How many resources of each type are held at the moment. What only ever grows is a leak.</summary>
public static class LiveHandles
{
    private static readonly Dictionary<Type, int> counts = [];
    private static int start;

    // What is held from before counts no longer, also when it is released.
    static LiveHandles() => ProcessStatics.OnReset(() =>
    {
        counts.Clear();
        start++;
    });

    public static IReadOnlyDictionary<Type, int> ByType => counts.Where(entry => entry.Value > 0).ToDictionary();

    /// <summary>Gives what <see cref="Remove"/> asks for.</summary>
    internal static int Add(Type type)
    {
        counts[type] = counts.GetValueOrDefault(type) + 1;
        return start;
    }

    internal static void Remove(Type type, int addedAt)
    {
        if (addedAt == start) counts[type]--;
    }
}
