/*
 * Lays out a page with a snapping carousel of pieces, a name, a pagination and two buttons, and
 * hands the clicks on to the screen's behaviour. Build makes the widgets and stores them in the
 * screen's fields. OnScreenInitialized reads the two button fields, so Build has to have run by
 * then.
 */
using Moxaris.Engine.Motion;
using Moxaris.Engine.Text;
using Moxaris.Screens;
using Moxaris.UI.Behaviours;
using Moxaris.UI.Widgets;

namespace Moxaris.UI.Screens;

/// <summary>Presents pieces that the user has bought, to design something from them.</summary>
public sealed class NewItemsAvailableScreen : TavrelScreen<NewItemsAvailableBehaviour>, IScreenLayout<NewItemsAvailableScreen>
{
    /// <summary>
    /// Goes into both the size given to the collection and the spacing of its layout, so the two
    /// change together.
    /// </summary>
    private const int Gap = 16;

    [Authored] public MoxarisButton CloseButton = null!;
    [Authored] public OutlineButton CustomizeButton = null!;
    [Authored] public CollectionView CarouselView = null!;
    [Authored] public CarouselLayout CarouselLayout = null!;
    [Authored] public Pagination Pagination = null!;
    [Authored] public CarouselWardrobeAssetView AssetView = null!;
    [Authored] public Text PieceName = null!;

    public static void Build(NewItemsAvailableScreen screen, Node root)
    {
        var page = Area.Page(root, StyleSheet.Light, StyleSheet.Gap);
        screen.CloseButton = page.BackButton("Close", "close");
        page.Label("Title", "New in your closet", StyleSheet.Headline);
        // Cells are copies of one that isn't shown itself.
        screen.AssetView = CarouselWardrobeAssetView.Make(new(root, StyleSheet.Light), "Piece");
        screen.CarouselView = page.Collection<CarouselLayout>("Pieces", CarouselWardrobeAssetView.Width + Gap, set =>
        {
            (set.Spacing, set.LoadedBufferOffset) = (Gap, 2);
            (set.Shape.CurveRadius, set.Shape.ScaleDistance, set.Shape.ScaleCurve) = (2600, 400, Curve.Line(0, 0.8f, 1, 1));
        }, scrolling => scrolling.SnappingEnabled = true);
        // The collection was made with this layout as its type argument, so the layout is fetched
        // from it, and only after CarouselView is set.
        screen.CarouselLayout = screen.CarouselView.Get<CarouselLayout>()!;
        screen.PieceName = page.Label("Name", "", StyleSheet.Title, align: HorizontalAlign.Center);
        screen.Pagination = page.Pagination("Pages");
        page.Label("Text", "Make one of your own from it.", StyleSheet.Body, page.Colors.SecondText, HorizontalAlign.Center);
        page.Gap(StyleSheet.Gap);
        screen.CustomizeButton = page.MainButton("Customize", "Customize");
    }

    protected override void OnScreenInitialized()
    {
        // The handler doesn't wait: closing runs on as a task that nobody awaits.
        CloseButton.onClick.Add(() => Logic.OnCloseButtonClick().Forget());
        CustomizeButton.onClick.Add(() => Logic.OnGotItClick());
    }
}
