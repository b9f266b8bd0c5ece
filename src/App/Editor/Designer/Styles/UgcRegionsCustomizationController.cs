/*
 * Runs the editing step for one piece of a garment, and is at the same time the data source of the
 * picker it shows. The picker has two modes, told apart by IsPlacingImage: surfaces for the
 * current region, or pictures to place on the cloth. The navigation bar switches between them by
 * changing the shared CustomizationContext and showing the picker again, which makes it ask this
 * class for new items. TryToInitialize has to succeed before StartCustomization; StopCustomization
 * undoes the latter, and Dispose lets go of the loaded pictures. Changes to the design go through
 * commands of the customizer, and OnUndoRedo brings the picker back in line with it.
 */
using System.Numerics;
using Moxaris.Customization.Framework;
using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.Customization.Framework.Navigation;
using Moxaris.Customization.PluroEditor;
using Moxaris.CustomWearables;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Service;
using Moxaris.Engine.Motion;
using Moxaris.UiDataProviders;
using Moxaris.UiDataProviders.ImageLibrary;
using Moxaris.UI.Widgets;

namespace Moxaris.Customization.Designer;

/// <summary>The areas of a piece, and the surface of each; and the pictures to put on it.</summary>
public sealed class UgcRegionsCustomizationController(Lazy<ICustomWearableService> designing, IAssetUiDataProvider<ImageLibraryUiData> library,
    SurfaceTextureIconRenderer icons) : CustomizationControllerBase, IItemPickerDataSource
{
    /// <summary>Shows for a moment which area was chosen.</summary>
    private static readonly ValueAnimation regionOutlineAnimation = new()
    {
        endValue = 1,
        duration = 0.3f,
        timingFunction = Curve.EaseInOut,
        iterationCount = 2,
        direction = ValueAnimation.Direction.Alternate,
    };

    private Customizer customizer = null!;
    private MoxarisButton optionsButton = null!;
    /// <summary>
    /// Surface icons by material id. Dispose ends this set, and TryToInitialize makes a new one.
    /// </summary>
    private KeptRefs<Sprite> surfaces = new();
    private VisitItems<ImageLibraryUiData>? pictures;
    /// <summary>
    /// Kept beside ids because it also knows the display names that label the cells.
    /// </summary>
    private ICategorizedItems<string>? materialIds;
    private IReadOnlyList<string> ids = [];
    /// <summary>
    /// The element the picker was last shown for. OnUndoRedo compares it with the current one to
    /// see whether the regions themselves have changed.
    /// </summary>
    private string? shownForm;

    private static CustomizableUgcWearable Design => CustomizationContext.CurrentCustomizableWearable;

    private IStyleAssetsService StyleAssets => designing.Value.StyleAssets;

    private static bool CanPlaceImages => FeatureManager.Instance!.IsFeatureEnabled(SharedFeatureFlags.FreeTexturePlacement);

    /// <summary>
    /// The first projected texture of the current split, or null if there is no split or no texture
    /// on it.
    /// </summary>
    private static ProjectedTexture? PictureOnCloth => Design.GetCurrentSplit()?.ProjectedTextures?.FirstOrDefault();

    /// <summary>
    /// With the feature switched off this is false even if the shared state still says PlaceImage,
    /// so the step falls back to surfaces.
    /// </summary>
    private static bool IsPlacingImage => CanPlaceImages && CustomizationContext.CurrentUgcRegionEditState == UgcRegionEditState.PlaceImage;

    private ScrollingItemPicker Picker => customizer.View.PrimaryItemPicker;

    public override Task<bool> TryToInitialize(Customizer customizer)
    {
        // Covers both a missing list and an empty one: without regions there is nothing to edit,
        // and the step isn't entered.
        if (Design.GetCurrentRegionTemplates() is not { Count: > 0 }) return Task.FromResult(false);
        this.customizer = customizer;
        (surfaces, pictures) = (new(), new(library, nameof(UgcRegionsCustomizationController)));
        optionsButton = customizer.View.GetOrCreateViewInLayer<MoxarisButton>("ugc-regions-options-button-id",
            CustomizerViewLayer.DrawerTopRight, RegionTemplates.OptionsButton)!;
        // Hidden until StartCustomization knows which mode is on.
        optionsButton.Node.IsActive = false;
        SelectPictureOnCloth();
        // OnCreateNewImageRequested sets this on the way to the next step, so it is cleared when
        // this one is entered again.
        CustomizationContext.IsUploadingCustomImage = false;
        return Task.FromResult(true);
    }

    public override void StartCustomization()
    {
        AnalyticsReporter.LogEvent(CustomizationAnalyticsEvents.UgcRegionsCustomizationStarted);
        CustomizationContext.CurrentVirtualCameraController?.ActivateVirtualCamera(WearableCameras.Of(Design.CurrentSubcategory));
        // The menu behind it deals with a region's style, which has no part in placing a picture.
        optionsButton.Node.IsActive = !IsPlacingImage;
        shownForm = Design.CurrentElementId;
        var (view, menu) = (customizer.View, CustomizationContext.CurrentStyleOptionsMenu);
        menu.StartCustomization(customizer, optionsButton,
            view.Overlay<MultiOptionPopupWidget>("ugc-regions-multi-option-popup-view", StyleTemplates.OptionSheet),
            view.Overlay<StylesGallery>("ugc-regions-gallery-view", StyleTemplates.Gallery),
            view.Overlay<ToastMessage>("ugc-regions-toast-message-view", EditorOverlays.Messages));
        // The menu is shared through the context, so this handler has to come off again in
        // StopCustomization; otherwise this picker would go on being refreshed from other steps.
        menu.StyleApplied += RefreshItemPickerData;
        Picker.Show(this);
    }

    public override void StopCustomization()
    {
        AnalyticsReporter.LogEvent(CustomizationAnalyticsEvents.UgcRegionsCustomizationStopped);
        optionsButton.Node.IsActive = false;
        CustomizationContext.CurrentStyleOptionsMenu.StyleApplied -= RefreshItemPickerData;
        // Closes the style gallery if it is open, which also puts the previewed style back.
        CustomizationContext.CurrentStyleOptionsMenu.StopCustomization();
        Picker.Hide();
    }

    public override void Dispose()
    {
        // The icons are released here and not in StopCustomization, so they last while the step is
        // merely stopped.
        surfaces.Dispose();
        pictures?.Dispose();
        (ids, pictures) = ([], null);
    }

    public override void OnUndoRedo()
    {
        // An undo can put a picture on the cloth or take it off, so the shared choice is read from
        // the cloth again before the picker asks for its selection.
        SelectPictureOnCloth();
        if (shownForm == Design.CurrentElementId)
        {
            // The same element has the same regions, so moving the mark is enough and the cells
            // can stay.
            Picker.RefreshSelection();
            return;
        }
        // The piece has another form now, with areas of its own.
        shownForm = Design.CurrentElementId;
        // The bar has a button for each region, so it is built again along with the picker.
        customizer.View.ConfigureNavigationBar(customizer.CurrentNode!);
        Picker.Show(this);
    }

    /// <summary>
    /// A negative index means that no split is chosen. Index 0 reads "Edit Piece 1".
    /// </summary>
    public override string GetCustomBreadcrumbName() => Design.CurrentSplitIndex < 0 ? "Edit Piece" : $"Edit Piece {Design.CurrentSplitIndex + 1}";

    public override IReadOnlyList<NavBarNodeButtonData> GetCustomNavBarOptions()
    {
        // Each entry keeps its own index for the click. No area is marked while a picture is being
        // placed, so just one button looks selected.
        List<NavBarNodeButtonData> options = [.. (Design.GetCurrentRegionTemplates() ?? []).Select((region, i) => new NavBarNodeButtonData
        {
            displayName = $"Area {i + 1}", heading = region.Name, icon = Icon.ToSprite("texture"),
            isSelected = !IsPlacingImage && i == Design.CurrentRegionIndex, clickCommand = () => ShowRegion(i),
        })];
        // The comparison with true also rules out a design without a template.
        if (CanPlaceImages && Design.Template?.IsBasic == true)
            options.Add(new()
            {
                displayName = "Place Image",
                icon = Icon.ToSprite("add_photo_alternate"),
                isSelected = IsPlacingImage,
                clickCommand = ShowPictures,
            });
        return options;
    }

    /// <summary>
    /// Surfaces get no such buttons: a region can change its surface here but not go without one.
    /// </summary>
    public ItemPickerCtaConfig? GetCtaConfig() => IsPlacingImage ? new(CTAButtonType.NoneAndNewCTA, NoneSelectedAsync, OnCreateNewImageRequested) : null;

    public ItemPickerLayoutConfig GetLayoutConfig() => StepLayouts.Pictures;

    /// <summary>
    /// Surface cells carry a name, picture cells don't, which is why InitializeCellViewAsync sets
    /// the label only if the cell has one.
    /// </summary>
    public ItemPickerCellView GetCellTemplate(int index) => StepTemplates.CellOf(IsPlacingImage ? ItemPickerTemplates.PictureCell : StyleCells.Named);

    public Vector2 GetCellSize(int index) => StepLayouts.Pictures.gridLayoutConfig.cellSize;

    /// <summary>
    /// For pictures the chosen id counts first, then whatever is on the cloth. For surfaces a
    /// region without one reports cell 0, so pressing that cell arrives in OnItemClickedAsync as
    /// already selected and opens the editor.
    /// </summary>
    public int GetCurrentSelectedIndex()
    {
        if (IsPlacingImage)
        {
            if (CustomizationContext.CurrentSelectedImagePlacementAssetId is { Length: > 0 } id) return pictures?.Ids.ToList().IndexOf(id) ?? ItemIndex.None;
            // A picture on the cloth without a chosen id is reported as unlisted, so that it isn't
            // taken for no picture.
            return PictureOnCloth == null ? ItemIndex.None : ItemIndex.Unlisted;
        }
        // From cloth without any, too, one press leads to the colours.
        return Design.GetCurrentStyle()?.SurfaceTextureId is { Length: > 0 } surface ? ids.ToList().IndexOf(surface) : 0;
    }

    public async Task<int> InitializeAndGetCountAsync()
    {
        if (IsPlacingImage) return pictures == null ? 0 : await pictures.ListAsync(null);
        // Awaited before the material ids are read, so that the list comes from the refreshed
        // assets.
        await StyleAssets.RefreshAsync();
        materialIds = Design.GetCurrentRegionTemplate()?.StyleTemplate?.MaterialIds;
        // A region without a template or materials gives an empty list, and the picker shows no
        // cells.
        ids = materialIds?.GetItems(null) ?? [];
        return ids.Count;
    }

    public async Task<bool> OnItemClickedAsync(int index, ItemPickerCellView clickedCell, bool wasSelected, CancellationToken cancellationToken)
    {
        if (IsPlacingImage) return ChoosePicture(index, wasSelected);
        // The first press on a surface puts it on, and a press on the selected one moves on to
        // editing.
        if (wasSelected)
        {
            customizer.GoToEditItemNode();
            return true;
        }
        await customizer.DoAsync(new UgcEditingSurfaceTextureCommand(Design, ids[index]), cancellationToken);
        AnalyticsReporter.LogEvent(CustomizationAnalyticsEvents.UgcRegionsClickEvent,
            ("WearableId", Design.WearableId), ("TemplateId", Design.Wearable?.TemplateId));
        return true;
    }

    public async Task<bool> InitializeCellViewAsync(ItemPickerCellView view, int index, bool isSelected, CancellationToken cancellationToken)
    {
        var cell = (GenericItemPickerCellView)view;
        // Both modes end in the same pair of id and picture, so the rest of the method needn't
        // tell them apart.
        var (id, picture) = IsPlacingImage ? await PictureAsync(index) : (ids[index], await SurfaceAsync(ids[index]));
        // Nothing is written to the cell before this check, so a cancelled or failed load leaves
        // it untouched.
        if (picture == null || cancellationToken.IsCancellationRequested) return false;
        (cell.Index, cell.Node.Name, cell.thumbnail.Sprite) = (index, id, picture);
        (cell as StyleItemPickerCellView)?.SetLabel(materialIds?.GetItemDisplayName(id));
        cell.SetIsEditable(customizer.HasEditingNode);
        cell.SetDebuggingAssetLabel(id);
        return true;
    }

    public void DisposeCellViewAsync(ItemPickerCellView view, int index) => view.Dispose();

    /// <summary>What was chosen and not put on counts no longer.</summary>
    private static void SelectPictureOnCloth() => CustomizationContext.CurrentSelectedImagePlacementAssetId = PictureOnCloth?.TextureId;

    private void RefreshItemPickerData() => Picker.RefreshData().Forget();

    /// <summary>
    /// A missing list or item gives a null picture, which makes the cell's setup return false.
    /// </summary>
    private async Task<(string Id, Sprite? Picture)> PictureAsync(int index) =>
        pictures != null && await pictures.LoadAsync(index) is { } item ? (item.AssetId, item.Thumbnail) : ("", null);

    private async Task<Sprite?> SurfaceAsync(string id)
    {
        try
        {
            return await surfaces.GetAsync(id, async () =>
            {
                // The texture is needed just to render the icon and is released when this lambda
                // ends; the icon stays in surfaces.
                using var texture = await StyleAssets.MaterialsProvider.LoadAssetAsync(id);
                return texture.IsAlive ? await icons.CachedRenderIconAsSprite(id, texture.Item) : default;
            });
        }
        catch (Exception exception)
        {
            // One surface that fails to load is logged and costs its own cell, not the whole row.
            CrashReporter.LogError($"Sprite for {id} can't be retrieved: {exception}");
            return null;
        }
    }

    private void ShowRegion(int index)
    {
        // The mode and the region are set before Picker.Show, because the picker's questions are
        // answered from them.
        CustomizationContext.CurrentUgcRegionEditState = UgcRegionEditState.Regions;
        Design.CurrentRegionIndex = index;
        optionsButton.Node.IsActive = true;
        Picker.Show(this);
        // Needs both a preview and a current element; without them the region is chosen all the
        // same, just without the outline. Its two alternating runs of 0.3 take it up to 1 and
        // back.
        if (CustomizationContext.PreviewWearableRender is { } render && Design.CurrentElementId is { } piece)
            render.PlayRegionAnimation(piece, index, regionOutlineAnimation, playAlone: true);
    }

    private void ShowPictures()
    {
        // Set before Picker.Show, so that it asks for pictures and not for surfaces.
        CustomizationContext.CurrentUgcRegionEditState = UgcRegionEditState.PlaceImage;
        optionsButton.Node.IsActive = false;
        Picker.Show(this);
    }

    // One press chooses it, the next one leads to where it is placed.
    private bool ChoosePicture(int index, bool wasSelected)
    {
        // False tells the picker that the press wasn't taken, as there is no picture at this
        // index.
        if (pictures?.At(index) is not { } picture) return false;
        // Only the choice is stored here; the cloth doesn't change, and SelectPictureOnCloth drops
        // the choice again if it wasn't put on.
        CustomizationContext.CurrentSelectedImagePlacementAssetId = picture.AssetId;
        if (wasSelected)
        {
            customizer.GoToEditItemNode();
            return true;
        }
        AnalyticsReporter.LogEvent(CustomizationAnalyticsEvents.ImagePlacementPresetClickEvent, ("name", picture.AssetId));
        return true;
    }

    private void OnCreateNewImageRequested()
    {
        // Set before leaving, so that it already holds when the next step opens.
        CustomizationContext.IsUploadingCustomImage = true;
        customizer.GoToEditItemNode();
    }

    private async Task<bool> NoneSelectedAsync(CancellationToken cancellationToken)
    {
        // The question is asked only if there is a picture to lose. Keeping it returns false and
        // changes neither the cloth nor the choice.
        if (PictureOnCloth != null)
        {
            if (!await customizer.View.AskAsync<DiscardOrKeepUgcImagePlacementPopupWidget>("ugc-image-placement-change-or-keep-popup-id",
                PlacementTemplates.DiscardOrKeep, popup => (popup.onDiscardButtonClicked, popup.onKeepButtonClicked)))
                return false;
            // Null takes the projected textures off, as a command like the other changes to the
            // design.
            await customizer.DoAsync(new UgcEditingProjectedTexturesCommand(Design, null));
        }
        // Cleared after the command, so that the picker reports no selection.
        CustomizationContext.CurrentSelectedImagePlacementAssetId = null;
        return true;
    }
}

/// <summary>
/// Builds the round options button that the regions step puts at the top right of the drawer. The
/// root keeps the touch area, while an inner group holds what is seen and is handed to the button
/// to be faded and moved as one.
/// </summary>
internal static class RegionTemplates
{
    /// <summary>Floats above the drawer.</summary>
    public static Template OptionsButton { get; } = new("RegionOptions", root =>
    {
        var area = new Area(root, StyleSheet.Light);
        area.Rect.SizeDelta = new(StyleSheet.Touch);
        // (1, 0) is the lower right corner.
        area.Rect.Pin(Vector2.UnitX);
        area.Node.Add<Image>(set => set.Color = Color.Clear);
        var group = area.Free("Group");
        group.Rect.Fill();
        var faded = group.Node.Add<CanvasGroup>();
        // A radius of half the side turns the square into a circle.
        group.Box("Circle", area.Colors.Floating, StyleSheet.Touch / 2, area.Colors.Shadow).Rect.Fill();
        group.Icon("Icon", "more_horiz");
        root.Add<MoxarisButton>(set => (set.canvasGroup, set.buttonGroupRT) = (faded, group.Rect));
    });
}
