using Moxaris.Engine.Objects;
using Moxaris.Refs;

namespace Moxaris.Components.Spaces;

/// <summary>Shows what stands around the avatar.</summary>
public sealed class SceneBackgroundController : Component, IDisposable
{
    /// <summary>Takes over the reference.</summary>
    public void ApplySceneBackground(Ref<Template> template) => throw new NotImplementedException();

    public void Dispose() => throw new NotImplementedException();
}
