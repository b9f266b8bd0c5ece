using Moxaris.Engine.Animation;

namespace Moxaris.Stage;

/// <summary>Has the stage's avatar do one clip, over and over, in place of what it does.</summary>
public sealed class AnimatorSwapper(AnimatorSwitcherComponents components)
{
    public void SwapAnimation(AnimationClip clip)
    {
        CreateAndReplaceAnimatorController(clip);
        RestartAnimationOnAvatar();
    }

    /// <summary>It begins in the next frame.</summary>
    public void CreateAndReplaceAnimatorController(AnimationClip clip)
    {
        if (components.BodyAnimator is { } animator) animator.Controller = components.ControllerFor(clip);
    }

    public void RestartAnimationOnAvatar() => components.BodyAnimator?.Play("Idle");
}
