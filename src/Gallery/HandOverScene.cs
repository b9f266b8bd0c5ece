/*
 * Puts a carousel and a grid of the same pieces into a panel that can be pulled up from the lower
 * edge. AddList builds the panel and both lists and wraps them in one MultiCollectionView, which
 * ListScene gets as its single display. Follow ties the two together: how far the panel is open
 * drives the change from one list to the other. The panel's states and the views must stand in the
 * same order, as the index of one is used for the other.
 */
using System.Numerics;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;
using Moxaris.UI;
using Moxaris.UI.Gestures;
using Moxaris.UI.ViewableCollections;
using Moxaris.UI.Widgets;

namespace Moxaris.Gallery;

/// <summary>A carousel that becomes a grid while its panel is pulled up, and turns back with it.</summary>
public sealed class HandOverScene : ListScene
{
    private const int Low = 260, High = 700, Grip = 36, Width = 86, Height = 106, Gap = 10;

    /// <summary>
    /// The second drag pulls the open panel down by 90 of the 440 between Low and High, and the
    /// grid is still expected after it.
    /// </summary>
    public override string Steps => """
        see Carousel 1
        drag 200,650 200,300 0.5
        step 1
        see Grid 20
        drag 200,210 200,300 0.5
        step 1
        see Grid 20
        drag 200,210 200,600 0.5
        step 1
        see Carousel 1
        """;

    protected override string Title => "Pull it up";

    private protected override ItemView<Piece> Cell(Area page) => PieceCell.Template(page, Width, Height);

    private protected override ICollectionDisplay AddList(Area page)
    {
        // Added to the parent of the page, not to the page, and anchored to that parent's lower
        // edge, so it grows upwards from there.
        var sheet = new Area(page.Node.Parent!, page.Colors).Free("Sheet");
        sheet.SheetBack(StyleSheet.Shadow);
        (sheet.Rect.AnchorMin, sheet.Rect.AnchorMax, sheet.Rect.Pivot, sheet.Rect.SizeDelta) = (Vector2.Zero, Vector2.UnitX, new(0.5f, 0), new(0, Low));
        var bar = sheet.Box("Bar", page.Colors.Line, 3).Rect;
        (bar.AnchorMin, bar.AnchorMax, bar.SizeDelta, bar.AnchoredPosition) = (new(0.5f, 1), new(0.5f, 1), new(44, 6), new(0, -Grip / 2));
        var drag = sheet.Node.Add<DragInputHandler>();
        // State 0 is the low panel and state 1 the high one.
        var panel = sheet.Node.Add<ExpandablePanel>(set => (set.dragHandler, set.States) = (drag, [Low, High]));

        // As large as the open panel from the start, so that every cell is there when its place comes into sight.
        var lists = sheet.Free("Lists");
        (lists.Rect.AnchorMin, lists.Rect.AnchorMax, lists.Rect.Pivot) = (Vector2.UnitY, Vector2.One, new(0.5f, 1));
        (lists.Rect.OffsetMin, lists.Rect.OffsetMax) = (new(StyleSheet.Margin, -High), new(-StyleSheet.Margin, -Grip));
        // The width of a cell and the gap, 96, is the step of the carousel, as the height and the
        // gap, 116, is that of the grid.
        var carousel = lists.Collection<CarouselLayout>("Carousel", Width + Gap,
            set => (set.LoopsBack, set.Spacing, set.ChildSize) = (true, Gap, new(120, 150)), scrolling => scrolling.SnappingEnabled = true);
        carousel.UseTemplateSizeForLayout = false;
        (carousel.RectTransform.AnchorMin, carousel.RectTransform.AnchorMax, carousel.RectTransform.Pivot) = (Vector2.UnitY, Vector2.One, new(0.5f, 1));
        // What the low panel shows below the grip and above the bottom inset, as the lists
        // themselves are as high as the open panel.
        carousel.RectTransform.SizeDelta = new(0, Low - Grip - StyleSheet.BottomInset);
        var grid = lists.Collection<UI.GridLayout>("Grid", Height + Gap, set =>
        {
            (set.Spacing, set.Padding) = (new(Gap), new(0, 0, 0, StyleSheet.BottomInset));
            // What is first in one is in the middle of the other.
            set.FocusPosition = 0;
        });
        grid.RectTransform.Fill();
        // The carousel comes first because it belongs to state 0, the grid second for state 1.
        var both = lists.Node.Add<MultiCollectionView>(set => set.InitialViews = [carousel, grid]);
        Follow(panel, both);
        return both;
    }

    private static void Follow(ExpandablePanel panel, MultiCollectionView lists)
    {
        // The change under way, shared by both handlers, so that the end of a pull finishes what
        // its updates began.
        CollectionViewTransition? change = null;
        panel.TransitionUpdated += (_, _, opened) =>
        {
            // A new change begins only if there is none or the last has ended; otherwise the
            // running one is carried on.
            if (change is not { IsTransitionEnded: false }) change = lists.ManagedAnimatedTransitionToNextView();
            // Progress counts from the list that the change started at. With the panel three
            // quarters open it is 0.75 coming from the carousel, but 0.25 coming from the grid.
            change?.UpdateTransition(change.From == lists.Views[0] ? opened : 1 - opened);
        };
        panel.TransitionEnded += state =>
        {
            // If the panel comes to rest in the state it left, the list it started from stays;
            // otherwise the change is completed.
            if (change is { IsTransitionEnded: false }) change.FinishTransition(finishOnFrom: change.From == lists.Views[state]);
        };
    }
}
