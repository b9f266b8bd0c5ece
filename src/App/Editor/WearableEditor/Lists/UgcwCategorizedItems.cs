using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Service;
using Moxaris.UI.ViewableCollections;

namespace Moxaris.CustomWearables.View;

/// <summary>
/// Things to choose from, below a row of their categories: as a line, or as a grid of the same cells. A tap selects nothing
/// by itself. The owner gives the list its items before it selects one.
/// </summary>
public abstract class UgcwCategorizedItems<T> : Component
{
    [Authored] public ItemView<string> categoryViewTemplate = null!;
    [Authored] public ItemView<T> itemViewTemplate = null!;
    [Authored] public CollectionView carouselCategoriesCv = null!, gridCategoriesCv = null!;
    [Authored] public CollectionView carouselItemsCv = null!, gridItemsCv = null!;
    [Authored] public Node carousel = null!, grid = null!;

    private SingleSelectionGroupViewFromTemplate<string>? categories;
    private SingleSelectionGroupViewFromTemplate<T>? items;

    public event Action<T?>? ItemClicked;

    public T? SelectedItem => items == null ? default : items.SelectedItem;

    public string? SelectedCategory => categories?.SelectedItem;

    public bool IsOnCarouselView { get; private set; } = true;

    protected ICategorizedItems<T>? Source { get; private set; }

    private SingleSelectionGroupViewFromTemplate<string> Categories
    {
        get
        {
            Initialize();
            return categories!;
        }
    }

    private SingleSelectionGroupViewFromTemplate<T> Items
    {
        get
        {
            Initialize();
            return items!;
        }
    }

    public virtual void SetItems(ICategorizedItems<T> items)
    {
        Source = items;
        ShowLayout(IsOnCarouselView);
        Replace(Categories.ViewableCollection, items.Categories);
        SetSelectedCategory(Categories.SelectedItem);
    }

    public void SetSelectedCategory(string? category) => SetSelectedCategory(category, forceUpdate: true, doFocusItem: true, smoothTransitionCategory: false);

    /// <summary>An unknown category leads to the default one.</summary>
    /// <param name="forceUpdate">Lists the items again when the category is selected already.</param>
    public virtual void SetSelectedCategory(string? category, bool forceUpdate, bool doFocusItem, bool smoothTransitionCategory)
    {
        if (!forceUpdate && category == Categories.SelectedItem) return;
        if (!Source!.Categories.Contains(category!)) category = Source.DefaultCategory;
        Categories.SelectedItem = category;
        Categories.FocusSelectedItem(smoothTransitionCategory);
        Replace(Items.ViewableCollection, Source.GetItems(category) ?? []);
        if (doFocusItem) Items.FocusSelectedItem(smoothTransition: false);
    }

    /// <param name="doFocus">Also shows its category, and brings it into sight.</param>
    public void SetSelectedItem(T? item, bool doFocus)
    {
        Items.SelectedItem = item;
        if (!doFocus) return;
        SetSelectedCategory(CategoryOf(item) ?? Categories.SelectedItem, forceUpdate: false, doFocusItem: false, smoothTransitionCategory: false);
        Items.FocusSelectedItem(smoothTransition: false);
    }

    public void FocusSelectedItem()
    {
        if (Source != null) SetSelectedCategory(CategoryOf(SelectedItem));
    }

    /// <summary>From the line to the grid, or back.</summary>
    public virtual void ToggleView()
    {
        Initialize();
        ShowLayout(!IsOnCarouselView);
    }

    /// <summary>Runs once, also when the owner uses the list before it was ever shown.</summary>
    protected virtual void Initialize()
    {
        if (items != null) return;
        foreach (var list in (CollectionView[])[carouselCategoriesCv, gridCategoriesCv, carouselItemsCv, gridItemsCv]) list.RefreshTraits();
        categories = new(carouselCategoriesCv, categoryViewTemplate);
        items = new(carouselItemsCv, itemViewTemplate);
        categories.ItemClicked += OnCategoryClicked;
        items.ItemClicked += OnItemClicked;
        ShowLayout(isCarousel: true);
    }

    protected virtual string? CategoryOf(T? item) => Source!.GetItemCategory(item);

    protected virtual void OnCategoryClicked(string category) =>
        SetSelectedCategory(category, forceUpdate: false, doFocusItem: true, smoothTransitionCategory: true);

    protected void OnItemClicked(T? item) => ItemClicked?.Invoke(item);

    /// <summary>In place of those that the source has in the category.</summary>
    protected void ShowItems(IEnumerable<T> shown) => Replace(Items.ViewableCollection, shown);

    protected override void OnCreated() => Initialize();

    protected override void OnReleased()
    {
        categories?.Dispose();
        items?.Dispose();
    }

    private static void Replace<TItem>(IViewableCollection<TItem> shown, IEnumerable<TItem> items)
    {
        shown.Clear();
        shown.AddRange(items);
    }

    private void ShowLayout(bool isCarousel)
    {
        IsOnCarouselView = isCarousel;
        (carousel.IsActive, grid.IsActive) = (isCarousel, !isCarousel);
        Categories.View = isCarousel ? carouselCategoriesCv : gridCategoriesCv;
        Items.View = isCarousel ? carouselItemsCv : gridItemsCv;
        carouselCategoriesCv.Node.Parent!.IsActive = gridCategoriesCv.Node.Parent!.IsActive = Source is { Categories.Count: > 0 };
        Categories.FocusSelectedItem(smoothTransition: false);
        Items.FocusSelectedItem(smoothTransition: false);
    }
}

/// <summary>A list of shapes, surfaces or patterns.</summary>
public class UgcwCategorizedIds : UgcwCategorizedItems<string>
{
    static UgcwCategorizedIds() => ProcessStatics.OnReset(() => OnEditRequest = null);

    /// <summary>Whoever raises it wants to edit that own pattern, whichever list shows it.</summary>
    public static event Action<string>? OnEditRequest;

    /// <summary>Says that the library could not be loaded.</summary>
    [Authored] public Node missing = null!;

    private Task loading = Task.CompletedTask;

    /// <summary>A library that isn't there yet is shown as soon as it is.</summary>
    public override void SetItems(ICategorizedItems<string> items)
    {
        base.SetItems(items);
        if (items.IsLoaded) missing.IsActive = false;
        else LoadItems();
    }

    public void LoadItems()
    {
        if (loading.IsCompleted) (loading = LoadItemsAsync()).Forget();
    }

    public void OnCustomPatternEditRequest(string id) => OnEditRequest?.Invoke(id);

    private async Task LoadItemsAsync()
    {
        missing.IsActive = false;
        await CrashReporter.GuardAsync(ServiceManager.Need<ICustomWearableService>(this).StyleAssets.RefreshAsync);
        if (IsDestroyed) return;
        if (Source!.IsLoaded) SetItems(Source);
        else missing.IsActive = true;
    }
}

/// <summary>The styles that the user kept.</summary>
public sealed class UgcwCategorizedStyleEntries : UgcwCategorizedItems<Style>;
