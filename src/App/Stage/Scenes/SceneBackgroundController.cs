using Moxaris.Engine.Objects;
using Moxaris.Refs;

namespace Moxaris.Components.Spaces;

/// <summary>Shows what stands around the avatar, below its own node.</summary>
public sealed class SceneBackgroundController : Component, IDisposable
{
    private Ref<Node> _currentBackgroundRef;

    public Node? CurrentBackground => _currentBackgroundRef.Item;

    /// <summary>Takes over the reference. One to nothing leaves the stage as it is.</summary>
    public void ApplySceneBackground(Ref<Template> template)
    {
        if (template.Item is not { } background)
        {
            template.Dispose();
            CrashReporter.LogError("The background of a scene could not be loaded.");
            return;
        }
        Dispose();
        _currentBackgroundRef = CreateRef.FromDependentResource(CreateRef.FromEngineObject(background.Make(Node)), template);
    }

    public void Dispose() => _currentBackgroundRef.Dispose();

    protected override void OnReleased() => Dispose();
}
