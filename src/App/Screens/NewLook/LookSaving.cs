using Moxaris.Accounts;
using Moxaris.Apps;
using Moxaris.Closet;
using Moxaris.Components.Avatars;
using Moxaris.Components.Social.Model;
using Moxaris.Customization.PluroEditor;
using Moxaris.Looks;
using Moxaris.OwnAvatar;
using Moxaris.Services.Client;
using Moxaris.Services.Model;
using Moxaris.Social;
using Moxaris.Stage;
using Moxaris.Thrifting;
using Moxaris.UI.Bars;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>
/// Keeps the look on the stage with its picture and its video, posts it, and says how that went. Until it is stored, a failure ends all
/// of it. From then on the look is safe, and whatever else fails is only told.
/// </summary>
/// <param name="left">Whoever leaves meanwhile takes the stage along: what isn't taken by then is missing.</param>
public sealed class LookSaving(
    NewLookScreen screen, StoredLook stored, bool isPublished, CancellationToken left, UnsavedLook unsaved, LookStage stage,
    VirtualCameraController<MoxarisVirtualCameraCatalog> cameras, SceneRecorderController recorder, ILooksService looks, IFeedService posts,
    IAvatarService avatars, IUserUnifiedMoxari ownAvatar, IAvatarIconSource icons, IAccountService account, IWearableService wearables,
    MoxarisAppStateManager states)
{
    public const string TemporaryVideo = "tempVideo";
    private static readonly Problem publishingFailed = new("Ohh Noo!! Publishing failed. Your look is a draft.", CanTryAgain: true);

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
    private static readonly float[] timesOfPost = [.. timesOfDraft, 0.2f]; // The profile picture is uploaded, and the post.

    private readonly WorkEstimate work = new(isPublished ? timesOfPost : timesOfDraft);
    private Ref<Texture> thumbnail;

    /// <summary>The user's avatar when this began. What they have stored since is newer than the look.</summary>
    private AvatarDefinition? former;

    /// <summary>The profile picture to be. By the time it is uploaded, the stage may have another look, or the network may be gone.</summary>
    private byte[]? face;

    /// <summary>What went wrong although the look is stored.</summary>
    /// <param name="CanTryAgain">It isn't published yet, and another try may do that.</param>
    private sealed record Problem(string Text, bool CanTryAgain = false);

    /// <returns>Whether it is stored.</returns>
    public async Task<bool> SaveAsync()
    {
        stage.IsNeeded = true;
        var (isStored, reason, problem) = (false, (string?)null, (Problem?)null);
        try
        {
            var opening = screen.SaveRestoreWidget.Open("Saving ur look!\nThis might take a\nmoment, hang tight");
            screen.Progress.Follow(work);
            var definition = await TakeLook();
            await opening;
            work.Next();
            problem = await stored.InTurn(() => Save(definition));
            isStored = true;
            unsaved.End(stored.Data.Id);
            screen.Progress.SetLoadingBarProgress(1, StyleSheet.Quick);
            await Waits.Seconds(StyleSheet.Quick);
        }
        catch (Exception exception)
        {
            CrashReporter.LogHandledException(exception);
            reason = ApiException.ReasonIn(exception);
        }
        await CrashReporter.GuardAsync(ClosePanel);
        stage.IsNeeded = false;
        if (isStored) stored.CompleteLater(account.Ended).Forget();
        if (!isStored) screen.SaveRestoreWidget.TellFailure($"Your look could not be saved. {reason ?? "Please try again"}.");
        else if (isPublished) TellHowPublished(problem);
        else if (problem != null) PassingNotice.ShowError(problem.Text);
        else PassingNotice.ShowSuccess("Your draft is saved.");
        return isStored;
    }

    /// <summary>Nothing changes the look any more from here on.</summary>
    private async Task<LookData> TakeLook()
    {
        SingleRealtimeLook.ToggleAvatarInteraction(false);
        try
        {
            await CustomizationContext.Picks.ArriveAsync();
        }
        finally
        {
            await screen.Customizer.StopCustomization();
        }
        cameras.UpdateViewportInFocusCameras(screen.MoxariInteractionRect);
        return await SingleRealtimeLook.GetDefinition() with { Status = isPublished ? Look.StatusEnum.Published : Look.StatusEnum.Draft };
    }

    /// <exception cref="LookServiceException">It isn't stored.</exception>
    private async Task<Problem?> Save(LookData definition)
    {
        unsaved.Note(stored.AsStored(definition));
        former = await avatars.GetAvatarDefinitionAsync();
        // A program that ends before the look is published leaves a draft with its picture.
        var picture = SingleRealtimeLook.RealtimeLookView!.IsWhole ? await TakePicture() : null;
        if (picture != null) unsaved.NotePicture(picture);
        await account.RefreshUserToken();
        var isNew = await stored.CreateNewLookDefinition(definition);
        unsaved.Note(stored.AsStored(definition));
        work.Next();
        // Picture and video are to show the look that is stored, also when the network was gone while it came.
        if (!left.IsCancellationRequested) await CrashReporter.GuardAsync(SingleRealtimeLook.RealtimeLookView!.Complete);
        picture ??= await TakePicture();
        face = await TakeFace();
        // It is on its way while the video is made.
        var keeping = CrashReporter.GuardAsync(() => stored.UpdateLookWithMedia(picture, null));
        work.Next();
        // Each picture of the video is quicker then.
        if (!left.IsCancellationRequested) await CrashReporter.GuardAsync(SingleRealtimeLook.BakeSkinAsync);
        work.Next();
        var video = await TakeVideo();
        // They need things that may not have come while the network was gone for a moment.
        picture ??= await TakePicture();
        face ??= await TakeFace();
        work.Next();
        await keeping;
        await stored.UpdateLookWithMedia(picture, video);
        work.Next();
        AnalyticsUtils.LogLooksSavedAnalytics(stored.Data);
        if (!isPublished)
        {
            var hasAvatar = await CrashReporter.GuardAsync(SaveAvatar);
            if (isNew) AnalyticsReporter.LogEvent(AnalyticEvents.ActionDraftCreated);
            // The rest follows by itself, or can be seen.
            if (!hasAvatar) return new("Your look is saved. Your avatar still wears what it wore before.");
            if (string.IsNullOrEmpty(stored.Data.ThumbnailUrl))
                return new(picture == null ? "Your draft is saved, without its picture." : "Your draft is saved. Its picture follows.");
            if (!string.IsNullOrEmpty(stored.Data.VideoUrl)) return null;
            return new(video == null ? "Your draft is saved, without its video." : "Your draft is saved. Its video follows.");
        }
        var problem = await Publish();
        if (problem is not { CanTryAgain: true })
        {
            if (!left.IsCancellationRequested) PrepareFeed();
            if (!stored.IsCopy && !isNew) AnalyticsReporter.LogEvent(AnalyticEvents.ActionPublishADraft);
        }
        else if ((picture == null || video == null) && !StoredLook.ValidateLookData(stored.Data))
        {
            return new(SingleRealtimeLook.RealtimeLookView is { IsWhole: false } ? "Your look is a draft for now. Parts of it can't be loaded right now."
                : $"Your look is a draft for now. Its {(video == null ? "video" : "picture")} could not be made.");
        }
        return problem;
    }

    /// <summary>All that follows once a look is stored, also when people try again. A program that is killed after the post has done the rest.</summary>
    private async Task<Problem?> Publish()
    {
        var look = stored.Data;
        var hasAvatar = await CrashReporter.GuardAsync(SaveAvatar);
        if (!StoredLook.ValidateLookData(look)) return publishingFailed;
        using var picture = face != null && await ImageCodec.DecodeAsync(face) is { } decoded ? CreateRef.FromEngineObject(decoded) : default;
        var hasPicture = picture.Item is { } icon
            && !string.IsNullOrEmpty(await Reported.OrDefault<string>(async () => await SingleRealtimeLook.UploadAvatarIcon(icon)));
        if (!await Post(look)) return publishingFailed;
        CrashReporter.GuardAsync(async () => AnalyticsUtils.LogLookPublishedAnalytics(look, await GetExternalThriftedItemCount(look))).Forget();
        if (picture.Item is { } taken) icons.Take(AvatarExtensions.DeserializeDefinition(look.AvatarDefinition).SerializeDefinition(), taken);
        if (!hasAvatar) return new("Your look is published. Your avatar still wears what it wore before.");
        return hasPicture ? null : new("Your look is published. Your profile picture could not be saved.");
    }

    private async Task<byte[]?> TakeFace()
    {
        if (!isPublished || left.IsCancellationRequested) return null;
        return await Reported.OrDefault(async () =>
        {
            using var icon = await SingleRealtimeLook.RenderAvatarIcon();
            return icon.Item == null ? null : await ImageCodec.EncodePngAsync(icon.Item);
        });
    }

    private async Task<byte[]?> TakePicture()
    {
        if (left.IsCancellationRequested) return null;
        screen.RenderPreview.SetStateRendering();
        if (!await CrashReporter.GuardAsync(async () => thumbnail = await SingleRealtimeLook.RenderFullBodyThumbnailTexture())
            || thumbnail.Item is not { } picture) return null;
        screen.RenderPreview.SetStateRendered(picture);
        return await ImageCodec.EncodePngAsync(picture);
    }

    /// <summary>Null when there is none, for instance because nothing on this machine can write videos, or somebody left.</summary>
    private async Task<byte[]?> TakeVideo()
    {
        if (left.IsCancellationRequested) return null;
        SceneRecorderController.ResetVideo();
        // The one of the look before must not pass for this one's.
        VideoHandler.DeleteVideoInLibrary(TemporaryVideo);
        recorder.Progressed += work.Tell;
        // Links lead away even while it is made.
        using var end = left.Register(recorder.CancelRecording);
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

    private async Task SaveAvatar()
    {
        var own = await avatars.GetAvatarDefinitionAsync();
        if (!ReferenceEquals(own, former) || ownAvatar.IsDirty) return;
        var avatar = AvatarExtensions.DeserializeDefinition(stored.Data.AvatarDefinition);
        if (own == null)
        {
            await avatars.CreateAvatarAsync(avatar);
        }
        else
        {
            await AvatarDefinitionFilter.KeepWhatLookLacksAsync(avatar, own);
            await avatars.UpdateAvatarAsync(avatar);
        }
        CrashReporter.GuardAsync(ownAvatar.TakeStoredAsync).Forget();
    }

    /// <param name="problem">Null when there was none. Whoever has left the look by the time of another try needn't open it again.</param>
    private void TellHowPublished(Problem? problem)
    {
        if (problem == null) PassingNotice.ShowSuccess("Your look is published!");
        else if (!problem.CanTryAgain) PassingNotice.ShowError(problem.Text);
        else PassingNotice.ShowError(problem.Text, async () =>
        {
            var next = (Problem?)problem;
            await CrashReporter.GuardAsync(async () => next = await stored.InTurn(async () =>
            {
                await stored.Complete();
                return await Publish();
            }));
            TellHowPublished(next);
        });
    }

    private async Task<bool> Post(LookData look)
    {
        var post = new FeedCreationData(look.Id, look.AnimationId, look.DollDefinition, look.SceneId, look.AvatarDefinition);
        var id = await posts.CreateFeedAsync(post);
        looks.ClearCache();
        states.RemoveState(StateNames.SocialFeedsVisited);
        // Only the answer may have got lost.
        if (string.IsNullOrEmpty(id) && (await looks.GetLookForIdAsync(look.Id!)).Status != Look.StatusEnum.Published) return false;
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

    private async Task ClosePanel()
    {
        if (screen.SaveRestoreWidget.Node.IsActive) await screen.SaveRestoreWidget.Close();
        screen.RenderPreview.SetStateRendering();
        screen.RenderPreview.RenderedImage.Sprite = null;
        thumbnail.Dispose();
    }
}
