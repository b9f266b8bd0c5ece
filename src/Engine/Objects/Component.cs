using System.Collections;
using Moxaris.Engine.Loop;

namespace Moxaris.Engine.Objects;

/// <summary>
/// Behaviour or data on a node. Hooks run in this order: created (once), enabled, start (once, before the first
/// update), fixed update, update, late update, disabled, destroyed. None runs before the node is first active in its scene.
/// </summary>
public abstract class Component : EngineObject
{
    private CancellationTokenSource? lifetime;

    [Authored] private bool enabled = true;

    public Node Node { get; internal set; } = null!;

    public bool Enabled
    {
        get => enabled;
        set
        {
            if (enabled == value) return;
            enabled = value;
            ComponentHooks.Refresh(this);
        }
    }

    public bool IsActiveAndEnabled => enabled && !IsDestroyed && Node.IsActiveInHierarchy;

    /// <summary>Fires when the component is destroyed.</summary>
    public CancellationToken Lifetime
    {
        get
        {
            lifetime ??= new();
            if (IsDestroyed) lifetime.Cancel();
            return lifetime.Token;
        }
    }

    internal bool HasCreated { get; set; }

    internal bool HasStarted { get; set; }

    internal bool IsRunning { get; set; }

    public T? Get<T>() where T : class => Node.Get<T>();

    /// <summary>Runs the steps up to the first yield now, then once a frame while the node is active.</summary>
    public Routine StartRoutine(IEnumerator steps) => Routines.Start(this, steps);

    public void StopRoutines() => Routines.StopAll(this);

    protected internal virtual void OnCreated() { }

    protected internal virtual void OnEnabled() { }

    protected internal virtual void OnStart() { }

    /// <summary>Runs once for every <see cref="FrameLoop.FixedDelta"/> that has passed: in some frames not at all, in others several times.</summary>
    protected internal virtual void OnFixedUpdate() { }

    protected internal virtual void OnUpdate() { }

    protected internal virtual void OnLateUpdate() { }

    protected internal virtual void OnDisabled() { }

    protected internal virtual void OnDestroyed() { }

    protected internal virtual void OnQuitting() { }

    /// <summary>Runs when the component was added to its node or copied, also while that is inactive.</summary>
    protected internal virtual void OnAttached() { }

    protected sealed override void OnDestroying()
    {
        Routines.StopAll(this);
        ComponentHooks.Remove(this);
        lifetime?.Cancel();
        OnReleased();
        Node.Detach(this);
    }

    /// <summary>Runs at the destruction of every component, also of one that never was active.</summary>
    protected virtual void OnReleased() { }
}
