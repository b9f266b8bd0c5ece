/*
 * Carries the scenes that show clothes in a list; a derived scene supplies the title, the cell and
 * the list itself. Build makes the page, then ShowAsync loads the clothes, adds the chips, joins
 * template, group and view, and fills the list for the first time. After that a chip calls Show,
 * which swaps the contents of the group's collection. PieceCell is a cell with a picture and a
 * number that such scenes can use as their template.
 */
using Moxaris.Components.DI;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Text;
using Moxaris.Engine.Ui;
using Moxaris.Models;
using Moxaris.Refs;
using Moxaris.UI;
using Moxaris.UI.ViewableCollections;
using Moxaris.UI.Widgets;
using Moxaris.UiDataProviders.Outfits;

namespace Moxaris.Gallery;

/// <summary>Something to wear, and its number in a list.</summary>
internal sealed record Piece(int Number, string Name, Sprite? Picture);

/// <summary>Clothes in a list of some kind, of which one can be selected: none, one, five or ten thousand.</summary>
public abstract class ListScene : GalleryScene
{
    /// <summary>
    /// The first entry is what the scene starts with. The name is also the key by which a tapped
    /// chip finds its count, so names must differ.
    /// </summary>
    private static readonly (string Name, int Count)[] Counts = [("Very many", 10_000), ("Five", 5), ("One", 1), ("None", 0)];

    /// <summary>
    /// Empty until ShowAsync has loaded them, which has to happen before Show is called with a
    /// count above zero.
    /// </summary>
    private Piece[] clothes = [];
    private Text nothing = null!;

    /// <summary>
    /// Set in ShowAsync just before AddList is called, so AddList may use it but Cell may not.
    /// </summary>
    private protected SingleSelectionGroupViewFromTemplate<Piece> Group { get; private set; } = null!;

    protected abstract string Title { get; }

    public override void Build(Canvas canvas)
    {
        var page = Area.Page(canvas.Node, StyleSheet.Light, 16);
        page.Label("Title", Title, StyleSheet.Headline);
        Loading = ShowAsync(page);
    }

    /// <summary>The template of a cell.</summary>
    private protected abstract ItemView<Piece> Cell(Area page);

    /// <summary>Adds the list to the page, and whatever belongs to it.</summary>
    private protected abstract ICollectionDisplay AddList(Area page);

    /// <summary>
    /// Repeats the clothes until the count is reached. With 300 of them, i = 300 takes clothes[0]
    /// again, as a copy with the number 301. A count of 0 never reaches the remainder and only
    /// brings up the label.
    /// </summary>
    private void Show(int count)
    {
        Group.ViewableCollection.Clear();
        Group.ViewableCollection.AddRange(Enumerable.Range(0, count).Select(i => clothes[i % clothes.Length] with { Number = i + 1 }));
        nothing.Node.IsActive = count == 0;
    }

    private async Task ShowAsync(Area page)
    {
        // The content has to be open before LoadAsync asks a provider for clothes.
        await BuiltContent.OpenItemsAsync();
        clothes = await LoadAsync(page.Node);
        var counts = page.ChipRow("Counts", Counts.Select(count => new ToggleConfig { ToggleName = count.Name, Label = count.Name }), hasIcons: false);
        nothing = page.Label("Nothing", "Nothing here yet.", StyleSheet.Body, StyleSheet.Light.SecondText);
        Group = new(Cell(page));
        Group.View = AddList(page);
        // A click only reports its piece; this line is what turns it into the selection.
        Group.ItemClicked += piece => Group.SelectedItem = piece;
        Show(Counts[0].Count);
        counts.OnButtonClicked.Add(chip => Show(Counts.First(count => count.Name == chip.ToggleName).Count));
    }

    /// <summary>
    /// Goes through the kinds one by one, but loads the clothes of one kind together. WhenAll keeps
    /// the order of the ids, so the list comes out grouped by kind, in the same order as the ids
    /// are given.
    /// </summary>
    private static async Task<Piece[]> LoadAsync(Node user)
    {
        var provider = ServiceManager.Make<PresetOutfitAssetUiDataProvider>();
        var items = new List<Ref<OutfitAssetUiData>>();
        foreach (var kind in (string[])["jacket", "hoodie", "shirt", "dress", "pants", "skirt", "shoes", "hat", "bag"])
            items.AddRange(await Task.WhenAll((await provider.GetAllIdsAsync(kind))!.Select(provider.GetDataAsync)));
        // The pieces keep just a name and a thumbnail, not the refs, so the refs are handed to the
        // page's node.
        user.Borrow(items.Select(item => (Ref)item));
        // The number 0 is a placeholder; Show gives each copy its place in the list.
        return [.. items.Select(item => new Piece(0, item.Item!.DisplayName, item.Item.Thumbnail))];
    }
}

/// <summary>A picture on quiet ground, and its number below.</summary>
internal sealed class PieceCell : SelectableItemView<Piece>
{
    [Authored] private RawImage picture = null!;
    [Authored] private Text number = null!;
    [Authored] private Panel ground = null!;
    [Authored] private Icon tick = null!;

    /// <summary>The one that all cells are copies of.</summary>
    public static PieceCell Template(Area page, float width, float height)
    {
        var cell = page.Free("Piece", width, height);
        // Inactive, so that the template itself isn't seen on the page.
        cell.Node.IsActive = false;
        var ground = cell.Box("Ground", StyleSheet.Light.Raised, StyleSheet.SmallCorner);
        ground.Rect.Fill();
        ground.BorderColor = StyleSheet.Light.Accent;
        // The picture is no hit target, so it doesn't take the presses meant for the button on the
        // cell.
        var picture = cell.Free("Picture").Node.Add<RawImage>(set => (set.Fit, set.IsHitTarget) = (PictureFit.Whole, false));
        // The 20 keeps the picture clear of the number, whose strip is 20 high.
        picture.Rect.Fill(6, 6, 6, 20);
        var number = cell.Label("Number", "", StyleSheet.Caption, StyleSheet.Light.SecondText, HorizontalAlign.Center);
        (number.Rect.AnchorMin, number.Rect.AnchorMax, number.Rect.Pivot, number.Rect.SizeDelta) = (new(0, 0), new(1, 0), new(0.5f, 0), new(0, 20));
        // Digits of equal width keep the numbers steady from cell to cell.
        number.IsTabular = true;
        var tick = cell.Icon("Tick", "check_circle-fill", StyleSheet.Light.Accent, 20);
        (tick.Rect.AnchorMin, tick.Rect.AnchorMax, tick.Rect.AnchoredPosition) = (new(1, 1), new(1, 1), new(-14, -14));
        var view = cell.Node.Add<PieceCell>(set => (set.picture, set.number, set.ground, set.tick) = (picture, number, ground, tick));
        cell.Node.Add<Button>(button => button.Clicked.Bind(view, pressed => pressed.OnClicked()));
        return view;
    }

    public override void Bind(Piece item, int viewIndex)
    {
        base.Bind(item, viewIndex);
        (picture.Texture, number.Content) = (item.Picture?.Texture, $"{item.Number:N0}");
    }

    public override void NotifyItemSelected(Piece? selectedItem)
    {
        // Pieces are records and compare by value. The same clothes come up many times in a long
        // list, but their numbers differ, so just one of them matches. When nothing is selected,
        // null matches no piece.
        var isSelected = selectedItem == Item;
        (ground.BorderWidth, tick.Node.IsActive) = (isSelected ? 2 : 0, isSelected);
    }
}
