namespace Moxaris.UI.Widgets;

/// <summary>On a button that offers another try: it begins one by itself once the network answers.</summary>
public sealed class TriesItself : Component
{
    /// <summary>A button that is back within so many seconds has tried in vain.</summary>
    private const float LongestTry = 20;

    private CancellationTokenSource? shown;
    private float pause, triedAt = float.NegativeInfinity;

    protected override void OnEnabled()
    {
        pause = Clock.RealTime < triedAt + LongestTry ? Math.Max(2 * pause, AskAgain.FirstPause) : 0;
        TryAsync((shown = new()).Token).Forget();
    }

    protected override void OnDisabled() => shown?.Cancel();

    private async Task TryAsync(CancellationToken hidden)
    {
        await AskAgain.After(Clock.RealTime + pause, hidden);
        triedAt = Clock.RealTime;
        Get<Button>()!.Clicked.Invoke();
    }
}
