/*
 * Shows a garment's number in a grid and hides it in other layouts, and sends a press on to
 * TemplateChoice. The base class loads the garment and calls OnClicked once it is there. Layout is
 * a share from 0 to 1, which places the button between two authored spots and fades the number.
 */
using Moxaris.CustomWearables.View;
using Moxaris.Engine.Text;
using Moxaris.Models;
using Moxaris.UI.ViewableCollections;

namespace Moxaris.UI.ItemViews;

/// <summary>A garment with its number, which only shows in a grid. A press leads to the editor.</summary>
public sealed class UgcTemplateView : TemplateView
{
    [Authored] public RectTransform _nonGridButtonTransform = null!, _gridButtonTransform = null!;
    [Authored] public Text _indexLabel = null!;

    private RtInterpolation? places;

    public override void SetCollectionView(CollectionView collectionView)
    {
        base.SetCollectionView(collectionView);
        ShowNumber(collectionView.Collection!);
        ShowLayout(collectionView.Layout is GridLayout ? 1 : 0);
    }

    public override void OnCollectionViewTransitionStarted(IViewableCollection collection,
        CollectionView from, CollectionView to, int? fromFocusedViewIndex, int? toFocusedViewIndex) =>
        ShowNumber(collection);

    /// <summary>
    /// Adds up how much of each side is a grid. At 0.25, leaving a grid gives 0.75, entering one
    /// gives 0.25, and going from grid to grid gives 0.75 + 0.25 = 1, so the number stays fully
    /// visible.
    /// </summary>
    public override void OnCollectionViewTransitionUpdate(IViewableCollection collection,
        CollectionView from, CollectionView to, float linearLerp, float evaluatedLerp) =>
        ShowLayout((from.Layout is GridLayout ? 1 - evaluatedLerp : 0) + (to.Layout is GridLayout ? evaluatedLerp : 0));

    protected override void OnClicked(Ref<UgcTemplate> template) =>
        TemplateChoice.Open(template.Item!, CustomizationAnalyticsEvents.BasicWearableTemplateClickEvent);

    /// <summary>
    /// Indices begin at 0, so the first garment shows 1.
    /// </summary>
    private void ShowNumber(IViewableCollection collection) => _indexLabel.Content = $"{collection.GetIndexFromViewIndex(ViewIndex) + 1}";

    private void ShowLayout(float grid)
    {
        // Made at the first use, when the authored transforms have been set.
        places ??= new(_nonGridButtonTransform, _gridButtonTransform);
        places.ApplyInterpolation(grid, button.Node.Rect!);
        (_indexLabel.Node.IsActive, _indexLabel.Color) = (grid > 0, _indexLabel.Color.WithAlpha(grid));
    }
}
