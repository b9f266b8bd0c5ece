/*
 * Keeps records in one ordered dictionary under the id that getRecordId reads from each; the batch
 * methods go through the single ones, so both follow the same rules.
 */
using System.Diagnostics.CodeAnalysis;

namespace Moxaris.Components.DataRepositoryFramework.Caching;

/// <summary>Records in memory, by the id that each of them has, in the order in which they came.</summary>
public sealed class DataRepositoryMemoryCache<T>(Func<T, string?> getRecordId)
{
    private readonly OrderedDictionary<string, T> _records = [];

    public int GetRecordsCount => _records.Count;

    public bool HasRecords => _records.Count > 0;

    /// <summary>
    /// A new list on each read, so callers may delete records while they walk it.
    /// </summary>
    public List<string> GetRecordsIds => [.. _records.Keys];

    public List<T> GetRecords => [.. _records.Values];

    public bool TryGetRecord(string recordId, [MaybeNullWhen(false)] out T dataRecord) => _records.TryGetValue(recordId, out dataRecord);

    /// <summary>
    /// A known id keeps its place and gets the new record, a new id goes to the end, and a null id
    /// throws.
    /// </summary>
    public void CacheRecord(T dataRecord) => _records[getRecordId(dataRecord)!] = dataRecord;

    public void BatchCacheRecords(IEnumerable<T>? records)
    {
        foreach (var record in records ?? []) CacheRecord(record);
    }

    public void DeleteRecord(string recordId) => _records.Remove(recordId);

    public void BatchDeleteRecords(IEnumerable<string> recordIds)
    {
        foreach (var id in recordIds) DeleteRecord(id);
    }

    public void Clear() => _records.Clear();
}
