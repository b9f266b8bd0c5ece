using Moxaris.Customization.Framework;
using Moxaris.Customization.PluroEditor;
using Moxaris.Stage;

namespace Moxaris.Looks.Customization.Commands;

/// <summary>Changes what is around the avatar of the live look, or what it does there.</summary>
public abstract class StageCommand(Func<bool> isThere, Func<string?, Task> show, string? targetId, string? previousId) : ICommand
{
    public Task ExecuteAsync(CancellationToken cancellationToken) => Show(targetId);

    public Task UndoAsync(CancellationToken cancellationToken) => Show(previousId);

    private Task Show(string? id)
    {
        if (isThere()) return show(id);
        InvalidAvatarModificationException.Report();
        return Task.CompletedTask;
    }
}

public class ModifyAnimationCommand(string? assetID, IAnimationController? controller)
    : StageCommand(() => controller != null, id => controller!.PlayAnimation(id), assetID, controller?.CurrentCollection);

/// <summary>Back to doing nothing in particular.</summary>
public sealed class UnequipAnimationCommand(IAnimationController? controller) : ModifyAnimationCommand(null, controller);

public class ModifySceneCommand(string assetId, SceneController? controller)
    : StageCommand(() => controller.IsAlive(), id => controller!.LoadScene(id), assetId, controller?.CurrentScene);

/// <summary>Back to the plain scene.</summary>
public sealed class UnequipSceneCommand(SceneController? controller) : ModifySceneCommand(SceneController.DefaultSceneId, controller);

/// <summary>Shows a whole look in place of another one. Failures are reported, and leave what has come of it.</summary>
public sealed class EquipDraftCommand(LookData newDefinition, LookData previousDefinition) : ICommand
{
    private Task change = Task.CompletedTask;

    public Task ExecuteAsync(CancellationToken cancellationToken) => change = ShowAfter(change, newDefinition);

    public Task UndoAsync(CancellationToken cancellationToken) => change = ShowAfter(change, previousDefinition);

    // Two at once would leave something of each.
    private static async Task ShowAfter(Task earlier, LookData look)
    {
        await earlier;
        await CrashReporter.GuardAsync(() => CustomizationContext.CurrentRealtimeLookView!.SetDefinition(look));
    }
}
