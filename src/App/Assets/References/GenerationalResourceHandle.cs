using System.Diagnostics;

namespace Moxaris.Refs;

/// <summary>
/// Owns one resource and counts the references to it. Released objects are used again under a new generation, so that
/// values which point to an earlier use are dead.
/// </summary>
internal abstract class GenerationalResourceHandle : IDisposable
{
    public ulong Generation { get; protected set; }

    public int ReferenceCount { get; protected set; }

    public abstract bool IsAlive { get; }

    public abstract object? Item { get; }

    public abstract Ref NewReference();

    public void AddReference() => ReferenceCount++;

    public void RemoveReference()
    {
        if (--ReferenceCount <= 0) Dispose();
    }

    public abstract void Dispose();
}

/// <inheritdoc/>
internal sealed class GenerationalResourceHandle<T> : GenerationalResourceHandle
{
    private static readonly Stack<GenerationalResourceHandle<T>> pool = [];

    private IResource<T>? resource;
    private StackTrace? creationStackTrace;
    private bool isReclaimed;
    private int countedAt;

    private GenerationalResourceHandle() { }

    // Somebody dropped the handle without releasing it. What it owns may only be released on the main thread.
    ~GenerationalResourceHandle()
    {
        isReclaimed = true;
        var generation = Generation;
        LoopContext.Post(() =>
        {
            if (resource == null || Generation != generation) return;
            CrashReporter.LogWarning(
                $"[Refs] A resource handle to {Resource} with {ReferenceCount} alive references has been released by the garbage collector. " +
                "The handle should have been released by disposing all its references" +
                (creationStackTrace == null ? ""
                    : ".\nHandle creation stack trace:\n" + creationStackTrace.GetCleanStackTraceWithFileLinks(ignoreFramesWithoutFileInfo: false)));
            Release();
        });
    }

    /// <summary>Runs before the resource is released.</summary>
    public event Action<T>? Releasing;

    public override bool IsAlive => resource != null;

    public T? Resource => resource == null ? default : resource.Resource;

    public override object? Item => Resource;

    public static GenerationalResourceHandle<T> New(IResource<T> resource)
    {
        if (pool.TryPop(out var handle)) GC.ReRegisterForFinalize(handle);
        else handle = new();
        handle.Generation++;
        handle.resource = resource;
        handle.creationStackTrace = CreationStackTrace();
        handle.countedAt = LiveHandles.Add(typeof(T));
        ReferencedResourcesTracker.TrackHandle(handle);
        return handle;
    }

    public override Ref NewReference() => CreateRef.FromHandle(new Handle<T>(this));

    public override void Dispose()
    {
        if (resource == null) return;
        if (ReferenceCount > 0)
            CrashReporter.LogWarning(
                $"[Refs] A resource handle to {Resource} is being disposed manually while still having {ReferenceCount} alive references. " +
                    "You should avoid disposing handles manually");
        Release();
        if (isReclaimed) return;
        GC.SuppressFinalize(this);
        pool.Push(this);
    }

    // Too slow for users' builds.
    private static StackTrace? CreationStackTrace() =>
#if DEBUG
        new(skipFrames: 2, fNeedFileInfo: true);
#else
        null;
#endif

    private void Release()
    {
        var resource = Resource;
        foreach (var listener in Delegate.EnumerateInvocationList(Releasing)) Try(() => listener(resource!));
        Try(this.resource!.Dispose);
        (ReferenceCount, Releasing, this.resource) = (0, null, null);
        LiveHandles.Remove(typeof(T), countedAt);

        void Try(Action step)
        {
            try
            {
                step();
            }
            catch (Exception exception)
            {
                CrashReporter.LogError($"[Refs] exception thrown when disposing resource: {resource}\n{exception}");
            }
        }
    }
}
