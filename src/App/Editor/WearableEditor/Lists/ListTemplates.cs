/*
 * Builds the node trees behind the editor's lists and tabs and fills the authored fields of the
 * views on them. CategorizedItems puts together a carousel page and a grid page that share one
 * chip template and one cell template, and hands both to the list view; the cells come from
 * ThumbnailCell, directly or through ElementCell and MaterialCell. Tabs makes a row of tab buttons
 * on its own. Templates and lists are assembled on inactive nodes; a list is switched on once its
 * fields are set, while templates stay off.
 */
using System.Numerics;
using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.Engine.Text;
using Moxaris.UI.ViewableCollections;
using Moxaris.UI.Widgets;

namespace Moxaris.CustomWearables.View;

/// <summary>Adds the lists and tabs of the editor's panels, and makes their cells.</summary>
public static class ListTemplates
{
    public const float CellWidth = 88, CellHeight = 96;

    private const float ChipHeight = 32, Inset = 6;

    /// <summary>A list that takes the room that is left, between the edges of the screen.</summary>
    /// <param name="cell">Made by <see cref="ThumbnailCell{TView,T}"/>.</param>
    public static TList CategorizedItems<TList, T>(this Area area, string name, ItemView<T> cell) where TList : UgcwCategorizedItems<T>, new()
    {
        var list = area.Column(name, 0).Stretched();
        // Its parts know each other before the first of them begins.
        list.Node.IsActive = false;
        var chip = list.Chip();
        // The layout buttons are made before the view exists, so they wait here, one from each
        // page, until the loop below can bind them to ToggleView.
        var changes = new List<MoxarisButton>();
        // Each page's button carries the symbol of the layout it leads to, so the carousel gets
        // grid_view and the grid gets view_carousel.
        var (carousel, carouselChips) = Page("Carousel", "grid_view");
        // The step is cell width plus gap for this sideways line, and cell height plus gap for the
        // rows of the grid. With a gap of 8 that would be 96 and 104.
        var line = carousel.Collection<GridLayout>("Items", CellWidth + StyleSheet.Gap, set => Line(set, ChildAlignment.UpperLeft));
        var (grid, gridChips) = Page("Grid", "view_carousel");
        var rows = grid.Collection<GridLayout>("Items", CellHeight + StyleSheet.Gap, set =>
            (set.Spacing, set.Padding, set.LoadedBufferOffset) = (new(StyleSheet.Gap), new(0, 0, 0, StyleSheet.BottomInset), 2));
        var view = list.Node.Add<TList>(set =>
        {
            (set.categoryViewTemplate, set.itemViewTemplate) = (chip, cell);
            (set.carouselCategoriesCv, set.carouselItemsCv, set.carousel) = (carouselChips, line, carousel.Node);
            (set.gridCategoriesCv, set.gridItemsCv, set.grid) = (gridChips, rows, grid.Node);
        });
        foreach (var change in changes) change.Clicked.Bind(view, shown => shown.ToggleView());
        // The notice belongs to lists of ids, whose SetItems and LoadItems use missing without a
        // null check, so it has to be there before the list goes active.
        if (view is UgcwCategorizedIds ids) list.MissingItems(ids);
        list.Node.IsActive = true;
        return view;

        (Area Page, CollectionView Chips) Page(string pageName, string other)
        {
            var page = list.Column(pageName, 0).Stretched();
            var header = page.Row("Categories").Sized(-1, StyleSheet.Touch);
            header.Node.Get<RowLayout>()!.StretchesAcross = true;
            var chips = header.Collection<DynamicListLayout>("Names", 100, set => set.Spacing = StyleSheet.Gap);
            changes.Add(header.IconButton("Layout", other, area.Colors.SecondText));
            return (page, chips);
        }
    }

    /// <summary>A picture on quiet ground, with a ring around the one that is selected.</summary>
    /// <param name="fill">Adds what else the view has.</param>
    public static TView ThumbnailCell<TView, T>(this Area area, string name, Action<Area, TView>? fill = null) where TView : ThumbnailView<T>, new()
    {
        var cell = area.Free(name);
        // Nothing here turns it on again, as the cell serves as a template. It also lets all the
        // fields be set before the view begins.
        cell.Node.IsActive = false;
        cell.Rect.SizeDelta = new(CellWidth, CellHeight);
        cell.Node.Add<Panel>(set => (set.Color, set.CornerRadius) = (area.Colors.Raised, StyleSheet.SmallCorner));
        var button = cell.Node.Add<MoxarisButton>();
        var picture = cell.Free("Picture").Node
            .Add<RawImage>(set => (set.Fit, set.CornerRadius, set.IsHitTarget) = (PictureFit.Whole, StyleSheet.SmallCorner / 2, false));
        picture.Rect.Fill(Inset, Inset, Inset, Inset);
        var loading = cell.Spinner("Loading", StyleSheet.IconSize);
        // The ring spans the whole cell with a clear middle and takes no hits, so it can lie over
        // the picture; ThumbnailView.ShowSelected turns its node on and off.
        var ring = cell.Box("Selected", Color.Clear, StyleSheet.SmallCorner);
        ring.Rect.Fill();
        (ring.BorderWidth, ring.BorderColor, ring.IsHitTarget) = (StyleSheet.FocusWidth, area.Colors.Accent, false);
        return cell.Node.Add<TView>(set =>
        {
            (set.button, set.icon, set.selectedBackground, set.loadingIcon) = (button, picture, ring.Node, loading.Node);
            // Runs after the shared fields are set, so a caller can change those too, as
            // MaterialCell does with icon.
            fill?.Invoke(cell, set);
        });
    }

    public static ElementIdView ElementCell(this Area area, string name) => area.ThumbnailCell<ElementIdView, string>(name, (cell, view) =>
    {
        view.editIcon = cell.Mark("Edit", "edit").Node;
        view.regionsLabel = cell.Caption("Regions");
    });

    public static MaterialIdView MaterialCell(this Area area, string name) => area.ThumbnailCell<MaterialIdView, string>(name, (cell, view) =>
    {
        // Makes room for the name by raising the picture's lower edge from 6 to 6 + 16 = 22, which
        // leaves the picture 96 - 6 - 22 = 68 high.
        view.icon.Rect.Fill(Inset, Inset, Inset, Inset + 16);
        view.displayLabel = cell.Caption("Name");
    });

    /// <summary>A small symbol on the accent colour, in the upper right corner of a cell. Hidden at first.</summary>
    public static Area Mark(this Area cell, string name, string symbol) => cell.Badge(name, symbol, cell.Colors.Accent, cell.Colors.OnAccent, Vector2.One);

    /// <summary>A tab for each page, side by side.</summary>
    public static TButton[] Tabs<TButton, T>(this Area area, string name, params (T Tab, string Label)[] tabs) where TButton : TabButton<T>, new()
    {
        var colors = area.Colors;
        var row = area.Row(name, 4).Sized(-1, StyleSheet.Touch);
        row.Node.Get<RowLayout>()!.StretchesAcross = true;
        // The spread runs the lazy Select at once and only once, so the tabs are built here and
        // returned in the order they were given.
        return [.. tabs.Select(tab =>
        {
            var place = row.Free(tab.Label).Stretched();
            place.Node.Add<Image>(set => set.Color = Color.Clear);
            var ground = place.Box("Selected", colors.Tint, ChipHeight / 2);
            // Centres a strip of ChipHeight in the touch area. If Touch were 48, 8 would go at the
            // top and 8 at the bottom and 32 remain, while the button sits on the full-height
            // place.
            ground.Rect.Fill(0, (StyleSheet.Touch - ChipHeight) / 2, 0, (StyleSheet.Touch - ChipHeight) / 2);
            ground.IsHitTarget = false;
            // Goes into the button's image field below, so SetSelected colours the words
            // themselves.
            var label = place.Label("Label", tab.Label, new(StyleSheet.Small.Size, StyleSheet.Strong.Weight), align: HorizontalAlign.Center);
            label.Rect.Fill();
            var button = place.Node.Add<MoxarisButton>();
            return place.Node.Add<TButton>(set =>
            {
                (set.button, set.image, set.selectedBackground, set.tab) = (button, label, ground.Node, tab.Tab);
                (set.selectedColor, set.unselectedColor) = (colors.AccentText, colors.SecondText);
            });
        })];
    }

    private static void MissingItems(this Area list, UgcwCategorizedIds view)
    {
        var notice = list.Column("Missing", 0, alignment: ChildAlignment.MiddleCenter);
        // Left out of the column's layout, so it lies over the pages instead of taking a share of
        // their height.
        notice.Node.Add<LayoutElement>(set => set.IsIgnored = true);
        notice.Rect.Fill(0, 0, 0, StyleSheet.BottomInset);
        notice.Label("Words", "These could not be loaded.", StyleSheet.Body, list.Colors.SecondText, HorizontalAlign.Center);
        // A tap while a load still runs does nothing, as LoadItems begins a new one only when the
        // last has completed.
        notice.AgainButton().Clicked.Bind(view, shown => shown.LoadItems());
        (view.missing, notice.Node.IsActive) = (notice.Node, false);
    }

    /// <summary>One line that begins at the left and scrolls sideways.</summary>
    public static void Line(GridLayout layout, ChildAlignment alignment) =>
        (layout.ScrollAxis, layout.Spacing, layout.ChildAlignment, layout.LoadedBufferOffset) = (ScrollAxis.Horizontal, new(StyleSheet.Gap), alignment, 4);

    private static Text Caption(this Area cell, string name)
    {
        var caption = cell.Label(name, "", StyleSheet.Caption, cell.Colors.SecondText, HorizontalAlign.Center);
        caption.Rect.StandOnBottom(3, 16, 4);
        caption.MaxLines = 1;
        return caption;
    }

    private static CategoryView Chip(this Area area)
    {
        var colors = area.Colors;
        var chip = area.Free("Category");
        chip.Node.IsActive = false;
        // The width of 60 lasts only until CategoryView.Bind measures the name.
        chip.Rect.SizeDelta = new(60, StyleSheet.Touch);
        chip.Node.Add<Image>(set => set.Color = Color.Clear);
        var ground = chip.Box("Ground", colors.Raised, ChipHeight / 2);
        ground.Rect.Fill(0, (StyleSheet.Touch - ChipHeight) / 2, 0, (StyleSheet.Touch - ChipHeight) / 2);
        ground.IsHitTarget = false;
        var label = chip.Label("Label", "", StyleSheet.Small, align: HorizontalAlign.Center);
        label.Rect.Fill();
        label.Wraps = false;
        var button = chip.Node.Add<MoxarisButton>();
        return chip.Node.Add<CategoryView>(set =>
        {
            (set.button, set.background, set.label, set.sideMargins) = (button, ground, label, 14);
            (set.selectedColor, set.selectedInk) = (colors.Accent, colors.OnAccent);
            (set.unselectedColor, set.unselectedInk) = (colors.Raised, colors.Text);
        });
    }
}
