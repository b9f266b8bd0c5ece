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

    /// <summary>Frames of a world at rest. What the runtime or an earlier test still has to do may fall into some of them, but not into all.</summary>
    protected static void AssertAllocatesNothing() => Assert.Contains(0, Enumerable.Range(0, 20).Select(_ =>
    {
        var before = GC.GetAllocatedBytesForCurrentThread();
        Step(10);
        return GC.GetAllocatedBytesForCurrentThread() - before;
    }));

    public virtual void Dispose()
    {
        FrameLoop.Reset();
        // Nobody steps the loop for the test runner's own waits.
        SynchronizationContext.SetSynchronizationContext(runner);
        GC.SuppressFinalize(this);
    }

    /// <summary>Nobody else can open the file meanwhile. The disk may still be at what was written last.</summary>
    protected static FileStream HaveAlone(string file)
    {
        while (true)
        {
            try
            {
                return new(file, FileMode.Open, FileAccess.ReadWrite, FileShare.None);
            }
            catch (IOException)
            {
                Thread.Sleep(1);
            }
        }
    }
}
