using Moxaris.UI.Widgets;
using Moxaris.Apps;
using Moxaris.Customization.PluroEditor;
using Moxaris.Looks;

namespace Moxaris.Screens;

/// <summary>Something new is designed within the closet, on the user's avatar, which stands above the editor.</summary>
public sealed partial class MyClosetBehaviour
{
    private bool isDesigning;

    protected internal override Task<bool> MayLeave(bool appEnds) => screen.Customizer.MayLeaveAsync();

    public async Task InitializeCustomization()
    {
        if (isDesigning) return;
        isDesigning = true;
        var visit = Visit;
        screen.ShowDesignerComes(true);
        try
        {
            var look = await SingleRealtimeLook.GetDefaultLookWithPersistentDefinition();
            if (!visit.IsCancellationRequested) await SingleRealtimeLook.CreateAndEnable(look);
        }
        catch (Exception exception)
        {
            CrashReporter.LogHandledException(exception);
            if (visit.IsCancellationRequested) return;
            isDesigning = false;
            PassingNotice.ShowError("Your avatar could not be loaded. Please try again.");
            return;
        }
        finally
        {
            // Whoever left, and came back to press again, waits for another one.
            if (!visit.IsCancellationRequested) screen.ShowDesignerComes(false);
        }
        if (!isDesigning || visit.IsCancellationRequested) return;
        // Whoever has opened a piece meanwhile stays with it.
        if (selected.Item != null)
        {
            await StopDesigning();
            return;
        }
        // One that is still on its way doesn't come over the editor.
        opened++;
        var editor = screen.Customizer;
        MoxarisSceneContext.Context.HideTopHudAndNavBar(visit);
        screen.ScreenComponentsActive(false);
        cameras.UpdateViewportInFocusCameras(editor.View.MoxariEditingRect);
        SingleRealtimeLook.FocusOnAvatar(cameras);
        CustomizationContext.SetVirtualCameraController(cameras);
        SingleRealtimeLook.RegisterToCustomizableRegistry();
        SingleRealtimeLook.SetToDefaultAnimation();
        SingleRealtimeLook.ToggleAvatarInteraction(true);
        // Either of them may come first.
        editor.EditFinished += OnFinishedEdit;
        editor.ExitRequested += OnFinishedEdit;
        await editor.StartCustomization(screen.NavGraph);
        editor.GoToNode(screen.SelectCreationNode, isGoingBack: true);
    }

    private void OnFinishedEdit() => FinishCustomization().Forget();

    private async Task FinishCustomization()
    {
        if (!isDesigning) return;
        var visit = Visit;
        var stopping = StopDesigning();
        // The editor goes from above the pieces.
        screen.ScreenComponentsActive(true);
        await stopping;
        if (visit.IsCancellationRequested) return;
        MoxarisSceneContext.Context.ReleaseBars(screen);
        await ShowNewest();
    }

    /// <summary>The stage is free again.</summary>
    private async Task StopDesigning()
    {
        isDesigning = false;
        screen.ShowDesignerComes(false);
        screen.Customizer.EditFinished -= OnFinishedEdit;
        screen.Customizer.ExitRequested -= OnFinishedEdit;
        if (SingleRealtimeLook.IsValid()) SingleRealtimeLook.ToggleAvatarInteraction(false);
        SingleRealtimeLook.IsEnabled(false);
        await CustomizationContext.ForgetAvatarAfter(screen.Customizer.StopCustomization());
    }
}
