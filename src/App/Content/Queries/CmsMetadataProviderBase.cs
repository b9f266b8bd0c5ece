using Moxaris.Engine.Assets;

namespace Moxaris.Content;

/// <summary>Takes records out of a list that the app can't use.</summary>
public abstract class CmsRecordsFilter<TRecord>
{
    public abstract Task FilterRecords(List<TRecord> recordsToFilter);
}

/// <summary>Leaves only what the loaded catalogues have.</summary>
public sealed class CmsRecordsFilterByAddressables<TRecord>(Func<TRecord, string?> addressGetter) : CmsRecordsFilter<TRecord>
{
    public override Task FilterRecords(List<TRecord> recordsToFilter)
    {
        recordsToFilter.RemoveAll(record => addressGetter(record) is not { } address || AssetCatalogs.Find(address).Count == 0);
        return Task.CompletedTask;
    }
}

/// <summary>What all providers of content records have in common. All share one request for each query.</summary>
public abstract class CmsMetadataProviderBase<TAsset>(CmsApiService cmsApiService, IEnumerable<CmsRecordsFilter<TAsset>>? filters = null)
{
    private readonly CmsRecordsFilter<TAsset>[] filters = [.. filters ?? []];

    /// <param name="onRecordsFetched">Gets the records before the caller.</param>
    protected async Task<List<TAsset>> FetchRecordsAsync(ICmsFetchRequestParameters requestParams, CmsFetchedRecordsProcessor<TAsset>? processor = null,
        Action<List<TAsset>>? onRecordsFetched = null)
    {
        var records = await cmsApiService.FetchRecordsAsync(requestParams, processor);
        foreach (var filter in filters) await filter.FilterRecords(records);
        onRecordsFetched?.Invoke(records);
        return records;
    }
}
