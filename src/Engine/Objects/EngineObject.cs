namespace Moxaris.Engine.Objects;

/// <summary>
/// Whatever can be destroyed: nodes, components, textures, sprites, materials, meshes.
/// A destroyed object keeps its identity, so it stays a valid dictionary key; ask <see cref="Liveness.IsAlive"/>.
/// </summary>
public abstract class EngineObject
{
    public string Name { get; set; } = "";

    public bool IsDestroyed { get; private set; }

    /// <summary>Takes effect at the end of the frame; until then the object is alive and searches find it.</summary>
    public void Destroy() => Destruction.Schedule(this);

    public void DestroyImmediate()
    {
        if (IsDestroyed) return;
        OnDestroying();
        IsDestroyed = true;
    }

    /// <summary>Releases what the object holds. Runs once, while the object still counts as alive.</summary>
    protected virtual void OnDestroying() { }

    public override string ToString() => $"{Name} ({GetType().Name})";
}

public static class Liveness
{
    /// <summary>False for null and for destroyed objects. Use it wherever "exists" or "missing" is meant.</summary>
    public static bool IsAlive([System.Diagnostics.CodeAnalysis.NotNullWhen(true)] this EngineObject? thing) =>
        thing is { IsDestroyed: false };

    /// <summary>The object itself, or null when it is destroyed, for use with ?. and ??.</summary>
    public static T? OrNull<T>(this T? thing) where T : EngineObject => thing.IsAlive() ? thing : null;
}

/// <summary>The destructions that wait for the end of the frame.</summary>
public static class Destruction
{
    private static readonly List<EngineObject> waiting = [];

    internal static void Schedule(EngineObject thing)
    {
        if (!thing.IsDestroyed) waiting.Add(thing);
    }

    /// <summary>Destroys what was scheduled, and what those destructions schedule in turn.</summary>
    internal static void Flush()
    {
        for (var i = 0; i < waiting.Count; i++) waiting[i].DestroyImmediate();
        waiting.Clear();
    }
}
