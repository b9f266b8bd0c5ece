using Moxaris.Components.Cameras;
using Moxaris.Engine.Animation;

namespace Moxaris.Components.Animations;

/// <summary>What the stage's avatar plays by, one controller for each occasion.</summary>
/// <param name="overrideAnimatorController">Its clip gives way to those of looks.</param>
public sealed class AnimatorSwitcherComponents(AnimatorController defaultAnimatorController, AnimatorController overrideAnimatorController,
    AnimatorController imagePlacementIdleAnimatorController, AnimatedCameraState animatedCameraState)
{
    /// <summary>A clip of a look begins.</summary>
    public event Action? OnAnimationLoopStarted;

    public AnimatorController DefaultAnimatorController => defaultAnimatorController;

    public AnimatorController OverrideAnimatorController => overrideAnimatorController;

    public AnimatorController ImagePlacementIdleAnimatorController => imagePlacementIdleAnimatorController;

    public AnimatedCameraState AnimatedCameraState => animatedCameraState;

    /// <summary>That of the avatar on the stage.</summary>
    public Animator? BodyAnimator { get; set; }

    internal void TellLoopStarted() => OnAnimationLoopStarted?.Invoke();
}
