using System.Collections.Concurrent;

namespace Moxaris.Engine.Graphics;

/// <summary>
/// Makes room on the card beside the frames, which takes some drivers longer than a frame has. Its thread has a context of its own, which
/// shares textures with the one that draws.
/// </summary>
internal sealed class GpuHelper : IDisposable
{
    // All devices after each other have the same thread, which never ends: a driver tidies up at the end of each thread that used it, and
    // by then its code may have gone with the window.
    private static readonly Lazy<BlockingCollection<Action>> Tasks = new(Start);

    private readonly Action leave;

    /// <param name="enter">Makes the context the one of the calling thread.</param>
    public GpuHelper(Action enter, Action leave)
    {
        this.leave = leave;
        Tasks.Value.Add(enter);
    }

    /// <summary>Ends when the card has done it, too.</summary>
    public Task<T> Run<T>(Func<T> work) => Do(() =>
    {
        var result = work();
        Gpu.Gl.Finish();
        return result;
    });

    /// <summary>Returns when all is done that was asked for.</summary>
    public void Dispose() => Do(() =>
    {
        leave();
        return true;
    }).Wait();

    private static Task<T> Do<T>(Func<T> work)
    {
        var done = new TaskCompletionSource<T>(TaskCreationOptions.RunContinuationsAsynchronously);
        Tasks.Value.Add(() =>
        {
            try
            {
                done.SetResult(work());
            }
            catch (Exception exception)
            {
                done.SetException(exception);
            }
        });
        return done.Task;
    }

    private static BlockingCollection<Action> Start()
    {
        var tasks = new BlockingCollection<Action>();
        new Thread(() =>
        {
            foreach (var task in tasks.GetConsumingEnumerable()) task();
        }) { IsBackground = true, Name = "Graphics helper" }.Start();
        return tasks;
    }
}
