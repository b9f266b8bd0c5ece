using System.Diagnostics;

namespace Moxaris.Fuzzing.Tests;

/// <summary>
/// Runs something again and again with other damage. FUZZ says how often, FUZZ_SEED with which number it begins: a failure names its own,
/// and begins with it when it is given.
/// </summary>
internal static class Trials
{
    private const int Usual = 3000;
    private const long MostMemory = 500L << 20;
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(1);

    private static readonly int Count = Setting("FUZZ", Usual);
    private static readonly int First = Setting("FUZZ_SEED", 1);

    public static async Task Run(Func<Damage, Task> trial)
    {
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
            if (number % 16 == 0) Assert.True(PeakMemory() < MostMemory, $"FUZZ_SEED={Math.Max(First, number - 15)} or one of the next takes {PeakMemory() >> 20} MB.");
        }
    }

    public static Task Run(Action<Damage> trial) => Run(damage =>
    {
        trial(damage);
        return Task.CompletedTask;
    });

    private static long PeakMemory()
    {
        using var process = Process.GetCurrentProcess();
        return process.PeakWorkingSet64;
    }

    private static int Setting(string name, int otherwise) => int.TryParse(Environment.GetEnvironmentVariable(name), out var value) ? value : otherwise;
}
