using System.Collections.Concurrent;
using System.Runtime.ExceptionServices;
using Moxaris.Core;
using Moxaris.Engine.Files;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;

namespace Moxaris.Desktop.Tests;

/// <summary>
/// A window without a display for all tests of a class. It draws only on the thread that made it, and tests may run on any,
/// so they hand their work over.
/// </summary>
public sealed class StageFixture : IDisposable
{
    private readonly BlockingCollection<Action> work = [];
    private readonly Thread thread;
    // Programs that test side by side would delete each other's unfinished videos in the app's usual folder.
    private readonly string data = Directory.CreateTempSubdirectory("moxaris-test-").FullName;
    private Stage stage = null!;

    public StageFixture()
    {
        thread = new(() =>
        {
            foreach (var action in work.GetConsumingEnumerable()) action();
        });
        thread.Start();
        Do(() => stage = new(isHidden: true));
    }

    /// <summary>Runs the test in a new world. Whoever looks at the frames has them drawn: that takes longer than all else.</summary>
    /// <param name="draws">Else all runs as ever, and every picture is empty.</param>
    public void Run(Action test, bool draws = true) => Do(() =>
    {
        stage.IsDrawing = draws;
        Folders.Data = data;
        ProcessStatics.Reset();
        FrameLoop.Reset();
        FrameLoop.DrawsFrames = false;
        Quality.Live = Quality.Full;
        test();
    });

    private void Do(Action part)
    {
        using var isDone = new ManualResetEventSlim();
        ExceptionDispatchInfo? failure = null;
        work.Add(() =>
        {
            try
            {
                part();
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
        Do(stage.Dispose);
        work.CompleteAdding();
        thread.Join();
        work.Dispose();
        Directory.Delete(data, recursive: true);
    }
}
