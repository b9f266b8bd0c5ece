/*
 * Fills a CollectionView with numbered toggles and keeps at most one of them selected. SetConfig
 * builds the list from the handler's template; each view that loads then joins through
 * SetToggleGroup, is dressed by the handler and reads the selection. A tap comes back through
 * Select, which scrolls if it is to, stores the number, tells the rendered views and lastly, when
 * asked, the handler and the event. The handler has to stay set until the views have left, because
 * they report to it on their way out.
 */
using System.Collections;
using Moxaris.UI.ViewableCollections;

namespace Moxaris.UI.WheelPanelComponents;

/// <summary>Says how the toggles of a group look, and what becomes of a choice.</summary>
public interface IToggleGroupHandler
{
    ToggleGroupItemView ItemTemplate { get; }

    void OnSelectionChanged(int? selectedItem);

    void OnBoundItemView(ToggleGroupItemView itemView);

    void OnUnbindingItemView(ToggleGroupItemView itemView);
}

/// <inheritdoc/>
public interface IToggleGroupHandler<T> : IToggleGroupHandler where T : ToggleGroupItemView
{
    new T ItemTemplate { get; }

    void OnBoundItemView(T itemView);

    void OnUnbindingItemView(T itemView);

    /// <summary>
    /// The untyped members lead to the typed ones, so that ToggleGroup needs only the base
    /// interface. A view of another type is passed over silently.
    /// </summary>
    ToggleGroupItemView IToggleGroupHandler.ItemTemplate => ItemTemplate;

    void IToggleGroupHandler.OnBoundItemView(ToggleGroupItemView itemView)
    {
        if (itemView is T known) OnBoundItemView(known);
    }

    void IToggleGroupHandler.OnUnbindingItemView(ToggleGroupItemView itemView)
    {
        if (itemView is T known) OnUnbindingItemView(known);
    }
}

/// <summary>Toggles in a list, of which at most one is selected. They are known by their numbers.</summary>
public sealed class ToggleGroup : Component
{
    [Authored] public CollectionView CollectionView = null!;

    /// <summary>The list scrolls to what is selected.</summary>
    [Authored] public bool AutoFocusSelection = true;

    /// <summary>It jumps there.</summary>
    [Authored] public bool InstantFocus;

    /// <summary>A toggle is selected only when the list has arrived at it.</summary>
    [Authored] public bool SelectAfterTransition;

    /// <summary>
    /// Without it, SetConfig picks item 0 when no item is given, and Select refuses null.
    /// </summary>
    [Authored] public bool AllowUnselection;

    private ViewableCollection<int>? collection;
    private PooledItemViewFactory<int>? factory;
    private IToggleGroupHandler? handler;
    private Routine? focusAndSelectRoutine;
    private int count;

    /// <summary>Comes after the handler was told.</summary>
    public event Action<int?>? SelectionChanged;

    public int? SelectedItem { get; private set; }

    public int Count { get => count; set => SetCount(value); }

    /// <summary>Another one begins without a selection of its own.</summary>
    public IToggleGroupHandler? Handler { get => handler; set => SetHandler(value); }

    /// <summary>
    /// Handler and selection are read before SetConfig clears the fields. The selection is clamped
    /// to the new count.
    /// </summary>
    public void SetCount(int count) => SetConfig(count, handler, SelectedItem);

    public void SetHandler(IToggleGroupHandler? handler) => SetConfig(count, handler, null);

    /// <summary>Makes all toggles anew. Nobody is told of the selection.</summary>
    public void SetConfig(int count, IToggleGroupHandler? handler, int? selectedItem)
    {
        Clear();
        // Without items or a handler the group stays as empty as Clear left it, and neither value
        // is kept.
        if (count <= 0 || handler == null) return;
        (this.handler, this.count) = (handler, count);
        factory = new(handler.ItemTemplate);
        collection = new(factory, Enumerable.Range(0, count));
        // With 5 items, a wanted 7 becomes 4 and -1 becomes 0.
        SelectedItem = selectedItem is { } wanted ? Math.Clamp(wanted, 0, count - 1) : AllowUnselection ? null : 0;
        // Handler, selection and subscription must stand before the collection is assigned, since
        // views that load need all three to join.
        CollectionView.LoadedItemView += OnLoadedItemView;
        CollectionView.Collection = collection;
    }

    public void Clear()
    {
        focusAndSelectRoutine?.Stop();
        // The views take leave of the handler on their way out.
        if (collection != null && CollectionView.IsAlive()) CollectionView.Collection = null;
        (count, handler, collection, SelectedItem) = (0, null, null, null);
        factory?.Dispose();
        factory = null;
        CollectionView.LoadedItemView -= OnLoadedItemView;
    }

    public void Select(int? item, bool notify)
    {
        // Comparisons with null are false, so null gets past the range checks and only
        // AllowUnselection decides on it.
        if (collection == null || item == SelectedItem || item < 0 || item >= count || (item == null && !AllowUnselection)) return;
        focusAndSelectRoutine?.Stop();
        if (item is { } wanted && AutoFocusSelection)
        {
            if (!InstantFocus && SelectAfterTransition)
            {
                // The routine makes the selection on arrival; until then SelectedItem is the old
                // one. An inactive group starts no routine and keeps its selection.
                if (IsActiveAndEnabled) focusAndSelectRoutine = StartRoutine(FocusAndSelect(wanted, notify));
                return;
            }
            FocusItem(wanted);
        }
        SetSelection(item, notify);
    }

    /// <summary>
    /// Only scrolls; the selection stays. Without instantFocus, the InstantFocus setting decides.
    /// </summary>
    public void FocusItem(int item, bool? instantFocus = null)
    {
        if (collection != null) CollectionView.FocusViewIndex(item, smoothTransition: !(instantFocus ?? InstantFocus));
    }

    public int GetIndexFromViewIndex(int viewIndex) => collection?.GetIndexFromViewIndex(viewIndex) ?? 0;

    protected override void OnDestroyed() => Clear();

    private void SetSelection(int? item, bool notify)
    {
        SelectedItem = item;
        // Views that are not rendered need no word: they read SelectedItem when they join.
        foreach (var view in CollectionView.Renderer!.RenderedItemViews.OfType<ToggleGroupItemView>()) view.NotifySelectionChanged(item);
        if (!notify) return;
        handler?.OnSelectionChanged(item);
        SelectionChanged?.Invoke(item);
    }

    /// <summary>
    /// Looks once a frame whether the focused view stands for the wanted item. Clear stops it, and
    /// so does a later Select that passes its checks.
    /// </summary>
    private IEnumerator FocusAndSelect(int item, bool notify)
    {
        FocusItem(item, instantFocus: false);
        if (CollectionView.ScrollableLayout is not { } layout)
        {
            SelectedItem = item;
            yield break;
        }
        while (GetIndexFromViewIndex(layout.FocusedViewIndex) != item) yield return null;
        SetSelection(item, notify);
    }

    private void OnLoadedItemView(ItemView itemView) => (itemView as ToggleGroupItemView)?.SetToggleGroup(this);
}

/// <summary>A toggle of a group.</summary>
public abstract class ToggleGroupItemView : ItemView<int>
{
    [Authored] public Button Button = null!;

    public ToggleGroup? ToggleGroup { get; private set; }

    public int Index { get; private set; }

    public bool Selected { get; private set; }

    public virtual void OnSelectedStateChanged() { }

    /// <summary>The view has its item, and joins.</summary>
    public virtual void SetToggleGroup(ToggleGroup? toggleGroup)
    {
        if (toggleGroup == null) return;
        (ToggleGroup, Index) = (toggleGroup, toggleGroup.GetIndexFromViewIndex(ViewIndex));
        // Removed first, so that a view that joins twice still answers a tap once.
        Button.Clicked.Remove(OnTapped);
        Button.Clicked.Add(OnTapped);
        // The handler can use Index here, but Selected is still from before; that is why
        // OnSelectedStateChanged follows even when nothing changed.
        toggleGroup.Handler?.OnBoundItemView(this);
        Selected = toggleGroup.SelectedItem == Index;
        OnSelectedStateChanged();
    }

    public void NotifySelectionChanged(int? selectedItem)
    {
        // Item 2, selected, hears of 3: true differs from false, so it flips. Null matches no
        // item.
        if (Selected == (selectedItem == Index)) return;
        Selected = !Selected;
        OnSelectedStateChanged();
    }

    public override void Unbind()
    {
        base.Unbind();
        // Must come before ToggleGroup is dropped, or the handler would not be reached.
        ToggleGroup?.Handler?.OnUnbindingItemView(this);
        ToggleGroup = null;
        Button.Clicked.Remove(OnTapped);
    }

    /// <summary>
    /// A tap on the selected toggle asks for null, which does nothing unless AllowUnselection is
    /// set.
    /// </summary>
    private void OnTapped() => ToggleGroup?.Select(Selected ? null : Index, notify: true);
}
