using Moxaris.Engine.Animation;

namespace Moxaris.Stage;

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

    private CancellationTokenSource? cancellationTokenSource;
    private Ref<List<OverrideController>> overrideControllersRefs;

    public float MontageTime { get; private set; }

    public float FrameRate { get; private set; }

    public void Init(Ref<AnimationMontage> montage)
    {
        var clips = montage.Item!.MoxariAnimations.Item!;
        var controllers = clips.ConvertAll(components.ControllerFor);
        // The clips of before go only now: what plays on until the next start may be among the new ones.
        overrideControllersRefs.Dispose();
        overrideControllersRefs = CreateRef.FromDependentResource(controllers, montage);
        (MontageTime, FrameRate) = (clips.Sum(clip => clip.Length - AnimationMontageBuffer), clips.FirstOrDefault()?.FrameRate ?? FrameRate);
    }

    public void Play()
    {
        cancellationTokenSource?.Cancel();
        cancellationTokenSource = new();
        if (overrideControllersRefs.Item is { Count: > 0 }) Loop(cancellationTokenSource.Token).Forget();
        else CrashReporter.Log("Override Controllers Refs is empty.", LogSeverity.Log);
    }

    public void Stop() => cancellationTokenSource?.Cancel();

    public void Reset() => Play();

    public void Dispose()
    {
        Stop();
        overrideControllersRefs.Dispose();
    }

    private async Task Loop(CancellationToken token)
    {
        var animator = components.BodyAnimator;
        for (var i = 0; animator.IsAlive() && overrideControllersRefs.Item is { } controllers && !token.IsCancellationRequested; i++)
        {
            animator.Controller = controllers[i % controllers.Count];
            animator.Play("Idle");
            animator.Update(0);
            components.TellLoopStarted();
            await Waits.Seconds(animator.GetClip()!.Length - AnimationMontageBuffer, token);
        }
    }
}
