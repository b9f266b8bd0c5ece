/*
 * Switches one collection between a looping carousel and a grid that share a screen, and checks
 * that cells, focus and selection come through. The constructor builds both lists below the screen
 * first and then gives them to a MultiCollectionView, the carousel as its first view. A test hands
 * over its items, changes views at once, animated or by hand, and steps frames before it looks at
 * the cells. The middle test on loops uses the carousel alone.
 */
using System.Numerics;
using Moxaris.UI.ViewableCollections;

namespace Moxaris.App.Tests.Ui.Collections;

public class TransitionTests : AppTest
{
    private readonly Node screen;
    private readonly MultiCollectionView both;
    private readonly CollectionView carousel, grid;

    public TransitionTests()
    {
        screen = new("Screen", Canvas.Make("Canvas").Node);
        screen.Add<RectTransform>();
        carousel = Numbers.List<CarouselLayout>(screen, new(400, 120), set =>
        {
            set.LoopsBack = true;
            (set.Shape.CurveRadius, set.LoadedBufferOffset) = (600, 2);
        }, scrolling => scrolling.SnappingEnabled = true);
        grid = Numbers.List<GridLayout>(screen, new(400, 600));
        both = screen.Add<MultiCollectionView>(set => set.InitialViews = [carousel, grid]);
    }

    /// <summary>
    /// The counts reach from a loop with a single item to far more items than there are cells for.
    /// </summary>
    [Theory]
    [InlineData(1)]
    [InlineData(5)]
    [InlineData(10_000)]
    public void After_many_changes_some_broken_off_every_cell_is_in_its_place(int count)
    {
        // Seeded with the count, so a failing run can be repeated exactly.
        var random = new Random(count);
        var items = new ViewableCollection<int>(new PooledItemViewFactory<int>(Numbers.Template()), Enumerable.Range(0, count));
        both.Collection = items;
        for (var change = 0; change < 100; change++)
        {
            // Reaches from -count to 2 * count - 1, so indices outside the item range are asked
            // for too.
            both.ActiveView!.FocusViewIndex(random.Next(-count, 2 * count), smoothTransition: false);
            Step(random.Next(3));
            // Taken before the change. With two views, 1 - ActiveViewIndex is the other one, where
            // most cases below must end.
            var (from, to) = (both.ActiveView, both.Views[1 - both.ActiveViewIndex]);
            switch (random.Next(5))
            {
                case 0:
                    both.TransitionToNextView(animatedTransition: false);
                    break;
                case 1:
                    both.TransitionToNextView(animatedTransition: true);
                    Step(60);
                    break;
                case 2: // The screen is left on the way.
                    both.TransitionToNextView(animatedTransition: true);
                    Step(random.Next(20));
                    // Switching the screen off midway must not undo the change: the view expected
                    // afterwards is still the new one.
                    screen.IsActive = false;
                    Step();
                    screen.IsActive = true;
                    break;
                case 3: // A finger pulls it back.
                    var pulled = both.ManagedAnimatedTransitionToNextView()!;
                    pulled.UpdateTransition(0.7f);
                    Step();
                    // Ends on the view it came from, even at 0.7 of the way, so the expected views
                    // are swapped below.
                    pulled.FinishTransition(finishOnFrom: true);
                    (from, to) = (to, from);
                    break;
                default: // Items come on the way.
                    both.TransitionToNextView(animatedTransition: true);
                    Step(5);
                    // Inserting at the front shifts the index of each item while cells are in
                    // flight, and adding changes the end as well.
                    items.Insert(0, -change);
                    items.Add(-change);
                    Step(60);
                    break;
            }
            Step();
            Assert.Equal(to, both.ActiveView);
            to.AssertWhole();
            // Asks the collection again for each view index, so a cell that kept an old item after
            // the insertions fails.
            Assert.Equal(to.Items(), to.Renderer!.RenderedItemViews.Select(cell => items.GetItemAtViewIndex(cell!.ViewIndex)));
            Assert.NotEmpty(to.Items());
            // The view that was left must have given up its cells, and the screen must hold
            // nothing but the two lists, with no flying cell left behind.
            Assert.Empty(from.Node.Children);
            Assert.Equal(2, screen.Children.Count);
        }
        Assert.Empty(Log);
        Assert.Empty(Problems);
    }

    [Fact]
    public void A_cell_flies_to_the_place_of_its_item_and_stays_the_same()
    {
        both.Collection = new ViewableCollection<int>(new PooledItemViewFactory<int>(Numbers.Template()), Enumerable.Range(0, 10));
        // In a loop of 10, view index 12 shows item 2, which is why the cell is looked for at
        // index 2 of the grid later.
        carousel.FocusViewIndex(12, smoothTransition: false);
        Step();
        var cell = carousel.Renderer!.GetRenderedItemView(12)!;
        var start = Center(cell);
        var change = both.ManagedAnimatedTransitionToNextView()!;
        // Starting the change must not move the cell; it moves when UpdateTransition is called.
        Assert.Equal(start, Center(cell));
        change.UpdateTransition(0.5f);
        Assert.NotEqual(start, Center(cell));
        change.FinishTransition(finishOnFrom: false);
        // The same cell object must arrive, not a new one bound to the same item.
        Assert.Same(cell, grid.Renderer!.GetRenderedItemView(2));

        // Rounded to whole units, so tiny float differences do not count as movement.
        static Vector2 Center(ItemView view) => Vector2.Round(view.Node.Position.Xy());
    }

    [Fact]
    public void In_a_loop_an_item_comes_to_the_middle_by_the_shorter_way()
    {
        var items = new ViewableCollection<int>(new PooledItemViewFactory<int>(Numbers.Template()), Enumerable.Range(0, 5));
        var group = new SingleSelectionGroupView<int>(carousel, items);
        var passed = 0;
        carousel.ScrollableLayout!.FocusedViewIndexChanged += _ => passed++;
        // Each pair holds an item and the number of focus changes on the way to it. From 3 to 0
        // the shorter way leads forward over 4, two steps instead of three; from 1 to 4 it leads
        // back over 0.
        foreach (var (item, way) in new[] { (4, 1), (3, 1), (0, 2), (1, 1), (4, 2) })
        {
            passed = 0;
            group.FocusItem(item);
            Step(60);
            Assert.Equal((item, way), (items.GetItemAtViewIndex(carousel.ScrollableLayout.FocusedViewIndex), passed));
        }
    }

    [Fact]
    public void The_selected_item_stays_selected_and_each_click_counts_once()
    {
        using var group = new SingleSelectionGroupViewFromTemplate<int>(both, Numbers.Template());
        group.ViewableCollection.AddRange(Enumerable.Range(0, 30));
        var clicks = new List<int>();
        group.ItemClicked += clicks.Add;
        group.SelectedItem = 3;
        for (var change = 0; change < 4; change++)
        {
            // The first two changes are immediate and the last two animated, so each view is
            // reached in both ways.
            both.TransitionToNextView(animatedTransition: change > 1);
            Step(60);
            // Brings item 3 into sight, as the check below finds it among the rendered cells
            // alone.
            group.FocusSelectedItem(smoothTransition: false);
            var cells = both.ActiveView!.Renderer!.RenderedItemViews.Cast<Numbers>().ToArray();
            Assert.Equal([3], cells.Where(cell => cell.IsSelected).Select(cell => cell.Item));
            cells[0].Click();
            // Compares the whole list, so a cell that was hooked up again at a change of view and
            // reported twice would fail.
            Assert.Equal([cells[0].Item], clicks);
            clicks.Clear();
        }
        Assert.Equal(3, group.SelectedItem);
        // Called by hand to check what it leaves behind. The using declaration disposes once more
        // at the end, so a second call must do no harm.
        group.Dispose();
        Step();
        Assert.Empty(carousel.Node.Children);
        Assert.DoesNotContain(Scenes.AllRoots, root => root.Name == "Number Pool");
    }
}
