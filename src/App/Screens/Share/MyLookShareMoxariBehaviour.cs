/*
 * Runs the share screen: it puts a subject on the stage, shows its picture, and leads three kinds
 * of export through their panels. Entering picks the subject and calls Load, which starts the
 * showing task that every panel waits for. Open then has pictures taken, or for the clip only
 * enables the buttons. Download and Share deal with pictures here, but leave the video to the
 * screen before, which learns of it through an app state. The counter opening tells late results
 * from current ones, and leaving the screen frees what the visit held.
 */
using Moxaris.Engine.Device;
using Moxaris.Stage;
using Moxaris.UI.Widgets;
using Moxaris.UiDataProviders.Drafts;

namespace Moxaris.Screens;

public sealed class MyLookShareMoxariBehaviour(ShareMoxariScreen screen, IScreenService screens, MoxarisAppStateManager states, ISharingService sharing,
    ImageLoader images, VirtualCameraController<MoxarisVirtualCameraCatalog> cameras) : BehaviourBase(screen)
{
    private readonly ShareMoxariAnalyticsLogger analytics = new();
    private VideoTextureRenderer? video;
    /// <summary>
    /// Belongs to this class until DestroyRenders. Null for the clip, and that is how Download and
    /// Share tell the clip from pictures.
    /// </summary>
    private ShareMoxariExport? renderedImages;
    private Ref<Texture> lookPicture;
    private Ref view;
    private ShareSubject subject = ShareSubject.Look;
    /// <summary>
    /// Set through Place when somebody comes back. Then it decides the subject, and makes ShowLook
    /// wait for the transition to end.
    /// </summary>
    private ShareSubject? cameBackTo;

    // Ends when the subject stands on the stage, and with false when it never will.
    private Task<bool> showing = Task.FromResult(false);

    // What ends later than the panel that asked for it counts no more.
    private int opening;

    /// <summary>Whoever was led away may have tried clothes on there, on the same live look.</summary>
    public override object? Place { get => subject.Keep(); set => cameBackTo = (ShareSubject?)value; }

    public override void OnScreenReady()
    {
        Connect(screen.VideoPreviewExportButton, new("Clip", screen.VideoPreviewPopupWidget, null));
        // The lambda reads subject when it runs, not when it is connected, so it takes the subject
        // of the current visit.
        Connect(screen.FullBodyRendersExportButton, new("OutfitPics", screen.OutfitPicsRendersPopupWidget, () => subject.RenderFullBody()));
        Connect(screen.ProfileRendersExportButton, new("ProfilePics", screen.ProfilePicsRendersPopupWidget, () => subject.RenderProfile()));

        void Connect(OutlineButton button, Export export)
        {
            button.onClick.Add(() => Open(export).Forget());
            export.Panel.OnDownloadButtonClick.Add(() => Download(export).Forget());
            export.Panel.OnShareButtonClick.Add(() => Share(export).Forget());
            export.Panel.OnCancelButtonClick.Add(() => Cancel(export).Forget());
        }
    }

    public override void OnPreEnteringScreen(Screen? fromScreen)
    {
        subject = cameBackTo ?? (screens.PreviousScreenId == ScreenName.SceneCreatorScreen ? ShareSubject.OwnAvatar : ShareSubject.Look);
        Load();
    }

    public override void OnPreLeavingScreen(Screen? toScreen)
    {
        // Makes every Open, Take or Share still waiting outdated, so none of them touches the
        // panel afterwards.
        opening++;
        // The next screen wants the stage and its camera.
        video?.CleanCamera();
        view.Dispose();
        subject.Hide();
    }

    public override void OnPostLeavingScreen(Screen? toScreen)
    {
        // Pictures and panels are cleared only after leaving, because the screen can still be seen
        // while it goes.
        lookPicture.Dispose();
        lookPicture = default;
        video?.Dispose();
        video = null;
        DestroyRenders();
        foreach (var panel in (ExportPopupWidget[])[screen.VideoPreviewPopupWidget,
            screen.OutfitPicsRendersPopupWidget, screen.ProfilePicsRendersPopupWidget]) panel.SetHidden();
    }

    public void Load()
    {
        screen.ShowFailure("");
        screen.lookPreview.SetStateRendering();
        // Must be set before ShowPicture, which remembers this task to notice a later Load.
        showing = ShowLook();
        ShowPicture().Forget();
    }

    public void OnFollowUsClick() => FollowUs.Open(AnalyticEvents.FollowUsPressedFromShareScreen);

    public Task OnExitClick()
    {
        AnalyticsReporter.LogEvent(AnalyticEvents.CloseExportMoxariScreenEvent);
        return Return();
    }

    private async Task<bool> ShowLook()
    {
        var visit = Visit;
        try
        {
            // The screen that one comes back from may turn the live look off when it has gone.
            if (cameBackTo != null) await Waits.Until(() => !screens.IsInTransition, visit);
            await subject.Show(visit);
        }
        catch (Exception exception)
        {
            // An exception after the visit has ended is a result of leaving, so it is neither
            // reported nor shown.
            if (visit.IsCancellationRequested) return false;
            CrashReporter.LogHandledException(exception);
            screen.ShowFailure(subject.Failure);
            return false;
        }
        // A visit that ended during the wait must not take the view or the video, since the
        // leaving methods that release them may have run already.
        if (visit.IsCancellationRequested) return false;
        view = subject.HoldView();
        video = new(cameras.OutputCamera, screen.videoTextureRendererComponents);
        return true;
    }

    /// <summary>The stored one is there sooner than the look. One that has none is taken now.</summary>
    private async Task ShowPicture()
    {
        var (visit, look) = (Visit, showing);
        var picture = await LoadStoredPicture(subject.PictureAddress);
        // Without a stored picture this waits for the look, and takes one only if the look really
        // stands there.
        if (picture.Item == null && await look) picture = await Reported.OrDefault(subject.RenderThumbnail);
        // Outdated when the visit is over or Load ran again. The picture was not handed to
        // lookPicture yet, so it has to be disposed here.
        if (visit.IsCancellationRequested || look != showing)
        {
            picture.Dispose();
            return;
        }
        if (picture.Item is not { } shown)
        {
            screen.lookPreview.SetStateEmpty();
            return;
        }
        lookPicture.Dispose();
        lookPicture = picture;
        screen.lookPreview.SetStateRendered(shown);
    }

    private Task<Ref<Texture>> LoadStoredPicture(string? address)
    {
        // The empty Ref has no Item, which sends ShowPicture on to taking a thumbnail. Otherwise a
        // local file goes before the address.
        if (string.IsNullOrEmpty(address)) return Task.FromResult(default(Ref<Texture>));
        return DraftUiDataProvider.FindLocalLookThumbnail(address) is { Length: > 0 } file ? images.LoadFileAsTextureAsync(file)
            : images.LoadImageAsTextureAsync(ApiUtils.FormatUrlToHttps(address), float.PositiveInfinity);
    }

    private async Task Open(Export export)
    {
        if (MobileGalleryManager.GetPermissions() == GalleryPermission.Denied)
        {
            await ShowPermissions();
            return;
        }
        // Takes a number for this opening. If it is 5 and Cancel raises the counter to 6 while the
        // look is awaited, 5 != 6 ends this call without touching the panel.
        var mine = ++opening;
        AnalyticsReporter.LogEvent("SelectExport" + export.Name);
        // Has to come before the panel opens: pictures left from another export would make the
        // clip look like pictures to Download and Share.
        DestroyRenders();
        await export.Panel.Open();
        var isShown = await showing;
        if (mine != opening) return;
        if (!isShown)
        {
            // The screen behind it says why.
            await export.Panel.Close();
            return;
        }
        if (export.Take != null && !await Take(export, mine)) return;
        export.Panel.SetButtonsEnabled(true);
    }

    private async Task<bool> Take(Export export, int mine)
    {
        var pictures = await Reported.OrDefault(export.Take!);
        // Nobody else holds pictures that come too late, so they are destroyed here. Those in time
        // pass to renderedImages. On failure the result is false and Open leaves the buttons off.
        if (mine != opening)
        {
            pictures?.Destroy();
            return false;
        }
        renderedImages = pictures;
        if (pictures != null) export.Panel.SetPreviews(pictures);
        else export.Panel.ShowFailure("Your pictures could not be taken. Please try again.");
        return pictures != null;
    }

    private async Task Download(Export export)
    {
        var visit = Visit;
        export.Panel.SetBusy(true);
        // Pictures are saved right here, and the screen before only says so. For the clip this is
        // skipped, and the video is recorded and saved there.
        if (renderedImages != null)
        {
            if (!await MobileGalleryManager.CheckUserPermissionAndSaveImages(renderedImages.ToTexture2DList(), await subject.GetTitle()))
            {
                await screens.LeaveBy(ShowPermissions, visit);
                return;
            }
            AnalyticsReporter.LogEvent(AnalyticEvents.RenderMoxariEvent);
        }
        AnalyticsReporter.LogEvent("DownloadExport" + export.Name);
        await HandOver(export, StateNames.SavingFile, visit);
    }

    private async Task Share(Export export)
    {
        var visit = Visit;
        AnalyticsReporter.LogEvent("SelectShare" + export.Name);
        export.Panel.SetBusy(true);
        if (renderedImages != null)
        {
            // Remembers the current number without raising it, since sharing belongs to the same
            // opening. The result is logged even if the panel has been given up meanwhile.
            var mine = opening;
            var (result, target) = await sharing.ExportRenderWithNativeShare(renderedImages.Export, await subject.GetTitle());
            analytics.LogShareAnalyticEventsResults(result, target, "CompleteShare" + export.Name, "TargetAppShare" + export.Name);
            if (mine != opening) return;
            if (result == ShareResult.NotShared)
            {
                // The panel stays open with its pictures, so the user can try again or save them
                // instead.
                export.Panel.SetBusy(false);
                export.Panel.Message.Content = "Nothing was shared.";
                return;
            }
        }
        await HandOver(export, StateNames.SharingFile, visit);
    }

    private async Task Cancel(Export export)
    {
        // Raised before the panel closes, so that a look or pictures still on their way can't
        // enable it again. The renders go only after it has slid out, and the clip has none.
        opening++;
        await export.Panel.Close();
        if (export.Take == null) return;
        AnalyticsReporter.LogEvent(AnalyticEvents.CancelSavingMoxariEvent);
        DestroyRenders();
    }

    /// <summary>The screen before brings it to an end, see <see cref="FilePopups"/>.</summary>
    private async Task HandOver(Export export, string state, CancellationToken visit)
    {
        await export.Panel.Close();
        // Whoever was led away meanwhile would find it done with another look.
        await screens.LeaveBy(() =>
        {
            // FilePopups.ShowFileStatePopup reads this state once and removes it. No Take means
            // Video, which is still to be made there.
            states.SetState(state, export.Take == null ? SavingFileType.Video : SavingFileType.Image);
            return Return();
        }, visit);
    }

    private Task Return() => screens.GoBack(TransitionType.None, TransitionType.SlideDown);

    private Task ShowPermissions() =>
        screens.TransitionTo<GrantPermissionsScreen>(TransitionType.SlideUp, leaving: TransitionType.None, layer: ScreenLayer.ModalScreen);

    private void DestroyRenders()
    {
        renderedImages?.Destroy();
        renderedImages = null;
    }

    /// <summary>One way out of the app.</summary>
    /// <param name="Name">Ends the names of its events.</param>
    /// <param name="Take">Makes its pictures. The video is made later.</param>
    private sealed record Export(string Name, ExportPopupWidget Panel, Func<Task<ShareMoxariExport?>>? Take);
}
