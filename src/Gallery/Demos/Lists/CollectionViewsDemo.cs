/*
 * Lets NumbersDemo drive a CollectionView by passing Shown straight through to its Collection; the
 * padding is null without a GridLayout, and focus is followed only when the layout is a
 * CarouselLayout.
 */
using Moxaris.Engine.Ui;
using Moxaris.UI.ViewableCollections;

namespace Moxaris.UI.ViewableLayouts;

/// <summary>The numbers in one of the app's lists.</summary>
public sealed class CollectionViewsDemo : NumbersDemo
{
    public CollectionView CollectionView { get; set; } = null!;

    protected override IViewableCollection? Shown { get => CollectionView.Collection; set => CollectionView.Collection = value; }

    protected override Padding? GridPadding => CollectionView.Get<GridLayout>()?.Padding;

    protected override void FollowCarousel(Action<int> tell)
    {
        if (CollectionView.Layout is CarouselLayout carousel) carousel.FocusedViewIndexChanged += tell;
    }
}
