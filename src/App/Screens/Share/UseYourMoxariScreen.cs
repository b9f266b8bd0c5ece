/*
 * Renders profile and full-body pictures of the user's avatar, previews them in a popup and saves
 * them to the gallery. The screen builds the controls and passes presses to the behaviour, which
 * holds the rendered pictures and has to destroy them. Rendering takes time and can be overtaken
 * by cancelling, leaving or another export, so the behaviour numbers its runs in a counter and
 * drops the result of a run that is no longer the latest.
 */
using Moxaris.Accounts;
using Moxaris.Engine.Device;
using Moxaris.OwnAvatar;
using Moxaris.Stage;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>Takes pictures of the user's avatar, to be used elsewhere.</summary>
public sealed class UseYourMoxariScreen : TavrelScreen<UseYourMoxariBehavior>, IScreenLayout<UseYourMoxariScreen>
{
    [Authored] public OwnAvatarView Avatar = null!;
    [Authored] public OutlineButton ExportButton = null!;
    [Authored] public MoxarisButton ExitButton = null!;
    [Authored] public ProfileRendersPopupWidget RendersPopupWidget = null!;

    public static void Build(UseYourMoxariScreen screen, Node root)
    {
        const float Top = 150, Bottom = 160;
        screen.Avatar = OwnAvatarView.Make(root, Top, Bottom);
        var page = Area.Overlay(root, StyleSheet.Light, StyleSheet.Gap);
        screen.ExitButton = page.BackButton("Exit", "close");
        page.Label("Title", "Pictures of your avatar", StyleSheet.Headline);
        page.Push();
        screen.ExportButton = page.MainButton("Export", "Export");
        screen.RendersPopupWidget = page.ProfileRenders("Renders");
    }

    protected override void OnScreenInitialized()
    {
        ExportButton.onClick.Add(() => Logic.OnExportClick().Forget());
        ExitButton.onClick.Add(() => Logic.OnExitClick().Forget());
        RendersPopupWidget.OnDownloadButtonClick.Add(() => Logic.OnRenderPopupDownloadButtonClick().Forget());
        RendersPopupWidget.OnCancelButtonClick.Add(() => Logic.OnRenderPopupCancelButtonClick().Forget());
    }
}

public sealed class UseYourMoxariBehavior(UseYourMoxariScreen screen, IScreenService screens, IUserUnifiedMoxari avatar,
    ISharingService sharing, ProfileExportManager exports, IAccountService account) : BehaviourBase(screen)
{
    /// <summary>
    /// Owned here from the end of a render until DestroyRenders; null means there is nothing to
    /// save.
    /// </summary>
    private ProfileExports? renderedImages;
    /// <summary>
    /// Number of the latest run. Export, cancel and leaving raise it, so a run that still holds an
    /// older number knows it is out of date: export takes 1, cancel makes it 2, and 1 != 2.
    /// </summary>
    private int opening;

    public string PreviousScreen => screens.PreviousScreenId;

    public override void OnPreEnteringScreen(Screen? fromScreen) => screen.Avatar.Show();

    public override void OnPostLeavingScreen(Screen? toScreen)
    {
        opening++;
        screen.Avatar.Hide();
        screen.RendersPopupWidget.SetComponentsActive(false);
        DestroyRenders();
    }

    public async Task OnExportClick()
    {
        if (MobileGalleryManager.GetPermissions() == GalleryPermission.Denied)
        {
            await ShowPermissions();
            return;
        }
        var (mine, popup) = (++opening, screen.RendersPopupWidget);
        DestroyRenders();
        // A download turns this off, and the same popup is used again.
        popup.CancelButton.Interactable = true;
        await popup.Open();
        var pictures = await Reported.OrDefault(async () =>
        {
            await avatar.WaitUntilLoadedAsync();
            // Waiting for the avatar may outlast the run, and then the render is skipped.
            return mine == opening ? await exports.RenderProfileExports(avatar.Avatar!, await account.GetUsername()) : null;
        });
        if (mine != opening)
        {
            // The run was overtaken while rendering. These pictures never reached renderedImages,
            // so DestroyRenders wouldn't find them.
            pictures?.Destroy();
            return;
        }
        renderedImages = pictures;
        // Still the latest run, so null means failure and not a cancel.
        if (pictures == null)
        {
            await popup.Close();
            PassingNotice.ShowError("Your pictures could not be taken. Please try again.");
            return;
        }
        popup.SetProfilePreview(pictures.Profile);
        popup.SetFullbodyPreview(pictures.FullBody);
        popup.SetDownloadButtonEnabled();
    }

    public async Task OnRenderPopupDownloadButtonClick()
    {
        if (renderedImages is not { } pictures) return;
        var popup = screen.RendersPopupWidget;
        var visit = Visit;
        // The pictures are needed until they are saved.
        popup.SetDownloadButtonDisabled();
        // Cancel calls DestroyRenders, which would take the pictures away in the middle of saving.
        popup.CancelButton.Interactable = false;
        if (!await sharing.SaveToGallery(pictures, await ShareSubject.OwnAvatar.GetTitle()))
        {
            await screens.LeaveBy(ShowPermissions, visit);
            return;
        }
        await popup.Close();
        DestroyRenders();
        AnalyticsReporter.LogEvent(AnalyticEvents.RenderMoxariEvent);
        PassingNotice.ShowSuccess($"Saved to the folder {MobileGalleryManager.Album} among your pictures.");
    }

    public async Task OnRenderPopupCancelButtonClick()
    {
        // Raised before the popup closes, so that a render ending meanwhile is dropped and not
        // shown.
        opening++;
        await screen.RendersPopupWidget.Close();
        AnalyticsReporter.LogEvent(AnalyticEvents.CancelSavingMoxariEvent);
        DestroyRenders();
    }

    public Task OnExitClick()
    {
        AnalyticsReporter.LogEvent(AnalyticEvents.CloseExportMoxariScreenEvent);
        return screens.GoBack(TransitionType.None, TransitionType.SlideDown);
    }

    private Task ShowPermissions() =>
        screens.TransitionTo<GrantPermissionsScreen>(TransitionType.SlideUp, leaving: TransitionType.None, layer: ScreenLayer.ModalScreen);

    private void DestroyRenders()
    {
        renderedImages?.Destroy();
        // Without this a second call would destroy the same pictures again; cancel and leaving may
        // both come here.
        renderedImages = null;
    }
}
