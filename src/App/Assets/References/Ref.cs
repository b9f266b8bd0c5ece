namespace Moxaris.Refs;

/// <summary>
/// A counted reference to a loaded resource. Who holds it disposes it; the resource is released with the last one.
/// Copies of the value are the same single reference. The default value refers to nothing.
/// </summary>
public readonly record struct Ref : IDisposable
{
    private readonly GenerationalResourceReference? target;
    private readonly ulong generation;

    internal Ref(GenerationalResourceReference? target) =>
        (this.target, generation) = target is { IsAlive: true } ? (target, target.Generation) : default;

    public bool IsAlive => target != null && target.Generation == generation && target.IsAlive;

    public object? Item => IsAlive ? target!.Item : null;

    public Handle Handle => IsAlive ? target!.UntypedHandle : default;

    /// <summary>The same reference with its type: disposing either disposes both.</summary>
    public bool TryCast<T>(out Ref<T> reference)
    {
        reference = new(IsAlive ? target as GenerationalResourceReference<T> : null);
        return reference.IsAlive;
    }

    public void Dispose()
    {
        if (IsAlive) target!.Dispose();
    }
}

/// <inheritdoc cref="Ref"/>
public readonly record struct Ref<T> : IDisposable
{
    private readonly GenerationalResourceReference<T>? target;
    private readonly ulong generation;

    internal Ref(GenerationalResourceReference<T>? target) =>
        (this.target, generation) = target is { IsAlive: true } ? (target, target.Generation) : default;

    public bool IsAlive => target != null && target.Generation == generation && target.IsAlive;

    public T? Item => Handle.Resource;

    public Handle<T> Handle => IsAlive ? target!.Handle : default;

    public static implicit operator Ref(Ref<T> reference) => new(reference.IsAlive ? reference.target : null);

    /// <summary>A second reference to the same resource, to be disposed on its own.</summary>
    public Ref<T> New() => CreateRef.FromHandle(Handle);

    public void Dispose()
    {
        if (IsAlive) target!.Dispose();
    }
}
