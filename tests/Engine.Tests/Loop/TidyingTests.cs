using System.Runtime.CompilerServices;
using Moxaris.Engine.Loop;

namespace Moxaris.Engine.Tests.Loop;

public class TidyingTests : EngineTest
{
    [Fact]
    public void Young_memory_is_tidied_up_while_little_happens()
    {
        Step();
        // The runtime would do it somewhere in the middle, where the first half is still in use, and then sees no need for a long time.
        Assert.True(GC.TryStartNoGCRegion(8 << 20));
        Step();
        var litter = Litter();
        GC.EndNoGCRegion();
        Until(() => !litter.IsAlive);
    }

    // Less than makes the runtime do it.
    [MethodImpl(MethodImplOptions.NoInlining)]
    private static WeakReference Litter() => new(Enumerable.Range(0, 60).Select(_ => new byte[50_000]).ToList());
}
