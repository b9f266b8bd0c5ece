using Moxaris.Services.Api;

namespace Moxaris.Content;

/// <summary>A query for content records. The key alone tells queries apart.</summary>
public interface ICmsFetchRequestParameters
{
    int GetHashKey();
}

public sealed class CmsMoxarisApiFetchRequestParameters(string sqlQuery) : ICmsFetchRequestParameters
{
    public string SqlQuery => sqlQuery;

    public int GetHashKey() => HashingUtils.GetCombinedHashCode(sqlQuery);
}

public interface ICmsDataSource
{
    Task<List<T>> FetchRecordsAsync<T>(ICmsFetchRequestParameters requestParams);
}

/// <summary>The back end's content tables.</summary>
public sealed class CmsMoxarisApiDataSource : ICmsDataSource
{
    private readonly MobilecmsApi api = new();

    /// <summary>Beside the frames: the runtime compiles code of its own for each kind of record, which would hold one up.</summary>
    public Task<List<T>> FetchRecordsAsync<T>(ICmsFetchRequestParameters requestParams) => Task.Run(async () =>
        await api.GetMobileCmsAsync<T>(((CmsMoxarisApiFetchRequestParameters)requestParams).SqlQuery)
            ?? throw new InvalidDataException("The content tables gave no list."));
}

/// <summary>Which of the records somebody wants, and in which order.</summary>
public sealed record CmsFetchedRecordsProcessor<TAsset>(Predicate<TAsset> Selector, Func<List<TAsset>, List<TAsset>> Sorter);

/// <summary>
/// Asks for content records once for each query, and remembers the answer until the app reloads. Each caller gets a list of
/// its own, selected and sorted as it wishes. A request that failed is made again by the next call.
/// </summary>
public sealed class CmsApiService(ICmsDataSource dataSource)
{
    private readonly Dictionary<int, object> requests = [];

    public async Task<List<T>> FetchRecordsAsync<T>(ICmsFetchRequestParameters requestParams, CmsFetchedRecordsProcessor<T>? processor = null)
    {
        var key = requestParams.GetHashKey();
        if (!requests.TryGetValue(key, out var known)) requests[key] = known = new KeptAnswer<List<T>>();
        if (known is not KeptAnswer<List<T>> answer) return [];
        List<T> records = [.. await answer.Get(() => dataSource.FetchRecordsAsync<T>(requestParams))];
        // Comparing thousands of names as people do takes longer than a frame may.
        return processor == null ? records : await Task.Run(() => processor.Sorter(records.FindAll(processor.Selector)));
    }
}
