/*
 * Fills a list with numbers and keeps the same numbers as texts at hand, so that it can change
 * from one to the other. OnCreated makes a pooled factory and a collection for each type, OnStart
 * fills both and shows the one that is asked for, and OnUpdate carries out later changes of
 * DemoType and fits the padding strips to the grid. Derived classes connect this to a certain kind
 * of list through Shown, GridPadding and FollowCarousel. The templates have to be set before
 * OnCreated, because the factories are made from them.
 */
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;
using Moxaris.UI.ViewableCollections;

namespace Moxaris.UI;

public enum GridScrollViewDemoType { Integers, Strings }

/// <summary>Puts numbers, or the same numbers as texts, into a list, and changes between them whenever <see cref="DemoType"/> changes.</summary>
public abstract class NumbersDemo : Component
{
    /// <summary>
    /// Set by each assignment to DemoType and cleared by the next update, so several changes in
    /// between lead to one swap.
    /// </summary>
    private bool needsUpdate;

    public NumberItemView IntegerTemplate { get; set; } = null!;

    public StringItemView StringTemplate { get; set; } = null!;

    public int InitialCollectionSize { get; set; } = 100;

    /// <summary>Show how much room a grid leaves at each side, as long as it has any.</summary>
    public RectTransform? PaddingTop { get; set; }

    public RectTransform? PaddingBottom { get; set; }

    public RectTransform? PaddingLeft { get; set; }

    public RectTransform? PaddingRight { get; set; }

    public GridScrollViewDemoType DemoType
    {
        get;
        // Only takes note of the change, because the set-up assigns the type before the
        // collections exist.
        set => (field, needsUpdate) = (value, true);
    }

    public PooledItemViewFactory<int> IntFactory { get; private set; } = null!;

    public PooledItemViewFactory<string> StringFactory { get; private set; } = null!;

    public ViewableCollection<int> IntegerItems { get; private set; } = null!;

    public ViewableCollection<string> StringItems { get; private set; } = null!;

    protected abstract IViewableCollection? Shown { get; set; }

    /// <summary>Null in lists that aren't grids.</summary>
    protected abstract Padding? GridPadding { get; }

    /// <summary>
    /// Compares with what is shown, so calling it again for the same type does nothing.
    /// </summary>
    public void OnDemoTypeChanged()
    {
        if (DemoType == GridScrollViewDemoType.Integers && Shown != IntegerItems)
        {
            Shown = IntegerItems;
            // Comes after the swap, so that cells of the old type that return to their pool on the
            // way can be cleared as well.
            StringFactory.ClearPool();
        }
        else if (DemoType == GridScrollViewDemoType.Strings && Shown != StringItems)
        {
            Shown = StringItems;
            IntFactory.ClearPool();
        }
    }

    /// <summary>Has the carousel, if it is one, tell of each item that comes to its middle.</summary>
    protected abstract void FollowCarousel(Action<int> tell);

    protected override void OnCreated()
    {
        (IntFactory, StringFactory) = (new(IntegerTemplate), new(StringTemplate));
        (IntegerItems, StringItems) = (new(IntFactory), new(StringFactory));
    }

    protected override void OnStart()
    {
        // Both collections are filled, whatever the type, and before either is shown. A size of 3
        // gives 0, 1, 2 and "0", "1", "2"; a size of 0 leaves both empty.
        IntegerItems.AddRange(Enumerable.Range(0, InitialCollectionSize));
        StringItems.AddRange(Enumerable.Range(0, InitialCollectionSize).Select(number => $"{number}"));
        FollowCarousel(index => Engine.Log.Info($"Carousel index changed to: {index}"));
        OnDemoTypeChanged();
    }

    protected override void OnUpdate()
    {
        if (needsUpdate)
        {
            needsUpdate = false;
            OnDemoTypeChanged();
        }
        // Lists without grid padding have no strips to fit.
        if (GridPadding is not { } padding) return;
        // Read anew at each update, so the strips follow a padding that changes. Each one grows
        // inwards from its side: a top padding of 8 puts the lower edge of its strip 8 below the
        // top.
        PaddingTop?.OffsetMin = new(0, -padding.Top);
        PaddingBottom?.OffsetMax = new(0, padding.Bottom);
        PaddingLeft?.OffsetMax = new(padding.Left, 0);
        PaddingRight?.OffsetMin = new(-padding.Right, 0);
    }

    protected override void OnDestroyed()
    {
        IntFactory.Dispose();
        StringFactory.Dispose();
    }
}

/// <summary>The numbers in one of the older lists.</summary>
public sealed class CollectionViewsDemo : NumbersDemo
{
    public ScrollCollectionView View { get; set; } = null!;

    /// <summary>
    /// The older view is read through Items but has to be given a new collection through LoadItems.
    /// </summary>
    protected override IViewableCollection? Shown { get => View.Items; set => View.LoadItems(value); }

    /// <summary>
    /// The cast gives null for any other view, a carousel for one, and so OnUpdate leaves the
    /// strips alone.
    /// </summary>
    protected override Padding? GridPadding => (View as GridCollectionView)?.Padding;

    protected override void FollowCarousel(Action<int> tell)
    {
        if (View is CarouselCollectionView carousel) carousel.CurrentItemChanged += tell;
    }
}
