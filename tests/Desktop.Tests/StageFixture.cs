using System.Collections.Concurrent;
using System.Runtime.ExceptionServices;

namespace Moxaris.Desktop.Tests;

/// <summary>
/// A window without a display for all tests of a class. It draws only on the thread that made it, and tests may run on any,
/// so they hand their work over.
/// </summary>
public sealed class StageFixture : IDisposable
{
    private readonly BlockingCollection<Action> work = [];
    private readonly Thread thread;
    private Stage stage = null!;

    public StageFixture()
    {
        thread = new(() =>
        {
            foreach (var action in work.GetConsumingEnumerable()) action();
        });
        thread.Start();
        Run(() => stage = new(isHidden: true));
    }

    public void Run(Action test)
    {
        using var isDone = new ManualResetEventSlim();
        ExceptionDispatchInfo? failure = null;
        work.Add(() =>
        {
            try
            {
                test();
            }
            catch (Exception exception)
            {
                failure = ExceptionDispatchInfo.Capture(exception);
            }
            isDone.Set();
        });
        isDone.Wait();
        failure?.Throw();
    }

    public void Dispose()
    {
        Run(stage.Dispose);
        work.CompleteAdding();
        thread.Join();
        work.Dispose();
    }
}
