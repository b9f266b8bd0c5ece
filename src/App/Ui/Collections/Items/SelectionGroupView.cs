namespace Moxaris.UI.ViewableCollections;

/// <summary>Items that can be selected, and the list that shows them.</summary>
public class SelectionGroupView<TItem, TGroup> where TGroup : IItemViewSelectionGroup<TItem>
{
    public SelectionGroupView(TGroup selectionGroup, IViewableCollection<TItem> viewableCollection)
    {
        if (viewableCollection.Template is not ISelectableItemView<TItem>)
            throw new ArgumentException("[SelectionGroupView] The item view template of the collection must extend ISelectableItemView.");
        (SelectionGroup, ViewableCollection) = (selectionGroup, viewableCollection);
    }

    public TGroup SelectionGroup { get; }

    public IViewableCollection<TItem> ViewableCollection { get; }

    /// <summary>A list, or several of which one shows the items at a time. A former one is emptied.</summary>
    public ICollectionDisplay? View
    {
        get;
        set
        {
            if (field != value && field != null)
            {
                // The views leave the group on their way out.
                if (field.Collection == ViewableCollection) field.Collection = null;
                field.LoadedItemView -= OnLoaded;
                field.UnloadingItemView -= OnUnloading;
            }
            if (field != value && value != null)
            {
                value.LoadedItemView += OnLoaded;
                value.UnloadingItemView += OnUnloading;
            }
            field = value;
            if (value != null) value.Collection = ViewableCollection;
        }
    }

    public void ShowView(CollectionView collectionView, IEnumerable<TItem> items)
    {
        ClearView();
        View = collectionView;
        ViewableCollection.AddRange(items);
    }

    public void ClearView()
    {
        ViewableCollection.Clear();
        if (View is CollectionView) View = null;
    }

    /// <summary>Brings the item into view, or the start of the list when it has no such item.</summary>
    public void FocusItem(TItem item, bool? smoothTransition = null)
    {
        if (ViewableCollection.TryGetIndexFromItem(item, out var index)) View?.ActiveView?.FocusItem(index, smoothTransition);
        else View?.ActiveView?.ScrollHandler?.ScrollBehaviour.ResetScroll();
    }

    private void OnLoaded(ItemView view)
    {
        if (view is ISelectableItemView<TItem> selectable) SelectionGroup.RegisterView(selectable);
    }

    private void OnUnloading(ItemView view)
    {
        if (view is ISelectableItemView<TItem> selectable) SelectionGroup.UnregisterView(selectable);
    }
}

/// <summary>Items of which one can be selected.</summary>
public class SingleSelectionGroupView<T>(IViewableCollection<T> viewableCollection)
    : SelectionGroupView<T, ItemViewSingleSelectionGroup<T>>(new(), viewableCollection)
{
    public SingleSelectionGroupView(ICollectionDisplay view, IViewableCollection<T> viewableCollection) : this(viewableCollection) => View = view;

    public event Action<T?>? ItemSelected { add => SelectionGroup.ItemSelected += value; remove => SelectionGroup.ItemSelected -= value; }

    /// <summary>The selection stays as it is until somebody sets it.</summary>
    public event Action<T>? ItemClicked { add => SelectionGroup.ItemClicked += value; remove => SelectionGroup.ItemClicked -= value; }

    public T? SelectedItem { get => SelectionGroup.SelectedItem; set => SelectionGroup.SelectedItem = value; }

    public void FocusSelectedItem(bool? smoothTransition = null) => FocusItem(SelectedItem!, smoothTransition);
}

/// <summary>Makes the views out of a template. It ends with its owner, who disposes it.</summary>
public sealed class SingleSelectionGroupViewFromTemplate<T> : SingleSelectionGroupView<T>, IDisposable
{
    private readonly PooledItemViewFactory<T> factory;

    public SingleSelectionGroupViewFromTemplate(ICollectionDisplay view, ItemView<T> template) : this(template) => View = view;

    public SingleSelectionGroupViewFromTemplate(ItemView<T> template) : this(new PooledItemViewFactory<T>(template)) { }

    private SingleSelectionGroupViewFromTemplate(PooledItemViewFactory<T> factory) : base(new ViewableCollection<T>(factory)) => this.factory = factory;

    public void Dispose()
    {
        // Views that come back later would stay in sight.
        View = null;
        factory.Dispose();
    }
}
