/*
 * Wraps a controller in an override whose first clip is swapped for the given one, and assigns it
 * to the avatar's animator. The constructor already does so if it gets a clip; LoadClip can swap
 * again later. ResetAnimatorController puts the wrapped controller back, while Destroy ends only
 * the override.
 */
using Moxaris.Components.Avatars;
using Moxaris.Engine.Animation;

namespace Moxaris.Stage;

/// <summary>Shows one clip on an avatar, in place of the one that a controller has.</summary>
public sealed class SingleClipOverrider
{
    private readonly AnimatorController originalAnimatorController;
    private readonly IMoxari moxari;

    public SingleClipOverrider(AnimatorController animatorController, IMoxari moxari, AnimationClip? clip)
    {
        (originalAnimatorController, this.moxari, OverrideController) = (animatorController, moxari, new(animatorController));
        LoadClip(clip);
    }

    public OverrideController OverrideController { get; }

    public AnimationClip? Clip { get; private set; }

    /// <summary>None changes nothing of what shows.</summary>
    public void LoadClip(AnimationClip? clip)
    {
        Clip = clip;
        if (clip == null) return;
        // The name comes from the original controller, so each load replaces the same entry. That
        // controller needs at least one clip.
        OverrideController.Replace(originalAnimatorController.Clips[0].Name, clip);
        if (moxari.Animator is { } animator) animator.Controller = OverrideController;
    }

    public void ResetAnimatorController()
    {
        if (moxari.Animator is { } animator) animator.Controller = originalAnimatorController;
    }

    public void Destroy() => OverrideController.Destroy();
}
