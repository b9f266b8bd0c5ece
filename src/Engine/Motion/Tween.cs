using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Motion;

/// <summary>
/// A value on its way to another. It starts, from what the value is then, when its delay is over. Awaiting it ends
/// when it completes and also when it is killed.
/// </summary>
public abstract class Tween(EngineObject? target, float duration)
{
    private readonly Completion ended = new();
    private readonly int begun = Clock.Frame;
    private Func<float, float>? ease;
    private Action? completed;
    private float delay, elapsed, roundStart;
    private bool hasStarted, isEndless;

    public bool IsRunning { get; private set; } = true;

    /// <summary>Whose tweens are killed together. The tween ends with it.</summary>
    internal EngineObject? Target { get; } = target;

    /// <summary>Seconds from delay to end.</summary>
    public float Duration { get; protected set; } = Math.Max(duration, 0);

    internal float TotalDuration => delay + Duration;

    public Tween With(Ease newEase) => With(t => newEase.At(t));

    public Tween With(Curve curve) => With(curve.At);

    public Tween With(Func<float, float> newEase)
    {
        ease = newEase;
        return this;
    }

    public Tween After(float seconds)
    {
        delay = seconds;
        return this;
    }

    /// <summary>Starts anew at every end. What moves by an amount goes on from where it is.</summary>
    public Tween Endless()
    {
        isEndless = true;
        return this;
    }

    public Tween OnCompleted(Action action)
    {
        completed += action;
        return this;
    }

    /// <summary>Leaves the value where it is, and calls nobody.</summary>
    public void Kill() => End(null);

    public Completion.Awaiter GetAwaiter() => ended.GetAwaiter();

    /// <summary>Time counts from the frame after the one in which the tween was made.</summary>
    internal void Advance()
    {
        if (begun != Clock.Frame) elapsed += Clock.Delta;
        Seek(elapsed);
    }

    internal void Seek(float time)
    {
        if (Target is { IsDestroyed: true }) Kill();
        time -= delay;
        if (!IsRunning || time < 0) return;
        if (!hasStarted) Begin(isFirst: true);
        hasStarted = true;
        while (isEndless && Duration > 0 && time - roundStart >= Duration)
        {
            Apply(Eased(1));
            roundStart += Duration;
            Begin(isFirst: false);
        }
        Apply(Eased(Duration > 0 ? Math.Min((time - roundStart) / Duration, 1) : 1));
        if (!isEndless && time >= Duration) End(completed);
    }

    internal virtual void KillFor(EngineObject thing)
    {
        if (Target == thing) Kill();
    }

    protected abstract void Begin(bool isFirst);

    protected abstract void Apply(float progress);

    protected virtual float Eased(float t) => ease == null ? Ease.OutQuad.At(t) : ease(t);

    private void End(Action? callbacks)
    {
        if (!IsRunning) return;
        IsRunning = false;
        if (callbacks != null) Guard.Run(callbacks);
        ended.TrySetResult();
    }
}

/// <summary>Moves one value to a goal that is found at the start.</summary>
internal sealed class ValueTween<T>(
    EngineObject? target, Func<T> read, Action<T> write, Func<T, T> findGoal, Func<T, T, float, T> mix, float duration, bool isRelative)
    : Tween(target, duration)
{
    private T from = default!, goal = default!;

    protected override void Begin(bool isFirst)
    {
        if (!isFirst && !isRelative) return;
        from = read();
        goal = findGoal(from);
    }

    protected override void Apply(float progress) => write(mix(from, goal, progress));
}

/// <summary>Plays tweens one after the other or together, as one.</summary>
public sealed class TweenSequence() : Tween(null, 0)
{
    private readonly List<(float Start, Tween Part)> parts = [];
    private float lastStart;

    /// <summary>Starts when everything before has ended.</summary>
    public TweenSequence Then(Tween part) => Add(part, Duration);

    /// <summary>Starts together with the part before.</summary>
    public TweenSequence Together(Tween part) => Add(part, lastStart);

    internal override void KillFor(EngineObject thing)
    {
        foreach (var (_, part) in parts) part.KillFor(thing);
    }

    protected override void Begin(bool isFirst) { }

    protected override float Eased(float t) => t;

    protected override void Apply(float progress)
    {
        var time = progress * Duration;
        foreach (var (start, part) in parts)
            if (time >= start) part.Seek(time - start);
    }

    private TweenSequence Add(Tween part, float start)
    {
        Tweens.TakeOver(part);
        parts.Add((start, part));
        lastStart = start;
        Duration = Math.Max(Duration, start + part.TotalDuration);
        return this;
    }
}
