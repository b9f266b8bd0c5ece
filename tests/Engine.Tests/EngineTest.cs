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

    public virtual void Dispose()
    {
        FrameLoop.Reset();
        // Nobody steps the loop for the test runner's own waits.
        SynchronizationContext.SetSynchronizationContext(runner);
        GC.SuppressFinalize(this);
    }
}
