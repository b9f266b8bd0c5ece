namespace Moxaris.Refs;

/// <summary>One count on a handle. Dropped without being disposed, it gives the count back all the same, only later.</summary>
internal abstract class GenerationalResourceReference : IDisposable
{
    public ulong Generation { get; protected set; }

    public bool IsAlive { get; protected set; }

    public abstract object? Item { get; }

    public abstract Handle UntypedHandle { get; }

    public abstract void Dispose();
}

/// <inheritdoc/>
internal sealed class GenerationalResourceReference<T> : GenerationalResourceReference
{
    private static readonly Stack<GenerationalResourceReference<T>> pool = [];

    private GenerationalResourceReference() { }

    ~GenerationalResourceReference()
    {
        if (!IsAlive) return;
        var generation = Generation;
        LoopContext.Post(() =>
        {
            // Something that was reclaimed along with it may have disposed it by now, and it may serve another holder.
            if (Generation == generation) Release();
        });
    }

    public Handle<T> Handle { get; private set; }

    public override object? Item => Handle.Resource;

    public override Handle UntypedHandle => Handle;

    public static GenerationalResourceReference<T> New(Handle<T> handle)
    {
        if (pool.TryPop(out var reference)) GC.ReRegisterForFinalize(reference);
        else reference = new();
        reference.Generation++;
        reference.IsAlive = true;
        reference.Handle = handle;
        handle.AddReference();
        return reference;
    }

    public override void Dispose()
    {
        if (!IsAlive) return;
        Release();
        GC.SuppressFinalize(this);
        pool.Push(this);
    }

    private void Release()
    {
        if (!IsAlive) return;
        IsAlive = false;
        Handle.RemoveReference();
        Handle = default;
    }
}
