using Moxaris.MetadataProviders.Base;
using Moxaris.UiDataProviders;

namespace Moxaris.Customization.PluroEditor;

/// <summary>What one visit of a step lists, and what it has loaded of that.</summary>
/// <param name="step">Its name in reports.</param>
/// <param name="most">So many stay loaded. Of a longer list, those go that nobody has asked for in the longest time.</param>
internal sealed class VisitItems<TItem>(IAssetUiDataProvider<TItem> provider, string step, int most = int.MaxValue)
    : IDisposable where TItem : class, IAssetUiData
{
    // In the order in which they were asked for.
    private readonly OrderedDictionary<string, Ref<TItem>> loaded = [];
    private bool isOver;

    public IReadOnlyList<string> Ids { get; private set; } = [];

    public async Task<int> ListAsync(string? category) => List(await provider.GetAllIdsAsync(category) ?? []);

    public int List(IReadOnlyList<string> ids)
    {
        Ids = ids;
        return Ids.Count;
    }

    /// <summary>Null until it is loaded.</summary>
    public TItem? At(int index) => index >= 0 && index < Ids.Count ? Of(Ids[index]) : null;

    /// <inheritdoc cref="At"/>
    public TItem? Of(string id) => loaded.GetValueOrDefault(id).Item;

    /// <summary>Null, after a report, when it can't be had. The next one who asks tries again.</summary>
    public async Task<TItem?> LoadAsync(int index)
    {
        var id = "";
        try
        {
            id = Ids[index];
            if (loaded.Remove(id, out var known) && known.IsAlive) return (loaded[id] = known).Item;
            var item = await provider.GetDataAsync(id);
            if (item.Item is null or AssetUiBaseData { IsComplete: false })
            {
                item.Dispose();
                throw new InvalidDataException("Its asset can't be loaded.");
            }
            // The same may have been asked for twice, or nobody needs it any more.
            if (isOver || loaded.GetValueOrDefault(id).IsAlive) item.Dispose();
            else Keep(id, item);
            return loaded.GetValueOrDefault(id).Item;
        }
        catch (Exception exception)
        {
            CrashReporter.LogError($"{step}'s GetDataForIndexAsync with index {index} & id {id} can't be retrieved: {exception}");
            return null;
        }
    }

    public void Forget(string id)
    {
        if (loaded.Remove(id, out var item)) item.Dispose();
    }

    public void Dispose()
    {
        isOver = true;
        foreach (var item in loaded.Values) item.Dispose();
        loaded.Clear();
    }

    private void Keep(string id, Ref<TItem> item)
    {
        loaded[id] = item;
        if (loaded.Count <= most) return;
        loaded.GetAt(0).Value.Dispose();
        loaded.RemoveAt(0);
    }
}
