using System.Diagnostics;

namespace Moxaris.Fuzzing.Tests;

/// <summary>
/// Runs something again and again with other damage. FUZZ says how often, FUZZ_SEED with which number it begins: a failure names its own,
/// and begins with it when it is given.
/// </summary>
internal static class Trials
{
    private const int Usual = 3000;

    /// <summary>After so many trials the memory is looked at.</summary>
    private const int Checked = 16;

    private const long MostMemory = 500L << 20;
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(1);

    private static readonly int Count = Setting.Read("FUZZ", Usual);
    private static readonly int First = Setting.Read("FUZZ_SEED", 1);

    public static async Task Run(Func<Damage, Task> trial)
    {
        var (peak, held) = Memory();
        for (var number = First; number < First + Count; number++)
        {
            var took = TimeSpan.MaxValue;
            // What else the machine does only makes one slower, so the quickest of some counts.
            for (var tries = 0; tries < 5 && took > Patience; tries++)
            {
                var begun = Stopwatch.GetTimestamp();
                try
                {
                    await trial(new(number));
                }
                catch (Exception exception)
                {
                    throw new InvalidOperationException($"FUZZ_SEED={number} fails: {exception.Message}", exception);
                }
                took = Stopwatch.GetElapsedTime(begun);
            }
            Assert.True(took <= Patience, $"FUZZ_SEED={number} takes {took.TotalSeconds:F1} s.");
            if (number % Checked != 0) continue;
            // What counts is the most that was added at once. Those before have thrown away a lot, which the system gives back late.
            if (GC.GetTotalMemory(false) > MostMemory / 10) GC.Collect(2, GCCollectionMode.Aggressive);
            var (peakBefore, heldBefore) = (peak, held);
            (peak, held) = Memory();
            Assert.True(peak == peakBefore || peak - heldBefore < MostMemory,
                $"FUZZ_SEED={Math.Max(First, number - Checked + 1)} or one of the next takes {peak - heldBefore >> 20} MB.");
        }
    }

    public static Task Run(Action<Damage> trial) => Run(damage =>
    {
        trial(damage);
        return Task.CompletedTask;
    });

    private static (long Peak, long Held) Memory()
    {
        using var process = Process.GetCurrentProcess();
        return (process.PeakWorkingSet64, process.WorkingSet64);
    }
}
