namespace Moxaris.Utils;

/// <summary>
/// Does one thing at a time, on the main thread. Of what is asked for meanwhile only the last is done, and all who asked
/// wait for that.
/// </summary>
public sealed class LastWish
{
    private Task running = Task.CompletedTask;
    private Task? waiting;
    private Func<Task>? next;

    public Task Ask(Func<Task> wish)
    {
        if (waiting == null && running.IsCompleted) return running = wish();
        next = wish;
        return waiting ??= DoNext();
    }

    /// <summary>Until nothing is left to do. Failures are only told to those who asked.</summary>
    public async Task Rest()
    {
        while ((waiting ?? running) is { IsCompleted: false } work) await work.Settled();
    }

    /// <summary>What hasn't begun is cancelled.</summary>
    public void Withdraw() => next = () => Task.FromCanceled(new(canceled: true));

    private async Task DoNext()
    {
        await running.Settled();
        waiting = null;
        await (running = next!());
    }
}
