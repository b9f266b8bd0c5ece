/*
 * Decides which headers stand in the row and which items below it. UpdateHeadersAndSwitch rebuilds
 * the row for categories or subcategories and ends in SwitchTo; a row that is scrolled gets there
 * through OnHeaderFocused and WaitForHeadersToStop, once it rests. Switches raise one event before
 * the items change and one after. The choice within each category is kept in
 * currentSubcategorySelected, so it is found again on return.
 */
using System.Collections;
using Moxaris.UI.ViewableCollections;

namespace Moxaris.UI.WheelPanelComponents;

// Which category, subcategory and items are shown.
public sealed partial class WheelPanel
{
    /// <summary>Shows other things that belong to the subcategory, such as its colours. Without a number, its own come back.</summary>
    public void SelectSubItems(int? index)
    {
        // Null passes the comparisons and means the main items. With a SubItemsCount of 1, only 0
        // is a valid number.
        if (isShowingCategories || CurrentSubcategory is not { } subcategory || index < 0 || index >= subcategory.SubItemsCount) return;
        SwitchingSubItems?.Invoke(subcategory, index);
        var items = index is { } wanted ? subcategory.GetSubItems(wanted) : subcategory.Items;
        if (ShowItems(items))
            ItemsView.ActiveView?.FocusViewIndex(index is { } shown ? subcategory.GetFocusedViewIndexForSubItems(shown) : subcategory.FocusedViewIndex,
                smoothTransition: false);
        // Set even if the items were shown already, and before the event, so that its listeners
        // read the new number.
        SelectedSubItemsIndex = index;
        SwitchedSubItems?.Invoke(subcategory, index);
    }

    public void SelectMainItems() => SelectSubItems(null);

    /// <summary>Makes the headers anew for what the wheel shows, and chooses the remembered one.</summary>
    private void UpdateHeadersAndSwitch()
    {
        // The row may still be on its way to the category that was chosen.
        if (waitingForHeaderSelected && areHeadersShowingCategories && !isShowingCategories && Headers.SelectedItem is { } chosen) SwitchToCategory(chosen);
        Headers.Clear();
        if (categories.Length == 0) return;
        var (count, index) = isShowingCategories ? (categories.Length, currentCategoryIndex)
            : (CurrentCategory?.Subcategories.Length ?? 0, RememberedSubcategory());
        // Rebuilding moves the row, and its focus events would otherwise start a choice of their
        // own.
        ignoreHeaderFocusEvents = true;
        // Headers take their names by isShowingCategories while they are bound, so callers set
        // that flag first.
        Headers.SetConfig(count, this, null);
        Headers.Select(index, notify: false);
        ignoreHeaderFocusEvents = false;
        Headers.FocusItem(index, instantFocus: true);
        SwitchTo(index);
        // The panel's movement compares the two flags to see whether the row is out of date.
        areHeadersShowingCategories = isShowingCategories;
    }

    private int RememberedSubcategory()
    {
        if (currentCategoryIndex < 0 || currentCategoryIndex >= currentSubcategorySelected.Length) return 0;
        // By reference, so that the clamped number is also stored: 6 among 4 subcategories becomes
        // 3, and with none it is 0.
        ref var remembered = ref currentSubcategorySelected[currentCategoryIndex];
        return remembered = Math.Clamp(remembered, 0, Math.Max((CurrentCategory?.Subcategories.Length ?? 0) - 1, 0));
    }

    private void SwitchTo(int index)
    {
        if (categories.Length == 0) return;
        if (isShowingCategories) SwitchToCategory(index);
        else SwitchToSubcategory(index);
    }

    private void SwitchToCategory(int index)
    {
        if (index < 0 || index >= categories.Length) return;
        // CurrentCategory is still the old one here. Choosing the same category again, as a
        // rebuilt row does, raises both events too.
        SwitchingCategory?.Invoke(CurrentCategory);
        (currentCategoryIndex, CurrentCategory) = (index, categories[index]);
        ShowItems(null);
        SwitchedCategory?.Invoke(CurrentCategory);
    }

    private void SwitchToSubcategory(int index)
    {
        if (CurrentCategory is not { } category || index < 0 || index >= category.Subcategories.Length) return;
        // Stored before the events, because CurrentSubcategory reads it; listeners of
        // SwitchingSubcategory already find the new one there.
        currentSubcategorySelected[currentCategoryIndex] = index;
        var subcategory = category.Subcategories[index];
        // Comes before the events, so that room a listener makes with SetBottomOffset lasts.
        SetGridBottomPadding(defaultGridBottomPadding);
        SwitchingSubcategory?.Invoke(subcategory);
        // Items that were shown already keep their scroll position.
        if (ShowItems(subcategory.Items)) ItemsView.ActiveView?.FocusViewIndex(subcategory.FocusedViewIndex, smoothTransition: false);
        SelectedSubItemsIndex = null;
        SwitchedSubcategory?.Invoke(subcategory);
    }

    /// <summary>False when they are shown already.</summary>
    private bool ShowItems(IViewableCollection? items)
    {
        if (items == ItemsView.Collection) return false;
        // Lists that hand their views over keep their items.
        ItemsView.EndTransition();
        // The ended transition must not be driven on; the next movement begins its own.
        viewsTransition = null;
        ItemsView.Collection = items;
        return true;
    }

    private void SetGridBottomPadding(int padding)
    {
        gridLayout.Padding = gridLayout.Padding with { Bottom = padding };
        gridLayout.CalculateLayout();
    }

    private void OnHeaderFocused(int viewIndex)
    {
        if (ignoreHeaderFocusEvents || !IsActiveAndEnabled) return;
        // Marks the header in the middle without telling the handler. The switch itself waits
        // until the row stands still.
        Headers.Select(Headers.GetIndexFromViewIndex(viewIndex), notify: false);
        StartRoutine(WaitForHeadersToStop());
    }

    // Headers that only pass the middle are not chosen.
    private IEnumerator WaitForHeadersToStop()
    {
        // One wait serves all headers that pass, since the selection is read only at its end.
        if (waitingForHeaderSelected) yield break;
        waitingForHeaderSelected = true;
        while (HeadersView.ScrollHandler is { ScrollBehaviour: var row } && (row.IsDragging || row.Speed != 0)) yield return null;
        if (Headers.SelectedItem is { } selected) SwitchTo(selected);
        waitingForHeaderSelected = false;
    }
}
