namespace Moxaris.UI.ViewableCollections;

/// <summary>Takes back a view that is no longer needed.</summary>
public delegate void ItemViewDisposeHandler(ItemView itemView);

/// <summary>
/// Shows one item of a collection: a cell, a card, a row. Views are used again for other items, so whatever one starts
/// for its item goes by <see cref="GetBindingCancellationToken"/>.
/// </summary>
public abstract class ItemView : Component, IDisposable
{
    private CancellationTokenSource binding = new();

    /// <summary>Null while the view shows nothing.</summary>
    public virtual object? Item { get; protected set; }

    /// <summary>Where it stands in its collection view. In a loop that may be beyond the number of items, or below zero.</summary>
    public int ViewIndex { get; protected internal set; }

    /// <summary>The list that shows it now.</summary>
    public CollectionView? CollectionView { get; protected set; }

    /// <summary>Without one, a view that is given back is destroyed.</summary>
    public ItemViewDisposeHandler? DisposeHandler { get; protected set; }

    public RectTransform RectTransform => Node.Rect!;

    /// <summary>Waits in a pool, where it can't be given back once more.</summary>
    internal bool IsIdle { get; set; }

    /// <summary>Cancelled when the view gets another item, or none.</summary>
    public CancellationToken GetBindingCancellationToken() => binding.Token;

    public virtual void Bind(object? item, int viewIndex)
    {
        CancelBinding();
        (Item, ViewIndex) = (item, viewIndex);
    }

    public virtual void Unbind()
    {
        CancelBinding();
        (Item, CollectionView, ViewIndex) = (null, null, 0);
    }

    public virtual void SetDisposeHandler(ItemViewDisposeHandler? disposeHandler) => DisposeHandler = disposeHandler;

    /// <summary>Comes after the view got its item, and again when another list takes it over.</summary>
    public virtual void SetCollectionView(CollectionView collectionView) => CollectionView = collectionView;

    /// <summary>The view sets out from one list to another. Lists that don't scroll have no view index in focus.</summary>
    public virtual void OnCollectionViewTransitionStarted(
        IViewableCollection collection, CollectionView from, CollectionView to, int? fromFocusedViewIndex, int? toFocusedViewIndex) { }

    public virtual void OnCollectionViewTransitionUpdate(
        IViewableCollection collection, CollectionView from, CollectionView to, float linearLerp, float evaluatedLerp) { }

    public virtual void OnCollectionViewTransitionEnded(IViewableCollection collection, CollectionView target) { }

    /// <summary>Gives the view back to whoever made it.</summary>
    public virtual void Dispose()
    {
        CancelBinding();
        if (DisposeHandler != null) DisposeHandler(this);
        else Node.Destroy();
        GC.SuppressFinalize(this);
    }

    protected override void OnReleased() => Unbind();

    private void CancelBinding()
    {
        var ended = binding;
        binding = new();
        ended.Cancel();
    }
}

/// <inheritdoc cref="ItemView"/>
public abstract class ItemView<T> : ItemView
{
    public new virtual T Item { get; private set; } = default!;

    public virtual void Bind(T item, int viewIndex)
    {
        Item = item;
        base.Bind(item, viewIndex);
    }

    public sealed override void Bind(object? item, int viewIndex)
    {
        if (item is not T known)
            throw new ArgumentException($"Tried binding an unsupported item type: {item?.GetType()}. The supported item type is: {typeof(T)}");
        Bind(known, viewIndex);
    }

    public override void Unbind()
    {
        base.Unbind();
        Item = default!;
    }
}
