using Moxaris.ColorPresetManager;
using Moxaris.Components.DI;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;
using Moxaris.MakeupPresets;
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

/// <summary>Everything that the content offers to choose, kind by kind, as the editors' pickers get it.</summary>
public sealed class ItemsScene : GalleryScene
{
    private const float Cell = 86, Dot = 54;

    public override float PictureAfter => 1.5f;

    public override string Steps => """
        see Title 126 clothes
        tap Templates
        see Title 9 templates
        tap Parts
        see Title 21 parts
        """;

    public override void Build(Canvas canvas)
    {
        Loading = ShowAsync(Area.Page(canvas.Node, StyleSheet.Light, 12));
        Loading.Forget();
    }

    private static async Task ShowAsync(Area page)
    {
        await BuiltContent.OpenItemsAsync();
        var faceAreas = Enum.GetNames<AvatarDnaAssetSubcategory>();
        Shelf[] shelves =
        [
            Shelf.Of(ServiceManager.Make<PresetOutfitAssetUiDataProvider>(), "Clothes", item => item.Thumbnail, Enum.GetNames<WardrobeSubcategory>()),
            Shelf.Of(ServiceManager.Make<UgcTemplateOutfitAssetUiDataProvider>(), "Templates", item => item.Thumbnail),
            Shelf.Of(ServiceManager.Make<UgcSplitElementAssetUiDataProvider>(), "Parts", item => item.Thumbnail),
            Shelf.Of(ServiceManager.Make<FacePresetUiDataProvider>(), "Faces", item => item.Thumbnail),
            Shelf.Of(ServiceManager.Make<BlendShapeUiDataProvider>(), "Features", item => item.Thumbnail, faceAreas),
            Shelf.Of(ServiceManager.Make<MakeupUiDataProvider>(), "Make-up", item => item.Thumbnail, Enum.GetNames<MakeupPresetCategory>()),
            Shelf.Of(ServiceManager.Make<TattooUiDataProvider>(), "Tattoos", item => item.Thumbnail),
            Shelf.Of(ServiceManager.Make<ColorPresetUiDataProvider>(), "Colours", item => item.GetMaterial(), [.. Enum.GetNames<ColorPresetCategory>(), .. Enum.GetNames<MakeupPresetCategory>()]),
            Shelf.Of(ServiceManager.Make<PatternUiDataProviderFromAssetService>(), "Patterns", item => item.Thumbnail),
            Shelf.Of(ServiceManager.Make<AnimationUiDataProviderFromAssetService>(), "Poses", item => item.Thumbnail),
            Shelf.Of(ServiceManager.Make<SceneUiDataProvider>(), "Scenes", item => item.Thumbnail),
            Shelf.Of(Library(ImageLibraryAssetType.decal), "Prints", item => item.Thumbnail),
            Shelf.Of(Library(ImageLibraryAssetType.patch), "Patches", item => item.Thumbnail),
            Shelf.Of(Library(ImageLibraryAssetType.tattoo), "Drawings", item => item.Thumbnail),
        ];
        var title = page.Label("Title", "", StyleSheet.Headline);
        var chips = page.ChipRow("Kinds", shelves.Select(shelf => new ToggleConfig { ToggleName = shelf.Title, Label = shelf.Title }), hasIcons: false);
        var list = page.Scroll("Items", 12, new(0, 0, 0, StyleSheet.BottomInset));
        chips.OnButtonClicked.Add(chip => Open(chip.ToggleName).Forget());
        await Open(shelves[0].Title);

        async Task Open(string kind)
        {
            foreach (var shown in list.Node.Children.ToArray()) shown.Destroy();
            var content = list.Column(kind, 12);
            var count = await shelves.First(shelf => shelf.Title == kind).Fill(content);
            if (content.Node.IsAlive()) title.Content = $"{count} {kind.ToLowerInvariant()}";
        }
    }

    private static ImageLibraryUiDataProvider Library(ImageLibraryAssetType type)
    {
        var library = ServiceManager.Make<ImageLibraryUiDataProvider>();
        library.SetImageLibraryAssetType(type);
        return library;
    }

    /// <summary>"Facial hair" for "facialHair".</summary>
    private static string Words(string name) =>
        char.ToUpperInvariant(name[0]) + string.Concat(name.Skip(1).Select(letter => char.IsUpper(letter) ? " " + char.ToLowerInvariant(letter) : letter.ToString()));

    /// <summary>All items of a provider.</summary>
    private sealed record Shelf(string Title, Func<Area, Task<int>> Fill)
    {
        /// <param name="pictureOf">A sprite, a texture, or the material of a swatch.</param>
        /// <param name="categories">Without any, all are shown together.</param>
        public static Shelf Of<TItem>(IAssetUiDataProvider<TItem> provider, string title, Func<TItem, EngineObject?> pictureOf, params string[] categories)
            where TItem : class, IAssetUiData => new(title, async area =>
        {
            var count = 0;
            foreach (var category in categories.DefaultIfEmpty(""))
            {
                if (await provider.GetAllIdsAsync(category) is not { Count: > 0 } ids) continue;
                count += ids.Count;
                var items = await Task.WhenAll(ids.Select(provider.GetDataAsync));
                if (!area.Node.IsAlive())
                {
                    foreach (var item in items) item.Dispose();
                    return 0;
                }
                area.Node.Borrow(items.Select(item => (Ref)item));
                if (category.Length > 0) area.Label(category, Words(category), StyleSheet.Strong);
                var size = pictureOf(items[0].Item!) is Material ? Dot : Cell;
                var grid = area.Grid(category + "Cells", size, size);
                foreach (var (id, item) in ids.Zip(items)) Show(grid.Free(id), pictureOf(item.Item!));
            }
            return count;
        });

        private static void Show(Area cell, EngineObject? picture)
        {
            if (picture is Material swatch)
            {
                cell.Node.Add<Image>(set => set.Material = swatch);
                return;
            }
            cell.Node.Add<Panel>(set => (set.Color, set.CornerRadius) = (StyleSheet.Light.Raised, 12));
            cell.Free("Picture").Node.Add<RawImage>(set => (set.Texture, set.Fit, set.IsHitTarget) = ((picture as Sprite)?.Texture ?? picture as Texture, PictureFit.Whole, false)).Rect.Fill(4, 4, 4, 4);
        }
    }
}
