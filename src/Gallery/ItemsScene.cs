/*
 * Lists the items of each content provider on a shelf of its own, one shelf at a time. ShowAsync
 * opens the content, makes the shelves and the page, and its local Open empties the list and has
 * the chosen shelf fill it again. Shelf.Of hides the provider's item type behind one Fill
 * function, which loads, filters and lays out the items, category by category. Loading can overlap
 * with the next choice, so after each wait the code checks that its column is still alive before
 * it touches the page.
 */
using Moxaris.ColorPresetManager;
using Moxaris.Components.DI;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Text;
using Moxaris.Engine.Ui;
using Moxaris.MakeupPresets;
using Moxaris.MetadataProviders.Base;
using Moxaris.Models;
using Moxaris.Refs;
using Moxaris.UI;
using Moxaris.UI.Widgets;
using Moxaris.UiDataProviders;
using Moxaris.UiDataProviders.Animations;
using Moxaris.UiDataProviders.BlendShapes;
using Moxaris.UiDataProviders.ColorPresets;
using Moxaris.UiDataProviders.ImageLibrary;
using Moxaris.UiDataProviders.Makeup;
using Moxaris.UiDataProviders.Outfits;
using Moxaris.UiDataProviders.Patterns;
using Moxaris.UiDataProviders.Scenes;
using Moxaris.UiDataProviders.Tattoos;

namespace Moxaris.Gallery;

/// <summary>
/// Everything that the content offers to choose, kind by kind, as the editors' pickers get it, in cells of their size. A switch
/// adds what only its owners get.
/// </summary>
public sealed class ItemsScene : GalleryScene
{
    /// <summary>
    /// The size of a picture, the side of a colour swatch, and the room for a name below either.
    /// </summary>
    private const float Width = 88, Height = 96, Dot = 54, TwoLines = 36;

    public override float PictureAfter => 1.5f;

    public override string Steps => """
        see Title 128 clothes
        tap Bought
        see Title 136 clothes
        tap Templates
        see Title 9 templates
        tap Parts
        see Title 21 parts
        """;

    public override void Build(Canvas canvas) => Loading = ShowAsync(Area.Page(canvas.Node, StyleSheet.Light, 12));

    private static async Task ShowAsync(Area page)
    {
        // Awaited before the providers are made, as they draw on this content.
        await BuiltContent.OpenItemsAsync();
        var faceAreas = Enum.GetNames<AvatarDnaAssetSubcategory>();
        // The first shelf is the one shown at the start. Titles must differ, because Open finds a
        // shelf by its title and would take the first of two.
        Shelf[] shelves =
        [
            Shelf.Of(ServiceManager.Make<PresetOutfitAssetUiDataProvider>(), "Clothes", item => item.Thumbnail, Enum.GetNames<WardrobeSubcategory>()),
            Shelf.Of(ServiceManager.Make<UgcTemplateOutfitAssetUiDataProvider>(), "Templates", item => item.Thumbnail),
            Shelf.Of(ServiceManager.Make<UgcSplitElementAssetUiDataProvider>(), "Parts", item => item.Thumbnail),
            Shelf.Of(ServiceManager.Make<FacePresetUiDataProvider>(), "Faces", item => item.Thumbnail),
            Shelf.Of(ServiceManager.Make<BlendShapeUiDataProvider>(), "Features", item => item.Thumbnail, faceAreas),
            Shelf.Of(ServiceManager.Make<MakeupUiDataProvider>(), "Make-up", item => item.Thumbnail, Enum.GetNames<MakeupPresetCategory>()),
            Shelf.Of(ServiceManager.Make<TattooUiDataProvider>(), "Tattoos", item => item.Thumbnail),
            Shelf.Of(ServiceManager.Make<ColorPresetUiDataProvider>(), "Colours", item => item.GetMaterial(),
                [.. Enum.GetNames<ColorPresetCategory>(), .. Enum.GetNames<MakeupPresetCategory>()]),
            Shelf.Of(ServiceManager.Make<PatternUiDataProviderFromAssetService>(), "Patterns", item => item.Thumbnail),
            Shelf.Of(ServiceManager.Make<AnimationUiDataProviderFromAssetService>(), "Poses", item => item.Thumbnail),
            Shelf.Of(ServiceManager.Make<SceneUiDataProvider>(), "Scenes", item => item.Thumbnail),
            Shelf.Of(Library(ImageLibraryAssetType.decal), "Prints", item => item.Thumbnail),
            Shelf.Of(Library(ImageLibraryAssetType.patch), "Patches", item => item.Thumbnail),
            Shelf.Of(Library(ImageLibraryAssetType.tattoo), "Drawings", item => item.Thumbnail),
        ];
        var title = page.Label("Title", "", StyleSheet.Headline);
        // Shared by the handlers below: the switch reopens the kind that is shown, and a chip
        // keeps what the switch says.
        var (shown, showsBought) = (shelves[0].Title, false);
        var row = page.Row("Owners", 12).Sized(-1, StyleSheet.Touch);
        row.Label("Label", "Also what only its owners get", StyleSheet.Body);
        var bought = row.Push().Switch("Bought");
        // The title serves as the name of the toggle too, and comes back as the kind to open when
        // a chip is clicked.
        var chips = page.ChipRow("Kinds", shelves.Select(shelf => new ToggleConfig { ToggleName = shelf.Title, Label = shelf.Title }), hasIcons: false);
        var list = page.Scroll("Items", 12, new(0, 0, 0, StyleSheet.BottomInset));
        chips.OnButtonClicked.Add(chip => Open(chip.ToggleName).Forget());
        bought.Changed.Add(isOn =>
        {
            showsBought = isOn;
            Open(shown).Forget();
        });
        await Open(shown);

        async Task Open(string kind)
        {
            shown = kind;
            // Goes through a copy, because destroying a child changes the collection of children.
            foreach (var before in list.Node.Children.ToArray()) before.Destroy();
            // A new column for each opening. If another Open destroys it while this one still
            // loads, it marks this one as outdated.
            var content = list.Column(kind, 12);
            var count = await shelves.First(shelf => shelf.Title == kind).Fill(content, showsBought);
            // An outdated opening returns too, perhaps after the newer one, and must not overwrite
            // its title.
            if (content.Node.IsAlive()) title.Content = $"{count} {kind.ToLowerInvariant()}";
        }
    }

    private static ImageLibraryUiDataProvider Library(ImageLibraryAssetType type)
    {
        var library = ServiceManager.Make<ImageLibraryUiDataProvider>();
        // The type is all that tells the three image shelves apart, so it is set before the
        // provider is asked for anything.
        library.SetImageLibraryAssetType(type);
        return library;
    }

    /// <summary>"Facial hair" for "facialHair".</summary>
    internal static string Words(string name) =>
        char.ToUpperInvariant(name[0])
            + string.Concat(name.Skip(1).Select(letter => char.IsUpper(letter) ? " " + char.ToLowerInvariant(letter) : letter.ToString()));

    /// <summary>All items of a provider.</summary>
    /// <param name="Fill">Also with what only its owners get, if asked; tells how many there are.</param>
    private sealed record Shelf(string Title, Func<Area, bool, Task<int>> Fill)
    {
        /// <param name="pictureOf">A sprite, a texture, or the material of a swatch.</param>
        /// <param name="categories">Without any, all are shown together.</param>
        public static Shelf Of<TItem>(IAssetUiDataProvider<TItem> provider, string title, Func<TItem, EngineObject?> pictureOf, params string[] categories)
            where TItem : AssetUiBaseData => new(title, async (area, showsBought) =>
        {
            // Adds up the shown items over all categories, for the title.
            var count = 0;
            // Without categories the loop still runs once, with an empty name, and so asks for
            // everything together.
            foreach (var category in categories.DefaultIfEmpty(""))
            {
                // No answer and an empty one are treated alike: the category gets neither heading
                // nor grid.
                if (await provider.GetAllIdsAsync(category) is not { Count: > 0 } ids) continue;
                // Loads the items side by side; the results keep the order of the ids.
                var items = await Task.WhenAll(ids.Select(provider.GetDataAsync));
                // The column may be gone after the wait. Nothing will own these items then, so
                // they are disposed here, and the 0 is not shown because Open checks the column as
                // well.
                if (!area.Node.IsAlive())
                {
                    foreach (var item in items) item.Dispose();
                    return 0;
                }
                // Hands over all loaded items before the filter, so that those which are not shown
                // have an owner too.
                area.Node.Borrow(items.Select(item => (Ref)item));
                // Items for owners only are left out unless the switch is on.
                TItem[] shown = [.. items.Select(item => item.Item!).Where(item => showsBought || !item.IsNftAsset)];
                // Leaves before the heading is made, so a category whose items are all filtered
                // out leaves no trace.
                if (shown.Length == 0) continue;
                count += shown.Length;
                // Words reads the first letter of the name, so it must not get the empty category.
                if (category.Length > 0) area.Label(category, Words(category), StyleSheet.Strong);
                // The first item decides for the whole grid, which relies on a provider giving one
                // sort of picture. Swatches are 54 high, pictures 96.
                var height = pictureOf(shown[0]) is Material ? Dot : Height;
                // A single name is enough to give each cell room for two lines: 96 + 36 is 132 for
                // pictures, 54 + 36 is 90 for swatches. Without any names, pictures keep to 96.
                var grid = area.Grid(category + "Cells", Width, height + (shown.Any(item => NameOf(item).Length > 0) ? TwoLines : 0), gap: 6);
                foreach (var item in shown) Show(grid.Free(item.AssetId), pictureOf(item), NameOf(item), height);
            }
            return count;
        });

        /// <summary>Forms of parts and patterns go by their ids, which nobody sees.</summary>
        private static string NameOf(AssetUiBaseData item) => item is UgcSplitElementAssetUiData or PatternUiData ? "" : item.DisplayName;

        private static void Show(Area cell, EngineObject? picture, string name, float height)
        {
            // A material is drawn as the swatch itself, without a frame.
            if (picture is Material swatch) Place(cell.Free("Swatch"), Dot, Dot).Node.Add<Image>(set => set.Material = swatch);
            else
            {
                // Takes a sprite's texture or a plain texture. With no picture at all the frame
                // remains, so the cell keeps its shape.
                var frame = Place(cell.Free("Frame"), Width, height);
                frame.Node.Add<Panel>(set => (set.Color, set.CornerRadius) = (StyleSheet.Light.Raised, 12));
                frame.Free("Picture").Node.Add<RawImage>(set => (set.Texture, set.Fit, set.IsHitTarget) =
                    ((picture as Sprite)?.Texture ?? picture as Texture, PictureFit.Whole, false)).Rect.Fill(4, 4, 4, 4);
            }
            var label = cell.Label("Name", name, StyleSheet.Caption, align: HorizontalAlign.Center);
            (label.Wraps, label.MaxLines, label.VerticalAlign) = (true, 2, VerticalAlign.Top);
            // Begins 4 below the picture, which leaves 32 of the 36 for the two lines.
            label.Rect.Fill(0, height + 4, 0, 0);
        }

        /// <summary>
        /// Hangs the part from the middle of the cell's upper edge, so a swatch of 54 has 17 free
        /// on each side in a cell of 88.
        /// </summary>
        private static Area Place(Area part, float width, float height)
        {
            (part.Rect.AnchorMin, part.Rect.AnchorMax, part.Rect.Pivot, part.Rect.SizeDelta) = (new(0.5f, 1), new(0.5f, 1), new(0.5f, 1), new(width, height));
            return part;
        }
    }
}
