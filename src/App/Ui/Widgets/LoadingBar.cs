using Moxaris.Engine.Motion;

namespace Moxaris.UI.Widgets;

/// <summary>Counts the finished tasks of the start-up.</summary>
public static class AppLoadingProgress
{
    private static int count, target;

    /// <summary>Gets the finished tasks and all of them.</summary>
    public static event Action<int, int>? OnAppLoadUpdated;

    public static void Initialize(int targetProgress) => (count, target) = (0, targetProgress);

    public static void MarkTaskFinished() => OnAppLoadUpdated?.Invoke(++count, target);
}

/// <summary>A bar that glides to where the loading is.</summary>
public sealed class LoadingBar : Component
{
    [Authored] public Slider slider = null!;

    private WorkEstimate? work;

    public void ResetProgress()
    {
        work = null;
        slider.KillTweens();
        slider.SetSilently(0);
    }

    /// <summary>Moves with the work, from the beginning on, until somebody tells the progress or resets it.</summary>
    public void Follow(WorkEstimate newWork)
    {
        ResetProgress();
        work = newWork;
    }

    public void SetLoadingBarProgress(int currentProgress, int targetProgress)
    {
        var share = targetProgress > 0 ? (float)currentProgress / targetProgress : 0;
        SetLoadingBarProgress(share, share);
    }

    public void SetLoadingBarProgress(float value, float duration)
    {
        work = null;
        slider.KillTweens();
        Tweens.Value(() => slider.Value, slider.SetSilently, value, duration, slider);
    }

    protected override void OnCreated() => ResetProgress();

    // A recording has a clock of its own, which doesn't count here.
    protected override void OnUpdate()
    {
        if (work == null) return;
        work.Pass(Clock.UnscaledDelta);
        slider.SetSilently(work.Share);
    }
}
