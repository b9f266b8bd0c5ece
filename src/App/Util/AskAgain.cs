namespace Moxaris.Utils;

/// <summary>For what people look at: what can't be had now is asked for again after as long as that has lasted.</summary>
public static class AskAgain
{
    private const float FirstPause = 2;

    /// <param name="left">Nobody looks at it any more.</param>
    public static async Task UntilDone(Func<Task<bool>> isDone, CancellationToken left)
    {
        for (var pause = FirstPause; !await isDone(); pause *= 2) await Waits.RealSeconds(pause, left);
    }
}
