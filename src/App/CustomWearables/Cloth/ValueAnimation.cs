using Moxaris.Engine.Motion;

namespace Moxaris.CustomWearables;

/// <summary>How a value goes from one end to the other, once or again and again. Times are in seconds.</summary>
public struct ValueAnimation
{
    public enum Direction { Normal = 0, Reverse = 1, Alternate = 2, AlternateReverse = 3 }

    public float startValue;
    public float endValue;

    /// <summary>Of one iteration.</summary>
    public float duration;

    /// <summary>How far the value has come at each share of an iteration.</summary>
    public Curve timingFunction;

    public float delay;

    /// <summary>Below 0 it never ends.</summary>
    public int iterationCount;

    public Direction direction;

    public readonly float GetValue(float time)
    {
        if (iterationCount == 0 || time < delay) return timingFunction.At(startValue);
        // Without a duration it is at its end at once.
        var progress = duration > 0 ? Math.Max(time - delay, 0) / duration : 0;
        var iteration = (int)progress;
        var share = duration > 0 && (iteration < iterationCount || iterationCount < 0) ? progress % 1 : 1;
        var isBackwards = direction switch
        {
            Direction.Reverse => true,
            Direction.Alternate => iteration % 2 != 0,
            Direction.AlternateReverse => iteration % 2 == 0,
            _ => false,
        };
        return startValue + timingFunction.At(isBackwards ? 1 - share : share) * (endValue - startValue);
    }

    /// <summary>Tells the value in each frame, at the end the last one.</summary>
    public readonly async Task StartAnimationAsync(Action<float>? updateCallback, FramePoint timing, CancellationToken cancellationToken)
    {
        if (updateCallback == null) return;
        var end = iterationCount < 0 ? float.PositiveInfinity : delay + duration * iterationCount;
        var time = 0f;
        while (time < end && !cancellationToken.IsCancellationRequested)
        {
            updateCallback(GetValue(time));
            await Waits.At(timing, CancellationToken.None);
            time += Clock.Delta;
        }
        if (!cancellationToken.IsCancellationRequested) updateCallback(GetValue(time));
    }
}
