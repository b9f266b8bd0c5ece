using Moxaris.Stage;

namespace Moxaris.Looks;

/// <summary>The one live look of the app, which all screens share. What reaches into the view needs one to be there.</summary>
public static class SingleRealtimeLook
{
    private const int thumbnailWidth = 409, thumbnailHeight = 614;

    private static LookData currentLook;

    /// <summary>Null until the first look is created.</summary>
    public static IRealtimeLookView? RealtimeLookView { get; set; }

    public static bool IsInitialized { get; private set; }

    /// <summary>Shown when nobody else is: the default avatar on the plain stage.</summary>
    public static LookData DefaultLook => new() { SceneId = SceneController.DefaultSceneId };

    /// <summary>The look as it was when it was last set.</summary>
    public static LookData CurrentLook => currentLook;

    public static bool IsNewLook => string.IsNullOrEmpty(currentLook.Id);

    private static IRealtimeLookView View => RealtimeLookView ?? throw new InvalidOperationException("There is no live look.");

    private static ProfileExportManager Exports => ServiceManager.GetService<ProfileExportManager>(null)!;

    /// <summary>Without an avatar in the look, a view that is there keeps what it shows.</summary>
    public static async Task Create(LookData look)
    {
        IsInitialized = false;
        if (ServiceManager.Get<LooksDependencies>() is not { } dependencies)
        {
            CrashReporter.Log("No dependencies are set for a single look", LogSeverity.Log);
            return;
        }
        if (RealtimeLookView == null) RealtimeLookView = await LooksViewFactory.CreateRealtimeLook(look.AvatarDefinition == null ? DefaultLook : look, dependencies);
        else if (look.AvatarDefinition == null) CrashReporter.Log("A look already exist", LogSeverity.Log);
        else await SetDefinition(look);
        IsInitialized = true;
    }

    public static async Task CreateAndEnable(LookData look)
    {
        await Create(look);
        IsEnabled(true);
    }

    public static void IsEnabled(bool isEnabled)
    {
        if (RealtimeLookView?.LooksViewObject.OrNull() is { } view) view.IsActive = isEnabled;
        else CrashReporter.LogError("LookViewObject isn't available to toggle");
    }

    public static bool IsValid() => RealtimeLookView != null && IsInitialized;

    public static async Task SetDefinition(LookData look)
    {
        await View.SetDefinition(look);
        currentLook = await View.GetDefinition();
    }

    public static Task SetAvatarDefinition(string avatarDefinition) => View.AvatarController.SetDefinition(avatarDefinition);

    public static Task<LookData> GetDefinition() => View.GetDefinition();

    /// <summary>Whether the user changed anything since the look was set.</summary>
    public static async Task<bool> CurrentLookChanged() => await GetDefinition() != currentLook;

    public static bool CurrentLookEquals(LookData look) => currentLook == look;

    public static bool LookIdEquals(LookData look) => currentLook.Id == look.Id;

    public static string? GetLookId() => currentLook.Id;

    public static bool IsAnimationAssigned() => !IsDefaultAnimationApplied();

    public static bool IsDefaultAnimationApplied() => string.IsNullOrEmpty(View.AnimationController.CurrentCollection);

    /// <summary>The plain stage doesn't count.</summary>
    public static bool IsSceneAssigned() => View.SceneController.CurrentScene is not (null or "" or SceneController.DefaultSceneId);

    public static void SetToDefaultAnimation() => View.AnimationController.SetToDefaultAnimation();

    public static void RestartAnimation() => View.AnimationController.RestartAnimation();

    public static void ToggleAnimationPlayback(bool isLocked) => View.ToggleAnimationPlayBackLock(isLocked);

    public static void ToggleAvatarInteraction(bool isOn) => View.ToggleAvatarInteraction(isOn);

    public static void FocusOnAvatar(VirtualCameraController<MoxarisVirtualCameraCatalog> cameras)
    {
        cameras.ActivateVirtualCamera(MoxarisVirtualCameraCatalog.FullBodyFocusCamera);
        cameras.SetFocusableInFocusCamera(MoxarisVirtualCameraCatalog.FullBodyFocusCamera, View.AvatarController.Focusable);
    }

    public static void SetSpotLightAnimator(SceneSpotLightController spotLight) => spotLight.AvatarAnimator = View.AvatarController.Animator;

    /// <summary>Null when the avatar is gone, here and below. Who gets textures destroys them.</summary>
    public static Task<ShareMoxariExport?> RenderProfileTexturesPreview() => Exports.RenderProfileTexturesPreview(View);

    public static Task<ShareMoxariExport?> RenderProfileTextures() => Exports.RenderProfileTextures(View);

    public static Task<ShareMoxariExport?> RenderFullBodyTexturesPreview() => Exports.RenderFullBodyTexturesPreview(View);

    public static Task<ShareMoxariExport?> RenderFullBodyTextures() => Exports.RenderFullBodyTextures(View, isWatermarked: true);

    /// <summary>The picture that stands for the look in lists.</summary>
    public static async Task<Ref<Texture>> RenderFullBodyThumbnailTexture()
    {
        if (await Exports.RenderFullBodyTextures(View, isWatermarked: false) is not { } export) return default;
        var thumbnail = TextureUtils.DuplicateTexture(export.Export, thumbnailWidth, thumbnailHeight);
        export.Destroy();
        return thumbnail;
    }

    public static Task<string> UploadAvatarIcon() => Exports.UploadAvatarIconFromLook(View);

    /// <param name="tempId">What the video is stored as; without one, the id of the look.</param>
    public static Task RecordScreen(string? tempId, bool isWatermarkActive) =>
        ServiceManager.Get<SceneRecorderController>()!.StartRecording(View.AnimationController, string.IsNullOrEmpty(tempId) ? currentLook.Id : tempId, isWatermarkActive);

    public static void Unload()
    {
        RealtimeLookView?.Clean();
        (RealtimeLookView, IsInitialized) = (null, false);
    }

    internal static void Reset()
    {
        Unload();
        currentLook = default;
    }
}
