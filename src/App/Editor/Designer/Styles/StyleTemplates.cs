using System.Numerics;
using Moxaris.Customization.Framework;
using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.Customization.PluroEditor;
using Moxaris.Engine.Text;
using Moxaris.UI.Widgets;

namespace Moxaris.Customization.Designer;

/// <summary>What the steps that style cloth show beside their pickers.</summary>
internal static class StyleTemplates
{
    public static Template OptionSheet { get; } = Over("OptionSheet", screen => screen.OptionSheet("Options"));

    public static Template Toast { get; } = new("StyleToast", root =>
    {
        var area = new Area(root, StyleSheet.Light);
        area.Rect.Fill();
        var place = area.Column("Place", 0, new(StyleSheet.Margin, StyleSheet.Margin, StyleSheet.TopInset, 0));
        place.Rect.Fill();
        place.Toast("Message");
    });

    /// <summary>Takes all touches while something is being made.</summary>
    public static Template Blocker { get; } = Over("LoadingBlocker", screen =>
    {
        screen.Box("Shade", StyleSheet.Shade).Rect.Fill();
        screen.LoadingSpinner("Spinner");
        screen.Node.IsActive = false;
    });

    public static Template UploadPhoto { get; } = Over("UploadPhoto", screen =>
        screen.Question("Question", "Turn a photo into a pattern", "We use its middle.", "Choose a photo", cancel: null));

    public static Template IncorrectPhoto { get; } = Over("IncorrectPhoto", screen =>
        screen.Question("Question", "This photo can't be used", "Take one between 100 and 4096 pixels.", "OK", cancel: null));

    public static Template GrantPermission { get; } = Over("GrantPermission", screen =>
        screen.Question("Question", "We can't see your photos", "You can allow it in the settings.", "Open the settings", "Not now"));

    public static Template PatternMenu { get; } = Over("PatternMenu", screen =>
        screen.Menu("Menu", new MenuItemData("Adjust", Icon.ToSprite("tune")), new MenuItemData("Delete", Icon.ToSprite("delete"))));

    public static Template Gallery { get; } = Over("StylesGallery", screen =>
    {
        const float Grip = 32, Bar = StyleSheet.Touch;
        var items = screen.ExpandableItemGallery("Styles");
        // The chosen one is seen on the cloth.
        items.overlayAlphaIn = 0;
        items._notice!._nothing = "Keep a style, and find it here for your next design.";
        items.Node.Rect!.Fill(0, Grip + Bar);
        var bar = new Area(items.Node.Parent!, screen.Colors).Row("Bar", 0, new(StyleSheet.Gap, StyleSheet.Gap, 0, 0));
        (bar.Rect.AnchorMin, bar.Rect.AnchorMax, bar.Rect.Pivot) = (Vector2.UnitY, Vector2.One, new(0.5f, 1));
        (bar.Rect.SizeDelta, bar.Rect.AnchoredPosition) = (new(0, Bar), new(0, -Grip));
        var close = bar.IconButton("Close", "close");
        var title = bar.Label("Title", "Your styles", StyleSheet.Title, align: HorizontalAlign.Center);
        new Area(title.Node, bar.Colors).Stretched();
        var (delete, submit) = (bar.IconButton("Delete", "delete", bar.Colors.Bad), bar.IconButton("Submit", "check", bar.Colors.AccentText));
        delete.FadesWhenOff();
        var question = screen.Question("Question", "Delete this style?", "Clothes that have it keep it.", "Delete", "Keep it", ButtonTone.Bad);
        screen.Node.Add<StylesGallery>(set =>
        {
            (set._galleryItemPicker, set.deleteConfirmationPopup) = (items, question);
            (set._closeButton, set._deleteButton, set._submitButton) = (close, delete, submit);
            set._ugcStylesGalleryDataSource = new() { _cellView = (GenericItemPickerCellView)StepTemplates.CellOf(ItemPickerTemplates.PictureCell) };
        });
    });

    public static Template PasteColor { get; } = Over("PasteColor", screen =>
        screen.Dialog<PasteColorPopup>("Question", "Which colour?", "Two digits each for red, green, blue and opacity.", (panel, dialog) =>
        {
            var row = panel.Row("Code");
            dialog._inputField = row.Field("Input", "FF000080");
            new Area(dialog._inputField.Node, row.Colors).Stretched();
            dialog._copyButton = row.IconButton("Copy", "content_copy");
            dialog.OkButton = panel.OutlineButton("Ok", "Use it", ButtonTone.Main);
            dialog.CancelButton = panel.TextButton("Cancel", "Cancel", panel.Colors.SecondText);
            dialog.backgroundBlocker!.Node.Add<Button>(set => set.PressedScale = 1);
        }));

    /// <summary>Where the filters open: above the drawer, which would cut them off.</summary>
    public static Template FilterPlace { get; } = Over("Filters", _ => { });

    /// <summary>The row of tools above the patterns and colours.</summary>
    public static Template View { get; } = new("StyleView", root =>
    {
        var area = new Area(root, StyleSheet.Light);
        area.Rect.Fill();
        var tools = area.Row("Tools", StyleSheet.Gap, new(StyleSheet.Gap, StyleSheet.Gap, 0, 0));
        (tools.Rect.AnchorMin, tools.Rect.AnchorMax, tools.Rect.Pivot, tools.Rect.SizeDelta) = (Vector2.UnitY, Vector2.One, new(0.5f, 1), new(0, StyleSheet.Touch));
        var filter = tools.Filters("Filter", isStacked: true);
        var options = tools.Push().IconButton("Options", "more_horiz");
        // In the middle, whether or not there is a filter beside it.
        var toggle = area.Segments("Pages");
        (toggle.Node.Rect!.AnchorMin, toggle.Node.Rect.AnchorMax, toggle.Node.Rect.Pivot) = (new(0.5f, 1), new(0.5f, 1), new(0.5f, 1));
        toggle.Node.Rect.SizeDelta = new(0, StyleSheet.Touch);
        toggle.Node.Add<SizeFitter>(set => set.FitsWidth = true);
        root.Add<StyleCustomizationView>(set => (set.filterController, set.patternColorToggle, set._optionsButton) = (filter, toggle, options));
    });

    private static Template Over(string name, Action<Area> fill) => new(name, root =>
    {
        var screen = new Area(root, StyleSheet.Light);
        screen.Rect.Fill();
        fill(screen);
    });

    private static void FadesWhenOff(this MoxarisButton button)
    {
        var icon = button.Node.GetBelow<Icon>(includeInactive: true)!;
        var color = icon.Color;
        button.InteractableChanged.Bind(icon, (shown, isOn) => shown.Color = isOn ? color : color.WithAlpha(0.35f));
    }
}
