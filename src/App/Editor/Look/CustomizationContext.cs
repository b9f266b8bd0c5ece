using Moxaris.Components.Avatars;
using Moxaris.Customization.Designer;
using Moxaris.CustomWearables.Outfits;
using Moxaris.CustomWearables.Service;
using Moxaris.Looks;
using Moxaris.Stage;
using Moxaris.UI.Gestures;

namespace Moxaris.Customization.PluroEditor;

/// <summary>Whether the page of an own colour makes a new one or changes one that is there.</summary>
public enum CustomColorViewState { Normal = 0, CreateNew = 1, Edit = 2 }

/// <summary>What the pages of a garment's areas offer: surfaces, or pictures to put on it.</summary>
public enum UgcRegionEditState { Regions = 0, PlaceImage = 1 }

/// <summary>
/// What the editors work on. The screen that opens one sets it before, and clears it after the editor has stopped; the steps read
/// it, and hand things to each other through it.
/// </summary>
public static class CustomizationContext
{
    private static int avatars;
    private static WornColors wornColors = new();
    private static Task undressing = Task.CompletedTask;
    private static WornLately? worn;

    static CustomizationContext() => ProcessStatics.OnReset(Dispose);

    /// <summary>Poses, scenes and drafts change it.</summary>
    public static IRealtimeLookView? CurrentRealtimeLookView { get; private set; }

    /// <summary>
    /// Gets the look that a draft is about to replace. Once it may, the result ends when the look is kept, or nobody can keep it; null when
    /// nothing of it is unsaved.
    /// </summary>
    public static Func<LookData, Task<Task?>>? KeepBeforeAnotherLook { get; set; }

    public static UnifiedMoxariController? CurrentCustomizableAvatar { get; private set; }

    public static IFocusable? CurrentFocusableAvatar { get; private set; }

    public static DollMoxariController? CurrentCustomizableDoll { get; private set; }

    /// <summary>The hair colour that the user is mixing.</summary>
    public static CustomHairColorData? CurrentCustomizableHairColor { get; private set; }

    /// <summary>The design that is being worked on. There is always only one.</summary>
    public static CustomizableUgcWearable CurrentCustomizableWearable { get; private set; } = new();

    /// <summary>What the avatar wears again once the design that is being worked on is given up.</summary>
    public static IReadOnlyList<string>? OutfitBeforeDesign { get; set; }

    /// <summary>Shows it on the avatar.</summary>
    public static MoxariPreviewWearableRender? PreviewWearableRender { get; private set; }

    public static StyleOptionsMenu CurrentStyleOptionsMenu { get; } = new();

    public static VirtualCameraController<MoxarisVirtualCameraCatalog>? CurrentVirtualCameraController { get; private set; }

    public static IAnimationController? AnimationController { get; private set; }

    public static SceneController? SceneController { get; private set; }

    public static CustomColorViewState CurrentCustomColorViewState { get; set; }

    public static UgcRegionEditState CurrentUgcRegionEditState { get; set; }

    /// <summary>The picture to put on the design is yet to be chosen, from the user's own.</summary>
    public static bool IsUploadingCustomImage { get; set; }

    /// <summary>The picture that was chosen to be put on the design.</summary>
    public static string? CurrentSelectedImagePlacementAssetId { get; set; }

    /// <summary>There is a picture on the design that the user can still take back.</summary>
    public static bool HasImagePlacementBeenApplied { get; set; }

    /// <summary>Those of the user's stored avatar.</summary>
    public static string? EquippedUnifiedMoxariSkinColorId { get => wornColors.OwnSkin; set => wornColors.OwnSkin = value; }

    public static string? EquippedUnifiedMoxariHairColorId { get => wornColors.OwnHair; set => wornColors.OwnHair = value; }

    /// <summary>Worn by the user's avatar or in a saved look, so nobody may change or delete them.</summary>
    public static IReadOnlySet<string> EquippedSkinColorIds => wornColors.Skin;

    public static IReadOnlySet<string> EquippedHairColorIds => wornColors.Hair;

    /// <summary>Until then, any colour may be worn somewhere.</summary>
    public static bool AreEquippedColorIdsKnown => wornColors.AreKnown;

    /// <summary>Nobody gets them back by undoing.</summary>
    internal static HashSet<string> DeletedColorIds { get; } = [];

    /// <summary>What the user has just picked, in any step.</summary>
    internal static LivePicks Picks { get; private set; } = new();

    /// <summary>Takes back what was picked and isn't worn yet. Whoever saves the avatar, or restores it, waits for that.</summary>
    public static Task WithdrawPicks() => Picks.WithdrawAsync();

    public static void SetCustomizableAvatar(UnifiedMoxariController? controller, IFocusable? focusable)
    {
        avatars++;
        worn?.Dispose();
        worn = controller == null ? null : new(controller);
        (CurrentCustomizableAvatar, CurrentFocusableAvatar) = (controller, focusable);
    }

    /// <summary>Steps need the avatar until they have stopped. By then the next editor may have named its own.</summary>
    public static async Task ForgetAvatarAfter(Task stopping)
    {
        var stopped = avatars;
        await Task.WhenAll(stopping, WithdrawPicks());
        if (stopped != avatars) return;
        SetCustomizableAvatar(null, null);
        SetAnimationController(null);
    }

    public static void SetCustomizableDoll(DollMoxariController? controller) => CurrentCustomizableDoll = controller;

    public static void SetCustomHairData(CustomHairColorData? data) => CurrentCustomizableHairColor = data;

    public static void SetRealtimeLookView(IRealtimeLookView? lookView) => CurrentRealtimeLookView = lookView;

    public static void SetVirtualCameraController(VirtualCameraController<MoxarisVirtualCameraCatalog>? virtualCameraController) =>
        CurrentVirtualCameraController = virtualCameraController;

    /// <summary>Shows a part of the avatar, which people may have turned away, or come nearer to.</summary>
    public static void LookFrom(MoxarisVirtualCameraCatalog view)
    {
        ServiceManager.TryGet<MoxariInteractionController>()?.SmoothReset();
        CurrentVirtualCameraController?.LookFrom(view);
    }

    /// <summary>What covers that steps aside, until the next call. See <see cref="RevealSubject.Subject"/>.</summary>
    internal static void LookAt(string? subject)
    {
        if (CurrentCustomizableAvatar is { } avatar) Picks.WaitFor(avatar.RevealAsync(subject));
    }

    public static void SetAnimationController(IAnimationController? animationController) => AnimationController = animationController;

    public static void SetSceneController(SceneController? sceneController) => SceneController = sceneController;

    /// <summary>From now on the design can be shown on an avatar. One that was shown before is taken off first.</summary>
    public static async Task StartPreviewWearableRender(ISpeciesMoxariController speciesMoxariController, IAssetsController<OutfitAsset> outfitController)
    {
        await FinishPreviewWearableRender();
        var builder = new NonBakedUgcOutfitAssetBuilder(
            ServiceManager.Need<IAssetLoader<UgcTemplateAsset>>(), ServiceManager.Need<IAssetLoader<UgcElementAsset>>(),
            ServiceManager.Need<ICustomWearableService>().PluroMaterialBuilder);
        PreviewWearableRender = new(speciesMoxariController, outfitController, builder);
        // Nobody undresses an avatar that is gone.
        speciesMoxariController.Moxari.Disposed += PreviewWearableRender.Dispose;
    }

    /// <summary>Ends when the avatar wears again what had to give way.</summary>
    public static Task FinishPreviewWearableRender()
    {
        if (PreviewWearableRender is { } render) undressing = Task.WhenAll(undressing, CrashReporter.GuardAsync(render.DisposeAsync));
        PreviewWearableRender = null;
        return undressing;
    }

    /// <summary>Takes the picture off the piece that is being designed, on the avatar.</summary>
    public static void ClearLiveMaterial() => PreviewWearableRender?.ClothOf(CurrentCustomizableWearable.GetCurrentSplit()?.ElementId)?.ClearProjectedTexture();

    /// <summary>Looks for the colours that are worn. After a failure they stay unknown.</summary>
    public static Task UpdateEquippedColorIds() => wornColors.FindAsync();

    /// <summary>The same once a look is kept that people are leaving.</summary>
    public static Task UpdateEquippedColorIdsAfter(Task keeping) => wornColors.FindAsync(keeping);

    public static void Dispose()
    {
        // Whoever still listens belongs to what ends now.
        CurrentCustomizableWearable = new();
        FinishPreviewWearableRender().Forget();
        undressing = Task.CompletedTask;
        SetCustomizableAvatar(null, null);
        SetCustomizableDoll(null);
        SetCustomHairData(null);
        SetRealtimeLookView(null);
        KeepBeforeAnotherLook = null;
        SetVirtualCameraController(null);
        SetAnimationController(null);
        SetSceneController(null);
        DeletedColorIds.Clear();
        (CurrentCustomColorViewState, wornColors) = (CustomColorViewState.Normal, new());
        (CurrentUgcRegionEditState, IsUploadingCustomImage, HasImagePlacementBeenApplied) = (UgcRegionEditState.Regions, false, false);
        CurrentSelectedImagePlacementAssetId = null;
        (Picks, OutfitBeforeDesign) = (new(), null);
    }
}
