/*
 * Fills a designs grid with numbered thrift items and then has a helper component put clothing
 * pictures into the cells. Build sets up the page and hands the rest to ShowAsync, whose task
 * becomes Loading. There the content is opened first, then the clothes are fetched, and the cells
 * are looked up only after the grid has shown its items.
 */
using Moxaris.Core;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Ui;
using Moxaris.Refs;
using Moxaris.Screens;
using Moxaris.Thrifting;
using Moxaris.Components.DI;
using Moxaris.UI;
using Moxaris.UiDataProviders.Outfits;

namespace Moxaris.Gallery.Demos.Lists;

/// <summary>Pieces that one could take into the closet, each on the colour that it has most of.</summary>
public sealed class SampleThriftingScene : GalleryScene
{
    private const int Count = 6;

    public override void Build(Canvas canvas)
    {
        var page = Area.Page(canvas.Node, StyleSheet.Light);
        page.Label("Title", "To take along", StyleSheet.Headline);
        var place = new Area(canvas.Node, StyleSheet.Light).Free("Place");
        place.Rect.Fill(0, 100, 0, 0);
        var grid = UserProfileDesignsGridLayout.Make<UserProfileDesignsGridLayout>(place, "Pieces");
        grid.SetLayoutTopPadding(StyleSheet.Gap);
        grid.AreThriftable = true;
        Loading = ShowAsync(grid);
    }

    private static async Task ShowAsync(UserProfileDesignsGridLayout grid)
    {
        await BuiltContent.OpenItemsAsync();
        var provider = ServiceManager.Make<PresetOutfitAssetUiDataProvider>();
        // Twice as many as there are cells, because pieces without a thumbnail are left out below.
        var clothes = await Task.WhenAll((await provider.GetAllIdsAsync("shirt"))!.Take(2 * Count).Select(provider.GetDataAsync));
        grid.Node.Borrow(clothes.Select(item => (Ref)item));
        grid.Show([.. Enumerable.Range(0, Count).Select(number => new ThriftedItemData { WearableId = $"{number}" })]);
        // Gives the grid time to make its cells, which are then searched for below its node.
        await Waits.Frames(2);
        grid.Node.Add<TemporaryMockThiftableList>(set =>
            (set.GridItems, set.Icons) = (grid.Node.GetAllBelow<UserProfileDesignGridObject>(),
                [.. clothes.Select(item => item.Item!.Thumbnail).OfType<Sprite>()]));
    }
}
