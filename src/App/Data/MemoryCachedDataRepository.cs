using Moxaris.Components.DataRepositoryFramework.Caching;

namespace Moxaris.Components.DataRepositoryFramework;

/// <summary>
/// Keeps the records of another repository in memory. Reads ask the source only for what isn't known yet; writes go
/// there first. Failures are reported, and the call answers nothing.
/// </summary>
public class MemoryCachedDataRepository<T>(IDataRepository<T> dataSource, Func<T, string?> getRecordId) : IDataRepository<T>
{
    private readonly DataRepositoryMemoryCache<T> memoryCache = new(getRecordId);
    private bool knowsAll;

    public async Task<int> GetCountAsync() => (await GetIdsAsync()).Count;

    public async Task<List<string>> GetIdsAsync() => await Guarded(async () =>
    {
        await Load();
        return memoryCache.GetRecordsIds;
    }) ?? [];

    public async Task<List<T>> GetAllAsync() => await Guarded(async () =>
    {
        await Load();
        return memoryCache.GetRecords;
    }) ?? [];

    public Task<T?> GetByIdAsync(string id) => Guarded(async () =>
        memoryCache.TryGetRecord(id, out var known) ? known : Cached(await dataSource.GetByIdAsync(id)));

    public Task<T?> CreateAsync(T createdDataRecord) => Guarded(async () => Cached(await dataSource.CreateAsync(createdDataRecord)));

    public Task<List<T>?> BatchCreateAsync(List<T> recordsData) =>
        Guarded(async () => Cached(await dataSource.BatchCreateAsync(recordsData)));

    public Task<T?> UpdateAsync(T updatedDataRecord) => Guarded(async () => Cached(await dataSource.UpdateAsync(updatedDataRecord)));

    public Task<List<T>?> BatchUpdateAsync(List<T> updatedRecords) =>
        Guarded(async () => Cached(await dataSource.BatchUpdateAsync(updatedRecords)));

    public Task<bool> DeleteAsync(string id) => Guarded(async () =>
    {
        if (!await dataSource.DeleteAsync(id)) return false;
        memoryCache.DeleteRecord(id);
        return true;
    });

    public Task<bool> BatchDeleteAsync(List<string> ids) => Guarded(async () =>
    {
        // A source that fails half-way has deleted some of them: it must be asked again which.
        var knewAll = knowsAll;
        knowsAll = false;
        if (!await dataSource.BatchDeleteAsync(ids)) return false;
        memoryCache.BatchDeleteRecords(ids);
        knowsAll = knewAll;
        return true;
    });

    public async Task<bool> DeleteAllAsync() => await BatchDeleteAsync(await GetIdsAsync());

    /// <summary>Forgets the records, so that the source is asked again.</summary>
    public void ClearCache()
    {
        memoryCache.Clear();
        knowsAll = false;
    }

    // A source that was empty may have records by now, so it is asked until it has some.
    private async Task Load()
    {
        if (knowsAll && memoryCache.HasRecords) return;
        var version = memoryCache.Version;
        var records = await dataSource.GetAllAsync();
        memoryCache.Replace(records ?? [], version);
        knowsAll = true;
    }

    private T? Cached(T? record)
    {
        if (record != null && getRecordId(record) != null) memoryCache.CacheRecord(record);
        return record;
    }

    private List<T>? Cached(List<T>? records)
    {
        foreach (var record in records ?? []) Cached(record);
        return records;
    }

    private static async Task<TResult?> Guarded<TResult>(Func<Task<TResult?>> operation)
    {
        try
        {
            return await operation();
        }
        catch (Exception exception)
        {
            CrashReporter.LogHandledException(new DataRepositoryException(exception.Message, exception));
            return default;
        }
    }
}
