using System.Runtime.CompilerServices;

namespace Moxaris.Engine.Tests.Loop;

public class TidyingTests : EngineTest
{
    [Fact]
    public void Young_memory_is_tidied_up_while_little_happens()
    {
        var litter = Litter();
        Until(() => !litter.IsAlive);
    }

    // Less than makes the runtime do it.
    [MethodImpl(MethodImplOptions.NoInlining)]
    private static WeakReference Litter() => new(Enumerable.Range(0, 100).Select(_ => new byte[50_000]).ToList());
}
