namespace Moxaris.Components.DI;

/// <summary>
/// Every service of the app is registered and found here. Ask at each use and keep no service: a reload replaces them.
/// </summary>
public static class ServiceManager
{
    private static readonly SingletonServiceContainer _singletonServicesContainer = new();

    /// <summary>Registers a ready object under that type, and under those added to the result.</summary>
    public static ServiceRegistrationBuilder RegisterSelf<T>(T instance, string? id = null) => RegisterService(instance, id);

    /// <inheritdoc cref="RegisterSelf{T}"/>
    public static ServiceRegistrationBuilder RegisterService<T>(T instance, string? id = null) =>
        new(_singletonServicesContainer, instance, typeof(T), id);

    /// <summary>The service, or null after a warning. Containers close to the caller are asked first.</summary>
    public static T? GetService<T>(object? caller, string? id = null) where T : class => Get<T>(caller, id);

    /// <inheritdoc cref="GetService{T}"/>
    public static T? Get<T>(object? context = null, string? id = null) where T : class => (T?)Get(typeof(T), context, id);

    public static object? Get(Type serviceType, object? context = null, string? id = null)
    {
        if (_singletonServicesContainer.Get(serviceType, id) is { } service) return service;
        CrashReporter.LogWarning(
            $"Service of type {serviceType.Name} could not be resolved. Context: {context?.GetType().Name ?? "null"}");
        return null;
    }

    public static bool HasService<T>(object? caller, string? id = null) where T : class => GetService<T>(caller, id) != null;

    public static void Dispose() => _singletonServicesContainer.Dispose();
}
