using Moxaris.UI.Widgets;

namespace Moxaris.Utils;

/// <summary>
/// Likes, follows and the like, which people switch on and off as quickly as they can tap. The server hears what was
/// tapped last, and what it refuses goes back. The same thing may be switched on several screens.
/// </summary>
internal static class TappedSwitches
{
    private static readonly Dictionary<string, Switch> open = [];

    private static event Action<string>? SomethingTapped;

    static TappedSwitches() => ProcessStatics.OnReset(open.Clear);

    /// <param name="thing">What is switched, by a name that all screens use for it.</param>
    /// <param name="isOn">What shows by now.</param>
    /// <param name="problem">What people are told when it goes back.</param>
    /// <param name="send">Tells the server; false when it refuses.</param>
    /// <param name="goBack">Shows the opposite again. It isn't called once somebody has tapped anew.</param>
    /// <param name="arrived">Called in its place when the server has agreed.</param>
    public static async Task Tapped(string thing, bool isOn, string problem, Func<Task<bool>> send, Action goBack, Action? arrived = null)
    {
        PassingNotice.Withdraw(problem);
        SomethingTapped?.Invoke(thing);
        // Whoever signs in next has their own.
        var ended = ServiceManager.Ended;
        using var forgetting = ended.Register(() => open.Remove(thing));
        if (!open.TryGetValue(thing, out var tapped)) open[thing] = tapped = new() { IsHeldOn = !isOn };
        var tap = ++tapped.Taps;
        await tapped.Sending.Ask(async () =>
        {
            if (tapped.IsKnown && tapped.IsHeldOn == isOn) return;
            // Without an answer it may have arrived all the same.
            tapped.IsKnown = await send();
            if (tapped.IsKnown) tapped.IsHeldOn = isOn;
        });
        // A refusal may come before the tap has shown.
        await Waits.NextFrame();
        if (tap != tapped.Taps || ended.IsCancellationRequested) return;
        open.Remove(thing);
        if (tapped.IsHeldOn == isOn)
        {
            arrived?.Invoke();
            return;
        }
        goBack();
        PassingNotice.ShowError(problem);
    }

    /// <summary>An answer that holds all that was tapped of such things, also while it was on its way.</summary>
    /// <param name="things">What their names begin with.</param>
    public static async Task<T> Ask<T>(string things, Func<Task<T>> question)
    {
        while (true)
        {
            await Answered(things);
            var isOvertaken = false;
            SomethingTapped += Compare;
            try
            {
                var answer = await question();
                if (!isOvertaken) return answer;
            }
            finally
            {
                SomethingTapped -= Compare;
            }

            void Compare(string thing) => isOvertaken |= thing.StartsWith(things, StringComparison.Ordinal);
        }
    }

    /// <summary>
    /// Ends when the server has answered to what was tapped of such things. Whoever asks it about them waits for that: a question can
    /// overtake a tap.
    /// </summary>
    /// <param name="things">What their names begin with.</param>
    public static Task Answered(string things) =>
        Task.WhenAll(open.Where(entry => entry.Key.StartsWith(things, StringComparison.Ordinal)).Select(entry => entry.Value.Sending.Rest()));

    private sealed class Switch
    {
        public LastWish Sending { get; } = new();

        public int Taps { get; set; }

        /// <summary>As the server has it, or had it when it last agreed.</summary>
        public bool IsHeldOn { get; set; }

        public bool IsKnown { get; set; } = true;
    }
}
