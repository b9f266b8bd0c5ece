namespace Moxaris.Customization.Framework;

/// <summary>
/// A change that the user made, which can be taken back and done again any number of times. Who makes it executes it
/// first and hands it to the editor then.
/// </summary>
public interface ICommand
{
    /// <summary>All is as it was before, so there is nothing to take back.</summary>
    bool ChangesNothing => false;

    Task ExecuteAsync(CancellationToken cancellationToken);

    Task UndoAsync(CancellationToken cancellationToken);
}
