using Moxaris.UI.Widgets;

namespace Moxaris.Stage;

/// <summary>Shows the stage in its small window, whole, while a screen covers it.</summary>
public static class PictureInPictureUtils
{
    private static int wishes;

    /// <summary>Waits until somebody stands on the stage. Does nothing if it is to be closed again by then.</summary>
    /// <inheritdoc cref="PictureInPictureController.Enable"/>
    public static async Task EnableAvatarPreview(float room = 0)
    {
        var wish = ++wishes;
        if (ServiceManager.TryGet<LookStage>() is not { } stage || ServiceManager.TryGet<PictureInPictureController>() is not { } window) return;
        if (stage.Performer == null) await Waits.Until(() => stage.Performer != null || wish != wishes, stage.Lifetime);
        // One that can be disabled is closed, or about to be.
        if (wish != wishes || window is { IsEnabled: true, canBeDisabled: false }) return;
        window.canBeDisabled = false;
        window.Enable(room);
    }

    public static void DisableAvatarPreview()
    {
        wishes++;
        if (ServiceManager.TryGet<PictureInPictureController>() is not { } window) return;
        window.canBeDisabled = true;
        window.Disable();
    }
}
