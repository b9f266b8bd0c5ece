namespace Moxaris.Components.DI;

/// <summary>Ready objects by service type and, where one type has several, by an id.</summary>
public sealed class SingletonServiceContainer : IServiceContainer
{
    private readonly OrderedDictionary<(Type Type, string Id), object> identifiedServiceRegistry = [];
    private readonly OrderedDictionary<Type, object> anonymousServiceRegistry = [];

    public Engine.Objects.Node? Owner => null;

    public IServiceContainer? ParentContainer => null;

    public void Register(object? instance, Type serviceType, string? id = null)
    {
        if (instance == null) throw new InvalidOperationException($"Can't register null instance {serviceType.FullName}");
        if (string.IsNullOrEmpty(id)) anonymousServiceRegistry[serviceType] = instance;
        else identifiedServiceRegistry[(serviceType, id)] = instance;
    }

    /// <summary>Without an id, the object registered without one, else the first that has one.</summary>
    public object? Get(Type serviceType, string? id = null)
    {
        if (!string.IsNullOrEmpty(id)) return identifiedServiceRegistry.GetValueOrDefault((serviceType, id));
        return anonymousServiceRegistry.GetValueOrDefault(serviceType) ?? GetCollection(serviceType).FirstOrDefault() ?? Lazily(serviceType);
    }

    /// <summary>Whoever names a <see cref="Lazy{T}"/> gets ready objects so, too.</summary>
    private object? Lazily(Type serviceType) =>
        serviceType.IsConstructedGenericType && serviceType.GetGenericTypeDefinition() == typeof(Lazy<>)
            && Get(serviceType.GenericTypeArguments[0]) is { } ready ? Activator.CreateInstance(serviceType, ready) : null;

    /// <summary>The objects of that type that have an id.</summary>
    public IReadOnlyList<object> GetCollection(Type serviceType) =>
        [.. identifiedServiceRegistry.Where(entry => entry.Key.Type == serviceType).Select(entry => entry.Value)];

    /// <summary>Each object with its service types; one that has only ids, with the type of its first.</summary>
    public IReadOnlyDictionary<object, List<Type>> GetAllServices()
    {
        var services = new OrderedDictionary<object, List<Type>>(ReferenceEqualityComparer.Instance);
        foreach (var (type, instance) in anonymousServiceRegistry)
        {
            if (!services.TryGetValue(instance, out var types)) services[instance] = types = [];
            types.Add(type);
        }
        foreach (var ((type, _), instance) in identifiedServiceRegistry) services.TryAdd(instance, [type]);
        return services;
    }

    public void Clear()
    {
        identifiedServiceRegistry.Clear();
        anonymousServiceRegistry.Clear();
    }

    /// <summary>Disposes the objects that have an id, and empties itself. It can be filled again.</summary>
    public void Dispose()
    {
        foreach (var instance in identifiedServiceRegistry.Values.ToArray()) (instance as IDisposable)?.Dispose();
        Clear();
    }
}

/// <summary>Adds further types under which a ready object is found.</summary>
public sealed class ServiceRegistrationBuilder
{
    private readonly SingletonServiceContainer container;
    private readonly object instance;
    private readonly string? id;

    internal ServiceRegistrationBuilder(SingletonServiceContainer container, object? instance, Type instanceType, string? id = null)
    {
        container.Register(instance, instanceType, id);
        (this.container, this.instance, this.id) = (container, instance!, id);
    }

    public ServiceRegistrationBuilder AsSelf() => As(instance.GetType());

    public ServiceRegistrationBuilder AsImplementedInterfaces() => As(instance.GetType().GetInterfaces());

    public ServiceRegistrationBuilder As<T>() => As(typeof(T));

    public ServiceRegistrationBuilder As<T1, T2>() => As(typeof(T1), typeof(T2));

    public ServiceRegistrationBuilder As<T1, T2, T3>() => As(typeof(T1), typeof(T2), typeof(T3));

    public ServiceRegistrationBuilder As<T1, T2, T3, T4>() => As(typeof(T1), typeof(T2), typeof(T3), typeof(T4));

    private ServiceRegistrationBuilder As(params Type[] serviceTypes)
    {
        foreach (var type in serviceTypes) container.Register(instance, type, id);
        return this;
    }
}
