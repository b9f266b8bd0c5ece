using System.Runtime.CompilerServices;
using Moxaris.Engine.Loop;

namespace Moxaris.Engine.Tests.Loop;

public class TidyingTests : EngineTest
{
    [Fact]
    public void Young_memory_is_tidied_up_while_little_happens()
    {
        // What the runtime has just looked at stays a little longer, so there are three heaps of it.
        Assert.Contains(Enumerable.Range(0, 3), _ => IsTidiedUp(Litter()));
    }

    private bool IsTidiedUp(WeakReference litter)
    {
        for (var begun = Clock.Elapsed; litter.IsAlive && (Clock.Elapsed - begun).TotalSeconds < 3;) Step();
        return !litter.IsAlive;
    }

    // Less than makes the runtime do it.
    [MethodImpl(MethodImplOptions.NoInlining)]
    private static WeakReference Litter() => new(Enumerable.Range(0, 60).Select(_ => new byte[50_000]).ToList());
}
