namespace Moxaris.Utils;

/// <summary>A gate that lets one operation in at a time, on the main thread.</summary>
public sealed class QueuedOperation
{
    private TaskCompletionSource? holder;

    /// <summary>Ends when it is the caller's turn. Completing the result lets the next one in.</summary>
    public async Task<TaskCompletionSource> StartAsync()
    {
        while (holder is { } current)
        {
            await current.Task.Settled();
            if (holder == current) holder = null;
        }
        return holder = new();
    }
}
