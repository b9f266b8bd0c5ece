using System.Numerics;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Objects;

namespace Moxaris.Components.Avatars;

/// <summary>Shows an avatar a second time somewhere else. It always looks like its original, and goes with it.</summary>
public sealed class MoxariClone : Component, IMoxari
{
    private readonly Dictionary<MoxariComponent, MoxariComponent> _originalToClone = [];
    private IMoxari _original = null!;
    private Node? _copy;

    public string? Species => _original.Species;

    public string Lod => _original.Lod;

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
        (clone._original, clone.Components) = (source, new(clone));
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
    public IMoxari? Clone() => IsDisposed ? null : Create(_original);

    public Task<IMoxari?> BakeAsync(Node? parent, bool pipelineBake = false) => _original.BakeAsync(parent, pipelineBake);

    public Task<IMoxariSnapshot?> TakeSnapshotAsync(Node? parent, bool pipelineBake = false) => _original.TakeSnapshotAsync(parent, pipelineBake);

    public void Dispose()
    {
        if (IsDisposed) return;
        IsDisposed = true;
        if (_original.Components is { } components)
        {
            components.ComponentAdded -= OnOriginalComponentAdded;
            components.ComponentRemoved -= OnOriginalComponentRemoved;
        }
        Components?.RemoveAll(notify: true);
        Components = null;
        _originalToClone.Clear();
        _original.Disposed -= Dispose;
        _original.Rebuilt -= Rebuild;
        if (Node.IsAlive()) Node.Destroy();
        Disposed?.Invoke();
    }

    protected override void OnDestroyed()
    {
        if (_original != null) Dispose();
    }

    private void Rebuild()
    {
        Components!.Remove(_originalToClone.Values, notify: true);
        _originalToClone.Clear();
        var (position, rotation, scale) = _copy.IsAlive() ? (_copy.LocalPosition, _copy.LocalRotation, _copy.LocalScale) : (Vector3.Zero, Quaternion.Identity, Vector3.One);
        _copy.OrNull()?.DestroyImmediate();
        var wasActive = Node.IsActive;
        Node.IsActive = false;
        _copy = MoxariUtilities.CloneRoot(_original, Node)!;
        (_copy.LocalPosition, _copy.LocalRotation, _copy.LocalScale) = (position, rotation, scale);
        (Animator, Renderer) = (_copy.GetBelow<Animator>(includeInactive: true), _copy.GetBelow<SkinnedRenderer>(includeInactive: true));
        Node.IsActive = wasActive;
        foreach (var component in _original.Components?.All ?? []) OnOriginalComponentAdded(component);
        RootRebuilt?.Invoke();
        Rebuilt?.Invoke();
    }

    private void OnOriginalComponentAdded(MoxariComponent component)
    {
        var copy = component.Copy();
        if (Components?.Add(copy, notify: true) == true) _originalToClone[component] = copy;
    }

    private void OnOriginalComponentRemoved(MoxariComponent component)
    {
        if (_originalToClone.Remove(component, out var copy)) Components?.Remove(copy, notify: true);
    }
}
