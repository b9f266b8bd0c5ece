using Moxaris.Closet;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Ui;
using Moxaris.Refs;
using Moxaris.UI;

namespace Moxaris.Gallery;

/// <summary>
/// A piece of the closet, large: one that is still on its way, one that was bought, then own designs: one with a name, and
/// one without, made from what was bought. The options lead to the next one.
/// </summary>
public sealed class ClosetItemScene : GalleryScene
{
    public override string Steps => """
        see Title Golden hour jacket
        fingers
        tap Options
        see Title Picnic tee
        tap Options
        see Created created 12/24/2026
        see Collectible/Text Made from a collectible.
        """;

    public override void Build(Canvas canvas)
    {
        var view = ItemDetailView.Make(new(canvas.Node, StyleSheet.Light), "Detail");
        view.SetActive(true);
        Loading = ShowAsync(view);
    }

    private static async Task ShowAsync(ItemDetailView view)
    {
        var assets = await BuiltContent.OpenAsync();
        var pictures = await Task.WhenAll(((string[])["jacket-0002-denim", "shirt-0001-tee", "hat-0001-cap"])
            .Select(piece => assets.LoadAssetAsync<Sprite>(piece + "_skin0000_thumbnail")));
        view.Node.Borrow(pictures.Select(picture => (Ref)picture));
        (string, ItemDetailData)[] items =
        [
            ("jacket", new("Golden hour jacket", pictures[0].Item, "mira", "june",
                "One of a hundred, sewn for the first summer of the festival.", null, isNft: true, isEditable: false)),
            ("shirt", new("Picnic tee", pictures[1].Item, "june", "june", "Daisies on everything.", 1798070400, isNft: false, isEditable: true)),
            ("hat", new("", pictures[2].Item, "june", "june", "", 1798070400, isNft: true, isEditable: true)),
        ];
        var next = 0;
        view.MultiOptionButtonClicked += ShowNext;
        ShowNext();

        void ShowNext()
        {
            var (id, data) = items[next++ % items.Length];
            view.SetupItem(id, data);
        }
    }
}
