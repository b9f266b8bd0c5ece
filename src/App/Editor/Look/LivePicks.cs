using Moxaris.Customization.Framework;
using Moxaris.Customization.Framework.ItemPicker;

namespace Moxaris.Customization.PluroEditor;

/// <summary>
/// What people pick is alive at once, and in the history as soon as the avatar wears it. Another pick in the same place
/// takes back the one before, as if it had never been; whoever goes on to another place gets both, one after the other.
/// </summary>
internal sealed class LivePicks
{
    /// <summary>People may read it when they are saving already.</summary>
    public const string Failure = "What you picked can't be loaded right now.";

    private static readonly CancellationToken unseen = new(canceled: true);

    // One for each place, and for each picker there.
    private readonly List<Pick> running = [];

    private sealed class Pick
    {
        public ICommand? Command { get; set; }

        public CancellationTokenSource Withdrawn { get; } = new();

        public TaskCompletionSource Ended { get; } = new();

        public bool IsWorn { get; set; }
    }

    /// <summary>What the next pick waits for.</summary>
    public Task Earlier { get; private set; } = Task.CompletedTask;

    /// <param name="make">Notes what undoing restores, so it is called once everything else is taken back.</param>
    /// <param name="isDone">Asks the avatar: not everything can be had.</param>
    /// <param name="newer">The user wants something else in its place.</param>
    /// <param name="failed">Tells the user that it didn't work.</param>
    public async Task<bool> ApplyAsync(Customizer editor, Func<ValueTask<ICommand>> make,
        Func<bool> isDone, bool canBeUndone, Action failed, CancellationToken newer)
    {
        var pick = new Pick();
        running.Add(pick);
        editor.TakesBackPick = TakeBackLast;
        using var end = newer.Register(() => Withdraw(pick));
        await Earlier;
        if (!running.Contains(pick)) return false;
        // What is so already is no step.
        if (isDone()) return End(pick);
        try
        {
            var command = await make();
            if (!running.Contains(pick)) return false;
            pick.Command = command;
            await command.ExecuteAsync(pick.Withdrawn.Token);
        }
        catch (Exception exception)
        {
            CrashReporter.LogHandledException(exception);
        }
        if (!running.Contains(pick)) return false;
        if (pick.Command is { } done && isDone())
        {
            if (canBeUndone) Keep(editor, done);
            return End(pick);
        }
        Withdraw(pick);
        failed();
        return false;
    }

    /// <summary>For what the avatar has already, so that it can be undone.</summary>
    public void Keep(Customizer editor, ICommand done) => editor.RegisterCommand(new Kept(done, this), onMainStack: false);

    /// <summary>Something else changes how the avatar looks. The next pick waits for it as well.</summary>
    public void WaitFor(Task change) => Earlier = Task.WhenAll(Earlier, CrashReporter.GuardAsync(() => change));

    /// <summary>The user goes on to another place. What they pick there comes after what is still on its way.</summary>
    public void GoOn()
    {
        foreach (var pick in running) WaitFor(pick.Ended.Task);
    }

    /// <summary>For places that start from what the avatar has: what is still on its way is worn by then, unless that takes too long.</summary>
    public async Task SettleAsync()
    {
        await EndAsync().ComesInTime();
        await WithdrawAsync();
    }

    /// <summary>For those who store the avatar while people see that it takes a while.</summary>
    /// <exception cref="IOException">Something can't be had. Without it, people would have to begin anew.</exception>
    public async Task ArriveAsync()
    {
        var awaited = running.ToArray();
        await EndAsync();
        if (!awaited.All(pick => pick.IsWorn)) throw new IOException("What was picked last can't be had.");
    }

    /// <summary>Takes back what is still on its way. Whoever stores the avatar, or changes it otherwise, waits for that.</summary>
    public Task WithdrawAsync()
    {
        foreach (var pick in running.ToArray()) Withdraw(pick);
        return Earlier;
    }

    private bool TakeBackLast()
    {
        if (running.Count == 0) return false;
        Withdraw(running[^1]);
        return true;
    }

    private async Task EndAsync()
    {
        await Waits.Until(() => running.Count == 0);
        await Earlier;
    }

    private bool End(Pick pick)
    {
        running.Remove(pick);
        pick.IsWorn = true;
        pick.Ended.SetResult();
        return true;
    }

    private void Withdraw(Pick pick)
    {
        if (!running.Remove(pick)) return;
        pick.Withdrawn.Cancel();
        WaitFor(pick.Ended.Task);
        TakeBackAsync(pick).Forget();
    }

    private async Task TakeBackAsync(Pick pick)
    {
        if (pick.Command is { } command)
        {
            await CrashReporter.GuardAsync(() => command.UndoAsync(unseen));
            ShowAsync().Forget();
        }
        pick.Ended.SetResult();
    }

    // The next pick shows it, too.
    private async Task ShowAsync()
    {
        await Waits.NextFrame();
        if (running.Count == 0 && CustomizationContext.CurrentCustomizableAvatar is { } avatar) await avatar.RebuildMoxariAsync();
    }

    /// <summary>In the history. Whoever goes back or forth there has nothing else on its way.</summary>
    private sealed class Kept(ICommand command, LivePicks picks) : ICommand
    {
        public async Task ExecuteAsync(CancellationToken cancellationToken)
        {
            await picks.WithdrawAsync();
            await command.ExecuteAsync(cancellationToken);
        }

        public async Task UndoAsync(CancellationToken cancellationToken)
        {
            await picks.WithdrawAsync();
            await command.UndoAsync(cancellationToken);
        }
    }
}
