using Moxaris.Accounts;
using Moxaris.Components.Avatars;
using Moxaris.Components.Social.Model;
using Moxaris.Customization.PluroEditor;
using Moxaris.Stage;

namespace Moxaris.Looks;

/// <summary>
/// The one live look of the app, which all screens share. Of several looks that are set in quick succession the last one
/// counts. What reaches into the view needs one to be there.
/// </summary>
public static class SingleRealtimeLook
{
    private static LastWish wishes = new();
    private static LookRealtimeView? unfinished;
    private static bool isWanted, isCutOff;
    private static LookData currentLook;
    private static FeedData? currentFeed;

    // By their ids, the look as it was set, and drafts as people have opened or kept them since.
    private static Dictionary<string, LookData> unchanged = [];

    static SingleRealtimeLook() => ProcessStatics.OnReset(() =>
    {
        Unload();
        (currentLook, unchanged, currentFeed) = (default, [], null);
    });

    /// <summary>Null until the first look is created.</summary>
    public static IRealtimeLookView? RealtimeLookView { get; private set; }

    public static bool IsInitialized { get; private set; }

    /// <summary>Shown when nobody else is: the default avatar on the plain stage.</summary>
    public static LookData DefaultLook => new() { SceneId = SceneController.DefaultSceneId };

    /// <summary>The look as it was when it was last set.</summary>
    public static LookData CurrentLook => currentLook;

    public static bool IsNewLook => string.IsNullOrEmpty(currentLook.Id);

    private static IRealtimeLookView View => RealtimeLookView ?? throw new InvalidOperationException("There is no live look.");

    private static ProfileExportManager Exports => ServiceManager.Need<ProfileExportManager>();

    /// <summary>Without an avatar in the look, a view that is there keeps what it shows.</summary>
    /// <exception cref="OperationCanceledException">The view was unloaded meanwhile.</exception>
    public static async Task Create(LookData look)
    {
        if (look.AvatarDefinition == null) await wishes.Rest();
        if (look.AvatarDefinition != null || RealtimeLookView == null) await Change(() => Show(look));
        else CrashReporter.Log("A look already exist", LogSeverity.Log);
    }

    /// <summary>Who doesn't want to see it any more by the time when it is there says so with <see cref="IsEnabled"/>.</summary>
    /// <exception cref="IOException">The network went away before all of it had come.</exception>
    /// <inheritdoc cref="Create"/>
    public static async Task CreateAndEnable(LookData look)
    {
        isWanted = true;
        await Create(look);
        // In underwear and in the scene of another look, nobody would know it.
        if (isCutOff) throw new IOException("The network went away before all of the look had come.");
        IsEnabled(isWanted);
    }

    /// <summary>The user's avatar as it is stored, on the plain stage.</summary>
    public static async Task<LookData> GetDefaultLookWithPersistentDefinition() =>
        DefaultLook with
        {
            AvatarDefinition = (await ServiceManager.Need<IAvatarService>().GetAvatarDefinitionAsync()
                ?? AvatarExtensions.DefaultDefinition()).SerializeDefinition(),
        };

    public static void IsEnabled(bool isEnabled)
    {
        isWanted = isEnabled;
        if (unfinished != null) unfinished.IsShownWhenReady = isEnabled;
        else if (RealtimeLookView?.LooksViewObject.OrNull() is { } view) view.IsActive = isEnabled;
        else if (isEnabled) CrashReporter.LogError("LookViewObject isn't available to toggle");
    }

    public static bool IsValid() => RealtimeLookView != null && IsInitialized;

    /// <exception cref="OperationCanceledException">The view was unloaded meanwhile.</exception>
    public static Task SetDefinition(LookData look) => Change(async () =>
    {
        var view = View;
        await view.SetDefinition(look);
        return view;
    });

    public static async Task SetAvatarDefinition(string avatarDefinition) => await (await WholeView()).AvatarController.SetDefinition(avatarDefinition);

    public static async Task<LookData> GetDefinition() => await (await WholeView()).GetDefinition();

    /// <summary>The post of the user's own look that its screen is to show. Whoever opens that screen says so here before.</summary>
    public static void SetFeedData(FeedData? feed) => currentFeed = feed;

    /// <inheritdoc cref="SetFeedData"/>
    public static FeedData? GetFeedData() => currentFeed;

    /// <summary>Nothing happens before there is a look.</summary>
    public static async Task CopyAvatarDefinitionToClipboard()
    {
        if (IsValid()) ClipboardService.SetText((await GetDefinition()).AvatarDefinition ?? "");
    }

    /// <summary>Whether the user changed anything since the look was set, opened or kept.</summary>
    public static async Task<bool> CurrentLookChanged() => !CurrentLookEquals(await GetDefinition());

    public static bool CurrentLookEquals(LookData look) => unchanged.TryGetValue(look.Id ?? "", out var known) && AreSame(known, look);

    /// <summary>From now on, what differs from this is a change of it.</summary>
    public static void MarkUnchanged(LookData look) => unchanged[look.Id ?? ""] = look;

    public static bool LookIdEquals(LookData look) => currentLook.Id == look.Id;

    /// <summary>Whether it is there, with all its parts.</summary>
    public static bool IsWhole(LookData look) => IsValid() && LookIdEquals(look) && View.IsWhole;

    public static string? GetLookId() => currentLook.Id;

    public static bool IsAnimationAssigned() => !string.IsNullOrEmpty(View.AnimationController.StoredCollection);

    public static bool IsDefaultAnimationApplied() => string.IsNullOrEmpty(View.AnimationController.CurrentCollection);

    /// <summary>The plain stage doesn't count.</summary>
    public static bool IsSceneAssigned() => View.SceneController.StoredScene is not (null or "" or SceneController.DefaultSceneId);

    public static void SetToDefaultAnimation() => View.AnimationController.SetToDefaultAnimation();

    public static void RestartAnimation() => View.AnimationController.RestartAnimation();

    public static void ToggleAnimationPlayback(bool isLocked) => View.ToggleAnimationPlayBackLock(isLocked);

    public static void ToggleAvatarInteraction(bool isOn) => View.ToggleAvatarInteraction(isOn);

    public static void FocusOnAvatar(VirtualCameraController<MoxarisVirtualCameraCatalog> cameras)
    {
        cameras.ActivateVirtualCamera(MoxarisVirtualCameraCatalog.FullBodyFocusCamera);
        cameras.SetFocusableInFocusCamera(MoxarisVirtualCameraCatalog.FullBodyFocusCamera, View.AvatarController.Focusable);
    }

    /// <summary>From now on the editors change this look.</summary>
    public static void RegisterToCustomizableRegistry()
    {
        CustomizationContext.SetCustomizableAvatar(View.AvatarController.Controller, View.AvatarController.Focusable);
        CustomizationContext.SetAnimationController(View.AnimationController);
        CustomizationContext.SetSceneController(View.SceneController);
        CustomizationContext.SetRealtimeLookView(View);
    }

    /// <inheritdoc cref="UnifiedMoxariControllerExtensions.BakeSkinAsync"/>
    public static Task BakeSkinAsync() => View.AvatarController.Controller.BakeSkinAsync();

    public static void SetSpotLightAnimator(SceneSpotLightController spotLight) => spotLight.AvatarAnimator = View.AvatarController.Animator;

    /// <summary>Null when the avatar is gone, here and below. Who gets textures destroys them.</summary>
    public static Task<ShareMoxariExport?> RenderProfileTexturesPreview() => Render(Exports.ProfileRig, isPreview: true);

    public static Task<ShareMoxariExport?> RenderProfileTextures() => Render(Exports.ProfileRig);

    public static Task<ShareMoxariExport?> RenderFullBodyTexturesPreview() => Render(Exports.FullBodyRig, isPreview: true);

    public static Task<ShareMoxariExport?> RenderFullBodyTextures() => Render(Exports.FullBodyRig);

    /// <summary>The picture that stands for the look in lists.</summary>
    public static async Task<Ref<Texture>> RenderFullBodyThumbnailTexture()
    {
        var view = await WholeView();
        return await Exports.RenderThumbnail(view.AvatarController, view.SceneController, view.AnimationController.Pose);
    }

    /// <summary>The avatar's face, as it can stand for its user.</summary>
    public static async Task<Ref<Texture>> RenderAvatarIcon() => await Exports.RenderIcon((await WholeView()).AvatarController);

    /// <summary>Makes a face the picture of its user. An empty text says that it isn't stored.</summary>
    public static async Task<string> UploadAvatarIcon(Texture icon) =>
        ServiceManager.TryGet<IAccountService>() is { } account ? await account.UploadProfilePicture(icon, ServiceManager.Need<ImageLoader>()) : "";

    /// <param name="tempId">What the video is stored as; without one, the id of the look.</param>
    public static async Task RecordScreen(string? tempId, bool isWatermarkActive)
    {
        var movement = (await WholeView()).AnimationController;
        var watermark = isWatermarkActive ? await Watermark() : null;
        await ServiceManager.Need<SceneRecorderController>().StartRecording(movement, string.IsNullOrEmpty(tempId) ? currentLook.Id : tempId, watermark);
    }

    /// <summary>Ends what is being made or set, too.</summary>
    public static void Unload()
    {
        wishes.Withdraw();
        wishes = new();
        unfinished?.Clean();
        RealtimeLookView?.Clean();
        (unfinished, RealtimeLookView, IsInitialized) = (null, null, false);
    }

    /// <summary>Waits its turn. Of what waits only the last is done.</summary>
    /// <param name="change">Gives the view that it changed or made.</param>
    private static Task Change(Func<Task<IRealtimeLookView?>> change)
    {
        var mine = wishes;
        return mine.Ask(async () =>
        {
            var (view, shown) = ((IRealtimeLookView?)null, default(LookData));
            try
            {
                view = await change();
                if (view != null && mine == wishes) shown = await view.GetDefinition();
            }
            catch when (mine != wishes)
            {
                // It worked on what is gone.
            }
            if (mine != wishes) throw new OperationCanceledException("The live look was unloaded.");
            if (view != null) (RealtimeLookView, currentLook, unchanged, IsInitialized) = (view, shown, new() { [shown.Id ?? ""] = shown }, true);
        });
    }

    private static bool AreSame(LookData one, LookData other) =>
        one.LooksLike(other with { AvatarDefinition = one.AvatarDefinition }) && AvatarExtensions.IsSameAvatar(one.AvatarDefinition, other.AvatarDefinition);

    private static async Task<IRealtimeLookView?> Show(LookData look)
    {
        IsInitialized = isCutOff = false;
        if (ServiceManager.TryGet<LooksDependencies>() is not { } dependencies)
        {
            CrashReporter.Log("No dependencies are set for a single look", LogSeverity.Log);
            return null;
        }
        if (RealtimeLookView is { } view)
        {
            await view.SetDefinition(look);
            await Complete(view);
            return view;
        }
        LookRealtimeView? made = null;
        try
        {
            view = await LooksViewFactory.CreateRealtimeLook(look.AvatarDefinition == null ? DefaultLook : look,
                dependencies, begun => made = unfinished = begun);
            await Complete(view);
            return view;
        }
        finally
        {
            if (unfinished == made) unfinished = null;
        }
    }

    /// <summary>What is still missing while the network answers may be gone for good.</summary>
    private static async Task Complete(IRealtimeLookView view)
    {
        isCutOff = !view.IsWhole && !await ConnectionChecker.CheckForInternetConnection();
        if (!isCutOff) await view.Complete();
    }

    private static async Task<ShareMoxariExport?> Render(ImageRenderRig rig, bool isPreview = false)
    {
        var watermark = await Watermark();
        var view = await WholeView();
        return await Exports.RenderTextures(rig, view.AvatarController, view.SceneController, isPreview, watermark, view.AnimationController.Pose);
    }

    /// <summary>Who made the look. In the demos, nobody is signed in.</summary>
    private static async Task<string?> Watermark() => ServiceManager.TryGet<IAccountService>() is { } account ? await account.GetUsername() : null;

    /// <summary>Nobody gets a look that is half the one before.</summary>
    private static async Task<IRealtimeLookView> WholeView()
    {
        await wishes.Rest();
        return View;
    }
}
