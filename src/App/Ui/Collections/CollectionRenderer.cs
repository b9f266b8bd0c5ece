using Moxaris.UI.ViewableCollections;

namespace Moxaris.UI;

/// <summary>Sees to it that a window of a collection has its views, and nothing else has.</summary>
public interface ICollectionRenderer
{
    IViewableCollection? Target { get; set; }

    IndexRange RenderedRange { get; }

    /// <summary>In the order of the window. An item that can't be shown leaves a gap.</summary>
    IReadOnlyList<ItemView?> RenderedItemViews { get; }

    /// <summary>Keeps what it holds, whatever it is told to show.</summary>
    bool Frozen { get; set; }

    event Action<ItemView>? CreatedItemView;

    event Action<ItemView>? LoadedItemView;

    event Action<ItemView>? UnloadingItemView;

    ItemView? GetRenderedItemView(int viewIndex);

    T? GetRenderedItemViewAt<T>(int viewIndex) where T : ItemView;

    void Render(int index, int count);

    void Render(IndexRange range);

    void Clear();

    /// <summary>Takes over views that another renderer made, one for each place of the window.</summary>
    void ManualRender(IndexRange range, IEnumerable<ItemView?> itemViews);

    /// <summary>Forgets the views, which another renderer has taken over.</summary>
    void ManualClear();

    /// <summary>Runs the action now, or as soon as all views are in their places.</summary>
    void InvokeWhenNotRendering(Action? action);
}

/// <summary>
/// Views that stay in sight are kept, those that left go back to their factory, and only the missing ones are made.
/// Where they stand is not its concern.
/// </summary>
public sealed class CollectionRenderer : Component, ICollectionRenderer
{
    private readonly DynamicArray<ItemView?> views = new();
    private readonly Queue<Action> afterRenderActions = [];
    [Authored] private bool sortRenderedHierarchy;
    [Authored] private int sortStartIndex;
    private IViewableCollection? target;
    private IndexRange range;
    private int renderingOperations;

    public event Action<ItemView>? CreatedItemView;

    public event Action<ItemView>? LoadedItemView;

    public event Action<ItemView>? UnloadingItemView;

    public IViewableCollection? Target
    {
        get => target;
        set
        {
            if (target == value) return;
            Clear();
            if (target != null) target.CreatedItemView -= OnCreatedItemView;
            target = value;
            if (target != null) target.CreatedItemView += OnCreatedItemView;
        }
    }

    public IndexRange RenderedRange => range;

    public IReadOnlyList<ItemView?> RenderedItemViews => views;

    public bool Frozen { get; set; }

    /// <summary>Orders the views' nodes as they stand in the window, for lists in which they overlap.</summary>
    public bool SortRenderedHierarchy
    {
        get => sortRenderedHierarchy;
        set
        {
            sortRenderedHierarchy = value;
            Sort();
        }
    }

    /// <summary>So many other nodes stay in front of the views.</summary>
    public int SortStartIndex
    {
        get => sortStartIndex;
        set
        {
            sortStartIndex = value;
            Sort();
        }
    }

    public ItemView? GetRenderedItemView(int viewIndex) => range.Contains(viewIndex) ? views[range.GetOffsetFromIndex(viewIndex)] : null;

    public T? GetRenderedItemViewAt<T>(int viewIndex) where T : ItemView => GetRenderedItemView(viewIndex) as T;

    public void Render(int index, int count) => Render(new(index, count));

    public void Render(IndexRange range)
    {
        if (Frozen || target == null || range == this.range) return;
        if (target.Count == 0)
        {
            Clear();
            return;
        }
        renderingOperations++;
        var kept = this.range.GetOverlap(range);
        if (kept.Count > 0)
        {
            RenderAround(kept, range);
        }
        else
        {
            for (var slot = 0; slot < this.range.Count; slot++) Unload(slot);
            views.Count = range.Count;
            foreach (var viewIndex in range) Load(viewIndex, range);
        }
        this.range = range;
        Sort();
        EndRenderingOperation();
    }

    public void Clear()
    {
        if (Frozen) return;
        renderingOperations++;
        for (var slot = 0; slot < views.Count; slot++) Unload(slot);
        (range, views.Count) = (default, 0);
        EndRenderingOperation();
    }

    public void ManualRender(IndexRange range, IEnumerable<ItemView?> itemViews)
    {
        if (Frozen) return;
        renderingOperations++;
        Clear();
        (this.range, views.Count) = (range, range.Count);
        var slot = 0;
        foreach (var view in itemViews)
        {
            var expected = range.GetIndexFromOffset(slot);
            if (slot >= views.Count)
            {
                CrashReporter.LogError("Manually rendered item views are out of the range");
                break;
            }
            if (view != null && view.ViewIndex != expected)
            {
                CrashReporter.LogError("Manually rendered item's ViewIndex does not match the given range. "
                    + $"Item's ViewIndex: {view.ViewIndex}; Expected ViewIndex: {expected}");
                break;
            }
            views[slot++] = view;
        }
        EndRenderingOperation();
    }

    public void ManualClear()
    {
        if (Frozen) return;
        renderingOperations++;
        views.Count = 0;
        views.ClearUnusedCapacity();
        range = default;
        EndRenderingOperation();
    }

    public void InvokeWhenNotRendering(Action? action)
    {
        if (action == null) return;
        if (renderingOperations == 0) action();
        else afterRenderActions.Enqueue(action);
    }

    private void EndRenderingOperation()
    {
        renderingOperations--;
        while (renderingOperations == 0 && afterRenderActions.TryDequeue(out var action)) CrashReporter.Guard(action);
    }

    // What left goes, what stays gets its new slot, and only then comes what is new.
    private void RenderAround(IndexRange kept, IndexRange newRange)
    {
        views.Count = newRange.Count;
        foreach (var viewIndex in range.GetIndicesExceptWith(kept)) Unload(range.GetOffsetFromIndex(viewIndex));
        var (from, to) = (range.GetOffsetFromIndex(kept.Index), newRange.GetOffsetFromIndex(kept.Index));
        if (to < from)
            for (var i = 0; i < kept.Count; i++) views[to + i] = views[from + i];
        else
            for (var i = kept.Count - 1; i >= 0; i--) views[to + i] = views[from + i];
        foreach (var viewIndex in newRange.GetIndicesExceptWith(kept)) Load(viewIndex, newRange);
    }

    // Whatever fails for one item leaves a gap there, and the others in order.
    private void Load(int viewIndex, IndexRange newRange)
    {
        var slot = newRange.GetOffsetFromIndex(viewIndex);
        views[slot] = null;
        CrashReporter.Guard(() =>
        {
            views[slot] = target!.CreateItemView(viewIndex, Node);
            LoadedItemView?.Invoke(views[slot]!);
        });
    }

    private void Unload(int slot)
    {
        if (views[slot] is not { } view) return;
        views[slot] = null;
        CrashReporter.Guard(() => UnloadingItemView?.Invoke(view));
        CrashReporter.Guard(view.Dispose);
    }

    private void Sort()
    {
        if (!sortRenderedHierarchy) return;
        for (var slot = 0; slot < views.Count; slot++)
            if (views[slot] is { } view && view.Node.SiblingIndex != slot + sortStartIndex) view.Node.SiblingIndex = slot + sortStartIndex;
    }

    private void OnCreatedItemView(ItemView itemView) => CreatedItemView?.Invoke(itemView);
}
