namespace Moxaris.Components.DI;

/// <summary>Something that the service manager can ask for services.</summary>
public interface IServiceContainer : IDisposable
{
    /// <summary>The node that the container belongs to. Objects near it ask this container first.</summary>
    Node? Owner { get; }

    /// <summary>The container to ask when this one has no answer.</summary>
    IServiceContainer? ParentContainer { get; }

    object? Get(Type serviceType, string? id = null);

    T? Get<T>(string? id = null) where T : class => (T?)Get(typeof(T), id);

    IReadOnlyList<object> GetCollection(Type serviceType);

    IReadOnlyList<T> GetCollection<T>() => [.. GetCollection(typeof(T)).Cast<T>()];
}
