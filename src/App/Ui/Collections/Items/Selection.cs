namespace Moxaris.UI.ViewableCollections;

/// <summary>Shows an item that can be selected. A click selects nothing by itself: whoever owns the group decides.</summary>
public interface ISelectableItemView<T>
{
    event Action<T>? Clicked;

    /// <summary>Tells which item is selected now: this one, another, or none.</summary>
    void NotifyItemSelected(T? selectedItem);
}

/// <inheritdoc/>
public abstract class SelectableItemView<T> : ItemView<T>, ISelectableItemView<T>
{
    public virtual event Action<T>? Clicked;

    public abstract void NotifyItemSelected(T? selectedItem);

    /// <summary>For the view's button.</summary>
    protected virtual void OnClicked() => Clicked?.Invoke(Item);
}

/// <summary>Keeps a selection, as the views of its items come and go.</summary>
public interface IItemViewSelectionGroup<T>
{
    void RegisterView(ISelectableItemView<T> view);

    void UnregisterView(ISelectableItemView<T> view);
}

/// <summary>
/// Remembers which of many items is selected, as their views come and go. Each view is told when it joins, and whenever
/// the selection is set.
/// </summary>
public sealed class ItemViewSingleSelectionGroup<T> : IItemViewSelectionGroup<T>
{
    private readonly HashSet<ISelectableItemView<T>> views = [];
    private T? selectedItem;

    public event Action<T?>? ItemSelected;

    public event Action<T>? ItemClicked;

    public T? SelectedItem
    {
        get => selectedItem;
        set
        {
            SetSelectedItemWithoutNotify(value);
            ItemSelected?.Invoke(value);
        }
    }

    /// <summary>Only the views are told.</summary>
    public void SetSelectedItemWithoutNotify(T? selectedItem)
    {
        this.selectedItem = selectedItem;
        foreach (var view in views) view.NotifyItemSelected(selectedItem);
    }

    public void RegisterView(ISelectableItemView<T> view)
    {
        if (views.Add(view)) view.Clicked += OnClicked;
        view.NotifyItemSelected(selectedItem);
    }

    public void UnregisterView(ISelectableItemView<T> view)
    {
        if (views.Remove(view)) view.Clicked -= OnClicked;
    }

    private void OnClicked(T item) => ItemClicked?.Invoke(item);
}
