/*
 * Lets the user lay a picture out on a movable guide over the avatar, print it onto the cloth and
 * store it in the design. StartCustomization opens a visit, and SetUpAsync loads the picture and
 * readies guide and printer. A click or a submit then runs Print, which prints, stores and puts
 * the result into the design through an undoable command. The visit's token ties the waiting work
 * to the step: StopCustomization cancels it and then takes down what was built. ShowGuide and
 * clothDiffers keep guide, button and cloth in agreement.
 */
using Moxaris.Assets;
using Moxaris.Components.Avatars;
using Moxaris.Components.Avatars.Context;
using Moxaris.Customization.Framework;
using Moxaris.Customization.Framework.Navigation;
using Moxaris.Customization.PluroEditor;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Service;
using Moxaris.Models;
using Moxaris.Stage;
using Moxaris.UI.Gestures;
using Moxaris.UI.Widgets;

namespace Moxaris.Customization.Designer;

/// <summary>
/// Puts a picture onto the cloth, where the user wants it: one of the library, or a photo. It shows at once, and belongs to the design as
/// soon as it is stored.
/// </summary>
public sealed class UgcImagePlacementCustomizationController(IAssetsService assets, ProjectedTexturesProvider store, MoxarisAppStateManager states,
    MoxariInteractionController? interaction = null) : CustomizationControllerBase
{
    private const int LargestPhoto = 2048;
    /// <summary>
    /// The key under which the hint is remembered for good. Another value would show the hint once
    /// more to people who have seen it.
    /// </summary>
    private const string HintSeen = "hasSeenImagePlacementHint";

    private static readonly Color selectedColor = new(0.498f, 0.184f, 1), deselectedColor = new(1, 1, 1, 0.2f);

    private readonly IImageImportingService photos = new ImageImportingService();
    private Customizer editor = null!;
    /// <summary>
    /// Null outside a visit, and while there is no avatar. IsLoose and Printer follow from it, so
    /// they are false and null then.
    /// </summary>
    private ProjectorNavigation? projector;
    private OutlineButton? projectButton;
    /// <summary>
    /// Stays at its default when the picture is a photo. Otherwise it keeps the library's picture
    /// loaded until the step ends.
    /// </summary>
    private Ref<DecalTemplate> decal;
    private CancellationTokenRegistration whenEditorGoes;
    /// <summary>
    /// The print that is under way, with its storing. It starts out completed, so that Print may
    /// begin and OnSubmit has something to await even when nothing was printed.
    /// </summary>
    private Task storing = Task.CompletedTask;
    /// <summary>
    /// A new one for each visit. Methods that wait must take its token before their first await,
    /// because the field may belong to a later visit afterwards.
    /// </summary>
    private CancellationTokenSource visit = new();
    private NavigationStack way = null!;

    // Those of the piece when the step began, and those that were put on where the guide lies.
    private List<ProjectedTexture>? picturesBefore, picturesHere;
    /// <summary>
    /// True while the cloth shows something other than the design's stored pictures: a print not
    /// yet stored, or a cloth cleared for a loose guide. Whoever leaves or undoes in that state
    /// needs ShowStoredPicture.
    /// </summary>
    private bool clothDiffers;

    private static CustomizableUgcWearable Design => CustomizationContext.CurrentCustomizableWearable;

    private static PluroMaterial? Cloth => CustomizationContext.PreviewWearableRender?.ClothOf(Design.GetCurrentSplit()?.ElementId);

    /// <summary>
    /// Exists only from the moment SetUpAsync enters the placement mode until StopCustomization
    /// leaves it.
    /// </summary>
    private Tattooenator? Printer => projector?.Placement.Tattooenator;

    /// <summary>The picture shows on its guide, and isn't on the cloth like that yet.</summary>
    private bool IsLoose => projector is { IsPlaced: true, Guide.IsVisible: true };

    private StoreTooltipPopupWidget Hint => editor.View.Overlay<StoreTooltipPopupWidget>("ugc-image-placement-tooltip-widget-id", PlacementTemplates.Hint);

    public override Task<bool> TryToInitialize(Customizer customizer)
    {
        editor = customizer;
        CustomizationContext.HasImagePlacementBeenApplied = false;
        return Task.FromResult(true);
    }

    public override void StartCustomization()
    {
        (visit, storing, picturesBefore, picturesHere) = (new(), Task.CompletedTask, Design.GetCurrentSplit()?.ProjectedTextures, null);
        (way = editor.CurrentStack!).BeginChapter();
        Design.HasLoosePart = () => IsLoose;
        // Nobody can put a picture onto somebody who breathes.
        CustomizationContext.AnimationController?.SetToImagePlacementIdleAnimation();
        CustomizationContext.CurrentVirtualCameraController?.ActivateVirtualCamera(WearableCameras.Of(Design.CurrentSubcategory));
        projectButton = editor.View.GetOrCreateViewInLayer<RectTransform>("ugc-image-placement-project-button-id",
            CustomizerViewLayer.CustomizationEditor, PlacementTemplates.ProjectButton)!
            .Node.GetBelow<OutlineButton>(includeInactive: true)!;
        projectButton.Node.Parent!.IsActive = true;
        // Stays off until the guide is placed. Without an avatar SetUpAsync never runs, and the
        // button remains off.
        projectButton.SetButtonEnabledImmediate(false);
        projectButton.ButtonText.Content = PlacementTemplates.PutOn;
        projectButton.onClick.Add(OnProjectButtonClicked);
        if (CustomizationContext.CurrentCustomizableAvatar?.Moxari is { } avatar) SetUpAsync(avatar, visit.Token).Forget();
    }

    public override void StopCustomization()
    {
        // Comes first, so that whatever still awaits a picture, a print or an answer sees on
        // waking that its visit is over and leaves the fields alone.
        visit.Cancel();
        Design.HasLoosePart = null;
        // Movements are singled out because their Swap needs the projector, which is gone at the
        // end of this method.
        way.EndChapter(command => command is not Movement);
        if (clothDiffers) ShowStoredPicture();
        projectButton!.onClick.RemoveAll();
        projectButton.Node.Parent!.IsActive = false;
        // Gives the avatar's interaction back, in case the step ends while the mover is still
        // selected.
        OnProjectorNavigationMoverSelected(false);
        Hint.Hide();
        // Has to come before the guide's node is destroyed, as the placement that removes the
        // colliders and the printer is reached through the projector.
        projector?.Placement.ExitFreeTexturePlacementMode();
        if (projector.IsAlive()) projector.Node.Destroy();
        projector = null;
        decal.Dispose();
        whenEditorGoes.Dispose();
        photos.DestroyLastImage();
        CustomizationContext.AnimationController?.SetToDefaultAnimation();
        CustomizationContext.CurrentVirtualCameraController?.ActivateVirtualCamera(MoxarisVirtualCameraCatalog.FullBodyFocusCamera);
    }

    public override void Dispose() { }

    public override void OnUndoRedo()
    {
        var pictures = Design.GetCurrentSplit()?.ProjectedTextures;
        // Lists are compared by reference, not by content. That works because each print makes a
        // new list and nobody changes one afterwards.
        CustomizationContext.HasImagePlacementBeenApplied = pictures is { Count: > 0 } && pictures != picturesBefore;
        // The guide hides only when the design's pictures were put on from where it lies now. Say
        // list A was printed at P and the guide then dragged to Q: undoing the drag brings back P
        // and A together, so the guide hides and the cloth shows A.
        ShowGuide(!CustomizationContext.HasImagePlacementBeenApplied || pictures != picturesHere);
        if (!IsLoose && clothDiffers) ShowStoredPicture();
    }

    /// <summary>People get what they see: a picture that is on its way comes along, and so does one that they haven't put on.</summary>
    public override async Task<bool> OnSubmit()
    {
        // Print sets the task before it returns, so the next line awaits this very print. If one
        // is already running, Print does nothing and the running one is awaited.
        if (IsLoose) Print();
        await storing;
        return true;
    }

    public override bool HasDiscardAction() => true;

    /// <summary>Who wants to keep the picture stays.</summary>
    public override async Task<bool> OnDiscardAsync()
    {
        if (!CustomizationContext.HasImagePlacementBeenApplied) return true;
        if (!await editor.View.AskAsync<DiscardOrKeepUgcImagePlacementPopupWidget>("ugc-image-placement-discard-popup-id",
            PlacementTemplates.DiscardOrKeep, popup => (popup.onDiscardButtonClicked, popup.onKeepButtonClicked)))
            return false;
        CustomizationContext.CurrentSelectedImagePlacementAssetId = null;
        // Goes through a command like any other change, with null for no pictures.
        await ChangePicturesAsync(null);
        CustomizationContext.HasImagePlacementBeenApplied = false;
        return true;
    }

    private async Task SetUpAsync(IMoxari avatar, CancellationToken left)
    {
        // The local keeps this visit's projector, since the field may be null or another visit's
        // after an await.
        var own = projector = ProjectorNavigation.Make(avatar.Root);
        own.OnMoverSelected += OnProjectorNavigationMoverSelected;
        own.Moved += from => OnMoved(from, left);
        OnProjectorNavigationMoverSelected(false);
        // Hidden until the picture is loaded and decoded, so that no empty guide shows.
        own.Node.IsActive = false;
        var picture = await LoadPictureAsync();
        if (left.IsCancellationRequested) return;
        if (picture == null)
        {
            // There is nothing to do here without one.
            editor.View.ActionBar.InvokeExitRequested();
            return;
        }
        await picture.DecodeAsync();
        if (left.IsCancellationRequested) return;
        own.Node.IsActive = true;
        own.Show(picture);
        own.Placement.EnterFreeTexturePlacementMode(avatar, () => Cloth?.Material, collisionMeshBakeDelay: 1);
        // The printer is made by entering the mode in the line before, so these two lines can't
        // move above it.
        Printer!.ProceduralRayguide = own.Guide;
        Printer.SetProjectorTexture(picture);
        // Leaving ends the wait as well; otherwise it would go on for a guide that is never
        // placed.
        await Waits.Until(() => left.IsCancellationRequested || own.IsPlaced);
        if (left.IsCancellationRequested) return;
        ShowGuide(true);
        projectButton!.SetButtonEnabled(true);
        ShowHintOnce();
    }

    private void ShowHintOnce()
    {
        if (states.HasState(HintSeen)) return;
        states.SetPermanentState(HintSeen, true);
        Hint.Show();
    }

    private async Task<Texture?> LoadPictureAsync()
    {
        if (CustomizationContext.IsUploadingCustomImage)
        {
            var status = await photos.LoadImageFromGallery(preserveAspect: true, LargestPhoto, "Choose an image for your clothes");
            // An empty path brings no message, but like a failure it returns null, upon which
            // SetUpAsync leaves the step.
            if (status is not (ImageImportingStatus.Success or ImageImportingStatus.EmptyPath))
                PassingNotice.ShowError($"This image can't be used. {status.Reason()}");
            return status == ImageImportingStatus.Success ? photos.LastLoadedImage : null;
        }
        var id = CustomizationContext.CurrentSelectedImagePlacementAssetId;
        var left = visit.Token;
        // Without an id nothing is requested, and the empty result runs into the error at the end.
        var loaded = string.IsNullOrEmpty(id) ? default : await assets.LoadAssetAsync<DecalTemplate>(id);
        // It goes with the step, or with the whole editor.
        if (left.IsCancellationRequested || !editor.IsAlive())
        {
            // StopCustomization has already disposed of the field by now and can't know of this
            // one, so it has to be released here.
            loaded.Dispose();
            return null;
        }
        decal = loaded;
        whenEditorGoes = editor.Lifetime.Register(() => loaded.Dispose());
        if (decal.Item?.AlbedoTransparency is { } picture) return picture;
        CrashReporter.LogError($"failed to load the decal template of {id} is null.");
        PassingNotice.ShowError("This image can't be loaded right now. Please try again.");
        return null;
    }

    private void OnProjectorNavigationMoverSelected(bool isSelected)
    {
        // The avatar may still be spinning.
        interaction?.SetEnabledWithoutResetting(!isSelected);
        projector?.Guide.SetFrameColor(isSelected ? selectedColor : deselectedColor);
        if (!isSelected) return;
        ShowGuide(true);
        Hint.Hide();
    }

    private void OnMoved(ProjectorNavigation.Pose from, CancellationToken left)
    {
        if (left.IsCancellationRequested) return;
        // The command gets the pose from before the move and the pictures that belonged to it.
        // Nothing has been put on from the new place, hence the null that follows.
        editor.RegisterCommand(new Movement(this, from, picturesHere), onMainStack: false);
        picturesHere = null;
    }

    /// <summary>Without the guide there is nothing more to put on, so the button leads back to the garment.</summary>
    private void ShowGuide(bool isShown)
    {
        projector?.Guide.IsVisible = isShown;
        if (IsLoose)
        {
            // The picture takes the place of the one that is on the cloth, or on its way there.
            CustomizationContext.ClearLiveMaterial();
            clothDiffers = true;
        }
        // A disabled button keeps its words, so "Putting it on..." survives the calls made during
        // a print.
        if (projectButton!.isEnabled) projectButton.ButtonText.Content = IsLoose ? PlacementTemplates.PutOn : "Done";
    }

    private void OnProjectButtonClicked()
    {
        if (IsLoose) Print();
        else editor.View.ActionBar.InvokeSubmitRequested();
    }

    private void Print()
    {
        // One print at a time: a second click or a submit meanwhile must not replace the task that
        // others wait for.
        if (!storing.IsCompleted) return;
        projector!.Stay();
        storing = CrashReporter.GuardAsync(() => PrintAsync(visit.Token));
        Design.WaitFor(storing);
        editor.HoldHistoryAsync(storing).Forget();
    }

    private async Task PrintAsync(CancellationToken left)
    {
        Hint.Hide();
        projectButton!.SetButtonEnabled(false);
        projectButton.ButtonText.Content = "Putting it on...";
        Texture? printed = null;
        // The pose is noted before the print, to tell afterwards whether the user has moved the
        // guide in the meantime.
        var (printer, place) = (Printer!, projector!.GuidePose);
        // Project returns only whether it worked. The texture comes through this event, which is
        // raised before it returns true, so printed is set by the time it is stored.
        printer.ProjectedTextureReady += Take;
        try
        {
            if (!await printer.Project() || left.IsCancellationRequested) return;
            clothDiffers = true;
            // Whoever has moved it on meanwhile isn't done. The avatar may turn.
            ShowGuide(projector!.GuidePose != place);
            await StoreAsync(printed!, left);
        }
        finally
        {
            printer.ProjectedTextureReady -= Take;
            if (!left.IsCancellationRequested)
            {
                projectButton.SetButtonEnabled(true);
                // Leaves the guide as it is, but renews the words on the button, which has to be
                // enabled first for that.
                ShowGuide(IsLoose);
            }
        }

        void Take(Texture texture) => printed = texture;
    }

    /// <summary>Until it is stored, or the user goes on without it.</summary>
    private async Task StoreAsync(Texture picture, CancellationToken left)
    {
        var service = store.ProjectedTextureService;
        while (true)
        {
            var stored = await service.CreateProjectedTextureAsync(picture);
            if (left.IsCancellationRequested) return;
            if (stored != null)
            {
                // If the guide was moved during the print, the ShowGuide at the end of PrintAsync
                // sets this again.
                clothDiffers = false;
                // Only a picture of the library has an id to note; a photo goes without.
                if (!CustomizationContext.IsUploadingCustomImage) stored.TextureId = CustomizationContext.CurrentSelectedImagePlacementAssetId;
                List<ProjectedTexture> pictures = [stored];
                await ChangePicturesAsync(pictures);
                // Null when the guide has moved on, because this print was made from another
                // place.
                picturesHere = IsLoose ? null : pictures;
                PassingNotice.ShowSuccess("The image is on your clothes.");
                CustomizationContext.HasImagePlacementBeenApplied = true;
                if (CustomizationContext.IsUploadingCustomImage) CustomizationContext.CurrentSelectedImagePlacementAssetId = null;
                return;
            }
            var wantsAgain = await editor.View.AskAsync<OkCancelOutlinePopupWidget>("ugc-image-placement-retry-popup-id",
                PlacementTemplates.TryAgain, popup => (popup.OnOkButtonClicked, popup.OnCancelButtonClicked));
            if (left.IsCancellationRequested) return;
            if (wantsAgain) continue;
            // The print is given up: the guide returns and the live cloth is cleared, so the user
            // can try again from there.
            ShowGuide(true);
            return;
        }
    }

    /// <summary>
    /// Each change needs a new command, as it reads the pictures to go back to when it is made.
    /// </summary>
    private Task ChangePicturesAsync(List<ProjectedTexture>? pictures) => editor.DoAsync(new UgcEditingProjectedTexturesCommand(Design, pictures));

    /// <summary>What isn't in the design goes from the cloth, and what is comes back.</summary>
    private void ShowStoredPicture()
    {
        clothDiffers = false;
        if (Design.GetCurrentSplit()?.ProjectedTextures is not { Count: > 0 }) CustomizationContext.ClearLiveMaterial();
        Design.NotifyWearableUpdate();
    }

    /// <summary>Of the picture before it is put on. It keeps how the picture lies on the other side of the movement.</summary>
    private sealed class Movement(UgcImagePlacementCustomizationController step, ProjectorNavigation.Pose pose, List<ProjectedTexture>? pictures) : ICommand
    {
        public Task ExecuteAsync(CancellationToken cancellationToken) => Swap();

        public Task UndoAsync(CancellationToken cancellationToken) => Swap();

        /// <summary>
        /// Swapping is its own reverse, so doing and undoing share it. With P kept and the guide at
        /// Q, undo leaves Q kept and the guide at P, and redo turns that round. Pose and pictures
        /// must change together, or OnUndoRedo would judge the guide by the wrong list.
        /// </summary>
        private Task Swap()
        {
            (pose, step.projector!.GuidePose) = (step.projector.GuidePose, pose);
            (pictures, step.picturesHere) = (step.picturesHere, pictures);
            return Task.CompletedTask;
        }
    }
}
