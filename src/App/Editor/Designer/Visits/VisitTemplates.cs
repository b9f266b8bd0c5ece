using System.Numerics;
using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.UI.Widgets;

namespace Moxaris.Customization.Designer;

/// <summary>What lies over an editor while a design begins and ends.</summary>
internal static class VisitTemplates
{
    /// <summary>The last row of a gallery ends above the button that takes what is picked.</summary>
    public const int AcceptSpace = 128;

    private const float HeadHeight = 112;

    public static Template TemplateCell { get; } = new("TemplateCell", root =>
    {
        new Area(root, StyleSheet.Light).ItemCell<UgcTemplateItemPickerCellView>((content, cell) =>
        {
            content.Node.Add<Panel>(set => (set.Color, set.CornerRadius, set.IsHitTarget) = (content.Colors.Raised, StyleSheet.SmallCorner, false));
            cell.thumbnail = content.Free("Thumbnail").Node.Add<Image>(set => (set.Fit, set.IsHitTarget) = (PictureFit.Whole, false));
            cell.thumbnail.Rect.Fill(8, 8, 8, 8);
            cell._editableView = content.Badge("Pieces", "casino", content.Colors.Floating, content.Colors.AccentText, new(1, 0)).Node;
            cell._editableView.IsActive = false;
        });
        root.Rect!.SizeDelta = new(122, 135);
    });

    public static Template TemplateGallery { get; } = Gallery("What do you want to design?", "Design it");

    public static Template Saving { get; } = Overlay("Saving", area => area.SavingPanel("Panel"));

    public static Template DiscardQuestion { get; } = Overlay("DiscardQuestion",
        area => area.Question("Question", "Discard this design?", "What you made since you came here goes.", "Discard", "Keep designing", ButtonTone.Bad));

    public static Template ClosetQuestion { get; } = Overlay("ClosetQuestion",
        area => area.Question("Question", "Save to your closet?", "You can wear it, and go on designing it, at any time.", "Save", "Not yet"));

    private static Template Gallery(string title, string accept) => Overlay("Gallery", area =>
    {
        var items = area.ExpandableItemGallery("Gallery");
        var sheet = new Area(items.Node.Parent!, area.Colors);
        var head = sheet.Column("Head", StyleSheet.Gap, new(StyleSheet.Margin, StyleSheet.Margin, 0, 0));
        (head.Rect.AnchorMin, head.Rect.AnchorMax, head.Rect.Pivot) = (Vector2.UnitY, Vector2.One, new(0.5f, 1));
        (head.Rect.SizeDelta, head.Rect.AnchoredPosition) = (new(0, HeadHeight), new(0, -32));
        var row = head.Row("Title", StyleSheet.Gap).Sized(-1, StyleSheet.Touch);
        new Area(row.Label("Text", title, StyleSheet.Title).Node, row.Colors).Stretched();
        var close = row.IconButton("Close", "close");
        var chips = head.ChipRow("Filters", [], hasCounts: true);
        chips.InitializeOnLaunch = false;
        var top = items.Node.Rect!;
        top.Fill(0, 32 + HeadHeight);

        // Beside the small window in which the avatar stands.
        var foot = sheet.Column("Foot", 0, new(StyleSheet.Margin, 148, 0, 0));
        (foot.Rect.AnchorMin, foot.Rect.AnchorMax, foot.Rect.Pivot) = (Vector2.Zero, Vector2.UnitX, new(0.5f, 0));
        (foot.Rect.SizeDelta, foot.Rect.AnchoredPosition) = (new(0, 56), new(0, StyleSheet.BottomInset + StyleSheet.Gap));
        var take = foot.MainButton("Accept", accept);
        foot.Node.IsActive = false;
        area.Node.Add<FilteredGallery>(set =>
        {
            (set._filterBar, set._galleryItemPicker) = (chips.Node.Add<FilterBar>(bar => bar._chips = chips), items);
            (set._closeButton, set._acceptButton) = (close, take);
        });
    });

    private static Template Overlay(string name, Action<Area> fill) => new(name, root =>
    {
        var area = new Area(root, StyleSheet.Light);
        area.Rect.Fill();
        fill(area);
    });
}
