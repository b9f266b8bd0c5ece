/*
 * Builds the templates for the overlays and the tool row that the styling steps put on screen.
 * Each property is made once, from a lambda that lays out the widgets and then hands them to the
 * component that drives them, such as StylesGallery, PasteColorPopup or StyleCustomizationView.
 * Those components find their parts through the fields set here, so a widget that is added or
 * replaced has to be assigned there too. The templates hold layout and wiring; what a press does
 * is decided by the components and by whoever opens the overlay.
 */
using Moxaris.Customization.Framework;
using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.Customization.PluroEditor;
using Moxaris.Engine.Text;
using Moxaris.UI.Widgets;

namespace Moxaris.Customization.Designer;

/// <summary>What the steps that style cloth show beside their pickers.</summary>
internal static class StyleTemplates
{
    public static Template OptionSheet { get; } = EditorOverlays.Over("OptionSheet", screen => screen.OptionSheet("Options").CoverBars());

    /// <summary>Takes all touches while something is being made.</summary>
    public static Template Blocker { get; } = EditorOverlays.Over("LoadingBlocker", screen =>
    {
        screen.Box("Shade", StyleSheet.Shade).Rect.Fill();
        screen.Spinner("Spinner");
        // Moved down by one and a half touch heights, so that it keeps clear of the spinner, and
        // made two touch sizes wide by one high.
        var cancel = screen.TextButton("Cancel", "Cancel", Color.White).Node.Rect!;
        (cancel.AnchoredPosition, cancel.SizeDelta) = (new(0, -1.5f * StyleSheet.Touch), new(2 * StyleSheet.Touch, StyleSheet.Touch));
        // Starts switched off, since a visible shade would block the editor as soon as the overlay
        // exists.
        screen.Node.IsActive = false;
    });

    public static Template UploadPhoto { get; } = EditorOverlays.Over("UploadPhoto", screen => screen.PatternPhotoQuestion("Question"));

    public static Template IncorrectPhoto { get; } = EditorOverlays.Over("IncorrectPhoto", screen => screen.UnusablePhotoNotice("Question"));

    public static Template GrantPermission { get; } = EditorOverlays.Over("GrantPermission", screen => screen.ForbiddenPhotosQuestion("Question"));

    public static Template PatternMenu { get; } = EditorOverlays.Over("PatternMenu", screen =>
        screen.Menu("Menu", new MenuItemData("Adjust", Icon.ToSprite("tune")), new MenuItemData("Delete", Icon.ToSprite("delete"))));

    public static Template Gallery { get; } = EditorOverlays.Over("StylesGallery", screen =>
    {
        // The sheet's top is shared out from above: Grip units stay free, then comes a bar one
        // touch size high, and the pictures start at Grip + Bar.
        const float Grip = 32, Bar = StyleSheet.Touch;
        var items = screen.ExpandableItemGallery("Styles");
        // The chosen one is seen on the cloth.
        items.overlayAlphaIn = 0;
        items._notice!._nothing = "Keep a style, and find it here for your next design.";
        // The sheet is low, and nothing lies over its end.
        items._notice.Node.Get<ColumnLayout>()!.Padding = default;
        items.Node.Rect!.Fill(0, Grip + Bar);
        var bar = new Area(items.Node.Parent!, screen.Colors).Row("Bar", 0, new(StyleSheet.Gap, StyleSheet.Gap, 0, 0));
        bar.Rect.HangFromTop(Grip, Bar);
        var close = bar.IconButton("Close", "close");
        var title = bar.Label("Title", "Your styles", StyleSheet.Title, align: HorizontalAlign.Center);
        // Stretched between its neighbours: the close button was added before it, and the delete
        // and submit buttons follow, so the order of these lines is the order in the bar.
        new Area(title.Node, bar.Colors).Stretched();
        var (delete, submit) = (bar.IconButton("Delete", "delete", bar.Colors.Bad), bar.IconButton("Submit", "check", bar.Colors.AccentText));
        // StylesGallery turns this button off while no style is selected, and the paler icon makes
        // that visible.
        delete.FadesWhenOff();
        var question = screen.Question("Question", "Delete this style?", "Clothes that have it keep it.", "Delete", "Keep it", ButtonTone.Bad);
        // Set last, when the widgets it points to exist.
        screen.Node.Add<StylesGallery>(set =>
        {
            (set._galleryItemPicker, set.deleteConfirmationPopup, set.busy) = (items, question, screen.BusySpinner());
            (set._closeButton, set._deleteButton, set._submitButton) = (close, delete, submit);
            set._ugcStylesGalleryDataSource = new() { _cellView = (GenericItemPickerCellView)StepTemplates.CellOf(ItemPickerTemplates.PictureCell) };
        });
    });

    public static Template PasteColor { get; } = EditorOverlays.Over("PasteColor", screen =>
        screen.Dialog<PasteColorPopup>("Question", "Which color?", "Six letters and digits, such as FF8000. Two more say how opaque it is.", (panel, dialog) =>
        {
            var row = panel.Row("Code");
            // The sample has eight digits, the long form that the dialog's text allows: six for
            // the colour and two for how opaque it is.
            dialog._inputField = row.Field("Input", "FF000080");
            new Area(dialog._inputField.Node, row.Colors).Stretched();
            dialog._copyButton = row.IconButton("Copy", "content_copy");
            dialog.OkButton = panel.OutlineButton("Ok", "Use it", ButtonTone.Main);
            dialog.CancelButton = panel.TextButton("Cancel", "Cancel", panel.Colors.SecondText);
            // A pressed scale of 1 keeps the backdrop at its size while it is pressed.
            dialog.backgroundBlocker!.Node.Add<Button>(set => set.PressedScale = 1);
        }));

    /// <summary>Where the filters open: above the drawer, which would cut them off.</summary>
    public static Template FilterPlace { get; } = EditorOverlays.Over("Filters", _ => { });

    /// <summary>The row of tools above the patterns and colours.</summary>
    public static Template View { get; } = new("StyleView", root =>
    {
        var area = new Area(root, StyleSheet.Light);
        area.Rect.Fill();
        var tools = area.Row("Tools", StyleSheet.Gap, new(StyleSheet.Gap, StyleSheet.Gap, 0, 0));
        // Hangs from the very top, one touch size high, level with the page toggle pinned below.
        tools.Rect.HangFromTop(0, StyleSheet.Touch);
        var filter = tools.Filters("Filter", isStacked: true);
        var options = tools.Push().IconButton("Options", "more_horiz");
        // In the middle, whether or not there is a filter beside it.
        var toggle = area.Segments("Pages");
        // Pinned to the top middle of the whole area instead of being placed in the tools row,
        // where the filter's width would shift it.
        toggle.Node.Rect!.Pin(new(0.5f, 1));
        // The width of 0 is only a start: the SizeFitter on the next line sets it from the
        // content.
        toggle.Node.Rect.SizeDelta = new(0, StyleSheet.Touch);
        toggle.Node.Add<SizeFitter>(set => set.FitsWidth = true);
        root.Add<StyleCustomizationView>(set => (set.filterController, set.patternColorToggle, set._optionsButton) = (filter, toggle, options));
    });

    private static void FadesWhenOff(this MoxarisButton button)
    {
        // The icon has to be there before this is called, and it is found even when inactive.
        var icon = button.Node.GetBelow<Icon>(includeInactive: true)!;
        // Read once, while the button is on, so that turning it on again restores this colour and
        // not the faded one.
        var color = icon.Color;
        button.InteractableChanged.Bind(icon, (shown, isOn) => shown.Color = isOn ? color : color.WithAlpha(0.35f));
    }
}
