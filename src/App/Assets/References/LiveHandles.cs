namespace Moxaris.Refs;

/// <summary>How many resources of each type are held at the moment. What only ever grows is a leak.</summary>
public static class LiveHandles
{
    private static readonly Dictionary<Type, int> counts = [];

    public static IReadOnlyDictionary<Type, int> ByType => counts.Where(entry => entry.Value > 0).ToDictionary();

    internal static void Count(Type type, int change) => counts[type] = counts.GetValueOrDefault(type) + change;
}
