using Autofac;

namespace Moxaris.Components.DI;

// Starts the services in groups, lowest order first. Each group can use the services of those before it.
public static partial class ServiceManager
{
    // Counts the disposals, so that a start-up that is overtaken by a reload notices.
    private static int startUp;

    internal static bool IsAppInitialized { get; private set; }

    /// <summary>
    /// Starts all services: the given installers and initializers, then those that are marked to join by themselves.
    /// Of one type only the first is used. Fails as soon as one of them does.
    /// </summary>
    public static async Task InitializeAppAsync(
        IEnumerable<IMoxarisInstaller>? customInstallers = null, IEnumerable<IMoxarisInitializer>? customInitializers = null,
        bool disableAutoResolve = false, AutoResolverSettings? overrideSettings = null)
    {
        if (IsAppInitialized)
        {
            CrashReporter.LogHandledException(new ServiceManagerException(
                "App was already initialized, if you need to re-initialize make sure to call ServiceManager.Dispose first."));
            return;
        }
        CheckAndRecreateSingletonScope();
        await NextStep();
        if (!disableAutoResolve) await AutoResolver.LookAhead();
        var installers = (customInstallers ?? []).Concat(disableAutoResolve ? [] : AutoResolver.GetAutoInstallers(overrideSettings));
        var initializers = (customInitializers ?? []).Concat(disableAutoResolve ? [] : AutoResolver.GetAutoInitializers(overrideSettings));
        await CreateScopeAsync(null, [.. installers], [.. initializers], appWide: true);
        IsAppInitialized = true;
    }

    /// <summary>Starts further services, for the whole app or for as long as their owner lives.</summary>
    public static async Task CreateScopeAsync(
        Node? scopeOwner, IReadOnlyList<IMoxarisInstaller>? installers, IReadOnlyList<IMoxarisInitializer>? initializers = null,
        bool appWide = false)
    {
        var started = startUp;
        var owner = appWide ? Scenes.Kept.Name : scopeOwner?.Name ?? Scenes.Active.Name;
        var groups = (installers ?? []).Concat<IGroupedOperation>(initializers ?? [])
            .DistinctBy(member => member is MoxarisActionInstaller ? member : (object)member.GetType())
            .GroupBy(member => member.OperationOrder)
            .OrderBy(group => group.Key);
        var builders = new List<MoxarisContainerBuilder>();
        MoxarisLifetimeScope? previous = null;
        foreach (var group in groups)
        {
            if (appWide) await NextStep();
            IMoxarisInstaller[] groupInstallers = [.. group.OfType<IMoxarisInstaller>()];
            if (groupInstallers.Length > 0)
            {
                var name = $"Lifetime Scope Group: {group.Key} - Owner: {owner}";
                void Configure(ContainerBuilder builder) => Install(groupInstallers, builders, builder);
                var scope = appWide ? CreateRootScope(name, Configure)
                    : previous != null ? previous.CreateChild<MoxarisLifetimeScope>(name, Configure, scopeOwner)
                    : MoxarisLifetimeScope.Create<MoxarisLifetimeScope>(name, Configure, scopeOwner);
                if (scope.BuildFailure != null)
                    throw new InvalidOperationException($"The services of group {group.Key} could not be registered.", scope.BuildFailure);
                previous = scope;
                if (appWide) await NextStep();
            }
            foreach (var together in group.OfType<IMoxarisInitializer>().GroupBy(step => step.InitializationOrder).OrderBy(steps => steps.Key))
            {
                await RunTogether([.. together]);
                StopIfDisposedSince(started);
            }
        }
    }

    /// <summary>What starts runs for the first time, so each step of the app's own start has a frame for itself.</summary>
    private static async Task NextStep()
    {
        var started = startUp;
        await Waits.NextFrame();
        StopIfDisposedSince(started);
    }

    private static void StopIfDisposedSince(int started)
    {
        if (started != startUp) throw new OperationCanceledException("The services were disposed while they started.");
    }

    private static void Install(IMoxarisInstaller[] installers, List<MoxarisContainerBuilder> previousBuilders, ContainerBuilder builder)
    {
        var registrations = new MoxarisContainerBuilder(previousBuilders);
        foreach (var installer in installers)
        {
            registrations.SetCurrentInstaller(installer);
            installer.Install(registrations);
        }
        registrations.AddTo(builder);
    }

    private static MoxarisLifetimeScope CreateRootScope(string name, Action<ContainerBuilder> configure)
    {
        var scope = LastRootScope == null
            ? MoxarisLifetimeScope.CreateRoot<MoxarisRootLifetimeScope>(name, configure)
            : LastRootScope.CreateChild<MoxarisRootLifetimeScope>(name, configure);
        rootScopes.Add(scope);
        return scope;
    }

    // The first failure ends the wait: the others may take long, and the start-up is lost anyway.
    private static async Task RunTogether(IMoxarisInitializer[] initializers)
    {
        var done = new Completion();
        var left = initializers.Length;
        foreach (var initializer in initializers) Run(initializer);
        await done;

        async void Run(IMoxarisInitializer initializer)
        {
            try
            {
                await initializer.Initialize();
                if (--left == 0) done.TrySetResult();
            }
            catch (Exception exception)
            {
                CrashReporter.LogHandledException(
                    new ServiceManagerException($"{initializer.GetType().Name} failed to initialize.", exception));
                done.TrySetException(exception);
            }
        }
    }
}
