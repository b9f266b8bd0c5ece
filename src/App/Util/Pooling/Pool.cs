namespace Moxaris.Utils.Pooling;

public interface IPool
{
    object? Create();

    void Release(object? element);
}

public interface IPool<T>
{
    T? Create();

    void Release(T? element);
}

/// <summary>Is told which pool it came from, so that it can go back by itself.</summary>
public interface IAutoReleased
{
    void SetPoolForRelease(IPool pool);
}

/// <summary>
/// Hands out things that were given back before it makes new ones. Every thread has its own store: what was released
/// on one is never handed out on another.
/// </summary>
public sealed class Pool<T>(Func<T?>? factory = null) : IPool<T>, IPool, IDisposable
{
    private readonly Func<T?> factory = factory ?? (static () => default);
    private readonly ThreadLocal<Stack<T>> free = new(static () => new());
    private readonly ThreadLocal<HashSet<T>> released = new(static () => []);

    /// <summary>Nothing, when the pool is empty and has no factory.</summary>
    public T? Create()
    {
        if (!free.Value!.TryPop(out var element)) element = factory();
        if (element == null) return element;
        released.Value!.Remove(element);
        if (element is IAutoReleased returning) returning.SetPoolForRelease(this);
        return element;
    }

    /// <summary>Releasing twice is the same as once.</summary>
    public void Release(T? element)
    {
        if (element != null && released.Value!.Add(element)) free.Value!.Push(element);
    }

    object? IPool.Create() => Create();

    void IPool.Release(object? element)
    {
        if (element is T known) Release(known);
        else if (element != null) CrashReporter.LogError($"[Pool] Tried to release an instance of type {element.GetType()} on a pool of type {typeof(T)}");
    }

    public void Dispose()
    {
        free.Dispose();
        released.Dispose();
    }
}
