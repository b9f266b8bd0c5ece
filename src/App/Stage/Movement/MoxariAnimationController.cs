using Moxaris.Engine.Animation;
using Moxaris.UI.Gestures;

namespace Moxaris.Stage;

public enum AvatarAnimationMode { None = 0, IdleAnimator = 1, Directed = 2 }

/// <summary>What moves the avatar of the stage: nothing, its idle movements, or somebody who shows a single clip.</summary>
public sealed class MoxariAnimationController : Component
{
    /// <summary>Without one, that of the species.</summary>
    [Authored] public AnimatorController? unifiedIdleAnimator;

    private AnimatorController? speciesIdleAnimator;

    [Authored] public AvatarAnimationMode CurrentMode { get; private set; } = AvatarAnimationMode.IdleAnimator;

    private Animator? Animator => Node.GetBelow<Animator>();

    public void SetAnimationMode(AvatarAnimationMode mode)
    {
        CurrentMode = mode;
        ServiceManager.Get<MoxariInteractionController>()?.SetEnabled(mode != AvatarAnimationMode.Directed);
        if (Animator is not { } animator || mode == AvatarAnimationMode.Directed) return;
        speciesIdleAnimator ??= animator.Controller;
        animator.Controller = mode == AvatarAnimationMode.IdleAnimator ? unifiedIdleAnimator ?? speciesIdleAnimator : null;
    }

    public void SetAnimationController(AnimatorController? controller)
    {
        if (Animator is { } animator) animator.Controller = controller;
    }

    /// <summary>The caller directs the clip, and destroys it in the end.</summary>
    public SingleClipPlayable LoadSingleClip(AnimationClip clip)
    {
        SetAnimationMode(AvatarAnimationMode.Directed);
        return new(this, Animator!, clip);
    }
}
