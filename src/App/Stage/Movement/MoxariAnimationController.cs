using Moxaris.Engine.Animation;
using Moxaris.UI.Gestures;

namespace Moxaris.Stage;

public enum AvatarAnimationMode { None = 0, IdleAnimator = 1, Directed = 2 }

/// <summary>What moves the avatar of the stage: nothing, its idle movements, or somebody who shows a single clip.</summary>
public sealed class MoxariAnimationController : Component
{
    /// <summary>Without one, that of the species.</summary>
    [Authored] public AnimatorController? unifiedIdleAnimator;

    private readonly Dictionary<string, AnimatorController> ownIdleAnimators = [];

    [Authored] public AvatarAnimationMode CurrentMode { get; private set; } = AvatarAnimationMode.IdleAnimator;

    private Animator? Animator => Node.GetBelow<Animator>();

    public void SetAnimationMode(AvatarAnimationMode mode)
    {
        CurrentMode = mode;
        ServiceManager.TryGet<MoxariInteractionController>()?.SetEnabled(mode != AvatarAnimationMode.Directed);
        UpdateAnimatorForSpecies((Get<AvatarController>() is { IsLoaded: true } avatar ? avatar.Controller.Moxari.Species : null) ?? "");
    }

    /// <summary>Has the avatar move as its species does in the present mode. Whoever is directed stays as they are.</summary>
    public void UpdateAnimatorForSpecies(string species)
    {
        if (Animator is not { } animator || CurrentMode == AvatarAnimationMode.Directed) return;
        // What an avatar comes with is how its species stands at ease.
        if (animator.Controller is { } own) ownIdleAnimators.TryAdd(species, own);
        animator.Controller = CurrentMode == AvatarAnimationMode.IdleAnimator ? IdleAnimatorForSpecies(species) : null;
    }

    public AnimatorController? IdleAnimatorForSpecies(string species) => unifiedIdleAnimator ?? ownIdleAnimators.GetValueOrDefault(species);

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
