/*
 * Fills item pickers with made-up things to show each state that a picker can be in. Build stacks
 * six strips, each with its own Things, and couples the first to a gallery that can take its
 * place; Gallery shows a single picker on the whole canvas. Things is the data source that the
 * pickers ask for the count, the cells, their look and the reaction to a click. Its waits and its
 * one failure stand in for slow or failing content.
 */
using System.Numerics;
using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;
using Moxaris.UI;
using Moxaris.UI.Widgets;

namespace Moxaris.Gallery;

/// <summary>Pickers with many items, a few and none, while they load and when they can't. A swipe up opens the first as a gallery.</summary>
public sealed class ItemPickersScene : GalleryScene
{
    public override float PictureAfter => 1;

    public override string Steps => """
        step 0.5
        see Many/List
        tap 160,140
        step 1
        drag 350,140 60,140 0.1
        step 1.5
        tap Failed/TryAgain
        step 0.5
        gone Failed/TryAgain
        drag 200,150 200,40 0.1
        see Gallery/Sheet
        step 1
        tap 200,200
        step 1
        gone Gallery/Sheet/Items
        """;

    /// <summary>One picker on the whole screen.</summary>
    public static void Gallery(Canvas canvas, int count)
    {
        var gallery = new Area(canvas.Node, StyleSheet.Light).ItemGallery("Items");
        gallery.Node.Rect!.Fill();
        gallery.Show(new Things(count));
    }

    public override void Build(Canvas canvas)
    {
        var page = Area.Page(canvas.Node, StyleSheet.Light, 4);
        // The only strip whose picker is used further on, for the swap with the gallery.
        var many = Strip("Many", new(LongListScene.Count) { Selected = 1 });
        Strip("Few", new(5) { Buttons = CTAButtonType.SingleNoneCTA });
        Strip("Both", new(30) { Buttons = CTAButtonType.NoneAndNewCTA });
        Strip("Empty", new(0) { Buttons = CTAButtonType.SingleCreateNewCTA });
        // A wait of 1000 seconds keeps this strip loading for as long as one is likely to look.
        Strip("Loading", new(5) { Wait = 1000 });
        // Fails on the first load only, so trying again brings the five things.
        Strip("Failed", new(5) { Fails = true });

        var gallery = new Area(canvas.Node, StyleSheet.Light).ExpandableItemGallery("Gallery");
        // Put on the node that scrolls the strip, where the swipe begins that opens the gallery.
        many._scrollRect.Node.Add<ItemPickerLayoutSwapper>(set => (set.horizontalItemPicker, set.galleryItemPicker) = (many, gallery));

        ScrollingItemPicker Strip(string name, Things things)
        {
            var room = page.Free(name).Sized(-1, 128);
            var strip = room.ItemStrip(name);
            // Negative insets let the strip run over the margins of the page at both sides.
            strip.Node.Rect!.Fill(-StyleSheet.Margin, 0, -StyleSheet.Margin);
            strip.Show(things);
            return strip;
        }
    }

    /// <summary>Coloured things of which the last one is the user's own.</summary>
    private sealed class Things(int count) : IItemPickerDataSource
    {
        /// <summary>
        /// Static, so the sprites are made once for all pickers.
        /// </summary>
        private static readonly Sprite[] shapes =
            [.. new[] { "checkroom-fill", "child_hat-fill", "eyeglasses-fill", "apparel-fill", "favorite-fill" }.Select(Icon.ToSprite)];

        public CTAButtonType? Buttons { get; init; }

        /// <summary>
        /// -1 means that nothing is chosen.
        /// </summary>
        public int Selected { get; set; } = -1;

        public float Wait { get; init; } = 0.1f;

        /// <summary>The first time.</summary>
        public bool Fails { get; set; }

        /// <summary>
        /// Without Buttons there is no configuration at all. Otherwise the callback clears the
        /// choice and reports success at once.
        /// </summary>
        public ItemPickerCtaConfig? GetCtaConfig() => Buttons is { } type ? new(type, _ =>
        {
            Selected = -1;
            return Task.FromResult(true);
        }, null) : null;

        public ItemPickerLayoutConfig GetLayoutConfig() => new();

        public int GetCurrentSelectedIndex() => Selected;

        /// <summary>
        /// Waits first, so a failure too comes only after some loading. The flag is cleared before
        /// the throw, which lets the next call return the count.
        /// </summary>
        public async Task<int> InitializeAndGetCountAsync()
        {
            await Waits.Seconds(Wait);
            if (!Fails) return count;
            Fails = false;
            // As after a request that nobody answered.
            throw new TaskCanceledException();
        }

        /// <summary>
        /// One template serves all indices; InitializeCellViewAsync makes the difference.
        /// </summary>
        public ItemPickerCellView GetCellTemplate(int index) => ItemPickerTemplates.PictureCell.Root.Get<ItemPickerCellView>()!;

        public Vector2 GetCellSize(int index) => new(88, 96);

        public async Task<bool> OnItemClickedAsync(int index, ItemPickerCellView clickedCell, bool wasSelected, CancellationToken cancellationToken)
        {
            // The choice changes only after the wait, so a click that is cancelled during it
            // leaves the former one in place.
            await Waits.Seconds(0.4f, cancellationToken);
            Selected = index;
            return true;
        }

        public async Task<bool> InitializeCellViewAsync(ItemPickerCellView view, int index, bool isSelected, CancellationToken cancellationToken)
        {
            await Waits.NextFrame(cancellationToken);
            // Hues step by 0.618 around the circle, so neighbours differ clearly: index 1 gets
            // 0.618, index 2 gets 0.236, index 3 gets 0.854. The shapes repeat after five.
            var cell = (GenericItemPickerCellView)view;
            (cell.Index, cell.thumbnail.Sprite, cell.thumbnail.Color) = (index, shapes[index % shapes.Length], Color.FromHsv(index * 0.618f % 1, 0.5f, 0.9f));
            // Odd indices can be edited and index 2 alone has the badge, so a few cells are enough
            // to see each look.
            cell.SetIsEditable(index % 2 == 1);
            cell.SetNftBadgeActive(index == 2);
            return true;
        }

        public void DisposeCellViewAsync(ItemPickerCellView view, int index) => view.Dispose();
    }
}
