using Moxaris.Stage;
using Moxaris.UI.ViewableCollections;

namespace Moxaris.UI.WheelPanelComponents;

public interface IWheelCategory
{
    string Name { get; }

    IWheelSubcategory[] Subcategories { get; }

    MoxarisVirtualCameraCatalog VirtualCamera { get; }
}

/// <summary>Things that the wheel shows together, and other things that belong to them, such as their colours.</summary>
public interface IWheelSubcategory
{
    string Name { get; }

    /// <summary>Whoever reads them shows them.</summary>
    IViewableCollection Items { get; }

    /// <summary>What is to be in sight at first.</summary>
    int FocusedViewIndex { get; }

    int SubItemsCount { get; }

    MoxarisVirtualCameraCatalog VirtualCamera { get; }

    /// <inheritdoc cref="Items"/>
    IViewableCollection GetSubItems(int index);

    int GetFocusedViewIndexForSubItems(int index);
}

/// <summary>A subcategory whose items are loaded when they are first shown.</summary>
public interface IAssetsWheelSubcategory
{
    Subcategory Subcategory { get; }

    IWheelSubcategory? ColorSubcategory { get; }

    /// <summary>Loads the items once, and anew when there were none. Ends with their number.</summary>
    Task<int> Load();
}

public sealed class WheelCategory : IWheelCategory
{
    public WheelCategory() { }

    public WheelCategory(Category category, IEnumerable<IWheelSubcategory> subcategories) =>
        (Name, Subcategories, VirtualCamera) = (category.Name, [.. subcategories], category.VirtualCamera);

    public string Name { get; set; } = "";

    public IWheelSubcategory[] Subcategories { get; set; } = [];

    public MoxarisVirtualCameraCatalog VirtualCamera { get; }
}

/// <inheritdoc cref="IAssetsWheelSubcategory"/>
public sealed class AssetsWheelSubcategory<T>(
    Subcategory subcategory, IViewableCollection<T> assets, AssetsWheelSubcategory<T>.SubcategoryAssetsAsyncLoader? subcategoryAssetsAsyncLoader = null,
    AssetsWheelSubcategory<T>.SelectedIndexGetter? selectedIndexGetter = null, IWheelSubcategory? colorSubcategory = null,
    AssetsWheelSubcategory<T>.SubcategoryAssetsAsyncSelected? subcategoryIsSelected = null) : IWheelSubcategory, IAssetsWheelSubcategory
{
    private Task<int>? loading;
    private object? loadedFor;

    /// <summary>Where the worn one is.</summary>
    public delegate int SelectedIndexGetter(IViewableCollection<T> assets);

    public delegate Task<IEnumerable<T>> SubcategoryAssetsAsyncLoader(Subcategory subcategory);

    /// <summary>Told each time the items are shown.</summary>
    public delegate void SubcategoryAssetsAsyncSelected(Subcategory subcategory);

    /// <summary>What the items go by. When it has changed, they are loaded anew.</summary>
    public Func<object>? LoadedFor { get; init; }

    public string Name { get; } = TextUtils.SplitCamelText(subcategory.Name);

    public MoxarisVirtualCameraCatalog VirtualCamera => subcategory.VirtualCamera;

    public Subcategory Subcategory => subcategory;

    public IWheelSubcategory? ColorSubcategory => colorSubcategory;

    public IViewableCollection Items => Assets;

    /// <summary>They may still be on their way.</summary>
    public IViewableCollection<T> Assets
    {
        get
        {
            subcategoryIsSelected?.Invoke(subcategory);
            Load();
            return assets;
        }
    }

    public int FocusedViewIndex => selectedIndexGetter?.Invoke(assets) ?? 0;

    public int SubItemsCount => colorSubcategory == null ? 0 : 1;

    public IViewableCollection GetSubItems(int index) => colorSubcategory!.Items;

    public int GetFocusedViewIndexForSubItems(int index) => colorSubcategory!.FocusedViewIndex;

    public Task<int> Load()
    {
        var basis = LoadedFor?.Invoke();
        if (Equals(basis, loadedFor) && loading is { IsCompleted: false } or { IsCompletedSuccessfully: true, Result: > 0 }) return loading;
        loadedFor = basis;
        loading = LoadAssets(basis);
        loading.Forget();
        return loading;
    }

    private async Task<int> LoadAssets(object? basis)
    {
        if (subcategoryAssetsAsyncLoader == null) return assets.Count;
        if (assets.Count > 0) assets.Clear();
        var loaded = await subcategoryAssetsAsyncLoader(subcategory);
        if (Equals(basis, loadedFor)) assets.AddRange(loaded);
        return assets.Count;
    }
}
