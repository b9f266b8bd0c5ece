using Moxaris.Engine.Animation;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;
using Moxaris.Refs;

namespace Moxaris.Components.Animations;

/// <summary>Plays the clips of a movement one after the other, over and over.</summary>
public interface IAnimationSwitcher
{
    /// <summary>Seconds.</summary>
    float MontageTime { get; }

    float FrameRate { get; }

    /// <summary>Takes over the reference.</summary>
    void Init(Ref<AnimationMontage> montage);

    /// <summary>From the first clip on.</summary>
    void Play();

    void Stop();

    /// <inheritdoc cref="Play"/>
    void Reset();
}

/// <inheritdoc/>
public sealed class RuntimeControllerSwitcher(AnimatorSwitcherComponents components) : IAnimationSwitcher, IDisposable
{
    /// <summary>Seconds that each clip ends early, so that it never begins anew by itself.</summary>
    private const float AnimationMontageBuffer = 0.01f;

    private CancellationTokenSource? _cancellationTokenSource;
    private Ref<List<OverrideController>> _overrideControllersRefs;

    public float MontageTime { get; private set; }

    public float FrameRate { get; private set; }

    public void Init(Ref<AnimationMontage> montage)
    {
        var clips = montage.Item!.MoxariAnimations.Item!;
        var controllers = clips.ConvertAll(ControllerFor);
        // The clips of before go only now: what plays on until the next start may be among the new ones.
        _overrideControllersRefs.Dispose();
        _overrideControllersRefs = CreateRef.FromDependentResource(controllers, montage);
        (MontageTime, FrameRate) = (clips.Sum(clip => clip.Length - AnimationMontageBuffer), clips.FirstOrDefault()?.FrameRate ?? FrameRate);
    }

    public void Play()
    {
        _cancellationTokenSource?.Cancel();
        _cancellationTokenSource = new();
        if (_overrideControllersRefs.Item is { Count: > 0 }) Loop(_cancellationTokenSource.Token).Forget();
        else CrashReporter.Log("Override Controllers Refs is empty.", LogSeverity.Log);
    }

    public void Stop() => _cancellationTokenSource?.Cancel();

    public void Reset() => Play();

    public void Dispose()
    {
        Stop();
        _overrideControllersRefs.Dispose();
    }

    private OverrideController ControllerFor(AnimationClip clip)
    {
        var controller = new OverrideController(components.OverrideAnimatorController);
        controller.Replace(controller.Clips[0].Name, clip);
        return controller;
    }

    private async Task Loop(CancellationToken token)
    {
        var animator = components.BodyAnimator;
        for (var i = 0; animator.IsAlive() && _overrideControllersRefs.Item is { } controllers && !token.IsCancellationRequested; i++)
        {
            animator.Controller = controllers[i % controllers.Count];
            animator.Play("Idle");
            animator.Update(0);
            await Waits.Seconds(animator.GetClip()!.Length - AnimationMontageBuffer, token);
        }
    }
}
