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

    // What the source answers to older questions is no longer of use.
    private int clearings;

    /// <summary>The source couldn't say all that it has when it was last asked, so that what looks empty may not be.</summary>
    public bool IsOutOfReach { get; private set; }

    public Task<int> GetCountAsync() => Guarded(async () =>
    {
        await Load();
        return memoryCache.GetRecordsCount;
    });

    public Task<List<string>> GetIdsAsync() => Guarded(async () =>
    {
        await Load();
        return memoryCache.GetRecordsIds;
    }, []);

    public Task<List<T>> GetAllAsync() => Guarded(async () =>
    {
        await Load();
        return memoryCache.GetRecords;
    }, []);

    public Task<T?> GetByIdAsync(string id) => Guarded(async () =>
        memoryCache.TryGetRecord(id, out var known) ? known : await Cached(dataSource.GetByIdAsync(id)));

    public Task<T?> CreateAsync(T createdDataRecord) => Guarded(() => Cached(dataSource.CreateAsync(createdDataRecord)));

    public Task<List<T>?> BatchCreateAsync(List<T> recordsData) =>
        Guarded(() => Cached(dataSource.BatchCreateAsync(recordsData)));

    public Task<T?> UpdateAsync(T updatedDataRecord) => Guarded(() => Cached(dataSource.UpdateAsync(updatedDataRecord)));

    public Task<List<T>?> BatchUpdateAsync(List<T> updatedRecords) =>
        Guarded(() => Cached(dataSource.BatchUpdateAsync(updatedRecords)));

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

    public Task<bool> DeleteAllAsync() => Guarded(async () =>
    {
        // Records that can't be read aren't gone.
        await Load();
        return await BatchDeleteAsync(memoryCache.GetRecordsIds);
    });

    /// <summary>Forgets the records, so that the source is asked again.</summary>
    public void ClearCache()
    {
        clearings++;
        memoryCache.Clear();
        knowsAll = false;
    }

    // A source that was empty may have records by now, so it is asked until it has some.
    private async Task Load()
    {
        if (knowsAll && memoryCache.HasRecords) return;
        while (true)
        {
            var (asked, version) = (clearings, memoryCache.Version);
            List<T>? records;
            try
            {
                records = await dataSource.GetAllAsync();
                IsOutOfReach = false;
            }
            catch
            {
                (IsOutOfReach, knowsAll) = (true, false);
                throw;
            }
            var listed = await Task.Run(() => memoryCache.ById(records ?? []));
            if (asked != clearings) continue;
            memoryCache.Replace(listed, version);
            knowsAll = true;
            return;
        }
    }

    private async Task<T?> Cached(Task<T?> answer)
    {
        var asked = clearings;
        var record = await answer;
        if (asked == clearings) Cache(record);
        return record;
    }

    private async Task<List<T>?> Cached(Task<List<T>?> answer)
    {
        var asked = clearings;
        var records = await answer;
        if (asked == clearings) records?.ForEach(Cache);
        return records;
    }

    private void Cache(T? record)
    {
        if (record != null && getRecordId(record) != null) memoryCache.CacheRecord(record);
    }

    private static async Task<TResult> Guarded<TResult>(Func<Task<TResult>> operation, TResult nothing = default!)
    {
        try
        {
            return await operation();
        }
        catch (Exception exception)
        {
            CrashReporter.LogHandledException(new DataRepositoryException(exception.Message, exception));
            return nothing;
        }
    }
}
