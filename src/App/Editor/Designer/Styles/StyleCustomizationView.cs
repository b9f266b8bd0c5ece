/*
 * Shows patterns or colours in the customizer's one item picker. Initialize comes first, since it
 * makes both sources; StartCustomization then connects the options menu and opens the page that
 * suits the current style, and StopCustomization takes that back. The toggle, RefreshData and
 * RefreshPage all change pages through OnCustomizationOptionSelected, which notes the page on the
 * design. What is marked as chosen is read from the design's style by RefreshSelectedItems, not
 * kept here.
 */
using Moxaris.Components.Avatars.Context;
using System.Numerics;
using Moxaris.Customization.Framework;
using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.Customization.PluroEditor;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Service;
using Moxaris.UiDataProviders.Patterns;
using Moxaris.UI.Scroller;
using Moxaris.UI.Widgets;

namespace Moxaris.Customization.Designer;

/// <summary>The patterns and colours that an area can have, on a page each, with all that can be done with them.</summary>
public sealed class StyleCustomizationView : Component
{
    private const float FadeTime = 0.5f, MessageTime = 1;

    [Authored] public FilterController filterController = null!;
    [Authored] public ToggleWithAnimation patternColorToggle = null!;
    [Authored] public MoxarisButton _optionsButton = null!;

    /// <summary>
    /// Used again for each import: ImportPatternAsync initialises and disposes it every time, and
    /// StopCustomization cancels what may still run.
    /// </summary>
    private readonly CustomPatternUploadController patternUploadController = new();
    private Customizer customizer = null!;
    private ScrollingItemPicker itemPicker = null!;
    private IColorPickerController colorController = null!;
    private UgcColorsItemPickerDataSource colorSource = null!;
    private bool initialized;

    /// <summary>
    /// The numbers double as positions in the toggle, which gets the names in this order and
    /// answers with an index that is cast back. They have to run from 0 without gaps.
    /// </summary>
    public enum CustomizationOption { Pattern = 0, Color = 1 }

    public UgcPatternItemPickerDataSource PatternSource { get; private set; } = null!;

    private static CustomizableUgcWearable Design => CustomizationContext.CurrentCustomizableWearable;

    private static StyleOptionsMenu Options => CustomizationContext.CurrentStyleOptionsMenu;

    private static IStyleAssetsService StyleAssets => ServiceManager.Need<ICustomWearableService>().StyleAssets;

    private MultiOptionPopupWidget OptionSheet =>
        customizer.View.Overlay<MultiOptionPopupWidget>("ugc-style-multi-option-popup-view", StyleTemplates.OptionSheet);

    private ToastMessage Toast => customizer.View.Overlay<ToastMessage>("ugc-styles-toast-message-view", EditorOverlays.Messages);

    public void Initialize(Customizer customizer, IPatternPickerController patternController, IColorPickerController colorController)
    {
        (this.customizer, this.colorController, itemPicker) = (customizer, colorController, customizer.View.PrimaryItemPicker);
        // Initialize may be called again. The handlers are added only the first time, or a tap on
        // the toggle would be answered twice.
        if (!initialized)
        {
            initialized = true;
            patternColorToggle.SetOptions(Enum.GetNames<CustomizationOption>());
            patternColorToggle.OptionSelected += OnCustomizationOptionSelected;
            filterController.SelectionChanged += OnPatternFiltersChanged;
            OpenFiltersBesideButton(customizer.View.GetOrCreateViewInLayer<RectTransform>("ugc-pattern-filter-popup-view",
                CustomizerViewLayer.PopupsAndOverlays, StyleTemplates.FilterPlace)!);
        }
        // The sources are made anew on each call, so the former one for patterns is released
        // first. There is none the first time.
        PatternSource?.Dispose();
        var (cell, choices) = ((GenericItemPickerCellView)StepTemplates.CellOf(StyleCells.Circle),
            StyleCells.NoneOrNew.Root.GetBelow<NoneOrNewCTAController>(includeInactive: true)!);
        PatternSource = new(StyleAssets, ServiceManager.Need<ICustomPatternService>(), ServiceManager.TryGet<PatternUiDataProviderFromAssetService>(),
            patternController, StyleCells.Layout, cell, choices);
        colorSource = new(colorController, StyleCells.Layout, cell, StyleCells.AnyColor);
        filterController.Initialize(isMultipleSelectable: true, GetPatternFilterParams());
        // The new source doesn't know the filters yet. Later changes reach it through
        // OnPatternFiltersChanged.
        PatternSource.SetFilters(filterController.CurrentSelectedFilters);
    }

    public void StartCustomization()
    {
        Options.StartCustomization(customizer, _optionsButton, OptionSheet,
            customizer.View.Overlay<StylesGallery>("ugc-styles-gallery-view", StyleTemplates.Gallery), Toast);
        // Taken off again in StopCustomization; otherwise a second start would refresh twice for
        // one applied style.
        Options.StyleApplied += RefreshData;
        Options.PasteColorClicked += OnPasteColorClicked;
        RefreshData();
    }

    public void StopCustomization()
    {
        Options.StyleApplied -= RefreshData;
        Options.PasteColorClicked -= OnPasteColorClicked;
        Options.StopCustomization();
        patternUploadController.Cancel();
        itemPicker.Hide();
    }

    /// <summary>Shows the page of what the area has now.</summary>
    public void RefreshData()
    {
        // The toggle is moved without telling, and the page is then opened by hand. With both, it
        // would be opened twice.
        var option = RefreshSelectedItems();
        patternColorToggle.SelectOption((int)option, notifyOptionSelected: false, animatedTransition: false);
        OnCustomizationOptionSelected((int)option);
    }

    /// <summary>Shows once more the page that is open.</summary>
    public void RefreshPage() => OnCustomizationOptionSelected((int)Design.StyleCustomizationOption);

    /// <inheritdoc cref="CustomPatternUploadController.ImportPatternAsync"/>
    public async Task<Pattern?> ImportPatternAsync()
    {
        var view = customizer.View;
        patternUploadController.Initialize(view.Overlay<OkCancelPopupWidget>("_uploadPhotoPopupId", StyleTemplates.UploadPhoto),
            view.Overlay<OkCancelPopupWidget>("_incorrectPhotoPopupId", StyleTemplates.IncorrectPhoto),
            view.Overlay<OkCancelPopupWidget>("_grantPermissionPopupId", StyleTemplates.GrantPermission),
            OptionSheet, Toast, view.GetOrCreateViewInLayer<RectTransform>("_loadingInteractionBlockerId",
                CustomizerViewLayer.PopupsAndOverlays, StyleTemplates.Blocker)!);
        try
        {
            // The await matters: a bare return of the task would run the finally block and dispose
            // the controller while the import is still going on.
            return await patternUploadController.ImportPatternAsync();
        }
        finally
        {
            patternUploadController.Dispose();
        }
    }

    /// <summary>The user's own patterns stand second, after all of them.</summary>
    public static List<FilterParam> GetPatternFilterParams()
    {
        List<string> categories = ServiceManager.TryGet<PatternUiDataProviderFromAssetService>()?.CategorizedIds?.Keys.ToList() ?? [];
        // Of "All" and "Animals" it makes "All", the user's own, "Animals". When there are no
        // categories, the index is 0 and the user's own stand alone.
        categories.Insert(Math.Min(1, categories.Count), CustomPatternCategories.MyPatterns);
        return [.. categories.Select(category => new FilterParam(category, category))];
    }

    /// <summary>
    /// The view may be destroyed before Initialize has made a source.
    /// </summary>
    protected override void OnDestroyed() => PatternSource?.Dispose();

    /// <summary>
    /// Moves the filter panel and its overlay from the drawer into a layer of their own. Called
    /// once, as it adds a click handler that stays.
    /// </summary>
    private void OpenFiltersBesideButton(RectTransform place)
    {
        var filters = filterController.Popup.panelRectTransform!;
        filterController._filterPopupOverlay.Node.SetParent(place.Node);
        filters.Node.SetParent(place.Node);
        filters.Node.Add<SizeFitter>(set => (set.FitsWidth, set.FitsHeight) = (true, true));
        var button = filterController._openFilterButton;
        // Measured at each click and in the coordinates of the new parent, because the button
        // moves with the drawer.
        button.onClick.Add(() =>
        {
            // The higher the drawer, the less room there is above it.
            var (bounds, screen) = (button.Node.Rect!.TransformBoundsTo(place), place.Rect);
            // On a screen from 0 to 800, a button from 100 to 148 lies in the lower half, so the
            // panel stands 148 plus the gap above the bottom edge. With one from 600 to 648 it
            // hangs 200 plus the gap below the top edge.
            if (bounds.Min.Y < screen.Center.Y) filters.Pin(Vector2.Zero, new(StyleSheet.Gap, bounds.Max.Y - screen.Min.Y + StyleSheet.Gap));
            else filters.Pin(Vector2.UnitY, new(StyleSheet.Gap, bounds.Min.Y - screen.Max.Y - StyleSheet.Gap));
        });
    }

    private void OnCustomizationOptionSelected(int index)
    {
        var option = (CustomizationOption)index;
        // Noted on the design, where RefreshPage finds out which page is open.
        Design.StyleCustomizationOption = option;
        // Marks what is chosen before the picker shows the source. The option returned is left
        // aside, so the user can look at colours while a pattern is on.
        RefreshSelectedItems();
        filterController.Node.IsActive = option == CustomizationOption.Pattern;
        itemPicker.Show(option == CustomizationOption.Pattern ? PatternSource : colorSource);
    }

    private CustomizationOption RefreshSelectedItems()
    {
        // Without a style there is nothing to mark: both sources stay as they are, and the page of
        // patterns opens.
        if (Design.GetCurrentStyle() is not { } style) return CustomizationOption.Pattern;
        // Kept styles may have no pattern at all.
        if (style.Pattern?.TextureId is { Length: > 0 } patternId)
        {
            PatternSource.SetSelectedPatternId(patternId);
            colorSource.SetNoColorSelected();
            return CustomizationOption.Pattern;
        }
        // Both sources are told in either case, so a former choice doesn't stay marked on the
        // other page. The colour counts only when there is no texture.
        PatternSource.SetSelectedPatternId(null);
        colorSource.SetSelectedColor(style.Color);
        return CustomizationOption.Color;
    }

    private void OnPatternFiltersChanged(IReadOnlySet<string> filters)
    {
        // The source gets the filters before the picker reloads, or the old selection of cells
        // would come back.
        PatternSource.SetFilters(filters);
        itemPicker.RefreshData().Forget();
    }

    private void OnPasteColorClicked(Color color)
    {
        var popup = customizer.View.Overlay<PasteColorPopup>("ugc-paste-color-popup-view", StyleTemplates.PasteColor);
        // Shown first, because Initialize selects the text and activates the field, and OnShown
        // sets up the field's filter and handlers.
        popup.Show();
        popup.Initialize(new(color, OnApplyColor, OnCopyColor));
    }

    private void OnApplyColor(Color color) => ApplyColorAsync(color).Forget();

    private async Task ApplyColorAsync(Color color)
    {
        // Only a colour that made it onto the cloth changes the page; otherwise the marks stay as
        // they were.
        if (await colorController.OnColorSelectedAsync(color)) RefreshData();
    }

    private void OnCopyColor(Color color)
    {
        Toast.ShowMessageSuccess(FadeTime, MessageTime, color.ToHex() + " was copied to your clipboard.");
        // Leaves out the "#" that the message shows, so the text has the form that PasteColorPopup
        // puts in its field: "#FF8800FF" is copied as "FF8800FF".
        ClipboardService.SetText(color.ToHex()[1..]);
    }
}
