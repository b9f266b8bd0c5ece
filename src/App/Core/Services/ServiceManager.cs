using System.Reflection;
using System.Runtime.CompilerServices;

namespace Moxaris.Components.DI;

/// <summary>
/// Every service of the app is registered and found here. What is made here names the services that it needs in its
/// constructor. Others ask at each use, or when their scene begins, since a reload replaces all services.
/// </summary>
public static partial class ServiceManager
{
    private static readonly object nobody = new();
    private static readonly SingletonServiceContainer singletonServicesContainer = new();

    // Whoever asked is held weakly, or every list item that ever asked for a service would stay in memory.
    private static readonly ConditionalWeakTable<object, Dictionary<(Type, string?, bool), object>> resolvedServicesCache = [];

    private static CancellationTokenSource ending = new();

    /// <summary>Fires when the services of the moment are disposed. Give it to waits that only the app's state ends.</summary>
    public static CancellationToken Ended => ending.Token;

    static ServiceManager() => ProcessStatics.OnReset(Dispose);

    /// <summary>Registers a ready object under that type, and under those added to the result.</summary>
    public static ServiceRegistrationBuilder RegisterSelf<T>(this T instance, string? id = null) => RegisterService(instance, id);

    /// <inheritdoc cref="RegisterSelf{T}"/>
    public static ServiceRegistrationBuilder RegisterService<T>(T instance, string? id = null)
    {
        var registration = new ServiceRegistrationBuilder(singletonServicesContainer, instance, typeof(T), id);
        singletonContainerUpdated = true;
        return registration;
    }

    /// <inheritdoc cref="RegisterSelf{T}"/>
    public static ServiceRegistrationBuilder RegisterService<T1, T2>(T1 instance, string? id = null) => RegisterService(instance, id).As<T2>();

    /// <inheritdoc cref="RegisterSelf{T}"/>
    public static ServiceRegistrationBuilder RegisterService<T1, T2, T3>(T1 instance, string? id = null) => RegisterService(instance, id).As<T2, T3>();

    /// <inheritdoc cref="RegisterSelf{T}"/>
    public static ServiceRegistrationBuilder RegisterService<T1, T2, T3, T4>(T1 instance, string? id = null) => RegisterService(instance, id).As<T2, T3, T4>();

    /// <inheritdoc cref="RegisterSelf{T}"/>
    public static ServiceRegistrationBuilder RegisterAs<T1, T2>(this T1 instance, string? id = null) => RegisterService<T1, T2>(instance, id);

    /// <inheritdoc cref="RegisterSelf{T}"/>
    public static ServiceRegistrationBuilder RegisterAs<T1, T2, T3>(this T1 instance, string? id = null) => RegisterService<T1, T2, T3>(instance, id);

    /// <inheritdoc cref="RegisterSelf{T}"/>
    public static ServiceRegistrationBuilder RegisterAs<T1, T2, T3, T4>(this T1 instance, string? id = null) => RegisterService<T1, T2, T3, T4>(instance, id);

    /// <summary>The service, or null after a warning. Containers close to the caller are asked first.</summary>
    public static T? GetService<T>(this object? caller, string? id = null) where T : class => Get<T>(caller, id);

    /// <inheritdoc cref="GetService{T}"/>
    public static object? GetService(this object? caller, Type serviceType, string? id = null) => Get(serviceType, caller, id);

    /// <inheritdoc cref="GetService{T}"/>
    public static T? Get<T>(object? context = null, string? id = null) where T : class => (T?)Get(typeof(T), context, id);

    /// <summary>The service, for those who can't do without it.</summary>
    /// <exception cref="ServiceManagerException">It isn't there.</exception>
    public static T Need<T>(object? context = null) where T : class => TryGet<T>(context)
        ?? throw new ServiceManagerException(
            $"Nobody registered {typeof(T).Name}, or it could not be made, which was reported before. {context?.GetType().Name ?? "Somebody"} needs it.");

    /// <summary>For those who can do without it, such as while the app starts: a miss is no warning.</summary>
    public static T? TryGet<T>(object? context = null) where T : class => (T?)Look(typeof(T), context, null);

    public static object? Get(Type serviceType, object? context = null, string? id = null)
    {
        var service = Look(serviceType, context, id);
        if (service == null) ReportMiss(serviceType, context);
        return service;
    }

    /// <summary>
    /// Makes an object that is no service itself. Its constructor gets what is given here, and services for the rest;
    /// it may do without those that it has a default for.
    /// </summary>
    public static T Make<T>(params object[] given) where T : class
    {
        var constructor = typeof(T).GetConstructors().Single();
        return (T)constructor.Invoke(BindingFlags.DoNotWrapExceptions, null, [.. constructor.GetParameters().Select(Argument)], null);

        object? Argument(ParameterInfo parameter) =>
            given.FirstOrDefault(parameter.ParameterType.IsInstanceOfType) ?? Find(parameter.ParameterType, given.FirstOrDefault())
            ?? (parameter.HasDefaultValue ? parameter.DefaultValue
                : throw new ServiceManagerException($"{typeof(T).Name} needs a service that nobody registered: {parameter.ParameterType.Name}."));
    }

    public static bool HasService<T>(this object? caller, string? id = null) where T : class => GetService<T>(caller, id) != null;

    /// <summary>What the nearest container has of that type.</summary>
    public static IReadOnlyList<object> GetCollection(Type serviceType, object? context = null)
    {
        var answers = resolvedServicesCache.GetOrCreateValue(context ?? nobody);
        if (answers.TryGetValue((serviceType, null, true), out var known) && ((IReadOnlyList<object>)known).All(Exists))
            return (IReadOnlyList<object>)known;
        var services = ResolveService(context, container => container.GetCollection(serviceType)) ?? [];
        answers[(serviceType, null, true)] = services;
        return services;
    }

    public static IReadOnlyList<T> GetCollection<T>(object? context = null) => [.. GetCollection(typeof(T), context).Cast<T>()];

    public static LazyService<T> GetLazy<T>(object? context = null, string? id = null) where T : class =>
        new(() => Get<T>(context, id));

    public static LazyService<IReadOnlyList<T>> GetLazyCollection<T>(object? context = null) => new(() => GetCollection<T>(context));

    /// <summary>Disposes every service. The next start-up makes new ones.</summary>
    public static void Dispose()
    {
        startUp++;
        ending.Cancel();
        ending = new();
        foreach (var container in containers.Concat(rootScopes).ToArray()) CrashReporter.Guard(container.Dispose);
        CrashReporter.Guard(singletonServicesContainer.Dispose);
        containers.Clear();
        newestFirst.Clear();
        rootScopes.Clear();
        resolvedServicesCache.Clear();
        singletonLifetimeScope = null;
        IsAppInitialized = false;
    }

    private static object? Look(Type serviceType, object? context, string? id)
    {
        var answers = resolvedServicesCache.GetOrCreateValue(context ?? nobody);
        if (answers.TryGetValue((serviceType, id, false), out var known) && Exists(known)) return known;
        var service = Find(serviceType, context, id);
        if (service != null) answers[(serviceType, id, false)] = service;
        return service;
    }

    private static object? Find(Type serviceType, object? context, string? id = null) =>
        ResolveService(context, container => container.Get(serviceType, id) is { } found && Exists(found) ? found : null);

    private static bool Exists(object service) => service is not EngineObject { IsDestroyed: true };

    private static void ReportMiss(Type serviceType, object? context) => CrashReporter.LogWarning(
        $"Service of type {serviceType.Name} could not be resolved. Context: {context?.GetType().Name ?? "null"}");
}
