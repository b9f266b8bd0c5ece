/*
 * Builds a scrolling shelf of twelve toys whose pictures come from three asset sources, with a row
 * of kinds below it that a switch hides. Build only lays the ground and hands ShowAsync's task to
 * Loading. ShowAsync first makes the pictures, then has Sources register them under "Toys/0" to
 * "Toys/5", and only after that loads them back by key, one row after the other. The title's
 * counter is shared by the buttons of the rows, and KindCell shows the same pictures in the lower
 * row.
 */
using Moxaris.Assets;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Resources;
using Moxaris.Engine.Text;
using Moxaris.Engine.Ui;
using Moxaris.UI;
using Moxaris.UI.Scroller;
using Moxaris.UI.ViewableCollections;
using Moxaris.UI.Widgets;

namespace Moxaris.Gallery;

/// <summary>
/// Toys out of several sources on a dark shelf. Whoever drags a toy scrolls the shelf and takes none. It ends above the row of kinds, while
/// that is there.
/// </summary>
public sealed class ShelfScene : GalleryScene
{
    private const int Count = 12, RowHeight = 88, KindsHeight = 76;

    private static readonly int[] colors = [0xFF5FA6, 0x7C55FF, 0x2CC48F, 0xFF9F43, 0x3BB4FF, 0xE5484D];

    /// <summary>
    /// The drag starts on a row and must leave the counter at 0, which tests that a button gives
    /// way to scrolling. Only the tap on Toy5 may raise it to 1.
    /// </summary>
    public override string Steps => """
        step 0.5
        drag 200,500 200,250 0.3
        step 1
        see Title 0 taken
        tap Toy5
        see Title 1 taken
        tap Kinds/Switch
        step 0.5
        """;

    public override void Build(Canvas canvas)
    {
        var page = new Area(canvas.Node, StyleSheet.Dark);
        page.Box("Ground", MoxarisBrand.Colors.DarkBackground).Rect.Fill();
        Loading = ShowAsync(page);
    }

    private static async Task ShowAsync(Area page)
    {
        // Count is read before each Add, so the last argument runs 0, 0.4, 0.8 and on to 2.0, and
        // no two pictures are taken alike.
        var pictures = new List<Texture>();
        foreach (var color in colors) pictures.Add(await SamplePictures.Take(128, 128, Color.FromRgb(color), Color.Clear, pictures.Count * 0.4f));
        var sources = Sources(pictures);
        var badges = new SpriteAtlas(pictures[0]);
        badges.Add("rare", Icon.ToSprite("kid_star-fill"));

        // A captured local that lives on after this method, so a tap on any row raises the same
        // number.
        var taken = 0;
        var top = page.Row("Kinds", 12);
        top.Rect.HangFromTop(StyleSheet.TopInset, StyleSheet.Touch, StyleSheet.Margin);
        var title = top.Label("Title", "0 taken", StyleSheet.Headline);
        var hasKinds = top.Push().Switch("Switch");
        hasKinds.SetSilently(true);

        var kinds = page.Collection<UI.GridLayout>("Row", KindsHeight, set => set.Spacing = new(StyleSheet.Gap));
        kinds.RectTransform.StandOnBottom(StyleSheet.BottomInset, KindsHeight, StyleSheet.Margin);
        kinds.SetItems(pictures, KindCell.Template(page, KindsHeight - StyleSheet.GroupGap));
        // Switches the whole node of the row. The ViewportUpdater below has that row as its
        // header, and so the lower end of the shelf depends on this state too.
        hasKinds.Changed.Add(isOn => kinds.Node.IsActive = isOn);

        var shelf = page.Free("Shelf");
        // The upper inset adds up the top inset, the height of the title row and a gap, so the
        // shelf begins just below the title. The lower inset is 0, because the ViewportUpdater
        // looks after that edge.
        shelf.Rect.Fill(StyleSheet.Margin, StyleSheet.TopInset + StyleSheet.Touch + StyleSheet.Gap, StyleSheet.Margin, 0);
        shelf.Node.Add<RectMask>();
        // Draws nothing visible. Unlike the pictures and badges in the rows, it isn't taken out of
        // hit testing.
        shelf.Node.Add<Image>(set => set.Color = Color.Clear);
        var rows = shelf.Column("Rows", StyleSheet.Gap);
        rows.Rect.HangFromTop(0, 0);
        // Rows are added one at a time as their pictures load, so the height of the content has to
        // follow them for the scroll range to be right.
        rows.Node.Add<SizeFitter>(set => set.FitsHeight = true);
        shelf.Node.Add<CustomScrollRect>(set => (set.Content, set.Viewport) = (rows.Rect, shelf.Rect));
        shelf.Node.Add<ViewportUpdater>(set => (set.headers, set.bottomWhenHeadersDisabled, set.offset) = (kinds, 0, StyleSheet.Gap));
        for (var i = 0; i < Count; i++)
        {
            var row = rows.Row("Toy" + i, 16, new(12, 12, 0, 0)).Sized(-1, RowHeight);
            row.Node.Add<Panel>(set => (set.Color, set.CornerRadius) = (page.Colors.Raised, StyleSheet.CardCorner));
            // The source is chosen by i % 3 and the key by i % 6, and both must agree with how
            // Sources dealt the pictures out. They do, as 6 is a multiple of 3: row 7 asks source
            // 1 for "Toys/1", and 1 % 3 is 1 as well. A number of colours that 3 doesn't divide
            // would ask the wrong source for some keys.
            var toy = await sources[i % 3].LoadAssetAsync<Texture>($"Toys/{i % colors.Length}");
            // Hands the loaded reference to the row's node, so that it is held by the thing that
            // shows it.
            row.Node.Borrow(toy);
            row.Free("Picture", 72, 72).Node.Add<RawImage>(set => (set.Texture, set.IsHitTarget) = (toy.Item, false));
            row.Label("Name", $"Toy {i + 1}", StyleSheet.Strong);
            var button = row.Node.Add<Button>();
            button.Clicked.Add(() => title.Content = $"{++taken} taken");
            // Without this the button would keep the drag to itself, and the shelf wouldn't move
            // under a finger that starts on a row.
            row.Node.Add<UIScrollRectEventBubbling>(set => set.EventTrigger = button);
            // Rows 0, 4 and 8 get a badge. Whatever is to apply to every row has to stand above
            // this line.
            if (i % 4 != 0) continue;
            var badge = row.Push().Free("Badge", 24, 24).Node;
            badge.Add<Image>(set => set.IsHitTarget = false);
            badge.Add<ImageFromAtlas>(set => (set.atlas, set.spriteId) = (badges, "rare"));
        }
    }

    /// <summary>Every third one is a resource of the program. The others stand in two lists of its settings, which are asked together.</summary>
    private static IAssetsService[] Sources(List<Texture> pictures)
    {
        // Pictures 1 and 4 go to the first list, 2 and 5 to the second (i % 3 - 1), and 0 and 3 to
        // the resources.
        var lists = new[] { new BuiltinAssetsAsset(), new BuiltinAssetsAsset() };
        for (var i = 0; i < pictures.Count; i++)
        {
            // The copy is needed by the lambda below. It would otherwise capture i itself, which
            // is 6 once the loop is over and past the end of the list.
            var picture = pictures[i];
            if (i % 3 == 0) BuiltInResources.Add("Toys/" + i, () => picture);
            else lists[i % 3 - 1].assets.Add(new() { key = "Toys/" + i, asset = picture });
        }
        var listed = new GroupedAssetsService(lists.Select(list => new BuiltinAssetsService(list.BuiltinAssets)));
        // The order answers to i % 3 in ShowAsync. Places 1 and 2 hold the same grouped service,
        // which looks through both lists, so a caller needn't know which list has a key.
        return [new ResourceAssetsService(), listed, listed];
    }

    private sealed class KindCell : ItemView<Texture>
    {
        [Authored] private RawImage picture = null!;

        /// <summary>
        /// Builds the cell that the collection makes its items from. It is switched off, as it is a
        /// pattern and not an item to be seen, and its picture is set here so that Bind finds it.
        /// </summary>
        public static KindCell Template(Area page, float size)
        {
            var cell = page.Free("Kind", size, size);
            cell.Node.IsActive = false;
            cell.Box("Ground", page.Colors.Raised, StyleSheet.SmallCorner).Rect.Fill();
            var shown = cell.Free("Picture").Node.Add<RawImage>(set => set.IsHitTarget = false);
            shown.Rect.Fill(4, 4, 4, 4);
            return cell.Node.Add<KindCell>(set => set.picture = shown);
        }

        public override void Bind(Texture item, int viewIndex)
        {
            base.Bind(item, viewIndex);
            picture.Texture = item;
        }
    }
}
