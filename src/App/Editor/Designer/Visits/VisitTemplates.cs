/*
 * Builds the node trees for the template gallery, its cells, the saving panel and the questions
 * asked when a visit ends. Each is a static template that callers hand to the editor's overlays or
 * to the picker. The gallery is the intricate one: a picker, a head with title and chips, and a
 * foot with the accept button are laid out side by side and then wired into one FilteredGallery.
 */
using Moxaris.Customization.Framework;
using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.UI.Widgets;

namespace Moxaris.Customization.Designer;

/// <summary>What lies over an editor while a design begins and ends.</summary>
internal static class VisitTemplates
{
    /// <summary>The last row of a gallery ends above the button that takes what is picked.</summary>
    public const int AcceptSpace = 128;

    /// <summary>
    /// Used twice: the head hangs 32 from the top with this height, and the list begins where it
    /// ends, at 32 + 112 = 144.
    /// </summary>
    private const float HeadHeight = 112;

    public static Template TemplateCell { get; } = new("TemplateCell", root =>
    {
        new Area(root, StyleSheet.Light).ItemCell<UgcTemplateItemPickerCellView>((content, cell) =>
        {
            content.Ground();
            // The picture takes no presses itself, so they are left to the cell.
            cell.thumbnail = content.Free("Thumbnail").Node.Add<Image>(set => (set.Fit, set.IsHitTarget) = (PictureFit.Whole, false));
            cell.thumbnail.Rect.Fill(8, 8, 8, 8);
            cell._editableView = content.Badge("Pieces", "casino", content.Colors.Floating, content.Colors.AccentText, new(1, 0)).Node;
        });
        // Has to match cellSize in UgcTemplatesItemPickerDataSource, from which the grid is laid
        // out.
        root.Rect!.SizeDelta = new(122, 135);
    });

    public static Template TemplateGallery { get; } = Gallery("What do you want to design?", "Design it");

    public static Template Saving { get; } = EditorOverlays.Over("Saving", area => area.SavingPanel("Panel"));

    public static Template DiscardQuestion { get; } = EditorOverlays.Over("DiscardQuestion",
        area => area.Question("Question", "Leave without saving?", "What you changed since you came here goes.", "Discard", "Keep designing", ButtonTone.Bad));

    public static Template ClosetQuestion { get; } = EditorOverlays.Over("ClosetQuestion",
        area => area.Question("Question", "Save to your closet?",
            "You can wear it, and go on designing it, at any time. " + SaveWearableTemplates.AlsoPublic, "Save", "Not yet"));

    private static Template Gallery(string title, string accept) => EditorOverlays.Over("Gallery", area =>
    {
        var items = area.ExpandableItemGallery("Gallery");
        // Head and foot become siblings of the picker, not children.
        var sheet = new Area(items.Node.Parent!, area.Colors);
        var head = sheet.Column("Head", StyleSheet.Gap, new(StyleSheet.Margin, StyleSheet.Margin, 0, 0));
        head.Rect.HangFromTop(32, HeadHeight);
        var row = head.Row("Title", StyleSheet.Gap).Sized(-1, StyleSheet.Touch);
        new Area(row.Label("Text", title, StyleSheet.Title).Node, row.Colors).Stretched();
        var close = row.IconButton("Close", "close");
        var chips = head.ChipRow("Filters", [], hasCounts: true);
        // There are no chips yet; FilterBar.SetOptions makes them and initializes the row itself.
        chips.InitializeOnLaunch = false;
        items.Node.Rect!.Fill(0, 32 + HeadHeight);

        var foot = sheet.Column("Foot", 0, new(StyleSheet.Margin, StyleSheet.Margin, 0, 0));
        foot.Rect.StandOnBottom(StyleSheet.BottomInset + StyleSheet.Gap, 56);
        // FilteredGallery shows, hides and moves the button's parent, so the button has to stay
        // directly within the foot.
        var take = foot.MainButton("Accept", accept);
        // Hidden until FilteredGallery.Show turns it on.
        foot.Node.IsActive = false;
        area.Node.Add<FilteredGallery>(set =>
        {
            (set._filterBar, set._galleryItemPicker) = (chips.Node.Add<FilterBar>(bar => bar._chips = chips), items);
            (set._closeButton, set._acceptButton) = (close, take);
        });
    });
}
