namespace Moxaris.Customization.Framework;

/// <summary>Changes of different things that are one for the user.</summary>
public sealed class CommandGroup(params ICommand[] commands) : ICommand
{
    public Task ExecuteAsync(CancellationToken cancellationToken) =>
        Task.WhenAll(commands.Select(command => command.ExecuteAsync(cancellationToken)).ToArray());

    public Task UndoAsync(CancellationToken cancellationToken) =>
        Task.WhenAll(commands.Select(command => command.UndoAsync(cancellationToken)).ToArray());
}
