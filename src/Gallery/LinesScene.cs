/*
 * Shows the same names in two lists: a straight line and a bent, vertical one that snaps.
 * ListScene does the loading, the chips and the selection, and calls Cell first and AddList
 * second. The line is returned to become the view of the group, while the bent list is given the
 * group's collection directly, so one change of the collection reaches both. NameCell is the cell,
 * copied from a template that is built in code.
 */
using Moxaris.Engine.Objects;
using Moxaris.Engine.Text;
using Moxaris.Engine.Ui;
using Moxaris.UI;
using Moxaris.UI.ViewableCollections;

namespace Moxaris.Gallery;

/// <summary>Names, each as wide as it needs: one line that begins at the margin, and a bent one around the one in focus.</summary>
public sealed class LinesScene : ListScene
{
    /// <summary>
    /// Both lists are dragged away from their start before Five is tapped, so the second look for
    /// the first name also checks that a refilled line shows its beginning again.
    /// </summary>
    public override string Steps => """
        see Line 1 Biker jacket
        drag 380,270 20,270 0.06
        drag 200,800 200,400 0.06
        step 1
        tap Five
        see Line 1 Biker jacket
        tap None
        see Nothing Nothing here yet.
        """;

    protected override string Title => "Lines of names";

    private protected override ItemView<Piece> Cell(Area page) => NameCell.Template(page);

    private protected override ICollectionDisplay AddList(Area page)
    {
        var line = page.Collection<DynamicListLayout>("Line", 160, set => set.Spacing = StyleSheet.Gap);
        new Area(line.Node, page.Colors).Sized(-1, StyleSheet.Touch).Stretched(0);
        var bent = page.Collection<DynamicCarouselLayout>("Bent", StyleSheet.Touch + StyleSheet.Gap, set =>
        {
            (set.ScrollAxis, set.Spacing) = (ScrollAxis.Vertical, StyleSheet.Gap);
            set.Shape.CurveRadius = 600;
        }, scrolling => scrolling.SnappingEnabled = true);
        // ListScene has already made the group when it calls AddList, so its collection exists
        // here. It is still empty, and Show fills it later.
        bent.Collection = Group.ViewableCollection;
        return line;
    }

    private sealed class NameCell : SelectableItemView<Piece>
    {
        [Authored] private Text label = null!;
        [Authored] private Panel ground = null!;

        public static NameCell Template(Area page)
        {
            var cell = page.Row("Name", 0, new(16, 16, 0, 0), ChildAlignment.MiddleCenter).Sized(-1, StyleSheet.Touch);
            // The template stays inactive, as it only serves to be copied and isn't an entry of
            // the list.
            cell.Node.IsActive = false;
            cell.Rect.SizeDelta = new(100, StyleSheet.Touch);
            cell.Node.Add<SizeFitter>(set => set.FitsWidth = true);
            // Half the height as corner radius makes round ends. The border gets its colour here
            // but its width in NotifyItemSelected.
            var ground = cell.Node.Add<Panel>(set => (set.Color, set.CornerRadius, set.BorderColor) =
                (StyleSheet.Light.Raised, StyleSheet.Touch / 2, StyleSheet.Light.Accent));
            var label = cell.Label("Label", "", StyleSheet.Body);
            var view = cell.Node.Add<NameCell>(set => (set.label, set.ground) = (label, ground));
            cell.Node.Add<Button>(button => button.Clicked.Bind(view, pressed => pressed.OnClicked()));
            return view;
        }

        public override void Bind(Piece item, int viewIndex)
        {
            base.Bind(item, viewIndex);
            label.Content = $"{item.Number:N0} {item.Name}";
        }

        /// <summary>
        /// Sets both states in full, because a cell may have shown the opposite one before. Strong
        /// text is wider, so selecting a name can change the width of its cell.
        /// </summary>
        public override void NotifyItemSelected(Piece? selectedItem) =>
            (ground.BorderWidth, label.Weight) = selectedItem == Item ? (2, StyleSheet.Strong.Weight) : (0, StyleSheet.Body.Weight);
    }
}
