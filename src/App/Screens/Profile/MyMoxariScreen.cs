using System.Numerics;
using Moxaris.Apps;
using Moxaris.Components.Avatars;
using Moxaris.Customization.Framework;
using Moxaris.Customization.PluroEditor;
using Moxaris.OwnAvatar;
using Moxaris.Stage;
using Moxaris.UI.Bars;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>The user's avatar, and the editor below it. Whoever is new finds the editor open.</summary>
public sealed class MyMoxariScreen : TavrelScreen<MyMoxariBehaviour>, IScreenLayout<MyMoxariScreen>
{
    [Authored] public OwnAvatarView Avatar = null!;
    [Authored] public MoxarisButton EditButton = null!;
    [Authored] public Customizer Customizer = null!;
    [Authored] public SaveRestoreWidget SaveRestoreWidget = null!;
    [Authored] public ToastMessage Toast = null!;

    public static void Build(MyMoxariScreen screen, Node root)
    {
        screen.ScreenOptions.IsNavBarVisible = true;
        screen.Avatar = OwnAvatarView.Make(root, StyleSheet.TopInset + StyleSheet.Touch, BarTemplates.NavBarSpace + StyleSheet.Gap);
        var whole = new Area(root, StyleSheet.Light);
        screen.Customizer = whole.DrawerEditor("Editor");
        screen.EditButton = whole.IconButton("Edit", "edit");
        var corner = screen.EditButton.Node.Rect!;
        (corner.AnchorMin, corner.AnchorMax, corner.Pivot, corner.AnchoredPosition) = (Vector2.One, Vector2.One, Vector2.One, new(-StyleSheet.Margin, -StyleSheet.TopInset));
        screen.SaveRestoreWidget = whole.SavingPanel("Saving");
        screen.Toast = whole.FloatingToast();
    }

    protected override void OnScreenInitialized() => EditButton.onClick.Add(() => Logic.OnEditClicked());
}

public sealed class MyMoxariBehaviour(MyMoxariScreen screen, IUserUnifiedMoxari avatar, VirtualCameraController<MoxarisVirtualCameraCatalog> cameras, MoxarisAppStateManager states,
    IAnimationController animations) : BehaviourBase(screen)
{
    private const float ToastTime = 3;

    private CancellationTokenSource visit = new();
    private bool isSavingOrDiscarding;

    public override void OnPreEnteringScreen(Screen? fromScreen)
    {
        AnalyticsReporter.LogEvent("OnViewMyProfile");
        visit = new();
        screen.Customizer.SaveRequested += OnSave;
        screen.Customizer.ExitRequested += OnExit;
        screen.EditButton.Node.IsActive = false;
        screen.Avatar.Show();
        LoadMyMoxari(visit.Token).Forget();
    }

    public override void OnPostLeavingScreen(Screen? toScreen)
    {
        visit.Cancel();
        screen.Customizer.SaveRequested -= OnSave;
        screen.Customizer.ExitRequested -= OnExit;
        if (screen.Customizer.IsEditing) StopEditing();
        screen.Avatar.Hide();
        // Nobody else shows, or stores, what wasn't saved here.
        if (!avatar.IsDirty) return;
        avatar.Unload();
        CustomizationContext.SetCustomizableAvatar(null, null);
    }

    public void OnEditClicked()
    {
        if (avatar.Controller is not { } controller) return;
        screen.EditButton.Node.IsActive = false;
        var (bar, top) = (MoxarisSceneContext.Context.NavBarController, MoxarisSceneContext.Context.MoxarisTopHudController);
        bar?.HideNavBar();
        top?.HideTopHud();
        bar?.Lock();
        top?.Lock();
        cameras.UpdateViewportInFocusCameras(screen.Customizer.View.StageArea);
        CustomizationContext.SetVirtualCameraController(cameras);
        CustomizationContext.SetCustomizableAvatar(controller, avatar.Focusable);
        CustomizationContext.SetAnimationController(animations);
        var saved = AvatarExtensions.DeserializeDefinition(avatar.SavedDefinition);
        (CustomizationContext.EquippedUnifiedMoxariSkinColorId, CustomizationContext.EquippedUnifiedMoxariHairColorId) = (saved.SkinMaterial, saved.HairMaterial);
        CustomizationContext.UpdateEquippedColorIds().Forget();
        screen.Customizer.StartCustomization(LookEditor.MakeAvatarGraph()).Forget();
    }

    private void OnSave() => Finish("Saving Your Moxari...", avatar.SaveChangesAsync, "Your avatar could not be saved. Please try again.").Forget();

    private void OnExit() => Finish("Restoring Your Moxari...", avatar.DiscardChangesAsync, "Your avatar could not be restored. Please try again.").Forget();

    private async Task LoadMyMoxari(CancellationToken leaving)
    {
        // It may need a second try.
        await Waits.Until(() => avatar.IsLoaded, leaving);
        screen.EditButton.Node.IsActive = true;
        if (states.GetState<OnboardState>(StateNames.MoxarisOnboarding) != OnboardState.Complete)
        {
            AnalyticsReporter.LogEvent("AvatarEditorFirstTime");
            OnEditClicked();
            states.SetPermanentState(StateNames.MoxarisOnboarding, OnboardState.Complete);
        }
        AnalyticsReporter.LogEvent("userSelectsAvatarEditor");
    }

    /// <summary>After a failure the editor stays open, with all changes.</summary>
    private async Task Finish(string message, Func<Task> work, string problem)
    {
        if (isSavingOrDiscarding) return;
        isSavingOrDiscarding = true;
        try
        {
            await screen.SaveRestoreWidget.Open(message);
            var isDone = false;
            try
            {
                await CustomizationContext.WithdrawPicks();
                await work();
                isDone = true;
            }
            catch (Exception exception)
            {
                CrashReporter.LogHandledException(exception);
            }
            await screen.SaveRestoreWidget.Close();
            if (isDone) StopEditing();
            else screen.Toast.ShowMessageError(0, ToastTime, problem);
        }
        finally
        {
            isSavingOrDiscarding = false;
        }
    }

    private void StopEditing()
    {
        CustomizationContext.ForgetAvatarAfter(screen.Customizer.StopCustomization()).Forget();
        var (bar, top) = (MoxarisSceneContext.Context.NavBarController, MoxarisSceneContext.Context.MoxarisTopHudController);
        top?.Unlock();
        bar?.Unlock();
        if (visit.IsCancellationRequested) return;
        top?.ShowTopHud(screen);
        bar?.ShowNavBar(screen, forceToDisplay: false);
        screen.EditButton.Node.IsActive = true;
        cameras.UpdateViewportInFocusCameras(screen.Avatar.AvatarView);
    }
}
