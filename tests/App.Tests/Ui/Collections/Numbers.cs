/*
 * Gives the collection tests a cell that holds an int, scrolling lists to put such cells in, and
 * checks on what a list has rendered. The shorter List overload makes a canvas of its own and
 * hands over to the other, which builds the view through an Area. A test passes Template to
 * whatever makes the cells, then reads the rendered ones through Items and AssertWhole. Both
 * checks need a view that has its Renderer, and AssertWhole needs its Layout and ScrollHandler
 * too.
 */
using System.Numerics;
using Moxaris.UI.ViewableCollections;

namespace Moxaris.App.Tests.Ui.Collections;

/// <summary>Shows a number, and can be told to fail at one.</summary>
internal sealed class Numbers : SelectableItemView<int>
{
    public bool IsSelected { get; private set; }

    public void Click() => OnClicked();

    public override void NotifyItemSelected(int selectedItem) => IsSelected = selectedItem == Item;

    /// <summary>
    /// Static, so one value holds for all cells and outlasts a test that sets it. While it is null,
    /// no item equals it and Bind goes through.
    /// </summary>
    public static int? FailsAt;

    public static Numbers Template(float width = 100, float height = 100)
    {
        var node = new Node("Number", null, active: false);
        node.Add<RectTransform>().SizeDelta = new(width, height);
        return node.Add<Numbers>();
    }

    public static CollectionView List<TLayout>(Vector2 size, Action<TLayout>? setUp = null, Action<ScrollBehaviour>? scrolling = null)
        where TLayout : ScrollableLayout, new()
    {
        return List(new Node("Screen", Canvas.Make("Canvas").Node), size, setUp, scrolling);
    }

    public static CollectionView List<TLayout>(Node screen, Vector2 size, Action<TLayout>? setUp = null, Action<ScrollBehaviour>? scrolling = null)
        where TLayout : ScrollableLayout, new()
    {
        var list = new Area(screen, StyleSheet.Light).Collection("List", 100, setUp, scrolling);
        list.RectTransform.SizeDelta = size;
        return list;
    }

    public override void Bind(int item, int viewIndex)
    {
        // Throws ahead of the base call, so the base class does not bind the failing item.
        if (item == FailsAt) throw new InvalidOperationException($"No {item}.");
        base.Bind(item, viewIndex);
    }
}

internal static class Shown
{
    /// <summary>The items in sight, in the order of their places.</summary>
    public static int[] Items(this CollectionView view) => [.. view.Renderer!.RenderedItemViews.OfType<Numbers>().Select(cell => cell.Item)];

    /// <summary>Nothing but the cells that the list knows of is below it, each in its own place.</summary>
    public static void AssertWhole(this CollectionView view)
    {
        var cells = view.Renderer!.RenderedItemViews;
        // Compares in order, so a gap, a duplicate or two swapped cells fail here.
        Assert.Equal(view.Renderer.RenderedRange, cells.Select(cell => cell!.ViewIndex));
        // Compares as sets, so the order of the siblings does not matter.
        Assert.Equal(cells.Select(cell => cell!.Node).ToHashSet(), view.Node.Children.Where(child => !child.IsDestroyed).ToHashSet());
        Assert.All(cells, cell => Assert.True(cell!.Node.IsActiveInHierarchy));
        // Placed anew, none moves.
        var places = cells.ToDictionary(cell => cell!.ViewIndex, cell => cell!.RectTransform.AnchoredPosition);
        view.Layout!.UpdateLayout(view.ScrollHandler!.ScrollOffset, cells.Select(cell => (cell!.RectTransform, cell.ViewIndex)));
        Assert.All(cells, cell => Assert.Equal(places[cell!.ViewIndex], cell.RectTransform.AnchoredPosition));
    }
}
