/*
 * Holds the finished copy of an avatar that has a mesh and materials of its own, so it plays
 * animations without its source. MoxariBaker adds it to the copied root and calls Initialize;
 * until then it has no renderer, no component manager and nothing to dispose. From there it lives
 * until Dispose, which the end of its node also triggers. Requests to bake it again or to take a
 * snapshot are only logged and answered with null, while Clone still works through MoxariClone.
 */
using Moxaris.Engine.Animation;

namespace Moxaris.Components.Avatars;

/// <summary>An avatar that moves but can't be changed any more.</summary>
public sealed class MoxariBake : Component, IMoxari
{
    private IDisposable? resources;

    public string? Species { get; private set; }

    public string Lod { get; private set; } = AssetLod.Default;

    public Node Root => Node;

    public Animator? Animator { get; private set; }

    public SkinnedRenderer? Renderer { get; private set; }

    public MoxariComponentManager? Components { get; private set; }

    public bool IsDisposed { get; private set; }

    /// <summary>Never: it stays as it is.</summary>
    public event Action? RootRebuilt { add { } remove { } }

    /// <inheritdoc cref="RootRebuilt"/>
    public event Action? Rebuilt { add { } remove { } }

    public event Action? Disposed;

    public IMoxari? Clone() => IsDisposed ? null : MoxariClone.Create(this);

    public Task<IMoxari?> BakeAsync(Node? parent, bool pipelineBake = false)
    {
        CrashReporter.LogWarning("[MoxariBake] this moxari is already baked");
        return Task.FromResult<IMoxari?>(null);
    }

    public Task<IMoxariSnapshot?> TakeSnapshotAsync(Node? parent, bool pipelineBake = false)
    {
        CrashReporter.LogWarning("[MoxariBake] cannot take a snapshot of a baked moxari");
        return Task.FromResult<IMoxariSnapshot?>(null);
    }

    public void Dispose()
    {
        if (resources == null || IsDisposed) return;
        // Set before the node is destroyed, since that can lead back here through OnDestroyed and
        // must not run the steps twice.
        IsDisposed = true;
        Components?.RemoveAll(notify: true);
        Components = null;
        resources.Dispose();
        if (Node.IsAlive()) Node.Destroy();
        Disposed?.Invoke();
    }

    internal void Initialize(string? species, string lod, IDisposable resources)
    {
        Species = species;
        Lod = lod;
        this.resources = resources;
        Animator = Node.GetBelow<Animator>();
        Renderer = Node.GetBelow<SkinnedRenderer>();
        Components = new(this);
    }

    protected override void OnDestroyed() => Dispose();
}
