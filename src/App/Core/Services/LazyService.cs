namespace Moxaris.Components.DI;

/// <summary>A service that is looked up when it is first needed, and again until it is there.</summary>
public sealed class LazyService<T>(Func<T?> factoryMethod) where T : class
{
    private readonly Lock gate = new();
    private T? lazyInstance;

    public T? Instance
    {
        get
        {
            lock (gate) return lazyInstance ??= factoryMethod();
        }
    }

    /// <summary>Looks once a frame, that many times, and fails then.</summary>
    public async Task<T> GetInstanceAsync(int timeoutFrameCount = 1)
    {
        for (var frame = 0; frame < timeoutFrameCount; frame++)
        {
            if (Instance is { } service) return service;
            await Waits.NextFrame();
        }
        throw new TimeoutException("Failed to get the service instance within the timeout period.");
    }
}
