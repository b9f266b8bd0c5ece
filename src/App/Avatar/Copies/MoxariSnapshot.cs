/*
 * Holds a still copy of an avatar: MoxariBaker.TakeSnapshot hands it the mesh and materials
 * through Initialize, and Dispose, also reached when the node is destroyed, releases them, removes
 * the node and tells listeners.
 */
namespace Moxaris.Components.Avatars;

/// <inheritdoc cref="IMoxariSnapshot"/>
public sealed class MoxariSnapshot : Component, IMoxariSnapshot
{
    private IDisposable? resources;

    public string? Species { get; private set; }

    public bool IsDisposed { get; private set; }

    public event Action? Disposed;

    public void Dispose()
    {
        if (resources == null || IsDisposed) return;
        IsDisposed = true;
        resources.Dispose();
        if (Node.IsAlive()) Node.Destroy();
        Disposed?.Invoke();
    }

    internal void Initialize(string? species, IDisposable resources) => (Species, this.resources) = (species, resources);

    protected override void OnDestroyed() => Dispose();
}
