using System.Collections;
using System.Collections.ObjectModel;
using System.Collections.Specialized;

namespace Moxaris.UI.ViewableCollections;

/// <summary>
/// Items that tell of their changes and know how to be shown. Lists that loop ask for view indices beyond their number,
/// or below zero, which lead round to the items again.
/// </summary>
public interface IViewableCollection : IList, INotifyCollectionChanged
{
    /// <summary>All views of the collection are copies of it.</summary>
    ItemView Template { get; }

    event Action? ItemsChanged;

    /// <summary>Comes before the new view gets its item.</summary>
    event Action<ItemView>? CreatedItemView;

    /// <summary>Adds them all with one notification.</summary>
    void AddRange(IEnumerable items);

    ItemView CreateItemView(int viewIndex, Node? parent = null);

    object? GetItemAtViewIndex(int viewIndex);

    int GetIndexFromViewIndex(int viewIndex);

    bool TryGetIndexFromItem(object? item, out int index);
}

/// <inheritdoc/>
public interface IViewableCollection<T> : IViewableCollection, IList<T>, IReadOnlyList<T>
{
    new ItemView<T> Template { get; }

    /// <inheritdoc cref="IViewableCollection.CreatedItemView"/>
    new event Action<ItemView<T>>? CreatedItemView;

    /// <inheritdoc cref="IViewableCollection.AddRange"/>
    void AddRange(IEnumerable<T> items);

    new ItemView<T> CreateItemView(int viewIndex, Node? parent = null);

    new T GetItemAtViewIndex(int viewIndex);

    bool TryGetIndexFromItem(T item, out int index);

    // Both parents have these.

    new T this[int index] { get; set; }

    new void RemoveAt(int index);

    new int Count { get; }

    new bool IsReadOnly { get; }

    new void Clear();
}

public class ViewableCollection<T> : ObservableCollection<T>, IViewableCollection<T>
{
    private readonly Dictionary<Action<ItemView>, Action<ItemView<T>>> untypedHandlers = [];

    public ViewableCollection(IItemViewFactory<T> itemViewFactory, IEnumerable<T> collection) : base(collection) => ItemViewFactory = itemViewFactory;

    public ViewableCollection(IItemViewFactory<T> itemViewFactory) => ItemViewFactory = itemViewFactory;

    public event Action? ItemsChanged;

    public event Action<ItemView<T>>? CreatedItemView;

    event Action<ItemView>? IViewableCollection.CreatedItemView
    {
        add
        {
            if (value == null) return;
            untypedHandlers[value] = view => value(view);
            CreatedItemView += untypedHandlers[value];
        }
        remove
        {
            if (value != null && untypedHandlers.Remove(value, out var handler)) CreatedItemView -= handler;
        }
    }

    /// <summary>Belongs to whoever made it, as several collections may share one.</summary>
    public IItemViewFactory<T> ItemViewFactory { get; protected set; }

    public ItemView<T> Template => ItemViewFactory.Template;

    ItemView IViewableCollection.Template => Template;

    public bool IsReadOnly => Items.IsReadOnly;

    public void AddRange(IEnumerable<T> items)
    {
        foreach (var item in items) Items.Add(item);
        OnCollectionChanged(new(NotifyCollectionChangedAction.Reset));
    }

    void IViewableCollection.AddRange(IEnumerable items)
    {
        if (items is not IEnumerable<T> known)
            throw new ArgumentException($"Tried to add a range of items of unsupported type: {items?.GetType()}. Supported type is: {typeof(IEnumerable<T>)}");
        AddRange(known);
    }

    public ItemView<T> CreateItemView(int viewIndex, Node? parent = null)
    {
        var item = GetItemAtViewIndex(viewIndex);
        var view = ItemViewFactory.Create(parent) ?? throw new ObjectDisposedException(nameof(ItemViewFactory));
        try
        {
            CreatedItemView?.Invoke(view);
            view.Bind(item, viewIndex);
        }
        catch
        {
            // Nobody else knows of it yet, and it would stay in sight for ever.
            view.Dispose();
            throw;
        }
        return view;
    }

    ItemView IViewableCollection.CreateItemView(int viewIndex, Node? parent) => CreateItemView(viewIndex, parent);

    public T GetItemAtViewIndex(int viewIndex) => Items[GetIndexFromViewIndex(viewIndex)];

    object? IViewableCollection.GetItemAtViewIndex(int viewIndex) => GetItemAtViewIndex(viewIndex);

    public int GetIndexFromViewIndex(int viewIndex) => new IndexLoop(Count).GetNormalisedIndex(viewIndex);

    public bool TryGetIndexFromItem(T item, out int index) => (index = IndexOf(item)) >= 0;

    bool IViewableCollection.TryGetIndexFromItem(object? item, out int index)
    {
        index = -1;
        return item is T known && TryGetIndexFromItem(known, out index);
    }

    protected override void OnCollectionChanged(NotifyCollectionChangedEventArgs e)
    {
        base.OnCollectionChanged(e);
        ItemsChanged?.Invoke();
    }
}
