/*
 * Builds the node trees of the editor's panels and cells in code and adds the view components that
 * run them. Each public method lays out rows and columns in the area it is given, then adds the
 * view and fills its authored fields with the parts just made. Parts that must cover the screen,
 * such as questions, notices and the colour code, go into the separate screen area. The private
 * methods build pieces for the panels. In rows and columns the order of creation is the order on
 * the screen, so moving a line can move a control.
 */
using System.Numerics;
using Moxaris.Customization.Framework;
using Moxaris.CustomWearables.Model;
using Moxaris.Engine.Input;
using Moxaris.Engine.Text;
using Moxaris.UI.Gestures;
using Moxaris.UI.ViewableCollections;
using Moxaris.UI.Widgets;

namespace Moxaris.CustomWearables.View;

/// <summary>
/// Adds what the levels of the editor show: each to an area that is as high as its panel. Dialogs and notices lie on the whole screen.
/// </summary>
public static class LevelTemplates
{
    /// <summary>What a slider says stands at its right.</summary>
    private const int ValueWidth = 64;

    /// <summary>
    /// Width and height of a region's cell. The corner radii in RegionCell are derived from it, so
    /// they follow when it changes.
    /// </summary>
    private const float Swatch = StyleSheet.Touch;

    /// <summary>Surface, pattern and colour, with the steps back and the kept styles beside their tabs.</summary>
    /// <param name="pattern">Adjusts a pattern, in a panel of its own.</param>
    public static RegionEditorView StylePanel(this Area panel, string name, Area screen, PatternEditorView pattern, StylesLibraryView library)
    {
        // The pattern and library views are made beforehand with PatternPanel and StylesPanel.
        // This panel only links to them, as they have areas of their own.
        var style = panel.Column(name).Stretched();
        var bar = style.Row("Bar", 0).Sized(-1, StyleSheet.Touch);
        // The tabs stretch over what the three buttons at their right leave free.
        var tabs = bar.Column("Pages", 0).Stretched().Tabs<StyleTabButton, StyleEditorView.Tab>("Tabs",
            (StyleEditorView.Tab.BaseColor, "Color"), (StyleEditorView.Tab.Patterns, "Pattern"), (StyleEditorView.Tab.Materials, "Surface"));
        var (undo, redo, kept) = (bar.UndoRedoButton("Undo", "undo"), bar.UndoRedoButton("Redo", "redo"), bar.IconButton("Styles", "bookmark"));
        var color = style.StyleColorPicker("Colour", screen);
        var materials = style.CategorizedItems<UgcwCategorizedIds, string>("Surfaces", panel.MaterialCell("Surface"));
        var patterns = style.Patterns("Patterns", screen);
        var view = style.Node.Add<StyleEditorView>(set =>
        {
            (set.colorPicker, set.tabButtons, set.materialsView, set.patternsView) = (color, tabs, materials, patterns);
            (set.patternEditorView, set.undoButton, set.redoButton) = (pattern, undo, redo);
        });
        // Both questions go onto the screen and not into the panel, which would be too low for
        // them and would lay them out as further rows.
        var (choice, first) = (screen.Alternatives("StylesQuestion", "Your styles", "", "Keep this one", "Choose one"),
            screen.Question("FirstStyleQuestion", "Keep this style?", "You can use it for your next design.", "Keep it", "Not now"));
        // The spinner is taken out of the column's layout, so it doesn't push the pages down when
        // it appears, and it starts hidden. The element may exist already, hence GetOrAdd.
        var (toast, loading) = (screen.AboveTheBar("StyleMessage").Toast("Message"), style.LoadingSpinner("Loading", StyleSheet.IconSize));
        (loading.Node.GetOrAdd<LayoutElement>().IsIgnored, loading.Node.IsActive) = (true, false);
        // Sits on the same node as the StyleEditorView, which has to be made first because it is
        // one of the fields here.
        return style.Node.Add<RegionEditorView>(set =>
        {
            (set.styleEditorView, set.stylesLibraryView, set.stylesLibraryButton) = (view, library, kept);
            (set.stylesLibraryActionPopup, set.firstStyleActionPopup, set.toastMessage, set.loadingIcon) = (choice, first, toast, loading.Node);
        });
    }

    /// <summary>The kept styles.</summary>
    public static StylesLibraryView StylesPanel(this Area panel, string name, Area screen)
    {
        var styles = panel.Column(name).Stretched();
        // No third word is given, so the middle button is null and is dropped.
        var (discard, _, confirm) = styles.Decisions("Your styles", "Discard", "Use it");
        // The callback completes the cell with a delete mark, which the entry's view keeps as
        // deleteIcon.
        var list = styles.CategorizedItems<UgcwCategorizedStyleEntries, Style>("Styles",
            panel.ThumbnailCell<StyleEntryView, Style>("Style", (cell, view) => view.deleteIcon = cell.Mark("Delete", "delete").Node));
        var nothing = styles.Column("NothingYet", 0, alignment: ChildAlignment.MiddleCenter);
        // Outside the column's layout, the words can lie over the list instead of taking a row
        // below it. The Fill that follows starts one touch height from the top, which leaves the
        // row of decisions free.
        nothing.Node.Add<LayoutElement>(set => set.IsIgnored = true);
        nothing.Rect.Fill(StyleSheet.Margin, StyleSheet.Touch, StyleSheet.Margin, StyleSheet.BottomInset);
        nothing.Label("Words", "Keep the style of a region, and it is here for your next design.",
            StyleSheet.Body, panel.Colors.SecondText, HorizontalAlign.Center);
        nothing.Node.IsActive = false;
        var question = screen.Question("DeleteStyle", "Delete this style?", "Clothes that have it keep it.", "Delete", "Keep it", ButtonTone.Bad);
        // Lets the view fade the confirm button as a whole. The button may have a group already,
        // and a second one isn't wanted.
        var faded = confirm.Node.GetOrAdd<CanvasGroup>();
        return styles.Node.Add<StylesLibraryView>(set =>
        {
            (set.discardButton, set.confirmButton, set.confirmButtonCanvasGroup) = (discard, confirm, faded);
            (set.stylesView, set.nothingYet, set.deleteConfirmationPopup, set.busy) = (list, nothing.Node, question, screen.BusySpinner());
        });
    }

    /// <summary>A page for each value of a pattern.</summary>
    public static PatternEditorView PatternPanel(this Area panel, string name)
    {
        var pattern = panel.Column(name, StyleSheet.Gap).Stretched();
        // The third word is given here, so reset is never null, and the view can take it with
        // "reset!" below.
        var (discard, reset, confirm) = pattern.Decisions("Pattern", "Discard", "Done", "Reset");
        var tabs = pattern.Tabs<PatternTabButton, PatternEditorView.Tab>("Tabs", (PatternEditorView.Tab.Scale, "Size"),
            (PatternEditorView.Tab.Rotation, "Turn"), (PatternEditorView.Tab.Hue, "Hue"),
            (PatternEditorView.Tab.Saturation, "Color"), (PatternEditorView.Tab.Gain, "Light"));
        // The five sliders lie on top of each other in this one room, each filling it up to its
        // value. The view gets them together with the tabs, one tab for each slider.
        var room = pattern.Free("Slider").Sized(-1, StyleSheet.Touch);
        var size = room.PatternSizeSlider("Size").BesideItsValue();
        var (turn, hue, saturation, gain) = (room.PatternSlider("Turn").BesideItsValue(), room.PatternSlider("Hue").BesideItsValue(),
            room.PatternSlider("Colour").BesideItsValue(), room.PatternSlider("Light").BesideItsValue());
        return pattern.Node.Add<PatternEditorView>(set =>
        {
            set.tabButtons = tabs;
            set.scaleSlider = size;
            set.rotationSlider = turn;
            set.hueSlider = hue;
            set.saturationSlider = saturation;
            set.gainSlider = gain;
            (set.discardButton, set.resetChangesButton, set.confirmButton) = (discard, reset!, confirm);
        });
    }

    /// <summary>A pattern that the user brought, with its picture.</summary>
    public static CustomPatternEditorView OwnPatternPanel(this Area panel, string name, Area screen)
    {
        // Small enough for three sliders below it.
        const float PictureSize = 80;
        var pattern = panel.Column(name, StyleSheet.Gap).Stretched();
        var (cancel, _, save) = pattern.Decisions("Your pattern", "Cancel", "Save");
        // A row as high as the picture and as wide as the panel, so that the picture stands in the
        // middle at its own size.
        var frame = pattern.Row("Frame", 0, alignment: ChildAlignment.MiddleCenter).Sized(-1, PictureSize);
        var picture = frame.Free("Picture", PictureSize, PictureSize).Node
            .Add<RawImage>(set => (set.Fit, set.CornerRadius, set.IsHitTarget) = (PictureFit.Cover, StyleSheet.CardCorner, false));
        // Names and labels differ here. Tab.Size is labelled "Turn" and belongs to the turning
        // page, which becomes _editSizeViewport; Tab.Scale is labelled "Size" and belongs to the
        // slider page, _editScaleViewport. Go by the enum value when you change a page.
        var tabs = pattern.Tabs<CustomPatternTabButton, CustomPatternEditorView.Tab>("Tabs",
            (CustomPatternEditorView.Tab.Size, "Turn"), (CustomPatternEditorView.Tab.Scale, "Size"), (CustomPatternEditorView.Tab.Color, "Color"));
        var turning = pattern.Row("Turning", 0).Sized(-1, StyleSheet.Touch);
        // The page has no slider: turning is done by gesture on this node, and the label only says
        // how.
        turning.Node.Add<TwoFingerPage>();
        new Area(turning.Label("Hint", "Turn it with two fingers, or with the right mouse button.",
            StyleSheet.Small, panel.Colors.SecondText, HorizontalAlign.Center).Node, panel.Colors).Stretched();
        var sizing = pattern.Free("Sizing").Sized(-1, StyleSheet.Touch);
        var size = sizing.PatternSizeSlider("Size").BesideItsValue();
        var colors = pattern.Column("Colours", 0);
        // The rows come into the column in the order of these calls: tint, saturation, brightness.
        var (tint, saturation, brightness) = (Line("Tint", "palette"), Line("Saturation", "invert_colors"), Line("Brightness", "contrast"));
        var discard = screen.Question("DiscardPattern", "Discard these changes?", "", "Discard", "Keep editing", ButtonTone.Bad);
        return pattern.Node.Add<CustomPatternEditorView>(set =>
        {
            (set._editSizeViewport, set._editScaleViewport, set._editColorViewport) = (turning.Rect, sizing.Rect, colors.Rect);
            set._previewImage = picture;
            set._scaleSlider = size;
            set._tintSlider = tint;
            set._saturationSlider = saturation;
            set._brightnessSlider = brightness;
            (set._tabButtons, set._cancelButton, set._saveButton, set._discardWidget) = (tabs, cancel, save, discard);
        });

        PatternSliderView Line(string value, string symbol)
        {
            // The room for the value is the row's padding here. BesideItsValue wouldn't do,
            // because the row places its children itself and the slider only stretches over what
            // is left.
            var row = colors.Row(value + "Row", 12, new(0, ValueWidth, 0, 0)).Sized(-1, StyleSheet.Touch);
            row.Icon("Icon", symbol, panel.Colors.SecondText);
            var slider = row.PatternSlider(value);
            new Area(slider.Node, row.Colors).Stretched();
            return slider;
        }
    }

    /// <summary>
    /// Needs no callback, since a piece has no marks beyond the common thumbnail.
    /// </summary>
    public static SplitView PieceCell(this Area area, string name) => area.ThumbnailCell<SplitView, Split>(name);

    /// <summary>A round swatch, with a ring around the region that is being edited.</summary>
    public static RegionView RegionCell(this Area area, string name)
    {
        // The gap between the edge of the cell and the coloured disc. The disc is Swatch - 2 * 5
        // wide and its radius is Swatch / 2 - 5, exactly half of that, which makes it round.
        // Change the inset and both follow.
        const float Inset = 5;
        var cell = area.Free(name);
        cell.Node.IsActive = false;
        cell.Rect.SizeDelta = new(Swatch);
        // Invisible, but it covers the whole cell and takes the taps, also in the gap around the
        // disc. The ground, the pattern and the outline are no hit targets.
        cell.Node.Add<Image>(set => set.Color = Color.Clear);
        var look = cell.Free("Look");
        look.Rect.Fill(Inset, Inset, Inset, Inset);
        var ground = look.Box("Ground", Color.White, Swatch / 2 - Inset);
        ground.Rect.Fill();
        ground.IsHitTarget = false;
        var icon = look.Free("Pattern").Node.Add<RawImage>(set => (set.Fit, set.CornerRadius, set.IsHitTarget) = (PictureFit.Cover, Swatch / 2 - Inset, false));
        icon.Rect.Fill();
        var outline = look.Box("Outline", Color.Clear, Swatch / 2);
        outline.IsHitTarget = false;
        var button = cell.Node.Add<MoxarisButton>();
        // The view gets both ring colours, so that it can mark the chosen region without knowing
        // the palette.
        return cell.Node.Add<RegionView>(set =>
        {
            (set.button, set.ground, set.icon, set.outline) = (button, ground, icon, outline);
            (set.selectedOutlineColor, set.unselectedOutlineColor) = (area.Colors.Accent, area.Colors.Line);
        });
    }

    private static HsvColorPicker StyleColorPicker(this Area area, string name, Area screen)
    {
        var picker = area.Column(name, 0);
        var sliders = picker.SliderPicker("Sliders");
        var row = picker.Row("CodeRow", 0, alignment: ChildAlignment.MiddleCenter);
        // Set within the callback of AnimatedButton, which must have run before the HsvColorPicker
        // below takes the value. Until then it is null.
        Panel shown = null!;
        var code = row.AnimatedButton("Code", 96, StyleSheet.Touch, button =>
        {
            button.Box("Ground", area.Colors.Raised, StyleSheet.Touch / 2).Rect.Fill();
            var words = button.Row("Words", StyleSheet.Gap, alignment: ChildAlignment.MiddleCenter);
            words.Rect.Fill();
            shown = words.Box("Shown", Color.White, 9);
            new Area(shown.Node, button.Colors).Sized(18, 18);
            words.Label("Label", "Code", StyleSheet.Small);
        });
        // Opened from the code button, but built on the screen so that its shade covers
        // everything.
        var popup = screen.ColorCode("ColourCode");
        return picker.Node.Add<HsvColorPicker>(
            set => (set.sliders, set.hexButton, set.hexButtonDisplay, set.hexValuePopupView) = (sliders, code, shown, popup));
    }

    /// <summary>
    /// Builds the popup for typing a colour code: a shade over the whole screen, and on it a small
    /// panel with the colour, the field, a copy button and "Use it". It is built hidden.
    /// </summary>
    private static HexValuePopupView ColorCode(this Area screen, string name)
    {
        var whole = screen.Free(name);
        whole.Rect.Fill();
        // The screen area may lay out its children; the popup has to keep filling it regardless.
        whole.Node.Add<LayoutElement>(set => set.IsIgnored = true);
        var shade = whole.Box("Shade", StyleSheet.Shade);
        shade.Rect.Fill();
        // The shade is a button, so a tap beside the panel can be noticed. A pressed scale of 1
        // keeps it from shrinking under the finger.
        var leave = shade.Node.Add<Button>(set => set.PressedScale = 1).PressedBeside();
        var panel = whole.Column("Panel", 12, new(24));
        // Only the width is fixed at 300. The height of 0 is a start, which the SizeFitter below
        // replaces with that of the content.
        panel.Rect.SizeDelta = new(300, 0);
        panel.Node.Add<Panel>(set => (set.Color, set.CornerRadius, set.Shadow) = (screen.Colors.Floating, StyleSheet.CardCorner, screen.Colors.Shadow));
        panel.Node.Add<SizeFitter>(set => set.FitsHeight = true);
        var row = panel.Row("Row", 12);
        var color = row.Box("Colour", Color.White, StyleSheet.SmallCorner);
        new Area(color.Node, row.Colors).Sized(StyleSheet.Touch, StyleSheet.Touch);
        var code = row.Field("Code", "FF8000");
        // Leaves room for two characters more than the six of the example FF8000.
        code.CharacterLimit = 8;
        new Area(code.Node, row.Colors).Stretched();
        var copy = row.IconButton("Copy", "content_copy");
        var use = panel.MainButton("Use", "Use it");
        var toast = screen.AboveTheBar("CodeMessage").Toast("Message");
        whole.Node.IsActive = false;
        var popup = whole.Node.Add<HexValuePopupView>(set =>
        {
            set.copyHexColorButton = copy;
            set.closeButton = use;
            set.toastMessage = toast;
            set.inputHexLabel = code;
            set.hexColorDisplay = color;
        });
        // Comes last because it needs the finished popup. Leaving this way only hides the node, so
        // the same popup can be shown again.
        leave.Clicked.Bind(popup, view => view.Node.IsActive = false);
        return popup;
    }

    private static UgcwCategorizedPatterns Patterns(this Area area, string name, Area screen)
    {
        // One menu on the screen serves the cells, as the callback below gives each view this same
        // one.
        var menu = screen.Menu("PatternMenu", new("Edit", Icon.ToSprite("edit")),
            new("Duplicate", Icon.ToSprite("content_copy")), new("Delete", Icon.ToSprite("delete")));
        var cell = area.ThumbnailCell<CustomPatternView, string>("Pattern", (place, view) =>
        {
            view.icon.Fit = PictureFit.Cover;
            (view.editIcon, view._popupMenu) = (place.Mark("Edit", "tune").Node, menu);
        });
        // Cell and list refer to each other. The list needs the cell to be built, so the cell
        // learns of its list only now.
        var list = cell._list = area.CategorizedItems<UgcwCategorizedPatterns, string>(name, cell);
        // Over the first patterns, which go on below it.
        var line = new Area(list.Node, area.Colors);
        var buttons = line.Column("Own", StyleSheet.Gap, alignment: ChildAlignment.UpperLeft);
        // Keeps the buttons at their own width instead of stretching them over the column's 120.
        buttons.Node.Get<LinearLayout>()!.StretchesAcross = false;
        buttons.Node.Add<LayoutElement>(set => set.IsIgnored = true);
        // Starts at the top left corner of the list, one touch height down. The size below makes
        // it 120 wide and as high as a cell.
        buttons.Rect.Pin(Vector2.UnitY, new(0, -StyleSheet.Touch));
        buttons.Rect.SizeDelta = new(120, ListTemplates.CellHeight);
        var (none, another) = (buttons.CollapsibleButton("None", "None", "block", StyleSheet.Touch),
            buttons.CollapsibleButton("New", "New", "add", StyleSheet.Touch));
        buttons.Node.Add<StickyElement>();
        var nothing = line.Label("NothingYet", "Turn an image into your first pattern.", StyleSheet.Small, line.Colors.SecondText);
        // The anchors span the top edge, so the width is that of the list minus 140, moved 140 to
        // the right. In a list 400 wide the words go from 140 to 400, which leaves 20 beside the
        // buttons. They start hidden, for the view to show when there are no patterns.
        nothing.Node.Add<LayoutElement>(set => set.IsIgnored = true);
        (nothing.Rect.AnchorMin, nothing.Rect.AnchorMax, nothing.Rect.Pivot) = (Vector2.UnitY, Vector2.One, Vector2.UnitY);
        (nothing.Rect.SizeDelta, nothing.Rect.AnchoredPosition) = (new(-140, ListTemplates.CellHeight), new(140, -StyleSheet.Touch));
        (list._nothingYet, nothing.Node.IsActive) = (nothing.Node, false);
        // Takes the two buttons that aren't patterns: "None" and "New".
        var panel = buttons.Node.Add<PatternEditPanel>(set => (set._none, set._new) = (none, another));
        (list._editPanel, list._busy) = (panel, screen.BusySpinner());
        // The questions around the user's photos and the deletion lie on the screen; the list's
        // view holds them and decides when to ask.
        list._uploadPhotoWidget = screen.PatternPhotoQuestion("UploadPhoto");
        list._incorrectPhotoWidget = screen.UnusablePhotoNotice("IncorrectPhoto");
        list._grantPermission = screen.ForbiddenPhotosQuestion("GrantPermission");
        list._deleteCustomPattern = screen.Question("DeletePattern", "Delete this pattern?",
            "Clothes that have it keep it.", "Delete", "Keep it", ButtonTone.Bad);
        return list;
    }

    /// <summary>What to do with the changes, around the name of the panel.</summary>
    private static (MoxarisButton No, MoxarisButton? Other, MoxarisButton Yes) Decisions(this Area panel,
        string title, string no, string yes, string? other = null)
    {
        // The order of creation is the order in the row: refuse, title, the optional third word,
        // confirm. The title stretches over the rest. In a row 400 wide it gets 240 between two
        // buttons, but 160 with a third, and then its middle is at 160 and not at 200.
        var row = panel.Row("Decisions", 0).Sized(-1, StyleSheet.Touch);
        // Escape works like a tap on this button, so each panel with decisions can be left from
        // the keyboard.
        var refuse = Word(no, panel.Colors.SecondText).PressedBy(Key.Escape);
        new Area(row.Label("Title", title, StyleSheet.Strong, align: HorizontalAlign.Center).Node, row.Colors).Stretched();
        var change = other == null ? null : Word(other, panel.Colors.SecondText);
        return (refuse, change, Word(yes, panel.Colors.AccentText));

        MoxarisButton Word(string word, Color color)
        {
            var button = row.TextButton(word, word, color);
            // The same width for each word keeps the title centred when there are two buttons,
            // however long the words are.
            new Area(button.Node, row.Colors).Sized(80, StyleSheet.Touch);
            return button;
        }
    }

    /// <summary>
    /// Fills the parent but leaves ValueWidth free at the right: in a room 300 wide the slider gets
    /// 236. It is generic so that the caller gets its own slider type back, as the size slider and
    /// the plain ones are made by different methods. Only for a parent that doesn't lay out its
    /// children.
    /// </summary>
    private static T BesideItsValue<T>(this T slider) where T : PatternSliderView
    {
        slider.Node.Rect!.Fill(0, 0, ValueWidth, 0);
        return slider;
    }
}
