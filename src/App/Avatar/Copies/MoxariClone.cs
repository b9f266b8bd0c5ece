/*
 * Mirrors a live avatar by copying its nodes under a node of its own, and copies them anew when
 * the original reports a rebuild. Create subscribes to the original's events and then builds the
 * first copy; components that the original gains or loses later are matched through
 * originalToClone. Species, LOD, baking and snapshots are passed on to the original, while
 * Animator, Renderer and Components belong to the copy. When the original is disposed or the
 * clone's node is destroyed, Dispose unsubscribes and takes the copy down.
 */
using System.Numerics;
using Moxaris.Engine.Animation;

namespace Moxaris.Components.Avatars;

/// <summary>Shows an avatar a second time somewhere else. It always looks like its original, and goes with it.</summary>
public sealed class MoxariClone : Component, IMoxari
{
    /// <summary>
    /// From the original's component to its copy here. A removal names only the original's one, so
    /// the copy has to be found through this.
    /// </summary>
    private readonly Dictionary<MoxariComponent, MoxariComponent> originalToClone = [];
    private IMoxari original = null!;
    private Node? copy;

    public string? Species => original.Species;

    public string Lod => original.Lod;

    public Node Root => Node;

    public Animator? Animator { get; private set; }

    public SkinnedRenderer? Renderer { get; private set; }

    public MoxariComponentManager? Components { get; private set; }

    public bool IsDisposed { get; private set; }

    public event Action? RootRebuilt;

    public event Action? Rebuilt;

    public event Action? Disposed;

    public static MoxariClone Create(IMoxari source)
    {
        var clone = new Node($"Moxari Clone ({source.Root.Name})").Add<MoxariClone>();
        (clone.original, clone.Components) = (source, new(clone));
        source.Disposed += clone.Dispose;
        source.Rebuilt += clone.Rebuild;
        if (source.Components is { } components)
        {
            components.ComponentAdded += clone.OnOriginalComponentAdded;
            components.ComponentRemoved += clone.OnOriginalComponentRemoved;
        }
        clone.Rebuild();
        MoxariReference.Create(clone, clone.Node, disposeOnDestroy: false);
        return clone;
    }

    /// <summary>Another one of the same original.</summary>
    public IMoxari? Clone() => IsDisposed ? null : Create(original);

    public Task<IMoxari?> BakeAsync(Node? parent, bool pipelineBake = false) => original.BakeAsync(parent, pipelineBake);

    public Task<IMoxariSnapshot?> TakeSnapshotAsync(Node? parent, bool pipelineBake = false) => original.TakeSnapshotAsync(parent, pipelineBake);

    public void Dispose()
    {
        if (IsDisposed) return;
        IsDisposed = true;
        // The original may have let go of its manager before it raised Disposed, as MoxariBake
        // does, hence the check.
        if (original.Components is { } components)
        {
            components.ComponentAdded -= OnOriginalComponentAdded;
            components.ComponentRemoved -= OnOriginalComponentRemoved;
        }
        Components?.RemoveAll(notify: true);
        Components = null;
        originalToClone.Clear();
        original.Disposed -= Dispose;
        original.Rebuilt -= Rebuild;
        if (Node.IsAlive()) Node.Destroy();
        Disposed?.Invoke();
    }

    protected override void OnDestroyed()
    {
        // A component that didn't come from Create has no original, and Dispose needs one.
        if (original != null) Dispose();
    }

    private void Rebuild()
    {
        // Values is a live view of the map, so the copies are removed before the map is cleared.
        Components!.Remove(originalToClone.Values, notify: true);
        originalToClone.Clear();
        // The new copy takes over the placement of the old one, which must be read before that is
        // destroyed. The first copy starts at the origin, unrotated and at scale 1.
        var (position, rotation, scale) = copy.IsAlive() ? (copy.LocalPosition, copy.LocalRotation, copy.LocalScale)
            : (Vector3.Zero, Quaternion.Identity, Vector3.One);
        copy.OrNull()?.DestroyImmediate();
        var wasActive = Node.IsActive;
        Node.IsActive = false;
        copy = MoxariUtilities.CloneRoot(original, Node)!;
        (copy.LocalPosition, copy.LocalRotation, copy.LocalScale) = (position, rotation, scale);
        (Animator, Renderer) = (copy.GetBelow<Animator>(includeInactive: true), copy.GetBelow<SkinnedRenderer>(includeInactive: true));
        Node.IsActive = wasActive;
        foreach (var component in original.Components?.All ?? []) OnOriginalComponentAdded(component);
        RootRebuilt?.Invoke();
        Rebuilt?.Invoke();
    }

    private void OnOriginalComponentAdded(MoxariComponent component)
    {
        var copy = component.Copy();
        // Only what the manager accepted is remembered, so a refused copy isn't looked for on a
        // later removal.
        if (Components?.Add(copy, notify: true) == true) originalToClone[component] = copy;
    }

    private void OnOriginalComponentRemoved(MoxariComponent component)
    {
        if (originalToClone.Remove(component, out var copy)) Components?.Remove(copy, notify: true);
    }
}
