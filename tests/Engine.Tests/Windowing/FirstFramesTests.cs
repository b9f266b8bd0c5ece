/*
 * Starts asynchronous work through `FirstFrames`, which runs it on another thread, and checks that
 * after `HandOver` it goes on in the thread that steps the frames.
 */
using Moxaris.Engine.Loop;
using Moxaris.Engine.Windowing;

namespace Moxaris.Engine.Tests.Windowing;

public sealed class FirstFramesTests : EngineTest
{
    [Fact]
    public void What_began_while_the_window_opened_goes_on_where_it_is()
    {
        using var hasBegun = new ManualResetEventSlim();
        var isOpen = false;
        Task<(Thread Before, Thread After)>? work = null;
        var frames = new FirstFrames(() => work = Work());
        Assert.True(hasBegun.Wait(TimeSpan.FromSeconds(10)));
        frames.HandOver();
        // Set only after the handover, so the second wait can't end before the test steps its own
        // frames.
        isOpen = true;
        Step(2);
        Assert.True(work!.IsCompleted);
        Assert.NotSame(Thread.CurrentThread, work.Result.Before);
        Assert.Same(Thread.CurrentThread, work.Result.After);

        async Task<(Thread, Thread)> Work()
        {
            await Waits.Frames(3);
            var before = Thread.CurrentThread;
            hasBegun.Set();
            await Waits.Until(() => isOpen);
            return (before, Thread.CurrentThread);
        }
    }
}
