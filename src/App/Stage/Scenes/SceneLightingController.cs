using Moxaris.Engine.Animation;
using Moxaris.Engine.Objects;
using Moxaris.Models;

namespace Moxaris.Components.Spaces;

/// <summary>Has the stage's five lights, its ambient light and its fog.</summary>
public sealed class SceneLightingController : Component
{
    public SceneSpotLightController? SpotLightController { get; set; }

    public void ApplySceneLighting(SceneLighting? sceneLightingData) => throw new NotImplementedException();

    /// <param name="animator">Of the avatar that lights follow.</param>
    public void InitializeAnimatorTargetBoneTransform(Animator? animator) => throw new NotImplementedException();
}
