using Moxaris.Accounts;
using Moxaris.Apps;
using Moxaris.Components.Avatars;
using Moxaris.Components.Social.Model;
using Moxaris.Customization.PluroEditor;
using Moxaris.Looks;
using Moxaris.Services.Client;
using Moxaris.Services.Model;
using Moxaris.Stage;
using Moxaris.Thrifting;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>
/// Keeps the look with its picture and its video, and posts it. Until it is stored, a failure leads back into the editor with
/// everything as it was. From then on it is safe, and whatever else fails is only told.
/// </summary>
public sealed partial class NewLookBehaviour
{
    private const string TemporaryVideo = "tempVideo";
    private const string Published = "Your look is published!";
    private const string PublishingFailed = "Ohh Noo!! Publishing failed. Your look is a draft.";

    /// <summary>Seconds of each step where the processor draws, in their order.</summary>
    private static readonly float[] timesOfDraft =
    [
        0.6f, // Taking the look from the editor.
        0.1f, // Its entry.
        0.6f, // The picture.
        2, // The skin.
        SceneRecorderController.UsualTime,
        0.2f, // Both are uploaded.
        0.1f, // The user's avatar.
    ];
    private static readonly float[] timesOfPost = [.. timesOfDraft, 0.1f, 0.4f]; // The post, and the profile picture.

    private StoredLook stored = null!;
    private WorkEstimate work = null!;
    private Ref<Texture> thumbnail;
    private bool isSavingOrDiscarding;

    public void OnPublishClicked() => OnSave(shouldPublishLook: true).Forget();

    public void OnDraftClicked() => OnSave(shouldPublishLook: false).Forget();

    public void OnUpdateClicked() => OnSave(shouldPublishLook: false).Forget();

    public async Task OnSave(bool shouldPublishLook)
    {
        if (isSavingOrDiscarding) return;
        isSavingOrDiscarding = stage.IsNeeded = true;
        var (left, saved, way) = (Visit, stored, screen.Customizer.MainWay);
        var (isStored, problem) = (false, (string?)null);
        try
        {
            CustomInstrumentationManager.Instance.FinishTransaction(Transaction);
            var opening = screen.SaveRestoreWidget.Open("Saving ur look!\nThis might take a\nmoment, hang tight");
            screen.Progress.Follow(work = new(shouldPublishLook ? timesOfPost : timesOfDraft));
            var definition = await TakeLook(shouldPublishLook);
            await opening;
            work.Next();
            problem = await saved.InTurn(() => Save(saved, definition, shouldPublishLook, left));
            isStored = true;
            unsaved.Forget();
            screen.Progress.SetLoadingBarProgress(1, StyleSheet.Quick);
            await Waits.Seconds(StyleSheet.Quick);
        }
        catch (Exception exception)
        {
            CrashReporter.LogHandledException(exception);
            problem = ApiException.ReasonIn(exception);
        }
        await CrashReporter.GuardAsync(CloseSavingPanel);
        if (isStored && !left.IsCancellationRequested) await CrashReporter.GuardAsync(StopEditing);
        isSavingOrDiscarding = stage.IsNeeded = false;
        if (isStored) (isDone, leftLook) = (true, null);
        if (!isStored) PassingNotice.ShowError($"Your look could not be saved. {problem ?? "Please try again"}.");
        else if (problem == PublishingFailed) OfferToPublish(saved);
        else if (problem != null) PassingNotice.ShowError(problem);
        else PassingNotice.ShowSuccess(shouldPublishLook ? Published : "Your draft is saved.");
        if (left.IsCancellationRequested) return;
        if (!isStored)
        {
            Edit(way);
            return;
        }
        CrashReporter.GuardAsync(CustomizationContext.UpdateEquippedColorIds).Forget();
        await NavigateToNextScreen();
    }

    /// <summary>Nothing changes the look any more from here on.</summary>
    private async Task<LookData> TakeLook(bool isPublished)
    {
        SingleRealtimeLook.ToggleAvatarInteraction(false);
        await CustomizationContext.WithdrawPicks();
        await screen.Customizer.StopCustomization();
        cameras.UpdateViewportInFocusCameras(screen.MoxariInteractionRect);
        return await SingleRealtimeLook.GetDefinition() with { Status = isPublished ? Look.StatusEnum.Published : Look.StatusEnum.Draft };
    }

    /// <returns>What went wrong although the look is stored.</returns>
    /// <exception cref="LookServiceException">It isn't stored.</exception>
    private async Task<string?> Save(StoredLook stored, LookData definition, bool isPublished, CancellationToken left)
    {
        await account.RefreshUserToken();
        Note(stored, definition);
        var isNew = await stored.CreateNewLookDefinition(definition);
        Note(stored, definition);
        work.Next();
        // Picture and video are to show the look that is stored, also when the network was gone while it came.
        if (!left.IsCancellationRequested) await CrashReporter.GuardAsync(SingleRealtimeLook.RealtimeLookView!.Complete);
        var picture = await TakePicture(left);
        // The rest takes long. A program that is killed meanwhile leaves a draft with its picture.
        var keeping = CrashReporter.GuardAsync(() => stored.UpdateLookWithMedia(picture, null));
        work.Next();
        // Each picture of the video is quicker then.
        if (!left.IsCancellationRequested) await CrashReporter.GuardAsync(SingleRealtimeLook.BakeSkinAsync);
        work.Next();
        var video = await TakeVideo(left);
        work.Next();
        await keeping;
        await stored.UpdateLookWithMedia(picture, video);
        work.Next();
        var look = stored.Data;
        var hasAvatar = await CrashReporter.GuardAsync(() => SaveAvatar(look));
        work.Next();
        AnalyticsUtils.LogLooksSavedAnalytics(look);
        if (isPublished)
        {
            if (!StoredLook.ValidateLookData(look)) return video != null ? PublishingFailed : SingleRealtimeLook.RealtimeLookView is { IsWhole: false }
                ? "Your look is a draft for now. Parts of it can't be loaded right now." : "Your look is a draft for now. Its video could not be made.";
            if (!await Post(look)) return PublishingFailed;
            if (!left.IsCancellationRequested) PrepareFeed();
            work.Next();
            if (copied == null && !isNew) AnalyticsReporter.LogEvent(AnalyticEvents.ActionPublishADraft);
            CrashReporter.GuardAsync(async () => AnalyticsUtils.LogLookPublishedAnalytics(look, await GetExternalThriftedItemCount(look))).Forget();
            var avatar = AvatarExtensions.DeserializeDefinition(look.AvatarDefinition).SerializeDefinition();
            if (string.IsNullOrEmpty(await Reported.OrDefault<string>(async () => await SingleRealtimeLook.UploadAvatarIcon(face => icons.Take(avatar, face)))))
                return "Your look is published. Your profile picture could not be saved.";
        }
        else
        {
            if (isNew) AnalyticsReporter.LogEvent(AnalyticEvents.ActionDraftCreated);
            if (string.IsNullOrEmpty(look.ThumbnailUrl)) return "Your draft is saved, without its picture.";
            if (string.IsNullOrEmpty(look.VideoUrl)) return "Your draft is saved, without its video.";
        }
        return hasAvatar ? null : $"Your look is {(isPublished ? "published" : "saved")}. Your avatar still wears what it wore before.";
    }

    /// <summary>Null when there is none, also for those who left: by now the stage may have another look.</summary>
    private async Task<byte[]?> TakePicture(CancellationToken left)
    {
        if (left.IsCancellationRequested) return null;
        screen.RenderPreview.SetStateRendering();
        if (!await CrashReporter.GuardAsync(async () => thumbnail = await SingleRealtimeLook.RenderFullBodyThumbnailTexture())
            || thumbnail.Item is not { } picture) return null;
        screen.RenderPreview.SetStateRendered(picture);
        return await ImageCodec.EncodePngAsync(picture);
    }

    /// <summary>Null when there is none, for instance because nothing on this machine can write videos, or somebody left.</summary>
    private async Task<byte[]?> TakeVideo(CancellationToken left)
    {
        if (left.IsCancellationRequested) return null;
        SceneRecorderController.ResetVideo();
        // The one of the look before must not pass for this one's.
        VideoHandler.DeleteVideoInLibrary(TemporaryVideo);
        recorder.Progressed += work.Tell;
        try
        {
            return await CrashReporter.GuardAsync(() => SingleRealtimeLook.RecordScreen(TemporaryVideo, isWatermarkActive: false))
                ? VideoHandler.ConvertVideoToByteArray(TemporaryVideo) : null;
        }
        finally
        {
            recorder.Progressed -= work.Tell;
        }
    }

    private async Task SaveAvatar(LookData look)
    {
        var avatar = AvatarExtensions.DeserializeDefinition(look.AvatarDefinition);
        if (await avatars.GetAvatarDefinitionAsync() == null) await avatars.CreateAvatarAsync(avatar);
        else await avatars.UpdateAvatarAsync(avatar);
        CrashReporter.GuardAsync(ownAvatar.TakeStoredAsync).Forget();
    }

    /// <summary>Whoever has left the look by then needn't open it again.</summary>
    private void OfferToPublish(StoredLook stored) => PassingNotice.ShowError(PublishingFailed, async () =>
    {
        if (await Reported.OrDefault(() => stored.InTurn(async () => await stored.Complete() && await Post(stored.Data)))) PassingNotice.ShowSuccess(Published);
        else OfferToPublish(stored);
    });

    private async Task<bool> Post(LookData look)
    {
        var post = new FeedCreationData(look.Id, look.AnimationId, look.DollDefinition, look.SceneId, look.AvatarDefinition);
        var id = await posts.CreateFeedAsync(post);
        looks.ClearCache();
        states.RemoveState(StateNames.SocialFeedsVisited);
        if (string.IsNullOrEmpty(id)) return false;
        states.SetPermanentState(StateNames.HasPublishedLook, true);
        return true;
    }

    /// <summary>The feed comes next, and begins with this look, whose picture is there by then.</summary>
    private void PrepareFeed()
    {
        var feed = MoxarisSceneContext.Context.HomeFeed;
        feed.BeginAnew();
        states.SetState(StateNames.ResetFeedScroller, true);
        CrashReporter.GuardAsync(feed.GetReady).Forget();
    }

    private async Task<int> GetExternalThriftedItemCount(LookData look)
    {
        if (AvatarExtensions.DeserializeDefinition(look.AvatarDefinition).Outfits is not [{ Length: > 0 } worn, ..]) return 0;
        var own = Thrifts.WithoutPrefix(await account.GetUserId());
        return (await wearables.GetWearablesByIdsAsync([.. worn])).Count(wearable => Thrifts.WithoutPrefix(wearable.CreatedBy) != own);
    }

    private async Task CloseSavingPanel()
    {
        if (screen.SaveRestoreWidget.Node.IsActive) await screen.SaveRestoreWidget.Close();
        screen.RenderPreview.SetStateRendering();
        screen.RenderPreview.RenderedImage.Sprite = null;
        thumbnail.Dispose();
        thumbnail = default;
    }
}
