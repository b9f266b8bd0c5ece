/*
 * Shows a garment in two looks, one for a carousel and one for a grid, and blends between them
 * while the layout changes. The base class handles loading and presses; this one passes a press on
 * as an event and shows whether the garment comes in pieces. TemplateCell builds such a cell in
 * code, with an empty place in each look that tells where the icon goes.
 */
using Moxaris.Models;
using Moxaris.UI.ViewableCollections;
using Moxaris.UI.Widgets;

namespace Moxaris.CustomWearables.View;

/// <summary>It looks a little different alone in a carousel and among many in a grid.</summary>
public sealed class UgcTemplateView : TemplateView
{
    [Authored] public RectTransform carouselIconTransform = null!, gridIconTransform = null!;
    [Authored] public CanvasGroup carouselGroup = null!, gridGroup = null!;

    /// <summary>Say that the garment comes in pieces.</summary>
    [Authored] public Node carouselGenerativeIcon = null!, gridGenerativeIcon = null!;

    private RtInterpolation? places;

    /// <summary>
    /// Carries the handle that the cell owns and disposes at the next Bind or Unbind, so listeners
    /// shouldn't count on it for longer.
    /// </summary>
    public event Action<Ref<UgcTemplate>>? Clicked;

    public override void SetCollectionView(CollectionView collectionView)
    {
        base.SetCollectionView(collectionView);
        ShowLayout(collectionView.Layout is GridLayout ? 1 : 0);
    }

    /// <summary>
    /// For a change between grid and carousel. At 0.25, leaving the grid gives a share of 0.75, and
    /// entering it gives 0.25.
    /// </summary>
    public override void OnCollectionViewTransitionUpdate(IViewableCollection collection,
        CollectionView from, CollectionView to, float linearLerp, float evaluatedLerp) =>
        ShowLayout(from.Layout is GridLayout ? 1 - evaluatedLerp : evaluatedLerp);

    protected override void OnClicked(Ref<UgcTemplate> template) => Clicked?.Invoke(template);

    protected override void ShowTemplate(Ref<UgcTemplate> template)
    {
        base.ShowTemplate(template);
        // With no garment loaded the pattern doesn't match, so both marks are off while the cell
        // is empty.
        carouselGenerativeIcon.IsActive = gridGenerativeIcon.IsActive = template.Item is { } known && !known.IsBasic();
    }

    /// <param name="grid">1 among many, 0 alone.</param>
    private void ShowLayout(float grid)
    {
        places ??= new(carouselIconTransform, gridIconTransform);
        // One icon moves between the two places, while the groups around it fade against each
        // other: a share of 0.25 gives the carousel 0.75 and the grid 0.25.
        places.ApplyInterpolation(grid, icon.Rect);
        (carouselGroup.Alpha, gridGroup.Alpha) = (1 - grid, grid);
    }
}

public static class TemplateCells
{
    public static UgcTemplateView TemplateCell(this Area area, string name, float width, float height)
    {
        const float Wide = 12, Narrow = 10;
        var cell = area.Free(name);
        // Returned inactive, so whoever uses the cell has to turn it on.
        cell.Node.IsActive = false;
        cell.Rect.SizeDelta = new(width, height);
        cell.Node.Add<Panel>(set => (set.Color, set.CornerRadius) = (area.Colors.Raised, StyleSheet.CardCorner));
        var (alone, among) = (cell.Free("Alone"), cell.Free("Among"));
        var (alonePlace, amongPlace) = (alone.Free("Place"), among.Free("Place"));
        // Both looks fill the cell, and each holds a place with its own margin. In a cell 100
        // wide, the icon gets 100 - 2 * 12 = 76 in the carousel and 100 - 2 * 10 = 80 in the grid.
        foreach (var (place, inset) in (ReadOnlySpan<(Area, float)>)[(alone, 0), (among, 0), (alonePlace, Wide), (amongPlace, Narrow)])
            place.Rect.Fill(inset, inset, inset, inset);
        // Not a hit target, so presses on the picture go to the cell's button. Its place isn't set
        // here, as ShowLayout does that.
        var picture = cell.Free("Picture").Node.Add<Image>(set => (set.Fit, set.IsHitTarget) = (PictureFit.Whole, false));
        var waiting = cell.Icon("Waiting", "checkroom", area.Colors.Line, 48);
        var button = cell.Node.Add<MoxarisButton>();
        return cell.Node.Add<UgcTemplateView>(set =>
        {
            (set.button, set.icon, set.placeHolder) = (button, picture, waiting.Node);
            (set.carouselIconTransform, set.gridIconTransform) = (alonePlace.Rect, amongPlace.Rect);
            (set.carouselGroup, set.gridGroup) = (alone.Node.Add<CanvasGroup>(), among.Node.Add<CanvasGroup>());
            (set.carouselGenerativeIcon, set.gridGenerativeIcon) = (alone.Mark("Pieces", "layers").Node, among.Mark("Pieces", "layers").Node);
        });
    }
}
