using System.Runtime;

namespace Moxaris.Engine.Loop;

/// <summary>
/// Tidies up young memory while there is little else to do. The runtime would wait until much has gathered: that is in a frame which needs
/// much memory and has no time left, and then takes longer.
/// </summary>
internal static class Tidying
{
    private const long Enough = 2 << 20, Much = 8 << 20;
    private const int QuietFrames = 2;

    private static readonly TimeSpan shortFrame = TimeSpan.FromMilliseconds(1.5), halfFrame = TimeSpan.FromMilliseconds(8);

    // Frames that wait for nothing would else spend half of their time on it.
    private static readonly TimeSpan pause = TimeSpan.FromMilliseconds(30);

    private static int quiet, collections;
    private static long tidied;
    private static TimeSpan last;

    // All of memory is tidied up beside the frames, also when much of it has become free: at once, it would take longer than a frame.
    static Tidying() => GCSettings.LatencyMode = GCLatencyMode.SustainedLowLatency;

    /// <summary>Comes after all work of a frame, and before the wait for the display.</summary>
    public static void EndFrame()
    {
        var time = Clock.Elapsed - Clock.FrameStart;
        quiet = time < shortFrame ? quiet + 1 : 0;
        var isTidy = GC.CollectionCount(0) != collections;
        if (!isTidy && !IsTimeFor(time)) return;
        // The next generation as well: what gathers there would take longer than a frame has. Blocking, it would wait for all memory that is
        // being tidied up beside the frames, and would take that on itself when much has gathered.
        if (!isTidy) GC.Collect(1, GCCollectionMode.Forced, blocking: false);
        (collections, tidied, last) = (GC.CollectionCount(0), GC.GetTotalAllocatedBytes(), Clock.Elapsed);
    }

    /// <summary>Many busy frames in a row gather so much that it is better done in one of them than later at once.</summary>
    private static bool IsTimeFor(TimeSpan frame)
    {
        var gathered = GC.GetTotalAllocatedBytes() - tidied;
        return gathered > Much ? frame < halfFrame : gathered > Enough && quiet >= QuietFrames && Clock.Elapsed - last > pause;
    }
}
