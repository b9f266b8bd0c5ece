/*
 * Runs the home: it brings the avatar's scene, opens and closes the scene menu, and leads on to
 * dressing, sharing and editing. Entering hides the stage under a cover, and ShowAvatar uncovers
 * it once the scene is there; after entering, either the question about sharing or some news may
 * follow. A tapped scene is only built on the stage, and becomes the applied one through
 * OnApplyClicked; cancelling builds the applied one again. Work that awaits takes the token Visit
 * at its start and checks it afterwards, so that it doesn't touch a home that the user has left.
 */
using Moxaris.Accounts;
using Moxaris.Apps;
using Moxaris.Engine.Motion;
using Moxaris.OwnAvatar;
using Moxaris.Service.DeepLink;
using Moxaris.Stage;
using Moxaris.UI.Bars;
using Moxaris.UI.Widgets;
using Moxaris.UI.Behaviours;
using Moxaris.UI.Screens;

namespace Moxaris.Screens;

public sealed class SceneCreatorBehaviour(SceneCreatorScreen screen, IScreenService screens, IUserUnifiedMoxari avatar, IAccountService account,
    MoxarisAppStateManager states, ISharingService sharing, IUIFlowService flows, SceneTemplateController place,
    VirtualCameraController<MoxarisVirtualCameraCatalog> cameras, NewNftAvailabilityService newPieces, ProfileExportManager exports) : BehaviourBase(screen)
{
    /// <summary>
    /// In seconds: how long the new outfit is in view before the question about sharing comes.
    /// </summary>
    private const float DelayBeforePopUp = 1;

    /// <summary>The home shows them when it is entered.</summary>
    private static readonly string[] waitingThings = [StateNames.SavingFile, StateNames.SharingFile];

    private readonly SceneTemplateRepository scenes = new();
    private readonly SceneNotificationHelper newScenes = new(states);
    /// <summary>
    /// The first tells whether the edit button opens or cancels. The second keeps the hint away
    /// until ShowAvatar has uncovered the stage. The third is set at each entry, so that the first
    /// opening of the menu in a visit fills the list and later ones reuse it.
    /// </summary>
    private bool isMenuOpen, isAvatarShown, needsSceneListRebuild;

    /// <summary>The home has another scene, which the last video doesn't show.</summary>
    public static event Action OnNewBackgroundApplied = SceneRecorderController.ResetVideo;

    private static NavBarController? Bar => MoxarisSceneContext.Context.NavBarController;

    public override void OnPreEnteringScreen(Screen? fromScreen)
    {
        (needsSceneListRebuild, isAvatarShown) = (true, false);
        account.KeepSignIn();
        screen.notificationIcon.Enabled = newScenes.IsNewSceneAvailable;
        var isSoCute = states.HasState(StateNames.ShowSoCutePopup);
        // With the question about sharing still to come, buttons and bars stay away until it is
        // answered; OnShowAllUI brings them back.
        HideUI(isSoCute);
        screen.Cover.Alpha = 1;
        // Both are read here, since the callback given to Show may run again or later, when they
        // could no longer be told from the current state.
        var (opensNewest, left) = (fromScreen?.ScreenId == ScreenName.NotificationScreen, Visit);
        screen.Avatar.Show(() => ShowAvatar(opensNewest, left));
    }

    public override void OnPostEnteringScreen(Screen? fromScreen)
    {
        if (flows.CurrentFlow != FlowType.None) flows.SetDefaultFlow();
        // The question about sharing goes first. News are looked for only if no file state and no
        // link is waiting: with SavingFile set, for example, nothing is presented from here.
        if (states.HasState(StateNames.ShowSoCutePopup)) AskWhetherToShare(Visit).Forget();
        else if (!waitingThings.Any(states.HasState) && !LinkVisits.AreWaiting) PresentNews(Visit).Forget();
    }

    public override void OnPreLeavingScreen(Screen? toScreen)
    {
        if (isMenuOpen) CloseMenu();
    }

    public override void OnPostLeavingScreen(Screen? toScreen)
    {
        // Removed only now, because OnPreEnteringScreen and OnPostEnteringScreen both read it: the
        // first to hide the buttons, the second to ask the question.
        states.RemoveState(StateNames.ShowSoCutePopup);
        ForgetDesign();
        // That one shows the avatar in its scene.
        if (toScreen?.ScreenId != ScreenName.ShareMoxariScreen) screen.Avatar.Hide();
    }

    public Task OnMoxariClick()
    {
        // It is dressed on the plain stage.
        AnalyticsReporter.LogEvent(AnalyticEvents.SceneRemoved_Solos);
        AnalyticsReporter.LogEvent(AnalyticEvents.EnterClosetEvent);
        return screens.TransitionTo<AvatarScreen>();
    }

    public Task OnShareMoxariClicked()
    {
        AnalyticsReporter.LogEvent(AnalyticEvents.SelectShareMoxari);
        return screens.TransitionTo<ShareMoxariScreen>(TransitionType.SlideUp, leaving: TransitionType.Fade, layer: ScreenLayer.PopUpScreen);
    }

    public void ToggleScenesMenuView()
    {
        // A press counts as having seen the new scenes, whether it opens or closes the menu.
        // Closing this way is a cancel, so the applied scene comes back.
        newScenes.SetLatestScene();
        screen.notificationIcon.Enabled = false;
        if (isMenuOpen) OnCancelClicked();
        else OpenMenu(place.AppliedScene);
    }

    public async Task OnSceneClicked(SceneTemplate scene)
    {
        var visit = Visit;
        // Only an outright false from BuildScene counts as not done; null passes like true.
        if (await PassingNotice.UnlessDone("This scene can't be loaded right now.", async () => await place.BuildScene(scene) != false,
            () => !visit.IsCancellationRequested) || visit.IsCancellationRequested) return;
        // The menu may have been closed or another scene tapped during the wait, so the mark
        // follows the scene that is on the stage now, not the parameter. An id that isn't found
        // falls back to the default. Setting the property only marks; Select would raise
        // SceneClicked and build again.
        if (isMenuOpen) screen.sceneMenuView.SelectedSceneTemplate = scenes.GetSceneById(place.Scene.CurrentScene) ?? SceneTemplateRepository.Default;
        // Who has applied it already gets it as soon as it can be had.
        else if (scene == place.AppliedScene) await place.BuildAppliedScene();
    }

    public void OnApplyClicked(SceneTemplate scene)
    {
        // Must come before CloseMenu, which ends in ShowWholeAvatar: that reads AppliedScene to
        // choose the viewport, and would otherwise place the avatar for the former scene.
        place.SetAppliedScene(scene);
        AnalyticsReporter.LogEvent(AnalyticEvents.SceneApplied_Solos, ("sceneID", scene.SceneId));
        // Told each time the user closes the menu.
        AnalyticsReporter.LogEvent(AnalyticEvents.SceneRemoved_Solos);
        CloseMenu();
        OnNewBackgroundApplied();
    }

    public void OnCancelClicked()
    {
        AnalyticsReporter.LogEvent(AnalyticEvents.SceneRemoved_Solos);
        CloseMenu();
        // Looking at scenes in the menu left AppliedScene alone, so it still holds what to go back
        // to.
        place.BuildAppliedScene().Forget();
    }

    /// <summary>Asks people to show their look, or to follow the makers.</summary>
    public void OpenSocialCta()
    {
        // Counts this view, a missing count being taken as the type's default. Removing the mark
        // below keeps PresentNews from opening the popup again until the mark is set anew.
        states.SetPermanentState(StateNames.SocialCtaViewCount, states.GetState<int>(StateNames.SocialCtaViewCount) + 1);
        states.RemoveState(StateNames.SocialCtaAvailable);
        AnalyticsReporter.LogEvent(AnalyticEvents.SocialCtaPopupTriggered);
        screen.SocialCta.Show();
    }

    public void OnFollowUsClick()
    {
        states.SetPermanentState(StateNames.SocialCtaClicked, true);
        FollowUs.Open(AnalyticEvents.FollowUsPressedFromSocialCtaPopup);
    }

    /// <summary>The sheet that hides the end of the stage begins to go.</summary>
    public void OnSoCuteAnswered() => ShowWholeAvatar();

    public async Task OnSaveAndShare()
    {
        // Filled in by the lambda below. If it throws halfway, they keep what was reached:
        // pictures may exist while isSaved is still false.
        var (left, pictures, title, isSaved) = (Visit, (ProfileExports?)null, "", false);
        var areTaken = await screen.Saving.During("Saving your pictures...", async () =>
        {
            pictures = await exports.RenderProfileExports(avatar.Avatar!, await account.GetUsername(), place.Scene)
                ?? throw new InvalidOperationException("The avatar is gone.");
            title = await ShareSubject.OwnAvatar.GetTitle();
            isSaved = await sharing.SaveToGallery(pictures, title);
        });
        if (!areTaken) PassingNotice.ShowError("Your pictures could not be taken. Please try again.");
        try
        {
            // Whoever was led away does something else by now.
            if (left.IsCancellationRequested) return;
            ForgetDesign();
            // Saved pictures lead to the OutfitSaved popup, whose button calls OnShowAllUI.
            // Without it nothing else would bring the buttons back, so that happens here.
            if (!isSaved) OnShowAllUI();
            if (areTaken) await Share(pictures!.FullBody, title, isSaved, left);
        }
        finally
        {
            // Reached after the early return and after a failed share, too. Share is awaited
            // above, because it still needs the full-body picture that is destroyed here.
            pictures?.Destroy();
        }
    }

    public Task OnContinueEditing()
    {
        flows.ActivateFlow(FlowType.SocialLoop);
        return screens.TransitionTo(ScreenName.CustomWearableEditScreen);
    }

    public void OnShowAllUI()
    {
        HideUI(false);
        Bar?.ShowNavBar(screen, forceToDisplay: false);
        ShowWholeAvatar();
    }

    /// <summary>What can't be kept here can be shown to others all the same.</summary>
    private async Task Share(Texture picture, string title, bool isSaved, CancellationToken left)
    {
        if (!isSaved) await screens.TransitionTo<GrantPermissionsScreen>(TransitionType.SlideUp, leaving: TransitionType.None, layer: ScreenLayer.ModalScreen);
        await sharing.ExportRenderWithNativeShare(picture, title);
        if (isSaved && !left.IsCancellationRequested) screen.OutfitSaved.Show();
    }

    /// <summary>
    /// Brings the scene, then uncovers the stage. The cover stays while the avatar isn't loaded, as
    /// the wait lies before the fade.
    /// </summary>
    private async Task ShowAvatar(bool opensNewest, CancellationToken left)
    {
        ShowWholeAvatar();
        var scene = opensNewest ? scenes.GetLatestScene() : place.AppliedScene;
        await place.BringScene(scene);
        // It may need a second try, and its scene then, too.
        if (!avatar.IsLoaded)
        {
            // The end of the visit is part of the condition, or the wait could go on for an avatar
            // that nobody looks at any more. An open menu is left alone, as another scene may be
            // on the stage by then.
            await Waits.Until(() => avatar.IsLoaded || left.IsCancellationRequested);
            if (!left.IsCancellationRequested && !isMenuOpen) await place.BuildAppliedScene();
        }
        if (left.IsCancellationRequested) return;
        _ = screen.Cover.TweenAlpha(0, StyleSheet.Quick);
        (isAvatarShown, screen.Hint.IsActive) = (true, screen.Buttons.IsActive);
        // Needs the scene to be on its way first: opening selects it, which raises SceneClicked.
        if (opensNewest) OpenMenu(scene);
        screen.Files.ShowFileStatePopup(screen);
    }

    private void ShowWholeAvatar() =>
        cameras.UpdateViewportInFocusCameras(place.AppliedScene.NeedsRoom ? screen.WithRoom : screen.Avatar.AvatarViewport);

    /// <summary>Unless the user has begun something else by then.</summary>
    private async Task PresentNews(CancellationToken left)
    {
        var hasNewPieces = await newPieces.FindItemsToPresent();
        // Asked after the wait, during which the user may have left, opened the menu or started a
        // transition.
        if (left.IsCancellationRequested || isMenuOpen || screens.IsInTransition) return;
        if (hasNewPieces)
            await screens.LeaveBy(() => screens.TransitionTo<NewItemsAvailableScreen>(TransitionType.SlideUp, leaving: TransitionType.Fade), left);
        else if (states.HasState(StateNames.SocialCtaAvailable)) OpenSocialCta();
    }

    private void OpenMenu(SceneTemplate selected)
    {
        AnalyticsReporter.LogEvent(AnalyticEvents.SceneListOpened);
        isMenuOpen = true;
        HideUI(true);
        Bar?.HideNavBar();
        screen.sceneMenuView.Show();
        // Must precede Select, which needs the group that BuildSceneItems creates.
        if (needsSceneListRebuild) screen.sceneMenuView.BuildSceneItems(scenes.GetOrderedScenesList());
        needsSceneListRebuild = false;
        screen.sceneMenuView.Select(selected);
        cameras.UpdateViewportInFocusCameras(screen.AboveMenu);
    }

    private void CloseMenu()
    {
        isMenuOpen = false;
        screen.sceneMenuView.Hide();
        // Once the visit is over, the bars belong to the next screen and are left alone.
        if (!Visit.IsCancellationRequested) OnShowAllUI();
    }

    private async Task AskWhetherToShare(CancellationToken left)
    {
        await Waits.Seconds(DelayBeforePopUp, left);
        cameras.UpdateViewportInFocusCameras(screen.AboveMenu);
        screen.SoCute.Show();
    }

    /// <summary>The design that people can go on with from here. Left for the next editor, it would open in place of what they choose there.</summary>
    private void ForgetDesign()
    {
        foreach (var state in (string[])[StateNames.TemplateId, StateNames.WearableId, StateNames.WearableJson]) states.RemoveState(state);
    }

    private void HideUI(bool isHidden)
    {
        (screen.ScreenOptions.IsNavBarVisible, screen.ScreenOptions.IsMoxarisTopHudVisible) = (!isHidden, !isHidden);
        // Follows the change of the options, as it is handed the screen that carries them. The nav
        // bar isn't called here: OpenMenu and OnShowAllUI do that themselves.
        MoxarisSceneContext.Context.MoxarisTopHudController?.ShowTopHud(screen);
        (screen.Buttons.IsActive, screen.Hint.IsActive) = (!isHidden, !isHidden && isAvatarShown);
        // Whoever chooses a scene doesn't mean to leave.
        screen.InteractionController.Interactable = !isHidden;
    }
}
