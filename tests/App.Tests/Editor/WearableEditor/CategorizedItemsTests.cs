using Moxaris.CustomWearables.Service;
using Moxaris.CustomWearables.Utils;
using Moxaris.CustomWearables.View;

namespace Moxaris.App.Tests.Editor.WearableEditor;

public sealed class CategorizedItemsTests : AppTest
{
    private readonly UgcwCategorizedIds list;

    public CategorizedItemsTests()
    {
        var screen = new Area(Canvas.Make("Screen").Node, StyleSheet.Light).Column("Panel");
        screen.Rect.Fill();
        list = screen.CategorizedItems<UgcwCategorizedIds, string>("Items", screen.ThumbnailCell<PlainCell, string>("Cell"));
    }

    private string Chips => Shown(list.IsOnCarouselView ? list.carouselCategoriesCv : list.gridCategoriesCv);

    private string Cells => Shown(list.IsOnCarouselView ? list.carouselItemsCv : list.gridItemsCv);

    [Fact]
    public void A_selected_item_is_found_in_its_category_and_stays_selected_in_the_other_layout()
    {
        list.SetItems(new Fruit());
        Assert.Equal(("[Red] Yellow", "Apple Cherry"), (Chips, Cells));
        list.SetSelectedItem("Banana", doFocus: true);
        Assert.Equal(("Red [Yellow]", "[Banana] Lemon"), (Chips, Cells));
        list.ToggleView();
        Step();
        Assert.Equal(("Red [Yellow]", "[Banana] Lemon"), (Chips, Cells));
        // A tap only tells.
        string? tapped = null;
        list.ItemClicked += item => tapped = item;
        list.gridItemsCv.Renderer!.RenderedItemViews.OfType<PlainCell>().Last().button.Clicked.Invoke();
        Assert.Equal(("Lemon", "[Banana] Lemon"), (tapped, Cells));
        list.SetSelectedItem("Cherry", doFocus: false);
        Assert.Equal(("Red [Yellow]", "Banana Lemon"), (Chips, Cells));
        list.FocusSelectedItem();
        Assert.Equal(("[Red] Yellow", "Apple [Cherry]"), (Chips, Cells));
        list.SetItems(new SingleCategoryItems<string>(["Plum", "Cherry"]));
        Assert.Equal(("", "Plum [Cherry]"), (Chips, Cells));
        Assert.False(list.gridCategoriesCv.Node.IsActiveInHierarchy);
    }

    private static string Shown(CollectionView list)
    {
        Step();
        return string.Join(' ', list.Renderer!.RenderedItemViews.OrderBy(view => view!.ViewIndex).Select(view => view switch
        {
            CategoryView chip => chip.background.Color == chip.selectedColor ? $"[{chip.Item}]" : chip.Item,
            PlainCell cell => cell.selectedBackground.IsActive ? $"[{cell.Item}]" : cell.Item,
            _ => "?",
        }));
    }

    private sealed class PlainCell : ThumbnailView<string>
    {
        protected override Task<Ref<Texture>> LoadThumbnailAsync(string item) => Task.FromResult(default(Ref<Texture>));
    }

    private sealed class Fruit : ICategorizedItems<string>
    {
        private readonly Dictionary<string, string[]> fruit = new() { ["Red"] = ["Apple", "Cherry"], ["Yellow"] = ["Banana", "Lemon"] };

        public List<string> Categories => [.. fruit.Keys];

        public string DefaultCategory => "Red";

        public IReadOnlyList<string>? GetItems(string? category) => fruit.GetValueOrDefault(category ?? "");

        public int GetItemCount(string? category) => GetItems(category)?.Count ?? 0;

        public bool ContainsItem(string? item, string? category) => GetItems(category)?.Contains(item) ?? false;

        public string? GetItemDisplayName(string? item) => item;

        public string? GetItemCategory(string? item) => fruit.FirstOrDefault(category => category.Value.Contains(item)).Key;

        public string? GetDefaultItem(string? category) => GetItems(category)?[0];
    }
}
