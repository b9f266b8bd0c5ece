using Moxaris.Engine.Animation;
using Moxaris.Engine.Objects;

namespace Moxaris.Components.Spaces;

/// <summary>Keeps a spot light on the avatar while it moves.</summary>
public sealed class SceneSpotLightController : Component
{
    public Animator? AvatarAnimator { get; set; }
}
