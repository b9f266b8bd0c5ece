using Moxaris.Engine.Objects;
using Moxaris.Refs;

namespace Moxaris.Components.Spaces;

/// <summary>Shows what stands around the avatar, below its own node.</summary>
public sealed class SceneBackgroundController : Component, IDisposable
{
    private Ref<Node> _currentBackgroundRef;

    public Node? CurrentBackground => _currentBackgroundRef.Item;

    /// <summary>Takes over the reference, and puts its background in the place of the one before.</summary>
    public void ApplySceneBackground(Ref<Template> template)
    {
        Dispose();
        _currentBackgroundRef = CreateRef.FromDependentResource(CreateRef.FromEngineObject(template.Item!.Make(Node)), template);
    }

    public void Dispose()
    {
        // It is gone only at the end of the frame.
        if (CurrentBackground.OrNull() is { } shown) shown.IsActive = false;
        _currentBackgroundRef.Dispose();
    }

    protected override void OnReleased() => Dispose();
}
