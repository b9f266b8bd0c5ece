/*
 * Builds the cells, overlays and side controls of the steps in code, as templates. A step gets its
 * cell through CellOf, which takes the cell view from the template's root. The builders also hand
 * each view the images and buttons it works with, so a part has to exist before the view that
 * refers to it is filled in. ShowDraftMenu is the one piece with behaviour: it places a menu
 * beside a draft's cell, and asks before it deletes.
 */
using System.Numerics;
using Moxaris.Customization.Framework;
using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.Engine.Text;
using Moxaris.UI.Gestures;
using Moxaris.UI.Widgets;

namespace Moxaris.Customization.PluroEditor;

/// <summary>The cells of the steps, and what they show beside the pickers.</summary>
internal static class StepTemplates
{
    /// <summary>
    /// The two colour cells differ in the view they carry, and those views name the field for the
    /// edit badge differently; hence the assignment is passed in as a lambda.
    /// </summary>
    public static Template ColorCell { get; } = Swatch<GenericItemPickerCellView>("ColorCell",
        (cell, swatch, editable) => (cell.thumbnail, cell._editableView) = (swatch, editable));

    /// <summary>For colours that can be held.</summary>
    public static Template OwnColorCell { get; } = Swatch<LongPressCellView>("OwnColorCell",
        (cell, swatch, editable) => (cell.thumbnail, cell.editableView) = (swatch, editable));

    public static Template FigureCell { get; } = new("FigureCell",
        root => new Area(root, StyleSheet.Light).ItemCell<BodyTypeItemPickerCellView>((content, cell) =>
        {
            content.Ground();
            // Fitted whole, so that no part of a figure is cut off, while the drafts below use
            // Cover to fill their cell. It ignores hits, which leaves presses to the cell.
            cell.thumbnail = content.Free("Figure").Node.Add<Image>(set => (set.Fit, set.IsHitTarget) = (PictureFit.Whole, false));
            cell.thumbnail.Rect.Fill(4, 4, 4, 4);
        }));

    public static Template DraftCell { get; } = new("DraftCell", root =>
    {
        new Area(root, StyleSheet.Light).ItemCell<DraftItemPickerCellView>((content, cell) =>
        {
            content.Ground();
            cell.thumbnail = content.Free("Picture").Node
                .Add<Image>(set => (set.Fit, set.CornerRadius, set.IsHitTarget) = (PictureFit.Cover, StyleSheet.SmallCorner, false));
            cell.thumbnail.Rect.Fill();
            cell._defaultThumbnail = content.Icon("NoPicture", "photo_camera", content.Colors.SecondText).Node;
            // On any picture the dots can be seen.
            var ground = content.Box("MoreGround", content.Colors.Floating.WithAlpha(0.8f), 14);
            ground.Rect.Pin(Vector2.One, new(-8));
            (ground.Rect.SizeDelta, ground.IsHitTarget) = (new(28), false);
            // Takes its size from StyleSheet.Touch and not from the 28 of the ground, which
            // ignores hits. What can be pressed is thus set apart from what is seen.
            var more = content.IconButton("More", "more_horiz");
            more.Node.Rect!.Pin(Vector2.One);
            more.Node.Rect.SizeDelta = new(StyleSheet.Touch);
            cell._moreOptions = more;
        });
        // Read from the same layout that gives the picker its cell size, 128 by 181.9, so the two
        // can't drift apart.
        root.Rect!.SizeDelta = StepLayouts.Drafts.gridLayoutConfig.cellSize;
    });

    public static Template DiscardColorQuestion { get; } = EditorOverlays.Over("DiscardColor",
        area => area.Question("Question", "Discard this color?", "What you mixed isn't saved yet.", "Discard", "Keep mixing", ButtonTone.Bad));

    /// <summary>In the corner above the drawer.</summary>
    public static Template FigureFilter { get; } = new("FigureFilter", root =>
    {
        // The stage behind it is a raised surface.
        var corner = new Area(root, StyleSheet.Light.On(StyleSheet.Light.Raised));
        corner.Rect.SizeDelta = Vector2.Zero;
        var radio = corner.RadioColumn("Bodies", ("Female", "female"), ("Androgynous", "accessibility_new"), ("Male", "male"));
        (radio.Node.Get<Panel>()!.Shadow, radio._selector.Node.Get<Panel>()!.Color) = (corner.Colors.Shadow, corner.Colors.Tint);
        radio.Node.Rect!.Pin(Vector2.UnitX);
        // The corner has no size of its own, so the column is measured by its contents and hangs
        // from the point where it is pinned.
        radio.Node.Add<SizeFitter>(set => (set.FitsWidth, set.FitsHeight) = (true, true));
        radio.Node.Add<NeedsRoom>();
    });

    /// <summary>From less to more, with a mark at the middle.</summary>
    public static Template BodySlider { get; } = new("BodySlider", root =>
    {
        var area = new Area(root, StyleSheet.Light);
        area.Rect.StandOnBottom(14.4f, StyleSheet.Touch);
        var middle = area.Box("Middle", area.Colors.Disabled, 2);
        middle.Rect.SizeDelta = new(4, 18);
        var slider = area.Slider("Slider");
        slider.Node.Rect!.Fill(StyleSheet.Margin * 2, 0, StyleSheet.Margin * 2);
        slider.Node.Add<PointerEventDetector>();
        // Starts inactive, so the slider isn't seen until something activates it.
        root.IsActive = false;
    });

    /// <summary>Covers the screen above what the editor leaves for the small window.</summary>
    public static Template CustomizeColor { get; } = new("CustomizeColor", root =>
    {
        const float Swatch = 48;
        var page = new Area(root, StyleSheet.Light);
        page.Rect.Fill();
        page.Box("Background", page.Colors.Background).Rect.Fill();
        var content = page.Column("Content", StyleSheet.GroupGap, new(StyleSheet.Margin, StyleSheet.Margin, StyleSheet.TopInset, 0));
        content.Rect.Fill();
        // Between the buttons of the editor.
        var title = content.Label("Title", "", StyleSheet.Title, align: HorizontalAlign.Center);
        new Area(title.Node, content.Colors).Sized(-1, StyleSheet.Touch);
        var regions = content.Row("Regions", StyleSheet.Margin, alignment: ChildAlignment.MiddleCenter).Sized(-1, Swatch);
        var picker = content.SpectrumPicker("Colour", Color.White);
        // Copied for each part of the colour.
        var shelf = page.Free("Shelf");
        shelf.Node.IsActive = false;
        var part = shelf.Free("Region", Swatch, Swatch);
        // Clear, yet needed: outline and swatch ignore hits, so a press lands on this image, which
        // shares its node with the Button.
        part.Node.Add<Image>(set => set.Color = Color.Clear);
        var outline = part.Box("Outline", Color.Clear, (Swatch + 8) / 2);
        // The inset of 3 on each side leaves 48 - 6 = 42, and the corner of 48 / 2 - 3 = 21 is
        // half of that, which makes the swatch round.
        var swatch = part.Box("Swatch", Color.White, Swatch / 2 - 3);
        outline.Rect.Fill();
        swatch.Rect.Fill(3, 3, 3, 3);
        (outline.IsHitTarget, swatch.IsHitTarget) = (false, false);
        var button = part.Node.Add<Button>();
        var region = part.Node.Add<ColorRegionButton>(set =>
        {
            (set.button, set.swatch, set.outline) = (button, swatch, outline);
            (set.selectedOutlineColor, set.unselectedOutlineColor) = (page.Colors.Accent, page.Colors.Line);
        });
        var row = regions.Node.Add<ColorRegionsView>(set => set.colorRegionButtonTemplate = region);
        // Added last, as it takes the title, the row and the picker made above.
        root.Add<CustomizeColorView>(set => (set.title, set.colorRegionsView, set.hsvColorSpectrumPicker) = (title, row, picker));
        root.IsActive = false;
    });

    private static Template DraftMenu { get; } = EditorOverlays.Over("DraftMenu",
        screen => screen.Menu("Menu", new MenuItemData("Delete", Icon.ToSprite("delete"))));

    private static Template DeleteDraftPopup { get; } = EditorOverlays.Over("DeleteDraftPopup", screen =>
        screen.UpdateOrDiscard("Question", "Delete this draft?", "It can't be brought back.", "Delete", "Keep", cancel: null, ButtonTone.Bad));

    /// <summary>
    /// Works for templates whose root carries a cell view, as those built with ItemCell here do.
    /// For others, such as BodySlider, there is no cell to return.
    /// </summary>
    public static ItemPickerCellView CellOf(Template template) => template.Root.Get<ItemPickerCellView>()!;

    /// <summary>Offers beside a cell what can be done with its draft.</summary>
    public static void ShowDraftMenu(this CustomizerViewBase view, Node cell, Action delete)
    {
        var menu = view.Overlay<PopupMenu>("draftMenu", DraftMenu);
        var (place, size) = (menu.Node.Parent!.Rect!, menu.Node.Rect!.Size);
        // The cell's position in the coordinates of the menu's parent, moved by half the menu's
        // height and half a touch size. With a height of 100 and a touch size of 48, that is 50 +
        // 24 = 74.
        var beside = menu.Node.Parent!.ToLocalPoint(cell.Position).Xy() + new Vector2(0, size.Y / 2 + StyleSheet.Touch / 2);
        // How far the menu's centre may stray sideways from the middle of its parent. For a parent
        // 400 wide, a menu of 200 and a margin of 16 it is 100 - 16 = 84, so a cell 150 to the
        // right puts the menu at 84. Never below zero, since Math.Clamp throws when its lower
        // bound exceeds the upper; a menu that is too wide is centred.
        var room = Math.Max(0, (place.Rect.Width - size.X) / 2 - StyleSheet.Margin);
        menu.Node.LocalPosition = new(Math.Clamp(beside.X, place.Rect.Center.X - room, place.Rect.Center.X + room), beside.Y, 0);
        // The choice is ignored because DraftMenu has a single entry. With a second one, this
        // would have to tell them apart, or both would lead to the question about deleting.
        menu.Offer(_ =>
        {
            var question = view.Overlay<UpdateOrDiscardPopup>("deleteDraftPopup", DeleteDraftPopup);
            // Handlers from an earlier showing have to go first. If the popup still had one,
            // confirming would run the delete of that other draft as well.
            question.onUpdateClicked.RemoveAll();
            question.onUpdateClicked.Add(delete);
            question.Show();
        });
    }

    /// <summary>A round cell.</summary>
    private static Template Swatch<T>(string name, Action<T, Image, Node> fill) where T : ItemPickerCellView, new() => new(name, root =>
    {
        // Matches the 56 by 56 cells of StepLayouts.Colors and SecondColors, so change them
        // together. Half of it, 28, as the corner makes the cell round.
        const float Size = 56;
        new Area(root, StyleSheet.Light).ItemCell<T>((content, cell) =>
        {
            var swatch = content.Free("Swatch").Node.Add<Image>(set => set.IsHitTarget = false);
            swatch.Rect.Fill(5, 5, 5, 5);
            fill(cell, swatch, content.Badge("Editable", "edit", content.Colors.Accent, content.Colors.OnAccent, new(1, 0)).Node);
        }, corner: Size / 2);
        root.Rect!.SizeDelta = new(Size);
    });
}
