/*
 * Holds the life cycle of a list's views: they are created from the items, placed, announced by
 * events and disposed of when no longer needed. OldCollectionView rebuilds all views on each
 * refresh, while LazyCollectionView compares the wanted range of view indices with the loaded one
 * and touches only the difference. Subclasses supply the range and the placing. Views pass through
 * Load and Unload, which keep creation, events and disposal in order.
 */
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;

namespace Moxaris.UI.ViewableCollections;

public interface ICollectionView
{
    IViewableCollection? Items { get; }

    int ItemCount { get; }

    IReadOnlyCollection<ItemView> LoadedItemViews { get; }

    event Action<ItemView>? LoadedItemView;

    event Action<ItemView>? UnloadingItemView;

    void LoadItems(IViewableCollection? items);

    void UnloadItems();

    /// <summary>Puts the view where it belongs.</summary>
    void UpdatedItemViewLayout(ItemView itemView);

    void RefreshViewOnNextFrame();

    void RefreshView();

    void ClearView();
}

/// <summary>
/// A list that makes, places and gives back its views itself. The app's lists are <see cref="CollectionView"/>s, which
/// leave that to parts of their own.
/// </summary>
public abstract class OldCollectionView : Component, ICollectionView
{
    private readonly List<ItemView> itemViews = [];

    public IViewableCollection? Items { get; private set; }

    public int ItemCount => Items?.Count ?? 0;

    /// <summary>Whether the list is laid out anew when its size changes.</summary>
    public bool ListenToTransformUpdates { get; set; } = true;

    public virtual IReadOnlyCollection<ItemView> LoadedItemViews => itemViews;

    protected RectTransform RectTransform => Node.Rect!;

    public event Action<ItemView>? LoadedItemView;

    public event Action<ItemView>? UnloadingItemView;

    public abstract void UpdatedItemViewLayout(ItemView itemView);

    public virtual void LoadItems(IViewableCollection? items)
    {
        // Loading the same collection again changes nothing, so the views stay.
        if (items == Items) return;
        if (Items != null) Items.ItemsChanged -= OnItemsChanged;
        // The views go back to where they came from before others take their places.
        ClearView();
        Items = items;
        // The old collection was let go of above; otherwise its changes would still refresh this
        // list.
        if (Items != null) Items.ItemsChanged += OnItemsChanged;
        // The wait lets an override finish its own work after this call, such as the layout
        // numbers of a scrolling list, before views are made. A disabled list gets its views in
        // OnEnabled.
        if (IsActiveAndEnabled) RefreshViewOnNextFrame();
    }

    public virtual void UnloadItems() => LoadItems(null);

    public void RefreshViewOnNextFrame()
    {
        if (Node.IsActiveInHierarchy) NextFrame(RefreshView).Forget();
    }

    public virtual void RefreshView()
    {
        ClearView();
        for (var i = 0; i < ItemCount; i++) itemViews.Add(Load(i));
    }

    public virtual void ClearView()
    {
        foreach (var view in itemViews) Unload(view);
        itemViews.Clear();
    }

    protected virtual void OnItemsChanged() => RefreshView();

    protected virtual void OnRectTransformChanged() { }

    protected ItemView Load(int viewIndex)
    {
        // Needs Items to be set. The view is placed before the event, so handlers find it in its
        // position.
        var view = Items!.CreateItemView(viewIndex, Node);
        UpdatedItemViewLayout(view);
        LoadedItemView?.Invoke(view);
        return view;
    }

    protected void Unload(ItemView view)
    {
        // Those in a list that is destroyed go with it.
        if (!view.IsAlive()) return;
        // Raised before the view is disposed of, so handlers can still read and reset it.
        UnloadingItemView?.Invoke(view);
        view.Dispose();
    }

    protected override void OnCreated() => RectTransform.SizeChanged += () =>
    {
        if (ListenToTransformUpdates) OnRectTransformChanged();
    };

    protected override void OnEnabled() => RefreshView();

    protected override void OnDisabled()
    {
        // Clears only if the component alone was disabled. If the node is hidden, the views stay
        // until the next refresh deals with them.
        if (Node.IsActiveInHierarchy) NextFrame(ClearView).Forget();
    }

    protected override void OnDestroyed() => ClearView();

    private async Task NextFrame(Action action)
    {
        await Waits.NextFrame(Lifetime);
        action();
    }
}

/// <summary>Has only those views that are in sight.</summary>
public abstract class LazyCollectionView : OldCollectionView
{
    /// <summary>
    /// Keyed by view index, which in a looping list can be negative or beyond ItemCount. Keys lie
    /// within LoadedIndex and LoadedCount, on which the loop in RefreshView relies to find those to
    /// drop.
    /// </summary>
    private readonly Dictionary<int, ItemView> loadedItemViews = [];

    public int LoadedIndex { get; private set; }

    public int LoadedCount { get; private set; }

    public override IReadOnlyCollection<ItemView> LoadedItemViews => loadedItemViews.Values;

    private int LoadedEndIndex => LoadedIndex + LoadedCount;

    /// <summary>
    /// Going from views 0 to 4 to views 2 to 6 unloads 0 and 1, loads 5 and 6 and keeps the others.
    /// </summary>
    public override void RefreshView()
    {
        GetLoadedRange(out var start, out var count);
        // The range of a looping list isn't limited by its items, and Load can't make a view
        // without any.
        if (ItemCount == 0) count = 0;
        for (var i = LoadedIndex; i < LoadedEndIndex; i++)
            if (i < start || i >= start + count) Forget(i);
        (LoadedIndex, LoadedCount) = (start, count);
        for (var i = start; i < start + count; i++)
            if (!loadedItemViews.ContainsKey(i)) loadedItemViews[i] = Load(i);
        // Kept views move too, since their positions depend on more than their index, such as the
        // scrolling position.
        foreach (var view in loadedItemViews.Values) UpdatedItemViewLayout(view);
    }

    public override void ClearView()
    {
        foreach (var view in loadedItemViews.Values) Unload(view);
        loadedItemViews.Clear();
        (LoadedIndex, LoadedCount) = (0, 0);
    }

    protected abstract void GetLoadedRange(out int start, out int count);

    protected override void OnItemsChanged()
    {
        // Only views whose item at that index is now another are dropped; RefreshView fills the
        // holes. With no items left the loop is skipped, as RefreshView then drops them all.
        for (var i = LoadedIndex; ItemCount > 0 && i < LoadedEndIndex; i++)
            if (loadedItemViews.TryGetValue(i, out var view) && !Equals(view.Item, Items!.GetItemAtViewIndex(i))) Forget(i);
        RefreshView();
    }

    private void Forget(int viewIndex)
    {
        if (loadedItemViews.Remove(viewIndex, out var view)) Unload(view);
    }
}
