using Moxaris.Customization.Framework;
using Moxaris.Customization.PluroEditor;
using Moxaris.Stage;

namespace Moxaris.Looks.Customization.Commands;

/// <summary>Changes what is around the avatar of the live look, or what it does there.</summary>
/// <param name="store">Says what is saved with the look.</param>
/// <param name="previous">What showed before, and what was saved with the look: that may have been out of reach.</param>
public abstract class StageCommand(
    Func<bool> isThere, Func<string?, Task> show, Action<string?> store, string? targetId, (string? Shown, string? Stored) previous) : ICommand
{
    public Task ExecuteAsync(CancellationToken cancellationToken) => Show(targetId);

    public async Task UndoAsync(CancellationToken cancellationToken)
    {
        await Show(previous.Shown);
        if (previous.Stored != previous.Shown && isThere()) store(previous.Stored);
    }

    private Task Show(string? id)
    {
        if (isThere()) return show(id);
        InvalidAvatarModificationException.Report();
        return Task.CompletedTask;
    }
}

public class ModifyAnimationCommand(string? assetID, IAnimationController? controller)
    : StageCommand(() => controller != null, id => controller!.PlayAnimation(id), id => controller!.StoredCollection = id,
        assetID, (controller?.CurrentCollection, controller?.StoredCollection));

/// <summary>Back to doing nothing in particular.</summary>
public sealed class UnequipAnimationCommand(IAnimationController? controller) : ModifyAnimationCommand(null, controller);

public class ModifySceneCommand(string assetId, SceneController? controller)
    : StageCommand(() => controller.IsAlive(), id => controller!.LoadScene(id), id => controller!.StoredScene = id,
        assetId, (controller?.CurrentScene, controller?.StoredScene));

/// <summary>Back to the plain scene.</summary>
public sealed class UnequipSceneCommand(SceneController? controller) : ModifySceneCommand(SceneController.DefaultSceneId, controller);

/// <summary>Shows a whole look in place of another one. Failures are reported, and leave what has come of it.</summary>
public sealed class EquipDraftCommand(LookData newDefinition, LookData previousDefinition) : ICommand
{
    private Task change = Task.CompletedTask;
    private bool wasOpened;

    public Task ExecuteAsync(CancellationToken cancellationToken)
    {
        // Redo may bring back what isn't stored any more.
        (var isOpened, wasOpened) = (!wasOpened, true);
        return change = ShowAfter(change, newDefinition, isOpened);
    }

    public Task UndoAsync(CancellationToken cancellationToken) => change = ShowAfter(change, previousDefinition, isOpened: false);

    // Two at once would leave something of each.
    private static async Task ShowAfter(Task earlier, LookData look, bool isOpened)
    {
        await earlier;
        await CrashReporter.GuardAsync(async () =>
        {
            var view = CustomizationContext.CurrentRealtimeLookView!;
            await CrashReporter.GuardAsync(() => view.SetDefinition(look));
            // What came only in part is unchanged, too.
            if (isOpened) SingleRealtimeLook.MarkUnchanged(await view.GetDefinition());
        });
    }
}
