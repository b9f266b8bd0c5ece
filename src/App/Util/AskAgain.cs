namespace Moxaris.Utils;

/// <summary>For what people look at: what can't be had now is asked for again after as long as that has lasted, and once the network answers.</summary>
public static class AskAgain
{
    public const float FirstPause = 2;

    /// <param name="left">Nobody looks at it any more.</param>
    public static async Task UntilDone(Func<Task<bool>> isDone, CancellationToken left)
    {
        for (var pause = FirstPause; ; pause *= 2)
        {
            // A try that was long in vain was a pause itself.
            var next = Clock.RealTime + pause;
            if (await isDone()) return;
            await After(next, left);
        }
    }

    /// <summary>Ends when another try may have more luck.</summary>
    /// <param name="time">Not before that.</param>
    /// <inheritdoc cref="UntilDone"/>
    public static async Task After(float time, CancellationToken left)
    {
        await Waits.Until(() => Clock.RealTime >= time, left);
        await ConnectionChecker.UntilAnswered(left);
    }
}
