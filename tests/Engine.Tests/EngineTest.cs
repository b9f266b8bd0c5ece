using Moxaris.Engine.Loop;

namespace Moxaris.Engine.Tests;

/// <summary>Starts each test on an empty world and collects what is logged.</summary>
public abstract class EngineTest : IDisposable
{
    private readonly SynchronizationContext? runner = SynchronizationContext.Current;

    protected EngineTest()
    {
        FrameLoop.Reset();
        FrameLoop.Attach();
        Engine.Log.Handler = (severity, message) => Log.Add($"{severity}: {message}");
    }

    protected List<string> Log { get; } = [];

    protected static void Step(int frames = 1)
    {
        for (var i = 0; i < frames; i++) FrameLoop.Step();
    }

    /// <summary>Runs frames until it is so. What the pool, the disk and other programs do meanwhile takes its time on a busy machine.</summary>
    protected static void Until(Func<bool> isReached)
    {
        for (var begun = Clock.Elapsed; !isReached();)
        {
            Assert.True((Clock.Elapsed - begun).TotalMinutes < 2, "It didn't come.");
            Step();
            if (isReached()) return;
            Thread.Sleep(1);
        }
    }

    public virtual void Dispose()
    {
        FrameLoop.Reset();
        // Nobody steps the loop for the test runner's own waits.
        SynchronizationContext.SetSynchronizationContext(runner);
        GC.SuppressFinalize(this);
    }
}
