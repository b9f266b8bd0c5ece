using System.Numerics;
using Moxaris.Engine.Input;
using Moxaris.UI.ViewableCollections;

namespace Moxaris.UI;

/// <summary>Shows a collection: one list, or several of which one is active at a time.</summary>
public interface ICollectionDisplay
{
    /// <summary>Null shows nothing.</summary>
    IViewableCollection? Collection { get; set; }

    CollectionView? ActiveView { get; }

    /// <summary>A view came into sight with its item.</summary>
    event Action<ItemView>? LoadedItemView;

    /// <summary>A view goes back to its factory.</summary>
    event Action<ItemView>? UnloadingItemView;
}

/// <summary>
/// Shows a collection as a list, a grid or a carousel. Components beside it do the work: an <see cref="ICollectionRenderer"/>
/// makes the views, an <see cref="ILayout"/> places them, and an <see cref="IScrollHandler"/> moves them. The last two may be missing.
/// </summary>
public class CollectionView : CompositeBehaviour, ICollectionDisplay, IReveals, IKeyList
{
    private const int MeasuredAtOnce = 50;

    [Authored] private bool useTemplateSizeForLayout = true;
    private IViewableCollection? collection;
    private bool ignoreViewUpdates, isMeasured = true;

    // Of the collection that SetItems made. Any other belongs to whoever set the collection.
    private IDisposable? ownFactory;

    public event Action<ItemView>? LoadedItemView;

    public event Action<ItemView>? UnloadingItemView;

    public ICollectionRenderer? Renderer { get; private set; }

    public IScrollHandler? ScrollHandler { get; private set; }

    public ILayout? Layout { get; private set; }

    public IScrollableLayout? ScrollableLayout => Layout as IScrollableLayout;

    public ILoopableLayout? LoopableLayout => Layout as ILoopableLayout;

    public IFixedChildSizeLayout? FixedChildSizeLayout => Layout as IFixedChildSizeLayout;

    public IFixedChildCountLayout? FixedChildCountLayout => Layout as IFixedChildCountLayout;

    public IDynamicChildSizeLayout? DynamicChildSizeLayout => Layout as IDynamicChildSizeLayout;

    public RectTransform RectTransform => Node.Rect!;

    CollectionView ICollectionDisplay.ActiveView => this;

    public IViewableCollection? Collection { get => collection; set => SetCollection(value); }

    /// <summary>Whether the layout takes over the size of the views' template.</summary>
    public bool UseTemplateSizeForLayout
    {
        get => useTemplateSizeForLayout;
        set
        {
            useTemplateSizeForLayout = value;
            CalculateLayout();
        }
    }

    private Vector2 ScrollOffset => ScrollHandler?.ScrollOffset ?? Vector2.Zero;

    /// <summary>What stands in the middle, or is on its way there. Turned quickly, the list may not have it yet.</summary>
    private ItemView? Middle => ScrollableLayout is { } layout && ScrollHandler?.ScrollBehaviour.Goal is { } goal
        ? Renderer?.GetRenderedItemView(layout.GetFocusedViewIndexFromOffset(layout.IsVerticalScrolling ? new(0, goal) : new(goal, 0))) : null;

    /// <summary>Keys go on in the list that somebody used last, unless they write.</summary>
    private bool HasFocus => Pointers.Selected?.GetAbove<CollectionView>() == this
        || (ScrollHandler?.IsTurned == true && Pointers.Selected?.Get<InputField>() is not { IsFocused: true });

    /// <summary>Shows these items, each in a copy of the template. Given the same template again, it uses the views again.</summary>
    public virtual IViewableCollection<T> SetItems<T>(IEnumerable<T> items, ItemView<T> template)
    {
        var known = collection is ViewableCollection<T> shown && shown.Template == template ? shown.ItemViewFactory : null;
        var factory = known ?? new PooledItemViewFactory<T>(template);
        var made = new ViewableCollection<T>(factory, items);
        var previous = ownFactory;
        // Else it would end with the collection that is shown now.
        ownFactory = null;
        SetCollection(made);
        if (known == null || previous == known) ownFactory = factory as IDisposable;
        if (previous != ownFactory) previous?.Dispose();
        return made;
    }

    /// <summary>Scrolls until the layout has the view index in focus; smoothly, unless the scroll behaviour or the caller decides otherwise.</summary>
    public void FocusViewIndex(int viewIndex, bool? smoothTransition = null)
    {
        if (ScrollableLayout is not { } layout || ScrollHandler == null) return;
        var offset = layout.GetOffsetToFocusViewIndex(viewIndex);
        ScrollHandler.ScrollBehaviour.SetPosition(layout.IsVerticalScrolling ? offset.Y : offset.X, smoothTransition);
        UpdateView();
    }

    /// <summary>The same for an item. Where the list loops, that is its nearest view.</summary>
    public void FocusItem(int index, bool? smoothTransition = null) => FocusViewIndex(
        LoopableLayout?.LoopsBack == true ? new IndexLoop(Count).GetNearestIndex(index, ScrollableLayout!.FocusedViewIndex) : index, smoothTransition);

    /// <summary>Scrolls to what keys went to.</summary>
    public void Reveal(Node part)
    {
        if (ScrollHandler is not { } handler) return;
        if (handler.ScrollBehaviour.SnappingEnabled)
        {
            if (part.GetAbove<ItemView>() is { } view) FocusViewIndex(view.ViewIndex);
            return;
        }
        var way = RectTransform.WayInside(part)[handler.IsVerticalScrolling ? 1 : 0];
        if (way != 0) handler.ScrollBehaviour.SetPosition(handler.ScrollBehaviour.Position + way);
    }

    // What stands in the middle may be chosen by that.
    public bool IsEntrance(Node part) => ScrollHandler?.ScrollBehaviour.SnappingEnabled == true
        && part.GetAbove<ItemView>() is { } view && view == Middle;

    // The cells of a wheel may lie lower towards its ends.
    public int? PlaceOf(Node part) => Layout is CarouselLayout or DynamicCarouselLayout ? part.GetAbove<ItemView>()?.ViewIndex : null;

    /// <summary>The view indices that are needed where the list is scrolled to, or would be at another offset.</summary>
    public IndexRange GetRenderRange(Vector2? scrollOffsetOverride = null) =>
        LoopableLayout?.GetViewIndexRange(scrollOffsetOverride ?? ScrollOffset)
        ?? DynamicChildSizeLayout?.GetViewIndexRange(scrollOffsetOverride ?? ScrollOffset) ?? new(0, Count);

    public override void RefreshTraits()
    {
        base.RefreshTraits();
        if (Renderer != null)
        {
            Renderer.LoadedItemView -= OnItemViewLoaded;
            Renderer.UnloadingItemView -= OnItemViewUnloading;
        }
        if (Layout != null) Layout.LayoutCalculated -= OnLayoutConfigChanged;
        if (ScrollHandler != null) ScrollHandler.ScrollChanged -= UpdateView;
        CrashReporter.Guard(() => Renderer = GetTrait<ICollectionRenderer>(optional: false));
        ScrollHandler = GetTrait<IScrollHandler>(optional: true);
        Layout = GetTrait<ILayout>(optional: true);
        if (Renderer != null)
        {
            Renderer.LoadedItemView += OnItemViewLoaded;
            Renderer.UnloadingItemView += OnItemViewUnloading;
        }
        if (Layout != null) Layout.LayoutCalculated += OnLayoutConfigChanged;
        if (ScrollHandler != null) ScrollHandler.ScrollChanged += UpdateView;
        CalculateLayout();
        SetupScrollHandler();
    }

    protected override void OnEnabled()
    {
        if (!isMeasured) Refresh();
    }

    protected override void OnReleased() => UnsetCollection();

    protected virtual void SetCollection(IViewableCollection? collection)
    {
        if (collection == this.collection) return;
        if (Renderer == null) RefreshTraits();
        if (Renderer == null)
        {
            CrashReporter.LogError(
                "You tried to set a collection in a CollectionView component without a ICollectionRenderer attached. Nothing will happen...");
            return;
        }
        UnsetCollection();
        if (collection == null) return;
        this.collection = collection;
        collection.ItemsChanged += Refresh;
        Renderer.Target = collection;
        CalculateLayout();
        UpdateView();
    }

    protected virtual void UnsetCollection()
    {
        ScrollHandler?.ScrollBehaviour.ResetScroll();
        if (Renderer != null) Renderer.Target = null;
        if (collection != null) collection.ItemsChanged -= Refresh;
        collection = null;
        // Only now all views are back.
        ownFactory?.Dispose();
        ownFactory = null;
    }

    protected void UpdateView()
    {
        // While another list has the views, they are not to be moved either.
        if (ignoreViewUpdates || collection == null || Renderer is not { Frozen: false }) return;
        var offset = ScrollOffset;
        // Whoever turns a wheel finds its middle under the keys. What they were at before may be gone then.
        var hasFocus = ScrollHandler?.ScrollBehaviour.SnappingEnabled == true && HasFocus;
        RerenderCurrentRange(offset);
        UpdateLayout(offset);
        if (hasFocus) FocusMiddle();
    }

    protected void RerenderCurrentRange(Vector2 scrollOffset) => Renderer!.Render(GetRenderRange(scrollOffset));

    protected void UpdateLayout(Vector2 offset) => Layout?.UpdateLayout(offset, GetElementsForLayout());

    protected IEnumerable<(RectTransform Transform, int ViewIndex)> GetElementsForLayout()
    {
        foreach (var view in Renderer!.RenderedItemViews)
            if (view != null) yield return (view.RectTransform, view.ViewIndex);
    }

    private void FocusMiddle()
    {
        if (Pointers.Selected is { } focus && IsEntrance(focus)) return;
        var view = Middle ?? Renderer!.GetRenderedItemView(ScrollableLayout!.FocusedViewIndex);
        if (view?.Node.GetBelow<ISelect>() is Component button) Pointers.Selected = button.Node;
    }

    private int Count => collection?.Count ?? 0;

    private void CalculateLayout()
    {
        if (collection == null || Layout == null) return;
        var changed = TakeTemplateSize();
        if (FixedChildCountLayout is { } counted && counted.ChildCount != Count) (counted.ChildCount, changed) = (Count, true);
        if (DynamicChildSizeLayout is { } measured && !Renderer!.Frozen)
        {
            Renderer.Clear();
            measured.SetChildren(MeasureAll());
            // Hidden views don't find their sizes.
            isMeasured = Node.IsActiveInHierarchy;
            changed = true;
        }
        if (changed) Layout.CalculateLayout();
    }

    private bool TakeTemplateSize()
    {
        if (collection == null || !useTemplateSizeForLayout || FixedChildSizeLayout is not { } sized) return false;
        var size = collection.Template.RectTransform.Size;
        if (Vector2.DistanceSquared(sized.ChildSize, size) < 1e-10f) return false;
        sized.ChildSize = size;
        return true;
    }

    // Views go by their items, such as the length of a name. A few of them show all items by turns.
    private IEnumerable<(RectTransform Transform, int ViewIndex)> MeasureAll()
    {
        Renderer!.Render(0, Math.Min(Count, MeasuredAtOnce));
        var views = Renderer.RenderedItemViews.OfType<ItemView>().ToArray();
        for (var start = 0; start < Count && views.Length > 0; start += views.Length)
        {
            var together = Math.Min(views.Length, Count - start);
            for (var i = 0; i < together; i++)
                if (views[i].ViewIndex != start + i) Rebind(views[i], start + i);
            if (!Engine.Ui.Layout.IsRebuilding) Engine.Ui.Layout.UpdateAll();
            for (var i = 0; i < together; i++) yield return (views[i].RectTransform, start + i);
        }
        if (Count > views.Length) Renderer.Clear();

        void Rebind(ItemView view, int viewIndex) => CrashReporter.Guard(() => view.Bind(collection!.GetItemAtViewIndex(viewIndex), viewIndex));
    }

    private void SetupScrollHandler()
    {
        if (ScrollHandler == null || ScrollableLayout is not { } layout) return;
        ScrollHandler.IsVerticalScrolling = layout.IsVerticalScrolling;
        ScrollHandler.SetScrollingConfig(layout.StartScrollPosition, layout.EndScrollPosition,
            layout.ScrollPageSize, LoopableLayout?.LoopsBack == true, layout.SnapPosition);
    }

    /// <summary>Makes all views anew.</summary>
    internal void Refresh()
    {
        ignoreViewUpdates = true;
        try
        {
            CalculateLayout();
        }
        finally
        {
            ignoreViewUpdates = false;
        }
        // A dynamic layout had them all made anew already.
        if (DynamicChildSizeLayout == null) Renderer!.Clear();
        UpdateView();
    }

    private void OnItemViewLoaded(ItemView itemView)
    {
        itemView.SetCollectionView(this);
        LoadedItemView?.Invoke(itemView);
    }

    private void OnItemViewUnloading(ItemView itemView) => UnloadingItemView?.Invoke(itemView);

    private void OnLayoutConfigChanged()
    {
        // A template in the list may be as wide as the list is now.
        if (TakeTemplateSize())
        {
            Layout!.CalculateLayout();
            return;
        }
        SetupScrollHandler();
        UpdateView();
    }
}
