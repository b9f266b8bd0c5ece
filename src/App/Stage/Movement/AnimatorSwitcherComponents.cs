using System.Runtime.CompilerServices;
using Moxaris.Characters;
using Moxaris.Engine.Animation;

namespace Moxaris.Stage;

/// <summary>The stage's avatar as something that moves, and the controllers that it moves by on each occasion.</summary>
public sealed class AnimatorSwitcherComponents(AnimatedCameraState animatedCameraState)
{
    private readonly ConditionalWeakTable<Animator, AnimatorController> defaults = [];

    /// <summary>Another clip of a movement begins, or the same one again.</summary>
    public event Action? OnAnimationLoopStarted;

    public AnimatedCameraState AnimatedCameraState => animatedCameraState;

    /// <summary>That of the avatar on the stage. What it does when it first comes is what it does by default.</summary>
    public Animator? BodyAnimator
    {
        get => field.OrNull();
        set
        {
            field = value;
            if (value == null || (defaults.TryGetValue(value, out var known) ? known : value.Controller) is not { } controller) return;
            defaults.AddOrUpdate(value, controller);
            DefaultAnimatorController = controller;
        }
    }

    public AnimatorController? DefaultAnimatorController { get; private set; }

    /// <summary>Its clip gives way to those of looks.</summary>
    public AnimatorController OverrideAnimatorController { get; } = AnimatorController.Of(new AnimationClip { Name = "Clip" });

    /// <summary>Stands still and leans as usual, so that pictures can be put on the clothes, and are straight there afterwards.</summary>
    public AnimatorController? ImagePlacementIdleAnimatorController => DefaultAnimatorController is { } standing
        ? AnimatorController.Of(standing.Clips[Manners.WithHangingArms(BodyAnimator)], speed: 0) : null;

    /// <summary>Moves the avatar by that clip alone.</summary>
    internal OverrideController ControllerFor(AnimationClip clip)
    {
        var controller = new OverrideController(OverrideAnimatorController);
        controller.Replace(controller.Clips[0].Name, clip);
        return controller;
    }

    internal void TellLoopStarted() => OnAnimationLoopStarted?.Invoke();
}
