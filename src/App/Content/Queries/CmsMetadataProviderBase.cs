namespace Moxaris.Content;

/// <summary>Takes records out of a list that the app can't use.</summary>
public abstract class CmsRecordsFilter<TRecord>
{
    public abstract Task FilterRecords(List<TRecord> recordsToFilter);
}

/// <summary>What all providers of content records have in common. Equal requests at the same time are one.</summary>
public abstract class CmsMetadataProviderBase<TAsset>(CmsApiService cmsApiService, IEnumerable<CmsRecordsFilter<TAsset>>? filters = null)
{
    private readonly CmsRecordsFilter<TAsset>[] filters = [.. filters ?? []];
    private readonly Dictionary<int, Task<List<TAsset>>> requests = [];

    /// <param name="onRecordsFetched">Gets the records before anybody else. It runs once for all who asked at the same time.</param>
    protected async Task<List<TAsset>> FetchRecordsAsync(ICmsFetchRequestParameters requestParams, CmsFetchedRecordsProcessor<TAsset>? processor = null,
        Action<List<TAsset>>? onRecordsFetched = null)
    {
        var key = requestParams.GetHashKey();
        if (requests.TryGetValue(key, out var running)) return await running;
        var request = Fetch();
        if (!request.IsCompleted) requests[key] = request;
        try
        {
            return await request;
        }
        finally
        {
            requests.Remove(key);
        }

        async Task<List<TAsset>> Fetch()
        {
            var records = await cmsApiService.FetchRecordsAsync(requestParams, processor);
            foreach (var filter in this.filters) await filter.FilterRecords(records);
            onRecordsFetched?.Invoke(records);
            return records;
        }
    }
}
