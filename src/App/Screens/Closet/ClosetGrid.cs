/*
 * Shows the closet as a grid of pictures: ClosetGrid builds each cell with its button and image,
 * and ClosetCell loads the thumbnail for the id of its item.
 */
using Moxaris.Engine.Text;
using Moxaris.UiDataProviders.Outfits;
using Moxaris.UI.Scroller;

namespace Moxaris.Screens;

/// <summary>A piece of the closet by its id. What it is comes when its cell is near.</summary>
public sealed class ClosetItem(string id)
{
    public string Id => id;
}

/// <summary>The pieces of the closet, three in a row.</summary>
public sealed class ClosetGrid : PictureGrid<ClosetItem, ClosetCell>
{
    protected override int Columns => 3;

    protected override float CellHeight => 128;

    protected override void MakeCell(Area cell)
    {
        const float Inset = 10;
        cell.Box("Ground", cell.Colors.Raised, StyleSheet.SmallCorner).Rect.Fill();
        var picture = cell.Free("Picture").Node.Add<Image>(set => (set.Fit, set.IsHitTarget) = (PictureFit.Whole, false));
        picture.Rect.Fill(Inset, Inset, Inset, Inset);
        // The picture takes no hits, so this clear image gives the cell's own node, which carries
        // the button, a surface to press.
        cell.Node.Add<Image>(set => set.Color = Color.Clear);
        var press = cell.Node.Add<Button>();
        cell.Node.Add<ClosetCell>(set => (set.button, set.picture) = (press, picture));
    }
}

public sealed class ClosetCell : PictureCell<ClosetItem>
{
    protected override async Task<Ref<Sprite>> LoadPicture(ClosetItem item)
    {
        var piece = await ServiceManager.Get<IUserClosetUiDataProvider>()!.GetDataAsync(item.Id);
        // The sprite belongs to the loaded piece, so the piece must live as long as the returned
        // ref and goes along with it. Only a piece without a thumbnail is disposed here.
        if (piece.Item?.Thumbnail is { } sprite) return CreateRef.FromDependentResource(sprite, (Ref)piece);
        piece.Dispose();
        return default;
    }
}
