using System.Collections.Concurrent;
using Moxaris.Engine.Json;

namespace Moxaris.Components.DI;

/// <summary>Finds the app's own types by what they implement.</summary>
public static class TypeAnalyzer
{
    private static readonly ConcurrentDictionary<Type, IReadOnlyCollection<Type>> sTypeCache = [];

    /// <summary>The classes of the app that can be used as that type.</summary>
    public static IReadOnlyCollection<Type> FindImplementations(Type interfaceType) =>
        sTypeCache.GetOrAdd(interfaceType, static wanted =>
            [.. AppTypes().Where(type => type is { IsAbstract: false, IsInterface: false } && wanted.IsAssignableFrom(type))]);

    internal static IEnumerable<Type> AppTypes() => OwnClasses.Assemblies.SelectMany(assembly => assembly.GetTypes());
}
