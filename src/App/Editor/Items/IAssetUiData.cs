namespace Moxaris.UiDataProviders;

/// <summary>An item of a picker. Disposing it releases what it was built from.</summary>
public interface IAssetUiData : IDisposable;

/// <summary>Knows the items of one kind: their ids by category, and each item by its id.</summary>
public interface IAssetUiDataProvider<TData> where TData : IAssetUiData
{
    /// <summary>Releases the items that nobody uses, and lists the ids anew.</summary>
    Task ReloadAsync();

    /// <summary>The former list counts until the new one is there. Items in use stay.</summary>
    Task ListAnewAsync();

    /// <summary>Lists the ids once. Every query does so by itself when nobody did.</summary>
    /// <param name="categories">Makes no difference: all are listed.</param>
    Task InitializeAsync(IReadOnlyList<string>? categories = null);

    Task<bool> HasIdAsync(string id);

    /// <summary>All ids without a category; nothing for one that isn't listed.</summary>
    Task<IReadOnlyList<string>?> GetAllIdsAsync(string? category = null);

    /// <summary>A reference of the caller's own; an empty one for an id that isn't listed.</summary>
    Task<Ref<TData>> GetDataAsync(string id);
}
