using Moxaris.Components.Avatars;
using Moxaris.Customization.Framework;

namespace Moxaris.Looks.Customization.Commands;

/// <summary>
/// Changes the avatar, and shows it. What undoing restores is what the avatar had when the command was made, however
/// often it is done again.
/// </summary>
public abstract class UnifiedMoxariModificationCommand(UnifiedMoxariController controller) : ICommand
{
    public Task ExecuteAsync(CancellationToken cancellationToken) => ChangeAsync(ExecuteModificationAsync, cancellationToken);

    public Task UndoAsync(CancellationToken cancellationToken) => ChangeAsync(UndoModificationAsync, cancellationToken);

    protected abstract Task ExecuteModificationAsync(UnifiedMoxariController controller);

    protected abstract Task UndoModificationAsync(UnifiedMoxariController controller);

    /// <param name="cancellationToken">Leaves it to somebody else to show the change.</param>
    private async Task ChangeAsync(Func<UnifiedMoxariController, Task> change, CancellationToken cancellationToken)
    {
        if (controller.Moxari.IsDisposed)
        {
            InvalidAvatarModificationException.Report();
            return;
        }
        await change(controller);
        if (!cancellationToken.IsCancellationRequested) await controller.RebuildMoxariAsync();
    }
}

/// <summary>There is nobody to change any more. It is only reported.</summary>
public sealed class InvalidAvatarModificationException(string message) : Exception(message)
{
    internal static void Report() => CrashReporter.LogHandledException(new InvalidAvatarModificationException("Invalid unified controller"));
}
