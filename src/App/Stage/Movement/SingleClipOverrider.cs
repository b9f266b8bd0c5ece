using Moxaris.Components.Avatars;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Objects;

namespace Moxaris.Components.Animations;

/// <summary>Shows one clip on an avatar, in place of the one that a controller has.</summary>
public sealed class SingleClipOverrider
{
    private readonly AnimatorController _originalAnimatorController;
    private readonly IMoxari _moxari;

    public SingleClipOverrider(AnimatorController animatorController, IMoxari moxari, AnimationClip? clip)
    {
        (_originalAnimatorController, _moxari, OverrideController) = (animatorController, moxari, new(animatorController));
        LoadClip(clip);
    }

    public OverrideController OverrideController { get; }

    public AnimationClip? Clip { get; private set; }

    /// <summary>None changes nothing of what shows.</summary>
    public void LoadClip(AnimationClip? clip)
    {
        Clip = clip;
        if (clip == null) return;
        OverrideController.Replace(_originalAnimatorController.Clips[0].Name, clip);
        if (_moxari.Animator is { } animator) animator.Controller = OverrideController;
    }

    public void ResetAnimatorController()
    {
        if (_moxari.Animator is { } animator) animator.Controller = _originalAnimatorController;
    }

    public void Destroy() => OverrideController.Destroy();
}
