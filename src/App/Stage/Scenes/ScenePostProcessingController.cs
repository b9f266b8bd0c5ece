using Moxaris.Engine.Objects;
using Moxaris.Models;

namespace Moxaris.Components.Spaces;

/// <summary>Finishes the stage's picture as a scene asks.</summary>
public sealed class ScenePostProcessingController : Component
{
    public void ApplyScenePostProcessing(ScenePostProcessing? scenePostProcessing) => throw new NotImplementedException();
}
