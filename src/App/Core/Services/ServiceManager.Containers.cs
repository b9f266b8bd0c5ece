/*
 * Keeps the registered containers in the order of asking and searches them for a service. Scopes
 * register once built and unregister when released; both empty resolvedServicesCache, since
 * another container may answer from then on. CheckAndRecreateSingletonScope runs before a scope
 * that isn't a root scope picks its parent, so that constructors find the ready objects.
 * ResolveService tries containers near the asking node, then all containers, then
 * singletonServicesContainer.
 */
using Autofac;

namespace Moxaris.Components.DI;

// Which containers there are, and in which order they are asked.
public static partial class ServiceManager
{
    // The ready objects first, then the start-up groups, newest first; scopes of the scene come before all of them.
    private static readonly List<IServiceContainer> containers = [];
    private static readonly List<IServiceContainer> newestFirst = [];
    private static readonly List<MoxarisLifetimeScope> rootScopes = [];
    private static MoxarisSingletonLifetimeScope? singletonLifetimeScope;
    private static bool singletonContainerUpdated;

    internal static MoxarisLifetimeScope? LastRootScope => rootScopes.LastOrDefault();

    internal static void RegisterContainer(IServiceContainer container)
    {
        if (containers.Contains(container))
        {
            Log.Info("Container is already registered");
            return;
        }
        var lastSingleton = containers.FindLastIndex(known => known is MoxarisSingletonLifetimeScope);
        // With scene scope A, ready objects S and group G1 as [A, S, G1], a new group G2 gives [A,
        // S, G2, G1], and a new scene scope B goes to the front.
        var place = container switch
        {
            MoxarisSingletonLifetimeScope => containers.Count,
            MoxarisRootLifetimeScope => lastSingleton < 0 ? containers.Count : lastSingleton + 1,
            _ => 0,
        };
        containers.Insert(place, container);
        newestFirst.Insert(0, container);
        resolvedServicesCache.Clear();
        Log.Info(container.Owner is { } owner ? $"Registered Container {owner.Name} in {owner.Scene.Name}" : "Registered Container");
    }

    /// <summary>
    /// A scope releases itself on Dispose and again when its node is destroyed; the second call
    /// finds nothing to remove.
    /// </summary>
    internal static void UnregisterContainer(IServiceContainer container)
    {
        if (containers.Remove(container)) Log.Info("Un-Registered Container " + container.Owner?.Name);
        newestFirst.Remove(container);
        if (container is MoxarisLifetimeScope scope) rootScopes.Remove(scope);
        resolvedServicesCache.Clear();
    }

    /// <summary>
    /// Makes the ready objects available to constructors, if any was registered since the last time.
    /// </summary>
    internal static void CheckAndRecreateSingletonScope()
    {
        if (!singletonContainerUpdated) return;
        singletonContainerUpdated = false;
        // Disposing takes the old scope out of rootScopes, so it must precede the look at
        // LastRootScope; otherwise the new scope could become a child of the one it replaces.
        singletonLifetimeScope.OrNull()?.Dispose();
        void Configure(ContainerBuilder builder)
        {
            foreach (var (instance, types) in singletonServicesContainer.GetAllServices())
                builder.RegisterInstance(instance).As([.. types]).ExternallyOwned();
        }
        singletonLifetimeScope = LastRootScope == null
            ? MoxarisLifetimeScope.CreateRoot<MoxarisSingletonLifetimeScope>("Singleton Scope", Configure)
            : LastRootScope.CreateChild<MoxarisSingletonLifetimeScope>("Singleton Scope", Configure);
        rootScopes.Add(singletonLifetimeScope);
    }

    private static T? ResolveService<T>(object? context, Func<IServiceContainer, T?> ask) where T : class
    {
        // One set per search: factories ask for services while a search is under way.
        var visited = new HashSet<IServiceContainer>();
        if (context is IServiceContainer asker) visited.Add(asker);
        // A scope is a Component too. Matched as a container first, it gets no requester and skips
        // the search near a node.
        var requester = context switch
        {
            IServiceContainer => null,
            Node node => node,
            Component component => component.Node,
            _ => null,
        };
        // A copy, like that of containers below: a factory that runs during the search may
        // register or release a scope.
        var nearby = requester == null ? [] : newestFirst.Where(container => container.Owner?.Scene == requester.Scene).ToArray();
        return (nearby.Length == 0 ? null : FindNear(requester!, nearby))
            ?? containers.ToArray().Select(FromContainerHierarchy).FirstOrDefault(service => service != null)
            ?? (context == singletonServicesContainer ? null : ask(singletonServicesContainer));

        T? FindNear(Node requester, IServiceContainer[] nearby)
        {
            // Upward from the requester itself, so the closest owner wins.
            for (var node = requester; node != null; node = node.Parent)
                foreach (var container in nearby)
                    if (container.Owner == node && FromContainerHierarchy(container) is { } above) return above;
            // Then beside that path: siblings of the requester before those of its parent. Ask
            // leaves visited alone, so these containers can be asked again later, with their
            // parents.
            for (var node = requester; node.Parent != null; node = node.Parent)
                foreach (var sibling in node.Parent.Children)
                    foreach (var container in nearby)
                        if (sibling != node && container.Owner == sibling && Ask(container) is { } beside) return beside;
            return nearby.Select(FromContainerHierarchy).FirstOrDefault(service => service != null);
        }

        T? FromContainerHierarchy(IServiceContainer? container)
        {
            // Add is false for a container met before, which ends the walk and keeps shared
            // parents from being asked twice.
            for (; container != null && visited.Add(container); container = container.ParentContainer)
                if (Ask(container) is { } service) return service;
            return null;
        }

        T? Ask(IServiceContainer container)
        {
            try
            {
                return ask(container);
            }
            catch (Autofac.Core.DependencyResolutionException exception)
            {
                CrashReporter.LogHandledException(exception);
                // Null lets the search go on to the next container; other exceptions end it.
                return null;
            }
        }
    }
}
