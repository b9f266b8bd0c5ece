/*
 * Lays out a page with a grid of stickers, a line of text with a link, a switch for the theme and
 * a button that counts. Build puts up all but the stickers and leaves the task of Fill in Loading.
 * Fill draws the pictures one after the other, packs them into one texture, and makes the cells
 * when that is complete. The number of stickers comes from the colours, while the shape of the
 * grid is set apart from it.
 */
using Moxaris.Core;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Text;
using Moxaris.Engine.Ui;
using Moxaris.UI;
using Moxaris.UI.Themes;
using Moxaris.UI.Widgets;
using ThemeColor = Moxaris.UI.Themes.ThingSelectionThemeManager.ThingSelectionUIThemeType;
using ToggleGroup = Moxaris.UI.Components.ToggleGroup;

namespace Moxaris.Gallery;

/// <summary>Stickers of one sheet in a grid that fills its room, one of them chosen, in light or dark.</summary>
public sealed class AlbumScene : GalleryScene
{
    private const int Columns = 3, Rows = 2, Size = 128;

    /// <summary>
    /// One sticker for each. Six fill the grid of 3 by 2, so another number needs other Columns or
    /// Rows as well.
    /// </summary>
    private static readonly int[] colors = [0xFF5FA6, 0x7C55FF, 0x2CC48F, 0xFF9F43, 0x3BB4FF, 0xE5484D];

    /// <summary>
    /// The last step holds when the tap has reached the handler at the end of Build, which turns
    /// "Your stickers" into "1 taken".
    /// </summary>
    public override string Steps => """
        step 0.5
        tap Switch
        tap StickerChosen
        see Title 1 taken
        """;

    public override void Build(Canvas canvas)
    {
        ThemeTemplates.AddThemes();
        new Area(canvas.Node, StyleSheet.Light).Box("Background", Color.White).Themed(ThemeColor.BackgroundColor).Rect.Fill();
        var page = Area.Overlay(canvas.Node, StyleSheet.Light, 16);
        page.Label("Title", "Your stickers", StyleSheet.Headline).Themed(ThemeColor.PrimaryTextColor);
        var album = page.Free("Album", 374, 260);
        album.Node.Add<Engine.Ui.GridLayout>(set => set.Spacing = new(12));
        album.Node.Add<GridLayoutScaler>(set => (set.columns, set.rows) = (Columns, Rows));
        // Build does not wait for this. The rest of the page is laid out while the grid may still
        // be empty.
        Loading = Fill(album);

        page.Label("Text", "Drawn by <b>Noor</b>. <link=\"https://www.moxaris.test/store\"><color=#6C3BFF>See more of hers</color></link>", StyleSheet.Body)
            .Themed(ThemeColor.SecondaryTextColor);
        var words = page.Node.Find("Text")!;
        // The line gets the height of a touch, and the text below takes hits and reads its tags,
        // since the link is part of it.
        words.Add<LayoutElement>(set => set.PreferredHeight = StyleSheet.Touch);
        (words.Get<Text>()!.IsHitTarget, words.Get<Text>()!.IsRich) = (true, true);
        words.Add<LinkClicker>(set => set.label = words.Get<Text>()!);

        var dark = page.Row("Dark", 12).Sized(-1, StyleSheet.Touch);
        dark.Label("Label", "After sunset", StyleSheet.Body).Themed(ThemeColor.PrimaryTextColor);
        dark.Push().Switch("Switch").Changed.Add(isOn => ThingSelectionThemeManager.Instance!.SetTheme(isOn ? ThemeType.Dark : ThemeType.Light));
        page.Push();
        // The event bus knows it by its name.
        page.MainButton("StickerChosen", "Take it").Node.Add<ButtonWidget>();
        // The handler holds on to this count. It adds before it writes, so the first event shows
        // 1.
        var chosen = 0;
        EventBusSingleton.EventBus.Subscribe("StickerChosen", () => page.Node.Find("Title")!.Get<Text>()!.Content = $"{++chosen} taken");
    }

    private static async Task Fill(Area album)
    {
        // The stickers stand side by side in one row: 6 * 128 = 768 pixels wide and 128 high, with
        // 4 bytes for a pixel.
        var sheet = new byte[Size * colors.Length * Size * 4];
        for (var i = 0; i < colors.Length; i++)
        {
            var toy = await SamplePictures.Take(Size, Size, Color.FromRgb(colors[i]), Color.Clear, i * 0.4f);
            // Rows of the sheet run through all stickers, so a pixel skips whole sheet rows first
            // and then the stickers to its left. Pixel (5, 1) of sticker 2 is number 1 * 768 + 2 *
            // 128 + 5 = 1029, at byte 4116.
            for (var y = 0; y < Size; y++)
                for (var x = 0; x < Size; x++)
                    BitConverter.TryWriteBytes(sheet.AsSpan((y * Size * colors.Length + i * Size + x) * 4), toy.GetPixel(x, y).ToRgba32());
        }
        var atlas = new SpriteAtlas(new(Size * colors.Length, Size, sheet, "Stickers"));
        // Cuts the sheet where the loop above has put the pictures: sticker 2 begins at x = 256.
        // The cells below ask for them by these names.
        for (var i = 0; i < colors.Length; i++) atlas.Add("sticker" + i, new(atlas.Texture, new(new(i * Size, 0), new(Size))));
        for (var i = 0; i < colors.Length; i++)
        {
            var cell = album.Free("Sticker" + i);
            cell.Node.Add<Panel>(set => (set.Color, set.CornerRadius) = (StyleSheet.Light.Raised, StyleSheet.CardCorner));
            // A clear box of which the border alone shows. It takes no hits, as the picture takes
            // none, so that a press is left to the cell with its toggle.
            var ring = cell.Box("Chosen", Color.Clear, StyleSheet.CardCorner);
            ring.Rect.Fill();
            (ring.BorderColor, ring.BorderWidth, ring.IsHitTarget) = (StyleSheet.Light.Accent, 3, false);
            var picture = cell.Free("Picture").Node.Add<Image>(set => set.IsHitTarget = false);
            picture.Rect.Fill(8, 8, 8, 8);
            picture.Node.Add<SpriteAtlasUtil>(set => (set.Atlas, set.SpriteName) = (atlas, "sticker" + i));
            cell.Node.Add<Toggle>(set => set.Shown.Bind(ring, (mark, isOn) => mark.Enabled = isOn));
        }
        // Comes after the loop, because there has to be a first toggle before it can be selected.
        album.Node.Add<ToggleGroup>().SetFirstItemSelected();
    }
}
