/*
 * Gives ListScene a grid to show its pieces in: Cell makes the template of one piece, and AddList
 * makes the collection that lays them out.
 */
using Moxaris.Engine.Ui;
using Moxaris.UI;
using Moxaris.UI.ViewableCollections;

namespace Moxaris.Gallery;

public sealed class GridListScene : ListScene
{
    private const int Size = 86, Gap = 10;

    public override string Steps => """
        see Grid 1
        scroll Grid -3
        step 0.5
        drag 200,800 200,100 0.06
        drag 200,800 200,100 0.06
        step 0.5
        tap Piece
        tap Five
        see Grid 5
        tap None
        see Nothing Nothing here yet.
        """;

    protected override string Title => "A grid";

    /// <summary>
    /// Each cell is 86 wide and 106 high.
    /// </summary>
    private protected override ItemView<Piece> Cell(Area page) => PieceCell.Template(page, Size, Size + 20);

    private protected override ICollectionDisplay AddList(Area page)
    {
        // 86 + 10 + 20 is 116, the height of a cell and the gap below it, so it has to change
        // together with Cell.
        var grid = page.Collection<UI.GridLayout>("Grid", Size + Gap + 20, set =>
        {
            set.Spacing = new(Gap);
            (set.ChildAlignment, set.LoadedBufferOffset) = (ChildAlignment.UpperLeft, 2);
        });
        // It runs on below the lower edge of the page.
        grid.Get<RectMask>()!.Padding = new(-StyleSheet.Margin, 0, -StyleSheet.Margin, -StyleSheet.BottomInset);
        return grid;
    }
}
