/*
 * Runs an editing session around an avatar: the base class shows the edit button, fills the shared
 * customization context, starts the customizer, and takes it all down again when saving or leaving
 * is requested. One subclass edits a whole look, the other the device's own avatar; they supply
 * the avatar, the graph, their part of the context, and how to save and restore. Saving or
 * restoring runs only after the session has ended, and a failure is told together with a way to
 * repeat it.
 */
using Moxaris.Components.Avatars;
using Moxaris.Components.DI;
using Moxaris.Core;
using Moxaris.Customization.Framework;
using Moxaris.Customization.Framework.Navigation;
using Moxaris.Customization.PluroEditor;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Ui;
using Moxaris.Looks;
using Moxaris.OwnAvatar;
using Moxaris.Stage;
using Moxaris.UI.Widgets;

namespace Moxaris.Gallery.Demos;

/// <summary>Shows something that can be edited, and opens the editor on it. What is saved is there again next time, what isn't never comes back.</summary>
public abstract class CustomizationDemoController : DemoStep
{
    /// <summary>
    /// True while a session is being ended or its saving or restoring runs. Requests that come in
    /// meanwhile are dropped, not queued.
    /// </summary>
    private bool isBusy;

    public Customizer Customizer { get; set; } = null!;

    public OutlineButton EditButton { get; set; } = null!;

    /// <summary>Where the avatar stands while nobody edits it.</summary>
    public RectTransform ViewPort { get; set; } = null!;

    /// <summary>Says what went wrong, and how to try it again.</summary>
    public Action<string, Action> Tell { get; set; } = null!;

    protected static VirtualCameraController<MoxarisVirtualCameraCatalog> Cameras =>
        ServiceManager.Need<VirtualCameraController<MoxarisVirtualCameraCatalog>>();

    protected abstract IAvatarController Avatar { get; }

    protected abstract NavigationGraph Graph { get; }

    /// <summary>
    /// The viewport, the context and the camera are set before the customizer starts. Finish undoes
    /// this, so what is added here needs its counterpart there.
    /// </summary>
    public void StartEditing()
    {
        if (isBusy) return;
        EditButton.Node.IsActive = false;
        Cameras.UpdateViewportInFocusCameras(Customizer.View.MoxariEditingRect);
        CustomizationContext.SetVirtualCameraController(Cameras);
        CustomizationContext.SetCustomizableAvatar(Avatar.Controller, Avatar.Focusable);
        SetupCustomizationContext();
        FocusOnAvatar();
        Avatar.ToggleInteraction(true);
        Customizer.StartCustomization(Graph).Forget();
    }

    /// <summary>
    /// The button stays hidden until ShowAsync has something to edit.
    /// </summary>
    protected override void PreInitialize()
    {
        base.PreInitialize();
        EditButton.Node.IsActive = false;
        Customizer.SaveRequested += () => Finish(Save, "That could not be saved.").Forget();
        Customizer.ExitRequested += () => Finish(Restore, "That could not be restored.").Forget();
        Clock.TargetFrameRate = Clock.RefreshRate;
    }

    /// <summary>
    /// CreateAsync comes first because Avatar can't be used before it. If it throws, the button
    /// stays hidden and the step never becomes ready.
    /// </summary>
    protected override async Task ShowAsync()
    {
        await CreateAsync();
        Cameras.UpdateViewportInFocusCameras(ViewPort);
        EditButton.onClick.Add(StartEditing);
        EditButton.Node.IsActive = true;
    }

    /// <summary>
    /// Must leave Avatar usable when it completes.
    /// </summary>
    protected abstract Task CreateAsync();

    /// <summary>
    /// Called once the avatar is in the context and before the editor starts.
    /// </summary>
    protected abstract void SetupCustomizationContext();

    /// <summary>
    /// Called after the editor has stopped, and before saving or restoring.
    /// </summary>
    protected abstract void ResetCustomizationContext();

    /// <summary>Fails when it can't. The edits stay on the stage then.</summary>
    protected abstract Task Save();

    /// <summary>Brings back what was saved or loaded last.</summary>
    protected abstract Task Restore();

    protected void FocusOnAvatar()
    {
        Cameras.ActivateVirtualCamera(MoxarisVirtualCameraCatalog.FullBodyFocusCamera);
        Cameras.SetFocusableInFocusCamera(MoxarisVirtualCameraCatalog.FullBodyFocusCamera, Avatar.Focusable);
    }

    /// <summary>
    /// Ends the session, then hands over to Try. Picks are withdrawn before the customizer stops,
    /// and the context is emptied before the work begins.
    /// </summary>
    private async Task Finish(Func<Task> work, string problem)
    {
        if (isBusy) return;
        isBusy = true;
        Avatar.ToggleInteraction(false);
        await CustomizationContext.WithdrawPicks();
        await Customizer.StopCustomization();
        Cameras.UpdateViewportInFocusCameras(ViewPort);
        ResetCustomizationContext();
        CustomizationContext.SetCustomizableAvatar(null, null);
        // Try returns at once while this is set, so it has to be cleared first. Nothing is awaited
        // in between, and Try sets it again straight away.
        isBusy = false;
        await Try(work, problem);
    }

    /// <summary>
    /// Also the way back in for a retry: after a failure Tell gets an action that calls this again
    /// with the same work and words.
    /// </summary>
    private async Task Try(Func<Task> work, string problem)
    {
        if (isBusy) return;
        isBusy = true;
        try
        {
            await work();
        }
        catch (Exception exception)
        {
            // The exception ends here, so the lines below run after a failure too: the flag is
            // cleared and the button comes back.
            CrashReporter.LogHandledException(exception);
            Tell(problem, () => Try(work, problem).Forget());
        }
        isBusy = false;
        EditButton.Node.IsActive = true;
    }
}

/// <summary>The look that was made last, with its movement and scene.</summary>
public sealed class LookCustomizationDemoController : CustomizationDemoController
{
    /// <summary>
    /// Null until CreateAsync has made the view; Avatar reads it.
    /// </summary>
    private IRealtimeLookView look = null!;
    /// <summary>
    /// What Restore goes back to: the look as loaded, then as last stored.
    /// </summary>
    private LookData currentLookData;

    protected override IAvatarController Avatar => look.AvatarController;

    protected override NavigationGraph Graph => LookEditor.MakeLookGraph();

    private static ILooksService Looks => ServiceManager.Need<ILooksService>();

    /// <summary>
    /// A look without an avatar definition counts as none, and the default look with the default
    /// avatar takes its place.
    /// </summary>
    protected override async Task CreateAsync()
    {
        var last = await Looks.GetLastCreatedLook();
        if (last.AvatarDefinition == null)
            last = SingleRealtimeLook.DefaultLook with { AvatarDefinition = AvatarExtensions.DefaultDefinition().SerializeDefinition() };
        look = await LooksViewFactory.CreateRealtimeLook(last, ServiceManager.Need<LooksDependencies>());
        // Read back from the view, not copied from last, so Restore gets the definition as the
        // view itself gives it.
        currentLookData = await look.GetDefinition();
    }

    protected override void SetupCustomizationContext()
    {
        look.ToggleAnimationPlayBackLock(true);
        CustomizationContext.SetAnimationController(look.AnimationController);
        CustomizationContext.SetSceneController(look.SceneController);
        CustomizationContext.SetRealtimeLookView(look);
    }

    protected override void ResetCustomizationContext()
    {
        // Otherwise a movement that was discarded would stay the current one, and be stored with the next saving.
        look.ToggleAnimationPlayBackLock(false);
        CustomizationContext.SetAnimationController(null);
        CustomizationContext.SetSceneController(null);
        CustomizationContext.SetRealtimeLookView(null);
    }

    /// <summary>
    /// A result without an id counts as a failure and throws, which Try reports. The look to go
    /// back to is replaced only after that check, so a failed saving leaves the earlier one in
    /// place.
    /// </summary>
    protected override async Task Save()
    {
        var stored = await Looks.UpdateLookAsync(await look.GetDefinition());
        if (stored.Id == null) throw new InvalidOperationException("The look was not stored.");
        currentLookData = stored;
        await look.SetDefinition(stored);
    }

    protected override Task Restore() => look.SetDefinition(currentLookData);
}

/// <summary>The avatar of this device alone.</summary>
public sealed class AvatarCustomizationDemoController : CustomizationDemoController
{
    private static IUserUnifiedMoxari Own => ServiceManager.Need<IUserUnifiedMoxari>();

    /// <summary>
    /// There only after LoadAsync, which CreateAsync waits for.
    /// </summary>
    protected override IAvatarController Avatar => Own.Avatar!;

    protected override NavigationGraph Graph => LookEditor.MakeAvatarGraph();

    protected override async Task CreateAsync()
    {
        await Own.LoadAsync(filterNonPersistentAttributes: false);
        Own.SetVisible(true);
        // Needs the loaded avatar, so it can't come earlier.
        FocusOnAvatar();
    }

    protected override void SetupCustomizationContext() => CustomizationContext.SetAnimationController(ServiceManager.Get<IAnimationController>());

    protected override void ResetCustomizationContext() => CustomizationContext.SetAnimationController(null);

    protected override Task Save() => Own.SaveChangesAsync();

    protected override Task Restore() => Own.DiscardChangesAsync();
}
