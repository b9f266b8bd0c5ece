using System.Numerics;

namespace Moxaris.UI.WheelPanelComponents;

// What changes while the panel grows and shrinks.
public sealed partial class WheelPanel
{
    private CollectionViewTransition? viewsTransition;

    private void OnTransitionStarted(int start, int target) => ShowListOf(start);

    private void OnTransitionUpdated(int start, int target, float lerp)
    {
        SetHeadersRadius(Background.CurrentRadius - HeaderHeight / 2);
        UpdateViewport();
        if (start < Panel.MinState || start >= Panel.MaxState)
        {
            SetCarouselRadius(Background.CurrentRadius);
            if (start == (int)State.Categories) return;
        }
        else if (start == (int)State.Categories)
        {
            UpdateBetweenCategoriesAndCarousel(lerp);
            return;
        }
        else if (start == (int)State.Carousel)
        {
            UpdateBetweenCarouselAndGrid(lerp);
        }
        isShowingCategories = start < 0;
        if (isShowingCategories == areHeadersShowingCategories) return;
        UpdateHeadersAndSwitch();
        SetHeadersAlpha(1);
    }

    private void OnTransitionEnded(int target)
    {
        SetCarouselRadius(Background.Radius);
        UpdateViewport();
        isShowingCategories = target < (int)State.Carousel;
        SetHeadersRadius(target >= (int)State.Grid ? 0 : Background.Radius - HeaderHeight / 2);
        ShowListOf(target);
        if (areHeadersShowingCategories != isShowingCategories) UpdateHeadersAndSwitch();
        SetHeadersAlpha(1);
    }

    /// <summary>The list in which the items rest at that state, without any way there.</summary>
    private void ShowListOf(int state)
    {
        var (list, index) = state >= (int)State.Grid ? (gridView, GridIndex) : (carouselView, CarouselIndex);
        if (index == GridIndex) UnlockGridHeight();
        else LockGridHeight();
        if (viewsTransition is { IsTransitionEnded: false } running) running.FinishTransition(finishOnFrom: running.From == list);
        viewsTransition = null;
        ItemsView.TransitionToView(index, animatedTransition: false);
        if (state >= (int)State.Carousel) list.Node.SiblingIndex = list.Node.Parent!.Children.Count - 1;
    }

    // The row fades out to the middle of the way, where other headers take its place.
    private void UpdateBetweenCategoriesAndCarousel(float lerp)
    {
        if (isShowingCategories != lerp < 0.5f)
        {
            isShowingCategories = !isShowingCategories;
            UpdateHeadersAndSwitch();
        }
        SetHeadersAlpha(TransitionCurve.At(MathF.Abs(lerp - 0.5f) * 2));
    }

    private void UpdateBetweenCarouselAndGrid(float lerp)
    {
        // Items that come on the way would only be seen at its end.
        if (ItemsView.Collection is not { Count: > 0 }) return;
        if (viewsTransition is not { IsTransitionEnded: false }) viewsTransition = ItemsView.ManagedAnimatedTransitionToNextView();
        viewsTransition?.UpdateTransition(viewsTransition.From == gridView ? 1 - lerp : lerp);
    }

    private void UpdateViewport()
    {
        if (Viewport.OrNull() is not { Parent: { } screen } viewport || PanelState > State.Carousel) return;
        viewport.AnchorMin = new(0, Panel.Size / screen.Size.Y);
    }

    private void SetHeadersAlpha(float alpha)
    {
        headersAlpha = alpha;
        foreach (var header in headerViews) header.Alpha = alpha;
    }

    /// <summary>Zero and infinity are flat.</summary>
    private void SetHeadersRadius(float radius)
    {
        if (headersLayout != null) headersLayout.Shape.CurveRadius = radius;
        foreach (var header in headerViews) header.TextRadius = radius;
    }

    /// <param name="background">The carousel runs along the middle of its part of the background.</param>
    private void SetCarouselRadius(float background)
    {
        if (carouselLayout != null) carouselLayout.Shape.CurveRadius = background - HeaderHeight - CarouselHeight / 2;
    }

    // As high as it will be when the panel arrives, so that its items don't move on the way.
    private void LockGridHeight()
    {
        var rect = gridView.RectTransform;
        (rect.AnchorMin, rect.AnchorMax, rect.OffsetMin, rect.OffsetMax) = (Vector2.Zero, Vector2.UnitX, Vector2.Zero, Vector2.Zero);
        rect.OffsetMax = new(0, Panel.GetStateSize((int)State.Grid) - HeaderHeight);
        // Above the panel, presses are on the avatar.
        gridView.Get<Image>()!.IsHitTarget = false;
    }

    private void UnlockGridHeight()
    {
        gridView.RectTransform.Fill();
        gridView.Get<Image>()!.IsHitTarget = true;
    }
}
