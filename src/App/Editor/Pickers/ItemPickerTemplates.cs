/*
 * Builds the node trees of strips, columns, galleries and cells in code and wires their parts to
 * the pickers' fields. Each picker is put together from the inside out: first the items' layout,
 * then the scroller around it, then the notice that lies over it, and last Picker, which adds the
 * component and fills in what the others made. The sliding gallery makes its panel and shade first
 * and passes them through the same path as the plain one. Siblings are made in drawing order, so
 * moving a step can cover something.
 */
using System.Numerics;
using Moxaris.Engine.Text;
using Moxaris.UI.Bars;
using Moxaris.UI.Gestures;
using Moxaris.UI.Scroller;
using Moxaris.UI.Widgets;

namespace Moxaris.Customization.Framework.ItemPicker;

/// <summary>Adds pickers to templates, hidden until they are shown with a source, and makes their cells.</summary>
public static class ItemPickerTemplates
{
    private const int ButtonMargin = 8;
    private const float CellWidth = 88, CellHeight = 96, RingWidth = 2;

    /// <summary>The usual cell: a picture.</summary>
    public static Template PictureCell { get; } = new("PictureCell",
        root => new Area(root, StyleSheet.Light).ItemCell<GenericItemPickerCellView>((content, cell) =>
        {
            content.Ground();
            // The picture is inset by 4 on all sides, so its corners are rounder by 4 less than
            // the ground's, which keeps the rim even.
            cell.thumbnail = content.Free("Thumbnail").Node
                .Add<Image>(set => (set.Fit, set.CornerRadius, set.IsHitTarget) = (PictureFit.Whole, StyleSheet.SmallCorner - 4, false));
            cell.thumbnail.Rect.Fill(4, 4, 4, 4);
            // Goes on the root and not into the content, so it comes after the ring and lies above
            // it.
            cell._editableView = new Area(root, content.Colors).Badge("Editable", "edit", content.Colors.Accent, content.Colors.OnAccent, new(1, 0)).Node;
        }));

    /// <summary>A row of items that scrolls sideways, as high as the area.</summary>
    /// <param name="isOverPicture">Nothing is said there when there are no items: words can't be read on people and their clothes.</param>
    public static ScrollingItemPicker ItemStrip(this Area area, string name, bool isOverPicture = false)
    {
        var strip = area.Free(name);
        strip.Rect.Fill();
        var view = strip.Free("List");
        view.Rect.Fill();
        var mask = view.Node.Add<RectMask>();
        // Anchored to the left edge over the full height, with the pivot on that edge: as the
        // fitter widens the row for more items, it grows to the right only.
        var cells = view.Row("Cells", StyleSheet.Gap, new(StyleSheet.Margin, StyleSheet.Margin, 0, 0));
        (cells.Rect.AnchorMin, cells.Rect.AnchorMax, cells.Rect.Pivot, cells.Rect.SizeDelta) = (Vector2.Zero, Vector2.UnitY, new(0, 0.5f), default);
        cells.Node.Add<SizeFitter>(set => set.FitsWidth = true);
        var scroller = view.Scroller(cells, isVertical: false);
        view.Node.Add<FadingEdges>();

        // Made after the list, so it lies over it. Its left padding is 8 and the notice adds
        // Margin - 8, so without buttons the notice begins at Margin, in line with the first cell.
        var front = strip.Row("Front", 0, new(ButtonMargin, StyleSheet.Margin, 0, 0));
        front.Rect.Fill();
        var buttons = front.Row("Buttons", 0);
        // Beside both buttons there is no room for the other try in the same line.
        var notice = front.Column("Notice", 0, new(StyleSheet.Margin - ButtonMargin, 0, 0, 0), ChildAlignment.MiddleLeft).Stretched();
        var placeholders = notice.Row("Placeholders");
        for (var i = 0; i < 7; i++) placeholders.Placeholder().Sized(CellWidth, CellHeight);
        var states = notice.Notice(placeholders, HorizontalAlign.Center);
        // Replaces only what ShowNothing says. ShowFailure has words of its own, and its button
        // stays.
        if (isOverPicture) states._nothing = "";
        return strip.Picker<ScrollingItemPicker>(scroller, buttons, isStacked: true, states, set => set._rectMask2D = mask);
    }

    /// <summary>Items one below the other, each as wide as the area.</summary>
    /// <param name="nothing">Said when there are none.</param>
    public static ScrollingItemPicker ItemColumn(this Area area, string name, string nothing)
    {
        var column = area.Column(name, 0);
        // Scroll returns the content, but scroller and notice belong on the view around it, which
        // is its parent.
        var view = column with { Node = column.Scroll("Cells", 0).Node.Parent! };
        // The view has its ScrollView already, so this takes that one instead of calling Scroller,
        // which would add another.
        var scroller = view.Node.Add<OptimizedScroller>(set => set._scrollRect = set.Get<ScrollView>()!);
        var notice = view.Column("Notice", 0, new(0, 0, StyleSheet.Margin, 0));
        notice.Rect.Fill();
        // The notice needs a node to switch on while loading. This one has no children, so the
        // column stays bare until the items are there.
        var states = notice.Notice(notice.Free("Placeholders"));
        states._nothing = nothing;
        return column.Picker<ScrollingItemPicker>(scroller, null, isStacked: false, states, null);
    }

    /// <summary>A grid that scrolls up and down.</summary>
    public static GalleryItemPicker ItemGallery(this Area area, string name) => area.ItemGallery<GalleryItemPicker>(name, null);

    /// <summary>A gallery that slides up over the whole screen.</summary>
    public static ExpandableGalleryItemPicker ExpandableItemGallery(this Area screen, string name)
    {
        var whole = screen.Free(name);
        whole.Rect.Fill();
        // Keeps it out of the screen's own layout, so that it can cover the whole screen.
        whole.Node.Add<LayoutElement>(set => set.IsIgnored = true);
        // Clear and deaf to presses while the panel is hidden. FadeOverlay changes both when the
        // panel begins to move.
        var shade = whole.Box("Beside", StyleSheet.Shade.WithAlpha(0));
        shade.Rect.Fill();
        shade.IsHitTarget = false;
        // A scale of 1 keeps the shade at full size while it is pressed, so no edge of the screen
        // is laid bare.
        var beside = shade.Node.Add<Button>(set => set.PressedScale = 1);
        var sheet = whole.Free("Sheet");
        sheet.Rect.StandOnBottom(0, 0);
        sheet.Node.Add<RectMask>(set => set.Padding = new(0, -StyleSheet.CardCorner, 0, 0));
        sheet.SheetBack();
        var handle = sheet.Free("Handle");
        handle.Rect.HangFromTop(0, StyleSheet.Touch);
        // Invisible, but it gives the whole strip a surface that can be hit, so a drag needn't
        // start on the small grip.
        handle.Node.Add<Image>(set => set.Color = Color.Clear);
        var grip = handle.Box("Grip", sheet.Colors.Line, 3);
        (grip.Rect.SizeDelta, grip.IsHitTarget) = (new(44, 6), false);
        var drag = handle.Node.Add<DragInputHandler>();
        // One size for each GalleryItemPickerPanelState, in the order of the enum, because the
        // state is cast to an index: HalfSize is 2 and gives 448. A new state needs its entry here
        // at the same place.
        var panel = sheet.Node.Add<ExpandablePanel>(set => (set.dragHandler, set.States) = (drag, [0, 224, 448, 832]));
        // The picker subscribes to panel and button in OnCreated, so both have to exist before it
        // and are set along with its other fields.
        var gallery = sheet.ItemGallery<ExpandableGalleryItemPicker>("Items", set => (set._panel, set._overlayButton, set.overlay) = (panel, beside, shade));
        // Leaves the height of the handle free at the top.
        gallery.Node.Rect!.Fill(0, StyleSheet.Touch);
        // The gallery was added after the handle and would otherwise come before it in taking
        // drags.
        handle.Node.MoveLast();
        return gallery;
    }

    /// <summary>A cell on the root of its template. Its content lies between the placeholder and the marks.</summary>
    public static void ItemCell<T>(this Area cell, Action<Area, T> fill, float corner = StyleSheet.SmallCorner) where T : ItemPickerCellView, new()
    {
        cell.Rect.SizeDelta = new(CellWidth, CellHeight);
        cell.Node.Add<Image>(set => set.Color = Color.Clear);
        var button = cell.Node.Add<MoxarisButton>();
        // The order from here on is the order of drawing: placeholder, content, ring, then the
        // badges.
        var placeholder = cell.Placeholder(corner);
        var content = cell.Free("Content");
        var ring = cell.Box("Selected", Color.Clear, corner);
        (ring.BorderWidth, ring.BorderColor, ring.IsHitTarget) = (RingWidth, cell.Colors.Accent, false);
        foreach (var part in (RectTransform[])[placeholder.Rect, content.Rect, ring.Rect]) part.Fill();
        var processing = cell.BusyBadge();
        var nft = cell.Badge("Nft", "diamond-fill", cell.Colors.Floating, cell.Colors.AccentText, new(0, 1));
        // A new cell looks like one in the state NotInitialized: only the placeholder shows until
        // the source has filled it.
        foreach (var part in (Node[])[content.Node, ring.Node, nft.Node]) part.IsActive = false;
        cell.Node.Add<T>(set =>
        {
            (set._button, set._placeHolder, set._initializedView, set._selectedView) = (button, placeholder.Node, content.Node, ring.Node);
            (set._processingBadge, set._nftBadge) = (processing, nft.Node);
            // Runs last, when the shared fields are set and the marks exist. The content it gets
            // is still inactive.
            fill(content, set);
        });
    }

    private static T ItemGallery<T>(this Area area, string name, Action<T>? setUp) where T : GalleryItemPicker, new()
    {
        var gallery = area.Column(name, 0);
        // Items and placeholders are laid out from the same config, so the real cells appear just
        // where the placeholders were.
        var config = new GridLayoutConfig();
        var buttons = gallery.Row("Buttons", 0, new(StyleSheet.Margin, StyleSheet.Margin, 0, 0));
        var view = gallery.Free("List").Stretched();
        view.Node.Add<RectMask>();
        var cells = view.Cells("Cells", config);
        // The width comes from the view; only the height follows the number of rows.
        cells.Node.Add<SizeFitter>(set => set.FitsHeight = true);
        var scroller = view.Scroller(cells, isVertical: true);

        var notice = view.Column("Notice", 0, new(0, 0, 0, BarTemplates.NavBarSpace), ChildAlignment.MiddleCenter);
        notice.Rect.Fill();
        var placeholders = notice.Cells("Placeholders", config);
        placeholders.Node.Add<LayoutElement>(set => set.IsIgnored = true);
        // With 4 columns these make 6 rows. They need no size, since the grid gives it to them.
        for (var i = 0; i < 24; i++) placeholders.Placeholder();
        var standIn = notice.Nothing("StandIn", "styler", "");
        // The same name as the button that Notice makes, so it can be found alike in every kind of
        // picker.
        standIn.WayOn.Node.Name = "TryAgain";
        var states = notice.Node.Add<ItemPickerNotice>(
            set => (set._placeholders, set._standIn, set._message, set._retryButton) = (placeholders.Node, standIn, standIn.Words, standIn.WayOn));
        return gallery.Picker<T>(scroller, buttons, isStacked: false, states, set =>
        {
            // Cells has put it on the grid. ConfigureLayout needs it to pass on the cell size of a
            // source.
            set.adjustGridLayoutCellSize = cells.Node.Get<AdjustGridLayoutCellSize>()!;
            setUp?.Invoke(set);
        });
    }

    private static Area Cells(this Area area, string name, GridLayoutConfig config)
    {
        var cells = area.Free(name);
        cells.Rect.HangFromTop(0, 0);
        cells.Node.Add<Engine.Ui.GridLayout>(set =>
        {
            (set.CellSize, set.Spacing, set.Padding) = (config.cellSize, config.spacing, config.padding);
            (set.Constraint, set.ConstraintCount) = (GridConstraint.Columns, config.columnCount);
        });
        // Height by width: 96 / 88 is about 1.09, so a cell 110 wide is in proportion at a height
        // of 120.
        cells.Node.Add<AdjustGridLayoutCellSize>(set => (set.ratioMode, set.cellRatio) = (RatioMode.Fixed, config.cellSize.Y / config.cellSize.X));
        return cells;
    }

    private static OptimizedScroller Scroller(this Area view, Area cells, bool isVertical)
    {
        // The clear image lets a drag begin in the gaps between cells, too.
        view.Node.Add<Image>(set => set.Color = Color.Clear);
        var scroll = view.Node.Add<ScrollView>(
            set => (set.Content, set.Viewport, set.IsVertical, set.IsHorizontal) = (cells.Rect, view.Rect, isVertical, !isVertical));
        return view.Node.Add<OptimizedScroller>(set => set._scrollRect = scroll);
    }

    /// <summary>
    /// The area that comes back stands for the new box, so a call chained to it, such as Sized,
    /// acts on the box and not on its parent.
    /// </summary>
    private static Area Placeholder(this Area area, float corner = StyleSheet.SmallCorner) =>
        area with { Node = area.Box("Placeholder", area.Colors.Raised, corner).Node };

    private static ItemPickerNotice Notice(this Area notice, Area placeholders, HorizontalAlign align = HorizontalAlign.Left)
    {
        var message = notice.Label("Message", "", StyleSheet.Body, notice.Colors.SecondText, align);
        var retry = notice.AgainButton("TryAgain");
        new Area(retry.Node, notice.Colors).Sized(100, StyleSheet.Touch);
        // Sits on the column that holds all three parts, so hiding the notice takes them away
        // together.
        return notice.Node.Add<ItemPickerNotice>(set => (set._placeholders, set._message, set._retryButton) = (placeholders.Node, message, retry));
    }

    /// <summary>The quiet surface that pictures lie on.</summary>
    internal static void Ground(this Area content) =>
        content.Node.Add<Panel>(set => (set.Color, set.CornerRadius, set.IsHitTarget) = (content.Colors.Raised, StyleSheet.SmallCorner, false));

    /// <summary>A small round mark in a corner of a cell, hidden at first.</summary>
    internal static Area Badge(this Area cell, string name, string symbol, Color ground, Color ink, Vector2 corner)
    {
        // The corner radius of 11 is half the size of 22 set below, which makes it a circle.
        // Change them together.
        var badge = cell with { Node = cell.Box(name, ground, 11, cell.Colors.Shadow).Node };
        // Moves the mark half a Gap inwards on both axes: the corner (1, 0) gives (-0.5, 0.5) *
        // Gap, and (0, 1) gives (0.5, -0.5) * Gap.
        badge.Rect.Pin(corner, (new Vector2(0.5f) - corner) * StyleSheet.Gap);
        badge.Rect.SizeDelta = new(22);
        // Presses on the mark go through to the button of the cell.
        badge.Node.Get<Panel>()!.IsHitTarget = false;
        badge.Icon("Icon", symbol, ink, 14);
        badge.Node.IsActive = false;
        return badge;
    }

    private static T Picker<T>(this Area picker, OptimizedScroller scroller, Area? buttons, bool isStacked, ItemPickerNotice? notice, Action<T>? setUp)
        where T : ScrollingItemPicker, new()
    {
        // Comes before the component is added, so the picker begins its life on an inactive node.
        picker.Node.IsActive = false;
        var controls = buttons?.NoneOrNewButtons("Choices", isStacked);
        // The layout group is read from the scroller's content, so it has to be there before this
        // call; nothing checks that it was found.
        return picker.Node.Add<T>(set =>
        {
            (set._scrollRect, set._layoutGroup, set._notice) = (scroller, scroller.Content.Node.Get<LayoutGroup>()!, notice);
            // Without buttons these three fields stay unset, as in a column.
            if (buttons is { } area) (set._ctaContainer, set._ctaControls, set._ctaLayoutElement) = (area.Rect, controls, area.Node.Add<LayoutElement>());
            // Last, so that a kind of picker can add to or replace what was set for all.
            setUp?.Invoke(set);
        });
    }
}
