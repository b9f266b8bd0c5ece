/*
 * Colours a number cell by the kind of list it is in and by whether it is in focus. The cell
 * listens to the focus of its present list and recolours itself when that changes. During a
 * transition between two lists it blends between the colours it has in each.
 */
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.UI.ViewableCollections;

namespace Moxaris.UI.ViewableLayouts;

/// <summary>Has another colour in each kind of list, but for the one in focus.</summary>
public sealed class NumberItemView : UI.NumberItemView
{
    [Authored] public Color gridColor, carouselColor;

    private Color originalColor, fromColor, toColor;

    public override void SetCollectionView(CollectionView collectionView)
    {
        // Has to come before the base call: Leave finds the old layout through CollectionView, and
        // a handler left there would go on colouring the cell for a list it is no longer in.
        Leave();
        base.SetCollectionView(collectionView);
        if (collectionView.ScrollableLayout is { } layout) layout.FocusedViewIndexChanged += OnFocusChanged;
        background.Color = ColorIn(collectionView, collectionView.ScrollableLayout?.FocusedViewIndex);
    }

    public override void Unbind()
    {
        Leave();
        base.Unbind();
    }

    /// <summary>
    /// Fixes both ends of the blend once, at the start, so that the updates only have to mix them.
    /// </summary>
    public override void OnCollectionViewTransitionStarted(
        IViewableCollection collection, CollectionView from, CollectionView to, int? fromFocusedViewIndex, int? toFocusedViewIndex) =>
        (fromColor, toColor) = (ColorIn(from, fromFocusedViewIndex), ColorIn(to, toFocusedViewIndex));

    /// <summary>
    /// The evaluated value is clamped because a curve can overshoot: 1.2 counts as 1 and gives
    /// exactly the target colour.
    /// </summary>
    public override void OnCollectionViewTransitionUpdate(
        IViewableCollection collection, CollectionView from, CollectionView to, float linearLerp, float evaluatedLerp) =>
        background.Color = Color.Lerp(fromColor, toColor, Math.Clamp(evaluatedLerp, 0, 1));

    protected override void OnCreated() => originalColor = background.Color;

    private void Leave()
    {
        if (CollectionView?.ScrollableLayout is { } layout) layout.FocusedViewIndexChanged -= OnFocusChanged;
    }

    private void OnFocusChanged(int focusedViewIndex) => background.Color = ColorIn(CollectionView, focusedViewIndex);

    /// <summary>
    /// Focus goes before the kind of list: with index 3 in focus, cell 3 of a carousel has the
    /// original colour and cell 4 the carousel's. Without a known layout the original colour is
    /// used too.
    /// </summary>
    private Color ColorIn(CollectionView? list, int? focusedViewIndex) => focusedViewIndex == ViewIndex ? originalColor : list?.Layout switch
    {
        GridLayout => gridColor,
        CarouselLayout => carouselColor,
        _ => originalColor,
    };
}

/// <summary>The same number as a text, in the lists of the app.</summary>
public sealed class StringItemView : UI.StringItemView;
