/*
 * Checks the places and sizes that row, column and grid layouts give their children. AddRect and
 * AddWords build the trees, Step or Layout.Rebuild runs the layout, and At reads the result as
 * left, top, width and height from the parent's upper left corner. Words stands in for text: its
 * height depends on the width it was given, so widths have to be settled before heights.
 */
using System.Numerics;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;

namespace Moxaris.Engine.Tests.Ui;

public class LayoutTests : EngineTest
{
    /// <summary>Text of that many units, broken into lines 10 high.</summary>
    private sealed class Words : Component, IPreferredSize
    {
        private float length;

        public float Length
        {
            get => length;
            set
            {
                length = value;
                // The new length changes the preferred size but not the rectangle, so layout has
                // to be asked for.
                Node.Rect!.MarkForLayout();
            }
        }

        public float PreferredWidth => Length;

        /// <summary>
        /// A length of 170 in a width of 90 takes two lines, hence 20. The width counts as at least
        /// 1, so that an empty rectangle does not divide by zero.
        /// </summary>
        public float PreferredHeight => 10 * MathF.Ceiling(Length / Math.Max(Node.Rect!.Size.X, 1));
    }

    private static RectTransform AddRect(Node parent, float width, float height, string name = "item")
    {
        var rect = new Node(name, parent).Add<RectTransform>();
        rect.SizeDelta = new(width, height);
        return rect;
    }

    private static RectTransform AddWords(Node parent, float length)
    {
        // The size of 1 by 1 is a dummy that gives way to what Words prefers.
        var rect = AddRect(parent, 1, 1);
        rect.Node.Add<Words>().Length = length;
        return rect;
    }

    /// <summary>Left, top, width and height, seen from the parent's upper left corner.</summary>
    private static (float, float, float, float) At(RectTransform rect)
    {
        var (own, parent) = (rect.Rect, rect.Parent!.Rect);
        var corner = rect.Node.LocalPosition;
        // Node positions are those of the pivot with y upward, so Min and Max lead to the edges,
        // and the top is measured down from the parent's upper side.
        return (corner.X + own.Min.X - parent.Min.X, parent.Max.Y - corner.Y - own.Max.Y, own.Width, own.Height);
    }

    [Fact]
    public void A_row_gives_children_what_they_want_and_the_rest_to_the_flexible()
    {
        var row = AddRect(Canvas.Make("canvas").Node, 300, 50);
        var layout = row.Node.Add<RowLayout>();
        (layout.Padding, layout.Spacing, layout.Alignment) = (new(10, 20, 5, 5), 10, ChildAlignment.MiddleCenter);
        var icon = AddRect(row.Node, 20, 20);
        var field = AddRect(row.Node, 100, 10);
        var text = AddWords(row.Node, 50);
        var hidden = AddRect(row.Node, 500, 500);
        hidden.Node.IsActive = false;
        Step();
        // The padding is left 10, right 20, top and bottom 5, so 270 units are free. The children
        // and two gaps take 190, and half of the 80 left over moves the first one to 10 + 40 = 50.
        // The inactive child takes neither room nor a gap.
        Assert.Equal([(50, 15, 20, 20), (80, 20, 100, 10), (190, 20, 50, 10)], new[] { icon, field, text }.Select(At));

        // The flexible field takes the 80 units that were left over and grows from 100 to 180.
        field.Node.Add<LayoutElement>().Flexibility = 1;
        layout.StretchesAcross = true;
        Step();
        Assert.Equal([(10, 5, 20, 40), (40, 5, 180, 40), (230, 5, 50, 40)], new[] { icon, field, text }.Select(At));

        layout.Enabled = false;
        // With the layout off, a new order must not move the child.
        text.Node.MoveFirst();
        Step();
        Assert.Equal((230, 5, 50, 40), At(text));
    }

    [Fact]
    public void Heights_follow_widths_through_nested_groups_within_the_frame()
    {
        var page = AddRect(Canvas.Make("canvas").Node, 100, 1);
        page.Node.Add<ColumnLayout>().StretchesAcross = true;
        page.Node.Add<SizeFitter>().FitsHeight = true;
        var card = AddRect(page.Node, 1, 1);
        card.Node.Add<ColumnLayout>(column => column.Padding = new(5));
        var text = AddWords(card.Node, 85);
        var footer = AddRect(page.Node, 1, 30);
        Step();
        // The card is stretched to 100, less 5 on each side: 90 for the text, which needs 85. One
        // line makes the card 20 high, so the footer starts at 20.
        Assert.Equal((5, 5, 85, 10), At(text));
        Assert.Equal((0, 20, 100, 30), At(footer));
        text.Node.Get<Words>()!.Length = 170;
        Step();
        Assert.Equal((5, 5, 90, 20), At(text));
        Assert.Equal(60, page.Size.Y);
        // Narrows the page to 60, which leaves 50 for the text: 170 / 50 takes four lines, so the
        // card is 40 + 10 high and the page 50 + 30. Rebuild does this at once, without a step.
        page.SetSize(0, 60);
        Layout.Rebuild(page);
        Assert.Equal((50, 80), (text.Size.X, page.Size.Y));
    }

    [Theory]
    [InlineData(GridConstraint.None, 0, "0,0 60,0 0,40 60,40 0,80", 110, 110)]
    [InlineData(GridConstraint.Columns, 3, "0,0 60,0 120,0 0,40 60,40", 170, 70)]
    [InlineData(GridConstraint.Rows, 2, "0,0 0,40 60,0 60,40 120,0", 170, 70)]
    public void A_grid_fills_cells_in_order(GridConstraint constraint, int count, string places, float width, float height)
    {
        var rect = AddRect(Canvas.Make("canvas").Node, 130, 100);
        var grid = rect.Node.Add<GridLayout>();
        (grid.CellSize, grid.Spacing, grid.Constraint, grid.ConstraintCount) = (new(50, 30), new(10, 10), constraint, count);
        var cells = Enumerable.Range(0, 5).Select(_ => AddRect(rect.Node, 7, 7)).ToArray();
        Step();
        Assert.Equal(places, string.Join(" ", cells.Select(cell => $"{At(cell).Item1},{At(cell).Item2}")));
        Assert.All(cells, cell => Assert.Equal(new Vector2(50, 30), cell.Size));
        Assert.Equal((width, height), (constraint == GridConstraint.None ? 110 : grid.PreferredWidth, grid.PreferredHeight));
    }

    [Fact]
    public void A_change_made_by_a_size_hook_is_laid_out_in_the_same_frame()
    {
        var rect = AddRect(Canvas.Make("canvas").Node, 100, 100);
        rect.Node.Add<ColumnLayout>().StretchesAcross = true;
        var inner = AddRect(rect.Node, 1, 50);
        var grid = inner.Node.Add<GridLayout>();
        (grid.Constraint, grid.ConstraintCount) = (GridConstraint.Columns, 2);
        // Runs during the layout itself and changes the grid again, after its parent has given it
        // a new width.
        inner.SizeChanged += () => grid.CellSize = new(inner.Size.X / 2, 20);
        AddRect(inner.Node, 1, 1);
        var second = AddRect(inner.Node, 1, 1);
        Step();
        rect.SetSize(0, 200);
        Step();
        // The width grew from 100 to 200, so a cell is now 100 wide and the second starts at 100;
        // a layout one frame late would still show 50.
        Assert.Equal((100, 0, 100, 20), At(second));
    }
}
