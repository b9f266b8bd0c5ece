/*
 * Tests how a grid shows a collection: which items have views, where these are, and how views are
 * reused through a pool. The tests fill a list made by Numbers, scroll it, render ranges or change
 * the items, and then compare the rendered items with the expected ones. They also follow the life
 * of the pool, which is a root node of its own and must go with its list or template.
 */
using System.Numerics;
using Moxaris.UI.ViewableCollections;

namespace Moxaris.App.Tests.Ui.Collections;

public class CollectionViewTests : AppTest
{
    private static readonly Vector2 size = new(400, 600);

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(5)]
    [InlineData(10_000)]
    public void A_grid_shows_what_is_in_sight_wherever_it_is(int count)
    {
        var grid = Numbers.List<GridLayout>(size);
        grid.SetItems(Enumerable.Range(0, count), Numbers.Template());
        for (var part = 0f; part <= 1; part += 0.01f)
        {
            grid.ScrollHandler!.ScrollBehaviour.SetScrollNoTransition(part);
            Step();
            grid.AssertWhole();
            var passed = grid.ScrollHandler.ScrollOffset.Y;
            // The grid has four cells of 100 in a row and six rows in its height, so 24 cells from
            // the first row in sight are required. Scrolled by 250, that is index 8 to 31.
            var rows = Enumerable.Range((int)(passed / 100) * 4, 24).Where(index => index < count);
            Assert.Empty(rows.Except(grid.Items()));
            Assert.All(grid.Renderer!.RenderedItemViews, cell =>
                Assert.Equal(new(cell!.ViewIndex % 4 * 100 + (count < 4 ? 200 - count * 50 : 0), passed - cell.ViewIndex / 4 * 100),
                    cell.RectTransform.AnchoredPosition));
        }
        // No more than two rows beyond the six in sight may have views, even with 10,000 items.
        Assert.InRange(grid.Items().Length, Math.Min(count, 24), 32);
        grid.Collection = null;
        Step();
        Assert.Empty(grid.Node.Children);
        Assert.DoesNotContain(Scenes.AllRoots, root => root.Name.EndsWith("Pool", StringComparison.Ordinal));
    }

    [Fact]
    public void Views_that_stay_in_sight_are_kept_and_all_others_are_used_again()
    {
        var list = Numbers.List<GridLayout>(new(100, 500));
        var told = new List<string>();
        list.Renderer!.LoadedItemView += view => told.Add($"+{view.ViewIndex}");
        list.Renderer.UnloadingItemView += view => told.Add($"-{view.ViewIndex}");
        var made = 0;
        var items = new ViewableCollection<int>(new PooledItemViewFactory<int>(Numbers.Template()), Enumerable.Range(0, 50));
        items.CreatedItemView += _ => made++;
        list.Collection = items;
        var renderer = list.Renderer;
        foreach (var start in (int[])[5, 7, 4, 20])
        {
            told.Add($"{start}:");
            renderer.Render(start, 5);
            Assert.Equal(Enumerable.Range(start, 5), list.Items());
        }
        // Views leave before new ones load, so they can be used again at once. The 5 has no "+5"
        // at first because it was already rendered, and from 7 to 4 the views of 7 and 8 stay.
        Assert.Equal("5: -0 -1 -2 -3 -4 +6 +7 +8 +9 7: -5 -6 +10 +11 4: -9 -10 -11 +4 +5 +6 20: -4 -5 -6 -7 -8 +20 +21 +22 +23 +24",
            string.Join(' ', told.SkipWhile(line => line != "5:")));
        // With any other kind of factory the count becomes 0 and the check fails.
        Assert.InRange(items.ItemViewFactory is PooledItemViewFactory<int> ? list.Node.Children.Count : 0, 5, 5);
        // CreatedItemView is raised for reused views too: the string above alone has 14 loads,
        // while the list has five children.
        Assert.Equal(told.Count(line => line[0] == '+'), made);
    }

    [Fact]
    public void Changed_items_show_at_once_and_a_failing_one_leaves_only_itself_out()
    {
        var grid = Numbers.List<GridLayout>(size);
        var items = grid.SetItems([1, 2, 3], Numbers.Template());
        items.Add(4);
        items[0] = 7;
        Assert.Equal([7, 2, 3, 4], grid.Items());
        // Adding 5 binds the earlier items again, so 3 fails although it was shown before. FailsAt
        // is static and is reset before the checks, so that a failed check can't leave it set.
        Numbers.FailsAt = 3;
        items.Add(5);
        Numbers.FailsAt = null;
        Assert.Equal([7, 2, 4, 5], grid.Items());
        Assert.Equal(["exception No 3."], Problems);
        items.Clear();
        Assert.Empty(grid.Items());
        items.AddRange([8, 9]);
        Assert.Equal([8, 9], grid.Items());
        grid.AssertWhole();
    }

    [Fact]
    public void New_items_with_the_same_template_use_the_views_again_also_while_the_list_is_hidden()
    {
        var grid = Numbers.List<GridLayout>(size);
        var template = Numbers.Template();
        grid.SetItems([1, 2, 3], template);
        // A copy, since the children themselves are compared after the change.
        var cells = grid.Node.Children.ToHashSet();
        grid.Node.IsActive = false;
        grid.SetItems([4, 5, 6], template);
        Assert.Equal(cells, grid.Node.Children.ToHashSet());
        // A different template needs a pool of its own, and the pool of the old one must be gone,
        // so that a single root remains.
        grid.SetItems([7], Numbers.Template());
        grid.Node.IsActive = true;
        Step();
        Assert.Equal([7], grid.Items());
        Assert.Single(Scenes.AllRoots, root => root.Name == "Number Pool");
        grid.Node.Destroy();
        Step();
        Assert.DoesNotContain(Scenes.AllRoots, root => root.Name == "Number Pool");
    }

    [Fact]
    public void A_view_given_back_twice_is_handed_out_once()
    {
        using var factory = new PooledItemViewFactory<int>(Numbers.Template());
        var view = factory.Create()!;
        view.Bind(3, 1);
        var token = view.GetBindingCancellationToken();
        view.Dispose();
        view.Dispose();
        Assert.True(token.IsCancellationRequested);
        var again = factory.Create();
        Assert.Same(view, again);
        // If the second Dispose had put the view into the pool again, this call would hand it out
        // a second time.
        Assert.NotSame(view, factory.Create());
    }
}
