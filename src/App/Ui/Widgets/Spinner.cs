/*
 * Provides a float animation stepped by hand and three loading indicators. Spinner creates its
 * FloatAnimation on initialization, advances it in OnUpdate and copies the value to its opacity;
 * FadingLoadingStar uses tweens, and TweenSpinner takes its angle straight from the clock. In the
 * two fading widgets IsShown turns false as soon as hiding begins, while the node stays active
 * until the fade ends. Show can therefore interrupt a fade-out.
 */
using System.Numerics;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Motion;

namespace Moxaris.UI.Widgets;

/// <summary>A value on its way that its owner moves on in every frame.</summary>
public interface IAnimation<T>
{
    bool IsRunning { get; }

    T AnimatedValue { get; }

    void Animate(T start, T end, float duration, Action? callback = null);

    void Stop();

    void UpdateAnimation(float deltaTime);
}

public sealed class FloatAnimation : IAnimation<float>
{
    private float start, end, passed;

    public float Duration { get; set; }

    /// <summary>From 0 to 1.</summary>
    public float Progress { get; set; }

    public float AnimatedValue { get; private set; }

    public bool IsRunning { get; private set; }

    public Action? Callback { get; set; }

    /// <summary>
    /// Replaces an animation under way, whose callback is then not called. AnimatedValue keeps its
    /// old value until the next update.
    /// </summary>
    public void Animate(float start, float end, float duration, Action? callback = null)
    {
        (this.start, this.end, Duration, Callback) = (start, end, duration, callback);
        (passed, IsRunning) = (0, true);
    }

    /// <summary>
    /// The value stays where it is and the callback isn't called.
    /// </summary>
    public void Stop() => IsRunning = false;

    public void UpdateAnimation(float deltaTime)
    {
        if (!IsRunning) return;
        passed += deltaTime;
        // With a duration of 0.25 and 0.1 passed, progress is 0.4. A duration of zero or less
        // finishes at the first update instead of dividing by it.
        Progress = Duration > 0 ? Math.Clamp(passed / Duration, 0, 1) : 1;
        AnimatedValue = start + (end - start) * Progress;
        if (Progress < 1) return;
        Callback?.Invoke();
        IsRunning = false;
    }
}

/// <summary>Turns while something loads. It fades in and out.</summary>
public class Spinner : Widget
{
    public const string ProgressAnimation = nameof(ProgressAnimation);
    private const float FadeTime = 0.25f;

    [Authored] public Graphic? ProgressForeground;
    [Authored] public Graphic? ProgressBackground;
    [Authored] public ClipPlayer RotationAnimation = null!;
    [Authored] public bool ShowOnStartup;

    /// <summary>
    /// How many ShowWhile calls are still waiting for their work.
    /// </summary>
    private int awaited;

    public IAnimation<float> OpacityAnimation { get; private set; } = null!;

    public bool IsShown { get; private set; }

    public override void OnWidgetInitialized()
    {
        base.OnWidgetInitialized();
        OpacityAnimation = new FloatAnimation();
    }

    public void Show()
    {
        if (IsShown) return;
        // Set before the node is activated, so that a Show coming from OnEnabled returns at once.
        IsShown = true;
        Node.IsActive = true;
        // Drops a fade-out under way together with its callback, which would switch the node off.
        OpacityAnimation.Stop();
        CanvasGroup.Alpha = 0;
        RotationAnimation.Stop();
        RotationAnimation.Play(ProgressAnimation);
        OpacityAnimation.Animate(0, 1, FadeTime);
    }

    public void Hide()
    {
        if (!IsShown) return;
        // Out of sight it would keep its fade for when its screen comes back.
        if (!Node.IsActiveInHierarchy)
        {
            HideImmediate();
            return;
        }
        IsShown = false;
        RotationAnimation.Stop();
        // Fades from the present opacity, so hiding at 0.4 doesn't jump to 1 first. The node is
        // switched off only at the end, because the fade needs its updates.
        OpacityAnimation.Animate(CanvasGroup.Alpha, 0, FadeTime, () => Node.IsActive = false);
    }

    public void SetShown(bool isShown)
    {
        if (isShown) Show();
        else Hide();
    }

    /// <summary>Turns until the last of all that it was shown for has ended.</summary>
    public async Task<T> ShowWhile<T>(Func<Task<T>> work)
    {
        // Two overlapping calls count up to 2; the first to end leaves 1 and the spinner stays,
        // the second reaches 0 and hides it.
        awaited++;
        if (!IsDestroyed) Show();
        try
        {
            return await work();
        }
        finally
        {
            // Runs also when the work throws, and the exception still reaches the caller. The
            // spinner may have been destroyed during the wait, hence the second check.
            if (--awaited == 0 && !IsDestroyed) Hide();
        }
    }

    public void HideImmediate()
    {
        if (!IsShown) return;
        IsShown = false;
        // The stopped fade can no longer switch the node off, so that is done directly below.
        OpacityAnimation.Stop();
        RotationAnimation.Stop();
        CanvasGroup.Alpha = 0;
        Node.IsActive = false;
    }

    protected override void OnEnabled()
    {
        if (ShowOnStartup) Show();
    }

    protected override void OnUpdate()
    {
        if (!OpacityAnimation.IsRunning) return;
        OpacityAnimation.UpdateAnimation(Clock.Delta);
        CanvasGroup.Alpha = OpacityAnimation.AnimatedValue;
    }
}

/// <summary>A star that comes and goes.</summary>
public sealed class FadingLoadingStar : Widget
{
    [Authored] public Graphic StarImage = null!;
    [Authored] public float FadeDuration;
    [Authored] public bool ShowOnStartup;

    public bool IsShown { get; private set; }

    public void Show()
    {
        if (IsShown) return;
        IsShown = true;
        // A fade-out left running would deactivate the node when it completes.
        StarImage.KillTweens();
        StarImage.Color = StarImage.Color.WithAlpha(0);
        Node.IsActive = true;
        StarImage.TweenAlpha(1, FadeDuration);
    }

    public void Hide()
    {
        if (!IsShown) return;
        IsShown = false;
        StarImage.KillTweens();
        StarImage.TweenAlpha(0, FadeDuration).OnCompleted(() => Node.IsActive = false);
    }

    public void HideImmediate()
    {
        // There is no check of IsShown, so this also cuts short a fade-out under way.
        IsShown = false;
        StarImage.KillTweens();
        StarImage.Color = StarImage.Color.WithAlpha(0);
        Node.IsActive = false;
    }

    protected override void OnEnabled()
    {
        if (ShowOnStartup) Show();
    }
}

/// <summary>Turns by the clock, so that all of the same speed turn in step.</summary>
public sealed class TweenSpinner : Component
{
    /// <summary>
    /// The sign sets the direction; at 500 degrees a full turn takes 0.72 seconds.
    /// </summary>
    [Authored] public float degreesPerSecond = -500;

    /// <summary>
    /// Computed in double, so that a large clock value doesn't make the turning jerky. At 1 second,
    /// -500 % 360 gives -140.
    /// </summary>
    protected override void OnUpdate() => Node.LocalEuler = new Vector3(0, 0, (float)((double)Clock.Now * degreesPerSecond % 360));
}
