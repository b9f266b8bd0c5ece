namespace Moxaris.CustomWearables.Service;

/// <summary>
/// A library that is loaded when somebody first asks for it, and empty until then. Whoever holds it, such as a template, sees it
/// as soon as it is there. After a failure, the next who asks has it loaded again.
/// </summary>
internal sealed class LibraryOfTheMoment(Func<Task<CategorizedAssetAddressesFromMetadata>> load) : ICategorizedItems<string>
{
    private readonly KeptAnswer<CategorizedAssetAddressesFromMetadata> library = new();

    public bool IsLoaded => Loaded != null;

    public List<string> Categories => Current.Categories;

    public string? DefaultCategory => Current.DefaultCategory;

    /// <summary>Null until it is there.</summary>
    public CategorizedAssetAddressesFromMetadata? Loaded => LoadAsync() is { IsCompletedSuccessfully: true } loaded ? loaded.Result : null;

    private ICategorizedItems<string> Current => Loaded ?? (ICategorizedItems<string>)PlaceholderCategorizedItems<string>.Instance;

    public Task<CategorizedAssetAddressesFromMetadata> LoadAsync() => library.Get(() =>
    {
        var loading = load();
        loading.Forget();
        return loading;
    });

    public IReadOnlyList<string>? GetItems(string? category) => Current.GetItems(category);

    public int GetItemCount(string? category) => Current.GetItemCount(category);

    public bool ContainsItem(string? item, string? category) => Current.ContainsItem(item, category);

    public string? GetItemDisplayName(string? item) => Current.GetItemDisplayName(item);

    public string? GetItemCategory(string? item) => Current.GetItemCategory(item);

    public string? GetDefaultItem(string? category) => Current.GetDefaultItem(category);
}
