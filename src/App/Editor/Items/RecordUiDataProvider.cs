namespace Moxaris.UiDataProviders.Base;

/// <summary>
/// Items that each stand for a record of the content, or of the user's. A kind of items says where its records are and what an
/// item is made of.
/// </summary>
public abstract class RecordUiDataProvider<TRecord, TData> : AssetUiDataProviderBase<TData> where TData : class, IAssetUiData
{
    protected const string All = "All";

    /// <summary>By the ids of their items.</summary>
    protected Dictionary<string, TRecord> Records { get; private set; } = [];

    /// <summary>Categories that are there even when nothing is in them. They come first.</summary>
    protected virtual string[] FixedCategories => [];

    /// <summary>All records, in the order in which they are shown. It throws when they can't be had.</summary>
    protected abstract Task<List<TRecord>> ListAsync();

    /// <summary>Records without an id are left out. Of several with one id, the item shows the first.</summary>
    protected abstract string? IdOf(TRecord record);

    protected virtual string CategoryOf(TRecord record) => All;

    protected abstract Task<TData?> LoadAsync(string id, TRecord record);

    protected override async Task<OrderedDictionary<string, List<string>>> GetAllIdsCategorizedAsync()
    {
        var records = await ListAsync();
        (Records, var categorized) = await BesideFrames.Run(records.Count, () => Categorize(records));
        return categorized;
    }

    protected sealed override Task<TData?> LoadDataAsync(string id) => LoadAsync(id, Records[id]);

    private (Dictionary<string, TRecord> ById, OrderedDictionary<string, List<string>> Categorized) Categorize(List<TRecord> records)
    {
        var categorized = new OrderedDictionary<string, List<string>>();
        foreach (var category in FixedCategories) categorized[category] = [];
        foreach (var record in records)
        {
            if (IdOf(record) is not { Length: > 0 } id) continue;
            var category = CategoryOf(record);
            if (!categorized.TryGetValue(category, out var ids)) categorized[category] = ids = [];
            ids.Add(id);
        }
        return (records.ToDictionaryGraceful(IdOf, record => record, id => id.Length > 0), categorized);
    }
}
