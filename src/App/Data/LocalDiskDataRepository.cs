using Moxaris.Components.DataRepositoryFramework.Caching;

namespace Moxaris.Components.DataRepositoryFramework;

/// <summary>
/// Records on this device, under a storage key. Every change is in the file when the call ends; a failure to write
/// fails the call. New records without an id get one if ids can be set.
/// </summary>
public sealed class LocalDiskDataRepository<T>(string storageKey, Func<T, string?> getRecordId, LocalDiskDataRepository<T>.SetId? idSetter = null)
    : IDataRepository<T>
{
    private readonly DataRepositoryDiskStorage<T> storage = new(storageKey, getRecordId);

    /// <summary>Writes an id into a record.</summary>
    public delegate void SetId(T data, string id);

    public Task<int> GetCountAsync() => Task.FromResult(storage.GetRecordsCount);

    public Task<List<string>> GetIdsAsync() => Task.FromResult(storage.GetRecordsIds);

    public Task<List<T>> GetAllAsync() => Task.FromResult(storage.GetRecords);

    public Task<T?> GetByIdAsync(string id) => Task.FromResult(storage.TryGetRecord(id, out var record) ? record : default);

    public Task<T?> CreateAsync(T createdDataRecord)
    {
        EnsureValidDataId(createdDataRecord);
        return UpdateAsync(createdDataRecord);
    }

    public Task<List<T>?> BatchCreateAsync(List<T> data)
    {
        data.ForEach(EnsureValidDataId);
        return BatchUpdateAsync(data);
    }

    public Task<T?> UpdateAsync(T data)
    {
        storage.CacheRecord(data);
        return Task.FromResult<T?>(data);
    }

    public Task<List<T>?> BatchUpdateAsync(List<T> updatedRecords)
    {
        storage.BatchCacheRecords(updatedRecords);
        return Task.FromResult<List<T>?>(updatedRecords);
    }

    public Task<bool> DeleteAsync(string id)
    {
        storage.DeleteRecord(id);
        return Task.FromResult(true);
    }

    public Task<bool> BatchDeleteAsync(List<string> ids)
    {
        storage.BatchDeleteRecords(ids);
        return Task.FromResult(true);
    }

    public Task<bool> DeleteAllAsync()
    {
        storage.Clear();
        return Task.FromResult(true);
    }

    private void EnsureValidDataId(T record)
    {
        if (string.IsNullOrEmpty(getRecordId(record))) idSetter?.Invoke(record, Guid.NewGuid().ToString());
    }
}
