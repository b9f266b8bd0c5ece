using Moxaris.Apps;
using Moxaris.Components.Avatars;
using Moxaris.Customization.Framework;
using Moxaris.Customization.Framework.Navigation;
using Moxaris.Customization.PluroEditor;
using Moxaris.CustomWearables.Outfits;
using Moxaris.Looks;
using Moxaris.Looks.Customization.Commands;
using Moxaris.OwnAvatar;
using Moxaris.Services.Model;
using Moxaris.Stage;
using Moxaris.UiDataProviders.Outfits;
using Moxaris.UI.Bars;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>Puts a look on the stage, has it edited, and leads on.</summary>
public sealed partial class NewLookBehaviour(
    NewLookScreen screen, IScreenService screens, MoxarisAppStateManager states, ILooksService looks, UnsavedLook unsaved,
    IUserOutfitUiDataProvider clothes, IUgcWearableDefinitionService designs, IUserUnifiedMoxari ownAvatar,
    VirtualCameraController<MoxarisVirtualCameraCatalog> cameras) : BehaviourBase(screen)
{
    private const string Transaction = "create_new_look";

    private string persistentDefinition = "";
    private string? pieceToWear;

    /// <summary>Until the design is kept, people have nothing to do with the look.</summary>
    private string? pieceToEdit;

    /// <summary>The look that a copy begins with.</summary>
    private LookData? copied;

    /// <summary>From when the look is on the stage until people save it or give it up.</summary>
    private bool isEditing;

    private bool IsMakingLook => isEditing && pieceToEdit == null;

    /// <summary>The design that people came for, or none. Back leads to it again; whoever wants a new look meanwhile gets one.</summary>
    public override object? Subject { get => pieceToEdit; set => pieceToEdit = (string?)value; }

    public override void OnPreEnteringScreen(Screen? fromScreen)
    {
        CustomInstrumentationManager.Instance.StartTransaction(Transaction, nameof(NewLookBehaviour), "");
        AnalyticsReporter.LogEvent(AnalyticEvents.OnNewLook);
        copied = Take<bool>(StateNames.CopyFeed) ? SingleRealtimeLook.GetFeedData()?.Look : null;
        pieceToWear = Take<string>(StateNames.UserClosetWearableId);
        pieceToEdit = Take<string>(StateNames.UserClosetEditWearableId) ?? pieceToEdit;
        if (unsaved.Interrupted == null || copied != null || (pieceToWear ?? pieceToEdit) != null) unsaved.Begin(copied?.Id);
        // Some graphs offer to share, others to save: either way the look is done.
        screen.Customizer.ShareRequested += OnShareRequested;
        screen.Customizer.SaveRequested += OnShareRequested;
        screen.Customizer.ExitRequested += OnExitRequested;
        InitializeScreenDependencies().Forget();
    }

    // What the last screen had on the stage goes only now, and takes the view with it.
    public override void OnPostEnteringScreen(Screen? fromScreen)
    {
        if (ownAvatar.IsLoaded) ownAvatar.Unload();
        if (isEditing) SingleRealtimeLook.IsEnabled(true);
    }

    public override void OnPreLeavingScreen(Screen? toScreen)
    {
        CustomInstrumentationManager.Instance.FinishTransaction(Transaction);
        screen.Customizer.ShareRequested -= OnShareRequested;
        screen.Customizer.SaveRequested -= OnShareRequested;
        screen.Customizer.ExitRequested -= OnExitRequested;
        screen.Drafts.Hide();
        screen.Customizer.EditFinished -= OnDesignFinished;
        isEditing = false;
        pieceToEdit = null;
        // Links lead away from an open editor, too.
        if (screen.Customizer.IsEditing) StopEditing().Forget();
        if (!IsFeed(toScreen)) LeaveStage();
    }

    // The feed comes over the look. Others need the stage themselves.
    public override void OnPostLeavingScreen(Screen? toScreen)
    {
        if (IsFeed(toScreen)) LeaveStage();
    }

    /// <summary>The program ends.</summary>
    public void CancelLookCreation()
    {
        CustomInstrumentationManager.Instance.FinishTransaction(Transaction);
        VideoHandler.DeleteVideoInLibrary(LookSaving.TemporaryVideo);
    }

    public async Task InitializeScreenDependencies()
    {
        var left = Visit;
        screen.ShowLoading();
        try
        {
            CrashReporter.GuardAsync(clothes.ReloadAsync).Forget();
            persistentDefinition = await AvatarCreatorUtil.GetPersistentAvatarDefinition(ownAvatar.GetAvatarDefinition());
            if (left.IsCancellationRequested) return;
            var own = AvatarExtensions.DeserializeDefinition(persistentDefinition);
            (CustomizationContext.EquippedUnifiedMoxariSkinColorId, CustomizationContext.EquippedUnifiedMoxariHairColorId) =
                (own.SkinMaterial, own.HairMaterial);
            CrashReporter.GuardAsync(CustomizationContext.UpdateEquippedColorIds).Forget();
            // What is copied is there already, unless it could not be loaded. Then it is set anew, so that what comes only now doesn't count as a change.
            if (copied is not { } look || !SingleRealtimeLook.IsWhole(look))
                await SingleRealtimeLook.CreateAndEnable(copied ?? unsaved.Interrupted ?? DraftLookGridLayout.NewLook(persistentDefinition));
            if (left.IsCancellationRequested) return;
            SingleRealtimeLook.IsEnabled(true);
            // The one that people were led away from may still be closing.
            await Edit();
            if (left.IsCancellationRequested) return;
            SingleRealtimeLook.RealtimeLookView!.TellWhatIsMissing();
            NoteChanges(left).Forget();
            await UseWhatTheClosetGave(left);
            if (copied == null && unsaved.Interrupted == null && !FeatureManager.IsOn(TavrelFeatureFlags.SocialM1Improvements)) await DisplayDrafts(left);
        }
        catch (Exception exception)
        {
            if (left.IsCancellationRequested) return;
            CrashReporter.LogHandledException(exception);
            // Whatever fails later leaves a look that can be edited.
            if (!isEditing) screen.Notice.ShowFailure();
        }
    }

    /// <summary>Before the look has come.</summary>
    public void OnLeaveClicked() => screens.GoBack().Forget();

    public void OnKeepEditing()
    {
        // A question that goes with the screen still tells what was pressed.
        if (isEditing) screen.Customizer.GoOnAsync(screen.Customizer.MainWay!).Forget();
    }

    public void OnDiscardClicked() => LeaveScreen().Forget();

    public void OnPublishClicked() => OnSave(shouldPublishLook: true).Forget();

    public void OnDraftClicked() => OnSave(shouldPublishLook: false).Forget();

    public void OnUpdateClicked() => OnSave(shouldPublishLook: false).Forget();

    /// <summary>A failure leads back into the editor with everything as it was.</summary>
    public async Task OnSave(bool shouldPublishLook)
    {
        if (!isEditing) return;
        isEditing = false;
        CustomInstrumentationManager.Instance.FinishTransaction(Transaction);
        var (left, way) = (Visit, screen.Customizer.MainWay);
        var isStored = await ServiceManager.Make<LookSaving>(screen, unsaved.Stored, shouldPublishLook, left).SaveAsync();
        if (left.IsCancellationRequested) return;
        if (!isStored)
        {
            Edit(way).Forget();
            return;
        }
        await CrashReporter.GuardAsync(StopEditing);
        CrashReporter.GuardAsync(CustomizationContext.UpdateEquippedColorIds).Forget();
        await NavigateToNextScreen();
    }

    private T? Take<T>(string state)
    {
        var value = states.GetState<T>(state);
        states.RemoveState(state);
        return value;
    }

    /// <param name="way">Of an editor that goes on.</param>
    private Task Edit(NavigationStack? way = null)
    {
        isEditing = true;
        AnalyticsReporter.LogEvent(AnalyticEvents.EnterLookEditingEvent);
        MoxarisSceneContext.Context.HideTopHudAndNavBar(Visit);
        cameras.UpdateViewportInFocusCameras(screen.Customizer.View.MoxariEditingRect);
        // The movement of a draft would take the camera from what is being changed.
        SingleRealtimeLook.ToggleAnimationPlayback(isLocked: true);
        SingleRealtimeLook.FocusOnAvatar(cameras);
        SingleRealtimeLook.ToggleAvatarInteraction(true);
        CustomizationContext.SetVirtualCameraController(cameras);
        SingleRealtimeLook.RegisterToCustomizableRegistry();
        CustomizationContext.KeepBeforeAnotherLook = KeepBeforeAnother;
        screen.ShowLook();
        SkinBakingRehearsal.RunOnceAsync().Forget();
        return way == null ? screen.Customizer.StartCustomization(LookEditor.MakeLookGraph()) : screen.Customizer.GoOnAsync(way);
    }

    private async Task UseWhatTheClosetGave(CancellationToken left)
    {
        if ((pieceToWear ?? pieceToEdit) is not { Length: > 0 } piece) return;
        await screen.Customizer.View.BusySpinner().ShowWhile(async () =>
        {
            var isWorn = await Wear(piece);
            if (pieceToEdit != null && !left.IsCancellationRequested) await Design(piece, left);
            return isWorn;
        });
    }

    /// <summary>As if the user had picked it before anything else. Whoever saves at once gets it, too.</summary>
    private Task<bool> Wear(string piece)
    {
        var (avatar, picks) = (CustomizationContext.CurrentCustomizableAvatar!, CustomizationContext.Picks);
        var wearing = picks.ApplyAsync(screen.Customizer, () => new(new EquipAvatarOutfitAssetCommand(piece, avatar)),
            () => avatar.Wears(piece), canBeUndone: false, TellWhatIsMissing, CancellationToken.None);
        picks.GoOn();
        return wearing;

        void TellWhatIsMissing()
        {
            if (pieceToWear != null) PassingNotice.ShowError("This piece can't be put on right now. You find it among your clothes.");
        }
    }

    /// <summary>As if the user had pressed it among the clothes: there they are when the design is done.</summary>
    private async Task Design(string piece, CancellationToken left)
    {
        var editor = screen.Customizer;
        for (var place = editor.CurrentNode; place is { Children: [var first, ..] }; place = first) await editor.GoToNodeAsync(first, isGoingBack: false);
        var isOpen = await designs.FetchAsync(piece) is { } design && await CustomizationContext.CurrentCustomizableWearable.OpenAsync(piece, design);
        if (left.IsCancellationRequested) return;
        if (isOpen)
        {
            editor.EditFinished += OnDesignFinished;
            editor.GoToEditItemNode();
        }
        else
        {
            PassingNotice.ShowError("This design can't be opened right now. Please try again.");
            await GoOnWithLook();
        }
    }

    /// <summary>The first page doesn't wait for thousands of older ones.</summary>
    private async Task DisplayDrafts(CancellationToken left)
    {
        var all = looks.GetAllLooksAsync(Look.StatusEnum.Draft);
        var newest = await (all.IsCompleted ? all : looks.GetNewestLooksAsync(Look.StatusEnum.Draft));
        if (newest.Count == 0 || left.IsCancellationRequested) return;
        var gallery = new DraftLookGridLayout(newest, persistentDefinition, screen.Drafts.Hide);
        screen.Drafts.Show(gallery);
        var drafts = await all;
        if (drafts.Count <= newest.Count || screen.Drafts.Source != gallery) return;
        gallery.Add(drafts);
        await screen.Drafts.ShowMore();
    }

    private void OnShareRequested() => screen.PublishOrDraftPopup.Show();

    private void OnExitRequested() => OnExit().Forget();

    private async Task OnExit()
    {
        await CustomizationContext.WithdrawPicks();
        if (unsaved.IsUnsaved(await SingleRealtimeLook.GetDefinition())) screen.UpdateOrDiscardLookPopup.Show();
        else await LeaveScreen();
    }

    private async Task LeaveScreen()
    {
        if (!isEditing) return;
        isEditing = false;
        unsaved.End(SingleRealtimeLook.RealtimeLookView?.Id);
        await CrashReporter.GuardAsync(StopEditing);
        AnalyticsReporter.LogEvent(AnalyticEvents.RestoreAvatarEvent);
        await NavigateToNextScreen();
    }

    /// <summary>Whoever gives up the design that they came for has nothing to do with the look.</summary>
    private void OnDesignFinished()
    {
        screen.Customizer.EditFinished -= OnDesignFinished;
        if (screen.Customizer.IsEditKept) GoOnWithLook().Forget();
        else screens.TransitionTo<MyClosetScreen>().Forget();
    }

    /// <summary>The design alone is no change of the look: whoever came for it isn't asked about a look, nor finds one among the drafts.</summary>
    private async Task GoOnWithLook()
    {
        SingleRealtimeLook.MarkUnchanged(await SingleRealtimeLook.GetDefinition());
        pieceToEdit = null;
    }

    private async Task StopEditing()
    {
        cameras.UpdateViewportInFocusCameras(screen.MoxariInteractionRect);
        await CustomizationContext.ForgetAvatarAfter(screen.Customizer.StopCustomization());
        // Whoever is back by then edits the next look.
        if (SingleRealtimeLook.IsValid() && !isEditing)
        {
            SingleRealtimeLook.ToggleAvatarInteraction(false);
            SingleRealtimeLook.ToggleAnimationPlayback(isLocked: false);
        }
        AnalyticsReporter.LogEvent(AnalyticEvents.ExitLookEditingEvent);
    }

    private static bool IsFeed(Screen? next) => next?.ScreenId == ScreenName.SocialFeedsScreen;

    private static void LeaveStage()
    {
        // Also one that is still on its way.
        SingleRealtimeLook.IsEnabled(false);
        SingleRealtimeLook.RealtimeLookView?.ToggleAnimationPlayBackLock(false);
        if (SingleRealtimeLook.IsValid()) SingleRealtimeLook.SetToDefaultAnimation();
    }

    private Task NavigateToNextScreen() => screens.LeaveBy(() => screens.TransitionTo(ScreenName.SocialFeedsScreen), Visit);
}
