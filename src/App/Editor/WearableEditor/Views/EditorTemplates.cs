/*
 * Builds the whole node tree of the editor in code and fills the fields of UgcwEditorView with it.
 * WearableEditor makes the root and calls its local functions for the bar and the panel, which
 * also collect in one shared list the parts that are seen only in some states. That list is handed
 * to the view last, when it is complete. The root stays inactive meanwhile, because the view's
 * OnCreated already uses the buttons, the icon and the parts.
 */
using System.Numerics;
using Moxaris.UI.Widgets;
using static Moxaris.CustomWearables.Presenter.UgcwEditorState;

namespace Moxaris.CustomWearables.View;

/// <summary>The editor as it lies over the garment: a bar above, an eye beside, and a panel below.</summary>
public static class EditorTemplates
{
    /// <summary>
    /// The lower edge of the bar, measured from the top of the screen. The eye and the room for the
    /// garment both begin below it.
    /// </summary>
    private const float Top = StyleSheet.TopInset + StyleSheet.Touch;

    /// <summary>Fills the area. Its dialogs cover the whole of it.</summary>
    public static UgcwEditorView WearableEditor(this Area screen, string name)
    {
        var editor = screen.Free(name);
        // Its parts know each other before the first of them begins.
        editor.Node.IsActive = false;
        editor.Rect.Fill();
        var parts = new List<EditorPart>();
        var view = editor.Node.Add<UgcwEditorView>(set =>
        {
            // Each state needs its entry here, since the view's SetState takes the first panel
            // that names it and throws if there is none.
            set.panels =
            [
                Panel("PiecesPlace", 300, EditingSplit), Panel("StylesPlace", 400, EditingStyle, EditingBasicStyle),
                Panel("KeptStylesPlace", 320, StyleLibrary), Panel("PatternPlace", 240, EditingPattern),
                Panel("OwnPatternPlace", 360, CustomPattern), Panel("WholePlace", 0, VisualizingWearable),
            ];
            // The bar and the panel add to the parts while they are built, so both have to come
            // before the parts are copied into the view below.
            AddBar(set);
            // Not among the parts, so no state hides it. While the garment is looked at alone, the
            // bar and the panel are gone, and the eye is the way back.
            set.visualizingWearableButton = Eye(editor);
            var elementLists = AddPanel(set);
            set.ugcwQaTool = editor.QaTool("Testing", elementLists);
            set.discardStylePopup = editor.Question("DiscardStyles", "Discard these changes?", "", "Discard", "Keep editing", ButtonTone.Bad);
            set.parts = [.. parts];
        });
        editor.Node.IsActive = true;
        return view;

        // Makes the frame in which the garment is shown above a panel of this height. With 300 it
        // ends 300 and a gap above the bottom. With 0 there is no panel to cover the screen's
        // lower inset, so the inset is added instead.
        EditorPanel Panel(string placeName, float height, params Presenter.UgcwEditorState[] states)
        {
            var place = editor.Free(placeName).Rect;
            place.Fill(StyleSheet.Margin, Top + StyleSheet.Gap, StyleSheet.Margin, height + StyleSheet.Gap + (height > 0 ? 0 : StyleSheet.BottomInset));
            return new(place, height, states);
        }

        void AddBar(UgcwEditorView set)
        {
            // How far the touch area reaches past the icon on each side. Taking it off the margin
            // lines up the icon itself, and not its larger touch area, with the margin. The cast
            // comes before the division, so an odd difference is rounded down: 21 would give 10.
            const int Beyond = (int)(StyleSheet.Touch - StyleSheet.IconSize) / 2;
            var bar = editor.Row("Bar", 0, new(StyleSheet.Margin - Beyond, StyleSheet.Margin, 0, 0));
            bar.Rect.HangFromTop(StyleSheet.TopInset, StyleSheet.Touch);
            set.quitButton = bar.IconButton("Quit", "close");
            bar.Push();
            var title = bar.Label("Title", "Make it yours", StyleSheet.Strong);
            bar.Push();
            var style = ButtonStyle.Of(bar.Colors, ButtonTone.Main);
            set.saveButton = bar.AnimatedButton("Save", 80, StyleSheet.Touch, group =>
            {
                group.Box("Fill", style.Face, StyleSheet.Touch / 2).Rect.Fill();
                // Both labels fill the same button, and their states don't overlap, so one is seen
                // at a time. They have to match what OnSaveClicked does in these states.
                foreach (var (words, states) in (ReadOnlySpan<(string, Presenter.UgcwEditorState[])>)[("Save", [EditingSplit, EditingBasicStyle]),
                    ("Done", [EditingStyle])])
                {
                    var label = group.Label(words + "Label", words, StyleSheet.Strong, style.Ink, Engine.Text.HorizontalAlign.Center);
                    label.Rect.Fill();
                    parts.Add(new(label.Node, states));
                }
            });
            // While styling, the title gives way, although the bar around it stays.
            parts.Add(new(title.Node, EditingSplit, EditingBasicStyle));
            parts.Add(new(bar.Node, EditingSplit, EditingStyle, EditingBasicStyle));
        }

        // Builds the contents of all states into one column, where the parts decide what is seen.
        // Returns the two lists of shapes, which the testers' tool gets.
        CollectionView[] AddPanel(UgcwEditorView set)
        {
            var panel = editor.Column("Panel", StyleSheet.Gap, new(StyleSheet.Margin, StyleSheet.Margin, 12, StyleSheet.GroupGap));
            panel.Rect.StandOnBottom(0, 0);
            panel.SheetBack(StyleSheet.Shadow);
            set.panel = panel.Rect;
            AddNeighbours(panel, set);
            // The library and the pattern panels are made before the styles panel, which takes the
            // first two of them as arguments.
            var keptStyles = panel.StylesPanel("KeptStyles", editor);
            var pattern = panel.PatternPanel("Pattern");
            var ownPattern = panel.OwnPatternPanel("OwnPattern", editor);
            var pieces = panel.Free("Pieces").Sized(-1, ListTemplates.CellHeight);
            var line = pieces.Collection<GridLayout>("Line", ListTemplates.CellWidth + StyleSheet.Gap,
                layout => ListTemplates.Line(layout, ChildAlignment.UpperLeft));
            line.RectTransform.Fill();
            var piece = PieceEditor(panel);
            // The regions lie above the styles that they get.
            var styles = panel.StylePanel("Styles", editor, pattern, keptStyles);
            piece.regionEditorView = styles;
            var cell = panel.PieceCell("Piece");
            set.wearableEditorView = pieces.Node.Add<WearableEditorView>(
                list => (list.splitViewTemplate, list.splitEditorView, list.splitsCollectionView) = (cell, piece, line));
            set.customPatternEditorView = ownPattern;
            set.styleButton = panel.MainButton("Style", "Style it");
            // The piece's editor is there in three states, but its shapes only in the first and
            // its regions only in the other two. For the regions it is the parent that is hidden,
            // so that the row's height goes with the list.
            parts.AddRange(
            [
                new(pieces.Node, EditingSplit), new(set.styleButton.Node, EditingSplit), new(piece.elementsView.Node, EditingSplit),
                new(piece.Node, EditingSplit, EditingStyle, EditingBasicStyle), new(piece.regionsCollectionView.Node.Parent!, EditingStyle, EditingBasicStyle),
                new(styles.Node, EditingStyle, EditingBasicStyle), new(keptStyles.Node, StyleLibrary),
                new(pattern.Node, EditingPattern), new(ownPattern.Node, CustomPattern),
            ]);
            return [piece.elementsView.carouselItemsCv, piece.elementsView.gridItemsCv];
        }

        void AddNeighbours(Area panel, UgcwEditorView set)
        {
            var row = panel.Row("Neighbours", StyleSheet.Gap, alignment: ChildAlignment.MiddleCenter).Sized(-1, StyleSheet.Touch);
            set.previousSplitButton = row.IconButton("Previous", "chevron_left");
            set.splitIcon = row.Free("Piece", StyleSheet.Touch, StyleSheet.Touch).Node
                .Add<RawImage>(picture => (picture.Fit, picture.IsHitTarget) = (PictureFit.Whole, false));
            set.nextSplitButton = row.IconButton("Next", "chevron_right");
            set.previousSplitButton.CountsEachClick = set.nextSplitButton.CountsEachClick = true;
            // Only there while styling, the one state in which the presenter acts on these
            // buttons.
            parts.Add(new(row.Node, EditingStyle));
        }
    }

    /// <summary>The shapes that a piece can have, and its regions. They are never seen together.</summary>
    private static SplitEditorView PieceEditor(Area panel)
    {
        // No gap between the children, as only one of them is seen at a time and a gap would
        // merely add empty height.
        var editor = panel.Column("PieceEditor", 0);
        var shapes = editor.CategorizedItems<UgcwCategorizedIds, string>("Shapes", editor.ElementCell("Shape"));
        new Area(shapes.Node, panel.Colors).Sized(-1, ListTemplates.CellHeight).Stretched(0);
        var bar = editor.Free("Regions").Sized(-1, StyleSheet.Touch);
        var regions = bar.Collection<GridLayout>("Line", StyleSheet.Touch + StyleSheet.Gap, layout => ListTemplates.Line(layout, ChildAlignment.UpperCenter));
        regions.RectTransform.Fill();
        var region = editor.RegionCell("Region");
        return editor.Node.Add<SplitEditorView>(set => (set.regionViewTemplate, set.regionsCollectionView, set.elementsView) = (region, regions, shapes));
    }

    private static VisualizingWearableButton Eye(Area editor)
    {
        var eye = VisualizingWearableButton.Make(editor, "Look");
        var rect = eye.Node.Rect!;
        // Hangs from the upper right corner, a margin inwards and a group gap below the bar.
        // Negative values lead left and down from there.
        rect.Pin(Vector2.One, new(-StyleSheet.Margin, -Top - StyleSheet.GroupGap));
        rect.SizeDelta = new(StyleSheet.Touch);
        return eye;
    }
}
