using System.Collections.Concurrent;

namespace Moxaris.Components.DI;

/// <summary>Finds the app's own types by what they implement.</summary>
public static class TypeAnalyzer
{
    private static readonly ConcurrentDictionary<Type, IReadOnlyCollection<Type>> sTypeCache = [];

    /// <summary>The classes of the app that can be used as that type.</summary>
    public static IReadOnlyCollection<Type> FindImplementations(Type interfaceType) =>
        sTypeCache.GetOrAdd(interfaceType, static wanted =>
            [.. AppTypes().Where(type => type is { IsAbstract: false, IsInterface: false } && wanted.IsAssignableFrom(type))]);

    internal static IEnumerable<Type> AppTypes() => AppDomain.CurrentDomain.GetAssemblies()
        .Where(assembly => assembly.GetName().Name?.StartsWith("Moxaris.", StringComparison.Ordinal) == true)
        .SelectMany(assembly => assembly.GetTypes());
}
