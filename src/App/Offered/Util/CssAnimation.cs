/*
 * Computes the value of a style-sheet animation at a given time and plays it, either once with
 * StartAnimationAsync or under control with CssAnimationPlayer. The player runs a single
 * PlayAnimation loop, which advances the time and checks IsPlaying after each wait; Pause and Stop
 * only clear that flag and leave the loop to end itself. Set Animation before Play, since Duration
 * is 0 until then and Play returns at once.
 */
using Moxaris.Engine.Motion;

namespace Moxaris.Utils;

/// <summary>A value over time, described as in a style sheet.</summary>
public record struct CssAnimation
{
    public enum Direction { Normal, Reverse, Alternate, AlternateReverse }

    /// <summary>Seconds of one iteration.</summary>
    public float duration;
    public Curve timingFunction;
    public float delay;

    /// <summary>Below 0 it never ends.</summary>
    public int iterationCount;
    public Direction direction;

    /// <summary>
    /// The delay counts once, not per iteration: a delay of 0.5 and 3 iterations of 2 seconds make
    /// 6.5.
    /// </summary>
    public readonly float TotalDuration => iterationCount < 0 ? float.PositiveInfinity : delay + duration * iterationCount;

    public readonly float GetValue(float time)
    {
        // The whole part is the iteration and the rest the progress in it. With a delay of 1 and a
        // duration of 2, time 4 gives 1.5, so index 1 and progress 0.5. During the delay it stays
        // at the start of iteration 0.
        var iterations = iterationCount == 0 || time < delay ? 0 : (time - delay) / duration;
        var index = (int)iterations;
        var progress = iterations - index;
        // Holds the end of the last iteration. Three full iterations would otherwise give index 3
        // with progress 0, a jump back to the start.
        if (iterationCount >= 1 && index >= iterationCount) (index, progress) = (iterationCount - 1, 1);
        var isReversed = direction switch
        {
            Direction.Reverse => true,
            Direction.Alternate => index % 2 == 1,
            Direction.AlternateReverse => index % 2 == 0,
            _ => false,
        };
        return timingFunction.At(isReversed ? 1 - progress : progress);
    }

    /// <summary>Plays it once. Cancelled, it stops without a last value and without an error.</summary>
    public readonly async Task StartAnimationAsync(Action<float>? updateCallback, FramePoint timing, CancellationToken cancellationToken = default)
    {
        if (updateCallback == null) return;
        var animation = this;
        var time = 0f;
        for (; time < animation.TotalDuration && !cancellationToken.IsCancellationRequested; time += Clock.Delta)
        {
            updateCallback(animation.GetValue(time));
            await Waits.At(timing);
        }
        // The loop ends before it reports the end, so this gives the final value; GetValue holds
        // it even if time has overshot.
        if (!cancellationToken.IsCancellationRequested) updateCallback(animation.GetValue(time));
    }
}

/// <summary>Plays one animation, frame by frame.</summary>
public sealed class CssAnimationPlayer
{
    private CssAnimation animation;
    /// <summary>
    /// Whether the loop still runs, while IsPlaying says whether it should. After Pause the loop
    /// lives until its wait ends, and a Play before that lets it go on instead of starting a second
    /// one.
    /// </summary>
    private bool isAnimationPlaying;
    private float time;
    private int lastUpdateFrame;

    public event Action<float>? ValueUpdated;

    public event Action? PlayingStarted;

    public event Action? PlayingResumed;

    public event Action? PlayingPaused;

    public event Action? PlayingStopped;

    public float Value { get; private set; }

    public float Duration { get; private set; }

    public bool IsPlaying { get; private set; }

    /// <summary>At the end it goes back to the start instead of staying there.</summary>
    public bool ResetWhenFinished { get; set; }

    public FramePoint Timing { get; set; } = FramePoint.Update;

    public CssAnimation Animation
    {
        get => animation;
        set
        {
            animation = value;
            Duration = value.TotalDuration;
            time = Math.Min(time, Duration);
        }
    }

    public float Time
    {
        get => time;
        set
        {
            time = Math.Clamp(value, 0, Duration);
            UpdateValue();
        }
    }

    public void PlayFromStart()
    {
        time = 0;
        Play();
    }

    /// <summary>Goes on from where it is; at the end there is nothing to play.</summary>
    public void Play()
    {
        if (time >= Duration) return;
        IsPlaying = true;
        if (!isAnimationPlaying) PlayAnimation().Forget();
    }

    public void Pause()
    {
        if (!IsPlaying) return;
        IsPlaying = false;
        PlayingPaused?.Invoke();
    }

    public void Stop()
    {
        if (time != 0) Time = 0;
        if (!IsPlaying) return;
        IsPlaying = false;
        PlayingStopped?.Invoke();
    }

    private async Task PlayAnimation()
    {
        isAnimationPlaying = true;
        try
        {
            (time == 0 ? PlayingStarted : PlayingResumed)?.Invoke();
            while (time < Duration)
            {
                UpdateValue();
                await Waits.At(Timing);
                // Play may be called earlier in the same frame than Timing. Without a second wait,
                // that frame would update twice and add its delta too early.
                if (Clock.Frame == lastUpdateFrame) await Waits.At(Timing);
                // Pause and Stop have raised their own events, so this leaves without raising
                // PlayingStopped.
                if (!IsPlaying) return;
                time += Clock.Delta;
            }
        }
        finally
        {
            isAnimationPlaying = false;
        }
        // The setter clamps a time that has overshot and reports the last value.
        Time = ResetWhenFinished ? 0 : Duration;
        IsPlaying = false;
        PlayingStopped?.Invoke();
    }

    private void UpdateValue()
    {
        Value = animation.GetValue(time);
        lastUpdateFrame = Clock.Frame;
        ValueUpdated?.Invoke(Value);
    }
}
