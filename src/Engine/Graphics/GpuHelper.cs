using System.Collections.Concurrent;

namespace Moxaris.Engine.Graphics;

/// <summary>
/// Makes room on the card beside the frames, which takes some drivers longer than a frame has. Its thread has a context of its own, which
/// shares textures with the one that draws.
/// </summary>
internal sealed class GpuHelper : IDisposable
{
    private readonly BlockingCollection<Action> tasks = [];
    private readonly Thread thread;

    /// <param name="enter">Makes the context the one of the calling thread.</param>
    public GpuHelper(Action enter, Action leave)
    {
        thread = new(() =>
        {
            enter();
            foreach (var task in tasks.GetConsumingEnumerable()) task();
            leave();
        }) { IsBackground = true, Name = "Graphics helper" };
        thread.Start();
    }

    /// <summary>Ends when the card has done it, too.</summary>
    public Task<T> Run<T>(Func<T> work)
    {
        var done = new TaskCompletionSource<T>(TaskCreationOptions.RunContinuationsAsynchronously);
        tasks.Add(() =>
        {
            try
            {
                var result = work();
                Gpu.Gl.Finish();
                done.SetResult(result);
            }
            catch (Exception exception)
            {
                done.SetException(exception);
            }
        });
        return done.Task;
    }

    public void Dispose()
    {
        tasks.CompleteAdding();
        thread.Join();
        tasks.Dispose();
    }
}
