using Autofac;

namespace Moxaris.Components.DI;

/// <summary>
/// A container of services that lives in the scene. It is built when its node becomes active, finds what its parent
/// scopes hold as well, and disposes its own services when it goes.
/// </summary>
public class MoxarisLifetimeScope : Component, IServiceContainer
{
    private ILifetimeScope? container;
    private MoxarisLifetimeScope? parent;
    private Action<ContainerBuilder>? configuration;
    private Node? overrideOwner;

    public Node? Owner => overrideOwner.OrNull() ?? Node;

    public IServiceContainer? ParentContainer => parent.OrNull();

    /// <summary>Why the scope has no container, if it couldn't be built.</summary>
    internal Exception? BuildFailure { get; private set; }

    /// <summary>All that a container does is new to the program, which takes long. Another thread makes one before any is needed.</summary>
    internal static void LookAhead() => Task.Run(() =>
    {
        var (ready, own) = (new ContainerBuilder(), new MoxarisContainerBuilder([]));
        ready.RegisterInstance("").ExternallyOwned();
        own.Register<object>();
        using var container = ready.Build();
        using var scope = container.BeginLifetimeScope(own.AddTo);
        scope.Resolve<IEnumerable<object>>();
    });

    /// <summary>A scope of the running scene. Its parent is the newest start-up group.</summary>
    public static T Create<T>(string scopeName, Action<ContainerBuilder>? configuration, Node? overrideOwner = null)
        where T : MoxarisLifetimeScope, new() => Make<T>(new Node(scopeName), null, configuration, overrideOwner);

    /// <summary>A scope that outlives the scene, without a parent.</summary>
    public static T CreateRoot<T>(string scopeName, Action<ContainerBuilder>? configuration, Node? overrideOwner = null)
        where T : MoxarisRootLifetimeScope, new()
    {
        var node = new Node(scopeName);
        Scenes.Keep(node);
        return Make<T>(node, null, configuration, overrideOwner);
    }

    /// <summary>A scope below this one; below a root scope it outlives the scene too.</summary>
    public T CreateChild<T>(string scopeName, Action<ContainerBuilder>? configuration, Node? overrideOwner = null)
        where T : MoxarisLifetimeScope, new()
    {
        var node = new Node(scopeName, this is MoxarisRootLifetimeScope ? null : Node);
        if (this is MoxarisRootLifetimeScope) Scenes.Keep(node);
        return Make<T>(node, this, configuration, overrideOwner);
    }

    /// <summary>Services are found by type alone here; only ready objects have ids.</summary>
    public object? Get(Type serviceType, string? id = null) =>
        string.IsNullOrEmpty(id) && container != null && container.TryResolve(serviceType, out var service) ? service : null;

    /// <summary>Every implementation that is registered as itself.</summary>
    public IReadOnlyList<object> GetCollection(Type serviceType) =>
        [.. TypeAnalyzer.FindImplementations(serviceType).Select(type => Get(type)).OfType<object>()];

    /// <summary>Releases the services now, and the scope's node at the end of the frame.</summary>
    public virtual void Dispose()
    {
        Release();
        Node.Destroy();
    }

    /// <summary>Registers what a scope of this class brings along.</summary>
    protected virtual void Install(MoxarisContainerBuilder builder) { }

    protected virtual void OnBuilt() { }

    protected override void OnCreated()
    {
        try
        {
            if (this is not MoxarisRootLifetimeScope)
            {
                ServiceManager.CheckAndRecreateSingletonScope();
                parent ??= ServiceManager.LastRootScope;
            }
            if (parent?.container != null)
            {
                container = parent.container.BeginLifetimeScope(Configure);
            }
            else
            {
                var builder = new ContainerBuilder();
                Configure(builder);
                container = builder.Build();
            }
            ServiceManager.RegisterContainer(this);
            OnBuilt();
        }
        catch (Exception exception)
        {
            BuildFailure = exception;
            CrashReporter.LogHandledException(exception);
        }
    }

    protected override void OnDestroyed() => Release();

    private static T Make<T>(Node node, MoxarisLifetimeScope? parent, Action<ContainerBuilder>? configuration, Node? owner)
        where T : MoxarisLifetimeScope, new() => node.Add<T>(scope =>
    {
        (scope.parent, scope.configuration, scope.overrideOwner) = (parent, configuration, owner);
        if (owner != null) owner.GetOrAdd<ScopeOwnerLifetimeEventHandler>().Destroyed += scope.Dispose;
    });

    private void Configure(ContainerBuilder builder)
    {
        var own = new MoxarisContainerBuilder([]);
        Install(own);
        own.AddTo(builder);
        configuration?.Invoke(builder);
    }

    private void Release()
    {
        ServiceManager.UnregisterContainer(this);
        var released = container;
        container = null;
        // Groups that started above a scope of ready objects go on using it after a newer one took its place.
        if (this is not MoxarisSingletonLifetimeScope) released?.Dispose();
    }
}

/// <summary>The services of one start-up group.</summary>
public class MoxarisRootLifetimeScope : MoxarisLifetimeScope;

/// <summary>The ready objects, so that services of the groups can ask for them in their constructors.</summary>
public sealed class MoxarisSingletonLifetimeScope : MoxarisRootLifetimeScope;

/// <summary>Tells when its node is destroyed.</summary>
public sealed class ScopeOwnerLifetimeEventHandler : Component
{
    public event Action? Destroyed;

    protected override void OnReleased() => Destroyed?.Invoke();
}
