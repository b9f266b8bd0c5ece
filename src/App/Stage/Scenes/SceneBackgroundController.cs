namespace Moxaris.Stage;

/// <summary>Shows what stands around the avatar, below its own node.</summary>
public sealed class SceneBackgroundController : Component, IDisposable
{
    private Ref<Node> currentBackgroundRef;

    public Node? CurrentBackground => currentBackgroundRef.Item;

    /// <summary>Takes over the reference, and puts its background in the place of the one before.</summary>
    public void ApplySceneBackground(Ref<Template> template)
    {
        Dispose();
        currentBackgroundRef = CreateRef.FromDependentResource(CreateRef.FromEngineObject(template.Item!.Make(Node)), template);
    }

    public void Dispose()
    {
        // It is gone only at the end of the frame.
        if (CurrentBackground.OrNull() is { } shown) shown.IsActive = false;
        currentBackgroundRef.Dispose();
    }

    protected override void OnReleased() => Dispose();
}
