/*
 * Checks the arithmetic of the layouts: grid, carousel, bent line and lines of views with unequal
 * lengths. The tests set up a list through Numbers with a size and layout settings, give it items,
 * and compare the positions, sizes and scroll limits of the rendered views with numbers worked out
 * by hand. The cells of Numbers have one size, while Lengths makes views as wide as their item,
 * for the layouts that measure each view.
 */
using System.Numerics;
using Moxaris.Engine.Motion;

namespace Moxaris.App.Tests.Ui.Collections;

public class LayoutTests : AppTest
{
    /// <summary>Where the middle of the first, the second and the last of seven cells of 90 x 40 is, from the middle of a grid of 300 x 200.</summary>
    [Theory]
    [InlineData(StartCorner.UpperLeft, ScrollAxis.Vertical, ChildAlignment.UpperLeft, "-105,80 0,80 -105,-20")]
    [InlineData(StartCorner.LowerRight, ScrollAxis.Vertical, ChildAlignment.LowerRight, "105,-80 0,-80 105,20")]
    [InlineData(StartCorner.UpperRight, ScrollAxis.Vertical, ChildAlignment.LowerCenter, "105,20 0,20 105,-80")]
    [InlineData(StartCorner.UpperLeft, ScrollAxis.Horizontal, ChildAlignment.MiddleLeft, "-105,75 -105,25 0,25")]
    [InlineData(StartCorner.LowerRight, ScrollAxis.Horizontal, ChildAlignment.LowerRight, "105,-80 105,-30 0,-30")]
    public void A_grid_fills_its_rows_from_any_corner(StartCorner corner, ScrollAxis axis, ChildAlignment alignment, string expected)
    {
        // Three cells of 90 with gaps of 15 fill the 300 exactly, so the middles are at -105, 0
        // and 105. Four of 40 with gaps of 10 take 190 of the 200. From the upper left, the
        // seventh cell begins the third row, at 80 - 2 * 50 = -20.
        var grid = Numbers.List<GridLayout>(new(300, 200), set =>
        {
            (set.StartCorner, set.ScrollAxis, set.ChildAlignment, set.Spacing) = (corner, axis, alignment, new(15, 10));
        });
        grid.SetItems(Enumerable.Range(0, axis == ScrollAxis.Vertical ? 7 : 6), Numbers.Template(90, 40));
        var cells = grid.Renderer!.RenderedItemViews;
        Assert.Equal(expected, string.Join(' ', new[] { cells[0], cells[1], cells[^1] }.Select(cell =>
        {
            // Going through the world to the grid's own space gives the middle of the cell
            // whatever its pivot and anchors are.
            var middle = grid.Node.ToLocalPoint(cell!.Node.ToWorldPoint(cell.RectTransform.Rect.Center.WithZ()));
            return FormattableString.Invariant($"{middle.X:0},{middle.Y:0}");
        })));
    }

    [Fact]
    public void A_grid_without_items_answers_with_places_that_exist()
    {
        var grid = Numbers.List<GridLayout>(new(400, 600));
        // There is no view 7 yet; the request must leave the offset at zero and not fail.
        grid.FocusViewIndex(7, smoothTransition: false);
        Assert.Equal(Vector2.Zero, grid.ScrollHandler!.ScrollOffset);
        grid.SetItems(Enumerable.Range(0, 400), Numbers.Template());
        grid.FocusViewIndex(203, smoothTransition: false);
        Assert.Contains(203, grid.Items());
        // Item 203 is in row 50, which begins at 5000. Centring a row of 100 in a height of 600
        // leaves 250 above it, so the offset is 4750.
        Assert.Equal(50 * 100 - 250, grid.ScrollHandler.ScrollOffset.Y);
        // The focus is on the row, named by its first index: 50 * 4 = 200.
        Assert.Equal(200, grid.ScrollableLayout!.FocusedViewIndex);
    }

    [Fact]
    public void Rows_made_in_a_list_are_as_wide_as_it_is_also_after_it_grew()
    {
        var list = Numbers.List<GridLayout>(new(300, 200));
        var row = Numbers.Template();
        row.Node.SetParent(list.Node, keepWorldPlacement: false);
        (row.RectTransform.AnchorMin, row.RectTransform.AnchorMax, row.RectTransform.SizeDelta) = (Vector2.Zero, Vector2.UnitX, new(0, 50));
        list.SetItems(Enumerable.Range(0, 9), row);
        Assert.All(list.Renderer!.RenderedItemViews, cell => Assert.Equal(new(300, 50), cell!.RectTransform.Size));
        list.RectTransform.SizeDelta = new(350, 400);
        // No frame is run after the resize: the additional rows and the new width must be there at
        // once.
        Assert.Equal(9, list.Items().Length);
        Assert.All(list.Renderer.RenderedItemViews, cell => Assert.Equal(new(350, 50), cell!.RectTransform.Size));
    }

    /// <summary>
    /// Cells of 100 with gaps of 20 are 120 apart, so the fifth is reached at -4 * 120 = -480.
    /// Looping puts a view at -1 before the first item, and even a single item is repeated on both
    /// sides.
    /// </summary>
    [Theory]
    [InlineData(false, 5, -480, "0 1 2")]
    [InlineData(true, 5, -480, "-1 0 1 2")]
    [InlineData(false, 1, 0, "0")]
    [InlineData(true, 1, -300, "-1 0 1 2")]
    public void A_carousel_has_its_first_item_in_the_middle(bool loops, int count, float end, string shown)
    {
        var carousel = Numbers.List<CarouselLayout>(new(300, 100), set => (set.Spacing, set.LoopsBack) = (20, loops));
        carousel.SetItems(Enumerable.Range(0, count), Numbers.Template());
        Assert.Equal(end, carousel.ScrollableLayout!.EndScrollPosition);
        Assert.StartsWith(shown, string.Join(' ', carousel.Renderer!.RenderedRange), StringComparison.Ordinal);
        Assert.Equal(Vector2.Zero, carousel.Renderer.GetRenderedItemView(0)!.RectTransform.AnchoredPosition);
    }

    [Fact]
    public void A_bent_line_keeps_its_length_and_runs_on_straight_behind_the_arc()
    {
        var shape = new CarouselShape { CurveRadius = 200, CurveArc = 0.5f, ScaleDistance = 100, ScaleCurve = Curve.Line(0, 0.5f, 1, 1) };
        var places = Enumerable.Range(0, 60).Select(i => shape.Bend(new(i * 10, 0), isVertical: false).Position).ToArray();
        // The points are 10 apart along the line. On the arc the straight distance between them is
        // a little shorter, which the tolerance covers.
        Assert.All(places.Zip(places.Skip(1)), pair => Assert.Equal(10, Vector2.Distance(pair.First, pair.Second), 0.01f));
        Assert.Equal(200, places[^1].X, 0.01f);
        // A quarter circle of radius 200 is 100 * pi, about 314, long. The last point, at 590, has
        // some 276 left to go straight down from -200.
        Assert.Equal(-200 - (590 - 100 * MathF.PI), places[^1].Y, 0.01f);
        // The curve is read at 1 - |distance| / 100, held at 0 from there on: 50 to either side
        // gives 0.75, and from 100 on it stays 0.5.
        Assert.Equal([1, 0.75f, 0.5f, 0.5f], new[] { 0, -50f, 100, 300 }.Select(shape.ScaleAt));
    }

    /// <summary>
    /// The views and gaps take 320 of the 400. From the left edge at -200 the middles are -150, -65
    /// and 45; centring moves each by half of the free 80, which is 40.
    /// </summary>
    [Theory]
    [InlineData(false, "-150 -65 45")]
    [InlineData(true, "-110 -25 85")]
    public void A_line_leaves_each_view_its_size(bool centers, string expected)
    {
        var line = Numbers.List<DynamicListLayout>(new(400, 50), set => (set.Spacing, set.CenterIfNoScroll) = (10, centers));
        line.SetItems([100, 50, 150], Lengths.Template());
        Assert.Equal(expected, string.Join(' ', line.Renderer!.RenderedItemViews.Select(cell => cell!.RectTransform.AnchoredPosition.X)));
        Assert.Equal(0, line.ScrollableLayout!.EndScrollPosition);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(5)]
    [InlineData(2_000)]
    public void A_line_of_unequal_views_shows_what_is_in_sight_wherever_it_is(int count)
    {
        // Snapping brings the focused view to the middle, which the last check in the loop relies
        // on.
        var line = Numbers.List<DynamicCarouselLayout>(new(400, 50), set => set.Spacing = 10, scrolling => scrolling.SnappingEnabled = true);
        // Gives widths from 30 to 129 in a fixed but uneven order: 30, 67, 104, 41 and so on.
        var lengths = Enumerable.Range(0, count).Select(i => 30 + i * 37 % 100).ToArray();
        line.SetItems(lengths, Lengths.Template());
        for (var part = 0f; part <= 1; part += 0.05f)
        {
            line.ScrollHandler!.ScrollBehaviour.SetScrollNoTransition(part);
            Step(2);
            // NaN marks that there is no view before the first, so the gap of 10 is checked from
            // the second on.
            var edge = float.NaN;
            foreach (var cell in line.Renderer!.RenderedItemViews)
            {
                Assert.Equal(lengths[cell!.ViewIndex], cell.RectTransform.Size.X);
                var (middle, half) = (cell.RectTransform.AnchoredPosition.X, cell.RectTransform.Size.X / 2);
                if (!float.IsNaN(edge)) Assert.Equal(edge + 10, middle - half, 0.1f);
                edge = middle + half;
            }
            // The views must reach the right edge, 200 from the middle, unless the last item is
            // already among them; EndIndex is exclusive.
            if (count > 5) Assert.True(edge > 200 || line.Renderer.RenderedRange.EndIndex == count);
            if (count > 0) Assert.Equal(0, line.Renderer.GetRenderedItemView(line.ScrollableLayout!.FocusedViewIndex)!.RectTransform.AnchoredPosition.X, 0.1f);
        }
        Assert.Empty(Log);
    }

    private sealed class Lengths : UI.ViewableCollections.ItemView<int>
    {
        public static Lengths Template()
        {
            var node = new Node("Length", null, active: false);
            node.Add<RectTransform>();
            return node.Add<Lengths>();
        }

        public override void Bind(int item, int viewIndex)
        {
            base.Bind(item, viewIndex);
            // The width is the item itself, so the layout can't know it before the view is bound.
            RectTransform.SizeDelta = new(item, 50);
        }
    }
}
