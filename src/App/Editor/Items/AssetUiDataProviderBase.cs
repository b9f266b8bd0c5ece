using Moxaris.Engine.Assets;

namespace Moxaris.UiDataProviders.Base;

/// <summary>
/// A provider needs only two things: its ids by category, and the item of an id. An item is built once for all who ask,
/// and lives as long as somebody holds a reference to it.
/// </summary>
public abstract class AssetUiDataProviderBase<TData> : IAssetUiDataProvider<TData> where TData : class, IAssetUiData
{
    private readonly HandleCache<string, TData> loaded = new();
    private readonly Dictionary<string, Completion> loading = [];
    private Task? listing;
    private int listings, catalogVersion;
    private OrderedDictionary<string, List<string>>? categorizedIds;

    // Keeps the order in which the ids were listed.
    private OrderedDictionary<string, bool> allIds = [];

    public async Task InitializeAsync(IReadOnlyList<string>? categories = null)
    {
        // What the catalogues lacked is left out of the list.
        while (categorizedIds == null || catalogVersion != AssetCatalogs.Version)
        {
            if (listing is not { IsCompleted: false }) listing = ListIds();
            await listing;
        }
    }

    public async Task<bool> HasIdAsync(string id)
    {
        await InitializeAsync();
        return allIds.ContainsKey(id);
    }

    public async Task<IReadOnlyList<string>?> GetAllIdsAsync(string? category = null)
    {
        await InitializeAsync();
        return string.IsNullOrEmpty(category) ? allIds.Keys : categorizedIds?.GetValueOrDefault(category);
    }

    public async Task<Ref<TData>> GetDataAsync(string id)
    {
        while (true)
        {
            await InitializeAsync();
            if (!allIds.ContainsKey(id))
            {
                CrashReporter.LogHandledException(new InvalidOperationException($"Trying to request data for an id that doesn't exist! {id}"));
                return default;
            }
            if (loaded.TryGetNewReference(id, out var reference)) return reference;
            if (!loading.TryGetValue(id, out var running)) return await Load(id);
            await running;
        }
    }

    public async Task ReloadAsync()
    {
        if (listing is { IsCompleted: false }) await listing.Settled();
        // A screen that is on its way out still shows some.
        loaded.Clear();
        loading.Clear();
        (categorizedIds, allIds) = (null, []);
        await InitializeAsync();
    }

    /// <summary>Lists the ids anew when somebody asks again, such as another user. Items that are in use stay.</summary>
    public void Forget()
    {
        listings++;
        categorizedIds = null;
    }

    // One after the other: what is known of the items comes with their list.
    public async Task ListAnewAsync()
    {
        while (listing is { IsCompleted: false }) await listing.Settled();
        await (listing = ListIds());
    }

    /// <summary>What is behind an id has changed. Those who hold the former item keep it.</summary>
    protected void LoadAnew(string id)
    {
        loaded.Release(id);
        loading.Remove(id);
    }

    /// <summary>The ids by category, both in the order in which they are shown. It throws when they can't be had.</summary>
    protected abstract Task<OrderedDictionary<string, List<string>>> GetAllIdsCategorizedAsync();

    /// <summary>Builds the item of a listed id.</summary>
    protected abstract Task<TData?> LoadDataAsync(string id);

    private async Task ListIds()
    {
        var (begun, version) = (++listings, AssetCatalogs.Version);
        var listed = await GetAllIdsCategorizedAsync();
        var ids = await BesideFrames.Run(listed.Values.Sum(category => category.Count), () => InOrder(listed));
        if (listings != begun) return;
        (allIds, categorizedIds, catalogVersion) = (ids, listed, version);
    }

    private static OrderedDictionary<string, bool> InOrder(OrderedDictionary<string, List<string>> categorized)
    {
        var ids = new OrderedDictionary<string, bool>();
        foreach (var id in categorized.Values.SelectMany(category => category)) ids.TryAdd(id, true);
        return ids;
    }

    // Those who wait are told even if it fails, and then try themselves.
    private async Task<Ref<TData>> Load(string id)
    {
        var done = new Completion();
        loading[id] = done;
        try
        {
            var reference = CreateRef.FromDisposable((await LoadDataAsync(id))!);
            if (loading.GetValueOrDefault(id) == done) loaded.CacheHandle(id, reference);
            return reference;
        }
        finally
        {
            // It may have changed meanwhile, and be on its way anew.
            if (loading.GetValueOrDefault(id) == done) loading.Remove(id);
            done.TrySetResult();
        }
    }
}
