namespace Moxaris.Engine.Loop;

/// <summary>
/// Tidies up young memory while there is little else to do. The runtime would wait until much has gathered: that is in a frame which needs
/// much memory and has no time left, and then takes longer.
/// </summary>
internal static class Tidying
{
    private const long Enough = 2 << 20, Much = 60 << 20;
    private const int QuietFrames = 2;

    private static readonly TimeSpan shortFrame = TimeSpan.FromMilliseconds(1.5);

    // Frames that wait for nothing would else spend half of their time on it.
    private static readonly TimeSpan pause = TimeSpan.FromMilliseconds(30);

    // So long the runtime may be at all memory, beside the frames. Whoever asks for more meanwhile waits for that.
    private static readonly TimeSpan wholeTime = TimeSpan.FromSeconds(0.5);

    private static int quiet, collections, wholeCollections;
    private static long tidied, wholeSize;
    private static TimeSpan last, wholeBegun;

    /// <summary>Comes after all work of a frame, and before the wait for the display.</summary>
    public static void EndFrame()
    {
        quiet = Clock.Elapsed - Clock.FrameStart < shortFrame ? quiet + 1 : 0;
        if (GC.CollectionCount(2) != wholeCollections)
            (wholeCollections, wholeSize, wholeBegun) = (GC.CollectionCount(2), GC.GetTotalMemory(forceFullCollection: false), Clock.Elapsed);
        var isTidy = GC.CollectionCount(0) != collections;
        if (!isTidy && (quiet < QuietFrames || Clock.Elapsed - last < pause || Clock.Elapsed - wholeBegun < wholeTime || GC.GetTotalAllocatedBytes() - tidied < Enough)) return;
        if (!isTidy) Collect();
        (collections, tidied, last) = (GC.CollectionCount(0), GC.GetTotalAllocatedBytes(), Clock.Elapsed);
    }

    private static void Collect()
    {
        // Once more has gathered, the runtime would halt the frames for all memory.
        if (GC.GetTotalMemory(forceFullCollection: false) - wholeSize > Much) GC.Collect(2, GCCollectionMode.Forced, blocking: false);
        // The next generation as well: what gathers there would take longer than a frame has.
        else GC.Collect(1, GCCollectionMode.Forced, blocking: true);
    }
}
