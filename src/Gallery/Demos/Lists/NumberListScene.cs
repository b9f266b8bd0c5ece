/*
 * Builds pages on which one can switch between numbers and texts, grid and carousel, and several
 * lengths of list. Build makes the title and the three rows of chips, which store what is chosen
 * in one shared field. Another type is passed to the running demo, while another layout or count
 * goes through Show, which destroys the list and makes a new one from the stored choice. The two
 * concrete scenes supply the list itself: one uses the older scroll views, the other the
 * collection views with layouts.
 */
using System.Numerics;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;
using Moxaris.UI;
using Moxaris.UI.ViewableCollections;
using Moxaris.UI.Widgets;
using Moxaris.UI.Gestures;

namespace Moxaris.Gallery.Demos.Lists;

/// <summary>Numbers or texts, in a grid or a carousel, in lists of any length.</summary>
public abstract class NumberListScene : GalleryScene
{
    protected const int Gap = 10;

    /// <summary>
    /// The names serve as chip labels and also as keys to find the count again, so they must
    /// differ. The first entry is what the scene begins with.
    /// </summary>
    private static readonly (string Name, int Count)[] counts = [("Hundred", 100), ("Very many", 10_000), ("One", 1), ("None", 0)];

    private Area page;
    private Node? place;
    private NumbersDemo demo = null!;
    /// <summary>
    /// Outlives each list, so that a new count keeps the layout and type chosen before.
    /// </summary>
    private (bool IsCarousel, int Count, GridScrollViewDemoType Type) choice;

    public override string Steps => """
        see List 0
        tap Texts
        see List "0"
        drag 200,800 200,200 0.06
        step 0.5
        tap Numbers
        tap Carousel
        see List 0
        drag 300,500 60,500 0.06
        step 1
        tap Very many
        see List 0
        tap Grid
        drag 200,800 200,100 0.06
        drag 200,800 200,100 0.06
        step 0.5
        tap One
        see List 0
        tap Numbers
        """;

    protected abstract string Title { get; }

    public override void Build(Canvas canvas)
    {
        choice = (false, counts[0].Count, GridScrollViewDemoType.Integers);
        page = Area.Page(canvas.Node, StyleSheet.Light, StyleSheet.Gap);
        page.Label("Title", Title, StyleSheet.Headline);
        Choices("Types", ["Numbers", "Texts"], chosen =>
        {
            // Stored for lists made later as well as given to the present demo, which changes its
            // items without a new list.
            choice.Type = chosen == "Texts" ? GridScrollViewDemoType.Strings : GridScrollViewDemoType.Integers;
            demo.DemoType = choice.Type;
        });
        Choices("Layouts", ["Grid", "Carousel"], chosen =>
        {
            // A demo is tied to the list it was made with, so another layout needs a new one of
            // the same length.
            choice.IsCarousel = chosen == "Carousel";
            Show(choice.Count);
        });
        Choices("Counts", [.. counts.Select(count => count.Name)], chosen => Show(counts.First(count => count.Name == chosen).Count));
        Show(choice.Count);

        // The text of a chip is its name too, and comes back as the argument of the choose action
        // when the chip is pressed.
        void Choices(string name, string[] names, Action<string> choose) =>
            page.ChipRow(name, names.Select(text => new ToggleConfig { ToggleName = text, Label = text }), hasIcons: false)
                .OnButtonClicked.Add(chip => choose(chip.ToggleName!));
    }

    /// <summary>Makes the list anew, with so many things in it.</summary>
    public void Show(int count)
    {
        choice.Count = count;
        // The demo, the edges and the templates all sit on or under this node, so they go with it.
        // The first time there is nothing to destroy.
        place?.Destroy();
        var list = page.Free("List").Stretched();
        // Negative padding widens the mask by the page margin at the sides and by the bottom inset
        // below, so that cells aren't cut off at the edge of the list area.
        list.Node.Add<RectMask>(set => set.Padding = new(-StyleSheet.Margin, 0, -StyleSheet.Margin, -StyleSheet.BottomInset));
        place = list.Node;
        demo = Add(list, choice.IsCarousel, set =>
        {
            (set.InitialCollectionSize, set.DemoType) = (choice.Count, choice.Type);
            // A carousel gets no edges; the demo skips those that are null.
            if (choice.IsCarousel) return;
            (set.PaddingTop, set.PaddingBottom) = (Edge("Top", new(0, 1), Vector2.One), Edge("Bottom", Vector2.Zero, new(1, 0)));
            (set.PaddingLeft, set.PaddingRight) = (Edge("Left", Vector2.Zero, new(0, 1)), Edge("Right", new(1, 0), Vector2.One));
        });

        // Makes a strip of no thickness along one side. The top one is anchored from (0, 1) to (1,
        // 1); with a padding of 8 the demo later moves its lower edge down by 8. It is no hit
        // target, so that it doesn't catch drags.
        RectTransform Edge(string name, Vector2 from, Vector2 to)
        {
            var edge = list.Box(name, page.Colors.Tint);
            (edge.Rect.AnchorMin, edge.Rect.AnchorMax, edge.Rect.SizeDelta, edge.IsHitTarget) = (from, to, Vector2.Zero, false);
            return edge.Rect;
        }
    }

    /// <summary>Adds the list, and the demo that fills it.</summary>
    protected abstract NumbersDemo Add(Area list, bool isCarousel, Action<NumbersDemo> setUp);
}

public sealed class OldListsScene : NumberListScene
{
    protected override string Title => "Older lists";

    /// <summary>
    /// The view, cell and demo classes here are those of Moxaris.UI and not their namesakes in
    /// ViewableLayouts, which ListsScene names in full.
    /// </summary>
    protected override NumbersDemo Add(Area list, bool isCarousel, Action<NumbersDemo> setUp)
    {
        var area = list.Free("View");
        area.Rect.Fill();
        area.Node.Add<Image>(set => set.Color = Engine.Maths.Color.Clear);
        area.Node.Add<DragInputHandler>();
        ScrollCollectionView view = isCarousel
            ? area.Node.Add<CarouselCollectionView>(
                set => (set.Spacing, set.ScaleCurve, set.ScaleDistance) = (Gap, Engine.Motion.Curve.Line(0, 0.6f, 1, 1), 300))
            : area.Node.Add<GridCollectionView>(set => (set.Spacing, set.Padding, set.ChildAlignment) = (new(Gap), new(8), ChildAlignment.UpperLeft));
        // Only the carousel comes to rest on an item; the grid stops wherever it is.
        view.Scrolling.SnappingEnabled = isCarousel;
        return list.Node.Add<CollectionViewsDemo>(set =>
        {
            (set.View, set.IntegerTemplate, set.StringTemplate) = (view, list.NumberCell<NumberItemView>(), list.TextCell<StringItemView>());
            // Called within the set-up, so that size, type and edges are there before the demo
            // starts and fills its collections.
            setUp(set);
        });
    }
}

public sealed class ListsScene : NumberListScene
{
    protected override string Title => "Lists";

    /// <summary>
    /// Shared with ListChangesScene. The grid and carousel colours are those the cell takes in each
    /// list while it is out of focus.
    /// </summary>
    internal static UI.ViewableLayouts.NumberItemView Cell(Area area)
    {
        var cell = area.NumberCell<UI.ViewableLayouts.NumberItemView>();
        (cell.background.Color, cell.gridColor, cell.carouselColor) = (area.Colors.Tint, area.Colors.Raised, area.Colors.Line);
        return cell;
    }

    protected override NumbersDemo Add(Area list, bool isCarousel, Action<NumbersDemo> setUp)
    {
        // Both get the size of a cell along the scrolling direction plus the gap: 86 + 10 = 96 for
        // the carousel, 64 + 10 = 74 for the grid.
        var view = isCarousel
            ? list.Collection<CarouselLayout>("View", NumberCells.Width + Gap, set => set.Spacing = Gap, scrolling => scrolling.SnappingEnabled = true)
            : list.Collection<UI.GridLayout>("View", NumberCells.Height + Gap,
                set => (set.Spacing, set.Padding, set.ChildAlignment) = (new(Gap), new(8), ChildAlignment.UpperLeft));
        view.RectTransform.Fill();
        return list.Node.Add<UI.ViewableLayouts.CollectionViewsDemo>(set =>
        {
            (set.CollectionView, set.IntegerTemplate, set.StringTemplate) = (view, Cell(list), list.TextCell<UI.ViewableLayouts.StringItemView>());
            setUp(set);
        });
    }
}
