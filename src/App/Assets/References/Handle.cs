namespace Moxaris.Refs;

/// <summary>Points to the owner of a resource without keeping the resource.</summary>
public readonly record struct Handle : IDisposable
{
    private readonly GenerationalResourceHandle? target;
    private readonly ulong generation;

    internal Handle(GenerationalResourceHandle? target) =>
        (this.target, generation) = target is { IsAlive: true } ? (target, target.Generation) : default;

    public bool IsAlive => target != null && target.Generation == generation && target.IsAlive;

    /// <summary>A further reference to the resource; an empty one when that is gone.</summary>
    public Ref NewReference() => IsAlive ? target!.NewReference() : default;

    /// <summary>Releases the resource though references may be left. Dispose those instead.</summary>
    public void Dispose()
    {
        if (IsAlive) target!.Dispose();
    }
}

/// <inheritdoc cref="Handle"/>
public readonly record struct Handle<T> : IDisposable
{
    private readonly GenerationalResourceHandle<T>? target;
    private readonly ulong generation;

    internal Handle(GenerationalResourceHandle<T>? target) =>
        (this.target, generation) = target is { IsAlive: true } ? (target, target.Generation) : default;

    /// <summary>Runs before the resource is released.</summary>
    public event Action<T> Releasing
    {
        add
        {
            if (IsAlive) target!.Releasing += value;
        }
        remove
        {
            if (IsAlive) target!.Releasing -= value;
        }
    }

    public bool IsAlive => target != null && target.Generation == generation && target.IsAlive;

    public T? Resource => IsAlive ? target!.Resource : default;

    public static implicit operator Handle(Handle<T> handle) => new(handle.IsAlive ? handle.target : null);

    /// <inheritdoc cref="Handle.Dispose"/>
    public void Dispose()
    {
        if (IsAlive) target!.Dispose();
    }

    internal void AddReference()
    {
        if (IsAlive) target!.AddReference();
    }

    internal void RemoveReference()
    {
        if (IsAlive) target!.RemoveReference();
    }
}
