/*
 * Shows pieces in a curved, looping list that snaps into place, with a label below for the piece
 * in focus. The base scene supplies the group of items and asks here for the cell and the list;
 * the list's events then keep the label up to date.
 */
using Moxaris.Engine.Motion;
using Moxaris.Engine.Text;
using Moxaris.UI;
using Moxaris.UI.ViewableCollections;

namespace Moxaris.Gallery;

/// <summary>A bent line that has no end. What comes to rest in its middle is named below.</summary>
public sealed class CarouselScene : ListScene
{
    private const int Size = 120, Gap = 12;

    public override string Steps => """
        see Carousel 1
        drag 300,400 60,400 0.06
        step 1
        drag 60,400 380,400 0.06
        step 1
        tap One
        see Carousel 1
        """;

    protected override string Title => "A carousel";

    private protected override ItemView<Piece> Cell(Area page) => PieceCell.Template(page, Size, Size + 30);

    private protected override ICollectionDisplay AddList(Area page)
    {
        var carousel = page.Collection<CarouselLayout>("Carousel", Size + Gap, set =>
        {
            (set.LoopsBack, set.Spacing, set.LoadedBufferOffset) = (true, Gap, 4);
            (set.Shape.CurveRadius, set.Shape.ScaleDistance) = (460, 300);
            set.Shape.ScaleCurve = Curve.Line(0, 0.75f, 1, 1);
        }, scrolling => scrolling.SnappingEnabled = true);
        var name = page.Label("Name", "", StyleSheet.Title, align: HorizontalAlign.Center);
        page.Free("Space").Stretched();
        // Items coming and going can change what is in the middle while the focused index stays
        // the same, so these events refresh the name as well.
        carousel.LoadedItemView += _ => ShowName();
        carousel.UnloadingItemView += _ => ShowName();
        carousel.ScrollableLayout!.FocusedViewIndexChanged += _ => ShowName();
        return carousel;

        // A missing or an empty collection both fail the pattern and give an empty name, so no
        // index is looked up then.
        void ShowName() => name.Content = Group.ViewableCollection is { Count: > 0 } shown
            ? shown.GetItemAtViewIndex(carousel.ScrollableLayout!.FocusedViewIndex).Name : "";
    }
}
