/*
 * Shows one collection of a hundred numbers through two lists, a grid and a carousel, that fill
 * the same area. A MultiCollectionView holds both, and MultiCollectionViewDemo gives it the
 * numbers and the cell template borrowed from ListsScene. Each press on Change asks for an
 * animated transition to the next view.
 */
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;
using Moxaris.UI;

namespace Moxaris.Gallery.Demos.Lists;

/// <summary>Numbers that fly from a grid to a carousel and back.</summary>
public sealed class ListChangesScene : GalleryScene
{
    private const int Gap = 10;

    public override string Steps => """
        see Grid 0
        tap Change
        step 1
        see Carousel 1
        drag 300,500 60,500 0.06
        step 1
        tap Change
        step 1
        see Grid
        """;

    public override void Build(Canvas canvas)
    {
        var page = Area.Page(canvas.Node, StyleSheet.Light, StyleSheet.Gap);
        page.Label("Title", "Changes of lists", StyleSheet.Headline);
        var lists = page.Free("Lists").Stretched();
        // The grid gets 74, the cell height of 64 plus the gap of 10, because it scrolls down; the
        // carousel scrolls sideways and gets 96, the width of 86 plus 10.
        var grid = lists.Collection<UI.GridLayout>("Grid", NumberCells.Height + Gap,
            set => (set.Spacing, set.ChildAlignment) = (new(Gap), ChildAlignment.UpperLeft));
        var carousel = lists.Collection<CarouselLayout>("Carousel", NumberCells.Width + Gap,
            set => set.Spacing = Gap, scrolling => scrolling.SnappingEnabled = true);
        grid.RectTransform.Fill();
        carousel.RectTransform.Fill();
        var both = lists.Node.Add<MultiCollectionView>(set => set.InitialViews = [grid, carousel]);
        lists.Node.Add<MultiCollectionViewDemo>(set => (set.CollectionView, set.Template, set.InitialCount) = (both, ListsScene.Cell(lists), 100));
        page.MainButton("Change", "Change").onClick.Add(() => both.TransitionToNextView(animatedTransition: true));
    }
}
