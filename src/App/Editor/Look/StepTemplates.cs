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
    private const float MessageTime = 3;

    /// <summary>A round swatch.</summary>
    public static Template ColorCell { get; } = new("ColorCell", root =>
    {
        const float Size = 56;
        new Area(root, StyleSheet.Light).ItemCell<GenericItemPickerCellView>((content, cell) =>
        {
            cell.thumbnail = content.Free("Swatch").Node.Add<Image>(set => set.IsHitTarget = false);
            cell.thumbnail.Rect.Fill(5, 5, 5, 5);
            cell._editableView = content.Badge("Editable", "edit", content.Colors.Accent, content.Colors.OnAccent, new(1, 0)).Node;
        }, corner: Size / 2);
        root.Rect!.SizeDelta = new(Size);
    });

    /// <summary>The same for colours that can be held.</summary>
    public static Template OwnColorCell { get; } = new("OwnColorCell", root =>
    {
        const float Size = 56;
        new Area(root, StyleSheet.Light).ItemCell<LongPressCellView>((content, cell) =>
        {
            cell.thumbnail = content.Free("Swatch").Node.Add<Image>(set => set.IsHitTarget = false);
            cell.thumbnail.Rect.Fill(5, 5, 5, 5);
            cell.editableView = content.Badge("Editable", "edit", content.Colors.Accent, content.Colors.OnAccent, new(1, 0)).Node;
        }, corner: Size / 2);
        root.Rect!.SizeDelta = new(Size);
    });

    public static Template FigureCell { get; } = new("FigureCell", root => new Area(root, StyleSheet.Light).ItemCell<BodyTypeItemPickerCellView>((content, cell) =>
    {
        content.Ground();
        cell.thumbnail = content.Free("Figure").Node.Add<Image>(set => (set.Fit, set.IsHitTarget) = (PictureFit.Whole, false));
        cell.thumbnail.Rect.Fill(4, 4, 4, 4);
    }));

    public static Template DraftCell { get; } = new("DraftCell", root =>
    {
        new Area(root, StyleSheet.Light).ItemCell<DraftItemPickerCellView>((content, cell) =>
        {
            content.Ground();
            cell.thumbnail = content.Free("Picture").Node.Add<Image>(set => (set.Fit, set.CornerRadius, set.IsHitTarget) = (PictureFit.Cover, StyleSheet.SmallCorner, false));
            cell.thumbnail.Rect.Fill();
            cell._defaultThumbnail = content.Icon("NoPicture", "photo_camera", content.Colors.SecondText).Node;
            var more = content.IconButton("More", "more_horiz");
            (more.Node.Rect!.AnchorMin, more.Node.Rect.AnchorMax, more.Node.Rect.Pivot) = (Vector2.One, Vector2.One, Vector2.One);
            (more.Node.Rect.SizeDelta, more.Node.Rect.AnchoredPosition) = (new(StyleSheet.Touch), Vector2.Zero);
            cell._moreOptions = more;
        });
        root.Rect!.SizeDelta = StepLayouts.Drafts.gridLayoutConfig.cellSize;
    });

    /// <summary>In the corner above the drawer.</summary>
    public static Template FigureFilter { get; } = new("FigureFilter", root =>
    {
        // The stage behind it is a raised surface.
        var corner = new Area(root, StyleSheet.Light.On(StyleSheet.Light.Raised));
        corner.Rect.SizeDelta = Vector2.Zero;
        var radio = corner.RadioColumn("Bodies", ("Female", "female"), ("Androgynous", "accessibility_new"), ("Male", "male"));
        (radio.Node.Get<Panel>()!.Shadow, radio._selector.Node.Get<Panel>()!.Color) = (corner.Colors.Shadow, corner.Colors.Tint);
        var rect = radio.Node.Rect!;
        (rect.AnchorMin, rect.AnchorMax, rect.Pivot) = (new(1, 0), new(1, 0), new(1, 0));
        radio.Node.Add<SizeFitter>(set => (set.FitsWidth, set.FitsHeight) = (true, true));
    });

    /// <summary>From less to more, with a mark at the middle.</summary>
    public static Template BodySlider { get; } = new("BodySlider", root =>
    {
        var area = new Area(root, StyleSheet.Light);
        (area.Rect.AnchorMin, area.Rect.AnchorMax, area.Rect.Pivot) = (Vector2.Zero, Vector2.UnitX, new(0.5f, 0));
        (area.Rect.SizeDelta, area.Rect.AnchoredPosition) = (new(0, StyleSheet.Touch), new(0, 14.4f));
        var middle = area.Box("Middle", area.Colors.Disabled, 2);
        middle.Rect.SizeDelta = new(4, 18);
        var slider = area.Slider("Slider");
        slider.Node.Rect!.Fill(StyleSheet.Margin * 2, 0, StyleSheet.Margin * 2);
        slider.Node.Add<PointerEventDetector>();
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
        part.Node.Add<Image>(set => set.Color = Color.Clear);
        var outline = part.Box("Outline", Color.Clear, (Swatch + 8) / 2);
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
        root.Add<CustomizeColorView>(set => (set.title, set.colorRegionsView, set.hsvColorSpectrumPicker) = (title, row, picker));
        root.IsActive = false;
    });

    private static Template Messages { get; } = new("EditorMessages", root =>
    {
        var area = new Area(root, StyleSheet.Light);
        area.Rect.Fill();
        var place = area.Column("Place", 0, new(StyleSheet.Margin, StyleSheet.Margin, StyleSheet.TopInset, 0));
        place.Rect.Fill();
        place.Toast("Message");
    });

    private static Template DraftMenu { get; } = new("DraftMenu", root =>
    {
        var area = new Area(root, StyleSheet.Light);
        area.Rect.Fill();
        area.Menu("Menu", new MenuItemData("Delete", Icon.ToSprite("delete")));
    });

    private static Template DeleteDraftPopup { get; } = new("DeleteDraftPopup", root =>
    {
        var area = new Area(root, StyleSheet.Light);
        area.Rect.Fill();
        area.UpdateOrDiscard("Question", "Delete this draft?", "It can't be brought back.", "Delete", "Keep", cancel: null);
    });

    public static ItemPickerCellView CellOf(Template template) => template.Root.Get<ItemPickerCellView>()!;

    /// <summary>Tells the user something that doesn't stop them.</summary>
    public static void Tell(this Customizer editor, string problem) =>
        editor.View.Overlay<ToastMessage>("messages", Messages).ShowMessageError(0, MessageTime, problem);

    /// <summary>Asks something, and ends with the answer. Without one, since the editor closes, nobody agreed.</summary>
    /// <param name="answers">The one that agrees comes first.</param>
    public static async Task<bool> AskAsync<T>(this CustomizerViewBase view, string id, Template template, Func<T, (Listeners Yes, Listeners No)> answers) where T : PopupWidget
    {
        var (popup, answer) = (view.Overlay<T>(id, template), new Completion<bool>());
        var (yes, no) = answers(popup);
        yes.Add(Agree);
        no.Add(Refuse);
        using var gone = popup.Lifetime.Register(Refuse);
        popup.Show();
        try
        {
            return await answer;
        }
        finally
        {
            yes.Remove(Agree);
            no.Remove(Refuse);
        }

        void Agree() => answer.TrySetResult(true);

        void Refuse() => answer.TrySetResult(false);
    }

    /// <summary>Offers beside a cell what can be done with its draft.</summary>
    public static void ShowDraftMenu(this CustomizerViewBase view, Node cell, Action delete)
    {
        var menu = view.Overlay<PopupMenu>("draftMenu", DraftMenu);
        var (place, size) = (menu.Node.Parent!.Rect!, menu.Node.Rect!.Size);
        var beside = menu.Node.Parent!.ToLocalPoint(cell.Position).Xy() + new Vector2(0, size.Y / 2 + StyleSheet.Touch / 2);
        var room = Math.Max(0, (place.Rect.Width - size.X) / 2 - StyleSheet.Margin);
        menu.Node.LocalPosition = new(Math.Clamp(beside.X, place.Rect.Center.X - room, place.Rect.Center.X + room), beside.Y, 0);
        menu.MenuItemPressed += Ask;
        menu.MenuDismissed += Forget;
        menu.Show();

        void Ask(int index)
        {
            Forget();
            var question = view.Overlay<UpdateOrDiscardPopup>("deleteDraftPopup", DeleteDraftPopup);
            question.onUpdateClicked.RemoveAll();
            question.onUpdateClicked.Add(delete);
            question.Show();
        }

        void Forget()
        {
            menu.MenuItemPressed -= Ask;
            menu.MenuDismissed -= Forget;
        }
    }

    /// <summary>A view over the editor, which is made at the first call.</summary>
    public static T Overlay<T>(this CustomizerViewBase view, string id, Template template) where T : Component =>
        view.GetOrCreateViewInLayer<RectTransform>(id, CustomizerViewLayer.PopupsAndOverlays, template)!.Node.GetBelow<T>(includeInactive: true)!;

    private static void Ground(this Area content) =>
        content.Node.Add<Panel>(set => (set.Color, set.CornerRadius, set.IsHitTarget) = (content.Colors.Raised, StyleSheet.SmallCorner, false));
}
